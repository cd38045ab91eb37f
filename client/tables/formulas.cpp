/*
 * Registers the loader for the rows of costs and bonuses by level.
 */
#include "tables/formulas.h"

REGISTER(FormulaCfgLoader);
