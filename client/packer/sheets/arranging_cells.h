#pragma once  // To know what kind of cell a class without a sheet has, so that its list fits it: KindOf
#include "packer/sheets/sheet_lines.h"

enum class CellKind {
  Item,  // an item in a grid
  Message,  // a message, with a line for each text
  Table,  // a row of a table, with captions above the list
  Entry  // a name and a note
};
CellKind KindOf(const Offers& offers);

// Takes the texts of a table's row in their order, which is also that of the captions. WidthOf returns the width of
// one.
Offers TakeColumns(Offers& offers);
std::string WidthOf(const Offer& column);
