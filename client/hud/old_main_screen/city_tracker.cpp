#include "hud/old_main_screen/city_tracker.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/ask.h"
#include "core/panels.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/task_row.h"
#include "hud/tracker/task_runner.h"
#include "records/player_records.h"
#include "tables/named.h"
#include "tables/scenes.h"
#include "tables/task_steps.h"
#include "ui/effects/ui_effect.h"

REGISTER(CityTracker);

using enum TaskLineType;

namespace {
void GoOn(int link) {
  if (link > 0) HyperlinkManager::BeginHyperlink(link);
}
void StopWhatHeDoes() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
}

// A talk has them only with somebody: what else is done at a place leads to whoever waits for the task.
bool HasLinksOfItsOwn(int task, TaskType step) {
  constexpr int withSomebody = 1;
  return step != TaskType::TASKTYPE_INTERACTIVE ||
      ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(task)->TalkType == withSomebody;
}

// The link of a task's present step, or the one by which flying shoes lead there. 0: none.
int LinkOf(int id, bool flies) {
  const auto task = TaskBook::Find(id);
  Row<TaskMainCfg> row = FindTask(id);
  if (!task || !row) return 0;
  const int submit = flies ? row->SubmitTransmitHrefevent : row->SubmitHrefevent;
  if (task->IsDone()) return submit;
  if (task->Status() != TaskStatus::Running || !task->taskTarget) return 0;
  const TaskType kind = TaskType(task->taskTarget->taskType);
  const auto step = TaskRunner::LinksOf(id, kind);
  if (!step) return 0;
  return !HasLinksOfItsOwn(id, kind) ? submit : flies ? step->flies : step->walks;
}

bool BeginsByItself(int id) {
  const auto task = TaskBook::Find(id);
  const TaskType kind = task && task->taskTarget ? TaskType(task->taskTarget->taskType) : TaskType::TASKTYPE_OTHER;
  const auto step = TaskRunner::LinksOf(id, kind);
  return step && step->beginsByItself && kind != TaskType::TASKTYPE_COLLECT && HasLinksOfItsOwn(id, kind);
}
}  // namespace

void CityTracker::SetUp(const Manifest& widgets, const Ref<Node>& root) {
  ui = widgets;
  root_ = root;
  ui.m_taskTrackerLVSV->SetHandler({this, &CityTracker::ShowRow});
  SetBtnClick(Part("hide"), {this, &CityTracker::DoTaskTrackerHide});
  SetBtnClick(Part("show"), {this, &CityTracker::DoTaskTrackerShow});
  SetBtnClick(Part("task_initial"), {this, &CityTracker::DoTaskTrackerTask});
  SetBtnClick(Part("team_initial"), {this, &CityTracker::DoTaskTrackerTeam});
  SetActive(Part("show"), false);
  SetActive(Part("hide"), true);
  ring_->SetUp(Part("progress"), ui.m_taskEffect ? Ref<Node>(ui.m_taskEffect->node) : nullptr);
  team_->SetUp(ui.team, Part("team_initial"));
}

void CityTracker::Begin() {
  changes_.EndAll();
  changes_.Listen<TaskDone>({this, &CityTracker::OnTaskDone});
  TaskBook::RegisterCallback({this, &CityTracker::OnTaskChange});
  ring_->Begin();
  team_->Begin();
  InitTaskTrace();
  ShowTab(team_->Count() == 0);
}

// ---- tasks

void CityTracker::InitTaskTrace() {
  m_taskIDList_.clear();
  auto accepted = [](TaskLineType line) { return TaskBook::Accepted(int(line)); };
  auto prepared = [](TaskLineType line) { return TaskBook::Prepared(int(line)); };
  auto addLast = [&](const std::vector<int>& tasks) {
    if (!tasks.empty()) m_taskIDList_.push_back(tasks.back());
  };
  auto addAll = [&](const std::vector<int>& tasks) {
    m_taskIDList_.insert(m_taskIDList_.end(), tasks.begin(), tasks.end());
  };
  if (!prepared(TASK_LINE_BRANCHLINE).empty()) m_taskIDList_.push_back(m_taskBranchIDCanAccept);
  addLast(accepted(TASK_LINE_TRANSFERLINE));
  addLast(accepted(TASK_LINE_GUILDLINE));
  addLast(accepted(accepted(TASK_LINE_SPY).empty() ? TASK_LINE_BOUNTYLINE : TASK_LINE_SPY));  // they share a place
  addLast(accepted(TASK_LINE_MAINLINE));
  addLast(prepared(TASK_LINE_MAINLINE));
  addAll(accepted(TASK_LINE_BRANCHLINE));
  addAll(accepted(TASK_LINE_BRANCHLOOPLINE));
  addAll(prepared(TASK_LINE_BRANCHLOOPLINE));
  ui.m_taskTrackerLVSV->Resume(int(m_taskIDList_.size()));
}

