#pragma once  // To know whether an event of the day is held now: IsHeldNow
#include <cstdint>

#include "sandbox/world/moments.h"

struct ActiveTimeCfg;

namespace sandbox {
class Player;
class Scene;
class World;

bool IsHeldNow(const World& world, const ActiveTimeCfg& event);
bool IsWatched(const Scene& scene);  // the road there, just now: its beasts are a match for whoever fights them
void ShowEventsOfDay(Player& p);  // some are for guilds alone
// Whether an event, by the number of its rule, has nothing for him now though it is still held. Whoever knows a reason
// says so, and tells him with ShowEventsOfDay whenever that changes.
inline constinit Moment<Player&, int, bool&> IsOverFor;

// ---- for the files beside this one

constexpr int NotYet = 999;  // the level of what has no screen yet: nobody is told of it
void Earn(Player& p, int vitality);
void KeepMissed(Player& p);  // at midnight, before the new day begins

}  // namespace sandbox
