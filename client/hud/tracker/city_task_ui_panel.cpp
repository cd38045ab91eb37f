/*
 * Sets up the tracker and runs its list of quests. Init connects the views with their handlers,
 * Register connects the events, and OnStart chooses the page and fills the list. The rows are
 * found by their index in tasks_, so tasks_ is rebuilt before the view is told the new count. A
 * tap is turned back into a quest by the same index, marked in curSelectTaskID_ and handed to
 * TaskRunner. TaskFlow::State() holds what outlives a single tap: the line that goes on, and
 * whether hints are still wanted.
 */
#include "hud/tracker/city_task_ui_panel.h"

#include "behaviour/links/hyperlink_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/task_row.h"
#include "hud/tracker/task_runner.h"
#include "login/platform/platform_manager.h"
#include "net/cross_controller.h"
#include "play/state/scene_data_manager.h"
#include "records/daily.h"
#include "records/equipment.h"
#include "records/tasks.h"
#include "records/team.h"
#include "services/tasks/task_flow.h"
#include "services/vip.h"
#include "tables/escort.h"
#include "tables/named.h"
#include "tables/task_loops.h"
#include "ui/effects/ui_effect.h"
#include "things/things.h"

REGISTER(CityTaskUIPanel);

void CityTaskUIPanel::Init() {
  CrossControllerManager::CheckCrossController(node);
  // Fills ui, so it has to come before the handlers are set on its views.
  ReadManifest(ui);
  ui.m_taskTrackerLVSV->SetHandler({this, &CityTaskUIPanel::ShowRow});
  ui.bossView->SetHandler({this, &CityTaskUIPanel::ShowBoss});
  FindBosses();
  InitRings();
  SetActive(ui.xuyu, false);
  if (PlatformManager::Instance()->IsNotchScreen)
    node->GetRect()->SetAnchoredPosition(node->GetRect()->AnchoredPosition() + Vec2(85, 0));
}

void CityTaskUIPanel::OnStart() {
  SetActive(taskPromit, false);
  SetActive(ui.m_taskEffect, OwnTab() != ui.promptTab);
  isFolded_ = false;
  DoTaskTrackerShow();
  // A boss scene goes before the test for the prompt page. The quests are what remains if neither
  // fits.
  Show(SceneDataManager::IsBossScene() || SceneDataManager::IsBossHomeScene() ? Page::Boss
          : SceneDataManager::XuWuDeal()                                      ? Page::Prompt
                                                                              : Page::Task);
  tasks_.Rebuild();
  ShowList();
  ShowRing();
  // This call uses up isFirstTime_, and Rest keeps bounties and spying from starting. So opening
  // the tracker may show a hint but starts no quest through ShowHints.
  ShowHints(Loops::Rest);
}

void CityTaskUIPanel::Register() {
  TaskBook::RegisterCallback({this, &CityTaskUIPanel::OnTaskChange});
  Listen(GameEventTypes::ClosePanellevelone, {this, &CityTaskUIPanel::OnClosePanelEvent});
  Listen(GameEventTypes::CutsceneEnd, {this, &CityTaskUIPanel::OnMovieEvent});
  Listen(GameEventTypes::ExecuteMainTask, {this, &CityTaskUIPanel::OnExecuteMainEvent});
  Listen(GameEventTypes::MainUIReady, {this, &CityTaskUIPanel::OnUIReady});
  Listen<TaskDone>({this, &CityTaskUIPanel::OnTaskDone});
  Listen<StoryWays>({this, &CityTaskUIPanel::AskForWay});
  // OnGuildDeal holds guild quests back until this flag is set.
  Listen<GuildTasksGoOn>({this, [] { TaskFlow::State().guildIDChange = true; }});
  Listen(player_, {this, &CityTaskUIPanel::OnPlayerChanged});
  Listen<DailyActivities>(player_, {this, &CityTaskUIPanel::OnActiveInfo});
  Listen<RingProgress>(player_, {this, &CityTaskUIPanel::OnRingCtl});
  Listen<PartLevels>(player_, {this, &CityTaskUIPanel::ShowList});
  Listen<TeamMembers>(player_, {this, &CityTaskUIPanel::ShowTeamCount});
  Listen<TeamInvitations>(player_, {this, &CityTaskUIPanel::ShowInvitations});
  // Sets the count once now, without waiting for a change in the team.
  ShowTeamCount();
}
// This callback was given to TaskBook directly and not through Listen, so it is taken back here by
// hand.
void CityTaskUIPanel::UnRegister() { TaskBook::UnregisterCallback({this, &CityTaskUIPanel::OnTaskChange}); }

// ---- the list

void CityTaskUIPanel::ShowRow(Ref<LoopViewPoolCell> cell, int index) {
  const int task = tasks_.At(index);
  if (task == 0) return;
  Ref<CityPanelTaskCell> row = cell.As<CityPanelTaskCell>();
  ShowTaskRow(*row, task);
  SetActive(row->ui.xuanzhong, task == curSelectTaskID_);
}

