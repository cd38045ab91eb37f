#pragma once
#include "net/net_view.h"
#include "ui/lists/loop_scroll_view.h"

// Fills the cell of a slot in a container. `thing` is none for an empty slot.
using ViewBindingCallback = Callback<void(Ref<LoopViewPoolCell> cell, int slot, Ref<NetObject> thing)>;

// A list that shows all slots of a container, until it is dropped. It fills a cell again when the item arrives, leaves
// or changes.
class ViewBinding : public Object {
 public:
  ViewBinding(Ref<LoopScrollView> list, Ref<NetView> view, ViewBindingCallback fill);
  ~ViewBinding() override;

 private:
  void ShowPlace(Ref<LoopViewPoolCell> cell, int index) { fill_(cell, index + 1, view_->GetViewObject(index + 1)); }
  void OnViewChanged(Ref<NetView>, NetViewChangeTypes change, int slot, int otherSlot, Ref<NetObject> thing);
  void OnThingChanged(Ref<NetObject> thing, const std::string&, const Variant&, const Variant&);

  Ref<LoopScrollView> list_;
  Ref<NetView> view_;
  ViewBindingCallback fill_;
};
