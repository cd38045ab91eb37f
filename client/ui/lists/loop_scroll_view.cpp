/*
 * Shows long lists with a few pooled cells. Rows from itemTypeStart up to, but not including,
 * itemTypeEnd have cells, and the child at place p of the content shows row itemTypeStart + p, so
 * cells and range must change together. A refill just empties the content and moves the range;
 * UpdateItems then adds or drops a row at either end, as the view needs. Handlers may refill the
 * list while they fill a cell, so a refill raises filling_, and whoever was adding or refreshing
 * cells stops when it has changed. A negative totalCount means an endless list.
 */
#include "ui/lists/loop_scroll_view.h"

#include "core/update/client_config.h"
#include "platform/scene/scene.h"
#include "platform/text/text.h"
#include "platform/widgets/layout_groups.h"

REGISTER(LoopVerticalScrollView);
REGISTER(LoopHorizontalScrollView);
// Registers the base class too, because a widget that may be either kind is declared as LoopScrollView.
static const bool registeredEither = AddClass({"LoopScrollView", &typeid(LoopScrollView),
    &typeid(LoopScrollView::Family), sizeof(LoopScrollView), [](void* place) -> Object* {
  // A widget declared by the base's name becomes a vertical list, built in the given memory or, if
  // there is none, on the heap.
  return place ? ::new (place) LoopVerticalScrollView : new LoopVerticalScrollView;
}, [](const Object& object) { return dynamic_cast<const LoopScrollView*>(&object) != nullptr; }});

// ---- when the data has changed

// The content is scrolled back to its start first, because filling leaves it where it is. A list that had been scrolled
// would otherwise hide its first rows, and the player couldn't reach them.
void LoopScrollView::Resume(int count, int startIndex) {
  if (initInStart_ && content) {
    Vec2 back{0};
    back[along_] = start_ - content->AnchoredPosition()[along_];
    ShiftContent(back);
  }
  totalCount = count;
  RefillCells(startIndex);
}
void LoopScrollView::ResumeInPlace(int count, int startIndex) {
  if (totalCount == 0) return Resume(count, startIndex);  // there was no position to keep
  totalCount = count;
  RefillCells(startIndex);
}
void LoopScrollView::ResumeInPlace(int count) {
  if (totalCount == count) return Refresh();
  const int start = std::clamp(itemTypeStart, 0, std::max(0, count - 1));
  // RefillCells subtracts the index from the count in a reversed list. With 20 rows and a start of
  // 5, 15 is passed, and 20 - 15 gives 5 again.
  ResumeInPlace(count, reverseDirection ? count - start : start);
}

void LoopScrollView::RefillCells(int startIndex) {
  if (!content) return;
  if (const Ref<GridLayout> grid = content->node->Get<GridLayout>()) grid->downwards = along_ == 0;
  if (!initInStart_) start_ = content->AnchoredPosition()[along_];
  StopMovement();
  const int start = std::max(0, reverseDirection ? totalCount - startIndex : startIndex);
  // A start of 7 with 3 per row becomes 6, because a row of the grid has to begin at its first
  // column. The range is empty until UpdateItems makes cells.
  itemTypeStart = itemTypeEnd = start - start % PerRow();
  ++filling_;
  while (content->node->ChildCount() > 0) TakeBack(0);
  initInStart_ = true;
}

void LoopScrollView::ClearCells() {
  itemTypeStart = itemTypeEnd = totalCount = 0;
  ++filling_;
  while (content && content->node->ChildCount() > 0) TakeBack(content->node->ChildCount() - 1);
}

void LoopScrollView::Add(int index) {
  ++totalCount;
  // With rows 10 to 19 in cells, a row added at 3 moves the old row 9 to 10, so one new cell for
  // row 10 goes in front and the others stay as they are.
  index = std::max(index, itemTypeStart);
  if (index >= itemTypeEnd) return;
  // The range grows first, because Fill finds the new cell through it.
  const int end = itemTypeEnd++, filling = filling_;
  MakeCell(index, index - itemTypeStart);
  if (filling != filling_) return;
  const Reach reach = ReachOf(ViewBox(), ContentBox());
  const bool hangsOver = along_ == 1 ? reach.end > 1 : reach.start < 1;
  // A cell that continues a started row stays. With 4 per row that is so for an old end of 10, but
  // not for one of 12.
  if (end % PerRow() != 0 || !hangsOver) return;
  TakeBack(content->node->ChildCount() - 1);
  --itemTypeEnd;
}

