#pragma once
#include <atomic>
#include <concepts>
#include <deque>
#include <string>
#include <string_view>
#include <vector>

#include "base/object.h"

// A config row, or none. Rows stay where they are for the whole run, and nobody changes them: what can be changed is a
// copy, which is gone when the loop goes on that has made it. There it takes auto& [id, row].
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

// Tables are filled on worker threads while screens are shown already. Until all are complete,
// they look empty to everyone but the step that fills them.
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

// The rows of a table by key, in the order of the file. A repeated key replaces the row in its place.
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
  T& Add(Key key, T row) {  // throws DuplicateKey and leaves the old row
    if (Slot(key, places_) >= 0) throw DuplicateKey();
    return Set(std::move(key), std::move(row));
  }
  T& operator[](Key key) {  // a new row when there is none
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
  const std::deque<Entry>& Entries() const {  // for (auto& [id, row] : rows_.Entries())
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
  // The position of the row, or the free place for it as a negative number.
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
  std::vector<int> places_;  // positions by the key's hash, at most half full; -1 is free
};
