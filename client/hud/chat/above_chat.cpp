/*
 * After each frame's updates, moves a widget so that its lower edge sits just above the highest
 * chat shown.
 */
#include "hud/chat/above_chat.h"

#include "ui/widgets/areas.h"

REGISTER(ChatGround);
REGISTER(AboveChat);

float ChatGround::Top() {
  // Means that no chat is shown. OnLateUpdate tests for it with -1e5, so change both together.
  float top = -1e6f;
  for (const ChatGround* ground : shown_)
    top = std::max(top, WorldAreaOf(*ground->node, ground->node->GetRect()->Area()).Top());
  return top;
}

void AboveChat::OnLateUpdate() {
  constexpr float gap = 5;
  const float top = ChatGround::Top();
  if (top < -1e5f) return;  // no chat is shown
  const Rect& rect = *node->GetRect();
  const float foot = node->Parent()->ToLocal({0, top, 0}).y + gap, now = node->LocalPosition().y + rect.Area().y;
  if (std::abs(foot - now) > 0.5f) node->SetLocalPosition(node->LocalPosition() + Vec3(0, foot - now, 0));
}
