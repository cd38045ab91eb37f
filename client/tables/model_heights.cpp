/*
 * Registers the loader of model heights, whose rows are keyed by model name.
 */
#include "tables/model_heights.h"

REGISTER(ModelHeightLoader);
