#pragma once  // Makes the sheets of panels and cells that nobody has written one for
#include "packer/maker.h"

class Look;

// The sheet of a panel or cell that nobody has written one for: all that its class declares, arranged into a
// tidy, working screen by these rules, the first that fits:
//
//   lists                           beside them all the rest, or below them when it is a line of buttons
//   a figure                        the rest beside it
//   more than six buttons alone     tiles
//   a few texts, fields and items,
//   three buttons at most           a dialog, unless it is a page of another panel
//   anything else                   a form, in two columns from seven rows on
std::string ArrangePanel(const ClassInfo& info, const std::string& panel, const Look& look, NewBundle& bundle);

// A cell is an item in a grid, a message with as many lines as it has, a line of a table, or else an entry with a
// name and a note.
std::string ArrangeCell(const ClassInfo& info, const Look& look);
