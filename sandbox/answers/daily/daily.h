#pragma once  // To know whether an event of the day is held now: IsHeldNow
#include <cstdint>

#include "sandbox/world/moments.h"

struct ActiveTimeCfg;

namespace sandbox {
class Player;
class Scene;
class World;

bool IsHeldNow(const World& world, const ActiveTimeCfg& event);
// True on the guarded road during its event, when monsters have the strength of those who fight them.
bool IsWatched(const Scene& scene);
void ShowEventsOfDay(Player& p);  // some events are only for members of a guild
// Set the flag if the event with this rule has nothing more for the player today, though it is still held. Call
// ShowEventsOfDay when that changes.
inline constinit Moment<Player&, int, bool&> IsOverFor;

// ---- for the files in this folder

constexpr int NotYet = 999;  // a level for activities that have no screen yet; they are not shown
void Earn(Player& p, int vitality);
void KeepMissed(Player& p);  // call it at midnight, before the new day begins

}  // namespace sandbox
