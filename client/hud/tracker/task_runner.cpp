/*
 * Turns a quest id into the next thing the player does: walk, fly, open a panel, hand the quest in
 * or read a message. Run and Fly both take the live state from TaskBook and the row from the quest
 * table, clear the link manager's data and try a hand-in without a person. After that they
 * describe the goal as a TaskPlace, which Go passes to HyperlinkManager. PlaceOf finds the goal of
 * a running step in the table for its kind, while a finished quest uses the submit fields of its
 * main row. Run has further checks that Fly doesn't make, and treats escorts separately.
 */
#include "hud/tracker/task_runner.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/ask.h"
#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/movement/movement_controller.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/task_row.h"
#include "net/network_manager.h"
#include "play/state/scene_data_manager.h"
#include "properties/fishing.h"
#include "records/tasks.h"
#include "services/tasks/task_flow.h"
#include "tables/drops.h"
#include "tables/escort.h"
#include "tables/hyperlinks.h"
#include "tables/npcs.h"
#include "tables/task_steps.h"
#include "ui/openings/new_functions.h"
#include "ui/pages/tab_host.h"

namespace {
// The step tables are looked up by the quest's own id, so a quest has at most one row in the table
// of each kind.
template <class Loader>
auto RowFor(int task) {
  return ConfigManager::Get<Loader>()->GetConfig(task);
}

// Where a quest's step is done: a link, or a person in a scene and what the player does there.
struct TaskPlace {
  int link = 0;  // if set, the other fields are ignored
  int scene = 0, npc = 0;
  HEventEnum act = HEventEnum::OPEN_PANEL;
  Row<TaskTalkCfg> talk;  // a place of its own, instead of a person
};
// A link wins over a talk place, and that over a person. If none is set, nothing happens, so an
// empty TaskPlace is the way to say that there is nowhere to go. `flies` doesn't affect a link,
// because the caller has already picked the walking or the flying one.
void Go(int task, const TaskPlace& place, bool flies) {
  if (place.link >= 1) HyperlinkManager::BeginHyperlink(place.link);
  else if (place.talk) HyperlinkManager::AutoHrefevent(task, place.talk, place.act, flies, {});
  else if (place.npc > 0) HyperlinkManager::AutoHrefevent(task, place.scene, place.npc, place.act, flies, {});
}

// Goes from the item to its drop and from the drop to the monster. If either is missing the result
// is 0, which Go ignores.
int DropperOf(int item) {
  const int drop = ConfigManager::Get<DropMainCfgLoader>()->GetIdByItemID(item);
  const int npc = drop > 0 ? ConfigManager::Get<NpcCfgLoader>()->GetNpcID(drop) : 0;
  if (npc == 0) LogError(Format("物品id：{0}  掉落id：{1}\t找不到npcid", {item, drop}));
  return npc;
}

HEventEnum ActOf(const TaskTalkCfg& step) {
  constexpr int opensPanel = 4, speaks = 5;
  return step.TalkType == opensPanel ? HEventEnum::AUTO_OPEN_PANEL
      : step.TalkType == speaks      ? HEventEnum::OPEN_DIA
                                     : HEventEnum::RULE_EVENT;
}

// If the player must become stronger first, opens the ways to do so and returns true.
bool PowerDeal(const TaskDefineCfg& step) {
  constexpr int power = 19;
  // With no way to become stronger on offer, the caller goes on with the step's ordinary link.
  if (step.DefineType != power || !IsShowPower()) return false;
  CallPanel("CityTaskUIPanel", "ShowWaysToPower");
  return true;
}

// Returns an empty place if the row is missing or the step is of a kind not handled here.
TaskPlace PlaceOf(const TaskMainCfg& task, TaskType step, bool flies) {
  auto link = [&](const auto& row) { return flies ? row.ProcessTransmitHrefevent : row.ProcessHrefevent; };
  if (step == TaskType::TASKTYPE_HUNT) {
    if (auto row = RowFor<TaskHuntCfgLoader>(task.ID)) {
      // Only the first monster in the list is used. An empty list gives 0, and then only a link
      // can lead the player there.
      const int prey = row->monsterID.empty() ? 0 : ParseInt(row->monsterID[0]);
      return {link(*row), row->SubmitScene, prey, HEventEnum::RUN_SMART, nullptr};
    }
  } else if (step == TaskType::TASKTYPE_COLLECT) {
    if (auto row = RowFor<TaskCollectCfgLoader>(task.ID)) {
      // The monster is looked up only without a link, since Go would ignore it otherwise and
      // DropperOf logs an error when it finds none.
      const int prey = link(*row) >= 1 ? 0 : DropperOf(row->needItem);
      return {link(*row), row->SubmitScene, prey, HEventEnum::RUN_SMART, nullptr};
    }
  } else if (step == TaskType::TASKTYPE_INTERACTIVE) {
    auto row = RowFor<TaskTalkCfgLoader>(task.ID);
    if (!row) return {};
    // With no walking link in either table, the talk row itself is the goal. The walking links
    // decide this even when the player flies.
    if (row->ProcessHrefevent < 1 && task.SubmitHrefevent < 1) return {0, 0, 0, ActOf(*row), row};
    const bool isOwn = row->TalkType == 1 || row->TalkType == 4;
    // Talk types 1 and 4 have a link of their own. The others use the quest's hand-in link: type 5
    // on foot takes SubmitHrefevent, and with flying shoes SubmitTransmitHrefevent.
    return {.link = isOwn ? link(*row) : flies ? task.SubmitTransmitHrefevent : task.SubmitHrefevent};
  } else if (step == TaskType::TASKTYPE_CUSTOM) {
    // PowerDeal opens its panel as a side effect. When it returns true the place stays empty, so
    // that the player isn't led away as well.
    if (auto row = RowFor<TaskDefineCfgLoader>(task.ID); row && !PowerDeal(*row)) return {.link = link(*row)};
  }
  return {};
}

void Escort(const TaskMainCfg& task) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // Until the escort has begun there is nothing to follow, so the player is led to the person who
  // gives the quest.
  if (!player || player->netObject->Get(prop::EscortState) < 1) return TaskRunner::GoToGiver(task.ID);
  auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  if (!escort) return;
  // From another scene, the path is first left with SceneDataManager for the entry into
  // EscortScene. RunningSmart is called in both cases.
  if (NetObjectManager::Scene()->Get(prop::SceneID) != EscortScene)
    SceneDataManager::SetEnterSceneSmart(EscortScene, escort->PlayerSmartID, player->isRiding(), 1);
  player->RunningSmart(escort->PlayerSmartID);
}

