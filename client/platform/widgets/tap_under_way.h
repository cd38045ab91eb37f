#pragma once  // To know whether the player has just asked for what begins, or it begins by itself: TapUnderWay

// Which tap on a screen is being answered now, counted from 1 on; 0: none. What it begins, the player wants.
int TapUnderWay();
