#pragma once
#include "packer/sheets/sheet_writer.h"

// Handles "opens=RidingSelectPanel": the node's button opens that screen. Reports screens that don't exist and aren't
// planned.
bool IsScreen(std::string_view opens, NewBundle& bundle);  // `opens` may have a page: "SportsHallPanel(ArenaMainPanel)"
void AddDoors(SheetNode& top, NewBundle& bundle, SheetWriter& writer);
