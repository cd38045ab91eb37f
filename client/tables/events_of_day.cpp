/*
 * Turns activities and timed events into the IDs of their events, and finds the rewards for missed
 * ones. The IDs come from the event itself, from the list of a panel, or from the table of floors
 * for the Tower of Trials.
 */
#include "tables/events_of_day.h"

#include "base/text.h"
#include "tables/event_shows.h"
#include "tables/laojun.h"

REGISTER(ResourceBackCfgLoader);

static std::vector<int> EventsOfPanel(std::string_view panel) {
  std::vector<int> events;
  const std::string listed = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(panel);
  // Entries of 0 or less are left out.
  for (std::string_view event : SplitList(listed, ','))
    if (ParseInt(event) > 0) events.push_back(ParseInt(event));
  return events;
}
std::vector<int> EventsOf(const ActiveMainCfg& activity) {
  if (activity.Type != ActiveMainCfg::TowerOfTrials) return EventsOfPanel(activity.btnArgs);
  std::vector<int> floors;
  for (auto& [id, floor] : ConfigManager::Get<LaoJunCloneCfgLoader>()->GetData()) floors.push_back(id);
  return floors;
}
std::vector<int> EventsOf(const ActiveTimeCfg& event) {
  constexpr int allAgainstOne = 17;
  if (event.Type == allAgainstOne) return EventsOfPanel("WorldChallengePanel");
  // Only the first part of the arguments names the panel.
  return event.EventID > 0 ? std::vector{event.EventID} : EventsOfPanel(Split(event.BtnArgs, ',')[0]);
}

std::vector<DropItem> ResourceBack::Items(bool forGold) const {
  std::vector<DropItem> items;
  const auto things = SplitList(forGold ? GoldItem : CoinItem, ';'),
             counts = SplitList(forGold ? GetItem : CoinGetItem, ';');
  // Items without a count get 1: "5;6" with "3" gives three of 5 and one of 6.
  for (size_t i = 0; i < things.size(); ++i)
    items.push_back({.ItemID = ParseInt(things[i]), .Count = i < counts.size() ? ParseInt(counts[i]) : 1});
  return items;
}
Row<ResourceBack> ResourceBackCfgLoader::GetActivenName(std::string_view activity) const {
  for (auto& [id, row] : GetData())
    if (row.ActiveName == activity) return &row;
  return nullptr;
}
