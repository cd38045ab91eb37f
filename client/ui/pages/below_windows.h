#pragma once  // To change a page by itself, without covering windows that the player has open: BelowWindows
#include "ui/panels/ui_base.h"

// A page that replaces another one opens on top, and would cover an open question or tip. If the page changes by itself
// and not because of a tap, this keeps those windows above it:
//
//   BelowWindows stay(*this, Shown());
//   ShowTabs();
class BelowWindows {
 public:
  BelowWindows(const UIBase& host, const std::vector<std::string>& pages);
  ~BelowWindows();
  BelowWindows(const BelowWindows&) = delete;

 private:
  const std::vector<std::string>& pages_;
  const std::vector<std::string> before_;
  std::vector<std::string> above_;
};
