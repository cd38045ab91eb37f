#pragma once
#include "platform/window/window.h"

// Passes the window's new input events to Input, and shows the keyboard while text is entered. Returns the other
// events: Resized, Hidden, Shown, FocusLost, Quit.
std::vector<WindowEvent> PassInputOn(Window& window);
