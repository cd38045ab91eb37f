/*
 * Registers the picture cell, whose behaviour is all in its header.
 */
#include "kits/companions/beauty_panel_cell.h"

REGISTER(BeautyPanelCell);
