#pragma once
#include "entity/players/player_entity.h"

ENUM(BehaviorBufferType, BehaviorBufferTypeHorse, BehaviorBufferTypeNormalSkill, BehaviorBufferTypeSkillClick,
    BehaviorBufferTypeSkillAngle, BehaviorBufferTypeSkillPosition, BehaviorBufferTypeSkillRevenge);

// Something that the player wants his character to do as soon as it can: BehaviorBufferManager makes it the
// current one, and from then on it works every frame until it has asked the server, has given up, or has been
// replaced. One that cannot begin within `allTime` gives up by itself.
class BehaviorBufferBase : public Object {
 public:
  static constexpr double allTime = 0.8;  // seconds

  virtual void OnInit(Ref<PlayerEntity> owner) {
    Owner = owner;
    Activate = false;
  }
  virtual bool OnEntry(const QuickVarList& args);
  virtual void OnLeave() { param.Clear(); }
  void OnUpdate();
  virtual bool HasBegun() const { return false; }

  Ref<PlayerEntity> Owner;  // the main player; none before he is there
  bool Activate = false;
  double enterTime = 0;

 protected:
  virtual void OnExecute() = 0;
  void UseComplete() { Activate = false; }

  QuickVarList param;
};

// Gets on a mount or off it, between two skills: 1 or 0, and what else the server shall know.
class BehaviorBufferHorse : public BehaviorBufferBase {
  void OnExecute() override;
};
