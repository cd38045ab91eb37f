/*
 * Joins what is known of a boss from its row, event rule and NPC. Both creators end in SetRule,
 * which follows the rule to the NPC and its power row. RuleOfBoss goes the other way, from a
 * boss's config ID back to its rule.
 */
#include "tables/boss_info.h"

#include "tables/event_rules.h"
#include "tables/npcs.h"

Ref<BossInfo> BossInfo::CreateBossInfo(const Ref<RuleCfg>& rule) {
  if (!rule) return nullptr;
  Ref<BossInfo> boss = New<BossInfo>();
  boss->SetRule(rule);
  return boss;
}

Ref<BossInfo> BossInfo::CreateBossInfo(Row<BossCloneCfg> row) {
  if (!row) return nullptr;
  Ref<BossInfo> boss = New<BossInfo>();
  boss->config_ = row;
  boss->SetRule(FindRule(row->ID));
  return boss;
}

const std::vector<int>& BossInfo::DropID() {
  // Looked up on first use and kept; an empty result is looked up again.
  if (config_ && dropID_.empty()) dropID_ = ConfigManager::Get<DropShowLoader>()->GetDrops(config_->ID);
  return dropID_;
}
std::vector<int> BossInfo::BoxID() const {
  return config_ ? ConfigManager::Get<DropShowLoader>()->GetBoxItem(config_->ID) : std::vector<int>();
}
bool BossInfo::CheckInList(const std::vector<DropItem>& list, int drop) {
  return std::ranges::find(list, drop, &DropItem::ItemID) != list.end();
}

void BossInfo::SetRule(const Ref<RuleCfg>& rule) {
  rule_ = rule;
  npcID_ = RuleUtils::GetCloneBossConfigID(rule);
  Row<NpcCfg> npc = FindNpc(npcID_);
  // Without an NPC or power row, the level, scene and noDropLevel_ stay 0, so DropsFor is true at
  // any level.
  if (!npc) return;
  auto power = ConfigManager::Get<NpcPowertypeCfgLoader>()->GetConfig(npc->PowerType, 0);
  if (!power) return LogError(Format("power cfg {0}is not exist! Stupid!", {npc->PowerType}));
  level_ = ParseInt(power->Level);
  scene_ = rule->Int("scene");
  noDropLevel_ = npc->NoDropLevel;
}

int RuleOfBoss(int config) {
  // Built once, on the first call, so the tables must be loaded by then. If several rows create
  // the same boss, the last one wins.
  static const std::map<int, int> rules = [] {
    std::map<int, int> found;
    for (auto& row : ConfigManager::Get<BossCloneLoader>()->GetAllConfig())
      if (row->PageType > 0) found[RuleUtils::GetCloneBossConfigID(FindRule(row->ID))] = row->ID;
    found.erase(0);
    return found;
  }();
  auto rule = rules.find(config);
  return rule == rules.end() ? 0 : rule->second;
}
