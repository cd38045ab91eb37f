/*
 * Registers CommonEventShowLoader, whose code comes in through the header.
 */
#include "features/instances/event_show_table.h"

REGISTER(CommonEventShowLoader);
