/*
 * Registers the three marker components; the tracking of what is shown lives in Shown.
 */
#include "ui/look/open_window.h"

REGISTER(OpenWindow);
REGISTER(WindowTitle);
REGISTER(WindowPurses);
