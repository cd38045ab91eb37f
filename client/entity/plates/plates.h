#pragma once
#include "entity/plates/plate_cells.h"

// The visible plates of one kind. Their cells come from a pool, one for each owner.
template <class Cell>
class Plates {
 public:
  void Use(Ref<LoopViewPool> pool, Ref<Rect> parent) {
    pool_ = std::move(pool);
    parent_ = std::move(parent);
  }

  Ref<Cell> Find(int64_t owner) const {
    for (auto& [id, cell] : shown_)
      if (id == owner) return cell;
    return nullptr;
  }
  // Returns the owner's plate, or a new, empty one.
  Ref<Cell> Fetch(int64_t owner) {
    Ref<Cell> cell = Find(owner);
    if (!cell && (cell = pool_ ? pool_->FetchItem<Cell>() : nullptr)) shown_.emplace_back(owner, cell);
    if (!cell) return nullptr;
    cell->Reset();
    if (parent_) cell->node->SetParent(parent_->node);
    cell->node->SetActive(true);
    return cell;
  }
  bool Remove(int64_t owner) {  // returns true if there was one
    return RemoveIf([&](int64_t id, const Ref<Cell>&) { return id == owner; });
  }
  void RemoveLost() {  // removes plates whose entity is gone
    RemoveIf([](int64_t, const Ref<Cell>& cell) { return !cell || cell->target->Expired(); });
  }
  template <class Use>
  void ForEach(Use use) const {
    for (auto& [id, cell] : std::vector(shown_)) use(id, cell);
  }

 private:
  template <class Fits>
  bool RemoveIf(Fits fits) {
    return std::erase_if(shown_, [&](auto& entry) {
      auto& [id, cell] = entry;
      if (!fits(id, cell)) return false;
      if (cell) {
        cell->target->UnFollowTransform();
        pool_->PutItem(cell->node);
      }
      return true;
    }) > 0;
  }
  Ref<LoopViewPool> pool_;
  Ref<Rect> parent_;
  std::vector<std::pair<int64_t, Ref<Cell>>> shown_;  // in the order in which they appeared
};
