/*
 * Rolls one digit by moving a column of places upwards, ever more slowly. A place that passes
 * ResetY goes to the bottom with the next digit, so a few nodes suffice for an endless wheel. At
 * the end ShowNumber lays out all places afresh, with the wanted digit on top.
 */
#include "ui/motion/digit_wheel.h"

#include "ui/widgets/shortcuts.h"

REGISTER(NewNumberTrunView);

void NewNumberTrunView::Find() {
  // The children are collected only once; later ones don't join the wheel.
  if (!places_.empty()) return;
  for (auto& child : node->Children()) places_.push_back({child});
}

void NewNumberTrunView::Show(size_t place, int digit) {
  places_[place].digit = digit % 10;
  SetPhoto({places_[place].node, "Image"}, (HeadString.empty() ? "fight_" : HeadString) + std::to_string(digit % 10));
}
void NewNumberTrunView::MoveTo(size_t place, float y) {
  Rect& rect = *places_[place].node->GetRect();
  rect.SetAnchoredPosition({rect.AnchoredPosition().x, y});
}

void NewNumberTrunView::ShowNumber(int digit) {
  Find();
  for (size_t i = 0; i < places_.size(); ++i) {
    Show(i, digit + int(i));
    MoveTo(i, -IntervalY * i);
  }
}

void NewNumberTrunView::PlayMoveNumber(int digit, float speed) {
  if (digit < 0 || digit > 9) return;
  digit_ = digit;
  speed_ = speed;
  if (speed <= 0) ShowNumber(digit);
  else if (places_.empty()) ShowNumber(0);
}

void NewNumberTrunView::OnUpdate() {
  if (speed_ <= 0 || places_.empty()) return;
  speed_ -= 2;
  // A speed of 20 moves the places by 18, 16 and so on down to 4, and the ninth frame shows the
  // result.
  if (speed_ <= 2) {
    speed_ = 0;
    return ShowNumber(digit_);
  }
  for (size_t i = 0; i < places_.size(); ++i) MoveTo(i, places_[i].node->GetRect()->AnchoredPosition().y + speed_);
  if (places_.front().node->GetRect()->AnchoredPosition().y <= ResetY) return;
  const Place last = places_.back();
  std::ranges::rotate(places_, places_.begin() + 1);
  // `last` has already moved in this frame, so the distance stays exact.
  MoveTo(places_.size() - 1, last.node->GetRect()->AnchoredPosition().y - IntervalY);
  Show(places_.size() - 1, last.digit + 1);
}
