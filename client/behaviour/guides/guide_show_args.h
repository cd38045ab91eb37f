#pragma once
#include "base/registry.h"

// A step of the tutorial: a hint, and the widget that it points to. The overlay "GuidePanel" shows it.
class GuideShowArgs : public Object {
 public:
  using Family = GuideShowArgs;
  NAMES(int, guide_id, "guide_main_cfg");
  FIELD(int, show_type);              // 0 hand, 1 frame, 2 arrow, 3 bubble, 4 model, 5 bubble without an arrow
  FIELD(int, guide_obj_type);
  FIELD(std::string, guide_obj_args);  // the path of the widget, beginning with the panel
  FIELD(int, width);
  FIELD(int, height);
  FIELD(int, offset_right);
  FIELD(int, offset_up);
  FIELD(int, is_rotate);              // 0 right, 1 up, 2 left, 3 down
  FIELD(int, is_need_tween);
  FIELD(int, is_need_skip);
  NAMES(std::string, content, "text");  // the text of the bubble

  std::string guidePanelName() const {
    const size_t end = guide_obj_args.find('/');
    return end == std::string::npos ? "" : guide_obj_args.substr(0, end);
  }
};
