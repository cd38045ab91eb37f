#pragma once  // To let players do something so many times a day: Today(p, "wishes"); to refuse what was asked before midnight, by prices of then: HasAskedYesterday(p); to keep dates that a clock set back leaves in the future: NotLater
#include <initializer_list>
#include <string_view>

#include "sandbox/world/state.h"

namespace sandbox {
class Player;

// How often a player has done something since midnight by the server's clock.
//
//   if (Today(p, "wishes") >= 3) return p.Error(NotPossibleNow);
//   ++Today(p, "wishes");
//
// The game shows when he can again: ShowTimeLeft(ui.time, ServerMidnight()).
int& Today(Player& player, std::string_view what);

// On a slow line a player may ask for something at midnight, by what he read yesterday. What costs more today is
// refused then:
//
//   if (HasAskedYesterday(p)) return;  // he is told
bool HasAskedYesterday(Player& player);

// For dates in properties that say when something has happened. Whose clock is a year ahead for one visit would wait
// for that day afterwards:
//
//   When(ClockSetBack, [](Player& p) { NotLater(p, {"marri_day"}); });  // than now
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
