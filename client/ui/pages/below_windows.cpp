/*
 * Notes the active windows above the host in its layer, and shows them again at the end of the
 * scope if the list of pages has changed.
 */
#include "ui/pages/below_windows.h"

#include "ui/panels/panel_manager.h"

BelowWindows::BelowWindows(const UIBase& host, const std::vector<std::string>& pages) : pages_(pages), before_(pages) {
  bool isAbove = false;
  for (auto& panel : PanelManager::OpenPanels()) {
    if (!panel) continue;
    if (isAbove && panel->uiLayer == host.uiLayer && panel->node->IsActive() &&
        std::ranges::count(before_, panel->uiName) == 0)
      above_.push_back(panel->uiName);
    isAbove |= panel.get() == &host;
  }
}
BelowWindows::~BelowWindows() {
  // `pages_` refers to the caller's list, which must outlive this object.
  if (pages_ != before_)
    for (const std::string& panel : above_) PanelManager::ShowPanel(panel);
}
