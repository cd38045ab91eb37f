/*
 * Checks the listed panels again whenever a panel opens or closes, and hides this node or ends the
 * hiding accordingly.
 */
#include "ui/look/waits_for.h"

#include "ui/panels/panel_manager.h"

REGISTER(WaitsFor);

void WaitsFor::OnCreate() {
  events_.Listen(GameEventTypes::OpenPanelEvent, {this, [this](GameEventTypes, QuickVarList&) { Look(""); }});
  events_.Listen(GameEventTypes::ClosePanelEvent, {this, [this](GameEventTypes, QuickVarList& args) {
    const auto [closed] = ArgumentsAs<std::string>(args);
    Look(closed);
  }});
}

void WaitsFor::Look(std::string_view closed) {
  // Hide and End are called at every such event, even if the answer hasn't changed.
  const bool waits = std::ranges::any_of(
      panels, [&](const std::string& panel) { return panel != closed && PanelManager::IsOpen(panel); });
  if (waits) self_.Hide({node->name});
  else self_.End();
}
