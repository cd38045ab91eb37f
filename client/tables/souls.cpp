#include "tables/souls.h"

REGISTER(SoulMainCfgLoader);
