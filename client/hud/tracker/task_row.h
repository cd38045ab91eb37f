#pragma once
#include "hud/tracker/cells.h"
#include "services/tasks/task_book.h"

// Fills a row of the tracker: a quest, or an entry that invites the player to accept one.
void ShowTaskRow(CityPanelTaskCell& cell, int task);
bool IsShowPower();  // there are ways to become stronger, and the player's functions are folded
