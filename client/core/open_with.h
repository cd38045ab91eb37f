#pragma once  // To open a panel that your room doesn't know, and call an operation of it: OpenWith
#include "core/panels.h"

// OpenWith("RankMainPanel", "ShowPanelInfo", {page});
inline void OpenWith(std::string_view panel, std::string_view operation, const PooledList& args = {}) {
  if (OpenOwnPanel(panel)) CallPanel(panel, operation, args);
}

// The same, but one that is open already doesn't begin anew.
inline void CallOpen(std::string_view panel, UILAYER layer, std::string_view operation, const PooledList& args = {}) {
  if (GetPanel(panel) || OpenPanel(panel, layer)) CallPanel(panel, operation, args);
}
