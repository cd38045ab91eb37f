/*
 * Adds one finished battle to a player's running totals and records each achievement whose target
 * the totals now reach, passing over those already recorded.
 */
#include "records/achievements.h"
#include "sandbox/answers/three_fords/battle.h"
#include "tables/achievements.h"

// Achievements in battles: see "achievement_main_cfg", class 8. Players claim them like all others.
namespace sandbox {
namespace {
struct Record_ {
  FIELD(int, battles);
  FIELD(int, victories);
  FIELD(int, felled);
  FIELD(int, towers);
  FIELD(int, unhurt);  // victories without dying
};
}  // namespace

void CountHonours(Player& p, const Warrior& warrior, bool won) {
  Record_& all = p.State<Record_>();
  ++all.battles;
  all.victories += won;
  all.felled += warrior.kills;
  all.towers += warrior.towers;
  // A victory without a death adds 1; a defeat adds 0 even if the fighter never died.
  all.unhurt += won && warrior.deaths == 0;
  auto achieved = ReachedDeeds::Of(p);
  for (auto& [id, row] : ConfigManager::Get<AchievementMainCfgLoader>()->GetData()) {
    if (row.LargeClass != AchievementMainCfg::Untold || achieved.Has(id)) continue;
    // The totals already include this battle, so with a target of 10 the tenth battle reaches it.
    // Condition types not named here are measured by unhurt.
    const int has = row.ConditionType == Deed::Battles ? all.battles
        : row.ConditionType == Deed::BattlesWon        ? all.victories
        : row.ConditionType == Deed::RivalsFelled      ? all.felled
        : row.ConditionType == Deed::TowersDown        ? all.towers
                                                       : all.unhurt;
    if (has >= ParseInt(row.ConditionArgs)) achieved.Put({.achievement = id});
  }
}

}  // namespace sandbox
