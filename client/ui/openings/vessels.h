/*
 * Ties two panels to the number of the same vessel.
 */
#pragma once
#include "core/opening.h"

struct RaiseChosenVessel {
  int vessel = 0;
  OPENS("HorcruxIntensifyPanel", vessel);
};

struct WriteOnChosenVessel {
  int vessel = 0;
  OPENS("HorcruxEnchantmentPanel", vessel);
};
