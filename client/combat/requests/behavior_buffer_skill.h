#pragma once
#include "combat/requests/behavior_buffer.h"

struct SkillMainCfg;

// The steps of a skill that the player has asked for.
enum class BehaviorBufferSkillEnum { None, CheckTarget, Start, Moving, Rush, UseSkill, Wait, End };

// Uses a skill: waits for one that may not be broken, finds somebody to aim at, turns to him or walks into
// reach, and asks the server. Those who derive from it say which skill, and where it goes.
class BehaviorBufferSkill : public BehaviorBufferBase {
 public:
  void OnInit(Ref<PlayerEntity> owner) override;
  bool OnEntry(const QuickVarList& args) override;
  bool HasBegun() const override { return isStart; }

 protected:
  using Step = BehaviorBufferSkillEnum;
  void OnExecute() override;

  virtual void SkillBegin();
  virtual void SkillUse() { SendMSG(Owner->Orient()); }
  int GetNormalAttackSkill() const;  // the next of its style; 0: none
  bool CanUse() const;
  void SendMSG(float orient, std::optional<Vec3> point = {});  // and that was it
  void Wait() {
    skillProgType = Step::Wait;
    enterTime = FrameClock::Now();
  }

  int skillConfigID = 0;
  Step skillProgType = Step::None;

 private:
  void CheckTarget();
  void SkillMoving();
  void SkillRush();
  void SkillWait();
  void Approach(const SkillMainCfg& row);
  void SetMountState();
  bool IsInReach() const;

  Ref<BaseEntity> targetEntity;
  bool isStart = false, hasRequestTarget = false;
  double skillInterval = 4;  // seconds within which the next normal attack goes on with the combo
};

class BehaviorBufferNormalSkill : public BehaviorBufferSkill {
 public:
  bool OnEntry(const QuickVarList& args) override;
};

class BehaviorBufferSkillClick : public BehaviorBufferSkill {  // skill
 public:
  bool OnEntry(const QuickVarList& args) override;
};

class BehaviorBufferSkillAngle : public BehaviorBufferSkill {  // skill, radians
 public:
  bool OnEntry(const QuickVarList& args) override;

 private:
  void SkillUse() override { SendMSG(angle); }
  float angle = 0;
};

class BehaviorBufferSkillPosition : public BehaviorBufferSkill {  // skill, radians, point
 public:
  bool OnEntry(const QuickVarList& args) override;

 private:
  void SkillUse() override { SendMSG(angle, position); }
  float angle = 0;
  Vec3 position{0};
};

// Fights whom the player means with whatever is ready, again and again if its argument says so.
class BehaviorBufferSkillRevenge : public BehaviorBufferSkill {
 public:
  void OnInit(Ref<PlayerEntity> owner) override;
  bool OnEntry(const QuickVarList& args) override;
  void OnLeave() override;

 private:
  void SkillBegin() override;
  void SkillUse() override;
  int AutoSelectSkill() const;
  void NetObjectPropChangeCallback(Ref<NetObject>, const std::string& name, const Variant&, const Variant&);

  bool loop = true;
  Ref<BaseEntity> target;
  Ref<NetObject> watched;
  std::vector<int> NoAutoSelectSkillID;
};
