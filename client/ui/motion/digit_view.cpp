/*
 * Shows numbers in rolling digits, in two ways. NumberTurnView moves its ten digit nodes upwards
 * in steps, returns those that left the top to the bottom, and puts them in their final places
 * when its time is up. NewNumberTrunViewParent instead gives each character of a number to a list
 * cell, whose NewNumberTrunView does the rolling. ShowInDigits puts such a parent on a list, or
 * reuses the one there, and shows the number at once.
 */
#include "ui/motion/digit_view.h"

#include "ui/motion/digit_wheel.h"

REGISTER(NumberTurnView);
REGISTER(NewNumberTrunViewParent);

// The remainder lets callers count past 9: digit 7 plus 5 finds child "2".
Rect* NumberTurnView::Digit(int digit) const {
  Ref<Node> child = node->FindChild(std::to_string(digit % 10));
  return child ? child->GetRect() : nullptr;
}
void NumberTurnView::MoveTo(int digit, float y) {
  if (Rect* rect = Digit(digit)) rect->SetAnchoredPosition({rect->AnchoredPosition().x, y});
}

void NumberTurnView::StartNumberTurn(int digit, float seconds) {
  if (digit < 0 || digit > 9) return LogError("not support number.");
  digit_ = digit;
  left_ = seconds;
  sinceStep_ = 0;
  // Stopping here also calls TurnComplete, before this method returns.
  if (seconds <= 0) Stop();
}

// Moves the highest digit that has left the window below all others.
void NumberTurnView::Recycle() {
  int highest = -1;
  // A digit has left once it is more than one interval above `originY`. Only one is moved per
  // call.
  float top = originY + IntervalY, foot = top;
  for (int i = 0; i < 10; ++i) {
    const Rect* rect = Digit(i);
    // A missing digit counts as `foot`, so it is never chosen and doesn't change the lowest
    // position.
    const float y = rect ? rect->AnchoredPosition().y : foot;
    if (y > top) {
      highest = i;
      top = y;
    }
    foot = std::min(foot, y);
  }
  if (highest >= 0) MoveTo(highest, foot - IntervalY);
}

void NumberTurnView::OnUpdate() {
  if (left_ <= 0) return;
  Recycle();
  left_ -= FrameClock::FrameTime();
  sinceStep_ += FrameClock::FrameTime();
  if (left_ <= 0) return Stop();
  if (sinceStep_ <= IntervalTime) return;
  // The excess time is dropped, so there is at most one step per frame: at 50 frames per second
  // and the default values, each frame moves the digits by 20.
  sinceStep_ = 0;
  for (int i = 0; i < 10; ++i)
    if (const Rect* rect = Digit(i)) MoveTo(i, rect->AnchoredPosition().y + StartSpeed);
}

void NumberTurnView::Stop() {
  left_ = 0;
  // The final digit lands on `originY`, the next four below it and the other five above: for 7,
  // the 8 is one interval below and the 6 one above.
  for (int i = 0; i < 10; ++i) MoveTo(digit_ + i, originY + IntervalY * (i < 5 ? -i : 10 - i));
  // Emptied before the call, so that the callback can start another turn and set a new
  // TurnComplete without losing it.
  const auto complete = std::exchange(TurnComplete, {});
  complete();
}

void NewNumberTrunViewParent::PlayMoveNumber(int64_t number, bool immediate, float speed) {
  speed_ = immediate ? 0 : speed;
  Roll(std::to_string(number));
}
void NewNumberTrunViewParent::Show(std::string digits) {
  speed_ = 0;
  Roll(std::move(digits));
}
void NewNumberTrunViewParent::Roll(std::string digits) {
  if (!ScrollView) return;
  // Must be set before the list resumes, because ShowDigit reads the characters from here whenever
  // a cell is filled.
  digits_ = std::move(digits);
  ScrollView->SetHandler({this, &NewNumberTrunViewParent::ShowDigit});
  ScrollView->Resume(int(digits_.size()));
}
void NewNumberTrunViewParent::ShowDigit(Ref<LoopViewPoolCell> cell, int index) {
  const char digit = digits_.at(size_t(index));
  // A minus sign becomes 0 too, so "-42" appears as 042.
  if (auto wheel = cell->node->GetBelow<NewNumberTrunView>())
    wheel->PlayMoveNumber(digit >= '0' && digit <= '9' ? digit - '0' : 0, speed_);
}

// Shrinks a number that is longer than its list.
void NewNumberTrunViewParent::OnLateUpdate() {
  const Ref<LoopViewPool> cells = ScrollView ? ScrollView->templatePool : nullptr;
  if (!cells || !cells->cell || !ScrollView->content || digits_.empty()) return;
  const float room = ScrollView->node->GetRect()->Width(),
              wanted = cells->cell->node->GetRect()->Width() * float(digits_.size());
  // Eight cells of 40 in a list of 240 want 320, so the content is scaled to 0.75. A list without
  // a width yet keeps the scale 1.
  const Vec3 scale(room > 0 && wanted > room ? room / wanted : 1.0f);
  if (Node& content = *ScrollView->content->node; content.LocalScale() != scale) content.SetLocalScale(scale);
}
void ShowInDigits(const Ref<LoopHorizontalScrollView>& digits, int64_t number) {
  const auto view = digits->node->GetOrAdd<NewNumberTrunViewParent>();
  view->ScrollView = digits;
  view->PlayMoveNumber(number, true);
}
void ShowInDigits(const Ref<LoopHorizontalScrollView>& digits, const std::string& number) {
  const auto view = digits->node->GetOrAdd<NewNumberTrunViewParent>();
  view->ScrollView = digits;
  view->Show(number);
}
