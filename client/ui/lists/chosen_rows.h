#pragma once  // To keep the scroll position and the chosen row while a list's rows change: ChosenRows
#include <optional>

#include "ui/lists/list_rows.h"

// A list with a chosen row. When rows are added, changed or removed, the list stays where the player has scrolled, and
// the chosen row stays chosen. If the chosen row is removed, the one that takes its place is chosen.
// The part "chosen" of a cell is shown only in the chosen row.
//
//   ChosenRows<int> gifts;                              // rows are told apart by their value
//   ChosenRows<Letter, &Letter::id> letters;            // or by a member
//
//   gifts.Use(ui.list, {this, &GiftPanel::ShowGift}, {this, &GiftPanel::ShowChosen});  // in Init
//   gifts.Open({101, 102});                             // in OnStart, or for another tab:
//                                                       // from the top, with the first row chosen
//   gifts.Show({101, 102, 103});                        // when rows may have changed
//   void ClickGift(int, Ref<Node> cell) { gifts.Choose(cell); }
//   void ShowGift(Ref<LoopViewPoolCell> cell, const int& gift) { ... }
//   void ShowChosen() { if (const int* gift = gifts.Chosen()) ... }                    // called after each of these
template <class T, auto Key = std::identity{}>
class ChosenRows : public ListRows<T, Key> {
  using Base = ListRows<T, Key>;
  using typename Base::KeyOf;

 public:
  using Base::Count;

  void Use(Ref<LoopScrollView> list, Base::Fill fill, Callback<void()> onChosen = {}) {
    onChosen_ = std::move(onChosen);
    const Ref<Object> owner = fill.Target();
    Base::Use(std::move(list),
        typename Base::FillAt{owner.get(), [this, fill](Ref<LoopViewPoolCell> cell, const T& row, int index) {
      if (Ref<Node> mark = cell->node->FindBelow("chosen")) mark->SetActive(index == chosen_);
      fill(cell, row);
    }});
  }

  void Open(std::vector<T> rows, const KeyOf& chosen = {}) {
    constexpr int before = 2;  // how many rows are shown above a chosen one further down
    this->Exchange(std::move(rows));
    TakeAt(std::max(0, IndexOf(chosen)));
    list_->Resume(Count(), std::max(0, chosen_ - before));
    onChosen_();
  }
  void Show(std::vector<T> rows) {
    const std::vector<T> old = this->Exchange(std::move(rows));
    auto now = [&](int index) {
      return index >= 0 && index < int(old.size()) ? IndexOf(std::invoke(Key, old[size_t(index)])) : -1;
    };
    const int last = std::max(0, Count() - 1), first = now(list_->itemTypeStart);
    const int same = key_ ? IndexOf(*key_) : -1;
    TakeAt(same >= 0 ? same : std::min(chosen_, last));
    if (rows_.size() == old.size()) list_->Refresh();
    else list_->ResumeInPlace(Count(), std::min(first >= 0 ? first : list_->itemTypeStart, last));
    onChosen_();
  }
  // Shows the same rows again, when their content has changed.
  void Show() {
    list_->Refresh();
    onChosen_();
  }

  void Choose(const Ref<Node>& cell) { ChooseAt(list_->GetIndex(cell)); }  // `cell` may also be a button in it
  void ChooseAt(int index) {
    if (index < 0 || index >= Count()) return;
    TakeAt(index);
    Show();
  }
  // None if there are no rows.
  const T* Chosen() const { return chosen_ < Count() ? &rows_[size_t(chosen_)] : nullptr; }
  bool IsChosen(const T& row) const { return Chosen() && std::invoke(Key, row) == std::invoke(Key, *Chosen()); }
  int IndexOf(const KeyOf& key) const {  // returns -1 if there is none
    auto found = std::ranges::find_if(rows_, [&](const T& row) { return std::invoke(Key, row) == key; });
    return found == rows_.end() ? -1 : int(found - rows_.begin());
  }

 private:
  using Base::list_;
  using Base::rows_;
  void TakeAt(int index) {
    chosen_ = index;
    if (const T* row = Chosen()) key_ = std::invoke(Key, *row);
    else key_.reset();
  }

  Callback<void()> onChosen_;
  int chosen_ = 0;
  std::optional<KeyOf> key_;  // the key of the chosen row
};
