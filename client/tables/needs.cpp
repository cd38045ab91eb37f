/*
 * Registers the table that turns a reward into its replacement items.
 */
#include "tables/needs.h"

REGISTER(InsteadCfgLoader);
