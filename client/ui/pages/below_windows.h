#pragma once  // To change a page by itself, below the windows that the player has opened above it: BelowWindows
#include "ui/panels/ui_base.h"

// A page that takes the place of another one comes on top, also of a question or a tip that is open above. Where a page
// changes because something has ended, and not by a tap, those stay above:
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
