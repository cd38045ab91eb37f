#pragma once
#include <string>
#include <vector>

#include "platform/scene/node.h"

// What tools see of a screen: scripts, tests, the console.
struct WidgetNote {
  Ref<Node> node;
  std::string path;   // below the node that was asked about
  std::string kind;   // "Button", "Text"
  std::string text;   // what a player reads there; passwords are masked
  std::string value;  // "on", "0.5"
  Box2 area;          // the part that is seen, in pixels from the lower left corner
  // why a tap at its middle does not reach it: "hidden", "covered by List/Row" ...; empty: it does
  std::string obstacle;
  Vec2 Middle() const { return {area.x + area.width / 2, area.y + area.height / 2}; }
};

std::string PathTo(const Node& node, const Node* root = nullptr);  // from below that node, or from the top
WidgetNote DescribeWidget(const Ref<Node>& node);  // of a hidden one too
// the shown ones on it and below, in the order of the tree
std::vector<WidgetNote> DescribeWidgets(const Ref<Node>& root);
