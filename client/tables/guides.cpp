/*
 * Registers the loaders for the parts of the tutorial and for the clicks that end them.
 */
#include "tables/guides.h"

REGISTER(GuideMainCfgLoader);
REGISTER(GuideFinishCoditionLoader);
