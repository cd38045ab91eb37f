#include "tables/escort.h"

REGISTER(EscortMainCfgLoader);
REGISTER(EscortLevelCfgLoader);
