/*
 * Keeps a list of quest ids in step with the task book and draws it as rows beside the team tab.
 * Begin reads the records and builds the list; after that OnTaskChange either redraws one row or
 * builds the list again. Taps find their quest through the row's index in that same list, so list
 * and view must change together. Links to a quest's step are followed on a tap, or without one
 * when a quest is accepted, reached or begins a step. The helpers at the top choose links and
 * texts and keep no state.
 */
#include "hud/old_main_screen/city_tracker.h"

#include "behaviour/links/hyperlink_manager.h"
#include "core/ask.h"
#include "core/panels.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "hud/tracker/task_runner.h"
#include "records/player_records.h"
#include "services/tasks/task_texts.h"
#include "tables/named.h"
#include "tables/scenes.h"
#include "tables/task_steps.h"
#include "ui/effects/ui_effect.h"
#include "ui/openings/new_functions.h"
#include "ui/openings/tasks.h"
#include "ui/openings/world.h"

REGISTER(CityTracker);

using enum TaskLineType;

namespace {
void GoOn(int link) {
  // A link of 0 does nothing, so callers can pass on the "none" of LinkOf without a check.
  if (link > 0) HyperlinkManager::BeginHyperlink(link);
}
void StopWhatHeDoes() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
}

// False for a step at a place without a person. It uses the links to the person who takes the quest back.
bool HasLinksOfItsOwn(int task, TaskType step) {
  constexpr int withSomebody = 1;
  // Only an interactive step is looked up in the talk table; the first test settles all other
  // kinds.
  return step != TaskType::TASKTYPE_INTERACTIVE ||
      ConfigManager::Get<TaskTalkCfgLoader>()->GetConfig(task)->TalkType == withSomebody;
}

// The link to a quest's current step, or with `flies` the one for flying shoes. 0: none.
int LinkOf(int id, bool flies) {
  const auto task = TaskBook::Find(id);
  Row<TaskMainCfg> row = FindTask(id);
  if (!task || !row) return 0;
  // This link serves twice: for a finished quest, and for a running step that has no links of its
  // own.
  const int submit = flies ? row->SubmitTransmitHrefevent : row->SubmitHrefevent;
  if (task->IsDone()) return submit;
  // Beyond this point the quest is running and has a target. A quest that still waits for a level
  // gives 0 here.
  if (task->Status() != TaskStatus::Running || !task->taskTarget) return 0;
  const TaskType kind = TaskType(task->taskTarget->taskType);
  const auto step = TaskRunner::LinksOf(id, kind);
  if (!step) return 0;
  // The lack of own links is decided first, so such a step gets `submit` whether the player walks
  // or flies; `submit` was already picked to suit `flies`.
  return !HasLinksOfItsOwn(id, kind) ? submit : flies ? step->flies : step->walks;
}

void BeginStep(int id) {
  const auto task = TaskBook::Find(id);
  // A quest that is missing or has no target counts as OTHER, so taskTarget is not read through
  // null.
  const TaskType kind = task && task->taskTarget ? TaskType(task->taskTarget->taskType) : TaskType::TASKTYPE_OTHER;
  const auto step = TaskRunner::LinksOf(id, kind);
  // A step that begins by itself takes the walking link, never the flying one. Collecting steps
  // and interactive steps without own links are left for the player to tap.
  if (step && step->beginsByItself && kind != TaskType::TASKTYPE_COLLECT && HasLinksOfItsOwn(id, kind))
    GoOn(step->walks);
}

// ---- the texts of a row

using GameItemUtil::GetLanguage, GameItemUtil::GetLanguageThenFormat;

constexpr Color yellow{1, 0.92f, 0.016f, 1}, blue{0, 191 / 255.0f, 1, 1}, white{1, 1, 1, 1}, green{0, 1, 0, 1},
    red{1, 0, 0, 1};