void LoopScrollView::Remove(int index) {
  if (index >= totalCount) return;
  --totalCount;
  // The reverse of Add: if row 3 goes, the old row 10 becomes 9, so the first cell is taken back.
  index = std::max(index, itemTypeStart);
  if (index >= itemTypeEnd) return;
  TakeBack(index - itemTypeStart);
  --itemTypeEnd;
  const Reach reach = ReachOf(ViewBox(), ContentBox());
  if (along_ == 1 ? reach.end < 1 : reach.start > -1) AddRow(false);
}

void LoopScrollView::Change(int index) {
  if (index < totalCount) Fill(index);
}
void LoopScrollView::Refresh(int index) {
  const bool isEndless = totalCount < 0;  // it also has cells before the first one
  if (!isEndless && index >= totalCount) return;
  const int filling = filling_;
  for (int i = isEndless ? itemTypeStart : std::max(index, itemTypeStart); i < itemTypeEnd && filling == filling_; ++i)
    Fill(i);
}

static Routine MoveLater(LoopScrollView* list, int index) {  // right after Resume there are no cells yet
  constexpr int most = 10;  // frames that a new panel may need to get its size
  auto isEmpty = [list] { return !list->content || list->content->node->ChildCount() == 0; };
  for (int frame = 0; frame < most && isEmpty(); ++frame) co_await NextFrame();
  // Tested again, since for a list that is still empty Movement would start this routine anew, and
  // so on without end.
  if (!isEmpty()) list->Movement(index);
}
void LoopScrollView::Movement(int index) {
  if (!content) return;
  StopMovement();
  const int shown = content->node->ChildCount();
  if (shown == 0 && totalCount != 0) {
    if (node->IsActive()) StartRoutine(MoveLater(this, index));
    return;
  }
  if (totalCount >= 0) index = std::min(index, totalCount - 1);
  if (PerRow() > 1) return Resume(totalCount, index);  // a grid begins with a whole row
  // The cells stay and are given other rows, with the wanted one last: for row 20 and 6 cells the
  // range is 15 to 21. Row 2 would give -3, so the range begins at 0.
  itemTypeStart = std::max(0, index - shown + 1);
  itemTypeEnd = itemTypeStart + shown;
  Refresh(itemTypeStart);
  if (node->IsActive()) StartRoutine(Align());
}

// If the last cell ends beyond the view, scrolls until it ends with the view.
Routine LoopScrollView::Align() {
  co_await NextFrame();
  if (!content) co_return;
  Layouts::Now(content->node);
  UpdateBounds(false);
  Ref<LoopViewPoolCell> last = GetLoopCell(itemTypeEnd - 1);
  if (!last) co_return;
  const Box2 area = last->node->GetRect()->Area();
  const Vec3 edge = last->node->ToWorld(along_ == 1 ? Vec3(0, area.y, 0) : Vec3(area.Right(), 0, 0));
  const Vec3 seen = (viewport ? viewport->node : node)->ToLocal(edge);
  const Box2 view = ViewBox();
  // A view that ends at -300 and a cell that ends at -340 give 40 to scroll. A negative result
  // leaves the list where it is.
  const float beyond = along_ == 1 ? view.y - seen.y : seen.x - view.Right();
  if (beyond > 0) SetContentAnchoredPosition(content->AnchoredPosition() + TowardsStart(beyond));
}

// ---- the visible cells

Ref<LoopViewPoolCell> LoopScrollView::GetContentChild(int place) const {
  Ref<Node> child = content ? content->node->Child(place) : nullptr;
  return child ? child->Get<LoopViewPoolCell>() : nullptr;
}
int LoopScrollView::GetIndex(Ref<Node> at) const {
  while (at && (!content || at->Parent() != content->node)) at = at->Parent();
  return at ? itemTypeStart + at->SiblingIndex() : -1;
}
Ref<LoopViewPoolCell> LoopScrollView::GetLoopCell(int index) const {
  return index >= itemTypeStart && index < itemTypeEnd ? GetContentChild(index - itemTypeStart) : nullptr;
}
Ref<Node> LoopScrollView::GetRect(int index) const {
  Ref<LoopViewPoolCell> cell = GetLoopCell(index);
  return cell ? cell->node : nullptr;
}

