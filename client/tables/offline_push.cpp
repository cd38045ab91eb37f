/*
 * Registers the loader whose rows name the events for offline notices.
 */
#include "tables/offline_push.h"

REGISTER(OfflinePushCfgLoader);
