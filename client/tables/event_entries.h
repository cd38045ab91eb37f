#pragma once  // To know how often a player may still go into an event today: RuleUtils::EventsLeft
#include <functional>
#include <limits>
#include <string_view>

class RuleCfg;

// How often a player may still go into an event today. The client and the server reckon alike; each reads the player's records
// in its own way: a cell of the first row that begins with the key, 0 without one.
namespace RuleUtils {
using CellOfPlayer = std::function<int(std::string_view record, int key, int column)>;
constexpr int NoLimit = std::numeric_limits<int>::max();

int EventsAllowed(const RuleCfg& event, const CellOfPlayer& cell);  // with what VIP, things and activities have added; or NoLimit
int EventsLeft(const RuleCfg& event, const CellOfPlayer& cell);     // never below 0
int CountedAs(const RuleCfg& event);  // events of a group share their entries: the one under which they are counted
}  // namespace RuleUtils
