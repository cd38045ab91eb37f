// Continues quests automatically: after accepting one, after reaching its goal, and with the next one.
#include "behaviour/links/hyperlink_manager.h"
#include "behaviour/shows/cutscene_manager.h"
#include "entity/npcs/npc_kind.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/city_task_ui_panel.h"
#include "hud/tracker/task_runner.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "records/skills.h"
#include "records/tasks.h"
#include "services/tasks/task_flow.h"
#include "services/tasks/task_texts.h"
#include "tables/escort.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "tables/task_steps.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/tasks.h"
#include "ui/openings/world.h"

// True if a film plays first. The main quest goes on when it ends.
static bool WaitsForMovie(const TaskMainCfg& task) {
  // More than a test: PlayMovie is asked to play the quest's film. Call this once, where the film
  // is due. IsPlaying is asked if PlayMovie returns false, and so covers a film that is already
  // running.
  return HyperlinkManager::PlayMovie(task.PlayMovie) || CutsceneManager::IsPlaying();
}

// True if a guild quest must wait. Those begin only when the player or the server starts them.
static bool OnGuildDeal(int line) {
  TaskFlow& flow = TaskFlow::State();
  if (line != int(TaskLineType::TASK_LINE_GUILDLINE) || flow.guildIDChange) return false;
  // Remembers the guild line even though its quest waits. The callers therefore rely on this call
  // for more than its answer.
  flow.lineType = line;
  return true;
}

// ---- changes of quests that the server sends

void CityTaskUIPanel::OnTaskChange(const TaskChange& change) {
  constexpr int escort = 600, firstRecharge = 302;
  const bool isEscort = change.line == int(TaskLineType::TASK_LINE_ESCORT);
  switch (change.what) {
    // The value passed on decides whether a bounty or spying may start from this change. For the
    // escort quest it may not.
    case TaskEvent::Prepared: return ListChanged(change.task == escort ? Loops::Rest : Loops::MayBegin);
    case TaskEvent::Unprepared:
    case TaskEvent::Ended: return ListChanged(isEscort ? Loops::Rest : Loops::MayBegin);
    case TaskEvent::Cleared: return ListChanged(Loops::MayBegin);
    case TaskEvent::Filled: return ListChanged(Loops::Rest);
    case TaskEvent::Loop: return;
    case TaskEvent::Accepted: return OnAccepted(change.task);
    case TaskEvent::Changed:
    case TaskEvent::Reached:
      // The row and the hints are brought up to date first, because OnReached may start the next
      // action at once.
      ui.m_taskTrackerLVSV->Change(tasks_.IndexOf(change.task));
      ShowHints(Loops::Rest);
      if (change.what == TaskEvent::Reached) OnReached(change.task);
      return;
    case TaskEvent::StepBegun:
      tasks_.Rebuild();
      // Works on the rebuilt list, and ShowList then passes on the result. In another order the
      // view would show the old rows.
      tasks_.MoveUp(change.task, curSelectTaskID_);
      ShowList();
      ShowHints(Loops::MayBegin);
      // Comes after ShowHints, which may have put the same quest into nextTask_. OnStepBegun sets
      // handledTask_ if it runs the quest, and OnLateUpdate then doesn't run it again.
      return OnStepBegun(change.task);
    case TaskEvent::StepChanged: tasks_.MoveUp(change.task, curSelectTaskID_); return ui.m_taskTrackerLVSV->Refresh();
    case TaskEvent::StepEnded:
      if (change.task == firstRecharge && player_->Get(prop::HasRecharge) < 1)
        CallPanel("CityFunctionIconUIPanel", "SetInitialRechargeStatus", {true});
      // A negative index means that the quest isn't in the list, so there is no row to remove.
      if (const int index = tasks_.IndexOf(change.task); index >= 0) ui.m_taskTrackerLVSV->Remove(index);
      return;
  }
}

void CityTaskUIPanel::OnAccepted(int id) {
  constexpr int joinsFaction = 217, factionActivity = 1006;
  Row<TaskMainCfg> task = FindTask(id);
  GameItemUtil::TaskNull(bool(task), id);
  if (!task || WaitsForMovie(*task)) return;
  if (id == joinsFaction) Send(LearnStyle{factionActivity});
  ui.m_taskTrackerLVSV->Refresh();
  // OnGuildDeal also changes lineType, so its place in this chain matters: it is asked just for
  // quests whose IsSubmitHrefevent is 1.
  if (task->IsSubmitHrefevent != 1 || OnGuildDeal(task->Line) || !TaskFlow::State().Serves(task->Line)) return;
  // A link begins at once. Without one the quest waits in nextTask_ for the end of the frame, so
  // that a step of it which begins in the same frame can take over.
  if (task->AcceptHrefevent >= 1) HyperlinkManager::BeginHyperlink(task->AcceptHrefevent);
  else nextTask_ = id;
}

