#pragma once  // To know how often a player may still go into an event today: RuleUtils::EventsLeft
#include <functional>
#include <limits>
#include <string_view>

#include "tables/scene_kind.h"

class RuleCfg;

// How often a player may still go into an event today. The client and the server reckon alike; each reads the player's
// records in its own way: a cell of the first row that begins with the key, 0 without one, and a property.
namespace RuleUtils {
struct CountsOfPlayer {
  std::function<int(std::string_view record, int key, int column)> cell;
  std::function<int(std::string_view property)> number;
};
constexpr int NoLimit = std::numeric_limits<int>::max();

// How often he may go there, with what was added for events of its kind and by activities; or NoLimit.
int EventsAllowed(const RuleCfg& event, const CountsOfPlayer& player);
int EventsLeft(const RuleCfg& event, const CountsOfPlayer& player);     // never below 0

// Some doors ask for a property that holds what is left: "StageTempleCount", "FactionCloneCount". The server takes
// entries from it, and adds them. It begins each day with EntriesOfDay. Empty for events that are counted in records.
std::string_view CounterOf(const RuleCfg& event);
int EntriesOfDay();
int AddedBy(EventDefine kind);  // the activity that is missed there and made up for, or 0
int CountedAs(const RuleCfg& event);  // events of a group share their entries: the one under which they are counted
}  // namespace RuleUtils
