#pragma once
#include "net/subscriptions.h"
#include "services/wish.h"

// How tasks go on by themselves: what the tracker, the panels of tasks and the links of the game tell each other
// about it. A new role begins anew.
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
  std::string promitText;
  int mainTaskID = 0;           // the main task that waited for the player's level last
  bool isStopPromit = false;    // the player has followed one
  bool needPromitMain = false;  // the main task has not been begun since

  // For gold the server finishes a bounty or guild task at once. Links rest until it has, or for 3 seconds: it may
  // refuse.
  static bool IsFinishImmediately();
  static void FinishImmediately() { State().finishedAt_ = Now(); }
  static void ForgetFinish() { State().finishedAt_ = Never; }

  // A task that goes on by itself as soon as the player is free, unless he wants something else by then.
  void Wait(int task) { waiting_ = {task, Wish::Begin()}; }
  int TakeWaiting() {
    const Begun waiting = std::exchange(waiting_, {});
    return waiting.wish.StillMeant() ? waiting.task : 0;
  }

  // Through which he is led, while he still means it; 0: none.
  void Leads(int task) {
    led_ = {task, Wish::Begin()};
    if (waiting_.task != task) waiting_ = {};
    hasWalkedOff_ = false;
  }
  int TaskAtHand() const { return led_.wish.StillMeant() ? led_.task : 0; }

  // He has gone elsewhere by himself since, or has closed the window of a task: he may fight on there, but no task
  // leads him on until he taps on one, or hears of one in a talk. In events all step aside, and go on after it.
  void WalksOff();
  void Speaks() { hasWalkedOff_ = false; }
  bool HasWalkedOff() const { return hasWalkedOff_; }

  // He goes elsewhere by a door, as he has just chosen: to a lair, an event, a region, or where he is called. That ends
  // what led him before; unless a task has brought him to that door, he has walked off.
  void TakesDoor();
  void IsSent() { door_ = {}; }  // the story has named it

  // What is to go on in the next scene: a link, or without one the task's step. It waits for the end of the instance he
  // is in; on the open road he may want something else before he is there.
  struct Deferred {
    int task = 0, link = 0;
    std::optional<Wish> wish;
  };
  void Defer(int task, int link);
  Deferred TakeDeferred();

 private:
  static constexpr double Never = -1000;
  static double Now();
  void InitManager() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);

  double finishedAt_ = Never;
  Deferred deferred_;
  struct Begun {
    int task = 0;
    Wish wish;
  } waiting_, led_;
  bool hasWalkedOff_ = false;
  Wish door_;  // with which he has taken it, until he is there
  int64_t role_ = 0;
  Subscriptions scenes_;
};
