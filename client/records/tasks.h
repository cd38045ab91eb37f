#pragma once  // To know the rows of tasks: PreparedTasks, AcceptedTasks, TaskSteps, CompletedTasks, TaskLoops; what is said about them: AcceptTaskFrom
#include "net/wire/said.h"
#include "records/rows.h"

// What the player may take, or will with some more levels.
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

// What an accepted task asks for, and how far he is with it.
struct TaskSteps : RecordOf<TaskSteps> {
  int32_t task = 0, step = 0, type = 0;  // TaskType, and its own kinds
  std::string target, scene;
  int32_t count = 0, required = 0, status = 0;
  RECORD("TaskRecord", task, step, type, target, scene, count, required, status);
};

struct CompletedTasks : RecordOf<CompletedTasks> {
  int32_t task = 0;
  RECORD("TaskCompleted", task);
};

// Tasks that come one after the other: for a guild, bounties, spying. One row a line.
struct TaskLoops : RecordOf<TaskLoops> {
  int32_t task = 0, line = 0, coins = 0, loop = 0, loops = 0, status = 0, extraStatus = 0;
  RECORD("TaskLoop", task, line, coins, loop, loops, status, extraStatus);
};

struct TaskTimes : RecordOf<TaskTimes> {  // how often he has done one today that may be done again
  int32_t task = 0, times = 0;
  RECORD("TaskRepeatRecord", task, times);
};

// Of somebody in the scene: what this player may take from him, and bring to him.
struct GivenTasks : RecordOf<GivenTasks> {
  int32_t task = 0;
  RECORD("TaskCanAccept", task);
};
struct AwaitedTasks : RecordOf<AwaitedTasks> {
  int32_t task = 0;
  RECORD("TaskCanSubmit", task);
};

// The chain of rings: the one that he is winning now, in one row, and those that he has won.
struct RingProgress : RecordOf<RingProgress> {
  int32_t ring = 0, unused = 0, progress = 0, target = 0, state = 0;
  RECORD("RingCtlRec", ring, unused, progress, target, state);
  float Share() const { return target < 1 ? 0 : float(progress) / float(target); }
};
struct WonRings : RecordOf<WonRings> {
  int32_t ring = 0;
  RECORD("RingRecord", ring);
};

// ---- what the player does about them

struct AcceptTaskFrom {
  int32_t task = 0;
  int64_t npc = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, task, npc);
};
struct HandInTask {
  static constexpr int priceOfDouble = 5;  // gold
  int32_t task = 0;
  Variant npc = int32_t(0);  // Int64: the one to whom; Int32 0: to nobody, it ends by itself
  std::optional<bool> isDoubled;  // its experience, for gold
  COMMAND(CLIENT_CUSTOMMSG_TASK_CONFIRM_SUBMIT, task, npc, isDoubled);
};
struct GiveUpTask {
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_GIVE_UP, task);
};
struct TaskStepDone {  // he has gathered, spoken or played: what the client alone can see
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_CONFIRM_COMPLETE, task);
};
struct TaskDone {
  int32_t task = 0;
  MESSAGE(SERVER_CUSTOMMSG_TASK_COMPLETE_SUCCESS, task);
};

// Where the story parts.
struct StoryWays {
  int32_t task = 0;  // after which it does
  std::vector<int32_t> next;
  MESSAGE(SERVER_CUSTOMMSG_SEND_CHOOSE_TASK_LIST, task, next);
};
struct ChooseStoryWay {
  int32_t task = 0, way = 0;  // which of them, from 0
  COMMAND(CLIENT_CUSTOMMSG_TASK_ACCEPT_CHOOSE, task, way);
};

// ---- those that come one after the other: the first, the present one for gold, and the purse after the last

constexpr int PriceOfLoopTask = 10;  // gold, and somebody else does it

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
};  // by themselves, for VIPs
struct BeginBounties {
  Variant npc = int32_t(0);  // Int64: who offers them; Int32 0: the list of the day
  COMMAND(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN, npc);
};
struct FinishBounty {
  COMMAND(CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT);
};
struct TakeBountyPurse {
  COMMAND(CLIENT_CUSTOMMSG_TASK_BOUNTY_EXTRA);
};
struct BeginErrands {  // of spies
  int64_t npc = 0;
  COMMAND(CLIENT_CUSTOMMSG_TASK_SPY_BEGIN, npc);
};
struct FinishErrand {
  COMMAND(CLIENT_CUSTOMMSG_TASK_SPY_SUBMIT);
};
struct TakeErrandPurse {
  COMMAND(CLIENT_CUSTOMMSG_TASK_SPY_EXTRA);
};

// ---- the cart that he brings home

struct LookForCart {  // a better one
  bool isSure = false;  // for gold
  COMMAND(CLIENT_CUSTOMMSG_ESCORT_RANDOM, isSure);
};
struct CartNeedsHelp {
  int32_t scene = 0;
  int64_t owner = 0;
  std::string name;
  std::string texts;  // the keys of what he says, and of the link to him
  MESSAGE(SERVER_CUSTOMMSG_ESCORT_SYSINFO, scene, owner, name, texts);
};
struct HelpCart {
  int32_t scene = 0;
  int64_t owner = 0;
  COMMAND(CLIENT_CUSTOMMSG_ESCORT_LINE, scene, owner);
};
