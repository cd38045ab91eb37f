/*
 * Turns "opens" values into PanelButton components. AddDoors goes down to the deepest nodes first,
 * takes the value out of the node, checks the panel's name with IsScreen, and gives the full text,
 * page included, to the first button that ButtonOf finds.
 */
#include "packer/sheets/doors.h"

#include "base/text.h"
#include "packer/sheets/samples.h"
#include "ui/panels/ui_base.h"

// Without a "(" find returns npos, so the whole text is the name.
// "SportsHallPanel(ArenaMainPanel)" gives "SportsHallPanel".
static std::string_view PanelOf(std::string_view opens) { return Trim(opens.substr(0, opens.find('('))); }

bool IsScreen(std::string_view opens, NewBundle& bundle) {
  const std::string_view panel = PanelOf(opens);
  return IsA<UIBase>(bundle.Class(panel)) || !bundle.Files("panels", "/" + std::string(panel) + ".sheet").empty();
}

static SheetNode* ButtonOf(SheetNode& node) {
  if (node.Find("TriggerListener")) return &node;
  for (auto& below : node.below)
    if (SheetNode* button = ButtonOf(*below)) return button;
  return nullptr;
}

void AddDoors(SheetNode& top, NewBundle& bundle, SheetWriter& writer) {
  // The value of `top` itself isn't read here. The top node of a cell gets its turn when this runs
  // for the panel around it.
  for (auto& node : top.below) {
    AddDoors(*node, bundle, writer);
    auto door = node->place.find("opens");
    if (door == node->place.end()) continue;
    const Given opens = std::move(door->second);
    node->place.erase(door);  // removed, because a cell with its own sheet comes here again with its panel
    if (opens.text.empty()) continue;  // the panel's class opens the screen itself
    SheetNode* button = ButtonOf(*node);
    if (!IsScreen(opens.text, bundle))
      writer.Complain(*opens.line,
          Format("there is no screen {0}{1}",
              {PanelOf(opens.text), OrNearest(PanelOf(opens.text), bundle.Assets("NodeTemplate", "ui/"))}));
    else if (!button) writer.Complain(*opens.line, "opens= works only on a button");
    else button->components.push_back({"PanelButton", opens.line, true, {{"opens", opens}}});
  }
}
