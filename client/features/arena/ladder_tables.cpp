/*
 * Registers the loaders of the ladder's general settings and its quests.
 */
#include "features/arena/ladder_tables.h"

REGISTER(LadderPublicCfgLoader);
REGISTER(LadderTaskCfgLoader);
