#pragma once
#include "tables/bosses.h"
#include "tables/drops.h"
#include "tables/rules.h"

// A boss as screens show it: its row in the table of bosses, and the rule of the event that brings it.
//
//   for (Row<BossCloneCfg> row : bosses->GetConfigByPageType(1)) list.push_back(BossInfo::CreateBossInfo(row));
class BossInfo : public Object {
 public:
  static Ref<BossInfo> CreateBossInfo(const Ref<RuleCfg>& rule);  // these two: none for none
  static Ref<BossInfo> CreateBossInfo(Row<BossCloneCfg> row);

  Row<BossCloneCfg> Config() const { return m_config_; }  // none when it was made from a rule
  const Ref<RuleCfg>& Rule() const { return m_rule_; }    // none when no event has the row's id
  int BossConfigID() const { return m_configID_; }
  int Level() const { return m_level_; }
  int Scene() const { return m_scene_; }
  int NoDropLevel() const { return noDropLevel_; }
  bool DropsFor(int playerLevel) const { return noDropLevel_ < 1 || playerLevel - m_level_ <= noDropLevel_; }

  // What it may drop, and what lies in its chest. Nothing without a row.
  const std::vector<int>& DropID();
  std::vector<int> BoxID() const;
  static bool CheckInList(const std::vector<DropItem>& list, int drop);  // lasting

  Weak<Node> cell;  // of the list that shows it, set by whoever fills it

 private:
  void SetRule(const Ref<RuleCfg>& rule);
  Row<BossCloneCfg> m_config_;
  Ref<RuleCfg> m_rule_;
  int m_configID_ = 0, m_level_ = 0, m_scene_ = 0, noDropLevel_ = 0;
  std::vector<int> m_dropID_;
};

int RuleOfBoss(int config);  // of the event that brings that boss of the lairs; 0: it is none

ENUM(ShowType, BossInfo = 0, DropInfo = 1);  // what the page of a boss shows: itself, or what it drops
