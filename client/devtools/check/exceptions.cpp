#include "devtools/check/exceptions.h"

#include <algorithm>

// The shorter this list, the better: most complaints are mended where they come from.
static constexpr struct {
  std::string_view panel, complaint, reason;  // a part of the complaint
} exceptions[] = {
    {"GuidePanel", "tip hangs out of", "the arrow of a hint stands on its edge"},
    {"DroppedItemPanel", "is cut off at an edge", "names of things stand where those lie"},
    {"CityTaskUIPanel", "task_info/particular", "the longest names end with dots: a tap leads to who bears them"},
    {"SystemMessagePanel", "strips/", "tips and what was paid for run through their strip"},
    {"StartTaskPanel", "photo hangs off the screen", "the picture behind the scroll is as high as the screen, and wider"},
    {"FactionAnimationPanel", "hangs off the screen", "lanterns rise from below it and fly away above"},
};

bool IsMeant(std::string_view panel, std::string_view complaint) {
  return std::ranges::any_of(exceptions, [&](auto& exception) {
    return exception.panel == panel && complaint.find(exception.complaint) != complaint.npos;
  });
}
