#include "tables/transfers.h"

REGISTER(TransferProfessionCfgLoader);
