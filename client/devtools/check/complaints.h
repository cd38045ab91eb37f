#pragma once
#include "platform/scene/node.h"

// Returns the faults that a player would see on an open screen, one sentence each:
//
//   texts that are cut off, hidden, too small, outside their frame or on top of each other
//   raw keys and "{0}"
//   missing pictures
//   buttons that a finger can't reach or easily misses
//   widgets outside their page, card or row, or outside the screen
//
// Lists are checked in their visible part. Intended exceptions are in exceptions.cpp, with their reasons.
std::vector<std::string> Complaints(const Ref<Node>& panel);

// Returns true if an OutOfSight hides the whole panel.
bool IsUnseen(const Ref<Node>& panel);

// Returns true if all pictures and characters on the screens are loaded. Wait for it before you check a screen or take
// a picture.
bool PicturesHaveCome();
