#pragma once
#include "effects/effect_object.h"
#include "entity/movement/movement_controller.h"

// Walks in a straight line to one point, along the slopes of the ground, and stops there. For longer ways around
// obstacles, use BaseEntity::StartAutoMove.
class EntityRunMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override { StopMove(); }
  void Update() override;
  void MoveTo(Vec3 destination) override;
  void StopMove() override;
  bool OnSerialize(QuickVarList& data) override;
  void OnDeserialize(QuickVarList& data) override;
  void OnDeserializeRelocate(const SomebodyIsPut& put) override;
  void OnDeserializeRotate(const SomebodyTurns& turn) override;

 private:
  void ShowRunning(bool running);
  bool CheckStepDistance(Vec3 ahead);
  virtual void MeetWall() {}  // called at an air wall: the entity keeps running against it

  Vec3 destination_{0};
  bool reachDest_ = true;
  int blockedSteps_ = 0;  // in a row

  struct Report {  // the last report sent
    Vec3 position{0};
    float orient = 0, heading = 0;
    bool reachDest = false;
    int mode = -1;  // the rider's mode, if this is a mount
    bool Says(const Report& other) const;
  } last_;
};

// A player's short dash to a point. The player then runs as before.
class EntityRushMovement : public EntityRunMovement {
 public:
  void Init() override;
  void OnEnter() override;
  void MoveTo(Vec3 destination) override;
  void StopMove() override;
  float GetMoveSpeed() const override;

 private:
  void MeetWall() override;
  bool canSetMoveDest_ = true;
  int rushEffect_ = 0;
  Ref<EffectObject> rushEffectObject_;
};
