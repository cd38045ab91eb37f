#include "tables/boss_info.h"

#include "tables/event_rules.h"
#include "tables/npcs.h"

Ref<BossInfo> BossInfo::CreateBossInfo(const Ref<RuleCfg>& rule) {
  if (!rule) return nullptr;
  Ref<BossInfo> boss = New<BossInfo>();
  boss->SetRule(rule);
  return boss;
}

void BossInfo::SetRule(const Ref<RuleCfg>& rule) {
  m_rule_ = rule;
  m_configID_ = RuleUtils::GetCloneBossConfigID(rule);
  Row<NpcCfg> npc = ConfigManager::Get<NpcCfgLoader>()->GetConfig(m_configID_);
  if (!npc) return;
  auto power = ConfigManager::Get<NpcPowertypeCfgLoader>()->GetConfig(npc->PowerType, 0);
  if (!power) return LogError(Format("power cfg {0}is not exist! Stupid!", {npc->PowerType}));
  m_level_ = ParseInt(power->Level);
  m_scene_ = ParseInt(rule->GetProp("scene"));
  noDropLevel_ = npc->NoDropLevel;
}
