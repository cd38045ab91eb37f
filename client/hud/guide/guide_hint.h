#pragma once
#include <span>

#include "behaviour/guides/guide_show_args.h"
#include "platform/scene/rect.h"

// Whether a finger would meet it now, or something in it, or what it is part of: nothing lies on it.
bool CanBeTapped(const Ref<Node>& widget);

// Which way a hint points: the value of the step's "is_rotate".
enum class GuideWay { Right, Up, Left, Down };
Vec2 DirectionOf(GuideWay way);

// A hint of a guide and the widget that it points at. It stands beside the widget, never on it, and always on the
// screen: on the side that the step wants, or on another one where there is room. Frames go around it.
// Where the widget cannot be seen, neither can its hint.
struct GuideHint {
  Ref<Node> holder;  // stands there; the hint itself moves a little within it
  Ref<Node> target;
  Ref<GuideShowArgs> step;

  // Which way it points now. It leaves "exit" free, the way out of the guide.
  GuideWay Follow(const Node& overlay, const Rect& exit) const;
};

struct GuidePlace {
  Vec2 center{0};
  GuideWay way = GuideWay::Right;
};
// `room`, `target` and `kept` are areas of the overlay, `size` is the hint's. It lies on one of `kept` only where no
// other side is free.
GuidePlace PlaceBeside(
    const Box2& room, const Box2& target, Vec2 size, GuideWay wanted, Vec2 offset, std::span<const Box2> kept = {});
