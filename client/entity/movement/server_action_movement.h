#pragma once
#include "effects/flights/trajectory_object.h"
#include "entity/base/entity_look.h"
#include "entity/movement/dodge_flight.h"
#include "entity/movement/movement_controller.h"

// How the server moves an entity. The value is sent in the message.
ENUM(ServerActionType, Invalid, Hitback, HitOut, Rush, Trajecotry, Pull, Fly, DEAD_HITOUT, Fly_Move);

// The server moves the entity: a hit throws it back or into the air, a skill carries it along, or it flies to another
// place. A new action replaces the one before. Each ends after 20 seconds at the latest, and the entity can run again.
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
  // Start an action. Each reads the rest of the message.
  void StartHitOut(const MivoPoint& point, QuickVarList& data);
  void StartThrow(int flightPath);
  void StartRush(QuickVarList& data);
  void StartTrajectory(QuickVarList& data);
  void StartFly(int flightPath);
  void PlayGivenAction(QuickVarList& data);
  Vec3 LeaveModelBehind();  // moves the entity to the end at once, but leaves the model here

  // Continue an action, once per frame.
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
  bool playSkillAction_ = false;  // the model plays an animation for it
  bool trajectoryFlying_ = false;
  Ref<TrajectoryObject> trajectoryObj_;
  std::unique_ptr<DodgeFlight> dodge_;
};
