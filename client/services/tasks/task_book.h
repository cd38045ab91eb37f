#pragma once  // To know the player's tasks, how far he is with them, and to hear of each change: TaskBook
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "net/subscriptions.h"
#include "tables/tasks.h"

// The player's tasks, each joined from his records: whose it is and how it stands, and how far he is with its
// present step. Answers come from the records themselves, so they are never older than those.
//
//   if (auto task = TaskBook::Find(102); task && task->IsDone()) ...
//   TaskBook::RegisterCallback({this, &TaskPanel::OnTaskChange});  // until this is gone, from scene to scene

struct TaskAcceptedInfo {  // accepted, or prepared to be
  int taskID = 0, taskLine = 0;
  int serverID = 0;  // -1 while it is only prepared
  std::string acceptScene, acceptNPC, submitScene, submitNPC;  // config ids
  int taskStatus = 0;
};
struct TaskRecordInfo {  // the present step
  int taskID = 0, taskType = 0, taskSubType = 0;
  std::string keyTarget, keyScene;  // config ids
  int cur_schedule = 0, total_schedule = 0;
  int taskStatus = 0;
};

namespace TaskStatus {
constexpr int WaitsForLevel = -3, Acceptable = -2, Warns = -1, Running = 0, Done = 1;
}

struct TaskProInfo {
  std::optional<TaskAcceptedInfo> taskMain;
  std::optional<TaskRecordInfo> taskTarget;
  int Status() const { return taskMain ? taskMain->taskStatus : TaskStatus::Running; }
  bool IsDone() const { return Status() == TaskStatus::Done; }
};

struct TaskLoopInfo {  // the guild's, bounty and spy tasks come one after the other
  int taskID = 0, coins = 0, loop = 0, loops = 0;
  int loopStatus = 0;  // -2: the next one can be taken; 0: one runs; 1: all are done for now
  int extraStatus = 0;
};

enum class TaskEvent {
  Filled,  // all of them: the player is in a new scene
  Prepared,
  Unprepared,
  Accepted,
  Changed,
  Reached /* its goal */,
  Ended /* handed in or given up */,
  Cleared,
  StepBegun,
  StepChanged,
  StepEnded,
  Loop,  // something about the tasks in loops
};
struct TaskChange {
  TaskEvent what;
  int task = 0, line = 0;  // 0 where it concerns several
};

class TaskBook : public ManagerTemplate<TaskBook> {
 public:
  static std::optional<TaskProInfo> Find(int task);  // none unless it is accepted or prepared
  static std::map<int, TaskProInfo> All();
  static std::vector<int> Accepted(int line);  // in the order of the records
  static std::vector<int> Prepared(int line);
  static std::optional<TaskLoopInfo> Loop(int line);  // of line 4, 5 or 9
  static bool HasPurse(TaskLineType line);  // all are done, and what they bring besides waits to be taken
  // Called after each change, by the order of the server's messages.
  using Listener = Callback<void(const TaskChange&)>;
  static void RegisterCallback(Listener callback) { Instance()->listeners_.AddOnce(std::move(callback)); }
  static void UnregisterCallback(const Listener& callback) {
    if (Ref<TaskBook> self = Existing()) self->listeners_.RemoveFirst(callback);
  }

 private:
  using Changes = NetObjectRecordChangeTypes;
  void JoinRecords(std::map<int, TaskProInfo>& tasks, int only = 0);
  void InitManager() override { scenes_.Listen(GameEventTypes::EnterScene, {this, &TaskBook::OnEnterScene}); }
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnRecord(Ref<NetObject>, const std::string& record, Changes change, int row, int column, const Variant& before);

  Subscriptions scenes_, player_;
  std::map<int, TaskRecordInfo> steps_;  // the last known one of each task until that ends: rows may come and go apart
  CallbackList<const TaskChange&> listeners_;
};
