/*
 * Turns a quest's row in its detail table into a TaskStep and keeps the progress up to date while
 * the player plays. Events at the end of the file find the running quests of a kind with ForSteps
 * and pass the progress to Quests. Kills, used items and client steps are added with Advance,
 * while items owned, level, power and worn gear are counted anew and set with SetProgress. What
 * the player already has when a quest begins comes from ProgressAtFirst.
 */
#include "sandbox/world/containers.h"
#include "tables/task_steps.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/world/bag_moments.h"
#include "tables/drops.h"
#include "tables/equipment.h"
#include "tables/npcs.h"

// Counts the goals of quests: kills, items, talks, and goals of the table task_define_cfg.
namespace sandbox {
namespace {
enum Goal { Level = 14, Power = 19, ThingUsedGoal = 24, WornGoal = 32 };  // goals in that table

template <class Loader>
auto RowFor(int task) {
  return ConfigManager::Get<Loader>()->GetConfig(task);
}
// Returns 0 if there is no such part: for the parts 1001 and 3, position 1 gives 3 and position 2
// gives 0.
int Number(const auto& parts, size_t at) { return at < parts.size() ? ParseInt(parts[at]) : 0; }

// Calls `step` for each running quest of a kind. The step may end the quest.
void ForSteps(Player& p, TaskType kind, const std::function<void(int task)>& step) {
  // The IDs are copied first, because a step can end or accept quests and so change TaskSteps
  // during the loop.
  std::vector<int> tasks;
  for (const TaskSteps& running : TaskSteps::Of(p))
    if (running.step == int(kind)) tasks.push_back(running.task);
  for (int task : tasks) step(task);
}

// True if the player wears that piece or another one in its place.
bool Wears(Player& p, int piece) {
  auto typeOf = [](int id) {
    auto row = FindPiece(id);
    return row ? row->EquipType : "";
  };
  return std::ranges::any_of(
      p.Bag(Worn).Items(), [&](auto& worn) { return typeOf(worn.second->configId) == typeOf(piece); });
}

// Returns 0 for used items, because they can't be counted afterwards; the ThingUsed event adds
// them one use at a time.
int CountOfCustom(Player& p, const TaskDefineCfg& goal) {
  switch (goal.DefineType) {
    case Level: return p.Get(prop::Level);
    case Power: return int(p.Get(prop::FightPower));
    case WornGoal: return Wears(p, ParseInt(goal.Argments));
    default: return 0;
  }
}
// The progress can also fall, for example if the player's power drops below the goal before the
// quest is handed in.
void CountAgain(Player& p, Goal goal) {
  ForSteps(p, TaskType::TASKTYPE_CUSTOM, [&](int task) {
    auto row = RowFor<TaskDefineCfgLoader>(task);
    if (row && row->DefineType == goal) Quests(p).SetProgress(task, CountOfCustom(p, *row));
  });
}

// Returns all containers that can have items for a quest.
std::array<View*, 4> PlacesOf(Player& p, int thing) {
  // TakeCollected empties the places in this order, so the item's usual place comes first.
  return {&p.HomeOf(thing), &p.Bag(LeftOver), &p.Bag(Store), &p.Bag(OfCrossServer)};
}
int CountOf(Player& p, int thing) {
  int count = 0;
  for (const View* place : PlacesOf(p, thing)) count += place->Count(thing);
  return count;
}

// Returns how many items the player must still fetch. Players who have them already needn't go.
int LacksToFetch(Player& p, int task, int& thing) {
  // For "501,3" and a player who has one of item 501, `thing` becomes 501 and the result is 2.
  // Without an item to fetch both are 0.
  auto row = RowFor<TaskTalkCfgLoader>(task);
  thing = row ? Number(Split(row->ProcessGiveItem, ','), 0) : 0;
  return thing > 0 ? std::max(0, Number(Split(row->ProcessGiveItem, ','), 1) - CountOf(p, thing)) : 0;
}
bool HasFetched(Player& p, int task) {
  int thing = 0;
  // A result of 0 alone could also mean that the quest has no item, so `thing` is checked after
  // the call has set it.
  return LacksToFetch(p, task, thing) == 0 && thing > 0;
}

// Sets collected items to what the player has now, so the progress falls if items are sold or used
// up.
void CountCollected(Player& p, int thing = 0) {  // `thing` 0: all items
  ForSteps(p, TaskType::TASKTYPE_COLLECT, [&](int task) {
    if (auto row = RowFor<TaskCollectCfgLoader>(task); row && (thing == 0 || row->needItem == thing))
      Quests(p).SetProgress(task, CountOf(p, row->needItem));
  });
  // These quests only need one step, so having all items advances them by 1. Advance ignores those
  // that are done.
  ForSteps(p, TaskType::TASKTYPE_INTERACTIVE, [&](int task) {
    if (HasFetched(p, task)) Quests(p).Advance(task);
  });
}

bool Drops(const SceneObject& who, int item) {
  auto kind = FindNpc(who.configId);
  const int drop = ConfigManager::Get<DropMainCfgLoader>()->GetIdByItemID(item);
  return kind && drop > 0 && std::ranges::find(kind->dropIDList, drop) != kind->dropIDList.end();
}
// Quests with an instance of their own count only there, because their enemies also appear in other events.
bool CountsHere(Player& p, int task) {
  // The scene was put into the step by StepOf. Quests whose scene isn't an instance count
  // anywhere.
  const auto scene = p.world.tables.scenes.find(ParseInt(TaskSteps::Find(p, task)->scene));
  const bool hasOwn = scene != p.world.tables.scenes.end() && scene->second.kind == SceneRow::Instance;
  return !hasOwn || IsInside(p, task);
}
bool AsksToUse(int task, int thing) {
  auto row = RowFor<TaskDefineCfgLoader>(task);
  // The argument is an item and how often to use it, such as "700,5" for using item 700 five
  // times. Only the item matters here.
  return row && row->DefineType == ThingUsedGoal && Number(Split(row->Argments, ','), 0) == thing;
}
}  // namespace

bool IsToBeUsed(Player& p, int thing) {
  bool isAsked = false;
  ForSteps(p, TaskType::TASKTYPE_CUSTOM, [&](int task) { isAsked |= AsksToUse(task, thing); });
  return isAsked;
}

// Quests with enough kills are left out, although their steps stay until they are handed in.
bool Hunts(Player& p, int config) {
  for (const TaskSteps& running : TaskSteps::Of(p))
    if (running.step == int(TaskType::TASKTYPE_HUNT) && running.count < running.required &&
        ParseInt(running.target) == config)
      return true;
  return false;
}

bool IsToBeWorn(Player& p, int piece) {
  bool isAsked = false;
  ForSteps(p, TaskType::TASKTYPE_CUSTOM, [&](int task) {
    auto row = RowFor<TaskDefineCfgLoader>(task);
    isAsked |= row && row->DefineType == WornGoal && ParseInt(row->Argments) == piece && !Wears(p, piece);
  });
  return isAsked;
}

// If the detail table has no row for the quest, the target stays empty and one step is required.
TaskStep StepOf(const TaskMainCfg& task) {
  TaskStep step{.kind = task.Type};
  if (TaskType(task.Type) == TaskType::TASKTYPE_HUNT) {
    if (auto row = RowFor<TaskHuntCfgLoader>(task.ID); row && !row->monsterID.empty()) {
      step.target = row->monsterID[0];
      step.scene = std::to_string(row->SubmitScene);
      // The parts are a monster and a number: 1001 and 3 ask for three of monster 1001. Without a
      // number this is 0, which becomes 1 below.
      step.required = Number(row->monsterID, 1);
    }
  } else if (TaskType(task.Type) == TaskType::TASKTYPE_COLLECT) {
    if (auto row = RowFor<TaskCollectCfgLoader>(task.ID)) {
      step.target = std::to_string(row->needItem);
      step.scene = std::to_string(row->SubmitScene);
      step.required = row->itemNum;
    }
  } else if (TaskType(task.Type) == TaskType::TASKTYPE_INTERACTIVE) {
    if (auto row = RowFor<TaskTalkCfgLoader>(task.ID)) {
      constexpr int Talk = 1;
      step.type = row->TalkType;
      step.target = std::to_string(row->NPCID);
      step.scene = std::to_string(row->SubmitScene);
      // Talks without a position have nothing to do on the way, so Accept marks them as done
      // immediately.
      step.isDoneAtOnce = row->TalkType == Talk && row->Position.empty();
    }
  } else if (TaskType(task.Type) == TaskType::TASKTYPE_CUSTOM) {
    if (auto row = RowFor<TaskDefineCfgLoader>(task.ID)) {
      step.type = row->DefineType;
      // For gear the argument is the piece and not an amount, and Wears gives 1 at most. For level
      // or power the argument is itself the number to reach.
      step.required = row->DefineType == ThingUsedGoal ? std::max(1, Number(Split(row->Argments, ','), 1))
          : row->DefineType == WornGoal                ? 1
                                                       : ParseInt(row->Argments);
    }
  }
  // SetProgress would take a quest that requires 0 as done, and the std::clamp in Accept needs an
  // upper limit that isn't below 0.
  step.required = std::max(step.required, 1);
  return step;
}

// May be more than the quest requires, so callers limit it. Hunts start at 0, and for talks it is
// 1 if all items to fetch are there.
int ProgressAtFirst(Player& p, const TaskMainCfg& task) {
  if (TaskType(task.Type) == TaskType::TASKTYPE_COLLECT) {
    auto row = RowFor<TaskCollectCfgLoader>(task.ID);
    return row ? CountOf(p, row->needItem) : 0;
  }
  if (TaskType(task.Type) == TaskType::TASKTYPE_CUSTOM) {
    auto row = RowFor<TaskDefineCfgLoader>(task.ID);
    return row ? CountOfCustom(p, *row) : 0;
  }
  return TaskType(task.Type) == TaskType::TASKTYPE_INTERACTIVE && HasFetched(p, task.ID);
}

// Does nothing for quests that don't collect, so End can call it for all kinds. If 5 are asked for
// and the first two places have 3 and 4, it takes 3 and then 2. If the player has fewer, it takes
// what there is.
void TakeCollected(Player& p, int task) {
  auto row = RowFor<TaskCollectCfgLoader>(task);
  if (!row) return;
  int left = row->itemNum;
  for (View* place : PlacesOf(p, row->needItem)) {
    const int taken = std::min(left, place->Count(row->needItem));
    TakePlainest(*place, row->needItem, taken);
    left -= taken;
  }
}

void GiveCollected(Player& p, int task) {
  auto row = RowFor<TaskCollectCfgLoader>(task);
  if (const int lacks = row ? row->itemNum - CountOf(p, row->needItem) : 0; lacks > 0)
    Give(p, {{row->needItem, lacks}});
}

ANSWERS {
  When(BroughtDown, [](Player& p, SceneObject& who, double) {
    ForSteps(p, TaskType::TASKTYPE_HUNT, [&](int task) {
      if (auto row = RowFor<TaskHuntCfgLoader>(task);
          row && Number(row->monsterID, 0) == who.configId && CountsHere(p, task))
        Quests(p).Advance(task);
    });
    ForSteps(p, TaskType::TASKTYPE_COLLECT, [&](int task) {
      // Gives the item instead of progress, which follows from the count of items. Done quests are
      // skipped, so the player gets no more than needed.
      if (auto row = RowFor<TaskCollectCfgLoader>(task); row && !Quests(p).IsDone(task) && Drops(who, row->needItem))
        Give(p, {{row->needItem, 1}});
    });
  });
  When(CountChanged, [](Player& p, int thing) { CountCollected(p, thing); });
  When(ThingUsed, [](Player& p, int thing, int count) {
    ForSteps(p, TaskType::TASKTYPE_CUSTOM, [&](int task) {
      if (!AsksToUse(task, thing)) return;
      // `count` is the number used at once, so using 3 together counts as three steps.
      Quests(p).Advance(task, count);
      Gets(p, "a step of his task");
    });
  });
  When(PowerChanged, [](Player& p) {
    CountAgain(p, Power);
    // Gear goals are counted again together with power, as this is the event here that follows a
    // change of gear.
    CountAgain(p, WornGoal);
  });
  When(LevelReached, [](Player& p, int) {
    // Counts before Offer, so that running quests have their new progress when quests for the new
    // level come.
    CountAgain(p, Level);
    Quests(p).Offer();
  });
  When(SceneEntered, [](Player& p) {
    // Corrects the goals first, so that the recount below already uses the new items and numbers.
    Quests(p).FollowTables();
    CountCollected(p);
    Quests(p).Offer();
  });

  // For goals that only the client can see, such as gathering, talking or playing music.
  On<TaskStepDone>([](Player& p, const TaskStepDone& step) {
    Row<TaskMainCfg> task = FindTask(step.task);
    // The client's word counts only for accepted quests of this kind; the others are counted by
    // the events above.
    if (!task || TaskType(task->Type) != TaskType::TASKTYPE_INTERACTIVE || !Quests(p).IsAccepted(task->ID)) return;
    int thing = 0;
    if (const int lacks = LacksToFetch(p, task->ID, thing); lacks > 0) Give(p, {{thing, lacks}});
    // If the items given above have already advanced the quest, this changes nothing, because it
    // is done by then.
    Quests(p).Advance(task->ID);
  });
}

}  // namespace sandbox
