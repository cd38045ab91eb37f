/*
 * Follows players' progress in achievements and pays the rewards. HasAchieved computes some kinds
 * afresh from the player's state, while CountDeed adds steps to the others. Both ways end in
 * SetSteps, which keeps the progress in DeedSteps and moves an achievement to ReachedDeeds once
 * its target is met and the player may see it. ClaimDeed then pays for it once. The handlers at
 * the end tie these functions to the events of the game.
 */
#include "records/achievements.h"

#include "records/equipment.h"
#include "records/friends.h"
#include "records/honours.h"
#include "records/tasks.h"
#include "sandbox/answers/activities/conditions.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/world/coins.h"
#include "sandbox/world/containers.h"
#include "tables/achievements.h"
#include "tables/equipment.h"
#include "tables/functions.h"
#include "tables/named.h"
#include "tables/npcs.h"
#include "tables/tasks.h"

namespace sandbox {
namespace {

// Reached achievements give their points even before they are claimed. Those without a row in the
// table give none.
int64_t PointsOf(Player& p) {
  int64_t points = 0;
  for (const ReachedDeeds& deed : ReachedDeeds::Of(p))
    if (auto row = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(deed.achievement)) points += row->AddPoint;
  return points;
}

// Returns the player's progress, or none for achievements that are counted step by step.
std::optional<int64_t> HasAchieved(Player& p, const AchievementMainCfg& row) {
  // Only the first argument matters here: the task for Story, the lowest colour for Worn and the
  // lowest level for Forged.
  const int which = ParseInt(Split(row.ConditionArgs, ',')[0]);
  auto sizeOf = [&](int view) { return int64_t(p.Bag(view).Items().size()); };
  switch (row.ConditionType) {
    case Deed::Points: return PointsOf(p);
    case Deed::Level: return p.Get(prop::Level);
    case Deed::Story: return CompletedTasks::Has(p, which);
    case Deed::Power: return p.Get(prop::FightPower);
    case Deed::Friends: return Friends::Of(p).Count();
    case Deed::Titles: return Titles::Of(p).Count();
    case Deed::Pets: return WonPets(p);
    case Deed::Allies: return WonAllies(p);
    case Deed::Guild: return p.Get(prop::GuildGuid) != 0;
    case Deed::Skills: return sizeOf(OfSkills);
    case Deed::Mount: {
      const Ref<Item> mount = p.Bag(Mounts).At(1);
      // Counts from the first mount, so FirstMount itself gives 1 and FirstMount + 4 gives 5.
      // Without a mount it is 0.
      return mount ? mount->configId - Named::FirstMount + 1 : 0;
    }
    case Deed::Worn:
      return std::ranges::count_if(p.Bag(Worn).Items(), [&](auto& worn) {
        auto piece = FindPiece(worn.second->configId);
        return piece && piece->Color >= which;
      });
    case Deed::Forged: {
      int64_t parts = 0;
      // Each part that has at least the wanted level adds 1: with which = 5, levels 3, 5 and 8
      // give 2.
      for (const PartLevels& part : PartLevels::Of(p)) parts += part.level >= which;
      return parts;
    }
    // Tells LookAtDeeds to go on with the stored steps instead of a computed value.
    default: return std::nullopt;
  }
}

// Players hear of achievements once they can open their screen. Then they get all that they have reached so far.
bool MayReadOfDeeds(Player& p) {
  constexpr int deeds = 18;
  return p.Get(prop::Level) >= OpensAt(deeds);
}
// Lights the point while a reached achievement is unclaimed, and puts it out otherwise. Those of
// the class Untold don't light it.
void ShowWaitingDeeds(Player& p) {
  constexpr int onMainScreen = 24002;
  bool waits = false;
  for (const ReachedDeeds& deed : ReachedDeeds::Of(p)) {
    auto row = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(deed.achievement);
    waits |= deed.claimed == 0 && row && row->LargeClass != AchievementMainCfg::Untold;
  }
  Light(p, onMainScreen, waits);
}

// Takes the new total, not the increase. What has been reached stays reached, even if the state
// behind it gets worse later; before that, progress can also fall. It is capped at the target: 12
// steps towards 10 are kept as 10. A row without a target counts as 0 and is never reached.
void SetSteps(Player& p, const AchievementMainCfg& row, int64_t steps) {
  if (ReachedDeeds::Has(p, row.ID)) return;
  const int64_t target = row.Target().value_or(0), progress = std::min(steps, target);
  // Stores only changes, since LookAtDeeds comes by here for every row on many events.
  if (progress != DeedSteps::Find(p, row.ID)->progress)
    DeedSteps::Of(p).Put({.achievement = row.ID, .progress = int(progress)});
  // Full progress stays in DeedSteps while the player's level is too low. A later LookAtDeeds
  // passes it in again, and then the achievement is reached.
  if (target <= 0 || progress < target || !MayReadOfDeeds(p)) return;
  ReachedDeeds::Of(p).Put({.achievement = row.ID});
  DeedSteps::Of(p).RemoveOf(row.ID);
  ShowWaitingDeeds(p);
}
void LookAtDeeds(Player& p) {
  const auto& all = ConfigManager::Get<AchievementMainCfgLoader>()->GetData();
  auto look = [&](bool atPoints) {
    for (auto& [id, row] : all)
      if ((row.ConditionType == Deed::Points) == atPoints)
        SetSteps(p, row, HasAchieved(p, row).value_or(DeedSteps::Find(p, id)->progress));
  };
  // Achievements for points come second, because those reached in the first pass add to the
  // points.
  look(false);
  look(true);
}
// Begins with the highest level, because clients show one achievement at a time and the player may have had the others
// for long.
void LookAtLevels(Player& p) {
  const auto& all = ConfigManager::Get<AchievementMainCfgLoader>()->GetData();
  // Runs through the table backwards, which relies on later rows asking for higher levels.
  for (auto deed = all.rbegin(); deed != all.rend(); ++deed)
    if (auto& [id, row] = *deed; row.ConditionType == Deed::Level) SetSteps(p, row, p.Get(prop::Level));
}
// Every row of this kind counts for itself, so one deed brings targets of 10 and 100 forward
// together. SetSteps leaves out those already reached.
void CountDeed(Player& p, Deed what, int64_t by = 1) {
  for (auto& [id, row] : ConfigManager::Get<AchievementMainCfgLoader>()->GetData())
    if (row.ConditionType == what) SetSteps(p, row, DeedSteps::Find(p, id)->progress + by);
}

void ClaimDeed(Player& p, int id) {
  auto reached = ReachedDeeds::Of(p);
  const int row = reached.IndexOf(id);
  auto deed = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(id);
  // Refuses what isn't reached, has no row or is already claimed. The index is tested first,
  // because it is negative for an achievement that isn't reached.
  if (row < 0 || !deed || reached[row].claimed != 0) return p.Error(NotPossibleNow);
  // This mark makes a second claim fail the test above.
  reached.Set(row, &ReachedDeeds::claimed, 1);
  Reward(p, InPurse(deed->AwardsFor(p.Get(prop::Prof))));
  ShowWaitingDeeds(p);
}
}  // namespace

ANSWERS {
  On<ClaimAchievement>([](Player& p, const ClaimAchievement& wish) { ClaimDeed(p, wish.achievement); });

  When(SceneEntered, LookAtDeeds);
  When(LevelReached, [](Player& p, int level) {
    // If a player rises several levels at once, calls for the levels in between do nothing.
    // LookAtLevels must run first, or LookAtDeeds would report the levels in the order of the
    // table.
    if (level == p.Get(prop::Level)) {
      LookAtLevels(p);
      LookAtDeeds(p);
    }
  });
  When(PowerChanged, LookAtDeeds);
  When(ClothesChanged, LookAtDeeds);
  When(ThingMade, [](Player& p, Item&) { LookAtDeeds(p); });
  When(TaskFinished, [](Player& p, int id) {
    auto task = FindTask(id);
    // A task without a row counts as another line, and so not as an errand.
    const TaskLineType line = task ? TaskLineType(task->Line) : TaskLineType::TASK_LINE_OTHER;
    if (line == TaskLineType::TASK_LINE_BOUNTYLINE || line == TaskLineType::TASK_LINE_GUILDLINE ||
        line == TaskLineType::TASK_LINE_SPY)
      CountDeed(p, Deed::Errands);
    // Needed for every task, because achievements of the kind Story ask for completed ones.
    LookAtDeeds(p);
  });
  When(EventEnded, [](Player& p, int event, bool won) {
    if (!won) return;
    CountDeed(p, Deed::Victories);
    // A won duel counts twice, as a victory and as a duel.
    if (const Ref<RuleCfg> rule = FindRule(event); rule && KindOfEvent(*rule).way == Way::Duel)
      CountDeed(p, Deed::Duels);
  });
  When(BroughtDown, [](Player& p, SceneObject& who, double) {
    auto kind = FindNpc(who.configId);
    if (!kind) return;
    CountDeed(p, Deed::Beasts);
    // Great beasts count here in addition to the count for all beasts.
    if (kind->BossType != 0) CountDeed(p, Deed::GreatBeasts);
  });
  When(Counted, [](Player& p, Condition what, int64_t by) {
    // Silver adds the amount, whereas friends are counted afresh from the list, so their amount
    // isn't used.
    if (what == Condition::Silver) CountDeed(p, Deed::Silver, by);
    if (what == Condition::Friends) LookAtDeeds(p);
  });
}

}  // namespace sandbox
