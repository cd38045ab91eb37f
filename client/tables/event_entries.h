#pragma once  // To know how often a player may still enter an event today: RuleUtils::EventsLeft
#include <functional>
#include <limits>
#include <string_view>

#include "tables/scene_kind.h"

class RuleCfg;

// How often a player may still enter an event today. Client and server use the same functions, but read the player's
// records in different ways: `cell` reads the first row that begins with the key, or 0, and `number` reads a property.
namespace RuleUtils {
struct CountsOfPlayer {
  std::function<int(std::string_view record, int key, int column)> cell;
  std::function<int(std::string_view property)> number;
};
constexpr int NoLimit = std::numeric_limits<int>::max();

// How many entries the player has on a day, including those added for this kind of event and by activities; or NoLimit.
int EventsAllowed(const RuleCfg& event, const CountsOfPlayer& player);
int EventsLeft(const RuleCfg& event, const CountsOfPlayer& player);  // never below 0

// The property that counts the entries left, for events whose entry condition asks for one: "StageTempleCount" or
// "FactionCloneCount". The server subtracts and adds entries there, and sets it to EntriesOfDay each day. Empty for
// events that are counted in records.
std::string_view CounterOf(const RuleCfg& event);
int EntriesOfDay();
int AddedBy(EventDefine kind);  // the activity through which missed entries are made up for, or 0
int CountedAs(const RuleCfg& event);  // the ID under which entries are counted; events of a group share theirs
// True for the event itself and for its later stages, which have no entrance of their own.
bool LeadsTo(const RuleCfg& entrance, int event);
}  // namespace RuleUtils
