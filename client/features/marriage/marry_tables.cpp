/*
 * Registers MarryBabyCfgLoader and has no other logic of its own.
 */
#include "features/marriage/marry_tables.h"

REGISTER(MarryBabyCfgLoader);
