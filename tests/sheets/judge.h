#pragma once
#include "platform/text/text.h"
#include "platform/widgets/describe.h"
#include "platform/widgets/selectable.h"
#include "tests/sheets/screens.h"

// What a player would complain about on the screen that is open now: buttons that are cut off, covered or too
// small for a thumb.
inline std::string Complaints(const Ref<Node>& panel) {
  std::string complaints;
  const float unit = panel->GetAbove<Canvas>()->PixelsPerUnit();
  const Box2 screen = ScreenArea(*panel->GetAbove<Canvas>()->Outermost()->node->GetRect());
  auto complain = [&](const WidgetNote& widget, const std::string& what) { complaints += widget.path + " (" + widget.text + ") " + what + "\n"; };
  for (const WidgetNote& widget : DescribeWidgets(panel)) {
    Ref<Selectable> button = widget.node->Get<Selectable>();
    if (!button || !button->interactable || widget.node->GetAbove<ScrollRect>()) continue;  // what lies in a scroll view moves
    if (!widget.obstacle.empty()) complain(widget, "is " + widget.obstacle);
    const Box2 area = ScreenArea(*widget.node->GetRect());
    if (area.x < screen.x - 1 || area.y < screen.y - 1 || area.Right() > screen.Right() + 1 || area.Top() > screen.Top() + 1) complain(widget, "leaves the screen");
    for (auto& text : widget.node->GetAllBelow<Text>(false)) if (text->Arranged().IsCut()) complain(widget, "has a caption without room");
    for (Vec2 way : {Vec2(0, 49), {0, -49}, {49, 0}, {-49, 0}}) {
      Ref<Node> met = Pointers::At(widget.Middle() + way * unit);
      if (!met || !met->IsBelow(widget.node.get())) complain(widget, "is less than 100 units large, " + std::string(way.x == 0 ? "up and down" : "across"));
    }
  }
  return complaints;
}
