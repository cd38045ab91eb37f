/*
 * Builds the ordered list of ids that the tracker shows. Rebuild empties it and adds quests line
 * by line from TaskBook, so the order of its calls is the order of the rows. Invitations to bounty
 * and spy quests are mixed in as negative ids, depending on the player's open activities. MoveUp
 * then changes the order in place, and the next Rebuild discards that change.
 */
#include "hud/tracker/tracked_tasks.h"

#include <algorithm>

#include "records/daily.h"
#include "tables/daily_activities.h"

int TrackedTasks::AcceptedOf(TaskLineType line) {
  const std::vector<int> tasks = TaskBook::Accepted(int(line));
  return tasks.empty() ? 0 : tasks.back();
}
int TrackedTasks::IndexOf(int task) const {
  auto found = std::ranges::find(taskIDList_, task);
  return found == taskIDList_.end() ? -1 : int(found - taskIDList_.begin());
}

std::map<int, std::string> TrackedTasks::OpenActivities() {
  std::map<int, std::string> open;
  for (const DailyActivities& its : DailyActivities::Of(MainPlayer())) {
    if (its.unlocked <= 0) continue;
    // An activity without a table row is logged and left out, so Rebuild can't make an invitation
    // from it.
    if (auto activity = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(its.activity))
      open[its.activity] = activity->btnArgs;
    else LogWarning(Format("the ActiveMain ID:{0} not found", {its.activity}));
  }
  return open;
}

static std::vector<int> Offered(TaskLineType line) {  // leaves out quests that the table doesn't have
  std::vector<int> tasks = TaskBook::Prepared(int(line));
  std::erase_if(tasks, [](int task) { return !FindTask(task); });
  return tasks;
}

void TrackedTasks::Rebuild() {
  using enum TaskLineType;
  taskIDList_.clear();
  auto add = [&](int task) {
    // 0 means that no quest was found. An id added twice keeps its first, higher place, while the
    // negative entries pass like quests.
    if (task != 0 && IndexOf(task) < 0) taskIDList_.push_back(task);
  };
  auto addAll = [&](const std::vector<int>& tasks) {
    for (int task : tasks) add(task);
  };
  auto last = [](const std::vector<int>& tasks) { return tasks.empty() ? 0 : tasks.back(); };

  const auto activities = OpenActivities();
  auto invite = [&](TaskLineType line, int activity, int entry) {
    constexpr int allDone = 1;
    const auto loop = TaskBook::Loop(int(line));
    // Invites only if no quest of the line is accepted, the activity is open and the loops aren't
    // all done. Missing loop data counts as not done.
    if (AcceptedOf(line) == 0 && activities.contains(activity) && !(loop && loop->loopStatus == allDone)) add(entry);
  };

  for (TaskLineType line :
      {TASK_LINE_TRANSFERLINE, TASK_LINE_GUILDLINE, TASK_LINE_BOUNTYLINE, TASK_LINE_SPY, TASK_LINE_MAINLINE})
    add(AcceptedOf(line));
  invite(TASK_LINE_BOUNTYLINE, 8001001, Bounty);
  invite(TASK_LINE_SPY, 8001018, Spy);
  add(last(Offered(TASK_LINE_MAINLINE)));
  const int escort = AcceptedOf(TASK_LINE_ESCORT);
  // An accepted escort takes the place of an offered one, so at most one is added here.
  add(escort ? escort : last(Offered(TASK_LINE_ESCORT)));
  addAll(TaskBook::Accepted(int(TASK_LINE_BRANCHLINE)));
  addAll(TaskBook::Accepted(int(TASK_LINE_BRANCHLOOPLINE)));
  addAll(Offered(TASK_LINE_BRANCHLOOPLINE));
  addAll(Offered(TASK_LINE_DAYTASK));
  addAll(TaskBook::Accepted(int(TASK_LINE_DAYTASK)));
}

void TrackedTasks::MoveUp(int task, int selected) {
  const int at = IndexOf(task);
  // Covers both an unlisted task (-1) and one already at the top (0).
  if (at <= 0) return;
  taskIDList_.erase(taskIDList_.begin() + at);
  // Since `at` was at least 1, an element is left to compare with after the erase. From [5, 7, 9],
  // moving 9 up gives [5, 9, 7] if 5 is selected, and [9, 5, 7] if not.
  taskIDList_.insert(taskIDList_.begin() + (taskIDList_[0] == selected ? 1 : 0), task);
}
