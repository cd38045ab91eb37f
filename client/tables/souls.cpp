#include "tables/souls.h"

REGISTER(SoulMainCfgLoader);
REGISTER(SoulBoxCfgLoader);
REGISTER(SoulAttributeFormulaCfgLoader);
REGISTER(PropspiritCfgLoader);
