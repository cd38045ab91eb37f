#pragma once
#include "core/managers.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "properties/season_pass.h"
#include "records/season_pass.h"
#include "tables/season_pass.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

// What the screens of the season pass know of it. Its level, experience and end show themselves, wherever a sheet has
// the part "season_head".
namespace SeasonPass {
inline Ref<SeasonCardPublicCfgLoader> Rules() { return ConfigManager::Get<SeasonCardPublicCfgLoader>(); }
inline int Number(std::string_view property) { return MainPlayer()->GetPropInt(property); }
inline int Level() { return Number("SeasonCardLevel"); }
inline bool IsSenior() { return Number("SeasonCardBuyState") == 1; }
inline bool Rests() {  // the last week of a season: levels and prizes stay, but tasks don't count any more
  constexpr int running = 1;
  return Number("SeasonCardState") != running;
}
inline std::string DayOf(int day) {  // of the season's present state, counted from 0
  const int64_t began = MainPlayer()->Get(prop::SeasonCardStateStartZeroTime) * 1000;
  return (ServerTimeManager::ConvertLongToDateTime(began) + TimeSpan::FromDays(day)).ToString("yyyy/MM/dd");
}
inline std::string LastDay() {
  return DayOf((Rests() ? 0 : Rules()->Number("OrderOpenTIme")) + Rules()->Number("OrderRestTIme") - 1);
}
inline std::string LastDayOfTasks() { return DayOf(Rules()->Number("OrderOpenTIme") - 1); }  // while it doesn't rest
inline bool EndsSoon() {  // whoever buys something for this season has little of it
  constexpr int64_t week = 7 * 86'400;  // seconds
  const int64_t rests =
      MainPlayer()->Get(prop::SeasonCardStateStartZeroTime) + int64_t(Rules()->Number("OrderOpenTIme")) * 86'400;
  return !Rests() && rests - ServerTimeManager::GetServerTime() / 1000 < week;
}
inline std::vector<Row<SeasonCardMainCfg>> Levels() {
  return ConfigManager::Get<SeasonCardMainCfgLoader>()->GetInfo(Number("Season"));
}

inline Things PrizeOf(const std::string& text) { return GameItemUtil::AnalyseItemString(text); }

// What a task asks for, and how far the player is.
inline std::string TextOf(const SeasonTasks& task) {
  constexpr int escort = 1, allOfWeek = 33;
  if (task.condition == allOfWeek && task.weekly == 0)
    return GameItemUtil::GetLanguageThenFormat("TongxingzhengJiangliUIPanel_21", {task.times});
  const std::string key = Format("Seasoncard_TaskContent_{0}", {task.condition});
  if (task.condition == escort)
    return GameItemUtil::GetLanguageThenFormat(
        key, {GameItemUtil::GetLanguage(Format("Escort_Level_{0}", {task.tip})), task.progress, task.target});
  return GameItemUtil::GetLanguageThenFormat(key, {task.progress, task.target});
}
inline Row<SeasonCardTaskCfg> RowOf(const SeasonTasks& task) {
  return ConfigManager::Get<SeasonCardTaskCfgLoader>()->GetConfig(task.task);
}
// Done, and all, of those that have the whole season; and whether one can be claimed.
struct TaskCount {
  int done = 0, all = 0;
  bool isWaiting = false;
};
inline TaskCount LongTasks() {
  TaskCount count;
  for (const SeasonTasks& task : SeasonTasks::Of(MainPlayer()))
    if (task.weekly == 0) {
      ++count.all;
      count.done += task.status != SeasonTasks::Running;
      count.isWaiting |= task.status == SeasonTasks::Done;
    }
  return count;
}
// To where a task is done: the screens of the season close.
inline void GoTo(const SeasonTasks& task) {
  const auto row = RowOf(task);
  if (!row || row->HrefEvent == 0) return;
  ClosePanel("TongxingzhengSeasonTaskUIPanel");
  ClosePanel("TongxingzhengSelectUIPanel");
  CallManager("HyperlinkManager", "BeginHyperlink", {row->HrefEvent});
}
}  // namespace SeasonPass
