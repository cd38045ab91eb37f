/*
 * Registers the loaders of the grade and title tables.
 */
#include "features/honours/honour_tables.h"

REGISTER(GradeMainCfgLoader);
REGISTER(TitleMainCfgLoader);
