#pragma once  // To fill a list; to know the row that a button in it stands in: list->GetIndex(button)
#include "platform/widgets/scroll_rect.h"
#include "ui/lists/loop_view_pool.h"

using UpdateItemHandler = Callback<void(Ref<LoopViewPoolCell> cell, int index)>;

// A list of any length that holds cells only for the rows in and near its view. Its owner says how
// many there are, and fills a cell for an index whenever it is asked to:
//
//   ui.list->SetHandler({this, &GiftPanel::ShowGift});
//   ui.list->Resume(count);
//
// Cells are filled in the list's own update, all that the view needs in the same frame, and anew for
// every index they come to show; so a handler sets all that is seen, and may do whatever it likes. The
// children of the content are exactly the shown cells, in the order of their indices.
//
// A grid fills whole rows. Without a pool the list does nothing.
class LoopScrollView : public ScrollRect {
 public:
  FIELD(Ref<LoopViewPool>, templatePool);
  FIELD(int, totalCount);          // below 0: without end
  FIELD(float, threshold, 100);    // cells go when they are so far beyond the view
  FIELD(bool, reverseDirection);   // the data runs from the far end
  FIELD(Ref<Node>, beforeTransform);  // shown while there are rows before the first cell
  FIELD(Ref<Node>, afterTransform);   // and after the last one

  UpdateItemHandler ItemShowHandler;
  void SetHandler(UpdateItemHandler handler) { ItemShowHandler = std::move(handler); }

  // ---- when the data has changed; an index is one of the data

  void Resume(int count, int startIndex = 0);  // all anew, with that one as the first that is seen
  void ResumeInPlace(int count, int startIndex);  // the same, as far up or down as the player has pulled the rows
  void ResumeInPlace(int count);  // from the first shown one on, and only filled anew while there are as many
  void Add(int index);  // one has come there
  void Remove(int index);  // it has gone
  void Change(int index);  // fills its cell again, if it has one
  void Refresh(int index = 0);  // fills all cells from it on again
  void Movement(int index);  // scrolls to where it is the last one that is seen
  void RefillCells(int startIndex = 0);
  void ClearCells();  // nothing left to show

  // ---- what is shown: itemTypeStart to before itemTypeEnd

  int itemTypeStart = 0, itemTypeEnd = 0;
  int GetIndex(Ref<Node> node) const;  // of the cell, or of the one that a button or anything else is in; -1: of none
  Ref<LoopViewPoolCell> GetLoopCell(int index) const;  // none while it has none
  Ref<Node> GetRect(int index) const;
  Ref<LoopViewPoolCell> GetContentChild(int place) const;
  template <class T>
  Ref<T> GetCell(int index) const {
    return GetLoopCell(index).template As<T>();
  }
  bool IsFull() const { return totalCount <= itemTypeEnd; }
  int Filling() const { return filling_; }  // another number whenever all has been taken back

  // ---- for those who steer it, such as UICenterOnChild

  std::function<bool(Vec2 delta)> canDrag;  // says no to a step of a drag
  Callback<void()> onDragEnded;
  Callback<void()> onDragFinished;  // the content has come to rest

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
  };  // how far the content goes beyond the view, in the direction of the data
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
  float start_ = 0;  // where the content stands in its sheet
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