void CityTaskUIPanel::OnReached(int id) {
  Row<TaskMainCfg> task = FindTask(id);
  if (!task || task->IsSubmitHrefevent != 1 || !TaskFlow::State().Serves(task->Line)) return;
  using enum TaskLineType;
  const TaskLineType line = TaskLineType(task->Line);
  const bool waits = line == TASK_LINE_MAINLINE || line == TASK_LINE_GUILDLINE || line == TASK_LINE_BOUNTYLINE;
  // Quests of these three lines don't go on inside such a scene. Defer keeps the quest and its
  // link until OnUIReady takes them in a scene where they may go on. Quests of other lines go on
  // right here.
  if (waits && IsFBScene()) return TaskFlow::State().Defer(id, task->SubmitHrefevent);
  // If OnAccepted has queued the same quest in this frame, OnLateUpdate sees the equal IDs and
  // doesn't start it twice.
  handledTask_ = id;
  if (task->SubmitHrefevent >= 1) HyperlinkManager::BeginHyperlink(task->SubmitHrefevent);
  else TaskRunner::Run(id, false);
}

void CityTaskUIPanel::OnStepBegun(int id) {
  Row<TaskMainCfg> task = FindTask(id);
  const auto info = TaskBook::Find(id);
  if (!task || !info || !info->taskTarget) return;
  // Asked before the film, because it also stores the guild line. After the film's return that
  // would be lost.
  const bool holds = OnGuildDeal(task->Line);
  if (WaitsForMovie(*task)) return;
  const TaskType kind = TaskType(info->taskTarget->taskType);
  const auto step = TaskRunner::LinksOf(id, kind);
  if (!step && kind == TaskType::TASKTYPE_CUSTOM) LogWarning(Format("{0} 任务没有配置", {id}));
  if (step && step->beginsByItself && !holds && TaskFlow::State().Serves(task->Line)) {
    // Here the step's link is kept for OnUIReady. Elsewhere the quest is noted as handled,
    // selected and run at once.
    if (IsFBScene()) {
      TaskFlow::State().Defer(id, step->walks);
    } else {
      handledTask_ = id;
      Mark(id);
      TaskRunner::Run(id, false);
    }
  }
  TaskFlow::ForgetFinish();
}

// ---- the end of the frame, when all related changes have arrived

void CityTaskUIPanel::OnLateUpdate() {
  constexpr int afterAFight = 108;
  // Done in every frame, because the row may have moved or left the view since the last one.
  PlaceHint();
  if (goesOnAt_ > 0 && FrameClock::Now() >= goesOnAt_) {
    // Cleared before the quest goes on, so that one wait leads to one start.
    goesOnAt_ = 0;
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSkill();
    GoOnWithMain();
  }
  // Both are emptied each frame, so a note in handledTask_ holds for one frame. With 1203 in both
  // nothing runs. With 1203 due and 0 handled, 1203 runs if TaskBook still has it.
  const int due = std::exchange(nextTask_, 0), handled = std::exchange(handledTask_, 0);
  if (due < 1 || due == handled || !TaskBook::Find(due)) return;
  // This quest isn't run itself. GoOnLater sets a time, after which whatever is then the main
  // quest goes on.
  if (due == afterAFight) GoOnLater();
  else TaskRunner::Run(due, false);
}

void CityTaskUIPanel::ExecuteTaskTraceTalk(int task) { TaskRunner::Run(task, false); }
void CityTaskUIPanel::BeginTask(int task) { TaskRunner::Run(task, true); }
void CityTaskUIPanel::GoOnWithMain() {
  const auto task = TaskBook::Find(TrackedTasks::MainTask());
  if (!task || !task->taskTarget) return;
  // Drops what was queued in this frame, so that OnLateUpdate doesn't start a second quest after
  // this one.
  nextTask_ = handledTask_ = 0;
  TaskRunner::Run(TrackedTasks::MainTask(), false);
}
// Another call before the time has come moves it back, so several calls still give one start.
void CityTaskUIPanel::GoOnLater() { goesOnAt_ = FrameClock::Now() + 1; }  // later, because the panel may be hidden now

void CityTaskUIPanel::OnMarryPreBtnClick() {
  for (int id : tasks_.All())
    if (Row<TaskMainCfg> task = FindTask(id); task && task->Line == int(TaskLineType::TASK_LINE_MAINLINE)) {
      // Acts like a tap on the first main quest in the list. If that quest has no row in the view,
      // nothing happens.
      if (Ref<Node> row = ui.m_taskTrackerLVSV->GetRect(tasks_.IndexOf(id))) OnTaskTraceTalk(0, row);
      return;
    }
}

