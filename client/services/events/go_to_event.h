#pragma once  // To lead the player to an event of the day: GoToEvent
#include "tables/daily_activities.h"

// What its button does, wherever that stands: a screen, a request to the server, or a way there. Whether the event's
// scene is on this device is asked before, see world/instance_entry.h.
//
//   if (GameItemUtil::IsSceneExsitByEventID(event->EventID)) GoToEvent(*event);
void GoToEvent(const ActiveTimeCfg& event);
