/*
 * Registers the loaders of the ladder's settings and tasks.
 */
#include "tables/ladder.h"

REGISTER(LadderPublicCfgLoader);
REGISTER(LadderTaskCfgLoader);
