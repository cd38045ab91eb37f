#include "hud/tracker/task_runner.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/ask.h"
#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/task_row.h"
#include "net/network_manager.h"
#include "platform/widgets/tap_under_way.h"
#include "play/input/latest_wish.h"
#include "play/state/scene_data_manager.h"
#include "records/tasks.h"
#include "services/tasks/task_flow.h"
#include "tables/drops.h"
#include "tables/escort.h"
#include "tables/event_rules.h"
#include "tables/hyperlinks.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"
#include "tables/task_steps.h"
#include "ui/pages/tab_host.h"

namespace {
template <class Loader> auto RowFor(int task) { return ConfigManager::Get<Loader>()->GetConfig(task); }
void Follow(int link) { if (link >= 1) HyperlinkManager::BeginHyperlink(link); }

// Where a step is done when no link leads there: who is there, in which scene, and what the player does.
struct TaskPlace {
  int link = 0;  // goes before the rest
  int scene = 0, npc = 0;
  HEventEnum act = HEventEnum::OPEN_PANEL;
  Row<TaskTalkCfg> talk;  // a point of its own
};
void Go(int task, const TaskPlace& place, bool flies) {
  Ref<NetObject> here = NetObjectManager::Scene();
  // Ways begin outside of instances: in the one of this task he is there already, and only has to fight.
  if (IsFBScene(here) && place.scene == here->ConfigID()) {
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && place.act == HEventEnum::RUN_SMART)
      player->RunningSmart(SceneDataManager::AutoBattle);
    return;
  }
  if (place.link >= 1) Follow(place.link);
  else if (place.talk) HyperlinkManager::AutoHrefevent(task, place.talk, place.act, flies, {});
  else if (place.npc > 0) HyperlinkManager::AutoHrefevent(task, place.scene, place.npc, place.act, flies, {});
}

// Another region, to which it leads him; 0: he stays in this one.
int RegionOf(const TaskPlace& place) {
  const Row<HyperlinkEventCfg> link = place.link >= 1 ? FindLink(place.link) : nullptr;
  const bool changes = link && HEventEnum(link->Type) == HEventEnum::CUT_SCENE;
  const int there = changes ? ParseInt(Split(link->Args, ',')[0])
      : place.link >= 1     ? 0
      : place.talk          ? place.talk->SubmitScene
                            : place.scene;
  return there == NetObjectManager::Scene()->ConfigID() ? 0 : there;
}
// He looks at what he has won, and may turn away, before he is led into another region.
Routine GoAfterAMoment(int task, TaskPlace place) {
  constexpr double moment = 2.5;  // seconds
  const int here = NetObjectManager::Scene()->ConfigID();
  const Wish wish = Wish::Begin();
  auto isMeant = [&] {
    return wish.StillMeant() && TaskFlow::State().TaskAtHand() == task &&
        NetObjectManager::Scene()->ConfigID() == here;
  };
  co_await Seconds(moment);
  if (isMeant()) Go(task, place, false);
}
void SetOut(int task, const TaskPlace& place, bool isTapped) {
  static constexpr const char* waits = "moment";
  const Ref<TaskFlow> flow = TaskFlow::Instance();
  flow->StopRoutine(waits);
  if (isTapped || TapUnderWay() != 0 || RegionOf(place) == 0) return Go(task, place, false);
  flow->StartRoutine(GoAfterAMoment(task, place), waits);
}

// Where he is, if they live there too.
int SceneOf(int monster, int scene) {
  const int here = NetObjectManager::Scene()->ConfigID();
  return monster > 0 && !GameItemUtil::FindNpcPos(here, monster).empty() ? here : scene;
}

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

// Somebody has to become stronger first: the ways to do so open instead.
bool PowerDeal(const TaskDefineCfg& step) {
  constexpr int power = 19;
  if (step.DefineType != power || !IsShowPower()) return false;
  OpenPanel("ChangeStrongPanel");
  return true;
}