// True if a new function is being presented. The quest then runs after that.
bool WaitsForFunctionShow(int task) {
  constexpr const char* icons = "CityFunctionIconUIPanel";
  if (!AskPanel<bool>(icons, "IsInvokeShow")) return false;
  // The task id is captured by value, because the callback outlives this call. It enters Run from
  // the start, so the checks there are made again with the state of that moment.
  const Callback<void()> later{TaskFlow::Instance().get(), [task] { TaskRunner::Run(task, false); }};
  CallPanel(icons, "InvokeEvent", {Ref<Object>(New<Box<Callback<void()>>>(later))});
  return true;
}

// Hands in a finished quest that needs no person. True means that the request was sent, and the
// caller must stop there instead of leading the player on.
bool EndsByItself(const TaskProInfo& task, const TaskMainCfg& row) {
  if (!task.IsDone() || row.IsSubmitSelf != 1) return false;
  Send(HandInTask{.task = row.ID});
  return true;
}

}  // namespace

std::optional<TaskRunner::StepLinks> TaskRunner::LinksOf(int task, TaskType step) {
  auto of = [](const auto& row) -> std::optional<StepLinks> {
    if (!row) return std::nullopt;
    return StepLinks{row->ProcessHrefevent, row->ProcessTransmitHrefevent, row->IsProcessHrefevent == 1};
  };
  switch (step) {
    case TaskType::TASKTYPE_HUNT: return of(RowFor<TaskHuntCfgLoader>(task));
    case TaskType::TASKTYPE_COLLECT: return of(RowFor<TaskCollectCfgLoader>(task));
    case TaskType::TASKTYPE_INTERACTIVE: return of(RowFor<TaskTalkCfgLoader>(task));
    case TaskType::TASKTYPE_CUSTOM: return of(RowFor<TaskDefineCfgLoader>(task));
    default: return std::nullopt;
  }
}

