#pragma once
#include "hud/tracker/cells.h"
#include "services/tasks/task_book.h"

// What a row of the tracker says about a task, or about an entry that invites to take one.
void ShowTaskRow(CityPanelTaskCell& cell, int task);
bool IsShowPower();  // the player could become stronger, and sees nowhere yet how
