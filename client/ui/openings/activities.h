/*
 * Ties the number of an activity to the panel opened for it.
 */
#pragma once
#include "core/opening.h"

struct SeeFestival {
  int activity = 0;
  OPENS("FestivalActivityPanel", activity);
};
