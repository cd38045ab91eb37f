#include "tables/marriage.h"

REGISTER(MarryBabyCfgLoader);
