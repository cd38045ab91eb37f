#pragma once
#include <array>

#include "tables/activities.h"

// The seven days of an activity, from its beginning on: which have not come yet, and on which there is something to
// take.
struct TaskDay {
  bool isLocked = false, hasNews = false;
};
std::array<TaskDay, 7> DaysOf(const Ref<INewActivityXmlLoader>& activity);
