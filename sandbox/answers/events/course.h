#pragma once  // What the door and the course of an event know of each other; features read events.h
#include "records/sides.h"
#include "sandbox/answers/events/events.h"

namespace sandbox {

struct Guest {  // who takes part, until the event is over for him
  int64_t guid = 0;
  bool isOnHisWay = false;  // he was away as it began: he pays when he comes, and if he never does, it wasn't his
  bool isSettled = false, hasWon = false, hasLeft = false;
  bool isCounted = false;  // his entry
  std::string prizes;
};
struct Course {  // of the event in a scene
  using EndsWithServer = void;
  Ref<RuleCfg> event;   // none: nothing has begun here
  bool isOver = false, isWaiting = false;
  int64_t whose = 0;
  int64_t ends = 0;     // when its time is over
  std::vector<Guest> guests;
  std::vector<std::pair<Ref<RuleCfg>, int>> awaited;  // listeners, and how many of theirs have still to fall
  int fallen = 0;       // of the players, and as often as they did
  int strongest = 0;    // the level of the best of those for whom it was made
};

int SideFor(const Scene& scene, Sides sides);  // a camp, the smaller one; 0 without sides
void TakeSide(Player& p, Sides sides, int camp);  // until he leaves
inline int NumberIn(const RuleCfg& node, std::string_view attribute, int otherwise = 0) {
  return ParseInt(node.GetProp(attribute), otherwise);
}
const EventKind& KindOfEvent(const RuleCfg& event);
void BeginCourse(Scene& scene, const Ref<RuleCfg>& event);
void EndsBy(Scene& scene, int64_t when);  // at the latest: a contest, or a war, knows that better than its rule
Guest& AddGuest(Scene& scene, Player& p);
Guest* GuestOf(Scene& scene, const Player& p);  // none: he takes no part
void CountEntry(Player& p, const RuleCfg& event);

// ---- at the door. Who can't come in hears why.

bool No(Player& p, const std::string& why, const std::vector<Variant>& values = {});  // false
Amounts PriceOf(Player& p, const RuleCfg& event);
bool HasPrice(Player& p, const Amounts& price);
bool IsOpenFor(Player& p, const RuleCfg& event);  // now, and he is far enough and has an entry left
bool MayCome(Player& p, const RuleCfg& event);    // he can pay, too

}  // namespace sandbox
