/*
 * Registers the loader of what beast equipment gains at each place.
 */
#include "tables/companion_gear.h"

REGISTER(BeastEquipPropCfgLoader);
