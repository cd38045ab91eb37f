#pragma once
#include <algorithm>

#include "core/config/config_manager.h"

template <size_t size>
struct TableName {
  constexpr TableName(const char (&name)[size]) { std::copy_n(name, size, text); }
  char text[size];
};

// The loader for most tables. It finds rows by one of their columns. If a key repeats, the later row replaces the
// earlier one. A table then needs only these lines:
//
//   struct ActivityPushCfg {
//     FIELD(int, ID);
//     FIELD(std::string, ActivityName);
//   };
//   using ActivityPushCfgLoader = LoaderOf<ActivityPushCfg, "activity_push_cfg">;
//
// and in a .cpp file: REGISTER(ActivityPushCfgLoader);
//
// To add look-ups, derive from it. Further template arguments: the key column, such as `&GiftCfg::Name`; the format,
// such as TableFormat::Plain; and what a repeated key does.
enum class Repeated { Replaces, EndsTable };

template <class T, TableName name, auto key = &T::ID, TableFormat format = TableFormat::MessagePack,
    Repeated repeated = Repeated::Replaces>
class LoaderOf : public ConfigLoaderBase {
 public:
  using Key = std::remove_cvref_t<decltype(std::declval<T>().*key)>;

  void OnLoad() override { ReadAs<format, T>(name.text, {this, &LoaderOf::ReadRow}); }
  TableKey Keys() const override { return {ColumnOf<T>(key), false}; }
  auto GetConfig(const Key& wanted) const { return rows_.Find(wanted); }
  const auto& GetData() const { return rows_.Entries(); }  // example: for (auto& [id, row] : loader->GetData())

 protected:
  virtual void ReadRow(T& row) {
    Key place = row.*key;
    if constexpr (repeated == Repeated::EndsTable) rows_.Add(std::move(place), std::move(row));
    else rows_.Set(std::move(place), std::move(row));
  }
  TableOf<Key, T> rows_;
};

// The same for tables with several rows per key, such as the levels of a skill. GetConfig returns all rows of a key in
// the order of the table, or none.
//
//   if (auto levels = loader->GetConfig(skill)) for (const SkillLevelCfg& level : *levels) ...
template <class T, TableName name, auto key = &T::ID, TableFormat format = TableFormat::MessagePack>
class GroupsOf : public ConfigLoaderBase {
 public:
  using Key = std::remove_cvref_t<decltype(std::declval<T>().*key)>;

  void OnLoad() override { ReadAs<format, T>(name.text, {this, &GroupsOf::ReadRow}); }
  TableKey Keys() const override { return {ColumnOf<T>(key), true}; }
  Row<std::deque<T>> GetConfig(const Key& wanted) const { return groups_.Find(wanted); }
  const auto& GetData() const { return groups_.Entries(); }  // example: for (auto& [id, rows] : loader->GetData())

 protected:
  virtual void ReadRow(T& row) { groups_[row.*key].push_back(std::move(row)); }
  TableOf<Key, std::deque<T>> groups_;
};

// For rows that each apply up to their Level. Returns the row for `level`, or none above the last one.
template <class T>
Row<T> BandOf(const Row<std::deque<T>>& bands, int level) {
  int before = 0;
  if (bands)
    for (const T& band : *bands) {
      if (before <= level && level <= band.Level) return &band;
      before = band.Level;
    }
  return nullptr;
}
