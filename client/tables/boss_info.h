#pragma once
#include "tables/bosses.h"
#include "tables/drops.h"
#include "tables/rules.h"

// A boss as screens show it: its row in the table of bosses, and the rule of the event that creates it.
//
//   for (Row<BossCloneCfg> row : bosses->GetConfigByPageType(1)) list.push_back(BossInfo::CreateBossInfo(row));
class BossInfo : public Object {
 public:
  // Returns none if the argument is none, as the next function.
  static Ref<BossInfo> CreateBossInfo(const Ref<RuleCfg>& rule);
  static Ref<BossInfo> CreateBossInfo(Row<BossCloneCfg> row);

  Row<BossCloneCfg> Config() const { return config_; }  // none if made from a rule
  const Ref<RuleCfg>& Rule() const { return rule_; }    // none if no event has the row's ID
  int BossConfigID() const { return npcID_; }
  int Level() const { return level_; }
  int Scene() const { return scene_; }
  int NoDropLevel() const { return noDropLevel_; }
  bool DropsFor(int playerLevel) const { return noDropLevel_ < 1 || playerLevel - level_ <= noDropLevel_; }

  // What it and its chest may drop. Empty without a row.
  const std::vector<int>& DropID();
  std::vector<int> BoxID() const;
  static bool CheckInList(const std::vector<DropItem>& list, int drop);  // lasting

  Weak<Node> cell;  // the cell of the list that shows it; set by the code that fills the list

 private:
  void SetRule(const Ref<RuleCfg>& rule);
  Row<BossCloneCfg> config_;
  Ref<RuleCfg> rule_;
  int npcID_ = 0, level_ = 0, scene_ = 0, noDropLevel_ = 0;
  std::vector<int> dropID_;
};

int RuleOfBoss(int config);  // the ID of the event that creates this boss, or 0

ENUM(ShowType, BossInfo = 0, DropInfo = 1);  // the pages about a boss: the boss itself, and its drops
