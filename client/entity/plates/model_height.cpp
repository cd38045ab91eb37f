/*
 * Registers the loader whose model heights decide where plates float.
 */
#include "entity/plates/model_height.h"

REGISTER(ModelHeightLoader);
