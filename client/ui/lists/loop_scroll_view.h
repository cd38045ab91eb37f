#pragma once  // To fill a list: LoopScrollView; to know the row of a button in it: list->GetIndex(button)
#include "platform/widgets/scroll_rect.h"
#include "ui/lists/loop_view_pool.h"

using UpdateItemHandler = Callback<void(Ref<LoopViewPoolCell> cell, int index)>;

// A list of any length that only has cells for the rows in and near its view. Give it the number of rows, and a
// function that fills the cell of an index:
//
//   ui.list->SetHandler({this, &GiftPanel::ShowGift});
//   ui.list->Resume(count);
//
// The list calls the function in its own update, in the same frame for all cells that it needs. It reuses cells for
// other indices, so the function must set everything that is visible. It may do anything else, even refill the list.
// The children of the content are exactly the shown cells, in the order of their indices.
//
// A grid fills whole rows. The list needs a pool; without one it does nothing.
class LoopScrollView : public ScrollRect {
 public:
  FIELD(Ref<LoopViewPool>, templatePool);
  FIELD(int, totalCount);          // below 0: endless
  FIELD(float, threshold, 100);    // cells are removed when they are this far outside the view
  FIELD(bool, reverseDirection);   // the first index is at the far end
  FIELD(Ref<Node>, beforeTransform);  // shown while there are rows before the first cell
  FIELD(Ref<Node>, afterTransform);   // shown while there are rows after the last cell

  UpdateItemHandler ItemShowHandler;
  void SetHandler(UpdateItemHandler handler) { ItemShowHandler = std::move(handler); }

  // ---- when the data has changed; `index` is an index of the data

  void Resume(int count, int startIndex = 0);  // refills the list, with `startIndex` as the first visible row
  void ResumeInPlace(int count, int startIndex);  // the same, but keeps the player's scroll position
  void ResumeInPlace(int count);  // keeps the first shown row; if `count` is unchanged, only fills the cells again
  void Add(int index);  // a row has been added at `index`
  void Remove(int index);  // the row at `index` has been removed
  void Change(int index);  // fills its cell again, if it has one
  void Refresh(int index = 0);  // fills all cells from `index` on again
  void Movement(int index);  // scrolls until it is the last visible row
  void RefillCells(int startIndex = 0);
  void ClearCells();  // removes all cells

  // ---- the visible cells: from itemTypeStart to before itemTypeEnd

  int itemTypeStart = 0, itemTypeEnd = 0;
  int GetIndex(Ref<Node> node) const;  // the index of a cell, or of the cell around `node`; -1: none
  Ref<LoopViewPoolCell> GetLoopCell(int index) const;  // none if the row has no cell now
  Ref<Node> GetRect(int index) const;
  Ref<LoopViewPoolCell> GetContentChild(int place) const;
  template <class T>
  Ref<T> GetCell(int index) const {
    return GetLoopCell(index).template As<T>();
  }
  bool IsFull() const { return totalCount <= itemTypeEnd; }
  int Filling() const { return filling_; }  // changes whenever the list is refilled

  // ---- for classes that control the scrolling, such as UICenterOnChild

  std::function<bool(Vec2 delta)> canDrag;  // returning false stops the drag
  Callback<void()> onDragEnded;
  Callback<void()> onDragFinished;  // called when the content has stopped

 protected:
  explicit LoopScrollView(int along) : along_(along) {}

  bool UpdateItems(const Box2& view, const Box2& content) override;
  Box2 Reachable() const override;
  Span SpanOfBar(int axis) const override;
  bool IsReady() const override { return templatePool && content && initInStart_; }
  bool MayDrag(Vec2 delta) override { return !canDrag || canDrag(delta); }
  void DragEnded() override { onDragEnded(); }
  void CameToRest() override { onDragFinished(); }
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  struct Reach {
    float start, end;
  };  // how far the content extends beyond the view, in the direction of the data
  Reach ReachOf(const Box2& view, const Box2& content) const;
  int PerRow() const;
  float SizeOf(const Ref<LoopViewPoolCell>& cell) const;
  Vec2 TowardsStart(float size) const { return along_ == 1 ? Vec2(0, size) : Vec2(-size, 0); }
  Ref<LoopViewPoolCell> MakeCell(int index, int place);
  void Fill(int index);
  void TakeBack(int place);
  bool AddRow(bool atStart, bool othersStay = true);
  bool DropRow(bool atStart);
  Routine Align();

  const int along_;  // the axis: 0 to the right, 1 downwards
  bool initInStart_ = false, updating_ = false;
  float start_ = 0;  // the content's position in its sheet
  int filling_ = 0;
};

class LoopVerticalScrollView : public LoopScrollView {
 public:
  LoopVerticalScrollView() : LoopScrollView(1) { horizontal = false; }
};
class LoopHorizontalScrollView : public LoopScrollView {
 public:
  LoopHorizontalScrollView() : LoopScrollView(0) { vertical = false; }
};
