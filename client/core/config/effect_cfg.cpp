/*
 * Registers the loader that finds particle effects by their ID.
 */
#include "core/config/effect_cfg.h"

REGISTER(EffectCfgLoader);
