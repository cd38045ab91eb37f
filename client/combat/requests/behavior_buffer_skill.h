#pragma once
#include "combat/requests/behavior_buffer.h"

struct SkillMainCfg;

// The steps of a requested skill.
enum class BehaviorBufferSkillEnum { None, CheckTarget, Start, Moving, Rush, UseSkill, Wait, End };

// Uses a skill. It waits for a skill that can't be interrupted, finds a target, turns to it or walks into range, and
// sends the request to the server. Derived classes choose the skill and its direction.
class BehaviorBufferSkill : public BehaviorBufferBase {
 public:
  void OnInit(Ref<PlayerEntity> owner) override;
  bool OnEntry(const QuickVarList& args) override;
  bool HasBegun() const override { return isStart_; }

 protected:
  using Step = BehaviorBufferSkillEnum;
  void OnExecute() override;

  virtual void SkillBegin();
  virtual void SkillUse() { SendMSG(Owner->Orient()); }
  int GetNormalAttackSkill() const;  // the next one of the fighting style, or 0
  bool CanUse() const;
  void SendMSG(float orient, std::optional<Vec3> point = {});  // sends the request and ends the action
  void Wait() {
    skillProgType_ = Step::Wait;
    enterTime = FrameClock::Now();
  }

  int skillConfigID_ = 0;
  Step skillProgType_ = Step::None;

 private:
  void CheckTarget();
  void SkillMoving();
  void SkillRush();
  void SkillWait();
  void Approach(const SkillMainCfg& row);
  void SetMountState();
  bool IsInReach() const;

  Ref<BaseEntity> targetEntity_;
  bool isStart_ = false, hasRequestTarget_ = false;
  double skillInterval_ = 4;  // seconds within which the next normal attack continues the combo
};

class BehaviorBufferNormalSkill : public BehaviorBufferSkill {
 public:
  bool OnEntry(const QuickVarList& args) override;
};

class BehaviorBufferSkillClick : public BehaviorBufferSkill {  // argument: skill
 public:
  bool OnEntry(const QuickVarList& args) override;
};

class BehaviorBufferSkillAngle : public BehaviorBufferSkill {  // arguments: skill, angle in radians
 public:
  bool OnEntry(const QuickVarList& args) override;

 private:
  void SkillUse() override { SendMSG(angle_); }
  float angle_ = 0;
};

class BehaviorBufferSkillPosition : public BehaviorBufferSkill {  // arguments: skill, angle in radians, point
 public:
  bool OnEntry(const QuickVarList& args) override;

 private:
  void SkillUse() override { SendMSG(angle_, position_); }
  float angle_ = 0;
  Vec3 position_{0};
};

// Attacks the player's target with any skill that is ready. Repeats that if its argument is set.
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

  bool loop_ = true;
  Ref<BaseEntity> target_;
  Ref<NetObject> watched_;
  std::vector<int> NoAutoSelectSkillID_;
};
