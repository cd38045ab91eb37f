#pragma once  // To give, count and hand in tasks; let the story part, somebody be brought to a place, a task be fought out in a scene of its own: Quests(p).Accept(102)
#include "records/tasks.h"
#include "sandbox/world/player.h"
#include "tables/tasks.h"

namespace sandbox {

namespace QuestStatus {  // of prepared and accepted tasks, and of loops
constexpr int WaitsForLevel = -3, Acceptable = -2, Running = 0, Done = 1;
}

// The tasks of a player, as his records have them: what he may take, what he is at and how far, what
// he has done. What counts for a step stands in steps.cpp, what tasks pay in
// rewards.cpp, those that come one after the other in loops.cpp, and where the story parts in ways.cpp.
//
//   Quests(p).Finish(102);
class Quests {
 public:
  explicit Quests(Player& player) : p(player) {}

  bool IsCompleted(int task) const { return CompletedTasks::Has(p, task); }
  bool IsAccepted(int task) const { return AcceptedTasks::Has(p, task); }
  bool IsDone(int task) const;  // accepted, and its goal is reached

  // all that is due by level and by what he has done; what nobody gives begins at once
  void Offer();
  bool Accept(int task);  // whoever may give it was asked already
  void SetProgress(int task, int count);
  void Advance(int task, int by = 1);
  bool Finish(int task, bool isDoubled = false);  // hands it in; false unless its goal is reached
  bool End(int task, bool isDoubled = false);  // whatever is left to do, as when it is bought off
  void GiveUp(int task);  // it waits for him where he got it, or begins anew
  void Withdraw(int task);  // nothing is left of it

  // Who has something for him and who waits for him: their GivenTasks and AwaitedTasks. They differ
  // from player to player, so each is told his own.
  struct Marks {
    std::vector<RecordRow> gives, takes;
  };
  std::map<int, Marks> MarksOfPeople() const;  // in his scene, by config id
  void TellPeople();

 private:
  Player& p;
};

// ---- steps.cpp

bool StandsNear(const Player& player, int config);  // somebody of that kind

struct TaskStep {  // what a task asks for, as TaskSteps has it
  int kind = 0, type = 0;
  std::string target, scene;
  int required = 1;
  bool isDoneAtOnce = false;  // nothing to do but to go to whoever takes it back
};
TaskStep StepOf(const TaskMainCfg& task);
bool IsToBeUsed(Player& player, int thing);  // one of his tasks asks for it
bool Hunts(Player& player, int config);  // one of his tasks asks for more of that kind
bool IsToBeWorn(Player& player, int piece);  // the same, and he wears nothing in its place yet
int ProgressAtFirst(Player& player, const TaskMainCfg& task);  // of things he has already, a level he has reached
void TakeCollected(Player& player, int task);  // what he brings when he hands it in
void GiveCollected(Player& player, int task);  // what he still lacks of that

// ---- rewards.cpp

int64_t Experience(Player& p, int formula);  // of "allocation_exp_cfg", at his level
void PayFor(Player& player, int task, bool isDoubled);

// ---- ways.cpp: a main task that names no next one, and that several main tasks follow, asks the player which of them
// he takes. They name the one in which they meet again.

std::vector<int> WaysFrom(int task);  // none where the story just goes on
bool IsDue(Player& player, const TaskMainCfg& task);  // by what he has done, not by his level
void AskForWay(Player& player, int task);  // the server's word; he answers when he likes

// ---- brought.cpp

void BringAlong(Player& player, int task);  // whoever this task has him bring somewhere, if anybody

// ---- inside.cpp: tasks that are fought out in a scene of the player's own

bool IsInside(Player& player, int task);
void TellInside(Player& player, int task);  // how far he is with it
void EndInside(Player& player, int task);  // handed in there; he has a moment before he is back

// ---- carts.cpp: those that one escorts, some a day

inline bool IsEscort(const TaskMainCfg& task) { return TaskLineType(task.Line) == TaskLineType::TASK_LINE_ESCORT; }
bool CartWaitsFor(Player& player);
bool HasCartsToday(Player& player);  // some are left of those that may go with him, whatever the hour
void BeginEscort(Player& player, const TaskMainCfg& task);

// ---- loops.cpp: tasks of the guild, bounties and spying

bool IsLoop(int line);
bool HasPurse(Player& player, int line);  // all of today are done, and what they bring besides waits for him
void OfferLoops(Player& player);
bool EndLoop(Player& player, int line);  // the last one of the day was handed in; false: it wasn't the last
void GoOnInLoop(Player& player, int line);  // its task was handed in

}  // namespace sandbox
