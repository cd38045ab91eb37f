#pragma once
#include "packer/sheets/sheet_writer.h"

// Reports table rows that name a missing node of the panel: red points, locked functions, help texts.
void CheckNamedNodes(SheetNode& panel, NewBundle& bundle);
