#pragma once
#include "entity/base/entity_movement.h"
#include "entity/skills/skill_clips.h"

struct SkillMainCfg;
class FakeSkill;

// The skill that an entity is using. The server starts it.
struct SkillTarget {
  bool isVaild = false;  // a skill is active, and the table has it
  int skillConfigId = 0;
  int currentFlow = 0;  // the skill's stage; -1 before the first
  int totalTime = 0;    // in milliseconds
  double startTime = 0;
  float skillScale = 1;  // the speed factor of this stage
  Row<SkillMainCfg> skillMain;

  double passTime() const { return (FrameClock::Now() - startTime) * 1000; }
  bool CanBreak() const;
};

// The last skill that an entity has started, also when it has ended.
struct PreviousSkill {
  int skillID = 0;
  double skillTime = -10;  // when it started, in game time
};

// The skills of an entity, with their clips, and the active skill. The server decides when a skill starts and ends.
class EntitySkills : public EntityMovement {
 public:
  static constexpr int MAX_SKILL_NUM = SkillClips::skills, MAX_ACTION_NUM_PER_SKILL = SkillClips::actions,
                       MAX_NORMAL_SKILL_NUM = 5;

  // ---- its skills: normal attacks, and others in slots 0 to 6
  bool HasSkill(int skill) const;
  // Returns the row of the skill's clips, or -1 if the entity lacks the skill. For normal attacks, `action` is changed
  // to count from the start of the row.
  int SearchSkillIndex(int skill, int& action);
  bool SkillActionLoaded() const { return skillActionLoaded_; }  // its clips have been loaded at least once

  void PlaySkillAction(int skill, int action);

  // ---- the active skill
  bool SkillVaild() const { return currentSkill_.isVaild; }
  const SkillTarget& CurrentSkill() const { return currentSkill_; }
  const PreviousSkill& SkillPrevious() const { return skillPrevious_; }
  int CurrentSkillID() const { return SkillVaild() ? currentSkill_.skillConfigId : -1; }
  void StartSkill(int skill, int milliseconds);
  void StopSkill();
  void NextSkillFlow(float speed);
  bool BelongSkill(int skill) const;  // true if `skill` is active, or none
  void RefreshSkillSpeed();  // call it when the attack speed has changed
  bool SkillIsCoolDown(int skill);

  bool RequestUseSkill() const { return requestUseSkill_; }  // the client has asked the server to start a skill
  void RequestUseSkill(bool asked) { requestUseSkill_ = asked; }
  void ResetSkillTimeOut() {
    requestUseSkill_ = false;
    skillTimeOut_ = 0;
  }

  bool CanBreakCurrentSkill() const;
  void BreakCurrentSkill();
  bool CanInputMove() override;  // also tries to end a skill that prevents moving

  // ---- stages of a rule that only this client plays; lasting
  void PlayFakeSkill(int rule);
  void StopCurrentFakeSkill();

 protected:
  virtual void InitSkillIndex() {}  // override it to set the entity's skills, with the next two functions
  void SetSkillIndex(int slot, int skill);
  void SetNormalSkillIndex(int slot, int skill);
  virtual void SetupSkillActions() {}
  virtual void UnsetupSkillActions() { clips_.Release(); }
  virtual void OnStartSkill() {}
  virtual void OnEndSkill() {}

  std::string ForItsSex(std::string name);  // tables name clips and controllers for one sex
  void ShowSkillsAnew() { clips_.ApplyAgain(); }  // call it when the controller has changed
  void UpdateSkillActions();
  void UpdateSkill();  // also ends a skill that the server hasn't ended in time
  void SetNoSkillActions() { skillActionLoaded_ = true; }
  void OnDisable() override;

  int64_t lockedTarget_ = 0;  // a target that the player or a skill has chosen

 private:
  void FillClips();
  Routine LoadSkillActions();

  std::array<int, MAX_SKILL_NUM - 1> skillIndex_{};
  std::array<int, MAX_NORMAL_SKILL_NUM> normalSkillIndex_{};
  std::map<int, int> skillStartIndex_;  // the first action of each normal attack in row 0
  SkillClips clips_;
  bool skillActionLoaded_ = false;

  SkillTarget currentSkill_;
  PreviousSkill skillPrevious_;
  Color skillEntityColor_;
  bool requestUseSkill_ = false;
  float skillTimeOut_ = 0;
  Ref<FakeSkill> fakeSkill_;
};
