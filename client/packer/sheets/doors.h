#pragma once
#include "packer/sheets/sheet_writer.h"

// "opens=RidingSelectPanel" on a node makes the button that it has open that screen. Tells of a screen that is neither
// there nor to come.
bool IsScreen(std::string_view opens, NewBundle& bundle);  // "SportsHallPanel(ArenaMainPanel)"
void AddDoors(SheetNode& top, NewBundle& bundle, SheetWriter& writer);