void LoopScrollView::OnEnable() {
  ScrollRect::OnEnable();
  if (!initInStart_) RefillCells();
}

void LoopScrollView::OnLateUpdate() {
  ScrollRect::OnLateUpdate();
  if (!IsReady()) return;
  if (beforeTransform) beforeTransform->SetActive(itemTypeStart != 0);
  if (afterTransform) afterTransform->SetActive(itemTypeEnd != totalCount);
}

// ---- adding and removing cells at both ends

LoopScrollView::Reach LoopScrollView::ReachOf(const Box2& view, const Box2& content) const {
  // Tells how far the content sticks out of the view at each end; a negative number is a gap.
  // Content down to -450 in a view down to -300 gives an end of 150.
  if (along_ == 1) return {content.Top() - view.Top(), view.y - content.y};
  return {view.x - content.x, content.Right() - view.Right()};
}

Box2 LoopScrollView::Reachable() const {
  constexpr float far = 1e5f;
  Box2 box = ContentBox();
  // The box goes on far beyond an end while rows without cells remain there, so the cells made so
  // far don't pass for the whole list.
  const float before = totalCount < 0 || itemTypeStart >= PerRow() ? far : 0,
              after = totalCount < 0 || itemTypeEnd < totalCount ? far : 0;
  if (along_ == 1) return {box.x, box.y - after, box.width, box.height + after + before};
  return {box.x - before, box.y, box.width + before + after, box.height};
}

// Rows without a cell count like the others.
LoopScrollView::Span LoopScrollView::SpanOfBar(int axis) const {
  Span span = ScrollRect::SpanOfBar(axis);
  const int cells = itemTypeEnd - itemTypeStart;
  if (axis != along_ || reverseDirection || cells <= 0 || totalCount <= cells) return span;
  const float each = span.whole / float(cells);
  span.whole = each * float(totalCount);
  // On the vertical axis this counts from the bottom. At 50 per row, with rows 40 to 49 of 100 in
  // cells, 50 rows follow, so 2500 is added.
  span.before += each * float(axis == 1 ? totalCount - itemTypeEnd : itemTypeStart);
  return span;
}

// Returns true while there may be more to do.
bool LoopScrollView::UpdateItems(const Box2& view, const Box2& content) {
  // The flag updating_ keeps a handler that leads back here from changing the range in the middle
  // of an update.
  if (!IsReady() || updating_) return false;
  if (totalCount > 0 && itemTypeStart % PerRow() != 0) {  // the list has become wider, or has only now got its width
    RefillCells(reverseDirection ? totalCount - itemTypeStart : itemTypeStart);
    return true;
  }
  updating_ = true;
  const Reach reach = ReachOf(view, content);
  const float least = along_ == 1 ? 1 : 0;
  auto update = [&](float beyond, bool atStart) {
    // Between the two limits nothing happens. With a threshold of 111 a vertical list tries to add
    // a row at 0, leaves 60 alone and tries to drop a row at 150.
    return beyond < least ? AddRow(atStart) : beyond > threshold && DropRow(atStart);
  };
  // The sum is the content's length less the view's. No rows are left after the last cell, so the
  // gap can be filled from the start alone, and the cells may move for it.
  const bool isShort = reach.start + reach.end < 0 && totalCount >= 0 && itemTypeEnd >= totalCount;
  bool changed = false;
  if (isShort) Guarded([&] { changed = AddRow(true, false); });
  if (!changed) Guarded([&] { changed = update(reach.end, false); });
  if (!isShort) Guarded([&] { changed |= update(reach.start, true); });
  updating_ = false;
  return changed;
}

int LoopScrollView::PerRow() const {
  Ref<GridLayout> grid = content ? content->node->Get<GridLayout>() : nullptr;
  if (grid && grid->constraint == GridCount::Flexible && along_ == 1) return grid->Columns(1);
  return grid ? std::max(1, int(grid->count)) : 1;
}

