/*
 * Keeps each player's season in step with the world's days and turns what players do into
 * experience, levels and rewards. KeepSeason runs when a scene is entered and when a day begins:
 * after a change of week or season it first sends what still waits, then resets the weekly
 * counters or rebuilds the whole season. The handlers for tasks, events and counted actions meet
 * in CountForSeason, and the experience of finished quests goes through GainSeasonExperience into
 * the level. Progress lives in the player's properties and record rows, so whatever changes them
 * also calls ShowWaitingPrizes to renew the red points.
 */
#include "properties/season_pass.h"
#include "tables/season_pass.h"

#include "records/season_pass.h"
#include "sandbox/answers/activities/conditions.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/needs.h"
#include "tables/npcs.h"
#include "tables/tasks.h"

namespace sandbox {

// The season pass: weekly quests give experience for its levels. Between two seasons there is a break. All players have
// the same season, even new ones.
namespace {
constexpr int InTables = 1;  // the tables have only one season; all seasons use it
enum SeasonState { Running = 1, Resting = 2 };

Ref<SeasonCardPublicCfgLoader> Rules() { return ConfigManager::Get<SeasonCardPublicCfgLoader>(); }

// Where the world stands in the cycle of season and break. The day restarts with the break, but
// the week counts on through it.
struct SeasonDate {
  int number = 1, day = 1 /* of its state */, week = 1;
  SeasonState state = Running;
};
// The first season began on the Monday before the server opened. Each lasts for whole weeks, so every week of a season
// is complete.
SeasonDate SeasonNow(const World& world) {
  // At least one open day keeps the length above zero when both numbers in the table are 0,
  // because the length is a divisor below.
  const int open = std::max(1, Rules()->Number("OrderOpenTIme")), length = open + Rules()->Number("OrderRestTIme");
  const int opened = world.Today() - world.DaysOpen() + 1, monday = opened - (opened + 5) % 7;
  // With 28 open days and 7 of rest, the length is 35. After 30 days, day is 30: still season 1,
  // but resting, on day 3 of the break and in week 5. After 35 days, season 2 begins with day 1
  // and week 1.
  const int days = world.Today() - monday, day = days % length;
  return {.number = 1 + days / length,
      .day = 1 + (day < open ? day : day - open),
      .week = 1 + day / 7,
      .state = day < open ? Running : Resting};
}

// The conditions here are the same as in SendWhatWaits. Change both together, or the red point and
// the rewards that are sent will disagree.
std::string WaitingPrizes(Player& p) {  // rewards of reached levels that weren't taken yet
  std::string prizes;
  for (const SeasonLevels& row : SeasonLevels::Of(p)) {
    if (row.level > p.Get(prop::SeasonCardLevel)) continue;
    if (!row.prize.empty() && row.claimed != 1) prizes += row.prize + ";";
    if (p.Get(prop::SeasonCardBuyState) == 1 && !row.seniorPrize.empty() && row.seniorClaimed != 1)
      prizes += row.seniorPrize + ";";
  }
  return prizes;
}
// The box waits once the week's experience reaches the limit and until it is opened. Both
// properties start again at 0 each week, so a box that isn't sent before that reset is lost.
bool IsBoxWaiting(const Player& p) {
  return p.Get(prop::Season) > 0 && p.Get(prop::SeasonCardWeekBoxState) != 1 &&
      p.Get(prop::SeasonCardWeekExp) >= Rules()->Number("WeekBoxEXP");
}
void ShowWaitingPrizes(Player& p) {
  constexpr int onMainScreen = 24003, onPrizes = 24004, onTasks = 24005;
  const bool prizes = !WaitingPrizes(p).empty();
  bool tasks = false;
  // Weekly quests are never Done, since CountForSeason moves them straight to Claimed. Only the
  // other quests can light this point.
  for (const SeasonTasks& task : SeasonTasks::Of(p)) tasks |= task.status == SeasonTasks::Done;
  tasks |= IsBoxWaiting(p);
  Light(p, onMainScreen, prizes || tasks);
  Light(p, onPrizes, prizes);
  Light(p, onTasks, tasks);
}

// Clearing the rows also drops the counts of what was bought, so this belongs to the start of a
// season and not to a daily refresh.
void ShowSeasonGoods(Player& p) {
  auto goods = SeasonGoods::Of(p);
  goods.Clear();
  int place = 0;
  for (auto& [id, row] : ConfigManager::Get<SeasonCardShopCfgLoader>()->GetData())
    goods.Add({.goods = id,
        .item = row.ItemID,
        .count = row.Count,
        .price = row.Price,
        .place = ++place,
        .limitType = row.IsWeekly,
        .most = row.Most});
}
void ShowSeasonLevels(Player& p) {  // also updates their rewards, because a new version may have more
  auto levels = SeasonLevels::Of(p);
  for (auto& row : ConfigManager::Get<SeasonCardMainCfgLoader>()->GetInfo(InTables)) {
    // Works on a copy of the player's row and replaces only the prizes, so the marks for claimed
    // rewards survive when the tables change.
    SeasonLevels level = *SeasonLevels::Find(p, row->Level);
    level.prize = row->SilverPrize;
    level.seniorPrize = row->GoldPrize;
    levels.Put(level);
  }
}
// The property Season is set to InTables in every season and can't tell two of them apart. The
// real number is kept here, and the premium rewards are open when both fields are equal.
struct SeniorPass {
  FIELD(int, season);  // the latest season for which the player has bought the premium rewards
  FIELD(int, now);  // the season that the player is in
};
void SendWhatWaits(Player& p, bool isSeasonOver);
void BeginSeason(Player& p, const SeasonDate& now) {
  Gets(p, "another season");
  // the clock may have been set back to a season that the player has paid for
  auto& [senior, joined] = p.State<SeniorPass>();
  // Must come before joined changes, as the purchase belongs to the season that is being left.
  // Bought in season 3, then season 4 begins: senior is 3, joined is 4, and the card is closed. If
  // the clock returns to 3, both are 3 and it is open again.
  if (p.Get(prop::SeasonCardBuyState) == 1) senior = joined;
  joined = now.number;
  SeasonLevels::Of(p).Clear();
  ShowSeasonLevels(p);
  auto tasks = SeasonTasks::Of(p);
  tasks.Clear();
  for (auto& task : ConfigManager::Get<SeasonCardTaskCfgLoader>()->GetInfo(InTables))
    tasks.Add({.task = task->ID,
        .weekly = task->Week > 0,
        .week = task->Week,
        .condition = task->Type,
        .exp = task->Exp,
        .target = ParseInt(task->Value)});
  ShowSeasonGoods(p);
  // set last, because the screen then scrolls to the first reward that waits
  p.Set(PropertyList{{"Season", InTables}, {"SeasonCardLevel", 1}, {"SeasonCardExp", 0},
      {"SeasonCardBuyState", int(senior == joined)}});
}
// Brings the player up to date and can run several times a day: with the same season and week, it
// only refreshes the level rewards, the properties and the red points.
void KeepSeason(Player& p) {
  const SeasonDate now = SeasonNow(p.world);
  int& joined = p.State<SeniorPass>().now;
  if (joined == 0) joined = p.Get(prop::Season);  // a role from the time when the tables had several seasons
  const bool isNew = joined != now.number;
  // Has to come first, because BeginSeason clears the levels and quests, and the reset below takes
  // the week's experience that the box depends on.
  if (isNew || p.Get(prop::SeasonCardWeek) != now.week) SendWhatWaits(p, isNew);
  if (isNew) BeginSeason(p, now);
  else ShowSeasonLevels(p);
  // SeasonCardWeek still holds the old week here, since BeginSeason doesn't touch it. It is stored
  // only after the reset, so the change is noticed once.
  if (isNew || p.Get(prop::SeasonCardWeek) != now.week) {
    p.Set(PropertyList{{"SeasonCardWeekExp", 0}, {"SeasonCardWeekBoxState", 0}});
    auto goods = SeasonGoods::Of(p);
    // Only goods with a weekly limit start again. The others keep their count until the next
    // season rebuilds the rows.
    for (int row = 0; row < goods.Count(); ++row)
      if (goods[row].limitType == 1) goods.Set(row, &SeasonGoods::bought, 0);
  }
  // SeasonCardDay is always 1, because clients count the days from the start of the state
  p.Set({{"Season", InTables}, {"SeasonCardState", int(now.state)}, {"SeasonCardDay", 1}, {"SeasonCardWeek", now.week},
      {"SeasonCardStateStartZeroTime", (p.world.StartOfToday() - (now.day - 1) * LengthOfDay) / 1000}});
  ShowWaitingPrizes(p);
}

// ---- experience

void GainSeasonExperience(Player& p, int exp) {
  // One gain can raise several levels in a single pass, which relies on rows in ascending order of
  // level. If each level needs 100, a player on level 1 with 50 who gains 180 has 230, and ends on
  // level 3 with 30 left.
  int level = p.Get(prop::SeasonCardLevel);
  exp += p.Get(prop::SeasonCardExp);
  for (auto& row : ConfigManager::Get<SeasonCardMainCfgLoader>()->GetInfo(InTables))
    if (row->Level == level && level < Rules()->Number("MaxLevel") && row->UpgradeExp > 0 && exp >= row->UpgradeExp) {
      exp -= row->UpgradeExp;
      ++level;
    }
  if (level >= Rules()->Number("MaxLevel")) exp = 0;  // there is no higher level
  p.Set(PropertyList{{"SeasonCardLevel", level}, {"SeasonCardExp", exp}});
  ShowWaitingPrizes(p);
}

constexpr int Days = 2, AllOfTheWeek = 33;  // numbers of conditions in the table
// Adds progress to each running quest with this condition. Nothing counts during the break, and
// weekly quests count only in their own week. Weekly quests pay their experience at once, while
// the others become Done and wait for ClaimSeasonTask.
void CountForSeason(Player& p, int condition, int64_t by = 1) {
  if (p.Get(prop::Season) == 0 || p.Get(prop::SeasonCardState) != Running) return;
  auto tasks = SeasonTasks::Of(p);
  for (int row = 0; row < tasks.Count(); ++row) {
    SeasonTasks its = tasks[row];
    if (its.condition != condition || its.status != SeasonTasks::Running ||
        (its.weekly == 1 && its.week != p.Get(prop::SeasonCardWeek)))
      continue;
    // The sum is made in 64 bits and capped at the target, because amounts of silver or gold can
    // be large. With 4 of 5 done, 3 more gives 5.
    its.progress = int(std::min<int64_t>(its.target, its.progress + by));
    const bool isDone = its.progress >= its.target;
    if (isDone) {
      ++its.times;
      its.status = its.weekly == 1 ? SeasonTasks::Claimed : SeasonTasks::Done;
    }
    // Stored before any experience is given, so the calls below already see this quest as
    // finished.
    tasks.Set(row, its);
    if (!isDone) continue;
    if (its.weekly == 1) {  // only up to the weekly limit
      // With a limit of 1000 and 950 already gained, a quest worth 100 gives only 50. At or above
      // the limit it gives 0, but the quest is still finished.
      const int exp = std::clamp(Rules()->Number("MaxWeekEXP") - p.Get(prop::SeasonCardWeekExp), 0, its.exp);
      p.Add(prop::SeasonCardWeekExp, exp);
      GainSeasonExperience(p, exp);
      // Each finished weekly quest is a step for the quests that ask for all of the week. Those
      // don't count themselves, which also ends the recursion.
      if (condition != AllOfTheWeek) CountForSeason(p, AllOfTheWeek);
    }
    ShowWaitingPrizes(p);
  }
}

// ---- requests of players

void GiveOfSeason(Player& p, const std::string& prizes) {
  Give(p, GameItemUtil::AnalyseItemString(prizes));
  if (!p.collected) p.Send(SeasonPrizes{prizes});
  ShowWaitingPrizes(p);
}
// Takes the free or the premium reward of one level. The two have separate marks, so claiming one
// leaves the other waiting.
void ClaimLevel(Player& p, int level, bool isSenior) {
  auto levels = SeasonLevels::Of(p);
  const int row = levels.IndexOf(level);
  const SeasonLevels its = levels[row];
  const std::string& prize = isSenior ? its.seniorPrize : its.prize;
  const bool isClaimed = (isSenior ? its.seniorClaimed : its.claimed) == 1;
  if (row < 0 || prize.empty() || isClaimed || level > p.Get(prop::SeasonCardLevel) ||
      (isSenior && p.Get(prop::SeasonCardBuyState) != 1))
    return p.Error(NotPossibleNow);
  // Marked before giving, because GiveOfSeason ends by renewing the red points and would otherwise
  // still find this reward waiting.
  levels.Set(row, isSenior ? &SeasonLevels::seniorClaimed : &SeasonLevels::claimed, 1);
  GiveOfSeason(p, prize);
}
// All checks, including whether the gift is of use, come before Pay, so a refused purchase costs
// nothing. The break is no obstacle.
void BuyCard(Player& p, int offer) {
  const int price = ParseInt(Rules()->CardPrice(offer));
  if (p.Get(prop::Season) == 0 || p.Get(prop::SeasonCardBuyState) == 1 || price <= 0) return p.Error(NotPossibleNow);
  // the offers differ only in their gifts, so players who can't use this gift buy the other offer
  for (auto [thing, count] : GameItemUtil::AnalyseItemString(Rules()->CardGift(offer)))
    if (const Need need = StillOfUse(p, thing); thing > 0 && need.most < 1) return p.Notice(need.why, need.about);
  if (!Pay(p, {{Gold, price}})) return p.Error(NotPossibleNow);
  // Set before the gift is given, so the red points already include the premium rewards of levels
  // reached earlier.
  p.Set(prop::SeasonCardBuyState, 1);
  GiveOfSeason(p, Rules()->CardGift(offer));
}
void OpenWeekBox(Player& p) {
  if (p.Get(prop::Season) > 0 && p.Get(prop::SeasonCardWeekExp) < Rules()->Number("WeekBoxEXP"))
    return p.Notice("season_box_needs", {Rules()->Number("WeekBoxEXP")});
  if (!IsBoxWaiting(p)) return p.Error(NotPossibleNow);
  p.Set(prop::SeasonCardWeekBoxState, 1);
  GiveOfSeason(p, Rules()->Text("WeekBoxPrize"));
}
void ClaimSeasonTask(Player& p, int task) {
  auto tasks = SeasonTasks::Of(p);
  const int row = tasks.IndexOf(task);
  // Weekly quests are refused, as their experience was given when they were finished.
  if (row < 0 || tasks[row].weekly == 1 || tasks[row].status != SeasonTasks::Done) return p.Error(NotPossibleNow);
  tasks.Set(row, &SeasonTasks::status, SeasonTasks::Claimed);
  GainSeasonExperience(p, tasks[row].exp);
}
void ClaimSeasonTasks(Player& p) {
  for (const SeasonTasks& task : SeasonTasks::Of(p))
    if (task.weekly != 1 && task.status == SeasonTasks::Done) ClaimSeasonTask(p, task.task);
}
void BuyLevels(Player& p, int count) {
  // Worked out anew at each call, because claiming quests below can raise the level.
  const auto missing = [&] { return Rules()->Number("MaxLevel") - p.Get(prop::SeasonCardLevel); };
  if (p.Get(prop::Season) == 0 || count > missing()) return p.Error(NotPossibleNow);
  if (count == missing()) ClaimSeasonTasks(p);  // their experience would be lost at the highest level
  // With a highest level of 50, a player on 48 may ask for 2. If the claimed quests lift him to
  // 49, only 1 level is left to buy, and the price below is for that one.
  count = std::min(count, missing());
  if (count < 1) return p.Notice("season_highest");
  if (Rules()->LevelPrice(count) <= 0 || !Pay(p, {{Gold, Rules()->LevelPrice(count)}})) return p.Error(NotPossibleNow);
  p.Add(prop::SeasonCardLevel, count);
  ShowWaitingPrizes(p);
}
// Sends rewards that weren't taken: those of the week, or of the whole season.
void SendWhatWaits(Player& p, bool isSeasonOver) {
  SendEarned(p, isSeasonOver ? "season_over" : "season_week_over", [&] {
    if (IsBoxWaiting(p)) OpenWeekBox(p);
    if (!isSeasonOver) return;
    // Comes before the loop over the levels, because this experience may reach further levels
    // whose rewards are then sent too.
    ClaimSeasonTasks(p);
    for (const SeasonLevels& row : SeasonLevels::Of(p)) {
      if (row.level > p.Get(prop::SeasonCardLevel)) continue;
      if (!row.prize.empty() && row.claimed != 1) ClaimLevel(p, row.level, false);
      if (p.Get(prop::SeasonCardBuyState) == 1 && !row.seniorPrize.empty() && row.seniorClaimed != 1)
        ClaimLevel(p, row.level, true);
    }
  });
}
void BuySeasonGoods(Player& p, int id, int count) {
  auto goods = SeasonGoods::Of(p);
  const int row = goods.IndexOf(id);
  const SeasonGoods its = goods[row];
  const Amounts bought{{its.item, int64_t(its.count) * count}};
  // With 3 of 5 bought, 2 are left, so a wish for 3 is refused as a whole and not cut down.
  if (row < 0 || count > its.most - its.bought) return p.Error(NotPossibleNow);
  if (!PayFor(p, bought, {{SeasonCoin, int64_t(its.price) * count}})) return;
  goods.Set(row, &SeasonGoods::bought, its.bought + count);
  Reward(p, bought);
}
}  // namespace

// The numbers in the handlers below are conditions as in the table's Type. CountForSeason compares
// them with the player's quests, and a number that no quest uses has no effect.
ANSWERS {
  When(SceneEntered, KeepSeason);
  When(NewDay, KeepSeason);

  On<ClaimSeasonLevel>([](Player& p, const ClaimSeasonLevel& wish) { ClaimLevel(p, wish.level, wish.isSenior); });
  On<BuySeasonLevels>([](Player& p, const BuySeasonLevels& wish) { BuyLevels(p, wish.count); });
  On<BuySeasonPass>([](Player& p, const BuySeasonPass& wish) { BuyCard(p, wish.offer); });
  On<OpenSeasonBox>(OpenWeekBox);
  On<FinishSeasonTask>([](Player& p, const FinishSeasonTask& wish) { ClaimSeasonTask(p, wish.task); });
  On<BuyForSeasonCoins>([](Player& p, const BuyForSeasonCoins& wish) { BuySeasonGoods(p, wish.goods, wish.count); });

  // Counts what players do, by the conditions in the table of season quests.
  constexpr auto countTasks = [](Player& p, int id) {
    constexpr int carts = 1, errands = 3, forTheGuild = 7;
    auto task = FindTask(id);
    // A task that isn't in the tables is treated as TASK_LINE_OTHER and counts for nothing.
    switch (task ? TaskLineType(task->Line) : TaskLineType::TASK_LINE_OTHER) {
      case TaskLineType::TASK_LINE_ESCORT: return CountForSeason(p, carts);
      // A guild task counts twice: for quests about the guild and for those about errands in
      // general.
      case TaskLineType::TASK_LINE_GUILDLINE: CountForSeason(p, forTheGuild); return CountForSeason(p, errands);
      case TaskLineType::TASK_LINE_BOUNTYLINE:
      case TaskLineType::TASK_LINE_SPY: return CountForSeason(p, errands);
      default: return;
    }
  };
  When(TaskFinished, countTasks);
  When(EventEnded, [](Player& p, int event, bool won) {
    constexpr int trials = 4, duels = 6, floors = 11, teamBattles = 12;
    const Ref<RuleCfg> rule = FindRule(event);
    const auto kind = rule ? EventDefine(rule->Int("EventDefine")) : EventDefine::None;
    // Stands before the check for a win, so lost team battles count too. A won one also counts as
    // a duel or a trial below.
    if (kind == EventDefine::MakinoBattle) CountForSeason(p, teamBattles);
    if (!rule || !won) return;
    CountForSeason(p, KindOfEvent(*rule).way == Way::Duel ? duels : trials);
    if (kind == EventDefine::RuneTower || kind == EventDefine::LaoJunGround) CountForSeason(p, floors);
  });
  When(BroughtDown, [](Player& p, SceneObject& who, double) {
    constexpr int greatBeasts = 5;
    if (auto kind = FindNpc(who.configId); kind && kind->BossType != 0) CountForSeason(p, greatBeasts);
  });
  When(Counted, [](Player& p, Condition what, int64_t by) {
    constexpr int silver = 8, gold = 9, fish = 10;
    // Each report counts as one, whatever its amount, unlike silver and gold below.
    if (what == Condition::Fish) CountForSeason(p, fish);
    // a new week may begin today, so start it before counting the day
    if (what == Condition::Days) {
      // KeepSeason also answers NewDay. Whichever call comes second finds the week already stored
      // and resets nothing.
      KeepSeason(p);
      CountForSeason(p, Days);
    }
    if (what == Condition::Silver) CountForSeason(p, silver, by);
    if (what == Condition::Gold) CountForSeason(p, gold, by);
  });
}

}  // namespace sandbox
