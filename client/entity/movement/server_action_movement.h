#pragma once
#include "effects/flights/trajectory_object.h"
#include "entity/base/entity_look.h"
#include "entity/movement/dodge_flight.h"
#include "entity/movement/movement_controller.h"

// What the server does with an entity; the value stands in its message.
ENUM(ServerActionType, Invalid, Hitback, HitOut, Rush, Trajecotry, Pull, Fly, DEAD_HITOUT, Fly_Move);

// The server moves the entity: a blow throws it back or into the air, a skill carries it along, it flies from
// one place to another. One action at a time, a new one takes its place; each ends by itself, after 20 s at
// the latest, and the entity runs as before.
class EntityServerActionMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void Update() override;
  void StopMove() override {
    if (dodge_) dodge_->StopFly();
  }
  void OnDeserialize(QuickVarList& data) override;

 private:
  using Type = ServerActionType;
  // How each begins; the rest of the message is theirs.
  void StartHitOut(const MivoPoint& point, QuickVarList& data);
  void StartThrow(int flightPath);
  void StartRush(QuickVarList& data);
  void StartTrajectory(QuickVarList& data);
  void StartFly(int flightPath);
  void PlayGivenAction(QuickVarList& data);
  Vec3 LeaveModelBehind();  // the entity is at the end already, its figure still here

  // How each goes on.
  void Glide(bool accelerates);
  void UpdateHitOut();
  void UpdateTrajectory();
  void UpdateFly();
  void Finish();
  void StopAction();
  bool StaysOffMesh() const;
  void Fly(int flightPath, Vec3 from, Callback<void()> arrived = {});
  void StopFlight();

  Type serverActionType_ = Type::Invalid;
  Vec3 source_{0}, destination_{0};
  float moveSpeed_ = 0, elapsed_ = 0;
  bool playSkillAction_ = false;  // the figure plays an action for it
  bool trajectoryFlying_ = false;
  Ref<TrajectoryObject> trajectoryObj_;
  std::unique_ptr<DodgeFlight> dodge_;
};
