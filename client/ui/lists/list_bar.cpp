/*
 * Drives a list's scroll bar by an estimate for all its rows. Each frame the bar is set from what
 * Measure returns, and Pull turns the player's value back into a shift of the content.
 */
#include "ui/lists/list_bar.h"

REGISTER(ListBar);

void ListBar::TakeOver(const Ref<LoopScrollView>& list) {
  if (!list->verticalScrollbar || list->reverseDirection || list->totalCount < 0) return;
  Ref<ListBar> own = list->node->GetOrAdd<ListBar>();
  own->list_ = list;
  // The list gives the bar up, so that the two don't both set it.
  own->bar_ = std::exchange(list->verticalScrollbar, nullptr);
  own->bar_->changed.AddOnce({own.get(), &ListBar::Pull});
}

ListBar::Span ListBar::Measure() const {
  const Ref<Node> view = list_->viewport ? Ref<Node>(list_->viewport->node) : Ref<Node>(list_->node);
  const Box2 seen = view->GetRect()->Area(), made = list_->content->Area();
  const int cells = list_->itemTypeEnd - list_->itemTypeStart;
  // Ten cells with a height of 500 make 50 each, so 100 rows count as 5000.
  const float each = cells > 0 ? made.height / float(cells) : 0;
  const float above = view->ToLocal(list_->content->node->ToWorld({made.x, made.Top(), 0})).y - seen.Top();
  return {each * float(std::max(cells, list_->totalCount)), each * float(list_->itemTypeStart) + above, seen.height};
}

void ListBar::OnLateUpdate() {
  constexpr float least = 0.06f;  // of the track: a finger finds it
  if (!bar_ || !list_ || !list_->content) return;
  const Span span = Measure();
  const bool isNeeded = span.whole > span.seen + 1;
  if (bar_->node->IsActiveSelf() != isNeeded) bar_->node->SetActive(isNeeded);
  if (!isNeeded) return;
  bar_->size = std::clamp(span.seen / span.whole, least, 1.0f);
  // Set silently, so that this doesn't count as a pull by the player.
  bar_->SetSilently(1 - std::clamp(span.before / (span.whole - span.seen), 0.0f, 1.0f));
}

void ListBar::Pull(float value) {
  if (!list_ || !list_->content) return;
  const Span span = Measure();
  list_->StopMovement();
  // With whole 5000, seen 500 and before 2000, a value of 0.5 asks for 2250, so the content moves
  // by 250.
  list_->content->SetAnchoredPosition(
      list_->content->AnchoredPosition() + Vec2(0, (1 - value) * (span.whole - span.seen) - span.before));
}
