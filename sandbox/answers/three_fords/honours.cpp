#include "sandbox/answers/three_fords/battle.h"
#include "tables/achievements.h"

// What one can achieve in battles, once each: see "achievement_main_cfg" of the class 8.
namespace sandbox {
namespace {
constexpr int OfBattles = 8;
enum Condition { Battles = 1, Victories_, Felled, TowersDown, Unhurt };

struct Record_ {
  FIELD(int, battles);
  FIELD(int, victories);
  FIELD(int, felled);
  FIELD(int, towers);
  FIELD(int, unhurt);  // victories without falling
};
}  // namespace

void CountHonours(Player& p, const Warrior& warrior, bool won) {
  Record_& all = p.State<Record_>();
  ++all.battles, all.victories += won, all.felled += warrior.kills, all.towers += warrior.towers, all.unhurt += won && warrior.deaths == 0;
  auto achieved = Achieved::Of(p);
  for (auto& [id, row] : ConfigManager::Get<AchievementMainCfgLoader>()->GetData()) {
    if (row.LargeClass != OfBattles || achieved.Has(id)) continue;
    const int has = row.ConditionType == Battles ? all.battles : row.ConditionType == Victories_ ? all.victories : row.ConditionType == Felled ? all.felled : row.ConditionType == TowersDown ? all.towers : all.unhurt;
    if (has >= ParseInt(row.ConditionArgs)) achieved.Add({.achievement = id});
  }
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_REQ_ACHIEVEMENT_REWARD, [](Player& p, Args a) {
    auto achieved = Achieved::Of(p);
    const int row = achieved.IndexOf(a.Int(0));
    auto honour = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(a.Int(0));
    if (row < 0 || achieved[row].claimed || !honour) return p.Error(NotPossibleNow);
    achieved.Set(row, &Achieved::claimed, 1);
    Amounts award;
    for (const DropItem& item : honour->AwardItems) award.push_back({item.ItemID, item.Count});
    Reward(p, award);
  });
}

}  // namespace sandbox
