#pragma once  // To show rows in a list, each by a function, and to know the row of a tapped button: ListRows
#include <concepts>
#include <functional>

#include "platform/widgets/pointer.h"
#include "ui/lists/loop_scroll_view.h"

// The rows of a list, and the function that shows a row in its cell. If one of them can be chosen, use ChosenRows.
//
//   ListRows<Gift> gifts;
//   ListRows<Request, &Request::name> requests;        // with the member that tells rows apart: if another row moves
//                                                      // under the player's finger, the tap is ignored
//
//   gifts.Use(ui.list, {this, &GiftPanel::ShowGift});  // in Init; the function may also take the row's index
//   gifts.Open(AllGifts());                            // from the top
//   gifts.Show(AllGifts());                            // the list stays where the player has scrolled
//   void ShowGift(Ref<LoopViewPoolCell> cell, const Gift& gift) { ... }
//   void TakeGift(int, Ref<Node> button) { if (const Gift* gift = gifts.At(button)) ... }
template <class T, auto Key = std::identity{}>
class ListRows {
 public:
  using Fill = Callback<void(Ref<LoopViewPoolCell> cell, const T& row)>;
  using FillAt = Callback<void(Ref<LoopViewPoolCell> cell, const T& row, int index)>;
  ListRows() = default;
  ListRows(const ListRows&) = delete;

  void Use(Ref<LoopScrollView> list, Fill fill) {
    const Ref<Object> owner = fill.Target();
    Use(std::move(list),
        FillAt{owner.get(), [fill](Ref<LoopViewPoolCell> cell, const T& row, int) { fill(cell, row); }});
  }
  void Use(Ref<LoopScrollView> list, FillAt fill) {
    list_ = std::move(list);
    const Ref<Object> owner = fill.Target();
    list_->SetHandler({owner.get(), [this, fill](Ref<LoopViewPoolCell> cell, int index) {
      if (index >= 0 && index < Count()) fill(cell, rows_[size_t(index)], index);
    }});
  }

  void Open(std::vector<T> rows, int first = 0) {
    Exchange(std::move(rows));
    list_->Resume(Count(), first);
  }
  void Show(std::vector<T> rows) {
    Exchange(std::move(rows));
    list_->ResumeInPlace(Count());
  }
  void Show() { list_->Refresh(); }  // shows the same rows again

  const T* At(const Ref<Node>& cell) const {  // `cell` may also be a button in it; returns none if it is in no row
    const int index = list_->GetIndex(cell);
    return index >= 0 && index < Count() ? &rows_[size_t(index)] : nullptr;
  }
  const std::vector<T>& Rows() const { return rows_; }
  int Count() const { return int(rows_.size()); }

 protected:
  using KeyOf = std::remove_cvref_t<std::invoke_result_t<decltype(Key), const T&>>;
  std::vector<T> Exchange(std::vector<T> now) {  // returns the old rows
    if constexpr (std::equality_comparable<KeyOf>)
      for (int index = std::max(0, list_->itemTypeStart); index < std::min(list_->itemTypeEnd, Count()); ++index)
        if (size_t(index) >= now.size() ||
            !(std::invoke(Key, rows_[size_t(index)]) == std::invoke(Key, now[size_t(index)])))
          Pointers::ForgetPress(list_->GetRect(index));
    return std::exchange(rows_, std::move(now));
  }

  Ref<LoopScrollView> list_;
  std::vector<T> rows_;
};
