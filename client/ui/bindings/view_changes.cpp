/*
 * Gathers all changes of a container into one flag that Take reads and resets. Follow moves the
 * registrations from one container to the next, and OnViewMade calls it when the container appears
 * later or is replaced by another object. OnViewChanged keeps the registrations in step with the
 * things inside.
 */
#include "ui/bindings/view_changes.h"

ViewChanges::ViewChanges(E_VIEW_ID_DEF view) : id_(view) {
  Follow(NetObjectManager::GetView(id_));
  views_.Listen(GameEventTypes::NetViewAdd, {this, &ViewChanges::OnViewMade});
}

void ViewChanges::Follow(Ref<NetView> view) {
  const NetObject::PropCallback onThing{this, &ViewChanges::OnThingChanged};
  // Reads `view_` at the time of the call, so the first use below reaches the things of the old
  // container and the second those of the new one. Assigning `view_` must stay between them.
  auto forAll = [&](auto step) {
    if (view_)
      view_->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
        step(thing);
        return true;
      });
  };
  forAll([&](const Ref<NetObject>& thing) { thing->UnregisterPropertyChange(onThing); });
  if (view_) view_->UnregisterViewChange({this, &ViewChanges::OnViewChanged});
  view_ = std::move(view);
  if (view_) view_->RegisterViewChange({this, &ViewChanges::OnViewChanged});
  forAll([&](const Ref<NetObject>& thing) { thing->RegisterPropertyChange(onThing); });
  // The first Take after a switch is therefore true, even if there is no container yet.
  changed_ = true;
}
void ViewChanges::OnViewMade(GameEventTypes, QuickVarList&) {
  // The event's arguments are not read: whichever container was added, the own one is looked up
  // again and followed if it is another object.
  if (Ref<NetView> now = NetObjectManager::GetView(id_); now && now != view_) Follow(now);
}
void ViewChanges::OnViewChanged(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject> thing) {
  if (change == NetViewChangeTypes::Add) thing->RegisterPropertyChange({this, &ViewChanges::OnThingChanged});
  if (change == NetViewChangeTypes::Remove && thing)
    thing->UnregisterPropertyChange({this, &ViewChanges::OnThingChanged});
  changed_ = true;
}
