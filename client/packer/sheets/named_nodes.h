#pragma once
#include "packer/sheets/sheet_writer.h"

// Tells of the rows of tables that name a node which the panel lacks: red points, locked functions, help texts.
void CheckNamedNodes(SheetNode& panel, NewBundle& bundle);
