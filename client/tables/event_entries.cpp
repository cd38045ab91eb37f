#include "tables/event_entries.h"

#include "core/config/system_cfg.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/vip.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "tables/vip.h"

namespace RuleUtils {
static int Attribute(const RuleCfg& node, std::string_view key) { return ParseInt(node.GetProp(key)); }

// What adds entries to the events of a kind.
struct More {
  EventDefine kind;
  int activity = 0;
  ActionType bought = ActionType::VIP_TYPE_MAX;
  int things = 0;  // the kind of EntriesOfThings
};
static constexpr More more[] = {{EventDefine::NanTian, 8001002, ActionType::VIP_TYPE_CLONE_EXP, 1},
    {EventDefine::PaoXiao, 8001005, ActionType::VIP_TYPE_CLONE_SOUL},
    {EventDefine::HeroChallenge, 8001008, ActionType::VIP_TYPE_MERIDIAN},
    {EventDefine::Ruin, 8001007, ActionType::VIP_TYPE_CLONE_GENIE}, {EventDefine::Faction_Clone, 8001020}};

int CountedAs(const RuleCfg& event) {
  const int group = Attribute(event, "GroupEventID");
  return group > 0 ? group : event.ID;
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
  const int own = hasCounter ? EntriesOfDay() : Attribute(event, "CompletedCount"),
            kind = Attribute(event, "EventDefine");
  if (own <= 0) return NoLimit;
  int allowed = own + (hasCounter ? 0 : Count(player, kind, &AddedEntries::extraTimes));
  for (const More& row : more) {
    if (row.kind != EventDefine(kind)) continue;
    if (row.activity) allowed += Count(player, row.activity, &MissedActivities::added);
    if (row.bought != ActionType::VIP_TYPE_MAX) allowed += Count(player, int(row.bought), &VipLimits::done);
    if (row.things) allowed += Count(player, row.things, &EntriesOfThings::entries);
  }
  return allowed;
}
int EventsLeft(const RuleCfg& event, const CountsOfPlayer& player) {
  if (const std::string_view counter = CounterOf(event); !counter.empty()) return std::max(0, player.number(counter));
  const int allowed = EventsAllowed(event, player);
  return allowed == NoLimit ? NoLimit : std::max(0, allowed - Count(player, CountedAs(event), &EventCounts::doneToday));
}
}  // namespace RuleUtils
