#pragma once
#include "entity/players/player_entity.h"

ENUM(BehaviorBufferType, BehaviorBufferTypeHorse, BehaviorBufferTypeNormalSkill, BehaviorBufferTypeSkillClick,
    BehaviorBufferTypeSkillAngle, BehaviorBufferTypeSkillPosition, BehaviorBufferTypeSkillRevenge);

// An action that the player has requested. BehaviorBufferManager makes it the current one. It then runs every frame
// until it has sent its request to the server, has given up or has been replaced. It gives up if it can't begin within
// `allTime`.
class BehaviorBufferBase : public Object {
 public:
  static constexpr double allTime = 0.8;  // in seconds

  virtual void OnInit(Ref<PlayerEntity> owner) {
    Owner = owner;
    Activate = false;
  }
  virtual bool OnEntry(const QuickVarList& args);
  virtual void OnLeave() { param_.Clear(); }
  void OnUpdate();
  virtual bool HasBegun() const { return false; }

  Ref<PlayerEntity> Owner;  // the main player; none before it exists
  bool Activate = false;
  double enterTime = 0;

 protected:
  virtual void OnExecute() = 0;
  void UseComplete() { Activate = false; }

  QuickVarList param_;
};

// Mounts or dismounts between two skills. Its arguments are 1 or 0, and further values for the server.
class BehaviorBufferHorse : public BehaviorBufferBase {
  void OnExecute() override;
};