void TaskRunner::GoToGiver(int id) {
  if (auto task = FindTask(id))
    HyperlinkManager::AutoHrefevent(task->AcceptScene, task->AcceptNPC, HEventEnum::OPEN_PANEL);
}

void TaskRunner::Run(int id, bool isTapped) {
  constexpr int forGuild = 20;
  Ref<NetObject> player = MainPlayer();
  const auto task = TaskBook::Find(id);
  if (!player || !task || !task->taskMain || HyperlinkManager::IsTaskTalkMovie() ||
      player->Get(prop::StartGoFishingTime) > 0)
    return;
  if (WaitsForFunctionShow(id) && !isTapped) return;
  // Comes after the checks above, so a call that is turned away leaves the link manager's data as
  // it was.
  HyperlinkManager::ClearData();
  Row<TaskMainCfg> row = FindTask(id);
  if (!row) return;
  // A quest without a target counts as OTHER. The custom check below can therefore read taskTarget
  // without testing it again.
  const TaskType step = task->taskTarget ? TaskType(task->taskTarget->taskType) : TaskType::TASKTYPE_OTHER;
  if (step == TaskType::TASKTYPE_CUSTOM && task->taskTarget->taskSubType == forGuild && !task->IsDone() &&
      player->Get(prop::GuildGuid) <= 0)
    return GameItemUtil::ShowSystemMessageByLanguage("text_sell_guild");
  // A quest that waits for a level has no step to run, so the panel for this quest opens instead.
  if (task->Status() == TaskStatus::WaitsForLevel) {
    OpenPanel(FillTime{.task = id});
    return;
  }
  if (EndsByItself(*task, *row)) return;
  // Tested before the escort line, so a finished escort goes to its hand-in like other quests.
  if (task->IsDone())
    return Go(id, {row->SubmitHrefevent, row->SubmitScene, row->SubmitNPC, HEventEnum::OPEN_PANEL, nullptr}, false);
  if (TaskLineType(row->Line) == TaskLineType::TASK_LINE_ESCORT) return Escort(*row);
  if (task->Status() == TaskStatus::Running && task->taskTarget) Go(id, PlaceOf(*row, step, false), false);
}

// ---- flying shoes

// True if the player is already at the link's target. Tells the player so.
static bool IsThere(int link) {
  constexpr float near = 10;
  // The target is in the second link of the chain: the given link's NextID must lead to one of
  // type TRANSMIT. Otherwise the place is unknown and the answer is false.
  const Row<HyperlinkEventCfg> first = FindLink(link), next = first ? FindLink(first->NextID) : nullptr;
  if (!next || HEventEnum(next->Type) != HEventEnum::TRANSMIT) return false;
  const auto args = Split(next->Args, ',');
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || args.size() < 4) return false;
  // The first argument is skipped and the next three are the coordinates: "7,100,5,200" gives the
  // point (100, 5, 200).
  const Vec3 point(ParseDouble(args[1]), ParseDouble(args[2]), ParseDouble(args[3]));
  // The point is put on the terrain before measuring. A distance of 9.9 counts as there, 10
  // doesn't.
  if (glm::distance(EntityMovementController::SnapTerrain(point, near), player->Position()) >= near) return false;
  GameItemUtil::ShowSystemMessageByLanguage("system_92002096");
  return true;
}

bool TaskRunner::Fly(int id) {
  const auto task = TaskBook::Find(id);
  Row<TaskMainCfg> row = FindTask(id);
  if (!task || !row) return false;
  HyperlinkManager::ClearData();
  if (EndsByItself(*task, *row)) return false;
  // Stays empty for a quest that is neither done nor running. Go then does nothing and the result
  // is false.
  TaskPlace place;
  if (task->IsDone())
    place = {row->SubmitTransmitHrefevent, row->SubmitScene, row->SubmitNPC, HEventEnum::OPEN_PANEL, nullptr};
  else if (task->Status() == TaskStatus::Running && task->taskTarget)
    place = PlaceOf(*row, TaskType(task->taskTarget->taskType), true);
  // A player who is already there isn't moved, but the result is still true, because it tells
  // whether a link exists and not whether a flight began.
  if (place.link < 1 || !IsThere(place.link)) Go(id, place, true);
  return place.link >= 1;
}
