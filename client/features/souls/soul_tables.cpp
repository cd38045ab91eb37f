/*
 * Registers SoulMainCfgLoader; the header included here brings in its declaration.
 */
#include "features/souls/soul_tables.h"

REGISTER(SoulMainCfgLoader);
