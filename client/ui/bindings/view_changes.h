#pragma once  // To know once a frame that anything in a bag or another container has changed: ViewChanges
#include "net/subscriptions.h"

// Whether anything in a container has changed: its things, their places and their properties. A panel asks once a
// frame, so a hundred things that arrive together cost one look:
//
//   Ref<ViewChanges> bag = New<ViewChanges>(VIEW_ID_EQUIP_BAG);
//   void OnLateUpdate() override { if (bag->Take()) ui.list->Refresh(); }
class ViewChanges : public Object {
 public:
  explicit ViewChanges(E_VIEW_ID_DEF view);
  ~ViewChanges() override { Follow(nullptr); }

  bool Take() { return std::exchange(changed_, false); }  // since the last call
  const Ref<NetView>& View() const { return view_; }       // none until the server has made it

 private:
  void Follow(Ref<NetView> view);
  void OnViewMade(GameEventTypes, QuickVarList&);
  void OnViewChanged(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing);
  void OnThingChanged(Ref<NetObject>, const std::string&, const Variant&, const Variant&) { changed_ = true; }

  E_VIEW_ID_DEF id_;
  Ref<NetView> view_;
  Subscriptions views_;
  bool changed_ = false;
};
