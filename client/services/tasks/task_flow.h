#pragma once
#include "net/subscriptions.h"

// How tasks go on by themselves: what the tracker, the panels of tasks and the links of the game tell each other
// about it.
//
//   if (TaskFlow::IsFinishImmediately()) return;  // one is being bought off: nobody sets out for it now
class TaskFlow : public ManagerTemplate<TaskFlow> {
 public:
  static TaskFlow& State() { return *Instance(); }

  // Tasks of one line only go on by themselves; 0: of any. It is the line of the task that the player chose last.
  int lineType = 1;
  bool Serves(int line) const { return lineType == 0 || lineType == line; }
  bool guildIDChange = false;   // guild tasks go on by themselves: the player, or the server, has begun with them

  // The hint that the tracker gives at a task.
  int promitTaskID = 0;         // where it is
  int mainTaskID = 0;           // the main task that waited for the player's level last
  bool isStopPromit = false;    // the player has followed one
  bool needPromitMain = false;  // the main task has not been begun since

  // For gold the server finishes a bounty or guild task at once. Links rest until it has, or for 3 seconds: it may
  // refuse.
  static bool IsFinishImmediately();
  static void FinishImmediately() { State().finishedAt_ = Now(); }
  static void ForgetFinish() { State().finishedAt_ = Never; }

  // What goes on outside of the instance that he is in: a link, or without one the task's step.
  struct Deferred {
    int task = 0, link = 0;
  };
  void Defer(int task, int link) { deferred_ = {task, link}; }
  Deferred TakeDeferred() { return std::exchange(deferred_, {}); }

 private:
  static constexpr double Never = -1000;
  static double Now();
  void InitManager() override;

  double finishedAt_ = Never;
  Deferred deferred_;
  Subscriptions scenes_;
};
