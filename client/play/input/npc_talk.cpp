#include "play/input/npc_talk.h"

#include "core/texts/language.h"
#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "properties/people.h"
#include "records/scenes.h"
#include "records/tasks.h"
#include "services/tasks/task_book.h"
#include "services/tasks/task_flow.h"
#include "tables/npcs.h"
#include "tables/task_loops.h"
#include "tables/task_steps.h"
#include "tables/tasks.h"
#include "ui/buttons/panel_buttons.h"
#include "ui/openings/fights.h"
#include "ui/openings/tasks.h"
#include "ui/panels/panel_manager.h"

REGISTER(NpcTalk);

void NpcTalk::InitManager() {
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { silentUntil_.clear(); }});
}

// ---- services

bool NpcTalk::Serve(const NpcCfg& row, const Ref<BaseEntity>& npc) {
  constexpr int switchesLine = 99;
  if (row.TouchID == KeptByABeast)
    OpenPanel(FreeCaptive{.keeper = int(npc->netObject->Get(prop::MasterID)),
        .until = int(npc->netObject->Get(prop::LifeTimeNPC) / 1000)});
  const SceneLines first = SceneLines::Of(NetObjectManager::Scene())[0];
  if (row.TouchID == switchesLine && first.count > 0) Send(SwitchLine{.line = first.scene});
  return row.TouchID > 0;
}

static int VoiceOf(const NpcCfg& row) {
  return row.TalkList.empty() ? 0 : row.TalkList[size_t(Random::Game().Int(0, int(row.TalkList.size())))];
}
void NpcTalk::Speak(int npc) {
  auto row = FindNpc(npc);
  if (const int sound = row ? VoiceOf(*row) : 0) AudioManager::PlayAudio(sound, PanelManager::cachePanelMgrTransform());
}
void NpcTalk::Greet(const NpcCfg& row) {
  const int sound = VoiceOf(row);
  if (sound == 0) return;
  double& silentUntil = Instance()->silentUntil_[sound];
  if (FrameClock::Now() < silentUntil) return;
  silentUntil = FrameClock::Now() + 60;
  AudioManager::PlayAudio(sound, PanelManager::cachePanelMgrTransform());
}

// ---- tasks


int NpcTalk::GetTaskIDByCanSubmit(NetObject& npc, NetObject&) {
  for (const AwaitedTasks& its : AwaitedTasks::Of(npc))
    if (const auto info = TaskBook::Find(its.task); info && info->IsDone()) return its.task;
  return -1;
}

static int NextOfLoop(NetObject& npc, int line) {
  const auto loop = line > 0 ? TaskBook::Loop(line) : std::nullopt;
  if (!loop || loop->loopStatus != TaskStatus::Acceptable) return -1;
  for (const GivenTasks& its : GivenTasks::Of(npc))
    if (Row<TaskMainCfg> row = FindTask(its.task); row && row->Line == line) return its.task;
  return -1;
}

// One of a loop, or one that the server has prepared for the player.
int NpcTalk::GetTaskIDByCanAccept(NetObject& npc, NetObject& player) {
  constexpr int acceptable = -2;
  for (const GivenTasks& its : GivenTasks::Of(npc)) {
    const int task = its.task;
    Row<TaskMainCfg> row = FindTask(task);
    if (!row) continue;
    if (ComesInLoops(row->Line) ? TaskLoops::Has(player, &TaskLoops::status, acceptable)
                                : PreparedTasks::Find(player, task)->status == acceptable)
      return task;
  }
  return -1;
}

static bool OpenChat(const Ref<BaseEntity>& npc, int task) {
  Ref<UIBase> panel = OpenPanel(HearTask{.npc = npc->ConfigID(), .task = task}).As<UIBase>();
  PanelManager::ForceSetPanelOrder(panel, 1045);
  return bool(panel);
}

static void Chat(int npc) {
  const std::string words = GameItemUtil::GetLanguage("talk_" + std::to_string(npc));
  if (!words.empty()) OpenPanel(HearNpc{.npc = npc, .words = words}, UILAYER::LOW);
}

// Without a task: the screen that he has for players, or a few words.
static void Attend(const Ref<BaseEntity>& npc) {
  const std::string opens = npc->netObject->Get(prop::Opens);
  if (opens.empty()) {
    Chat(npc->ConfigID());
  } else {
    OpenScreen(opens);
  }
}

// What is to be done with him, or right beside him.
static bool IsStepOf(const BaseEntity& npc, int task) {
  constexpr int gathers = 2, watches = 3;
  constexpr float beside = 15;
  Row<TaskTalkCfg> step = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(task);
  if (!step || step->NPCID != npc.ConfigID() || step->SubmitScene != NetObjectManager::Scene()->ConfigID())
    return false;
  return (step->TalkType != gathers && step->TalkType != watches) ||
      glm::distance(Vec3(step->pos), npc.Position()) < beside;
}

// The last words of a task, and its reward, come when its goal is reached. Until then a tap does its step; whoever has
// given it asks once more, and everybody else speaks of other things.
static bool IsTooEarly(const Ref<BaseEntity>& npc, const TaskMes& known) {
  Row<TaskMainCfg> task = FindTask(known.taskID);
  if (!task || known.status == TaskStatus::Done || known.status == TaskStatus::Acceptable) return false;
  if (known.status == TaskStatus::Running && task->AcceptNPC > 0) return false;
  if (known.status == TaskStatus::Running && IsStepOf(*npc, task->ID)) {
    CallPanel("CityTaskUIPanel", "ExecuteTaskTraceTalk", {task->ID});
  } else {
    Chat(npc->ConfigID());
  }
  return true;
}

void NpcTalk::OpenTask(const Ref<BaseEntity>& npc) {
  constexpr int trial = 600;  // the panel leads through that task by itself
  Ref<NetObject> player = MainPlayer();
  if (!player || !PanelManager::IsOpen("MapNavigationUIPanel")) return;
  // the task that he has set out for comes before all others
  if (const int sought = NextOfLoop(*npc->netObject, TaskFlow::State().lineType); sought > 0) {
    if (OpenChat(npc, sought)) CallPanel("TaskChatPanel", "SpecailDeal");
    return;
  }
  if (const auto known = TaskBook::MarkOf(npc->ConfigID())) {
    if (IsTooEarly(npc, *known)) return;
    const bool opened = OpenChat(npc, known->taskID);
    if ((known->status == 1 || known->status == -2) && known->taskID == trial)
      CallPanel("TaskChatPanel", "SpecailDeal");
    else if (opened) CallPanel("TaskChatPanel", "TimeFalse", {true});
    return;
  }
  NetObject& its = *npc->netObject;
  for (const AwaitedTasks& awaited : AwaitedTasks::Of(its))
    if (Row<TaskMainCfg> row = FindTask(awaited.task); row && row->Line == int(TaskLineType::TASK_LINE_MAINLINE)) {
      OpenChat(npc, awaited.task);
      return;
    }
  const int task = AwaitedTasks::Of(its).Count() > 0 ? -1 : GetTaskIDByCanAccept(its, *player);
  if (task <= 0) return Attend(npc);
  if (OpenChat(npc, task)) CallPanel("TaskChatPanel", "SpecailDeal");
}
