#pragma once  // To let the player begin with a task by a tap on some screen, wherever he is: BeginTask

// As if he had tapped on it beside the tasks on the main screen. Trials don't have these: he leaves, and begins once he is
// outside.
void BeginTask(int task);
