/*
 * Keeps track of the rectangles that enabled KeepsClear components occupy, and tests other areas
 * against them. OnEnable and OnDisable maintain the shared list all_. Meets uses the boxes that
 * Taken collects once per frame, while IsTaken and TakenBeside measure anew at each call.
 */
#include "ui/widgets/keeps_clear.h"

#include "base/clock.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas_group.h"

REGISTER(KeepsClear);

Box2 WorldAreaOf(const Node& node, const Box2& area) {
  const Vec3 low = node.ToWorld({area.x, area.y, 0}),
             high = node.ToWorld({area.x + area.width, area.y + area.height, 0});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsClear(const Node& node) {
  for (const Node* at = &node; at; at = at->Parent().get())
    if (Ref<CanvasGroup> group = at->Get<CanvasGroup>(); group && group->opacity <= 0) return true;
  return false;
}

Box2 KeepsClear::AreaOf(const Node& node) {
  Box2 area = node.GetRect()->Area();
  if (Ref<Text> words = node.Get<Text>()) {
    const float width = std::min(area.width, words->PreferredWidth());
    const int across = int(words->align.Get()) % 3;  // left, centre, right
    // The free width is split by the alignment: words of 80 in a width of 200 leave 120, so the
    // area moves by 0, 60 or 120.
    area.x += (area.width - width) * float(across) / 2;
    area.width = width;
  }
  return WorldAreaOf(node, area);
}

bool KeepsClear::HoldsSomething() const {
  if (IsClear(*node)) return false;
  const Ref<Text> words = node->Get<Text>();
  return words ? !words->Caption().empty() : bool(node->GetBelow<Graphic>(false));
}

const std::vector<Box2>& KeepsClear::Taken() {
  static int frame = -1;
  static std::vector<Box2> taken;  // many ask in every frame
  // The exchange returns the frame of the last call, so only the first call in a frame collects
  // the boxes. Changes later in that frame show up in the next one.
  if (std::exchange(frame, FrameClock::Frame()) != FrameClock::Frame()) taken = TakenBeside(nullptr);
  return taken;
}
std::vector<Box2> KeepsClear::TakenBeside(const Node* own) {
  std::vector<Box2> taken;
  for (const KeepsClear* one : all_)
    if (!(own && one->node->IsBelow(own)) && one->HoldsSomething()) taken.push_back(AreaOf(*one->node));
  return taken;
}

bool KeepsClear::IsTaken(const Box2& area, const std::function<bool(const Node&)>& counts) {
  return std::ranges::any_of(all_, [&](const KeepsClear* one) {
    // The caller's test runs last, only for components that overlap the area and hold something.
    return Overlap(area, AreaOf(*one->node)) && one->HoldsSomething() && counts(*one->node);
  });
}

bool KeepsClear::Meets(const Box2& area) {
  return std::ranges::any_of(Taken(), [&](const Box2& other) { return Overlap(area, other); });
}

bool Overlap(const Box2& one, const Box2& other) {
  // The comparisons are strict, so boxes that merely share an edge don't overlap.
  return one.x < other.Right() && other.x < one.Right() && one.y < other.Top() && other.y < one.Top();
}
