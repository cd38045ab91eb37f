#pragma once  // What a cell of a list is that nobody has written a sheet for; the list around it is made to fit
#include "packer/sheets/sheet_lines.h"

enum class CellKind {
  Item,  // in a grid
  Message,  // with as many lines as it has
  Table,  // a line of a table, whose columns have captions above the list
  Entry  // a name and a note
};
CellKind KindOf(const Offers& offers);

// The texts of a line of a table, as they stand there and in the line of captions; and the room that one takes.
Offers TakeColumns(Offers& offers);
std::string WidthOf(const Offer& column);
