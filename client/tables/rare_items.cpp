/*
 * Registers the loader for the settings of the trader's chest.
 */
#include "tables/rare_items.h"

REGISTER(RareItemCfgLoader);
