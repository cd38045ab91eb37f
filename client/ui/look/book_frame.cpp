/*
 * Lays a book's page, cover and tabs over the page of another book and puts them back. StandIn
 * stores the outer book and places everything once. OnLateUpdate then repeats the placement, since
 * the outer page may move. StandAlone returns to the offsets that each Moved remembered.
 */
#include "ui/look/book_frame.h"

#include "ui/look/open_window.h"

REGISTER(BookFrame);

constexpr float kHead = 112, kFoot = 20;  // the height of the outer book's title and of its lower edge

// If the rectangle is no longer where this function put it, a narrow layout has moved it. Its new place is then the one
// to return to.
void BookFrame::Moved::To(Rect& rect, Vec2 newMin, Vec2 newMax) {
  if (!isMoved || rect.OffsetMin() != min || rect.OffsetMax() != max) {
    ownMin = rect.OffsetMin();
    ownMax = rect.OffsetMax();
  } else if (newMin == min && newMax == max) return;
  rect.SetOffsets(newMin, newMax);
  // Read back from the rectangle, because the next call compares these values with what it reports
  // then.
  min = rect.OffsetMin();
  max = rect.OffsetMax();
  isMoved = true;
}
void BookFrame::Moved::Back(Rect& rect) {
  if (std::exchange(isMoved, false)) rect.SetOffsets(ownMin, ownMax);
}

void BookFrame::StandIn(const Ref<BookFrame>& around, int place, int places) {
  around_ = around;
  place_ = place;
  places_ = places;
  ShowFrame(false);
  OnLateUpdate();
}

void BookFrame::StandAlone() {
  // A book that isn't inside another one has nothing to undo.
  if (!std::exchange(around_, nullptr)) return;
  page_.Back(Page());
  cover_.Back(*cover->GetRect());
  MoveTabs(0);
  ShowFrame(true);
}

void BookFrame::ShowFrame(bool shown) {
  for (auto& part : frame)
    if (part) part->SetActive(shown);
  if (cover) cover->SetActive(shown || HasTabs());
  if (title) title->Parent()->SetActive(shown || keepsTitle);
}

void BookFrame::OnLateUpdate() {
  if (!around_) return;
  const Rect& room = around_->Page();
  // With 2 places on a page that is 1200 wide and starts at 0, place 1 reaches from 600 to 1200.
  const float width = room.Width() / float(places_), left = room.OffsetMin().x + width * float(place_),
              right = left + width;
  const float all = Page().node->Parent()->GetRect()->Width();
  // Once the page is moved, its current offset already contains `left`, so the spine has to come
  // from its own place.
  const float spine = HasTabs() ? (page_.isMoved ? page_.ownMin.x : Page().OffsetMin().x) : 0;
  page_.To(Page(), {left + spine, room.OffsetMin().y}, {right - all, room.OffsetMax().y - around_->head});
  if (!HasTabs()) return;
  cover_.To(*cover->GetRect(), {left, kFoot}, {left + spine - all, -kHead});
  MoveTabs(left);
}

void BookFrame::MoveTabs(float by) {
  // `by` is the whole distance from the tabs' own place, so only the difference is applied: 600
  // and then 650 moves them by 50.
  const float more = by - std::exchange(tabsMoved_, by);
  if (more == 0 || !tabs) return;
  Rect& view = *tabs->Parent()->GetRect();
  view.SetAnchoredPosition(view.AnchoredPosition() + Vec2(more, 0));
}
