#pragma once
#include "core/assets/asset_handle.h"
#include "entity/movement/movement_controller.h"
#include "platform/assets/kinds.h"
#include "tables/named.h"

// Ways of getting about in which nobody walks.

// Gathers something. The first order to walk ends it.
class EntityPickMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void MoveTo(Vec3) override;
};

// Fishes, with a rod in the right hand. The first order to walk ends it.
class EntityFishMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void Update() override;
  void MoveTo(Vec3) override { controller->SetMode(MovementMode::Run); }

 private:
  void HoldRod();
  int m_config = 218010;  // the rod's model
  AssetHandle<NodeTemplate> rod_;
  Ref<Node> m_model, m_point;  // the rod, and the hand that holds it
};

// Rides in the wedding procession, on the first entity of the sedan's kind. The server is told all the time.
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
  bool IsGroom() const { return m_sex == 1; }

  int m_entityConfig = 100017;  // what one rides
  int m_mountID = Named::FirstMount;  // how the groom sits
  int m_sex = 0;
  Ref<BaseEntity> m_followEntity;
  Ref<Node> m_bindPoint;  // the seat
};
