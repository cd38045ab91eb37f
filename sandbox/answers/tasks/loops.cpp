#include "sandbox/answers/answers.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/answers/vip/vip.h"

// Quests of the guild, bounties and spying: one follows the other, up to a daily limit. Then there is an extra reward.
namespace sandbox {
namespace {
constexpr int Guild = int(TaskLineType::TASK_LINE_GUILDLINE), Bounty = int(TaskLineType::TASK_LINE_BOUNTYLINE),
              Spy = int(TaskLineType::TASK_LINE_SPY);
constexpr int Rings = 5, Extra = 20;  // Rings: quests a day; Extra: the extra reward in gold

// Returns the quests of the line that level and story allow. The easiest ones are left out if there are enough others.
std::vector<int> QuestsFor(Player& p, int line) {
  constexpr size_t enough = 8;
  std::vector<int> levels, quests;
  const auto& tasks = ConfigManager::Get<TaskMainCfgLoader>()->GetData();
  const auto isAllowed = [&](const TaskMainCfg& task) {  // the story has reached the place that it leads to
    return task.Line == line && p.Get(prop::Level) >= task.MinJoinLevel &&
        (task.PreTask < 1 || CompletedTasks::Has(p, task.PreTask));
  };
  for (auto& [id, task] : tasks)
    if (isAllowed(task)) levels.push_back(task.MinJoinLevel);
  std::ranges::sort(levels, std::greater());
  const int least = levels.size() > enough ? levels[enough - 1] : 0;
  for (auto& [id, task] : tasks)
    if (isAllowed(task) && task.MinJoinLevel >= least) quests.push_back(id);
  std::ranges::sort(quests);
  return quests;
}
// Returns the one after `last`, or the first one again. 0 if there is none.
int NextOf(Player& p, int line, int last) {
  const std::vector<int> quests = QuestsFor(p, line);
  const auto next = std::ranges::upper_bound(quests, last);
  return next != quests.end() ? *next : quests.empty() ? 0 : quests.front();
}

int RowOf(Player& p, int line) { return TaskLoops::Of(p).IndexOf(&TaskLoops::line, line); }

// Clients wait for a tap before each guild quest, unless this message says that they go on automatically.
void TellAuto(Player& p) {
  if (AllowedByVip(p, ActionType::VIP_TYPE_TASK_GUILD_AUTO) > 0) p.Send(GuildTasksGoOn{});
}

void Begin(Player& p, int line) {
  auto loops = TaskLoops::Of(p);
  const int row = RowOf(p, line);
  if (row < 0 || loops[row].status != QuestStatus::Acceptable) return;
  if (line == Guild && p.Get(prop::GuildGuid) == 0) return p.Notice("text_sell_guild");
  TaskLoops its = loops[row];
  // it was offered at a lower level
  if (std::ranges::count(QuestsFor(p, line), its.task) == 0) its.task = NextOf(p, line, its.task);
  its.status = QuestStatus::Running;
  loops.Set(row, its);
  Quests(p).Accept(its.task);
}

void FinishForGold(Player& p, int line) {
  const int row = RowOf(p, line), task = row < 0 ? 0 : TaskLoops::Of(p)[row].task;
  if (task == 0 || !Quests(p).IsAccepted(task)) return;
  if (Quests(p).IsDone(task)) return p.Notice("question_task_over");
  if (!Pay(p, {{Gold, PriceOfLoopTask}})) return;
  Quests(p).End(task);
}

void TakeExtra(Player& p, int line) {
  auto loops = TaskLoops::Of(p);
  const int row = RowOf(p, line);
  if (!HasPurse(p, line)) return;
  loops.Set(row, &TaskLoops::extraStatus, 1);
  Give(p, {{Gold, loops[row].coins}});
  ShowGuildNews(p);
}
}  // namespace

bool HasPurse(Player& p, int line) {
  const auto loop = TaskLoops::Find(p, &TaskLoops::line, line);
  return loop && loop->status == QuestStatus::Done && loop->extraStatus != 1;
}

// Offers quests again that were given up, and others for those that an update has removed.
static void OfferAgain(Player& p) {
  auto loops = TaskLoops::Of(p);
  for (int row = 0; row < loops.Count(); ++row) {
    const TaskLoops its = loops[row];
    if (!FindTask(its.task)) loops.Set(row, &TaskLoops::task, NextOf(p, its.line, its.task));
    if (its.status == QuestStatus::Running && !Quests(p).IsAccepted(loops[row].task))
      loops.Set(row, &TaskLoops::status, QuestStatus::Acceptable);
  }
}

bool IsLoop(int line) { return line == Guild || line == Bounty || line == Spy; }

void OfferLoops(Player& p) {
  OfferAgain(p);
  for (int line : {Guild, Bounty, Spy})
    if (const int task = NextOf(p, line, 0);
        task > 0 && RowOf(p, line) < 0 && (line != Guild || p.Get(prop::GuildGuid) > 0))
      TaskLoops::Of(p).Put(
          {.task = task, .line = line, .coins = Extra, .loop = 1, .loops = Rings, .status = QuestStatus::Acceptable});
}

bool EndLoop(Player& p, int line) {
  auto loops = TaskLoops::Of(p);
  const int row = RowOf(p, line);
  if (row < 0 || loops[row].loop < loops[row].loops) return false;
  loops.Set(row, &TaskLoops::status, QuestStatus::Done);
  ShowGuildNews(p);
  p.Notice(line == Guild ? "purse_guild" : line == Bounty ? "purse_bounties" : "purse_spying");
  return true;
}

void GoOnInLoop(Player& p, int line) {
  auto loops = TaskLoops::Of(p);
  const int row = RowOf(p, line);
  TaskLoops its = loops[row];
  if (row < 0) return;
  // players who have left their guild can still hand in a quest; the next one waits for another guild
  const bool goesOn = line != Guild || p.Get(prop::GuildGuid) > 0;
  its.task = NextOf(p, line, its.task);
  ++its.loop;
  its.status = goesOn ? QuestStatus::Running : QuestStatus::Acceptable;
  loops.Set(row, its);
  if (goesOn) Quests(p).Accept(its.task);
}

ANSWERS {
  When(SceneEntered, TellAuto);
  When(VipChanged, TellAuto);
  On<BeginGuildTasks>([](Player& p) { Begin(p, Guild); });
  On<BeginBounties>([](Player& p) { Begin(p, Bounty); });
  On<BeginErrands>([](Player& p) { Begin(p, Spy); });
  On<FinishGuildTask>([](Player& p) { FinishForGold(p, Guild); });
  On<TakeGuildPurse>([](Player& p) { TakeExtra(p, Guild); });
  On<FinishBounty>([](Player& p) { FinishForGold(p, Bounty); });
  On<FinishErrand>([](Player& p) { FinishForGold(p, Spy); });
  On<TakeBountyPurse>([](Player& p) { TakeExtra(p, Bounty); });
  On<TakeErrandPurse>([](Player& p) { TakeExtra(p, Spy); });

  When(NewDay, [](Player& p) {
    auto loops = TaskLoops::Of(p);
    for (int row = 0; row < loops.Count(); ++row) {
      TaskLoops its = loops[row];
      SendEarned(p,
          its.line == Guild        ? "event_name_guild"
              : its.line == Bounty ? "event_name_bounty"
                                   : "event_name_spy",
          [&] { TakeExtra(p, its.line); });
      if (its.status == QuestStatus::Done) {
        its.task = NextOf(p, its.line, its.task);  // other ones than yesterday
        its.status = QuestStatus::Acceptable;
      }
      // a quest that runs since yesterday counts as today's first
      its.loop = 1;
      its.extraStatus = 0;
      loops.Set(row, its);
    }
  });
}

}  // namespace sandbox