TaskPlace PlaceOf(const TaskMainCfg& task, TaskType step, bool flies) {
  auto link = [&](const auto& row) { return flies ? row.ProcessTransmitHrefevent : row.ProcessHrefevent; };
  if (step == TaskType::TASKTYPE_HUNT) {
    if (auto row = RowFor<TaskHuntCfgLoader>(task.ID)) {
      const int prey = row->monsterID.empty() ? 0 : ParseInt(row->monsterID[0]);
      return {link(*row), SceneOf(prey, row->SubmitScene), prey, HEventEnum::RUN_SMART, nullptr};
    }
  } else if (step == TaskType::TASKTYPE_COLLECT) {
    if (auto row = RowFor<TaskCollectCfgLoader>(task.ID)) {
      const int prey = link(*row) >= 1 ? 0 : DropperOf(row->needItem);
      return {link(*row), SceneOf(prey, row->SubmitScene), prey, HEventEnum::RUN_SMART, nullptr};
    }
  } else if (step == TaskType::TASKTYPE_INTERACTIVE) {
    auto row = RowFor<TaskTalkCfgLoader>(task.ID);
    if (!row) return {};
    if (row->ProcessHrefevent < 1 && task.SubmitHrefevent < 1) return {0, 0, 0, ActOf(*row), row};
    const bool isOwn = row->TalkType == 1 || row->TalkType == 4;
    return {.link = isOwn ? link(*row) : flies ? task.SubmitTransmitHrefevent : task.SubmitHrefevent};
  } else if (step == TaskType::TASKTYPE_CUSTOM) {
    if (auto row = RowFor<TaskDefineCfgLoader>(task.ID); row && !PowerDeal(*row)) return {.link = link(*row)};
  }
  return {};
}

void Escort(const TaskMainCfg& task) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || player->netObject->GetPropInt("EscortState") < 1) return TaskRunner::GoToGiver(task.ID);
  auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  if (!escort) return;
  const int scene = player->netObject->GetPropInt("EscortScene");
  if (scene < 1 || scene == NetObjectManager::Scene()->GetPropInt("SceneID")) {
    LatestWish::Begin(LatestWish::Alone::Ends);
    player->RunningSmart(escort->PlayerSmartID);
    return;
  }
  SceneDataManager::SetEnterSceneSmart(scene, escort->PlayerSmartID, player->isRiding(), 1);
  NetworkManager::SendSwitchScene(scene);  // it waits where he has left it
}

// Whether it waits; then it runs when the new function has been presented.
bool WaitsForFunctionShow(int task) {
  constexpr const char* icons = "CityFunctionIconUIPanel";
  if (!AskPanel<bool>(icons, "IsInvokeShow")) return false;
  const Callback<void()> later{TaskFlow::Instance().get(),
      [task, wish = Wish::Begin()] { if (wish.StillMeant()) TaskRunner::Run(task, true); }};
  CallPanel(icons, "InvokeEvent", {Ref<Object>(New<Box<Callback<void()>>>(later))});
  return true;
}

bool EndsByItself(const TaskProInfo& task, const TaskMainCfg& row) {
  if (!task.IsDone() || row.IsSubmitSelf != 1) return false;
  Send(HandInTask{.task = row.ID});
  return true;
}

int PreyOf(int task) {
  if (auto hunt = RowFor<TaskHuntCfgLoader>(task); hunt && !hunt->monsterID.empty())
    return ParseInt(hunt->monsterID[0]);
  auto collect = RowFor<TaskCollectCfgLoader>(task);
  return collect ? DropperOf(collect->needItem) : 0;
}
// Nobody is led to a great foe by himself: that way begins with a tap on its task. Who is on it goes on after a film.
bool AwaitsATap(const TaskProInfo& task, const TaskMainCfg& row) {
  if (task.IsDone() || TaskType(row.Type) != TaskType::TASKTYPE_HUNT) return false;
  auto foe = FindNpc(PreyOf(row.ID));
  return foe && foe->BossType != 0 && HyperlinkManager::TaskOnTheWay() != row.ID;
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
  TaskFlow::State().Leads(id);
  if (auto task = FindTask(id))
    HyperlinkManager::AutoHrefevent(task->AcceptScene, task->AcceptNPC, HEventEnum::OPEN_PANEL);
}

