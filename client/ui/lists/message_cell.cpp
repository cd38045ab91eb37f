/*
 * Registers a cell with one text and no behaviour of its own.
 */
#include "ui/lists/message_cell.h"

REGISTER(FactionWarehouseMsgCell);
