/*
 * Shows the slots of a container in a scrolling list, one cell for each slot. It listens on two
 * levels: to the container for things that come, go or move, and to each thing in it for changed
 * properties. Both lead to a refill of the affected cells through ShowPlace. Slots count from 1
 * and cells from 0, hence the steps of one between them.
 */
#include "ui/bindings/view_binding.h"

ViewBinding::ViewBinding(Ref<LoopScrollView> list, Ref<NetView> view, ViewBindingCallback fill)
    : list_(std::move(list)),
      view_(std::move(view)),
      fill_(std::move(fill)) {
  if (!list_ || !view_) return;
  list_->SetHandler({this, &ViewBinding::ShowPlace});
  // The number of cells is taken from the capacity here and not adjusted later.
  list_->Resume(view_->Capacity());
  view_->RegisterViewChange({this, &ViewBinding::OnViewChanged});
  view_->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
    thing->RegisterPropertyChange({this, &ViewBinding::OnThingChanged});
    return true;
  });
}

ViewBinding::~ViewBinding() {
  if (!list_ || !view_) return;
  view_->UnregisterViewChange({this, &ViewBinding::OnViewChanged});
  view_->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
    thing->UnregisterPropertyChange({this, &ViewBinding::OnThingChanged});
    return true;
  });
}

void ViewBinding::OnViewChanged(
    Ref<NetView>, NetViewChangeTypes change, int slot, int otherSlot, Ref<NetObject> thing) {
  // The registrations follow the content even after the list is gone, which is why they stand
  // before the check of `list_`. A move needs none, since the thing stays in the container.
  if (change == NetViewChangeTypes::Add) thing->RegisterPropertyChange({this, &ViewBinding::OnThingChanged});
  if (change == NetViewChangeTypes::Remove && thing)
    thing->UnregisterPropertyChange({this, &ViewBinding::OnThingChanged});
  if (!list_) return;
  list_->Change(slot - 1);
  // A move touches two cells: from slot 3 to slot 5, cells 2 and 4 are filled again.
  if (change == NetViewChangeTypes::Move) list_->Change(otherSlot - 1);
}

void ViewBinding::OnThingChanged(Ref<NetObject> thing, const std::string&, const Variant&, const Variant&) {
  if (list_) list_->Change(view_->IndexOf(thing) - 1);
}
