#pragma once
#include "core/assets/asset_handle.h"
#include "entity/movement/movement_controller.h"
#include "platform/assets/kinds.h"
#include "tables/named.h"

// Modes in which the player doesn't walk.

// Gathers something, until the player walks.
class EntityPickMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void MoveTo(Vec3) override;
};

// Fishes with a rod in the right hand, until the player walks.
class EntityFishMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void Update() override;
  void MoveTo(Vec3) override { controller_->SetMode(MovementMode::Run); }

 private:
  void HoldRod();
  int rodModel_ = 218010;  // the model of the rod
  AssetHandle<NodeTemplate> rod_;
  Ref<Node> model_, point_;  // the rod, and the hand that holds it
};

// Rides in the wedding procession, on the first entity of the carriage's kind. Sends the position to the server all the
// time.
class EntityMarriageMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void Update() override;
  bool OnSerialize(QuickVarList& data) override;
  void OnDeserializeRelocate(const SomebodyIsPut& put) override;

 private:
  void SetState();
  void GetEntity();
  void FindPoint();
  bool IsGroom() const { return sex_ == 1; }

  int entityConfig_ = 100017;  // the carriage
  int mountID_ = Named::FirstMount;  // decides how the groom sits
  int sex_ = 0;
  Ref<BaseEntity> followEntity_;
  Ref<Node> bindPoint_;  // the seat
};
