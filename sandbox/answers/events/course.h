#pragma once  // For the files in this folder: admission, entrance and course of an event. Features use events.h.
#include "records/sides.h"
#include "sandbox/answers/events/events.h"

namespace sandbox {

struct Guest {  // a participant, until the event is over for this player
  int64_t guid = 0;
  bool isOnHisWay = false;  // The player was offline at the start, so pays and counts only after arriving.
  bool isSettled = false, hasWon = false, hasLeft = false;
  bool isCounted = false;  // the entry was counted
  bool comesBack = false;  // the player has left by a way that leads elsewhere, see GoElsewhere
  bool isPaid = false;  // the event is among PaidTrials
  std::string prizes;
};
// Trials that the player has paid for, until they are over. If the server ends meanwhile, or the player is offline for
// too long, the player can begin them again for nothing, alone or with wanderers.
struct PaidTrials {
  FIELD(ById<int>, events);  // how many, by event
  // What players have paid for inside, such as guardians. It is given back when the trial begins again.
  FIELD(ById<std::string>, help);
};
struct Course {  // of the event in a scene
  using EndsWithServer = void;
  Ref<RuleCfg> event;  // none: no event has begun here
  bool isOver = false, isWaiting = false;
  int64_t whose = 0;
  int64_t ends = 0;  // the end of its time
  std::vector<Guest> guests;
  // Nodes that wait for defeated monsters, and how many are left for each.
  std::vector<std::pair<Ref<RuleCfg>, int>> awaited;
  int fallen = 0;  // how often players have died
  int strongest = 0;  // the highest level of the players for whom the scene was made
};

int SideFor(const Scene& scene, Sides sides);  // returns the smaller camp, or 0 if the event has no sides
void TakeSide(Player& p, Sides sides, int camp);  // until the player leaves
const EventKind& KindOfEvent(const RuleCfg& event);
void BeginCourse(Scene& scene, const Ref<RuleCfg>& event);
void EndsBy(Scene& scene, int64_t when);  // sets the latest end, for contests and wars whose rule has none
Guest& AddGuest(Scene& scene, Player& p);
Guest* GuestOf(Scene& scene, const Player& p);  // none if the player takes no part
void CountEntry(Player& p, const RuleCfg& event, int times = 1);  // -1: gives an entry back
void TellKept(Player& p);  // tells the client which paid events wait for the player

// ---- admission. These functions tell the player why not.

Amounts PriceOf(Player& p, const RuleCfg& event);
bool HasPrice(Player& p, const Amounts& price);
bool IsOpenFor(Player& p, const RuleCfg& event);  // also checks the player's level and entries
bool MayCome(Player& p, const RuleCfg& event);  // also checks the price

}  // namespace sandbox