// ---- bounties and spying, while the main quest waits for the player's level

void CityTaskUIPanel::ListChanged(Loops loops) {
  tasks_.Rebuild();
  ShowList();
  ShowHints(loops);
}

void CityTaskUIPanel::ShowHints(Loops loops) {
  TaskFlow& flow = TaskFlow::State();
  // True for the first call alone. That call may show hints, but neither a loop nor the main quest
  // starts from it.
  const bool isFirst = std::exchange(isFirstTime_, false);
  // The loop goes over a copy, so it stays valid if a quest started within it changes tasks_.
  for (int id : std::vector(tasks_.All())) {
    const auto task = TaskBook::Find(id);
    Row<TaskMainCfg> row = FindTask(id);
    if (!task || !row) continue;
    if (task->Status() == TaskStatus::WaitsForLevel) {
      if (row->Line == int(TaskLineType::TASK_LINE_MAINLINE)) {
        // A main quest that wasn't waiting before may show hints again, even if the player has
        // stopped them for an earlier one.
        if (flow.mainTaskID != id) flow.isStopPromit = false;
        // Remembered so that a later call can tell that the wait is over. If 1203 waits, it is
        // stored here. Once its status is no longer WaitsForLevel, the branch below finds the same
        // ID, queues 1203 and sets this back to 0, so it happens once.
        flow.mainTaskID = id;
        flow.needPromitMain = true;
        if (const int bounty = TrackedTasks::AcceptedOf(TaskLineType::TASK_LINE_BOUNTYLINE))
          ShowHint(GetLanguageText("guide_task_02"), bounty);
      }
      if (!isFirst && loops == Loops::MayBegin) BeginLoop();
    } else if (id == flow.mainTaskID && task->taskTarget) {  // the player has reached the level
      // Choose clears needPromitMain when the player taps the waiting quest. In that case an
      // earlier stop of the hints remains.
      if (flow.needPromitMain) flow.isStopPromit = false;
      ShowHint(GameItemUtil::GetLanguageThenFormat("guide_task_01", {TaskTexts::Level(*row)}), id);
      if (!isFirst) {
        // Forgets a start from earlier in the frame, which OnLateUpdate would otherwise take as a
        // reason to skip this quest.
        handledTask_ = 0;
        nextTask_ = id;
      }
      flow.mainTaskID = 0;
    }
  }
}

void CityTaskUIPanel::BeginLoop() {
  // A main quest that can go on has precedence over both loops.
  if (TrackedTasks::MainTask() != 0) return;
  // The order is a preference: spying is tried if no bounty has been accepted, and one quest at
  // most is started.
  for (TaskLineType line : {TaskLineType::TASK_LINE_BOUNTYLINE, TaskLineType::TASK_LINE_SPY})
    if (const int task = TrackedTasks::AcceptedOf(line)) {
      TaskFlow::State().lineType = int(line);
      return TaskRunner::Run(task, false);
    }
}

void CityTaskUIPanel::ShowHint(const std::string& text, int task) {
  constexpr int experienced = 101;
  TaskFlow& flow = TaskFlow::State();
  // No hint is needed for the quest already selected, after the player has stopped the hints, or
  // from level 101 on.
  if (task == curSelectTaskID_ || flow.isStopPromit || player_->Get(prop::Level) >= experienced) return;
  hasHint_ = true;
  flow.promitTaskID = task;
  SetText(taskPromitText, text);
  PlaceHint();
}
void CityTaskUIPanel::HideHint() {
  hasHint_ = false;
  SetActive(taskPromit, false);
}
void CityTaskUIPanel::PlaceHint() {  // beside the row of its quest
  // On another page, or while folded, the hint is hidden but hasHint_ stays set, so it comes back
  // with its row. HideHint is what ends it.
  const int task = hasHint_ ? TaskFlow::State().promitTaskID : 0;
  Ref<Node> row =
      task > 0 && page_ == Page::Task && !isFolded_ ? ui.m_taskTrackerLVSV->GetRect(tasks_.IndexOf(task)) : nullptr;
  SetActive(taskPromit, bool(row));
  if (!row || !taskPromit) return;
  const Vec3 place = taskPromit->Position();
  taskPromit->SetPosition({place.x, row->Position().y, place.z});
}

// ---- events in other panels

