#pragma once  // To show the time left in an activity: ShowActivityTime; by the days of the server: ShowActivityDays
#include "tables/activities.h"
#include "ui/text/time_left.h"

// If the server has sent no times, the text doesn't change.
void ShowActivityTime(WidgetOf<Text> text, int activity);
void ShowActivityDays(WidgetOf<Text> text, const INewActivityXmlLoader& activity);
