/*
 * Lets the player choose between main quests that follow the same one. WaysFrom finds them in the
 * table, and IsDue keeps them from being offered like ordinary ones. Ask sends them and keeps them
 * in StoryChoice until the answer comes, which is a position in that list.
 */
#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"

// Choices in the main story.
namespace sandbox {
namespace {
struct StoryChoice {  // the choice that waits for the player's answer
  FIELD(int, task);
  FIELD(std::vector<int>, options);
};

bool IsOfStory(const TaskMainCfg& task) { return TaskLineType(task.Line) == TaskLineType::TASK_LINE_MAINLINE; }

void Ask(Player& p, int task, std::vector<int> options) {
  // Has to be sent first, because the next line moves the options away.
  p.Send(StoryWays{.task = task, .next = options});
  p.State<StoryChoice>() = {task, std::move(options)};
}
}  // namespace

std::vector<int> WaysFrom(int id) {
  Row<TaskMainCfg> from = FindTask(id);
  std::vector<int> ways;
  if (from && IsOfStory(*from) && from->NectTask == 0)
    for (auto& [next, task] : ConfigManager::Get<TaskMainCfgLoader>()->GetData())
      if (task.PreTask == id && IsOfStory(task)) ways.push_back(next);
  // A single follower is no choice, so the list is then empty and IsDue lets that quest be offered
  // as usual.
  return ways.size() > 1 ? ways : std::vector<int>();
}

// PreTask decides if it is set. Otherwise one completed quest that names this one as next is
// enough, which is how separate ways meet again. A quest that no other names is due from the
// start.
bool IsDue(Player& p, const TaskMainCfg& task) {
  auto isCompleted = [&](int id) { return CompletedTasks::Has(p, id); };
  if (task.PreTask > 0) return isCompleted(task.PreTask) && WaysFrom(task.PreTask).empty();
  bool isFirst = true;
  for (auto& [id, before] : ConfigManager::Get<TaskMainCfgLoader>()->GetData())
    if (before.NectTask == task.ID) {
      if (isCompleted(id)) return true;
      isFirst = false;
    }
  return isFirst;
}

void AskForWay(Player& p, int task) { Ask(p, task, WaysFrom(task)); }

ANSWERS {
  On<ChooseStoryWay>([](Player& p, const ChooseStoryWay& wish) {
    StoryChoice& choice = p.State<StoryChoice>();
    if (wish.task != choice.task || wish.way < 0 || size_t(wish.way) >= choice.options.size()) return;
    const int next = choice.options[size_t(wish.way)];
    // The huge count is cut down to what is required, so Finish finds the goal reached. Setting
    // the stored task to 0 keeps a repeated answer from matching.
    Quests(p).SetProgress(std::exchange(choice.task, 0), 1 << 30);
    Quests(p).Finish(wish.task);
    Quests(p).Accept(next);
  });

  Word("choose ID OPTION OPTION...: lets the player choose how the story goes on", [](Player& p, Args a) {
    std::vector<int> options;
    for (int i = 1; i < a.Count(); ++i) options.push_back(a.Int(i));
    Quests(p).Accept(a.Int(0));
    Ask(p, a.Int(0), std::move(options));
  });
}

}  // namespace sandbox
