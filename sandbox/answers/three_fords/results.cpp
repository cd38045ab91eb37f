/*
 * Turns the end of a battle into changes for its players. FinishBattle settles the winner, fills
 * the final lists of the scene and ends the event. PrizesOfBattle and CountBattle serve one player
 * each and find the fighter through EarnsFor, which yields one only once the battle is over.
 * CountDeeds then moves season, score and daily tasks, and the score decides the rank that prizes
 * depend on.
 */
#include "properties/rankings.h"
#include "properties/three_fords.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/answers/three_fords/battle.h"
#include "tables/team_battle.h"
#include "tables/team_ranks.h"

// What a battle changes: score and rank, rewards for the winners, and daily quests.
namespace sandbox {
namespace {
constexpr int Honour = 20280015;  // the item that stands for honour
// The numbers must agree with Type in the table of daily tasks, since Count compares the two.
enum TaskKind { Fights_ = 1, Wins, WinsInARow, Kills, Helps, TowersFelled, Losses };

struct Season {
  FIELD(int64_t, month);
  FIELD(int, inARow);
};
// Seasons change a day early, because prizes are given on the last day of a month.
int64_t MonthNow(const World& world) {
  const DateTime tomorrow(world.LocalTime().Milliseconds() + LengthOfDay);
  // Numbers run on over the new year. On 31 March 2024 tomorrow is in April, which gives 2024 * 12
  // + 4 - 1 = 24291.
  return int64_t(tomorrow.Year()) * 12 + tomorrow.Month() - 1;
}

int CountOf(int64_t month) { return int(1 + month % 2); }  // clients use two lists of prizes in turn
int PrizesOf(int64_t month) { return CountOf(month) + 1; }

void ShowRank(Player& p) {
  auto step = ConfigManager::Get<MoBaDanCfgLoader>()->GetSelfDan(p.Get(prop::MoBaScore));
  if (step) p.Set({{"MobaDan", step->Dan}, {"MobaLine", step->Line}});
}
void TakeTask(Player& p, int task) {
  auto tasks = BattleTasks::Of(p);
  const int row = tasks.IndexOf(task);
  if (row < 0 || tasks[row].claimed || tasks[row].progress < tasks[row].target) return p.Error(NotPossibleNow);
  tasks.Set(row, &BattleTasks::claimed, 1);
  Reward(p, {{LadderCoin, tasks[row].reward}});
}
void GiveTasks(Player& p) {  // the same kinds each day, with different difficulty
  auto tasks = BattleTasks::Of(p);
  // Must come before Clear, which removes the rows that finished but unclaimed rewards are read
  // from.
  SendEarned(p, "daily_8001069", [&] {
    for (const BattleTasks& task : tasks)
      if (!task.claimed && task.progress >= task.target) TakeTask(p, task.task);
  });
  tasks.Clear();
  for (auto& [id, task] : ConfigManager::Get<MobaTaskCfgLoader>()->GetData())
    tasks.Add({.task = id, .kind = task.Type, .target = task.Arg, .reward = task.HonorPoints});
}
// Progress stops at the target. Other kinds add up, but WinsInARow keeps the longest run: at 2 of
// 3, a run of 1 changes nothing and a run of 3 completes it.
void Count(Player& p, int kind, int amount) {
  auto tasks = BattleTasks::Of(p);
  for (int row = 0; row < tasks.Count(); ++row)
    if (const BattleTasks task = tasks[row]; task.kind == kind)
      tasks.Set(row, &BattleTasks::progress,
          std::min(task.target, kind == WinsInARow ? std::max(task.progress, amount) : task.progress + amount));
}

// Sends the prize for the month's rank, if the player has fought often enough.
void EndMonth(Player& p) {
  Season& season = p.State<Season>();
  // The new month is stored at once, so the prize is settled only on the first call in a month. A
  // 0 means that no month was stored yet, so there is nothing to pay.
  const int64_t before = std::exchange(season.month, MonthNow(p.world));
  if (before == season.month || before == 0) return;
  const int fought = p.Get(prop::MoBaSchedule);
  p.Set(prop::MoBaSchedule, 0);
  auto rules = ConfigManager::Get<MoBaPublicLoader>();
  const auto prize = ConfigManager::Get<MobaMonthPrizeCfgLoader>()->GetMonthPrize(
      PrizesOf(before), p.Get(prop::MobaDan), p.Get(prop::MobaLine));
  if (prize && fought >= ParseInt(rules->GetCfgValue("MonthPrizeNeed"))) SendLetter(p, prize->MailID);
}

constexpr int MostLost = 10;
// Both merit values are needed: RaiseMerit takes the points it spends from XP, which can be 0
// again right after a level is gained.
bool HasFought(const Warrior& who) {
  return who.kills + who.towers > 0 || who.who->Get(prop::MeritLevel) > 0 || who.who->Get(prop::XP) > 0;
}
int IfWon(const Warrior& who) { return HasFought(who) ? 12 + who.kills + 2 * who.towers : 0; }
// With 5 kills and 2 towers a defeat changes the score by 5 + 4 - 10 = -1, and a victory by 12 + 5
// + 4 = 21. A defeat never gains points.
int IfLost(const Warrior& who) { return std::min(0, who.kills + 2 * who.towers - MostLost); }

Amounts PrizeOf(const Warrior& who, bool won) {
  Amounts prize;
  if (!HasFought(who)) return prize;
  prize.push_back({Honour, won ? 30 + 2 * who.kills : 10 + who.kills});
  if (!won) return prize;
  // A fighter who stands in for a player earns by that player's rank; values below 1 count as 1.
  const Player& ranked = who.standsInFor ? *who.standsInFor : *who.who;
  const int dan = std::max(1, ranked.Get(prop::MobaDan)), line = std::max(1, ranked.Get(prop::MobaLine));
  for (const DropItem& item : ConfigManager::Get<MobaPrizeCfgLoader>()->GetDropList(dan, line))
    prize.push_back({item.ItemID, item.Count});
  return prize;
}
}  // namespace

static void CountDeeds(Player& p, const Warrior& warrior, bool won) {
  // Comes before the changes below, so that a battle in a new month counts for that month and the
  // last month's prize uses the old rank.
  EndMonth(p);
  Season& season = p.State<Season>();
  season.inARow = won ? season.inARow + 1 : 0;
  p.Add(prop::MoBaSchedule, 1);
  p.Set(prop::MoBaScore, std::max(0, p.Get(prop::MoBaScore) + (won ? IfWon(warrior) : IfLost(warrior))));
  ShowRank(p);
  Count(p, Fights_, 1);
  Count(p, won ? Wins : Losses, 1);
  Count(p, WinsInARow, season.inARow);
  Count(p, Kills, warrior.kills);
  Count(p, Helps, warrior.helps);
  Count(p, TowersFelled, warrior.towers);
}

void CountLeaving(Player& p) {
  p.State<Season>().inARow = 0;
  // A flat 10 points whatever the fighter did, but not below 0: a score of 4 becomes 0.
  p.Set(prop::MoBaScore, std::max(0, p.Get(prop::MoBaScore) - MostLost));
  ShowRank(p);
}

// If the time is over (`winner` 0), the side with more towers wins, and then the one with more kills.
void FinishBattle(Scene& scene, int winner) {
  Battle& battle = BattleOf(scene);
  if (winner == 0) {
    auto merit = [&](int camp) {
      int towers = 0, kills = 0;
      for (auto& [id, unit] : battle.units) towers += unit.kind == Unit::Tower && unit.camp == camp;
      for (const Warrior& each : battle.warriors)
        if (each.camp == camp) kills += each.kills;
      return std::pair(towers, kills);
    };
    // Pairs compare towers first: 2 towers and 5 kills beat 1 tower and 20 kills. A full tie goes
    // to red.
    winner = merit(RedSide) >= merit(BlueSide) ? RedSide : BlueSide;
  }
  // screens show the first fighter of a side as its best
  std::ranges::stable_sort(battle.warriors, std::greater(), IfWon);
  auto ranks = BattleRanks::Of(scene);
  // RaiseMerit finds a row by the fighter's index in warriors, so the rows are built anew in the
  // sorted order.
  ranks.Clear();
  for (const Warrior& each : battle.warriors) {
    const bool won = each.camp == winner;
    ranks.Add({.kills = each.kills,
        .deaths = each.deaths,
        .name = each.name,
        .towers = each.towers,
        .merit = each.who->Get(prop::MeritLevel),
        .camp = each.camp,
        .ifWon = IfWon(each),
        .ifLost = IfLost(each)});
    BattlePrizes::Of(scene).Add({.player = each.name, .items = PrizeOf(each, won).Text()});
  }
  EndEvent(scene, [winner](Player& p) { return p.Get(prop::Camp) == winner; });
}

static const Warrior* EarnsFor(Scene& scene, const Player& p) {  // none if the player has left early
  const auto& all = BattleOf(scene).warriors;
  auto own = std::ranges::find(all, &p, [](const Warrior& each) { return each.Earner().get(); });
  return own == all.end() || !IsOver(scene) ? nullptr : &*own;
}
Amounts PrizesOfBattle(Scene& scene, Player& p, bool won) {
  const Warrior* own = EarnsFor(scene, p);
  Amounts given = own ? PrizeOf(*own, won) : Amounts();
  // The list for the screen names Honour as an item; what a player is given is Reputation.
  for (auto& [thing, count] : given)
    if (thing == Honour) thing = ThingOf(Reputation);
  return given;
}
void CountBattle(Scene& scene, Player& p, bool won) {
  const Warrior* own = EarnsFor(scene, p);
  if (!own) return;
  CountDeeds(p, *own, won);
  CountHonours(p, *own, won);
}

ANSWERS {
  On<SeeSeasonMonth>([](Player& p) { p.Send(SeasonMonth{CountOf(MonthNow(p.world))}); });
  On<ClaimBattleTask>([](Player& p, const ClaimBattleTask& wish) { TakeTask(p, wish.task); });
  When(NewRole, [](Player& p) {
    GiveTasks(p);
    ShowRank(p);
  });
  When(NewDay, [](Player& p) {
    GiveTasks(p);
    EndMonth(p);
  });
  // For roles from before there were battles.
  When(SceneEntered, [](Player& p) {
    if (BattleTasks::Of(p).Count() == 0) {
      GiveTasks(p);
      ShowRank(p);
    }
  });
}

}  // namespace sandbox
