/*
 * Works out how often a player may still enter an event today. EventsLeft takes the number from a
 * property if CounterOf finds one; otherwise it subtracts the entries done, stored under the ID of
 * CountedAs, from the total of EventsAllowed.
 */
#include "tables/event_entries.h"

#include "core/config/system_cfg.h"
#include "records/daily.h"
#include "records/events.h"
#include "tables/rules.h"

namespace RuleUtils {

int AddedBy(EventDefine kind) {
  return kind == EventDefine::NanTian ? 8001002
      : kind == EventDefine::PaoXiao  ? 8001005
      : kind == EventDefine::Ruin     ? 8001007
                                      : 0;
}

int CountedAs(const RuleCfg& event) {
  const int group = event.Int("GroupEventID");
  return group > 0 ? group : event.ID;
}
bool LeadsTo(const RuleCfg& entrance, int event) {
  const int next = entrance.Int("NextCloneEvent");
  // Only a higher ID is followed, so the recursion ends even if the table has a loop.
  const Ref<RuleCfg> stage = next > entrance.ID ? FindRule(next) : nullptr;
  return entrance.ID == event || (stage && LeadsTo(*stage, event));
}
std::string_view CounterOf(const RuleCfg& event) {
  for (auto& door : event.FindChildByExecute("condition"))
    for (auto& node : door->RecursiveFindChildByExecute("condi_prop"))
      for (std::string_view counter : {"StageTempleCount", "FactionCloneCount"})
        if (node->GetProp("prop_name") == counter) return counter;
  return {};
}
int EntriesOfDay() { return ParseInt(SystemValue("StageTemple", "StageTempleMaxCount")); }

template <class Record>
static int Count(const CountsOfPlayer& player, int key, int32_t Record::* column) {
  return player.cell(Record::Record, key, Record::Column(column));
}
int EventsAllowed(const RuleCfg& event, const CountsOfPlayer& player) {
  const bool hasCounter = !CounterOf(event).empty();
  const int own = hasCounter ? EntriesOfDay() : event.Int("CompletedCount"), kind = event.Int("EventDefine");
  // Zero or less in the table means no limit, so added entries don't matter then.
  if (own <= 0) return NoLimit;
  const int activity = AddedBy(EventDefine(kind));
  // With 2 entries, 1 extra and 1 made up for, 4 are allowed; after 3 done, EventsLeft gives 1.
  return own + (hasCounter ? 0 : Count(player, kind, &AddedEntries::extraTimes)) +
      (activity ? Count(player, activity, &MissedActivities::added) : 0);
}
int EventsLeft(const RuleCfg& event, const CountsOfPlayer& player) {
  if (const std::string_view counter = CounterOf(event); !counter.empty()) return std::max(0, player.number(counter));
  const int allowed = EventsAllowed(event, player);
  // NoLimit must pass through unchanged: subtracting from it would look like a real number of
  // entries.
  return allowed == NoLimit ? NoLimit : std::max(0, allowed - Count(player, CountedAs(event), &EventCounts::doneToday));
}
}  // namespace RuleUtils
