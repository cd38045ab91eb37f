#include "tables/tasks.h"

REGISTER(TaskMainCfgLoader);
REGISTER(RingMainCfgLoader);
