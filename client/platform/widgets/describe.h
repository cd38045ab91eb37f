#pragma once
#include <string>
#include <vector>

#include "platform/scene/node.h"

// Describes a widget for tools: scripts, tests, the console.
struct WidgetNote {
  Ref<Node> node;
  std::string path;   // relative to the node that was asked about
  std::string kind;   // the class, such as "Button" or "Text"
  std::string text;   // the visible text; passwords are masked
  std::string value;  // such as "on" or "0.5"
  Box2 area;          // the visible part, in pixels from the lower left corner
  // Why a tap at its middle doesn't reach it, such as "hidden" or "covered by List/Row". Empty if it does.
  std::string obstacle;
  Vec2 Middle() const { return {area.x + area.width / 2, area.y + area.height / 2}; }
};

std::string PathTo(const Node& node, const Node* root = nullptr);  // the path below `root`, or from the top
WidgetNote DescribeWidget(const Ref<Node>& node);  // also works for hidden nodes
// Describes all shown widgets on `root` and below, in the order of the tree.
std::vector<WidgetNote> DescribeWidgets(const Ref<Node>& root);
