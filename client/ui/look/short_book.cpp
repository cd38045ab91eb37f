/*
 * Fits the book two levels above this node to the tallest of its active children, again at each
 * late update. A page inside another book copies the outer book's size instead. For a moment after
 * being enabled the height may also fall; later it only grows.
 */
#include "ui/look/short_book.h"

#include "base/clock.h"
#include "platform/widgets/layout.h"
#include "ui/look/book_frame.h"

REGISTER(ShortBook);

void ShortBook::OnEnable() {
  constexpr double opening = 0.3;  // in seconds
  until_ = FrameClock::Now() + opening;
  Fit();
}

void ShortBook::Fit() {
  constexpr float least = 400, beside = 96, aroundTabs = 144;  // `beside` and `aroundTabs` are above and below together
  Rect& book = *node->Parent()->Parent()->GetRect();
  const Ref<BookFrame> own = node->GetAbove<BookFrame>();
  if (const Ref<BookFrame> other = own->Around())
    return book.SetSizeDelta(other->paper->Parent()->Parent()->GetRect()->SizeDelta());
  // What the anchors alone contribute to the size; subtracting it turns a wanted size into a size
  // delta.
  const Vec2 around = book.Size() - book.SizeDelta();
  const float frame = book.Height() - node->GetRect()->Height();
  float needed = 0;
  for (auto& content : node->Children())
    if (content->IsActiveSelf()) needed = std::max(needed, Layouts::Preferred(*content, 1));
  needed = std::max(needed + frame, own->tabs ? Layouts::Preferred(*own->tabs, 1) + aroundTabs : 0);
  // The inner max keeps the upper limit from falling below the lower one, which std::clamp
  // requires.
  needed = std::clamp(needed, least, std::max(least, around.y - beside));
  if (needed > height_ || FrameClock::Now() <= until_) height_ = needed;
  book.SetSizeDelta({std::min(width - around.x, -beside), height_ - around.y});
}