void TaskRunner::Run(int id, bool isTapped) {
  constexpr int forGuild = 20;
  if (!isTapped && TapUnderWay() == 0 && TaskFlow::State().HasWalkedOff()) return;  // it waits for his tap
  Ref<NetObject> player = MainPlayer();
  const auto task = TaskBook::Find(id);
  if (task && !task->IsDone() && HyperlinkManager::IsAtWorkOn(id)) return;  // impatient taps don't begin it anew
  TaskFlow::State().Leads(id);
  if (!player || !task || !task->taskMain || HyperlinkManager::IsTaskTalkMovie() ||
      player->GetPropLong("StartGoFishingTime") > 0)
    return;
  Row<TaskMainCfg> row = FindTask(id);
  if (!row || (!isTapped && AwaitsATap(*task, *row))) return;
  if (!isTapped && WaitsForFunctionShow(id)) return;
  HyperlinkManager::ClearData();
  const TaskType step = task->taskTarget ? TaskType(task->taskTarget->taskType) : TaskType::TASKTYPE_OTHER;
  if (step == TaskType::TASKTYPE_CUSTOM && task->taskTarget->taskSubType == forGuild && !task->IsDone() &&
      player->GetPropLong("GuildGuid") <= 0)
    return GameItemUtil::ShowSystemMessageByLanguage("text_sell_guild");
  if (task->Status() == TaskStatus::WaitsForLevel) {
    OpenPanel("FunctionGuidePanel", UILAYER::NORMAL, {id});
    return;
  }
  if (EndsByItself(*task, *row)) return;
  if (task->IsDone())
    return SetOut(
        id, {row->SubmitHrefevent, row->SubmitScene, row->SubmitNPC, HEventEnum::OPEN_PANEL, nullptr}, isTapped);
  if (TaskLineType(row->Line) == TaskLineType::TASK_LINE_ESCORT) return Escort(*row);
  if (task->Status() == TaskStatus::Running && task->taskTarget) SetOut(id, PlaceOf(*row, step, false), isTapped);
}

std::string TaskRunner::WindowOf(int id) {
  auto step = RowFor<TaskDefineCfgLoader>(id);
  Row<HyperlinkEventCfg> link = step ? FindLink(step->ProcessHrefevent) : nullptr;
  const bool opens = link && HEventEnum(link->Type) == HEventEnum::OPEN_PANEL;
  return opens ? std::string(Split(link->Args, ',')[0]) : "";
}
void TaskRunner::CloseItsWindow(int id) {
  const std::string window = WindowOf(id);
  if (window.empty()) return;
  const Ref<TabHost> around = TabHost::Around(window);
  if (around) {
    around->Close();
  } else {
    ClosePanel(window);
  }
}

bool TaskRunner::HuntsForAnother(int id) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const int other = player && player->hunted != 0 ? HyperlinkManager::TaskOnTheWay() : 0;
  const auto task = other != id ? TaskBook::Find(other) : std::nullopt;
  return task && task->taskMain && task->Status() == TaskStatus::Running;
}
bool TaskRunner::IsHunt(int id) { return PreyOf(id) != 0; }
bool TaskRunner::IsHuntedByHand(int id) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return player && player->DoesAlone().tree == 0 && IsHunt(id);
}
void TaskRunner::EndItsHunt(int id) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || player->hunted == 0 || player->hunted != PreyOf(id)) return;
  if (player->WalksAsWished()) return player->StopSmart();  // he has set out already
  LatestWish::Begin(LatestWish::Alone::Ends);
}

// ---- flying shoes

void TaskRunner::Fly(int id) {
  const auto task = TaskBook::Find(id);
  Row<TaskMainCfg> row = FindTask(id);
  if (!task || !row) return;
  TaskFlow::State().Leads(id);
  HyperlinkManager::ClearData();
  if (EndsByItself(*task, *row)) return;
  TaskPlace place;
  if (task->IsDone())
    place = {row->SubmitTransmitHrefevent, row->SubmitScene, row->SubmitNPC, HEventEnum::OPEN_PANEL, nullptr};
  else if (task->Status() == TaskStatus::Running && task->taskTarget)
    place = PlaceOf(*row, TaskType(task->taskTarget->taskType), true);
  Go(id, place, true);
}
