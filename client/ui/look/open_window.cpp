#include "ui/look/open_window.h"

REGISTER(OpenWindow);
REGISTER(WindowTitle);
REGISTER(WindowPurses);
REGISTER(RisesOverWindows);

void RisesOverWindows::OnLateUpdate() {
  const Ref<Rect> place = node->GetRect(), inner = node->Child(0)->GetRect();
  const Vec2 at = OpenWindow::Any() ? -inner->AnchoredPosition() : Vec2(0);
  if (place->AnchoredPosition() != at) place->SetAnchoredPosition(at);
}
