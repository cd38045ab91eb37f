#include "tables/escort.h"

REGISTER(EscortMainCfgLoader);
