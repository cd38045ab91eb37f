#pragma once
#include "entity/base/entity_movement.h"
#include "entity/skills/skill_clips.h"

struct SkillMainCfg;
class FakeSkill;

// The skill that an entity is casting, as the server has begun it.
struct SkillTarget {
  bool isVaild = false;  // there is one, and the table knows it
  int skillConfigId = 0;
  int currentFlow = 0;  // its stage; -1 before the first
  int totalTime = 0;    // milliseconds
  double startTime = 0;
  float skillScale = 1;  // of its speed, in this stage
  Row<SkillMainCfg> skillMain;

  double passTime() const { return (FrameClock::Now() - startTime) * 1000; }
  bool CanBreak() const;
};

// The skill that an entity has begun last, also once it is over.
struct PreviousSkill {
  int skillID = 0;
  double skillTime = -10;  // when, in game time
};

// What an entity can do in a fight, and what it is doing: its skills with their clips, and the skill that
// runs. The server decides when one begins and ends.
class EntitySkills : public EntityMovement {
 public:
  static constexpr int MAX_SKILL_NUM = SkillClips::skills, MAX_ACTION_NUM_PER_SKILL = SkillClips::actions,
                       MAX_NORMAL_SKILL_NUM = 5;

  // ---- the skills it has: normal attacks, and others in slots from 0 to 6
  bool HasSkill(int skill) const;
  // Where its clips are: the row, which is -1 for one that it has not, and the action counted on from there.
  int SearchSkillIndex(int skill, int& action);
  bool SkillActionLoaded() const { return skillActionLoaded_; }  // its clips have been there once

  void PlaySkillAction(int skill, int action);

  // ---- the skill that runs
  bool SkillVaild() const { return currentSkill_.isVaild; }
  const SkillTarget& CurrentSkill() const { return currentSkill_; }
  const PreviousSkill& SkillPrevious() const { return skillPrevious_; }
  int CurrentSkillID() const { return SkillVaild() ? currentSkill_.skillConfigId : -1; }
  void StartSkill(int skill, int milliseconds);
  void StopSkill();
  void NextSkillFlow(float speed);
  bool BelongSkill(int skill) const;  // nothing runs that is another one
  void RefreshSkillSpeed();           // after a change of its attack speed
  bool SkillIsCoolDown(int skill);

  bool RequestUseSkill() const { return requestUseSkill_; }  // the server has been asked to begin one
  void RequestUseSkill(bool asked) { requestUseSkill_ = asked; }
  void ResetSkillTimeOut() {
    requestUseSkill_ = false;
    skillTimeOut_ = 0;
  }

  bool CanBreakCurrentSkill() const;
  void BreakCurrentSkill();
  bool CanInputMove() override;  // a skill that forbids it is asked to end

  // ---- a rule's stages played by the client alone; lasting
  void PlayFakeSkill(int rule);
  void StopCurrentFakeSkill();

 protected:
  virtual void InitSkillIndex() {}  // says what it has, with these two
  void SetSkillIndex(int slot, int skill);
  void SetNormalSkillIndex(int slot, int skill);
  virtual void SetupSkillActions() {}
  virtual void UnsetupSkillActions() { clips_.Release(); }
  virtual void OnStartSkill() {}
  virtual void OnEndSkill() {}

  void ShowSkillsAnew() { clips_.ApplyAgain(); }  // it has got another controller
  void UpdateSkillActions();
  void UpdateSkill();  // ends what the server has forgotten
  void SetNoSkillActions() { skillActionLoaded_ = true; }
  void OnDisable() override;

  int64_t lockedTarget_ = 0;  // the player has chosen it, or a skill has

 private:
  std::string ForItsSex(std::string clip);
  void FillClips();
  Routine LoadSkillActions();

  std::array<int, MAX_SKILL_NUM - 1> skillIndex_{};
  std::array<int, MAX_NORMAL_SKILL_NUM> normalSkillIndex_{};
  std::map<int, int> skillStartIndex_;  // of a normal attack: its first action in row 0
  SkillClips clips_;
  bool skillActionLoaded_ = false;

  SkillTarget currentSkill_;
  PreviousSkill skillPrevious_;
  Color skillEntityColor_;
  bool requestUseSkill_ = false;
  float skillTimeOut_ = 0;
  Ref<FakeSkill> fakeSkill_;
};
