/*
 * Fills one row of the tracker from a quest id. ShowTaskRow resets the cell and gives it default
 * colours, then writes either a fixed invitation or the quest's own data. For a quest it joins the
 * live state from TaskBook with the quest's table row, and the helpers turn the two into colours,
 * a headline and a step text. A lookup that fails ends the work early and leaves the row as far as
 * it was filled.
 */
#include "hud/tracker/task_row.h"

#include "core/ask.h"
#include "hud/tracker/tracked_tasks.h"
#include "services/change_strong.h"
#include "services/tasks/task_texts.h"
#include "tables/task_loops.h"
#include "tables/task_steps.h"
#include "ui/panels/panel_manager.h"

namespace {
constexpr Color orange{247 / 255.0f, 225 / 255.0f, 126 / 255.0f, 1}, green{62 / 255.0f, 1, 115 / 255.0f, 1};
constexpr int powerGoal = 19;
constexpr Color cyan{0, 1, 1, 1}, white{1, 1, 1, 1}, red{1, 0, 0, 1};

std::string Words(std::string_view key) { return GameItemUtil::GetLanguage(key); }

struct Colors {
  Color headline = orange, particular = white;
};
// The order of the checks decides. An escort quest keeps the default colours in any status, and
// the two red warnings come before the test for finished steps.
Colors ColorsOf(int id, const TaskProInfo& task) {
  const TaskLineType line = TaskLineType(task.taskMain->taskLine);
  if (line == TaskLineType::TASK_LINE_ESCORT) return {};
  if (task.Status() == TaskStatus::WaitsForLevel)
    return {line == TaskLineType::TASK_LINE_MAINLINE ? orange : cyan, red};
  if (task.Status() == TaskStatus::Warns) return {orange, red};
  if (!task.IsDone() || !task.taskTarget) return {};
  const TaskRecordInfo& step = *task.taskTarget;
  const bool isTalk = TaskType(step.taskType) == TaskType::TASKTYPE_INTERACTIVE;
  // A finished talk step turns green only for sub types 3 to 5: with 2 it keeps the default
  // colours, with 4 it goes on to the checks below.
  if (isTalk && (step.taskSubType < 3 || step.taskSubType > 5)) return {};
  // This quest stays white up to level 369 even when its step is done, and turns green from 370.
  if (id == 6304 && MainPlayer()->Get(prop::Level) < 370) return {white, white};
  return {green, green};
}

// The quest's line, required level and name, and how many of that line are done today.
std::string Headline(int id, const TaskMainCfg& row) {
  using enum TaskLineType;
  const TaskLineType line = TaskLineType(row.Line);
  // An empty prefix means that the line has no label. The level is then left out too, but the name
  // still follows.
  auto prefix = [&] {
    switch (line) {
      case TASK_LINE_MAINLINE: return "stringui_33";
      case TASK_LINE_BRANCHLINE:
      case TASK_LINE_BRANCHLOOPLINE:
      case TASK_LINE_DAYTASK: return "stringui_34";
      case TASK_LINE_GUILDLINE: return "stringui_52";
      case TASK_LINE_BOUNTYLINE: return "stringui_35";
      case TASK_LINE_TRANSFERLINE: return "stringui_70";
      case TASK_LINE_SPY: return "stringui_88";
      default: return "";
    }
  }();
  const bool isLoop = ComesInLoops(row.Line);
  // Quests that come in loops show a counter at the end instead of a level at the front.
  const bool hasLevel = *prefix && !isLoop && id != 7001;
  std::string headline = *prefix ? Words(prefix) : "";
  if (hasLevel) headline += GameItemUtil::GetLanguageThenFormat("stringui_92", {TaskTexts::Level(row)});
  headline += TaskTexts::Name(id);
  if (!isLoop) return headline;
  // Without loop data the counter shows the default values of TaskLoopInfo. With loop 3 of 10 the
  // headline ends in "(3/10)".
  const TaskLoopInfo loop = TaskBook::Loop(row.Line).value_or(TaskLoopInfo());
  return headline + Format("({0}/{1})", {loop.loop, loop.loops});
}

// A quest that isn't accepted yet shows the level it needs or the step to come. In any other
// status the text comes from the live quest.
std::string StepText(const TaskProInfo& task, const TaskMainCfg& row) {
  if (task.Status() == TaskStatus::WaitsForLevel)
    return GameItemUtil::GetLanguageThenFormat("stringui_77", {TaskTexts::Level(row)});
  if (task.Status() == TaskStatus::Acceptable) return TaskTexts::ComingStep(row.ID, false);
  return TaskTexts::Step(task);
}
}  // namespace

// The panel must exist as well as report that its lower part isn't visible, and there must be at
// least one way to become stronger.
bool IsShowPower() {
  const bool isShown = AskPanel<bool>("CityFunctionIconUIPanel", "IsDownInfoVisible");
  return GetPanel("CityFunctionIconUIPanel") && !isShown && !ChangeStrongManager::CheckChangeStrong().empty();
}

void ShowTaskRow(CityPanelTaskCell& cell, int id) {
  constexpr int bountyText = 7002, spyText = 7003;
  cell.Reset();
  // Stored before the lookups, so the cell knows its id even if nothing more can be filled in.
  cell.task_id = id;
  for (auto& part : {cell.ui.bgxuanzhong, cell.ui.flying_shoes, cell.ui.xuanzhong}) SetActive(part, false);
  auto colour = [&](const Colors& colors) {
    SetTextColor(cell.ui.headline, colors.headline);
    SetTextColor(cell.ui.particular, colors.particular);
  };
  // The invitations and the early returns below rely on these defaults, since they set no colours
  // of their own.
  colour({});
  // These ids are negative and aren't quests, so they must be handled before TaskBook is asked.
  // Bounty takes its texts from "event_name_7002" and "event_task_7002".
  if (id == TrackedTasks::Bounty || id == TrackedTasks::Spy) {
    const std::string key = std::to_string(id == TrackedTasks::Bounty ? bountyText : spyText);
    SetText(cell.ui.headline, Words("event_name_" + key));
    SetText(cell.ui.particular, Words("event_task_" + key));
    return;
  }
  const auto task = TaskBook::Find(id);
  // ColorsOf reads taskMain without a check, so this test has to come first.
  if (!task || !task->taskMain) return;
  colour(ColorsOf(id, *task));
  Row<TaskMainCfg> row = FindTask(id);
  if (!row) return;
  SetActive(cell.ui.flying_shoes, row->CanTransmitHrefevent == 1);
  cell.node->name = std::to_string(row->Line);
  SetText(cell.ui.headline, Headline(id, *row));
  SetText(cell.ui.particular, StepText(*task, *row));
  const TaskLineType line = TaskLineType(row->Line);
  if (line == TaskLineType::TASK_LINE_ESCORT) cell.ShowEscort();
  const bool isBranch = line == TaskLineType::TASK_LINE_BRANCHLINE || line == TaskLineType::TASK_LINE_BRANCHLOOPLINE;
  // taskTarget can be null, so it is tested before its fields are read. IsShowPower comes last and
  // is asked only for branch quests whose custom step has sub type 19.
  const bool wantsPower = isBranch && task->taskTarget &&
      TaskType(task->taskTarget->taskType) == TaskType::TASKTYPE_CUSTOM && task->taskTarget->taskSubType == powerGoal;
  SetActive(cell.ui.powerShow, wantsPower && IsShowPower());
}
