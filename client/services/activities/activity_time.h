#pragma once  // To count down to the end of an activity: ShowActivityTime; of one that goes by the days of the server: ShowActivityDays
#include "tables/activities.h"
#include "ui/text/time_left.h"

// Where the server tells no time of it, the text stays as it is.
void ShowActivityTime(WidgetOf<Text> text, int activity);
void ShowActivityDays(WidgetOf<Text> text, const INewActivityXmlLoader& activity);
