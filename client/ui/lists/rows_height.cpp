/*
 * Makes a scrolling node as high as its rows, up to the height in its sheet. Needed works out that
 * height from the number of rows and the size of the pattern, without needing cells for them.
 * OnEnable takes it as the first height; OnLateUpdate compares it in later frames and marks the
 * layout when it accepts a new one, which Wanted then reports.
 */
#include "ui/lists/rows_height.h"

#include "base/clock.h"
#include "platform/widgets/layout_groups.h"
#include "ui/lists/loop_scroll_view.h"

REGISTER(RowsHeight);

float RowsHeight::Most() const {
  const Ref<LayoutElement> element = node->Get<LayoutElement>();
  return !element || element->flexible->y > 0 ? -1 : element->preferred->y;
}

float RowsHeight::Needed() const {
  constexpr float note = 200;  // without rows, there is room for a short note
  // May be -1. Each std::min below then gives a negative result too, which Wanted doesn't use
  // because it asks Most first.
  const float most = Most();
  const Ref<ScrollRect> view = node->Get<ScrollRect>();
  if (!view || !view->content) return most;
  const Ref<LoopScrollView> list = view.As<LoopScrollView>();
  if (!list) {
    const float height = Layouts::Preferred(*view->content->node, 1);
    // Content with children but no height counts as 0, not as an empty list.
    return std::min(most, height > 0 || view->content->node->ChildCount() > 0 ? height : note);
  }
  if (list->totalCount == 0) return std::min(most, note);
  const Ref<LoopViewPool> pool = list->templatePool;
  // An endless list, or one without a pattern to measure, takes the full height.
  if (list->totalCount < 0 || !pool || !pool->cell) return most;
  float cell = pool->cell->node->GetRect()->Size().y, gap = 0, pad = 0;
  int rows = list->totalCount;
  if (Ref<GridLayout> grid = list->content->node->Get<GridLayout>()) {
    const int columns = std::max(1, grid->Columns(rows));
    // Rounds up, as a started row needs its full height: 10 cells in 4 columns make 3 rows.
    rows = (rows + columns - 1) / columns;
    cell = grid->cellSize->y;
    gap = grid->spacing->y;
    pad = grid->padding->y + grid->padding->w;
  } else if (Ref<LinearLayout> column = list->content->node->Get<LinearLayout>()) {
    gap = column->spacing;
    pad = column->padding->y + column->padding->w;
  }
  // There is one gap less than rows: 3 rows of 80 with gaps of 10 and a padding of 20 need 3 * 90
  // - 10 + 20 = 280.
  return cell <= 0 ? most : std::min(most, float(rows) * (cell + gap) - gap + pad);
}

LayoutSize RowsHeight::Wanted(int axis) {
  const float most = axis == 0 ? -1 : Most();  // the sheet's height may be smaller for what is shown now
  if (most < 0) return {};
  const float height = std::min(height_, most);
  return {height, height};
}

void RowsHeight::OnEnable() {
  constexpr double opening = 0.3;  // in seconds
  LayoutPart::OnEnable();
  until_ = FrameClock::Now() + opening;
  // Measured afresh, so the list may be lower than when it was last shown.
  height_ = Needed();
}
void RowsHeight::OnLateUpdate() {
  const float needed = Needed();
  // A drop from 400 to 240 is followed 0.1 seconds after opening, but ignored after 0.5. Growth is
  // accepted at any time.
  if (needed == height_ || (needed < height_ && FrameClock::Now() > until_)) return;
  height_ = needed;
  MarkLayout();
}
