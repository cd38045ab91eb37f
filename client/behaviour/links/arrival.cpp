// What the player does at the end of an automatic path.
#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/links/slider_bar_panel.h"
#include "behaviour/links/task_talk.h"
#include "behaviour/shows/cutscene_manager.h"
#include "combat/requests/behavior_buffer_manager.h"
#include "core/texts/language.h"
#include "entity/plates/model_top_panel.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/moving.h"
#include "records/tasks.h"
#include "tables/tasks.h"

// Starts the player's action at the target. A person there may start the next path at once.
void HyperlinkManager::Arrive() {
  // Without a player, the target and the callback stay as they are.
  if (!EntityManager::MainPlayer()) return;
  // A zero position means that no path is active. So OnPathBack and MoveToNpc do nothing until
  // there is a new target.
  objPos_ = Vec3(0);
  isSwitchScene_ = false;  // later visits to this scene don't belong to this path
  // Taken out before Act, so that a callback set by a new path during Act isn't mixed up with this
  // one.
  const AutoHrefPathCallBack arrived = std::exchange(autoHrefPathCallBack_, {});
  // Act returns false if the action could not begin. The callback is then kept for a later
  // arrival, such as the one that FunEntityClick tries after a second.
  if (Act()) arrived();
  else autoHrefPathCallBack_ = arrived;
}

bool HyperlinkManager::Act() {
  switch (type_) {
    case HEventEnum::OPEN_PANEL: return TalkToNpc();
    case HEventEnum::RULE_EVENT: Gather(); return true;
    case HEventEnum::RUN_SMART: EntityManager::MainPlayer()->RunningSmart(SceneDataManager::AutoBattle); return true;
    case HEventEnum::AUTO_OPEN_PANEL: OpenSlider({this, &HyperlinkManager::OpenStepPanel}); return true;
    case HEventEnum::OPEN_DIA: return Speak();
    default: return true;
  }
}

// ---- talking to a person, who may appear a little later

bool HyperlinkManager::TalkToNpc() {
  // GoTo and ClearData stop the routine by this same text, so it must match the one in
  // StopWaiting.
  static constexpr const char* waits = "FunEntityClick";
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<BaseEntity> npc = EntityManager::FindMixDisEntityByConfigID(targetNpc_);
  StopRoutine(waits);
  if (!npc) {
    // Tries again each second until the person appears, or until a new target or ClearData stops
    // the wait.
    StartRoutine(FunEntityClick(), waits);
    return false;
  }
  // Leaves out the height, so that the player turns without tilting: (3, 2, 4) becomes (3, 0, 4).
  player->SetOrient((npc->Position() - player->Position()) * Vec3(1, 0, 1), true);
  InputManager::Continue(npc, player);
  return true;
}
Routine HyperlinkManager::FunEntityClick() {
  co_await Seconds(1);
  // Goes through Arrive, not straight to TalkToNpc, because Arrive also runs the callback that was
  // kept.
  Arrive();
}

// ---- actions with a progress bar

void HyperlinkManager::OpenSlider(Callback<void(bool)> callback) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  worksFor_ = taskID_;  // the player may choose another quest meanwhile
  BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferType::BehaviorBufferTypeHorse, {0});
  if (auto slider = PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel"))
    slider->StartArticel(3, std::move(callback));
  player->SetAnimationBool("pick", true);
  player->SetWeaponState(false);
}
// Ends the pose for a finished and for an interrupted bar. Only the mode Pick is changed to Run,
// so a mode that was set meanwhile stays, and a rider gets no weapon in hand.
void HyperlinkManager::CloseSlider() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) {
    player->SetAnimationBool("pick", false);
    if (player->CurMovementMode() == MovementMode::Pick) player->SetMovementMode(MovementMode::Run);
    player->SetWeaponState(!player->isRiding());
  }
  ClosePanel("SliderBarPanel");
}
// Reports the quest for which the bar was opened. If it began for quest 120 and the player has
// since chosen 130, the server still hears 120.
void HyperlinkManager::Send_EndDraw() { Send(TaskStepDone{.task = worksFor_}); }

