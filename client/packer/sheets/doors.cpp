#include "packer/sheets/doors.h"

#include <algorithm>

#include "base/text.h"
#include "packer/sheets/to_come.h"

static std::string_view PanelOf(std::string_view opens) { return Trim(opens.substr(0, opens.find('('))); }

bool IsScreen(std::string_view opens, NewBundle& bundle) {
  const std::string_view panel = PanelOf(opens);
  if (bundle.Class(panel) || !bundle.Files("panels", "/" + std::string(panel) + ".sheet").empty()) return true;
  const std::vector<std::string> lists = bundle.Files("panels", "to_come.txt");
  return std::ranges::any_of(lists, [&](auto& list) { return std::ranges::count(PanelsToCome(bundle.Read(list)), panel) > 0; });
}

static SheetNode* ButtonOf(SheetNode& node) {
  if (node.Find("TriggerListener")) return &node;
  for (auto& below : node.below) if (SheetNode* button = ButtonOf(*below)) return button;
  return nullptr;
}

void AddDoors(SheetNode& top, NewBundle& bundle, SheetWriter& writer) {
  for (auto& node : top.below) {
    AddDoors(*node, bundle, writer);
    auto door = node->place.find("opens");
    if (door == node->place.end()) continue;
    const Given opens = std::move(door->second);
    node->place.erase(door);  // a cell comes here once with its own sheet, and again with the panel
    SheetNode* button = ButtonOf(*node);
    if (!IsScreen(opens.text, bundle)) writer.Complain(*opens.line, "there is no screen " + std::string(PanelOf(opens.text)) + ", and none to come in panels/to_come.txt");
    else if (!button) writer.Complain(*opens.line, "only a button opens a screen");
    else button->components.push_back({"PanelButton", opens.line, true, {{"opens", opens}}});
  }
}
