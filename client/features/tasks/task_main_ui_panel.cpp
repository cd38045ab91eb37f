/*
 * Draws a list of main and side quests beside the details of the selected one. Each change of
 * group or selection is stored in curSelectTaskType_ or curSelectTaskID_ and followed by
 * ShowTaskList, which returns the pooled cells, builds the groups anew from TaskBook and
 * AcceptedTasks, and then fills the details through SetRightTaskInfo. Rows are never patched in
 * place, so a new action needs to set these two fields and call ShowTaskList. The trace buttons
 * close the panel and pass the selected ID to FollowTask.
 */
#include "features/tasks/follow_task.h"
#include "records/tasks.h"
#include "services/tasks/task_flow.h"
#include "services/tasks/task_prizes.h"
#include "services/tasks/task_texts.h"
#include "tables/task_steps.h"
#include "ui/panel.h"

struct TaskTypeCellManifest {
  WIDGET(Text, type);
  WIDGET(Rect, open);
  WIDGET(Rect, close);
};
class TaskTypeCell : public LoopViewPoolCell {
 public:
  TaskTypeCellManifest ui;
  void Init() override { ReadManifest(ui); }
  void Show(const std::string& name, bool isOpen) {
    SetText(ui.type, name);
    // Exactly one of the two marks is visible: close while the group is unfolded, open while it is
    // folded.
    SetActive(ui.close, isOpen);
    SetActive(ui.open, !isOpen);
  }
};
REGISTER(TaskTypeCell);

struct TaskInfoCellManifest {
  WIDGET(Rect, select);
  WIDGET(Text, level);
  WIDGET(Text, name);
  WIDGET(Text, state);
};
class TaskInfoCell : public LoopViewPoolCell {
 public:
  TaskInfoCellManifest ui;
  // ShowTaskList compares this with the selected ID to mark the row. SetTaskInfo writes it
  // together with the node's name, and both must stay the same quest.
  int taskID = 0;
  void Init() override { ReadManifest(ui); }
};
REGISTER(TaskInfoCell);

struct TaskMainUIPanelManifest {
  WIDGET(Rect, TaskName);  // these three contain a text each
  WIDGET(Rect, TaskDescribe);
  WIDGET(Rect, TaskTarget);
  WIDGET(TriggerListener, TaskGoBtn);
  WIDGET(TriggerListener, TaskAcceptBtn);
  WIDGET(TriggerListener, TaskSubmitBtn);
  WIDGET(LoopHorizontalScrollView, TaskAward, TaskMainPrizeItemCell);
  WIDGET(Rect, TaskSelectContent);
  WIDGET(LoopViewPool, TaskTypePool);
  WIDGET(LoopViewPool, TaskInfoPool);
};

// The quest log: the main quest and side quests in groups, and details of the selected quest. One group is open at a
// time. Opened with "Main" or "Branch", the group to open first. Its buttons lead the player to the quest.
class TaskMainUIPanel : public UIBase {
  HANDLER(DoTaskTraceButton);
  HANDLER(DoTaskAcceptTraceButton);
  HANDLER(DoTaskSubmitTraceButton);
  HANDLER(DoSelectTaskInfo);
  HANDLER(SwitchTaskList);