void HyperlinkManager::Gather() {
  const auto slider = PanelManager::GetPanel<SliderBarPanel>("SliderBarPanel");
  if (worksFor_ == taskID_ && slider && slider->IsSliding()) return;  // the player has tapped the quest again
  if (talkCfg_) EntityManager::MainPlayer()->SetOrient(talkCfg_->orient, true);
  Send(TakePose{.pose = TakePose::Gathers});
  OpenSlider({this, &HyperlinkManager::PickOverCallBack});
}
void HyperlinkManager::PickOverCallBack(bool isOver) {
  // An interrupted bar must not report the step as done.
  if (isOver) {
    Send(TakePose{.pose = TakePose::Stands});
    Send_EndDraw();
  }
  CloseSlider();
  Row<TaskMainCfg> task = FindTask(worksFor_);
  if (!task || TaskType(task->Type) != TaskType::TASKTYPE_INTERACTIVE) return;
  Row<TaskTalkCfg> step = ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(worksFor_);
  // The flag is set only if the movie has really started, not if it was empty, just played or
  // refused.
  if (step && PlayMovie(step->PlayMovie)) isTaskTalkMovie_ = true;
}

void HyperlinkManager::OpenStepPanel(bool) {
  Row<TaskMainCfg> task = FindTask(taskID_);
  // The panel gets 1 for a quest of the main or spy line, and 0 for others or if the quest isn't
  // found.
  const bool isStory =
      task && (task->Line == int(TaskLineType::TASK_LINE_MAINLINE) || task->Line == int(TaskLineType::TASK_LINE_SPY));
  if (talkCfg_) OpenPanel(talkCfg_->PanelName, UILAYER::NORMAL, {taskID_, int(isStory)});
  CloseSlider();
}

bool HyperlinkManager::PlayMovie(const std::string& playMovie) {
  Ref<HyperlinkManager> self = Instance();
  // The order matters: Play is asked last, so an empty name or a repetition never reaches it. A
  // refused movie isn't remembered and may be tried again. Only the latest name is kept, so after
  // A and B, A can play once more.
  if (playMovie.empty() || playMovie == self->lastMovie_ || !CutsceneManager::Play(playMovie)) return false;
  self->lastMovie_ = playMovie;
  return true;
}

// ---- speech bubble during the progress bar

bool HyperlinkManager::Speak() {
  constexpr double atMost = 3.5;  // in seconds, in case the progress bar never reports its end
  if (!GetPanel("ModelTopPanel")) return false;
  Row<TaskMainCfg> task = FindTask(taskID_);
  // A quest with a Relation of 1 or more borrows the words of that number: Relation 7 gives
  // "event_test_7". With Relation 0, quest 120 uses "event_test_120".
  const std::string words =
      GameItemUtil::GetLanguage(Format("event_test_{0}", {task && task->Relation >= 1 ? task->Relation : taskID_}));
  ModelTopPanel::Tell(&ModelTopPanel::AddMainPlayerDialogue, words, true);
  OpenSlider({this, &HyperlinkManager::DiaOverCallBack});
  // Each speech has its own number, and 0 means that none is active. If speech 1 has ended and
  // speech 2 is running when the timer of 1 fires, the numbers differ and speech 2 goes on.
  const int speech = speech_ = ++speeches_;
  CallLater(atMost, {this, [this, speech] {
    if (speech == speech_) DiaOverClosePanel();
  }});
  return true;
}
void HyperlinkManager::DiaOverCallBack(bool isOver) {
  // Cleared first, so that the timer of this speech finds another number and doesn't report the
  // step a second time.
  speech_ = 0;
  if (isOver) DiaOverClosePanel();
  else DiaOverNoSend();
}
// Reached from the finished bar or from the timer, whichever is first. CloseSlider leaves
// worksFor_ alone, so the report after it still names the right quest.
void HyperlinkManager::DiaOverClosePanel() {
  speech_ = 0;
  DiaOverNoSend();
  Send_EndDraw();
}
// Ends the speech early: the timer is made void, and the server hears nothing of a finished step.
void HyperlinkManager::CancelDiaOverNoSend() {
  speech_ = 0;
  DiaOverNoSend();
}
void HyperlinkManager::DiaOverNoSend() {
  if (!GetPanel("ModelTopPanel")) return;
  ModelTopPanel::Tell(&ModelTopPanel::AddMainPlayerDialogue, "", false);
  CloseSlider();
}
