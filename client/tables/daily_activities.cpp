/*
 * Prepares the rows for daily activities by splitting their comma-separated texts into lists, and
 * answers lookups by type, by day and by time window.
 */
#include "tables/daily_activities.h"

#include "base/text.h"

REGISTER(ActiveAwardCfgLoader);
REGISTER(ActiveMainCfgLoader);
REGISTER(ActiveTimeCfgLoader);
REGISTER(ActiveOverviewCfgLoader);
REGISTER(ActiveShowCfgLoader);
REGISTER(ActivityPushCfgLoader);

void ActiveMainCfg::Init() {
  for (std::string_view argument : SplitList(BtnArgs, ',')) btnOtherArgs.emplace_back(argument);
  // Without this return, front() and erase() below would act on an empty vector.
  if (btnOtherArgs.empty()) return;
  // "ForgePanel,2" becomes the panel "ForgePanel" and the arguments {"2"}.
  btnArgs = btnOtherArgs.front();
  btnOtherArgs.erase(btnOtherArgs.begin());
}
void ActiveTimeCfg::Init() {
  // An unreadable day becomes -1, which equals no day from 0 to 6.
  for (std::string_view day : SplitList(OpenDays, ',')) openDays.push_back(ToNumber<int>(day).value_or(-1));
}
std::vector<ActiveTimeCfg::Window> ActiveTimeCfg::Windows() const {
  std::vector<Window> windows{
      {BeginTime, EndTime}, {BeginTime2, EndTime2}, {BeginTime3, EndTime3}, {BeginTime4, EndTime4}};
  // Unused windows are recognised by their empty begin alone. Later ones move up, so an index in
  // the result need not match the number in the field names.
  std::erase_if(windows, [](const Window& window) { return window.first.empty(); });
  return windows;
}
void ActiveOverviewCfg::Init() {
  for (std::string_view activity : SplitList(Activity, ',')) activityList.emplace_back(activity);
}

Row<ActiveTimeCfg> ActiveTimeCfgLoader::GetConfig(int type) const {
  Row<ActiveTimeCfg> last;
  for (auto& [id, row] : GetData())
    if (row.Type == type) last = &row;
  return last;
}
Row<std::vector<std::string>> ActiveOverviewCfgLoader::GetActivities(int day) const {
  auto row = GetConfig(day);
  return row ? &row->activityList : nullptr;
}
