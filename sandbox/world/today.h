#pragma once  // To limit how often a day players do something: Today(p, "wishes")
// To refuse a request that was sent before midnight, with the prices of that day: HasAskedYesterday(p)
// To correct dates that lie in the future after the clock was set back: NotLater
#include <initializer_list>
#include <string_view>

#include "sandbox/world/state.h"

namespace sandbox {
class Player;

// How often a player has done something since midnight, by the server's clock.
//
//   if (Today(p, "wishes") >= 3) return p.Notice("wishes_tomorrow");
//   ++Today(p, "wishes");
//
// Clients don't know the number. To show it, copy it to a property, and set that to 0 at NewDay.
// The game can show when it is possible again: ShowTimeLeft(ui.time, ServerMidnight()).
int& Today(Player& player, std::string_view what);

// True if the player sent the current request before midnight, over a slow connection. Use it to refuse what costs more
// today than the player has read. It tells the player.
//
//   if (HasAskedYesterday(p)) return;
bool HasAskedYesterday(Player& player);

// Sets dates that lie in the future to now, after the clock was a year ahead for one visit. Otherwise the player would
// have to wait for that day. `dates` are properties that say when something happened.
//
//   When(ClockSetBack, [](Player& p) { NotLater(p, {"marri_day"}); });
void NotLater(Player& player, std::initializer_list<const char*> dates);

struct TimesOf {
  FIELD(std::string, what);
  FIELD(int, times);
};
struct TimesToday {
  FIELD(int64_t, day);
  FIELD(std::vector<TimesOf>, all);
};

}  // namespace sandbox