std::string GetLoopNumber(TaskLineType line) {
  // A line without a loop entry falls back to a default TaskLoopInfo. Loop 3 of 10 gives "(3/10)".
  const TaskLoopInfo loop = TaskBook::Loop(int(line)).value_or(TaskLoopInfo());
  return Format("({0}/{1})", {loop.loop, loop.loops});
}
std::string Headline(int id, const TaskMainCfg& row) {
  const std::string name = GetLanguage("event_name_" + std::to_string(id));
  const TaskLineType line = TaskLineType(row.Line);
  // Puts together the line's prefix, the level and the name. The guild, bounty and spy lines show
  // their loop number after the name instead of a level, and an unlisted line shows the name
  // alone.
  auto withLevel = [&](const char* prefix) {
    return GetLanguage(prefix) + GetLanguageThenFormat("stringui_41", {TaskTexts::Level(row)}) + name;
  };
  switch (line) {
    case TASK_LINE_MAINLINE: return withLevel("stringui_33");
    case TASK_LINE_BRANCHLINE:
    case TASK_LINE_BRANCHLOOPLINE: return withLevel("stringui_34");
    case TASK_LINE_TRANSFERLINE: return withLevel("stringui_70");
    case TASK_LINE_GUILDLINE: return GetLanguage("stringui_52") + name + GetLoopNumber(line);
    case TASK_LINE_BOUNTYLINE: return GetLanguage("stringui_35") + name + GetLoopNumber(line);
    case TASK_LINE_SPY: return GetLanguage("stringui_88") + name + GetLoopNumber(line);
    default: return name;
  }
}
std::string TargetParse(const TaskProInfo& task, const TaskMainCfg& row) {
  // This comes before the test for a target, so a quest that waits for a level shows the level it
  // needs even without a target.
  if (task.Status() == TaskStatus::WaitsForLevel) return GetLanguageThenFormat("stringui_77", {TaskTexts::Level(row)});
  if (!task.taskTarget) return "";
  // Quests can share a text through Relation: quest 1006 with Relation 1005 reads
  // "event_task_1005", and with Relation 0 it reads "event_task_1006".
  const std::string text = "event_task_" + std::to_string(row.Relation >= 1 ? row.Relation : row.ID);
  const TaskRecordInfo& step = *task.taskTarget;
  auto name = [](const std::string& id) { return "<color=#00FF00FF>" + GetLanguage("name_" + id) + "</color>"; };
  switch (TaskType(step.taskType)) {
    case TaskType::TASKTYPE_HUNT:
    case TaskType::TASKTYPE_COLLECT:
      return GetLanguageThenFormat(text, {name(step.keyTarget), step.cur_schedule, step.total_schedule});
    case TaskType::TASKTYPE_INTERACTIVE:
      // Subtype 1 names the step's own target; other subtypes name the person who takes the quest
      // back.
      return GetLanguageThenFormat(text, {name(step.taskSubType == 1 ? step.keyTarget : task.taskMain->submitNPC)});
    case TaskType::TASKTYPE_CUSTOM: return GetLanguage(text);
    default: return "";
  }
}

void ShowTask(CityPanelTaskCell& cell, int id) {
  auto colour = [&](Color headline, Color particular) {
    SetTextColor(cell.ui.headline, headline);
    SetTextColor(cell.ui.particular, particular);
  };
  // Cells are used again for other quests, so the plain colours are set first and the cases below
  // override them. A finished interactive step matches none of these and keeps yellow and white.
  colour(yellow, white);
  const auto task = TaskBook::Find(id);
  if (!task || !task->taskMain) return;
  if (task->Status() == TaskStatus::WaitsForLevel)
    colour(TaskLineType(task->taskMain->taskLine) == TASK_LINE_MAINLINE ? yellow : blue, red);
  if (task->Status() == TaskStatus::Warns) colour(yellow, red);
  if (task->IsDone() && task->taskTarget && TaskType(task->taskTarget->taskType) != TaskType::TASKTYPE_INTERACTIVE)
    colour(green, green);
  Row<TaskMainCfg> row = FindTask(id);
  if (!row) return;
  SetActive(cell.ui.flying_shoes, row->CanTransmitHrefevent == 1);
  // The cell's node is named after the quest line here. ShowAcceptable sets a fixed name, so a
  // reused cell doesn't keep the number of an earlier quest.
  cell.node->name = std::to_string(row->Line);
  SetText(cell.ui.headline, Headline(id, *row));
  SetText(cell.ui.particular, TargetParse(*task, *row));
}
void ShowAcceptable(CityPanelTaskCell& cell) {
  SetText(cell.ui.headline, GetLanguage("stringui_34") + GetLanguage("event_name_2000"));
  SetLanguageTextFormat(
      cell.ui.particular, "event_task_2000", {int(TaskBook::Prepared(int(TASK_LINE_BRANCHLINE)).size())});
  SetTextColor(cell.ui.headline, blue);
  SetTextColor(cell.ui.particular, green);
  cell.node->name = "task_particular(Clone)";
}
}  // namespace

void CityTracker::SetUp(const Manifest& widgets, const Ref<Node>& root) {
  ui = widgets;
  // Part() searches below root_, so this must be set before the first button is bound.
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
  changes_.Listen(TaskDone::Number, {this, &CityTracker::OnTaskSubmit});
  TaskBook::RegisterCallback({this, &CityTracker::OnTaskChange});
  ring_->Begin();
  team_->Begin();
  // The shared place has to be read before the list is built, because InitTaskTrace takes its row
  // from taskBountyID_.
  ReadSharedPlace();
  InitTaskTrace();
  MarkTab(true);
  if (team_->Count() > 0) DoTaskTrackerTeam();
}

