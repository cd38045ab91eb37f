/*
 * Registers the loaders of grades, titles and the bonus rows both refer to.
 */
#include "tables/honours.h"

REGISTER(GradeMainCfgLoader);
REGISTER(TitleMainCfgLoader);
REGISTER(GradePropCfgLoader);