  // branchLine and branchLoopLine share one group, so curSelectTaskType_ only ever holds mainLine
  // or branchLine.
  static constexpr int mainLine = 1, branchLine = 2, branchLoopLine = 3;
  TaskMainUIPanelManifest ui;
  Ref<TaskPrizeList> prizes_ = New<TaskPrizeList>();
  // Cells on loan from TaskTypePool and TaskInfoPool. PutBack relies on this split to return each
  // cell to the pool it came from.
  std::vector<Ref<LoopViewPoolCell>> headers_, rows_;
  // An ID of 0 means that no quest is selected.
  int curSelectTaskID_ = 0, curSelectTaskType_ = mainLine;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const std::string given = std::get<0>(Given<std::string>()), wanted = given.empty() ? "Main" : given;
    const std::vector<int> branches = Branches();
    const int main = MainTask();
    // The side quests open first if asked for, or if there is no main quest, but only if there are
    // any. With "Main" given, no main quest and side quests {205, 206}, the second group opens and
    // 205 is selected.
    const bool opensBranch = !branches.empty() && (wanted == "Branch" || main == 0);
    curSelectTaskType_ = opensBranch ? branchLine : mainLine;
    // Any other word than the two known ones leaves nothing selected.
    curSelectTaskID_ = wanted != "Main" && wanted != "Branch" ? 0 : opensBranch ? branches.front() : main;
    ShowTaskList();
  }
  void Register() override { TaskBook::RegisterCallback({this, &TaskMainUIPanel::OnTaskChange}); }
  void UnRegister() override { TaskBook::UnregisterCallback({this, &TaskMainUIPanel::OnTaskChange}); }
  void OnClose() override { PutBack(); }
  void OnTaskChange(const TaskChange&) {
    // A change that arrives while the node is inactive touches neither the selection nor the list.
    if (!node->IsActive()) return;
    const int main = MainTask();  // selects the next main quest when one has ended
    // This looks at the open group, not at the line of the selected quest. A cleared selection
    // stays cleared, and so does a side quest while its group is open.
    if (curSelectTaskID_ > 0 && curSelectTaskType_ == mainLine && main > 0) curSelectTaskID_ = main;
    ShowTaskList();
  }

  // ---- the list of quests

  static std::vector<int> Known(std::vector<int> tasks) {  // leaves out quests that the table doesn't have
    std::erase_if(tasks, [](int task) { return !FindTask(task); });
    return tasks;
  }
  // Accepted quests go before prepared ones, and the last of a list wins: accepted {101, 102} and
  // prepared {103} give 102. The result is 0 if both are empty.
  static int MainTask() {
    const std::vector<int> accepted = Known(TaskBook::Accepted(mainLine)),
                           prepared = Known(TaskBook::Prepared(mainLine));
    return !accepted.empty() ? accepted.back() : !prepared.empty() ? prepared.back() : 0;
  }
  // Keeps the order of the records and takes each quest once, even if several records name it.
  // OnStart and SwitchTaskList select the first of them.
  static std::vector<int> Branches() {
    std::vector<int> tasks;
    for (const AcceptedTasks& its : AcceptedTasks::Of(MainPlayer()))
      if ((its.line == branchLine || its.line == branchLoopLine) && !std::ranges::count(tasks, its.task))
        tasks.push_back(its.task);
    return Known(std::move(tasks));
  }

  // The lists are emptied before the cells go back, so calling this again, as ShowTaskList and
  // OnClose do, can't return a cell twice.
  void PutBack() {
    for (auto& header : std::exchange(headers_, {})) ui.TaskTypePool->PutItem(header->node);
    for (auto& row : std::exchange(rows_, {})) ui.TaskInfoPool->PutItem(row->node);
  }
  template <class Cell>
  Ref<Cell> AddRow(const Ref<LoopViewPool>& pool, std::vector<Ref<LoopViewPoolCell>>& list) {
    Ref<Cell> cell = pool->FetchItem<Cell>();
    cell->node->SetParent(ui.TaskSelectContent->node);
    // A reused cell may still have an old place among its siblings. Moving it to the end makes the
    // order of the AddRow calls the order on the screen.
    cell->node->SetAsLast();
    cell->node->SetActive(true);
    list.push_back(cell);
    return cell;
  }
  void ShowTaskList() {
    // Has to come before AddGroup, or the new rows would be added below the old ones.
    PutBack();
    const int main = MainTask();
    const std::vector<int> branches = Branches();
    AddGroup("主线任务", mainLine, main ? std::vector{main} : std::vector<int>());
    AddGroup("支线任务", branchLine, branches);
    // Only the open group has rows. A selected quest of the folded group therefore has no mark,
    // though its details are still shown.
    for (auto& row : rows_)
      SetActive(row.As<TaskInfoCell>()->ui.select, row.As<TaskInfoCell>()->taskID == curSelectTaskID_);
    SetRightTaskInfo(curSelectTaskID_);
  }
  void AddGroup(const std::string& name, int line, const std::vector<int>& tasks) {
    // An empty group gets no header either.
    if (tasks.empty()) return;
    Ref<TaskTypeCell> header = AddRow<TaskTypeCell>(ui.TaskTypePool, headers_);
    // The name itself is the key of the translation, and is shown as it is if there is none.
    const std::string translated = GetLanguageText(name);
    header->Show(translated.empty() ? name : translated, line == curSelectTaskType_);
    if (line == curSelectTaskType_)
      for (int task : tasks) SetTaskInfo(*AddRow<TaskInfoCell>(ui.TaskInfoPool, rows_), task);
  }
  std::string NameOf(int task) const { return GetLanguageText("event_name_" + std::to_string(task)); }
  void SetTaskInfo(TaskInfoCell& cell, int id) {
    constexpr const char *green = "#1D8E00FF", *red = "#FF0000FF";
    const auto task = TaskBook::Find(id);
    Row<TaskMainCfg> row = FindTask(id);
    cell.taskID = id;
    cell.node->name = std::to_string(id);
    SetText(cell.ui.name, NameOf(id));
    SetText(cell.ui.level, row ? GameItemUtil::GetLanguageThenFormat("stringui_41", {TaskTexts::Level(*row)}) : "");
    auto state = [&](const std::string& text, const char* color) {
      SetText(cell.ui.state, "<color=" + std::string(color) + ">" + text + "</color>");
    };
    // A quest that TaskBook doesn't know counts as Warns and ends in the default case.
    switch (task ? task->Status() : TaskStatus::Warns) {
      case TaskStatus::Running: return state(GetLanguageText("stringui_39"), red);
      case TaskStatus::Done: return state(GetLanguageText("stringui_40"), green);
      case TaskStatus::WaitsForLevel:
        return state(row ? GameItemUtil::GetLanguageThenFormat("stringui_77", {TaskTexts::Level(*row)}) : "", green);
      case TaskStatus::Acceptable: return state(GetLanguageText("stringui_42"), green);
      // The text must be cleared, as a reused cell could still show the state of another quest.
      default: return SetText(cell.ui.state, "");
    }
  }
  void DoSelectTaskInfo(int, Ref<Node> row) {
    curSelectTaskID_ = KeyOf(row);
    ShowTaskList();
  }
  // Flips between the two groups without asking which header was used. If the newly opened group
  // is empty, the selection stays: with main quest 101 and no side quests, the main group folds
  // and the details still show 101.
  void SwitchTaskList() {
    curSelectTaskType_ = curSelectTaskType_ == mainLine ? branchLine : mainLine;
    const std::vector<int> branches = Branches();
    const int first = curSelectTaskType_ == mainLine ? MainTask() : branches.empty() ? 0 : branches.front();
    if (first > 0) curSelectTaskID_ = first;
    ShowTaskList();
  }

  // ---- the selected quest

  void SetRightTaskInfo(int id) {
    const auto task = TaskBook::Find(id);
    const int status = task ? task->Status() : TaskStatus::Warns;
    SetText({ui.TaskName->node}, task ? NameOf(id) : "");
    SetText({ui.TaskDescribe->node}, task && task->taskTarget ? TaskTexts::Talk(id) : "");
    const bool isAccepted = status == TaskStatus::Running || status == TaskStatus::Done;
    SetText({ui.TaskTarget->node},
        !task            ? ""
            : isAccepted ? TaskTexts::Step(*task, "#009100FF")
                         : TaskTexts::ComingStep(id, false, "#009100FF"));
    // At most one of the three buttons is visible. A quest that waits for a level, or is unknown,
    // has none.
    SetActive(ui.TaskGoBtn, status == TaskStatus::Running);
    SetActive(ui.TaskAcceptBtn, status == TaskStatus::Acceptable);
    SetActive(ui.TaskSubmitBtn, status == TaskStatus::Done);
    prizes_->Show(ui.TaskAward, id);
  }

  void Trace() {
    // With nothing selected, the panels stay open.
    if (curSelectTaskID_ <= 0) return;
    ClosePanel("TaskMainUIPanel");
    // The log can be a page of this window, which has to go as well.
    ClosePanel("TaskSelectPanel");
    FollowTask(curSelectTaskID_);
  }
  void DoTaskTraceButton() {
    // Only the button of a running quest does this before tracing, so the three handlers are not
    // interchangeable.
    TaskFlow::ForgetFinish();
    Trace();
  }
  void DoTaskAcceptTraceButton() { Trace(); }
  void DoTaskSubmitTraceButton() { Trace(); }
};
REGISTER(TaskMainUIPanel);
