#pragma once  // To know a player's quests: PreparedTasks, AcceptedTasks, TaskSteps, CompletedTasks, TaskLoops
// To accept or hand in a quest: AcceptTaskFrom, HandInTask
#include "net/wire/said.h"
#include "records/rows.h"

// Quests that the player can accept now or at a slightly higher level.
struct PreparedTasks : RecordOf<PreparedTasks> {
  int32_t task = 0, line = 0, status = 0;
  RECORD("TaskPrepared", task, line, status);
};

struct AcceptedTasks : RecordOf<AcceptedTasks> {
  int32_t task = 0, line = 0, server = 0;
  int32_t acceptScene = 0, acceptNpc = 0, submitScene = 0, submitNpc = 0;
  int32_t status = 0;
  RECORD("TaskAccepted", task, line, server, acceptScene, acceptNpc, submitScene, submitNpc, status);
};

// The goals of an accepted quest, and the player's progress.
struct TaskSteps : RecordOf<TaskSteps> {
  int32_t task = 0, step = 0, type = 0;  // `type` is a TaskType or a kind of its own
  std::string target, scene;
  int32_t count = 0, required = 0, status = 0;
  RECORD("TaskRecord", task, step, type, target, scene, count, required, status);
};

struct CompletedTasks : RecordOf<CompletedTasks> {
  int32_t task = 0;
  RECORD("TaskCompleted", task);
};

// Quests that come one after the other: guild quests, bounties, spying. One row for each line.
struct TaskLoops : RecordOf<TaskLoops> {
  int32_t task = 0, line = 0, coins = 0, loop = 0, loops = 0, status = 0, extraStatus = 0;
  RECORD("TaskLoop", task, line, coins, loop, loops, status, extraStatus);
};

struct TaskTimes : RecordOf<TaskTimes> {  // how often the player has done a repeatable quest today
  int32_t task = 0, times = 0;
  RECORD("TaskRepeatRecord", task, times);
};

// Records of a person in the scene: the quests that this player can accept there, and hand in there.
struct GivenTasks : RecordOf<GivenTasks> {
  int32_t task = 0;
  RECORD("TaskCanAccept", task);
};
struct AwaitedTasks : RecordOf<AwaitedTasks> {
  int32_t task = 0;
  RECORD("TaskCanSubmit", task);
};

// The chain of rings. The first record has one row for the current ring, the second lists the rings already won.
struct RingProgress : RecordOf<RingProgress> {
  int32_t ring = 0, unused = 0, progress = 0, target = 0, state = 0;
  RECORD("RingCtlRec", ring, unused, progress, target, state);
  float Share() const { return target < 1 ? 0 : float(progress) / float(target); }
};
struct WonRings : RecordOf<WonRings> {
  int32_t ring = 0;
  RECORD("RingRecord", ring);
};

// ---- requests

struct AcceptTaskFrom {
  int32_t task = 0;
  int64_t npc = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, task, npc);
};
struct HandInTask {
  static constexpr int priceOfDouble = 5;  // in gold
  int32_t task = 0;
  Variant npc = int32_t(0);  // Int64: the person to whom it is handed in; Int32 0: the quest ends without one
  std::optional<bool> isDoubled;  // true: pays gold for double experience
  COMMAND(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, task, npc, isDoubled);
};
struct GiveUpTask {
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_GIVE_UP, task);
};
struct TaskStepDone {  // the player has gathered, listened or played something, which only the client can see
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_CONFIRM_COMPLETE, task);
};
struct TaskDone {
  int32_t task = 0;
  MESSAGE(SERVER_CUSTOMMSG_TASK_COMPLETE_SUCCESS, task);
};

// The player chooses how the story continues.
struct StoryWays {
  int32_t task = 0;  // the quest before the choice
  std::vector<int32_t> next;
  MESSAGE(SERVER_CUSTOMMSG_SEND_CHOOSE_TASK_LIST, task, next);
};
struct ChooseStoryWay {
  int32_t task = 0, way = 0;  // `way` is the index of the choice, from 0
  COMMAND(CLIENT_CUSTOMMSG_TASK_ACCEPT_CHOOSE, task, way);
};

// ---- quests in loops: begin, skip the current one for gold, and claim the final reward

constexpr int PriceOfLoopTask = 10;  // the price of skipping a quest, in gold

struct BeginGuildTasks {
  int64_t npc = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_GUILD_BEGIN, npc);
};
struct FinishGuildTask {
  COMMAND(CLIENT_CUSTOMMSG_TASK_GUILD_SUBMIT);
};
struct TakeGuildPurse {
  COMMAND(CLIENT_CUSTOMMSG_TASK_GUILD_EXTRA);
};
struct GuildTasksGoOn {
  MESSAGE(SERVER_CUSTOMMSG_AUTO_GUILD_TASK);
};  // does them automatically, for VIPs
struct BeginBounties {
  Variant npc = int32_t(0);  // Int64: the person who offers them; Int32 0: the list of the day
  COMMAND(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN, npc);
};
struct FinishBounty {
  COMMAND(CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT);
};
struct TakeBountyPurse {
  COMMAND(CLIENT_CUSTOMMSG_TASK_BOUNTY_EXTRA);
};
struct BeginErrands {  // begins spying
  int64_t npc = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_SPY_BEGIN, npc);
};
struct FinishErrand {
  COMMAND(CLIENT_CUSTOMMSG_TASK_SPY_SUBMIT);
};
struct TakeErrandPurse {
  COMMAND(CLIENT_CUSTOMMSG_TASK_SPY_EXTRA);
};

// ---- cart escorts

struct LookForCart {  // looks for a better cart
  bool isSure = false;  // true: pays gold to be sure of one
  COMMAND(CLIENT_CUSTOMMSG_ESCORT_RANDOM, isSure);
};
struct CartNeedsHelp {
  int32_t scene = 0;
  int64_t owner = 0;
  std::string name;
  std::string texts;  // keys: the message, and its link to the cart
  MESSAGE(SERVER_CUSTOMMSG_ESCORT_SYSINFO, scene, owner, name, texts);
};
struct HelpCart {
  int32_t scene = 0;
  int64_t owner = 0;
  COMMAND(CLIENT_CUSTOMMSG_ESCORT_LINE, scene, owner);
};
