/*
 * Registers the loaders for catches and for the public fishing values.
 */
#include "tables/fishing.h"

REGISTER(FishGameCfgLoader);
REGISTER(FishGamePublicLoader);
