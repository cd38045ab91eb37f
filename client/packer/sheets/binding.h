#pragma once
#include "packer/sheets/sheet_writer.h"

// Finds the widgets that a panel or cell declares among the nodes of its sheet, and writes down where
// they are (see ui/manifest.h). A widget is the component of its kind on the node of its name, or on the
// first node in that one. Several are those on the nodes in a node of their name, or all with "as=tabs".
// What is missing is told, unless the sheet says "without=progress". Where one widget stands in the node of its name,
// "inside" says how many steps lie between them, so that SetActive hides and shows that whole node.
//
// Components that the sheet adds with "+" get the nodes that their fields are called like, from those below them.
// Of several nodes with one name the sheet's own comes first, then those that its parts have made, and last one that
// is something else already: by "as=", or for an added component.
//
// A class that looks for a node by its place says so beside the widget, WIDGET(Text, count, "num/num_value").
void BindWidgets(SheetNode& top, const ClassInfo& info, SheetWriter& writer);

std::string_view CellIn(const Widget& widget);  // the class of a list's cells
std::string_view PathOf(const Widget& widget);

// What is wrong with calling a handler so at a tap, "OnClickTab(2)" or "OnClickTake"; "" when nothing is.
std::string MistakeOfCall(const Handler& handler, std::string_view call, bool isTap);

// Tells of the handlers of a class that nothing calls: somebody has forgotten a button.
void CheckHandlers(const SheetNode& top, const ClassInfo& info, SheetWriter& writer);

// A handler that a class has for its sheet, and what the event tells it: nothing more than the click, a number,
// whether something is on, a text; or it wants a fixed value, "OnClickTab(2)".
enum class SheetEvent { Click, Number, Switch, Text, Argument };
struct SheetHandler {
  std::string name;
  SheetEvent event;
};
std::vector<SheetHandler> HandlersForSheet(const ClassInfo& info);  // without those that every panel has