// Includes the space to the next cell. A hidden cell takes no room.
float LoopScrollView::SizeOf(const Ref<LoopViewPoolCell>& cell) const {
  if (!cell || !cell->node->IsActiveSelf() || !cell->node->GetRect()) return 0;
  if (Ref<GridLayout> grid = content->node->Get<GridLayout>())
    return grid->cellSize.Get()[along_] + grid->spacing.Get()[along_];
  const float wanted = Layouts::Preferred(*cell->node, along_);
  Ref<LinearLayout> row = content->node->Get<LinearLayout>();
  return (wanted > 0 ? wanted : cell->node->GetRect()->Size()[along_]) + (row ? row->spacing : 0);
}

Ref<LoopViewPoolCell> LoopScrollView::MakeCell(int index, int place) {
  Ref<LoopViewPoolCell> cell = templatePool->FetchItem();
  if (!cell) return nullptr;
  cell->node->SetParent(content->node);
  cell->node->SetSiblingIndex(place);
  cell->node->SetActive(true);
  Fill(index);
  if (cell && GameInfoManager::IsFunctionOpenCfg(cell->node->name)) cell->node->SetActive(false);
  return cell;
}

void LoopScrollView::Fill(int index) {
  Ref<LoopViewPoolCell> cell = GetLoopCell(index);
  if (!cell) return;
  Guarded(*cell, [&] { ItemShowHandler(cell, index); });
}

// Leaves the range alone, so the caller has to adjust it. The child must leave the content at
// once, because loops such as the one in RefillCells run until there is none left.
void LoopScrollView::TakeBack(int place) {
  Ref<Node> child = content->node->Child(place);
  if (child && templatePool && child->Get<LoopViewPoolCell>()) templatePool->PutItem(child);
  else Scene::Destroy(child);
}

bool LoopScrollView::AddRow(bool atStart, bool othersStay) {
  const int perRow = PerRow(), filling = filling_;
  if (atStart ? totalCount >= 0 && itemTypeStart - perRow < 0 : totalCount >= 0 && itemTypeEnd >= totalCount)
    return false;
  float size = 0;
  // Goes on until the grid's row is full or the data ends: with 4 per row and a count of 10, an
  // end of 8 makes cells 8 and 9 and stops.
  do {
    const int index = atStart ? --itemTypeStart : itemTypeEnd++;
    Ref<LoopViewPoolCell> cell = MakeCell(index, atStart ? 0 : index - itemTypeStart);
    if (filling != filling_) return true;  // the handler has refilled the list
    if (!cell) return false;
    size = std::max(size, SizeOf(cell));
  } while (atStart ? itemTypeStart % perRow != 0
                   : itemTypeEnd % perRow != 0 && (totalCount < 0 || itemTypeEnd < totalCount));
  if (size + 1 > threshold) threshold = size * 1.1f + 1;  // so that new cells aren't removed again at once
  // A row in front would push the others away by its size, and shifting the content back by as
  // much keeps them in place. In a reversed list this goes for rows at the end instead.
  if (othersStay && atStart != reverseDirection) ShiftContent(TowardsStart(atStart ? size : -size));
  return true;
}

// Keeps the row if it is near an end of the data.
bool LoopScrollView::DropRow(bool atStart) {
  const int perRow = PerRow();
  if (totalCount >= 0 && (atStart ? itemTypeEnd >= totalCount - 1 : itemTypeStart < perRow)) return false;
  float size = 0;
  // An incomplete last row goes as a whole: with 4 per row, an end of 10 drops 9 and 8.
  do {
    if (content->node->ChildCount() == 0) break;
    const int place = atStart ? 0 : content->node->ChildCount() - 1;
    size = std::max(size, SizeOf(GetContentChild(place)));
    TakeBack(place);
    if (atStart) {
      ++itemTypeStart;
    } else {
      --itemTypeEnd;
    }
  } while ((atStart ? itemTypeStart : itemTypeEnd) % perRow != 0);
  if (atStart != reverseDirection) ShiftContent(TowardsStart(atStart ? -size : size));
  // Hidden cells measure 0, so dropping just these doesn't count as a change.
  return size > 0;
}
