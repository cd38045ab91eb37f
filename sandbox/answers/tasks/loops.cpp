#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"

// Tasks of the guild, bounties and spying come one after the other, so many a day; then there is an extra reward.
namespace sandbox {
namespace {
constexpr int Guild = int(TaskLineType::TASK_LINE_GUILDLINE), Bounty = int(TaskLineType::TASK_LINE_BOUNTYLINE), Spy = int(TaskLineType::TASK_LINE_SPY);
constexpr int Rings = 5, Extra = 20, Fee = 10;  // a day; in gold
enum Column { Task, Line, Coins, Ring, AllRings, Status, IsTaken };

// The next one of the line that the player's level allows, or the first again.
int NextOf(const Player& p, int line, int last) {
  int first = 0;
  for (auto& [id, task] : ConfigManager::Get<TaskMainCfgLoader>()->GetData()) {
    if (task.Line != line || p.Int("Level") < task.MinJoinLevel) continue;
    if (id > last) return id;
    if (first == 0) first = id;
  }
  return first;
}

void Begin(Player& p, int line) {
  Records loops = p.Record("TaskLoop");
  const int row = loops.Find(Line, line);
  if (row < 0 || loops.Get(row, Status).GetInt() != QuestStatus::Acceptable) return;
  const int task = loops.Get(row, Task).GetInt();
  loops.Set(row, Status, QuestStatus::Running);
  Quests(p).Accept(task);
}

// The day's activities that invite to them: clients follow these two rows of the record.
void ShowActivity(Player& p, int line) {
  constexpr int BountyActivity = 8001001, BountyRow = 0, SpyActivity = 8001018, SpyRow = 15, Unlocked = 2;
  if (line == Guild) return;
  Records activities = p.Record("ActiveInfo");
  while (activities.Count() <= SpyRow) activities.Add({activities.Count() == BountyRow ? BountyActivity : activities.Count() == SpyRow ? SpyActivity : 0});
  activities.Set(line == Bounty ? BountyRow : SpyRow, Unlocked, 1);
}

void FinishForGold(Player& p, int line) {
  Records loops = p.Record("TaskLoop");
  const int row = loops.Find(Line, line), task = loops.Get(row, Task).GetInt();
  if (row < 0 || !Quests(p).IsAccepted(task) || !Pay(p, {{-1, Fee}})) return;
  Quests(p).SetProgress(task, 1 << 30);
  Quests(p).Finish(task);
}

void TakeExtra(Player& p, int line) {
  Records loops = p.Record("TaskLoop");
  const int row = loops.Find(Line, line);
  if (row < 0 || loops.Get(row, Status).GetInt() != QuestStatus::Done || loops.Get(row, IsTaken).GetInt() == 1) return;
  loops.Set(row, IsTaken, 1);
  Give(p, {{-1, loops.Get(row, Coins).GetInt()}});
}
}  // namespace

bool IsLoop(int line) { return line == Guild || line == Bounty || line == Spy; }

void OfferLoops(Player& p) {
  Records loops = p.Record("TaskLoop");
  for (int line : {Guild, Bounty, Spy})
    if (const int task = NextOf(p, line, 0); task > 0 && loops.Find(Line, line) < 0) {
      loops.Add({task, line, Extra, 1, Rings, QuestStatus::Acceptable, 0});
      ShowActivity(p, line);
    }
}

void GoOnInLoop(Player& p, int line) {
  Records loops = p.Record("TaskLoop");
  const int row = loops.Find(Line, line);
  if (row < 0) return;
  const int ring = loops.Get(row, Ring).GetInt();
  if (ring >= loops.Get(row, AllRings).GetInt()) return loops.Set(row, Status, QuestStatus::Done);
  const int task = NextOf(p, line, loops.Get(row, Task).GetInt());
  loops.Set(row, Ring, ring + 1);
  loops.Set(row, Task, task);
  Quests(p).Accept(task);
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_TASK_GUILD_BEGIN, [](Player& p, Args) { Begin(p, Guild); });
  On(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN, [](Player& p, Args) { Begin(p, Bounty); });
  On(CLIENT_CUSTOMMSG_TASK_SPY_BEGIN, [](Player& p, Args) { Begin(p, Spy); });
  On(CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT, [](Player& p, Args) { FinishForGold(p, Bounty); });
  On(CLIENT_CUSTOMMSG_TASK_SPY_SUBMIT, [](Player& p, Args) { FinishForGold(p, Spy); });
  On(CLIENT_CUSTOMMSG_TASK_BOUNTY_EXTRA, [](Player& p, Args) { TakeExtra(p, Bounty); });
  On(CLIENT_CUSTOMMSG_TASK_SPY_EXTRA, [](Player& p, Args) { TakeExtra(p, Spy); });

  When(Midnight, [](World& world) {
    for (auto& [name, role] : world.accounts.AllRoles()) {
      Records loops = role->Record("TaskLoop");
      for (int row = 0; row < loops.Count(); ++row)
        if (loops.Get(row, Status).GetInt() == QuestStatus::Done) {
          loops.Set(row, Ring, 1);
          loops.Set(row, IsTaken, 0);
          loops.Set(row, Task, NextOf(*role, loops.Get(row, Line).GetInt(), 0));
          loops.Set(row, Status, QuestStatus::Acceptable);
        }
    }
  });
}

}  // namespace sandbox
