#pragma once  // To know the player's quests and their progress, and to follow changes: TaskBook
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "net/subscriptions.h"
#include "tables/tasks.h"

// The player's quests. Each entry joins several records: the state of the quest, and the progress of its current step.
// All answers are read from the records, so they are always up to date.
//
//   if (auto task = TaskBook::Find(102); task && task->IsDone()) ...
//   TaskBook::RegisterCallback({this, &TaskPanel::OnTaskChange});  // until `this` is gone, in all scenes

struct TaskAcceptedInfo {  // accepted, or ready to be accepted
  int taskID = 0, taskLine = 0;
  int serverID = 0;  // -1 if it isn't accepted yet
  std::string acceptScene, acceptNPC, submitScene, submitNPC;  // config IDs
  int taskStatus = 0;
};
struct TaskRecordInfo {  // the current step
  int taskID = 0, taskType = 0, taskSubType = 0;
  std::string keyTarget, keyScene;  // config IDs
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

struct TaskLoopInfo {  // guild, bounty and spy quests, which come one after the other
  int taskID = 0, coins = 0, loop = 0, loops = 0;
  int loopStatus = 0;  // -2: the next one can be accepted; 0: one is running; 1: all are done for now
  int extraStatus = 0;
};

enum class TaskEvent {
  Filled,  // everything may have changed, because the player is in a new scene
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
  Loop,  // something about guild, bounty or spy quests
};
struct TaskChange {
  TaskEvent what;
  int task = 0, line = 0;  // 0 if several quests are concerned
};

class TaskBook : public ManagerTemplate<TaskBook> {
 public:
  static std::optional<TaskProInfo> Find(int task);  // none unless it is accepted or ready to be accepted
  static std::map<int, TaskProInfo> All();
  static std::vector<int> Accepted(int line);  // in the order of the records
  static std::vector<int> Prepared(int line);
  static std::optional<TaskLoopInfo> Loop(int line);  // for line 4, 5 or 9
  static bool HasPurse(TaskLineType line);  // true if all are done and the extra reward can be claimed
  // Called after each change, in the order of the server's messages.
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
  // The last known step of each quest until the quest ends, because rows may be removed before they are added again.
  std::map<int, TaskRecordInfo> steps_;
  CallbackList<const TaskChange&> listeners_;
};
