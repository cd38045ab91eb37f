#pragma once  // To make sheets for panels and cells without one: ArrangePanel, ArrangeCell
#include "packer/maker.h"

class Look;

// Writes a sheet for a panel that has none. It shows everything that the panel's class declares. The first rule that
// fits decides:
//
//   lists                           all else next to them, or below if that is a line of buttons
//   a character                     all else next to it
//   more than six buttons alone     tiles
//   a few texts, fields and items,
//   at most three buttons           a dialog, unless it is a page of another panel
//   anything else                   a form, with two columns from seven rows on
std::string ArrangePanel(const ClassInfo& info, const std::string& panel, const Look& look, NewBundle& bundle);

// Writes a sheet for a cell: an item in a grid, a message with several lines, a row of a table, or an entry with a name
// and a note.
std::string ArrangeCell(const ClassInfo& info, const Look& look);