// ---- quests

void CityTracker::InitTaskTrace() {
  taskIDList_.clear();
  auto accepted = [](TaskLineType line) { return TaskBook::Accepted(int(line)); };
  auto prepared = [](TaskLineType line) { return TaskBook::Prepared(int(line)); };
  auto addLast = [&](const std::vector<int>& tasks) {
    // The test is needed because back() on an empty vector is undefined. Only the last quest of
    // such a line gets a row.
    if (!tasks.empty()) taskIDList_.push_back(tasks.back());
  };
  auto addAll = [&](const std::vector<int>& tasks) {
    taskIDList_.insert(taskIDList_.end(), tasks.begin(), tasks.end());
  };
  // The order of these calls is the order on screen. Two side quests to accept, main quest 1001
  // and accepted side quests 2005 and 2006 give {-2000, 1001, 2005, 2006}: the acceptable ones
  // share one row, the accepted ones get a row each.
  if (!prepared(TASK_LINE_BRANCHLINE).empty()) taskIDList_.push_back(m_taskBranchIDCanAccept);
  addLast(accepted(TASK_LINE_TRANSFERLINE));
  addLast(accepted(TASK_LINE_GUILDLINE));
  if (taskBountyID_ > 0) taskIDList_.push_back(taskBountyID_);
  addLast(accepted(TASK_LINE_MAINLINE));
  addLast(prepared(TASK_LINE_MAINLINE));
  addAll(accepted(TASK_LINE_BRANCHLINE));
  addAll(accepted(TASK_LINE_BRANCHLOOPLINE));
  addAll(prepared(TASK_LINE_BRANCHLOOPLINE));
  // The list is complete before the view resumes, since ShowRow reads the ids from it.
  ui.m_taskTrackerLVSV->Resume(int(taskIDList_.size()));
}

static bool IsInSharedPlace(int line) {
  return TaskLineType(line) == TASK_LINE_BOUNTYLINE || TaskLineType(line) == TASK_LINE_SPY;
}
void CityTracker::ReadSharedPlace() {
  // Starts from 0, so the place is empty if no row matches. If several match, the last one wins.
  taskBountyID_ = 0;
  for (const AcceptedTasks& its : AcceptedTasks::Of(MainPlayer()))
    if (IsInSharedPlace(its.line)) taskBountyID_ = its.task;
}

void CityTracker::ShowRow(Ref<LoopViewPoolCell> cell, int index) {
  Ref<CityPanelTaskCell> row = cell.As<CityPanelTaskCell>();
  if (!row) return;
  // Both parts are hidden before the index is checked, so a reused cell doesn't show them for a
  // row without a quest. ShowTask brings the shoes back where the quest allows them.
  for (auto& part : {row->ui.bgxuanzhong, row->ui.flying_shoes}) SetActive(part, false);
  if (index >= int(taskIDList_.size())) return;
  const int task = taskIDList_[size_t(index)];
  if (task == m_taskBranchIDCanAccept) ShowAcceptable(*row);
  else ShowTask(*row, task);
}

void CityTracker::OnTaskChange(const TaskChange& change) {
  using enum TaskEvent;
  // When a quest ends, the records are not read again; the place is cleared by the line named in
  // the change, and the ending of any other line leaves it alone.
  if (change.what != Ended) ReadSharedPlace();
  else if (IsInSharedPlace(change.line)) taskBountyID_ = 0;
  Row<TaskMainCfg> row = change.task > 0 ? FindTask(change.task) : nullptr;
  if (change.what == Changed || change.what == StepChanged || change.what == Reached) {
    auto at = std::ranges::find(taskIDList_, change.task);
    // The position in the list is the row in the view: with {-2000, 1001, 2005}, a change to 2005
    // redraws row 2. A quest that isn't listed is ignored.
    if (at != taskIDList_.end()) ui.m_taskTrackerLVSV->Change(int(at - taskIDList_.begin()));
  } else if (change.what != Accepted) {  // an accepted quest is listed when its first step begins
    InitTaskTrace();
  }
  if (change.what == Accepted && row && row->IsAcceptHrefevent == 1) {
    // What the player does automatically is stopped before the link sends him elsewhere.
    StopWhatHeDoes();
    GoOn(row->AcceptHrefevent);
  }
  if (change.what == Reached && row && row->IsSubmitHrefevent == 1) {
    StopWhatHeDoes();
    GoOn(row->SubmitHrefevent);
  }
  // StepBegun has already rebuilt the list above, so the quest can be listed before its link is
  // followed.
  if (change.what == StepBegun) BeginStep(change.task);
}

