#pragma once
#include "packer/sheets/sheet_writer.h"

// Finds the widgets that a panel or cell declares, and writes their paths for ui/manifest.h. A widget is the component
// of its kind on the node with its name, or on the first such node inside. A list of widgets means the nodes inside the
// node with its name, or all nodes with "as=tabs". Missing widgets are reported, unless the sheet says
// "without=progress". If the widget is inside the node with its name, "inside" is the number of levels between them, so
// that SetActive hides and shows the whole node.
//
// Components added with "+" get the nodes that have the names of their fields, from the nodes below them.
// If several nodes have a name, those written in the sheet come first, then those from its parts. Nodes that are
// already used come last: by "as=", or by an added component.
//
// If a class needs a node at a certain path, it names the path: WIDGET(Text, count, "num/num_value").
void BindWidgets(SheetNode& top, const ClassInfo& info, SheetWriter& writer);

std::string_view CellIn(const Widget& widget);  // returns the class of a list's cells
std::string_view PathOf(const Widget& widget);

// Returns what is wrong with a call in a sheet, such as "OnClickTab(2)" or "OnClickTake", or "".
std::string MistakeOfCall(const Handler& handler, std::string_view call, bool isTap);

// Reports handlers that nothing in the sheet calls, because a button may be missing.
void CheckHandlers(const SheetNode& top, const ClassInfo& info, SheetWriter& writer);

// A handler that a class has for its sheet, and its argument: only the click, a number, on or off, a text, or a fixed
// value as in "OnClickTab(2)".
enum class SheetEvent { Click, Number, Switch, Text, Argument };
struct SheetHandler {
  std::string name;
  SheetEvent event;
};
std::vector<SheetHandler> HandlersForSheet(const ClassInfo& info);  // without those that every panel has
