#pragma once  // To count down to the end of an activity: ShowActivityTime; of one that goes by the days of the server: ShowActivityDays
#include "tables/activities.h"
#include "ui/text/time_left.h"

void ShowActivityTime(WidgetOf<Text> text, int activity, const Callback<void()>& onOver = {});
void ShowActivityDays(WidgetOf<Text> text, const INewActivityXmlLoader& activity);
