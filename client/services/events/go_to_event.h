#pragma once  // To take the player to a daily event: GoToEvent
#include "tables/daily_activities.h"

// Does what the event's button does: opens a panel, sends a request or starts a walk. First check whether the event's
// scene is on this device, see world/instance_entry.h.
//
//   if (GameItemUtil::IsSceneExsitByEventID(event->EventID)) GoToEvent(*event);
void GoToEvent(const ActiveTimeCfg& event);
