#pragma once
#include "net/for_role.h"
#include "net/subscriptions.h"

// The state of quests that continue automatically. The quest tracker, the quest panels and the game's links share it.
//
//   if (TaskFlow::IsFinishImmediately()) return;  // the player is paying to finish one, so don't walk there
class TaskFlow : public ManagerTemplate<TaskFlow> {
 public:
  static TaskFlow& State() { return *Instance(); }

  // Only quests of this line continue automatically; 0: quests of all lines. It is the line of the quest that the
  // player chose last.
  int lineType = 1;
  bool Serves(int line) const { return lineType == 0 || lineType == line; }
  // Guild quests continue automatically, because the player or the server has started them.
  bool guildIDChange = false;

  // The hint that the tracker shows at a quest.
  int promitTaskID = 0;         // the quest with the hint
  int mainTaskID = 0;           // the last main quest that required a higher player level
  bool isStopPromit = false;    // the player has followed a hint
  bool needPromitMain = false;  // the player hasn't tapped that quest since then

  // The server finishes a bounty or guild quest at once for gold. Until then, links pause. They pause for up to 3
  // seconds, because the server may refuse.
  static bool IsFinishImmediately();
  static void FinishImmediately() { State().askedAt_ = Now(); }
  static void ForgetFinish() { State().askedAt_ = Never; }

  // What continues after the player has left the current instance: a link, or the quest's step if `link` is 0.
  struct Deferred {
    int task = 0, link = 0;
  };
  void Defer(int task, int link) { deferred_ = Deferred{task, link}; }
  Deferred TakeDeferred() { return std::exchange(*deferred_, {}); }

 private:
  static constexpr double Never = -1000;
  static double Now();
  void InitManager() override;

  double askedAt_ = Never;
  ForRole<Deferred> deferred_;
  Subscriptions scenes_;
};
