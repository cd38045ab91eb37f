/*
 * Registers the loader for red packet kinds, found by TypeID.
 */
#include "tables/red_packets.h"

REGISTER(RedPocketCfgLoader);