void CityTracker::ShowRow(Ref<LoopViewPoolCell> cell, int index) {
  Ref<CityPanelTaskCell> row = cell.As<CityPanelTaskCell>();
  if (!row || index >= int(m_taskIDList_.size())) return;
  const int task = m_taskIDList_[size_t(index)];
  if (task != m_taskBranchIDCanAccept) return ShowTaskRow(*row, task);
  row->Reset();
  for (auto& part : {row->ui.bgxuanzhong, row->ui.xuanzhong, row->ui.flying_shoes}) SetActive(part, false);
  SetText(row->ui.headline, GameItemUtil::GetLanguage("stringui_34") + GameItemUtil::GetLanguage("event_name_2000"));
  SetLanguageTextFormat(
      row->ui.particular, "event_task_2000", {int(TaskBook::Prepared(int(TASK_LINE_BRANCHLINE)).size())});
  SetTextColor(row->ui.headline, {0, 191 / 255.0f, 1, 1});
  SetTextColor(row->ui.particular, {0, 1, 0, 1});
}

void CityTracker::OnTaskChange(const TaskChange& change) {
  using enum TaskEvent;
  Row<TaskMainCfg> row = change.task > 0 ? FindTask(change.task) : nullptr;
  if (change.what == Changed || change.what == StepChanged || change.what == Reached) {
    auto at = std::ranges::find(m_taskIDList_, change.task);
    if (at != m_taskIDList_.end()) ui.m_taskTrackerLVSV->Change(int(at - m_taskIDList_.begin()));
  } else if (change.what != Accepted) {  // it is listed with its first step
    InitTaskTrace();
  }
  if (change.what == Accepted && row && row->IsAcceptHrefevent == 1) {
    StopWhatHeDoes();
    GoOn(row->AcceptHrefevent);
  }
  if (change.what == Reached && row && row->IsSubmitHrefevent == 1) {
    StopWhatHeDoes();
    GoOn(row->SubmitHrefevent);
  }
  if (change.what == StepBegun && BeginsByItself(change.task)) GoOn(LinkOf(change.task, false));
}

int CityTracker::TaskOf(const Ref<Node>& button) {
  const int index = ui.m_taskTrackerLVSV->GetIndex(button);
  if (index < 0 || index >= int(m_taskIDList_.size())) return 0;
  StopWhatHeDoes();
  const int task = m_taskIDList_[size_t(index)];
  if (task == m_taskBranchIDCanAccept) OpenPanel("TaskSelectPanel", UILAYER::NORMAL, {"Main", "Branch"});
  return std::max(0, task);
}
void CityTracker::OnTaskTraceTalk(const Ref<Node>& button) {
  const int id = TaskOf(button);
  const auto task = TaskBook::Find(id);
  if (!task) return;
  if (task->Status() == TaskStatus::WaitsForLevel) OpenPanel("FunctionGuidePanel", UILAYER::NORMAL, {id});
  else GoOn(LinkOf(id, false));
}
void CityTracker::OnTaskFlyingShoesTraceTalk(const Ref<Node>& button) {
  const int id = TaskOf(button);
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  if (id == 0) return;
  if (!bag || bag->CountViewObjectConfigID(Named::FlyingShoes) == 0)
    return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
  GoOn(LinkOf(id, true));
}

void CityTracker::OnTaskDone(const TaskDone& done) {
  PooledList finished{done.task};
  GameEventManager::RaiseEvent(GameEventTypes::TaskFinished, finished);
  Row<SceneListCfg> place = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(GameItemUtil::GetMainSceneId());
  if (place && done.task == place->NextLockTask) OpenPanel("MapPanel", UILAYER::NORMAL, {done.task});
  PlayUIEffect(7000005, ui.m_taskEffect);
}

// ---- tabs

void CityTracker::ShowTab(bool tasks) {
  m_isTrackerTaskVisible_ = tasks;
  SetActive(Part("task_initial/Mark"), tasks);
  SetActive(Part("team_initial/Mark"), !tasks);
  SetActive(ui.m_taskView, tasks);
  ring_->Show(tasks);
  team_->Show(!tasks);
}
void CityTracker::DoTaskTrackerTask(int, Ref<Node>) {
  if (m_isTrackerTaskVisible_) OpenPanel("TaskSelectPanel", UILAYER::NORMAL, {"Hunter"});
  else ShowTab(true);
}
void CityTracker::DoTaskTrackerTeam(int, Ref<Node>) {
  if (team_->IsInvited()) OpenPanel("TeamInvitePanel");
  else if (!m_isTrackerTaskVisible_) OpenPanel("TeamsPanel");
  if (m_isTrackerTaskVisible_) ShowTab(false);
}
void CityTracker::DoTaskTrackerHide(int, Ref<Node>) {
  if (AskPanel<bool>("GuidePanel", "is_have_city_guide")) return;
  for (const char* part : {"hide", "task_initial", "team_initial"}) SetActive(Part(part), false);
  SetActive(Part("show"), true);
  SetActive(ui.m_taskView, false);
  ring_->Show(false);
  team_->Show(false);
}
void CityTracker::DoTaskTrackerShow(int, Ref<Node>) {
  for (const char* part : {"hide", "task_initial", "team_initial"}) SetActive(Part(part), true);
  SetActive(Part("show"), false);
  ShowTab(m_isTrackerTaskVisible_);
  if (!m_isTrackerTaskVisible_ && team_->IsInvited()) OpenPanel("TeamInvitePanel");
}
