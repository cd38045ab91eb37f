/*
 * Recycles argument lists and edits the values in them. Get takes a list from the pool of the
 * calling thread or makes a new one, and Dispose empties it and puts it back. The pool is
 * thread_local, so it needs no lock, and a list goes to the pool of the thread that gives it back.
 * The flag idle_ marks a list in a pool, which is how a second Dispose is noticed.
 */
#include <algorithm>
#include <stdexcept>

#include "base/log.h"
#include "base/variant.h"

static constexpr size_t mostIdle = 10'000;

static thread_local std::vector<Ref<QuickVarList>> pool;
static thread_local int dropped = 0;  // lists that didn't fit into the full pool since the last warning

Ref<QuickVarList> QuickVarList::Get() {
  if (pool.empty()) return New<QuickVarList>();
  Ref<QuickVarList> list = std::move(pool.back());
  pool.pop_back();
  list->idle_ = false;
  return list;
}

void QuickVarList::Dispose() {
  if (idle_) return LogError("an argument list was given back twice");
  Clear();
  if (pool.size() < mostIdle) {
    idle_ = true;
    pool.push_back(this);
  } else if (++dropped > int(mostIdle)) {
    // Reached once for every 10,001 lists that found the pool full, so a lasting excess doesn't
    // flood the log.
    LogError("QuickVarList Pool Warnning");
    dropped = 0;
  }
}

int QuickVarList::PoolCount() { return int(pool.size()); }
void QuickVarList::EmptyPool() {
  pool.clear();
  dropped = 0;
}

void QuickVarList::AddVarlist(const QuickVarList& other) {
  std::vector<Variant> values = other.values_;  // a copy, since `other` may be this list
  std::ranges::move(values, std::back_inserter(values_));
}
void QuickVarList::Insert(int index, Variant value) {
  // An index equal to Count() is allowed and appends.
  if (index < 0 || index > Count()) throw std::out_of_range("no place " + std::to_string(index) + " in the list");
  values_.insert(values_.begin() + index, std::move(value));
}
void QuickVarList::Remove(int index, int count) {
  // Subtracts because index + count could overflow. Of 5 values, Remove(3, 2) passes, as 3 > 3 is
  // false, and Remove(4, 2) throws.
  if (index < 0 || count < 0 || index > Count() - count)
    throw std::out_of_range("no " + std::to_string(count) + " values at " + std::to_string(index) + " in the list");
  values_.erase(values_.begin() + index, values_.begin() + index + count);
}
bool QuickVarList::Contains(const Variant& value) const { return std::ranges::find(values_, value) != values_.end(); }
