/*
 * Answers a player who has come to an NPC: with a service chosen by TouchID, a voice line, or a
 * quest dialog. The quest to open comes first from the small map's panel, which already knows the
 * status of each NPC's quest; the NPC's own records are asked only if that panel has none.
 * Greetings share a table of times kept by sound, which is emptied when the scene is left.
 */
#include "play/input/npc_talk.h"

#include "core/texts/language.h"
#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "records/scenes.h"
#include "records/tasks.h"
#include "services/tasks/task_book.h"
#include "tables/npcs.h"
#include "tables/task_loops.h"
#include "tables/tasks.h"
#include "ui/openings/fights.h"
#include "ui/openings/tasks.h"
#include "ui/panels/panel_manager.h"

REGISTER(NpcTalk);

void NpcTalk::InitManager() {
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { silentUntil_.clear(); }});
}

// ---- special services

bool NpcTalk::Serve(const NpcCfg& row, const Ref<BaseEntity>& npc) {
  // A positive TouchID counts as a service even if nothing is sent, as with 99 in a scene whose
  // first line has a count of 0. NpcTouch::Approach then stops, so such an NPC is neither selected
  // nor greeted.
  constexpr int switchesLine = 99;
  if (row.TouchID == KeptByABeast)
    OpenPanel(FreeCaptive{.keeper = int(npc->netObject->Get(prop::MasterID)),
        .until = int(npc->netObject->Get(prop::LifeTimeNPC) / 1000)});
  const SceneLines first = SceneLines::Of(NetObjectManager::Scene())[0];
  if (row.TouchID == switchesLine && first.count > 0) Send(SwitchLine{.line = first.scene});
  return row.TouchID > 0;
}

// 0 stands for "no voice", and both callers test for it. An empty list returns early, because
// there is nothing to draw an index from.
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
  // A new sound gets the time 0 here, so its first greeting isn't held back. The reference writes
  // the new limit into the table. As the key is the sound, NPCs with the same line share its
  // silence, while an NPC with several lines may still say another one.
  double& silentUntil = Instance()->silentUntil_[sound];
  if (FrameClock::Now() < silentUntil) return;
  silentUntil = FrameClock::Now() + 60;
  AudioManager::PlayAudio(sound, PanelManager::cachePanelMgrTransform());
}

// ---- quests

int NpcTalk::GetTaskIDByCanSubmit(NetObject& npc, NetObject&) {
  for (const AwaitedTasks& its : AwaitedTasks::Of(npc))
    if (const auto info = TaskBook::Find(its.task); info && info->IsDone()) return its.task;
  return -1;
}

// Finds quests that come in loops, and quests that the server has made ready for the player.
int NpcTalk::GetTaskIDByCanAccept(NetObject& npc, NetObject& player) {
  constexpr int acceptable = -2;
  for (const GivenTasks& its : GivenTasks::Of(npc)) {
    const int task = its.task;
    Row<TaskMainCfg> row = FindTask(task);
    if (!row) continue;
    // For loops the question goes to the player's loop records without the quest's ID, so the
    // first loop quest of this NPC is returned as soon as one of them is acceptable. Other quests
    // are looked up one by one.
    if (ComesInLoops(row->Line) ? TaskLoops::Has(player, &TaskLoops::status, acceptable)
                                : PreparedTasks::Find(player, task)->status == acceptable)
      return task;
  }
  return -1;
}

static bool OpenTaskChat(int npc, int task) {
  Ref<UIBase> panel = OpenPanel(HearTask{.npc = npc, .task = task}).As<UIBase>();
  PanelManager::ForceSetPanelOrder(panel, 1045);
  return bool(panel);
}

void NpcTalk::ShowNpcTalkPanel(const Ref<BaseEntity>& npc) {
  constexpr int trial = 600;  // the panel guides the player through this quest
  Ref<NetObject> player = MainPlayer();
  if (!player || !PanelManager::IsOpen("MapNavigationUIPanel")) return;
  const int id = npc->ConfigID();
  // The list starts with the NPC's ID, and the panel appends status, scene and quest to it. A
  // count of 1 therefore means that it knows no quest, and a count of 4 fits the four values
  // unpacked below.
  PooledList known{id};
  CallPanel("MapNavigationUIPanel", "GetNpcStatusDic", known);
  if (known->Count() > 1) {
    const auto [who, status, scene, task] = ArgumentsAs<int, int, int, int>(known);
    const bool opened = OpenTaskChat(id, task);
    if ((status == TaskStatus::Done || status == TaskStatus::Acceptable) && task == trial)
      CallPanel("TaskChatPanel", "SpecailDeal");
    else if (opened) CallPanel("TaskChatPanel", "TimeFalse", {true});
    return;
  }
  NetObject& its = *npc->netObject;
  // If the NPC awaits quests, only one of the main line is opened. Without one nothing opens, and
  // no new quest is offered either.
  if (AwaitedTasks::Of(its).Count() > 0) {
    for (const AwaitedTasks& awaited : AwaitedTasks::Of(its))
      if (Row<TaskMainCfg> row = FindTask(awaited.task); row && row->Line == int(TaskLineType::TASK_LINE_MAINLINE)) {
        OpenTaskChat(id, awaited.task);
        return;
      }
    return;
  }
  const int task = GetTaskIDByCanAccept(its, *player);
  if (task >= 1 && OpenTaskChat(id, task)) CallPanel("TaskChatPanel", "SpecailDeal");
}
