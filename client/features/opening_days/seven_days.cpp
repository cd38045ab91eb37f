/*
 * Works out the state of seven days: locks follow from the time since the start, news from
 * sub-activities whose reward can be claimed. Locks are set first, because a locked day reports no
 * news.
 */
#include "features/opening_days/seven_days.h"

#include "services/activities/new_activity_manage.h"

std::array<TaskDay, 7> DaysOf(const Ref<INewActivityXmlLoader>& activity) {
  constexpr int lengthOfDay = 86400;
  std::array<TaskDay, 7> days;
  const auto info = INewActvity::GetOpenInfo(activity->ActivityId);
  // A start 90000 seconds ago gives 1 + 90000 / 86400 = 2, so days 3 to 7 are locked. Without open
  // info just day 1 is open.
  const int today =
      info ? 1 + int((ServerTimeManager::GetCurrDateTime() - info->startTime).TotalSeconds()) / lengthOfDay : 1;
  for (int day = 1; day <= 7; ++day) days[size_t(day - 1)].isLocked = day > today;
  auto tasks = activity.As<activity_template_7Loader>();
  if (!tasks || !NewActivityManage::IsActivityOpen(activity->ActivityId)) return days;
  for (auto& part : *NewActivityManage::GetSubActivityInfoS(activity->ActivityId)) {
    const auto row = part->Status == NewActivityStatus::Suc ? tasks->GetActivityRow(part->ActivityKey) : nullptr;
    const int day = row ? ParseInt(row->dayTime) : 0;
    if (day >= 1 && day <= 7) days[size_t(day - 1)].hasNews = !days[size_t(day - 1)].isLocked;
  }
  return days;
}