void CityTaskUIPanel::Mark(int task) {
  // Set before the refresh, because ShowRow compares each quest with it.
  curSelectTaskID_ = task;
  ui.m_taskTrackerLVSV->Refresh();
}
void CityTaskUIPanel::Choose(int task) {
  TaskFlow& flow = TaskFlow::State();
  // A tap on the quest with the hint hides the hint and also stops further ones. ShowHints lifts
  // that stop when another main quest begins to wait, or when the awaited level is reached while
  // needPromitMain is still set.
  if (task == flow.promitTaskID) {
    HideHint();
    flow.isStopPromit = true;
  }
  if (task == flow.mainTaskID) flow.needPromitMain = false;
}

static int LineOf(int id) {
  Row<TaskMainCfg> task = FindTask(id);
  return task ? task->Line : 0;
}

void CityTaskUIPanel::OnTaskTraceTalk(int, Ref<Node> row) {
  constexpr int firstBounty = 3000, firstSpy = 8000;
  TaskFlow& flow = TaskFlow::State();
  TaskFlow::ForgetFinish();
  const int task = tasks_.At(ui.m_taskTrackerLVSV->GetIndex(row));
  if (task == 0) return;
  Mark(task);
  // These two entries have no quest of their own to run. They lead to the giver of quest 3000 or
  // 8000, and lineType is set first so that the line can go on afterwards.
  if (task == TrackedTasks::Bounty || task == TrackedTasks::Spy) {
    flow.lineType =
        int(task == TrackedTasks::Bounty ? TaskLineType::TASK_LINE_BOUNTYLINE : TaskLineType::TASK_LINE_SPY);
    return TaskRunner::GoToGiver(task == TrackedTasks::Bounty ? firstBounty : firstSpy);
  }
  const int line = LineOf(task);
  // A line that doesn't come in loops clears lineType. Otherwise a spy line chosen earlier would
  // still go on in OnUIReady.
  flow.lineType = ComesInLoops(line) ? line : 0;
  if (line == int(TaskLineType::TASK_LINE_GUILDLINE)) flow.guildIDChange = true;
  TaskRunner::Run(task, true);
  Choose(task);
}
void CityTaskUIPanel::ShowWaysToPower() {
  OpenPanel("ChangeStrongPanel");
  // If the selected quest has no row at the moment, the panel opens but isn't moved.
  if (Ref<Node> row = ui.m_taskTrackerLVSV->GetRect(tasks_.IndexOf(curSelectTaskID_))) {
    const Vec3 place = row->Position();
    CallPanel("ChangeStrongPanel", "SetShowPosition", {place.x, place.y, place.z});
  }
}

void CityTaskUIPanel::OnTaskFlyingShoesTraceTalk(int, Ref<Node> button) {
  const int task = tasks_.At(ui.m_taskTrackerLVSV->GetIndex(button));
  if (task == 0) return;
  // Comes before the checks, so the player's automatic run ends even if the flight is then
  // refused.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  const auto limit = VipInfoManager::GetLimitRec(ActionType::VIP_TYPE_TASK_TRANSMIT);
  if (!limit) return;
  // One pair of shoes or a VIP limit of at least 1 is enough. The message appears if both are
  // lacking.
  if (CountOf(Named::FlyingShoes) < 1 && limit->most < 1)
    return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
  if (TaskRunner::Fly(task)) Choose(task);
}

// ---- other things in the list

// Refreshes the quests that show the player's fight power. Their texts leave out its last four digits.
void CityTaskUIPanel::OnPower(const std::string& before, const std::string& now) {
  constexpr size_t hidden = 4;
  constexpr int powerGoal = 19;
  if (before.size() <= hidden || now.size() <= hidden) return;
  const auto wantsPower = [](int id) {
    const auto task = TaskBook::Find(id);
    return task && task->taskTarget && TaskType(task->taskTarget->taskType) == TaskType::TASKTYPE_CUSTOM &&
        task->taskTarget->taskSubType == powerGoal;
  };
  if (before.size() != now.size() ||
      (before.substr(hidden) != now.substr(hidden) && std::ranges::any_of(tasks_.All(), wantsPower))) {
    ShowList();
    ShowHints(Loops::MayBegin);
  }
}
void CityTaskUIPanel::OnPlayerChanged(
    Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
  if (name == prop::FightPower) OnPower(before.ToString(), now.ToString());
  if (name != prop::EscortRobCount || now.GetInt() <= 0) return;
  auto escort = ConfigManager::Get<EscortMainCfgLoader>()->GetValue(1);
  // With a RobCount of 3 the effect plays at 1, 2 and 3, but not at 0 or from 4 on.
  if (escort && now.GetInt() <= escort->RobCount) PlayUIEffect(8000072, ui.robEffect);
}
void CityTaskUIPanel::OnActiveInfo(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
  constexpr int bounty = 0, spy = 15;
  // Changes in other rows don't touch the list, which spares a rebuild for each of them.
  if (row != bounty && row != spy) return;
  tasks_.Rebuild();
  ShowList();
}
