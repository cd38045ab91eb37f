#pragma once
#include "platform/physics/collider.h"

enum class EntityTriggerType { Enter = 1, Stay = 2, Exit = 4 };  // can be combined by adding them

// Reports entities that come near another one, within a sphere around it. It is on a child of the entity's node.
class EntityTriggerListener : public Component, public TriggerReceiver {
 public:
  using OnTriggerDelegate = Callback<void(EntityTriggerType kind, Ref<Collider> who)>;

  void SetRadius(float radius) { sphere_->SetRadius(radius); }
  void RegisterTrigger(int kinds, const OnTriggerDelegate& callback);  // lasting
  void UnregisterTrigger(EntityTriggerType kind, const OnTriggerDelegate& callback);  // lasting

 private:
  void OnCreate() override;
  void OnTriggerEnter(Ref<Collider> who) override { enter_.CallEach(EntityTriggerType::Enter, who); }
  void OnTriggerStay(Ref<Collider> who) override { stay_.CallEach(EntityTriggerType::Stay, who); }
  void OnTriggerExit(Ref<Collider> who) override { exit_.CallEach(EntityTriggerType::Exit, who); }

  using Callbacks = CallbackList<EntityTriggerType, Ref<Collider>>;
  Callbacks& Of(EntityTriggerType kind) {
    return kind == EntityTriggerType::Enter ? enter_ : kind == EntityTriggerType::Stay ? stay_ : exit_;
  }
  Ref<SphereCollider> sphere_;
  Callbacks enter_, stay_, exit_;
};
