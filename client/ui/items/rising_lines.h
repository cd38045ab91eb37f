#pragma once  // To show what a level gives, and what the next one makes of it: ShowRising, the part rising
#include <string>
#include <vector>

#include "platform/scene/node.h"

// In the sheet "gains: column" with a "rising" in it, in the class WIDGET(Rect, gains):
//
//   ShowRising(ui.gains->node, RisingOf(level->Props(), next ? next->Props() : std::vector<int64_t>()));
struct RisingLine {
  std::string name, now, next;
};  // without `next` it stays as it is
using RisingLines = std::vector<RisingLine>;
RisingLines RisingOf(const std::vector<int64_t>& now, const std::vector<int64_t>& next);  // packed bonuses
void ShowRising(const Ref<Node>& rows, const RisingLines& lines);
