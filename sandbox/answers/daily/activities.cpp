/*
 * Counts what a player does each day and turns it into vitality and prizes. Ended events, finished
 * tasks and defeated bosses are matched to activities; CountActivity raises the count in the
 * player's row, Earn adds the vitality, and ShowPrizes opens the boxes that it reaches.
 * ShowActivities brings the rows in line with the table and the player's level without touching
 * the counts. At the change of day the order matters: missed activities are kept before the counts
 * are cleared, and open boxes are paid out before they are removed.
 */
#include "properties/daily.h"
#include "records/daily.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bosses/lairs.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/event_entries.h"
#include "tables/events_of_day.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "tables/rules.h"
#include "tables/tasks.h"

namespace sandbox {

// The activities of each day: how often the player has done them, and the vitality that they give.

// Clients expect these two in fixed rows.
constexpr int Bounties = 8001001, Spying = 8001018, BountyRow = 0, SpyRow = 15;

// Fills the list up to 16 rows first, so that rows 0 and 15 exist, then clears stale rows, and
// then places each activity of the table.
static void ShowActivities(Player& p) {
  auto all = DailyActivities::Of(p);
  const auto table = ConfigManager::Get<ActiveMainCfgLoader>();
  while (all.Count() <= SpyRow) all.Add({.flag = NotNow});
  // Clears rows that are no longer in the table, and others in the two fixed rows.
  for (int row = 0; row < all.Count(); ++row)
    if (const int id = all[row].activity;
        id && (!table->GetConfig(id) || (row == BountyRow && id != Bounties) || (row == SpyRow && id != Spying)))
      all.Set(row, {.flag = NotNow});
  for (auto& [id, activity] : table->GetData()) {
    if (activity.NeedLevel >= NotYet) continue;
    // An activity keeps the row it already has. A new one takes the first empty row from 1 on,
    // leaving out 15, and is appended if there is none.
    int row = all.IndexOf(id);
    if (row < 0 && (id == Bounties || id == Spying)) row = id == Bounties ? BountyRow : SpyRow;
    for (int free = 1; row < 0 && free < all.Count(); ++free)
      if (all[free].activity == 0 && free != SpyRow) row = free;
    if (row < 0) row = all.Add({});
    DailyActivities its = all[row];
    its.activity = id;
    its.unlocked = p.Get(prop::Level) >= activity.NeedLevel;
    // A level that is too low comes before all else. A TotalCount of 0 means no limit, so such an
    // activity never counts as done for today.
    its.flag = !its.unlocked                                         ? NotNow
        : activity.TotalCount > 0 && its.done >= activity.TotalCount ? DoneForToday
                                                                     : ToDo;
    all.Set(row, its);
  }
}

// Clears only the counts. The flags stay as they were until ShowActivities works them out again.
static void BeginAnew(Player& p) {
  auto all = DailyActivities::Of(p);
  for (int row = 0; row < all.Count(); ++row) all.Set(row, &DailyActivities::done, 0);
}

// Shows a box for each threshold of vitality.
static void ShowPrizes(Player& p) {
  auto prizes = VitalityPrizes::Of(p);
  bool waits = false;
  for (auto& [vitality, prize] : ConfigManager::Get<ActiveAwardCfgLoader>()->GetData()) {
    if (!prizes.Has(vitality)) prizes.Add({.vitality = vitality, .state = VitalityPrizes::Waits});
    const int row = prizes.IndexOf(vitality);
    // A box only goes from Waits to Claimable to Claimed. Since just the waiting ones are looked
    // at, more vitality doesn't open a claimed box a second time.
    if (prizes[row].state == VitalityPrizes::Waits && p.Get(prop::ActiveValue) >= vitality)
      prizes.Set(row, &VitalityPrizes::state, VitalityPrizes::Claimable);
    waits |= prizes[row].state == VitalityPrizes::Claimable;
  }
  // Both red points stay lit as long as at least one box can be claimed.
  constexpr int onMainScreen = 16, onTab = 24001;
  for (int point : {onMainScreen, onTab}) Light(p, point, waits);
}
static void TakePrize(Player& p, int vitality) {
  auto prizes = VitalityPrizes::Of(p);
  const int row = prizes.IndexOf(vitality);
  auto prize = ConfigManager::Get<ActiveAwardCfgLoader>()->GetConfig(vitality);
  if (row < 0 || !prize || prizes[row].state != VitalityPrizes::Claimable) return p.Error(NotPossibleNow);
  // Marked as claimed before the reward is given, so a repeated request fails the check above.
  // ShowPrizes then puts out the red points if this was the last open box.
  prizes.Set(row, &VitalityPrizes::state, VitalityPrizes::Claimed);
  Reward(p, {{prize->ItemCfgID, prize->ItemAmount}});
  ShowPrizes(p);
}
void Earn(Player& p, int vitality) {
  if (vitality > 0) {
    p.Add(prop::ActiveValue, vitality);
    ShowPrizes(p);
  }
}

// Adds one to the count of an activity, unless it is locked or has reached its limit for the day.
static void CountActivity(Player& p, const ActiveMainCfg& activity) {
  auto all = DailyActivities::Of(p);
  const int row = all.IndexOf(activity.ID);
  DailyActivities its = all[row];
  if (row < 0 || its.unlocked != 1 || (activity.TotalCount > 0 && its.done >= activity.TotalCount)) return;
  // ActiveStyle 1 pays the vitality once, with the last time; other styles pay each time. With a
  // TotalCount of 3 and an ActiveValue of 5, style 1 gives 0, 0 and 5, and others give 5, 5 and 5.
  const bool isDone = ++its.done == activity.TotalCount, atOnce = activity.ActiveStyle == 1;
  if (isDone) its.flag = DoneForToday;
  all.Set(row, its);
  Earn(p, !atOnce || isDone ? activity.ActiveValue : 0);
}
static void CountActivities(Player& p, int type) {
  for (auto& [id, activity] : ConfigManager::Get<ActiveMainCfgLoader>()->GetData())
    if (activity.Type == type) CountActivity(p, activity);
}

// True for bosses in the open and in boss areas. Bosses at the end of a trial belong to the trial.
static bool IsGreatBeast(const SceneObject& who) {
  // Being in an instance isn't enough to belong to a trial: a boss for which RuleOfBoss gives a
  // rule still counts there.
  auto kind = FindNpc(who.configId);
  const bool isInTrial = who.scene && who.scene->row.kind == SceneRow::Instance && RuleOfBoss(who.configId) == 0;
  return kind && kind->BossType != 0 && !isInTrial;
}

ANSWERS {
  constexpr int greatBeasts = 10;
  When(SceneEntered, ShowActivities);
  When(SceneEntered, ShowPrizes);
  When(LevelReached, [](Player& p, int level) {
    // Levels that were only passed on the way to the present one need no new list.
    if (level == p.Get(prop::Level)) ShowActivities(p);
  });
  When(DaysPassed, [](Player& p, int days) {
    if (days > 1) BeginAnew(p);  // the player wasn't here yesterday, so nothing was done that day
    // Needs the old counts: with 1 of 3 done it keeps 2 missed times, but after BeginAnew it would
    // keep 3.
    KeepMissed(p);
    BeginAnew(p);
  });
  When(NewDay, [](Player& p) {
    ShowActivities(p);
    // Takes the prizes of boxes still open, while their rows and states exist; after Clear there
    // would be nothing left to claim.
    SendEarned(p, "vitality_of_day", [&] {
      for (const VitalityPrizes& prize : VitalityPrizes::Of(p))
        if (prize.state == VitalityPrizes::Claimable) TakePrize(p, prize.vitality);
    });
    // Set to 0 before ShowPrizes builds the new boxes, or yesterday's vitality would make them
    // claimable at once.
    p.Set(prop::ActiveValue, 0);
    VitalityPrizes::Of(p).Clear();
    ShowPrizes(p);
  });
  When(EventEnded, [](Player& p, int event, bool hasWon) {
    // The first lair counts as a great beast only if it was won. The loop below counts an event
    // after a defeat too.
    if (event == Named::FirstLair && hasWon) CountActivities(p, greatBeasts);
    for (auto& [id, activity] : ConfigManager::Get<ActiveMainCfgLoader>()->GetData())
      if (std::ranges::count(EventsOf(activity), event) > 0) CountActivity(p, activity);
  });
  When(TaskFinished, [](Player& p, int id) {
    auto task = FindTask(id);
    // These are values of the Type column of the activities, not IDs. An unknown task is treated
    // as one of another line and counts for nothing.
    constexpr int bounty = 1, guild = 11, escort = 17, spying = 18;
    switch (task ? TaskLineType(task->Line) : TaskLineType::TASK_LINE_OTHER) {
      case TaskLineType::TASK_LINE_BOUNTYLINE: return CountActivities(p, bounty);
      case TaskLineType::TASK_LINE_GUILDLINE: return CountActivities(p, guild);
      case TaskLineType::TASK_LINE_ESCORT: return CountActivities(p, escort);
      case TaskLineType::TASK_LINE_SPY: return CountActivities(p, spying);
      default: return;
    }
  });
  When(BroughtDown, [](Player& p, SceneObject& who, double) {
    if (IsGreatBeast(who)) CountActivities(p, greatBeasts);
  });
  On<TakeVitalityPrize>([](Player& p, const TakeVitalityPrize& wish) { TakePrize(p, wish.vitality); });
}

}  // namespace sandbox
