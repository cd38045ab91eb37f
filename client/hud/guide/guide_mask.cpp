#include "hud/guide/guide_mask.h"

#include "hud/guide/guide_hint.h"

REGISTER(UIGuideRect);

static Vec2 ToHole(const Node& node, const Node& mask, Vec2 part) {  // of its rectangle
  const Box2 area = node.GetRect()->Area();
  return Vec2(mask.ToLocal(node.ToWorld({area.x + part.x * area.width, area.y + part.y * area.height, 0})));
}

void UIGuideRect::PlayGuide(const Ref<Node>& target) {
  if (target_ == target) return;
  target_ = target;
  size_ = node->GetRect()->Size();
  speed_ = Vec2(0);
}

void UIGuideRect::OnUpdate() {
  constexpr float smoothTime = 0.2f, room = 12;
  canBeTapped_ = CanBeTapped(target_);
  isOpen_ = canBeTapped_ && !rests;
  if (isOpen_) {
    const Vec2 low = ToHole(*target_, *node, {0, 0}), high = ToHole(*target_, *node, {1, 1});
    const float frequency = 2 / smoothTime, time = FrameClock::FrameTime(), fading = std::exp(-frequency * time);
    const Vec2 goal = glm::abs(high - low) + room, way = size_ - goal, push = (speed_ + frequency * way) * time;
    center_ = (low + high) / 2.0f;
    size_ = goal + (way + push) * fading;
    speed_ = (speed_ - frequency * push) * fading;
  }
  MarkChanged();
}

// The dark part is a ring: the outline of the hole, and the same far outside the screen.
void UIGuideRect::Build(GraphicMesh& mesh) {
  constexpr float far = 10'000;
  const int corners = round ? 32 : 4;
  if (!isOpen_) return;
  const Vec2 half = glm::max(size_ / 2.0f, Vec2(1));
  auto corner = [&](int i) {
    const float angle = glm::radians(45 + 360.0f * float(i) / float(corners));
    const Vec2 way(std::cos(angle), std::sin(angle));
    return round ? way * glm::length(half) : glm::sign(way) * half;
  };
  const float scale = far / std::min(half.x, half.y);
  mesh.Use(nullptr);
  for (int i = 0; i < corners; ++i)
    for (Vec2 at : {corner(i), corner(i) * scale}) mesh.AddCorner(center_ + at, Vec2(0), color);
  for (int i = 0; i < corners; ++i) {
    const int here = 2 * i, next = 2 * ((i + 1) % corners);
    mesh.AddTriangle(here, here + 1, next + 1);
    mesh.AddTriangle(here, next + 1, next);
  }
}

bool UIGuideRect::Meets(Vec2 point) {
  const Vec2 away = glm::abs(point - center_);
  return isOpen_ &&
      (round ? glm::length(away) > glm::length(size_ / 2.0f) : away.x > size_.x / 2 || away.y > size_.y / 2);
}
