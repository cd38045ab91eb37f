#include "ui/widgets/keeps_clear.h"

#include "base/clock.h"
#include "platform/text/text.h"

REGISTER(KeepsClear);

Box2 WorldAreaOf(const Node& node, const Box2& area) {
  const Vec3 low = node.ToWorld({area.x, area.y, 0}), high = node.ToWorld({area.x + area.width, area.y + area.height, 0});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Box2 KeepsClear::Area() const {
  Box2 area = node->GetRect()->Area();
  if (Ref<Text> words = node->Get<Text>()) area.width = std::min(area.width, words->PreferredWidth());
  return WorldAreaOf(*node, area);
}

bool KeepsClear::Meets(const Box2& area) {
  static int frame = -1;
  static std::vector<Box2> taken;  // many ask in every frame
  if (std::exchange(frame, FrameClock::Frame()) != FrameClock::Frame()) {
    taken.clear();
    for (const KeepsClear* one : all_) taken.push_back(one->Area());
  }
  return std::ranges::any_of(taken, [&](const Box2& other) {
    return area.x < other.x + other.width && other.x < area.x + area.width && area.y < other.y + other.height && other.y < area.y + area.height;
  });
}
