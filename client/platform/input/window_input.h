#pragma once
#include "platform/window/window.h"

// Hands over to Input what the window has got since the last call, shows its keyboard where text is being
// entered, and returns the events that are not input: Resized, Hidden, Shown, Quit.
std::vector<WindowEvent> PassInputOn(Window& window);
