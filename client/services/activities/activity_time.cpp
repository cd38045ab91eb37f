/*
 * Shows a countdown to the end of an activity, or a fixed text when there is nothing to count down
 * to. The end comes from the player's records or from the day on which the server opened.
 */
#include "services/activities/activity_time.h"

#include "services/activities/new_activity_manage.h"
#include "ui/widgets/shortcuts.h"

void ShowActivityTime(WidgetOf<Text> text, int activity) {
  const auto info = INewActvity::GetOpenInfo(activity);
  if (!info) return;
  const DateTime now = ServerTimeManager::GetCurrDateTime();
  if (info->startTime < now && now < info->endTime) return ShowTimeLeft(text, info->endTime, ActivityTime);
  StopTime(text);
  SetText(text, GameItemUtil::GetLanguage(ActivityTime.over));
}

void ShowActivityDays(WidgetOf<Text> text, const INewActivityXmlLoader& activity) {
  const Ref<NewActivityManage> manager = NewActivityManage::Instance();
  TimeLook look = ActivityTime;
  look.text = "activity_Cumulative_03";
  // With GoingDay 7, day 7 still has a countdown. It ends seven days after the start of the
  // opening date, when day 8 begins.
  if (activity.GoingDay >= manager->serverOpenDay)
    return ShowTimeLeft(text, manager->openServerTime.Date() + TimeSpan::FromDays(activity.GoingDay), look);
  StopTime(text);
  SetText(text, GameItemUtil::GetLanguage(look.over));
}
