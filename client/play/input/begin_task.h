#pragma once  // To start a quest from any panel, wherever the player is: BeginTask

// Works like a tap on the quest in the tracker of the main screen. Trials have no tracker, so the player leaves the
// trial first and starts the quest outside.
void BeginTask(int task);
