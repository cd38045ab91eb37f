#pragma once
#include "combat/rules/rule_bullets.h"
#include "entity/registry/entity_manager.h"
#include "net/subscriptions.h"
#include "records/fights.h"
#include "records/scenes.h"
#include "tables/rules.h"

// Shows what the server says about skills, buffs and the rules of scenes: the start of a skill, its stages, its
// targets, and all effects and sounds.
//
// A rule message names a host, a rule, codes to run on the host, and codes to run on each target. A code is either
// another message about the same rule, or a node of the rule that shows something; see rule_executors.cpp. Characters
// that aren't here are skipped. Invalid messages are logged.
class RuleProtocolProcessor : public ManagerTemplate<RuleProtocolProcessor> {
 public:
  static Ref<BaseEntity> GetEntity(int64_t id);  // also finds entities that only exist on this client
  static int BulletCount() { return Instance()->bullets_->Count(); }

  // Runs a node of a rule, as if the server had sent it.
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
