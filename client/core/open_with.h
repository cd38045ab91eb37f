#pragma once  // To open a panel that your folder may not include, and call one of its operations: OpenWith
#include "core/panels.h"

// Example: OpenWith("RankMainPanel", "ShowPanelInfo", {page});
inline void OpenWith(std::string_view panel, std::string_view operation, const PooledList& args = {}) {
  if (OpenOwnPanel(panel)) CallPanel(panel, operation, args);
}

// The same, but a panel that is open already isn't restarted.
inline void CallOpen(std::string_view panel, UILAYER layer, std::string_view operation, const PooledList& args = {}) {
  if (GetPanel(panel) || OpenPanel(panel, layer)) CallPanel(panel, operation, args);
}