int CityTracker::TaskOf(const Ref<Node>& button) {
  const int index = ui.m_taskTrackerLVSV->GetIndex(button);
  if (index < 0 || index >= int(taskIDList_.size())) return 0;
  StopWhatHeDoes();
  const int task = taskIDList_[size_t(index)];
  if (task == m_taskBranchIDCanAccept) OpenPanel(SeeTasks{.page = "Main", .part = "Branch"});
  // The row for side quests has the id -2000 and becomes 0 here. It has opened its panel by now,
  // and callers then see "none".
  return std::max(0, task);
}
void CityTracker::OnTaskTraceTalk(const Ref<Node>& button) {
  const int id = TaskOf(button);
  const auto task = TaskBook::Find(id);
  if (!task) return;
  // A quest that waits for a level has no step to go to, so a panel opens in place of a link.
  if (task->Status() == TaskStatus::WaitsForLevel) OpenPanel(FillTime{.task = id});
  else GoOn(LinkOf(id, false));
}
void CityTracker::OnTaskFlyingShoesTraceTalk(const Ref<Node>& button) {
  const int id = TaskOf(button);
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  // Returns before the message about missing shoes. Otherwise a tap on the side quest row, which
  // gives 0, could show it as well.
  if (id == 0) return;
  if (!bag || bag->CountViewObjectConfigID(Named::FlyingShoes) == 0)
    return GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
  GoOn(LinkOf(id, true));
}

void CityTracker::OnTaskSubmit(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
  const auto done = Heard<TaskDone>(args);
  if (!done) return;
  // Listeners inside the game hear of the finished quest before a panel for new land can open.
  GameEventManager::RaiseEvent(GameEventTypes::TaskFinished, args);
  Row<SceneListCfg> place = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(GameItemUtil::GetMainSceneId());
  // The panel opens only if this quest is the one that the main scene's row names in NextLockTask.
  if (place && done->task == place->NextLockTask) OpenPanel(ShowNewLand{.task = done->task});
  PlayUIEffect(7000005, {node, "effect"});
}

// ---- tabs

void CityTracker::MarkTab(bool tasks) {
  const Ref<TriggerListener> own = WidgetOf<TriggerListener>(Part("task_initial")),
                             team = WidgetOf<TriggerListener>(Part("team_initial"));
  // Both tabs are needed; with one missing, neither changes its look.
  if (!own || !team) return;
  (tasks ? own : team)->DoSelect();
  (tasks ? team : own)->DoDeselect();
}
void CityTracker::ShowTab(bool tasks) {
  isTrackerTaskVisible_ = tasks;
  MarkTab(tasks);
  SetActive(Part("taskView"), tasks);
  ring_->Show(tasks);
  team_->Show(!tasks);
}
void CityTracker::DoTaskTrackerTask() {
  // The first tap on this tab brings the quests into view, and a tap while they are in view opens
  // the full panel.
  if (isTrackerTaskVisible_) OpenPanel(SeeTasks{.page = "Hunter"});
  else ShowTab(true);
}
void CityTracker::DoTaskTrackerTeam() {
  // An invitation takes precedence over the team panel. The flag is tested again below, so a tap
  // from the quest tab also switches to the team, whether or not the invitation panel was opened.
  if (team_->IsInvited()) OpenPanel("TeamInvitePanel");
  else if (!isTrackerTaskVisible_) OpenPanel("TeamsPanel");
  if (isTrackerTaskVisible_) ShowTab(false);
}
void CityTracker::DoTaskTrackerHide() {
  // The tracker can't be folded while the guide panel answers that it has a city guide.
  if (AskPanel<bool>("GuidePanel", "is_have_city_guide")) return;
  for (const char* part : {"hide", "task_initial", "team_initial"}) SetActive(Part(part), false);
  SetActive(Part("show"), true);
  // isTrackerTaskVisible_ is left as it is, so DoTaskTrackerShow can return to the tab that was
  // open before.
  SetActive(Part("taskView"), false);
  ring_->Show(false);
  team_->Show(false);
}
void CityTracker::DoTaskTrackerShow() {
  for (const char* part : {"hide", "task_initial", "team_initial"}) SetActive(Part(part), true);
  SetActive(Part("show"), false);
  ShowTab(isTrackerTaskVisible_);
  if (!isTrackerTaskVisible_ && team_->IsInvited()) OpenPanel("TeamInvitePanel");
}
