/*
 * Registers the loader of the escort table, whose class comes from the header.
 */
#include "features/escort/escort_tables.h"

REGISTER(EscortMainCfgLoader);
