#pragma once
#include "combat/rules/rule_bullets.h"
#include "entity/registry/entity_manager.h"
#include "net/subscriptions.h"
#include "records/fights.h"
#include "records/scenes.h"
#include "tables/rules.h"

// Plays what the server says of skills, buffs and the rules of scenes: who begins which skill, its stages,
// whom it hits, and everything that is seen and heard of it.
//
// A rule message names a host, a rule, codes to run on the host and others to run on every target. A code
// is either another message about the same rule, or a node of the rule that shows something; see
// rule_executors.cpp. Who is not here is passed over, a message that makes no sense costs a line in the log.
class RuleProtocolProcessor : public ManagerTemplate<RuleProtocolProcessor> {
 public:
  static Ref<BaseEntity> GetEntity(int64_t id);  // also one that only this client knows
  static int BulletCount() { return Instance()->bullets_->Count(); }

  // Runs a node of a rule, as the server would have it.
  static void OnRuleExecute(int execute, int64_t host, int rule, int64_t target, QuickVarList& values);

 private:
  using Message = SERVER_CUSTOM_MESSAGE_ENUM;
  struct Skill {
    int64_t host;
    int rule;
  };

  void InitManager() override;
  void OnRuleMessageProcessor(Message message, QuickVarList& args);
  void OnSkillRefused(const SkillRefused& refusal);
  void OnTellPlayer(const TellPlayer& words);
  void OnRunStep(const RunStep& run);
  void OnBulletGone(const BulletGone& gone) { bullets_->Remove(gone.bullet); }
  void OnExitScene(GameEventTypes, QuickVarList&) { bullets_->Clear(); }

  void RunCodes(int count, Skill skill, int64_t target, QuickVarList& args, QuickVarList& values);
  void RunCode(int code, Skill skill, int64_t target, QuickVarList& values);
  void HitTarget(Skill skill, const std::vector<int>& codes, QuickVarList& args, QuickVarList& values);
  void OnSkillCustom(Message message, Skill skill, QuickVarList& values);
  void OnRuleCustom(Message code, Skill skill, int64_t target, QuickVarList& values);
  void OnSkillBegin(Skill skill, QuickVarList& values);
  void OnSkillEnd(Skill skill);

  Ref<RuleBullets> bullets_ = New<RuleBullets>();
};
