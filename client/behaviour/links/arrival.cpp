// What the player does at the end of an automatic path.
#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/links/slider_bar_panel.h"
#include "behaviour/links/task_talk.h"
#include "behaviour/shows/cutscene_manager.h"
#include "combat/requests/behavior_buffer_manager.h"
#include "core/texts/language.h"
#include "entity/movement/movement_observer.h"
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/moving.h"
#include "records/tasks.h"
#include "services/tasks/task_flow.h"

static void SayItStopped() { GameItemUtil::ShowSystemMessageByLanguage("work_broken_off"); }

void HyperlinkManager::Arrive() {
  way_ = Way::None;
  if (!EntityManager::MainPlayer() || !Act()) return;
  m_isSwitchScene = false;  // whoever comes to this scene again has his own reasons
  std::exchange(m_AutoHrefPathCallBack, {})();
}

bool HyperlinkManager::Act() {
  switch (m_type) {
    case HEventEnum::OPEN_PANEL: return TalkToNpc();
    case HEventEnum::RULE_EVENT: Gather(); return true;
    case HEventEnum::RUN_SMART: Hunt(); return true;
    case HEventEnum::AUTO_OPEN_PANEL:
      OpenSlider({this, [this](bool isOver) {
        if (isOver) return OpenStepPanel();
        SayItStopped();
        CloseSlider();
      }});
      return true;
    case HEventEnum::OPEN_DIA: return Speak();
    default: return true;
  }
}

void HyperlinkManager::Hunt() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  player->RunningSmart(SceneDataManager::AutoBattle, m_submitNPC);
}

// ---- somebody to talk to, who may come a little later

bool HyperlinkManager::TalkToNpc() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<BaseEntity> npc = EntityManager::FindMixDisEntityByConfigID(m_submitNPC);
  if (!npc) {
    TryAgain();
    return false;
  }
  player->SetOrient((npc->Position() - player->Position()) * Vec3(1, 0, 1), true);
  InputManager::Continue(npc, player);
  return true;
}
void HyperlinkManager::TryAgain() {
  StopRoutine("way");
  StartRoutine(FunEntityClick(), "way");
}
Routine HyperlinkManager::FunEntityClick() {
  const Wish wish = Wish::Begin();
  co_await Seconds(1);
  if (wish.StillMeant()) Arrive();
}

// ---- work that takes a moment

void HyperlinkManager::OpenSlider(Callback<void(bool)> callback) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeHorse, {0});
  if (auto slider = PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel"))
    slider->StartArticel(3, std::move(callback));
  isAtWork_ = true;
  player->SetAnimationBool("pick", true);
  player->SetWeaponState(false);
}
void HyperlinkManager::CloseSlider() {
  isAtWork_ = false;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) {
    player->SetAnimationBool("pick", false);
    if (player->CurMovementMode() == MovementMode::Pick) player->SetMovementMode(MovementMode::Run);
    player->SetWeaponState(!player->isRiding());
  }
  ClosePanel("SliderBarPanel");
}
void HyperlinkManager::StopWork() {
  if (!isAtWork_) return;
  if (auto slider = PanelManager::GetPanel<SliderBarPanel>("SliderBarPanel")) slider->StopArticle();
  CancelDiaOverNoSend();
  CloseSlider();
}
void HyperlinkManager::Send_EndDraw() {
  Send(TaskStepDone{.task = m_taskID});
}

bool HyperlinkManager::IsAtWorkOn(int task) {
  Ref<HyperlinkManager> self = Instance();
  return self->m_taskID == task &&
      (SliderBarPanel::IsSliding() || (self->m_talkCfg && GetPanel(self->m_talkCfg->PanelName)));
}

void HyperlinkManager::Gather() {
  if (m_talkCfg) EntityManager::MainPlayer()->SetOrient(m_talkCfg->orient, true);
  TakeHere(TakePose::Gathers);
  OpenSlider({this, &HyperlinkManager::PickOverCallBack});
}

// What he has found, called out while he goes on.
static void SayOverHead(const std::string& words) {
  ModelTopPanel::Tell(&ModelTopPanel::AddMainPlayerDialogue, words, !words.empty());
}
static Routine CallOut(std::string words) {
  SayOverHead(words);
  co_await Seconds(4);
  SayOverHead("");
}

void HyperlinkManager::PickOverCallBack(bool isOver) {
  if (isOver) {
    if (const std::string found = GameItemUtil::GetLanguage(Format("event_found_{0}", {m_taskID})); !found.empty())
      StartRoutine(CallOut(found), "found");
    TakeHere(TakePose::Stands);
    Send_EndDraw();
  } else {
    SayItStopped();
  }
  CloseSlider();
  Row<TaskMainCfg> task = FindTask(m_taskID);
  if (!task || TaskType(task->Type) != TaskType::TASKTYPE_INTERACTIVE) return;
  Row<TaskTalkCfg> step = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(m_taskID);
  if (step && PlayMovie(step->PlayMovie)) m_isTaskTalkMovie = true;
}

void HyperlinkManager::OpenStepPanel() {
  Row<TaskMainCfg> task = FindTask(m_taskID);
  const bool isStory =
      task && (task->Line == int(TaskLineType::TASK_LINE_MAINLINE) || task->Line == int(TaskLineType::TASK_LINE_SPY));
  if (m_talkCfg) OpenPanel(m_talkCfg->PanelName, UILAYER::NORMAL, {m_taskID, int(isStory)});
  CloseSlider();
}

bool HyperlinkManager::PlayMovie(const std::string& playMovie) {
  Ref<HyperlinkManager> self = Instance();
  if (playMovie.empty() || playMovie == self->m_playMovie || !CutsceneManager::Play(playMovie)) return false;
  self->m_playMovie = playMovie;
  return true;
}

// ---- words over his head, while the bar fills

bool HyperlinkManager::Speak() {
  if (!GetPanel("ModelTopPanel")) return false;
  Row<TaskMainCfg> task = FindTask(m_taskID);
  const std::string words =
      GameItemUtil::GetLanguage(Format("event_test_{0}", {task && task->Relation >= 1 ? task->Relation : m_taskID}));
  StopRoutine("found");
  ModelTopPanel::Tell(&ModelTopPanel::AddMainPlayerDialogue, words, true);
  isSpeaking_ = true;
  OpenSlider({this, &HyperlinkManager::DiaOverCallBack});
  StartRoutine(DiaOverClosePanel(), "speech");
  return true;
}
Routine HyperlinkManager::DiaOverClosePanel() {  // should the bar never tell
  co_await Seconds(3.5);
  DiaOverCallBack(true);
}
void HyperlinkManager::DiaOverCallBack(bool isOver) {
  if (!isSpeaking_) return;
  CancelDiaOverNoSend();
  if (isOver) {
    Send_EndDraw();
  } else {
    SayItStopped();
  }
}
void HyperlinkManager::CancelDiaOverNoSend() {
  StopRoutine("speech");
  if (!std::exchange(isSpeaking_, false)) return;
  ModelTopPanel::Tell(&ModelTopPanel::AddMainPlayerDialogue, "", false);
  CloseSlider();
}
