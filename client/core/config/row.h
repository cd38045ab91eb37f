#pragma once
#include <atomic>
#include <concepts>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "base/object.h"

// A row of a config table, or none. Rows never move or change during a run. A Row can't be made from a row that isn't
// const, because that is probably a copy that ends with its loop. So use auto& [id, row] in loops.
template <class T>
class Row {
 public:
  Row(const T* row = nullptr) : row_(row) {}
  Row(std::same_as<T> auto* copy) = delete;
  const T* operator->() const { return row_ ? row_ : (ThrowNone(__PRETTY_FUNCTION__), nullptr); }
  const T& operator*() const { return *operator->(); }
  explicit operator bool() const { return row_ != nullptr; }
  friend bool operator==(Row a, Row b) { return a.row_ == b.row_; }

 private:
  const T* row_;
};

// Worker threads fill the tables while panels are already shown. Until all tables are complete, they look empty to all
// other code.
class TableGate {
 public:
  static bool IsOpen() { return filling || open_.load(std::memory_order_acquire); }
  static void Set(bool open) { open_.store(open, std::memory_order_release); }
  static inline thread_local constinit bool filling = false;

 private:
  static inline std::atomic<bool> open_ = true;
};

struct DuplicateKey : std::logic_error {
  DuplicateKey() : logic_error("the key is in the table already") {}
};

// The rows of a table by key, in the order of the file. A row with a repeated key replaces the earlier one.
template <class Key, class T>
class TableOf {
  using Sought = std::conditional_t<std::same_as<Key, std::string>, std::string_view, const Key&>;

 public:
  struct Entry {
    Key key;
    T row;
  };

  T& Set(Key key, T row) {
    T& place = operator[](std::move(key));
    return place = std::move(row);
  }
  T& Add(Key key, T row) {  // if the key exists, throws DuplicateKey and keeps the old row
    if (Slot(key, places_) >= 0) throw DuplicateKey();
    return Set(std::move(key), std::move(row));
  }
  T& operator[](Key key) {  // adds an empty row if there is none
    if (int found = Slot(key, places_); found >= 0) return entries_[found].row;
    if (entries_.size() * 2 >= places_.size()) Grow();
    int free = ~Slot(key, places_);
    places_[free] = int(entries_.size());
    return entries_.emplace_back(Entry{std::move(key), T()}).row;
  }

  Row<T> Find(Sought key) const {
    int found = TableGate::IsOpen() ? Slot(key, places_) : -1;
    return found < 0 ? nullptr : &entries_[found].row;
  }
  const std::deque<Entry>& Entries() const {  // example: for (auto& [id, row] : rows_.Entries())
    static const std::deque<Entry> none;
    return TableGate::IsOpen() ? entries_ : none;
  }
  int Count() const { return int(Entries().size()); }
  Row<T> First() const { return Count() ? &entries_.front().row : nullptr; }
  Row<T> Last() const { return Count() ? &entries_.back().row : nullptr; }
  void Clear() {
    entries_.clear();
    places_.clear();
  }

 private:
  static size_t HashOf(Sought key) {
    if constexpr (requires { key.first; })
      return std::hash<decltype(key.first)>()(key.first) * 31 + std::hash<decltype(key.second)>()(key.second);
    else return std::hash<std::remove_cvref_t<Sought>>()(key);
  }
  // Returns the position of the row. If there is none, returns ~ of a free place.
  int Slot(Sought key, const std::vector<int>& places) const {
    if (places.empty()) return -1;
    size_t at = HashOf(key) * 0x9E3779B97F4A7C15 >> 32;
    for (;; ++at) {
      int position = places[at & (places.size() - 1)];
      if (position < 0) return ~int(at & (places.size() - 1));
      if (entries_[position].key == key) return position;
    }
  }
  void Grow() {
    std::vector<int> places(places_.empty() ? 16 : places_.size() * 2, -1);
    for (size_t i = 0; i < entries_.size(); ++i) places[~Slot(entries_[i].key, places)] = int(i);
    places_ = std::move(places);
  }

  std::deque<Entry> entries_;
  std::vector<int> places_;  // positions of rows by the hash of their key; -1: free; at most half full
};