void CityTaskUIPanel::OnClosePanelEvent(GameEventTypes, QuickVarList& args) {
  const auto [panel] = ArgumentsAs<std::string>(args);
  const std::pair now{panel, FrameClock::Now()};
  // The same panel at the same frame time is a repeated report and is ignored. Closed again in a
  // later frame, it has another time and counts. The exchange stores the newest report even if the
  // scene then ends the method.
  if (std::exchange(closedPanel_, now) == now || SceneDataManager::IsFBOrBoss() || SceneDataManager::XuWuDeal()) return;
  if (panel == "GetFactionPanel") return GoOnLater();
  for (const char* own :
      {"TaskReceivePanel", "TaskChatPanel", "SliderBarPanel", "StoreSelectUIPanel", "StoreMainUIPanel", "MapPanel"})
    if (panel == own) return;
  // Panels that belong to an activity don't bring the main quest back. EquipSelectPanel is left
  // out of this test and goes on to the conditions below.
  if (panel != "EquipSelectPanel")
    for (auto& [id, opens] : TrackedTasks::OpenActivities())
      if (opens == panel) return;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  const bool meansBoss = player && player->Target() &&
      BaseEntityUtil::GetNpcScriptType(player->Target()) == NPC_SCRIPT_TYPE::ATTACK_NPC_BOSS;
  const bool isFree = player && !player->IsMoving() && !player->IsAutoMoving() && !player->DodgeFly && node->IsActive();
  // The main quest goes on if the player is below level 101, isn't on the spy line, has a boss as
  // target and stands still, with this panel active. Level 100 passes, 101 doesn't.
  if (TaskFlow::State().lineType != int(TaskLineType::TASK_LINE_SPY) && player_->Get(prop::Level) < 101 && meansBoss &&
      isFree)
    GoOnWithMain();
}

void CityTaskUIPanel::OnMovieEvent(GameEventTypes, QuickVarList&) {
  const int main = TrackedTasks::MainTask();
  if (IsFBScene() || main == 0) return;
  HyperlinkManager::IsTaskTalkMovie(false);
  TaskRunner::Run(main, false);
}
void CityTaskUIPanel::OnExecuteMainEvent(GameEventTypes, QuickVarList&) {
  if (const int main = TrackedTasks::MainTask(); main && !IsFBScene()) TaskRunner::Run(main, false);
}

// Continues what was waiting for this scene.
void CityTaskUIPanel::OnUIReady(GameEventTypes, QuickVarList&) {
  constexpr int beginsWithItsScene = 415;
  if (HyperlinkManager::Instance()->fisrtRecharge && player_->Get(prop::Level) != 1) {
    // Cleared before the panel opens, so a later arrival doesn't open it again.
    HyperlinkManager::Instance()->fisrtRecharge = false;
    OpenPanel("InitialResetUIPanel");
  }
  if (IsFBScene()) return;
  TaskFlow& flow = TaskFlow::State();
  // A deferred link goes before its quest: with link 12 and quest 1203, link 12 begins. With link
  // 0, 1203 is run.
  if (const TaskFlow::Deferred deferred = flow.TakeDeferred(); deferred.link >= 1)
    HyperlinkManager::BeginHyperlink(deferred.link);
  else if (deferred.task > 0) TaskRunner::Run(deferred.task, false);
  if (flow.lineType == int(TaskLineType::TASK_LINE_SPY)) {
    // Cleared first, so that spying goes on after this arrival and not after each later one.
    flow.lineType = 0;
    TaskRunner::Run(TrackedTasks::AcceptedOf(TaskLineType::TASK_LINE_SPY), false);
  }
  if (!SceneDataManager::IsFBOrBoss() && !SceneDataManager::IsXuwu() && TrackedTasks::MainTask() == beginsWithItsScene)
    TaskRunner::Run(beginsWithItsScene, false);
}

void CityTaskUIPanel::OnTaskDone(const TaskDone& done) {
  const int id = done.task;
  // The escort's quest ends here with its own effect. It raises no TaskFinished and opens neither
  // a new land nor a chapter.
  if (auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1); escort && escort->TaskID == id) {
    PlayUIEffect(8000071, ui.escortEffect);
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    // The run is stopped if it is the escort's own. Whatever else the player is doing goes on.
    if (!player || !player->SameSmart(escort->PlayerSmartID)) return;
    player->StopSmart();
    SceneDataManager::ClearSmart();
    return;
  }
  PooledList finished{id};
  GameEventManager::RaiseEvent(GameEventTypes::TaskFinished, finished);
  auto scene = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(GameItemUtil::GetMainSceneId());
  // The new land is shown if this is the quest that the main scene's NextLockTask names.
  if (scene && scene->NextLockTask == id) OpenPanel(ShowNewLand{.task = id});
  PlayUIEffect(7000005, GetTargetNode("list_panel/taskEffect"), SortTypeEnum::FRONT, true);
  if (Row<TaskMainCfg> task = FindTask(id); task && !task->showchapter.empty()) OpenPanel(BeginChapter{.task = id});
}
void CityTaskUIPanel::AskForWay(const StoryWays& ways) {
  OpenPanel(ChooseStory{.task = ways.task, .ways = ways.next}, UILAYER::HIGH);
}
