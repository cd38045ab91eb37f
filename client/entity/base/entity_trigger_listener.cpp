/*
 * Makes its sphere a trigger and keeps a separate callback list for each kind of contact.
 */
#include "entity/base/entity_trigger_listener.h"

REGISTER(EntityTriggerListener);

void EntityTriggerListener::OnCreate() {
  sphere_ = node->GetOrAdd<SphereCollider>();
  sphere_->SetTrigger(true);
}
void EntityTriggerListener::RegisterTrigger(int kinds, const OnTriggerDelegate& callback) {
  // With `kinds` 5 the callback joins the lists of Enter and Exit, not Stay.
  for (auto kind : {EntityTriggerType::Enter, EntityTriggerType::Stay, EntityTriggerType::Exit})
    if (kinds & int(kind)) Of(kind).Add(callback);
}
void EntityTriggerListener::UnregisterTrigger(EntityTriggerType kind, const OnTriggerDelegate& callback) {
  Of(kind).RemoveFirst(callback);
}
