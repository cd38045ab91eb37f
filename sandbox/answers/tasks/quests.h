#pragma once  // To give, count and hand in quests: Quests(p).Accept(102)
// To let the player choose how the story goes on: AskForWay
// To let a quest bring somebody to a place: BringAlong
#include "records/tasks.h"
#include "sandbox/world/player.h"
#include "tables/tasks.h"

namespace sandbox {

namespace QuestStatus {  // status of offered and accepted quests, and of loops
constexpr int WaitsForLevel = -3, Acceptable = -2, Running = 0, Done = 1;
}

// The quests of a player, as in the player's records: offered, accepted with their progress, and done. steps.cpp counts
// steps, rewards.cpp gives rewards, loops.cpp has daily quests that follow each other, and ways.cpp the choices in the
// story.
//
//   Quests(p).Finish(102);
class Quests {
 public:
  explicit Quests(Player& player) : p(player) {}

  bool IsCompleted(int task) const { return CompletedTasks::Has(p, task); }
  bool IsAccepted(int task) const { return AcceptedTasks::Has(p, task); }
  bool IsDone(int task) const;  // accepted, and the goal is reached

  // Offers all quests for the player's level and story. Quests that no person gives begin at once.
  void Offer();
  bool Accept(int task);  // doesn't check whether it is offered
  // Corrects accepted quests that an update has changed or removed. Progress is kept if the target is the same.
  void FollowTables();
  void SetProgress(int task, int count);
  void Advance(int task, int by = 1);
  bool Finish(int task, bool isDoubled = false);  // hands it in; false if the goal isn't reached
  bool End(int task, bool isDoubled = false);  // also if the goal isn't reached, such as for gold
  void GiveUp(int task);  // it is offered again, or begins again
  void Withdraw(int task);  // removes it completely

  // The quests that persons have for this player: GivenTasks and AwaitedTasks. Each player gets different ones.
  struct Marks {
    std::vector<RecordRow> gives, takes;
  };
  std::map<int, Marks> MarksOfPeople() const;  // in the player's scene, by config ID
  void TellPeople();

 private:
  Player& p;
};

// ---- steps.cpp: goals of quests

bool StandsNear(const Player& player, int config);  // near a person or monster with that config ID

struct TaskStep {  // the goal of a quest, as in TaskSteps
  int kind = 0, type = 0;
  std::string target, scene;
  int required = 1;
  bool isDoneAtOnce = false;  // the player only has to talk to the person who takes the quest back
};
TaskStep StepOf(const TaskMainCfg& task);
bool IsToBeUsed(Player& player, int thing);  // true if a quest asks the player to use the item
bool Hunts(Player& player, int config);  // true if a quest asks for more monsters of that kind
// True if a quest asks the player to wear it, and the place of the gear is still empty.
bool IsToBeWorn(Player& player, int piece);
// Returns the progress at the start: for items that the player already has, or a level that is reached.
int ProgressAtFirst(Player& player, const TaskMainCfg& task);
void TakeCollected(Player& player, int task);  // takes the items that the quest asks for
void GiveCollected(Player& player, int task);  // gives the player what is still missing

// ---- rewards.cpp

int64_t Experience(Player& p, int formula);  // a formula of "allocation_exp_cfg" at the player's level
void PayFor(Player& player, int task, bool isDoubled);

// ---- ways.cpp: choices in the story. If several main quests follow a main quest that names no next one, the player
// chooses between them. They name the quest in which the ways meet again.

std::vector<int> WaysFrom(int task);  // the quests to choose from; empty if there is no choice
bool IsDue(Player& player, const TaskMainCfg& task);  // by finished quests; doesn't check the level
void AskForWay(Player& player, int task);  // sends the choice; the player can answer at any time

// ---- brought.cpp: quests to bring somebody to a place

// Makes the person or animal of this quest follow the player, if there is one.
void BringAlong(Player& player, int task);

// ---- inside.cpp: quests in an instance of their own

bool IsInside(Player& player, int task);
void TellInside(Player& player, int task);  // shows the progress
void EndInside(Player& player, int task);  // hands the quest in; the player can stay for a moment

// ---- carts.cpp: escorting carts

inline bool IsEscort(const TaskMainCfg& task) { return TaskLineType(task.Line) == TaskLineType::TASK_LINE_ESCORT; }
bool CartWaitsFor(Player& player);
bool HasCartsToday(Player& player);  // true if the player can escort more today, at any hour
void BeginEscort(Player& player, const TaskMainCfg& task);

// ---- loops.cpp: quests of the guild, bounties and spying

bool IsLoop(int line);
bool HasPurse(Player& player, int line);  // true if all of today are done and the extra reward waits
void OfferLoops(Player& player);
bool EndLoop(Player& player, int line);  // call it when a quest was handed in; true if it was the last one today
void GoOnInLoop(Player& player, int line);  // gives the next quest

}  // namespace sandbox
