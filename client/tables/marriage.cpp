#include "tables/marriage.h"

REGISTER(MarryBabyCfgLoader);
REGISTER(MarryMainCfgLoader);
