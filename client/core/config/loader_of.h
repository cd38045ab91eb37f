#pragma once
#include <algorithm>

#include "core/config/config_manager.h"

template <size_t size>
struct TableName {
  constexpr TableName(const char (&name)[size]) { std::copy_n(name, size, text); }
  char text[size];
};

// The loader that most tables need: its rows by one of their columns, a later row of the same key in
// the place of the earlier one. A table then takes these lines:
//
//   struct ActivityPushCfg {
//     FIELD(int, ID);
//     FIELD(std::string, ActivityName);
//   };
//   using ActivityPushCfgLoader = LoaderOf<ActivityPushCfg, "activity_push_cfg">;
//
// and in a .cpp file: REGISTER(ActivityPushCfgLoader);
//
// One with look-ups of its own derives from it. `&GiftCfg::Name` as the third word makes another
// column the key, TableFormat::Plain as the fourth names another format than MessagePack.
template <class T, TableName name, auto key = &T::ID, TableFormat format = TableFormat::MessagePack>
class LoaderOf : public ConfigLoaderBase {
 public:
  using Key = std::remove_cvref_t<decltype(std::declval<T>().*key)>;

  void OnLoad() override {
    if constexpr (format == TableFormat::Plain) ReadPlain<T>(name.text, {this, &LoaderOf::ReadRow});
    else if constexpr (format == TableFormat::Xml) ReadConfig<T>(name.text, {this, &LoaderOf::ReadRow});
    else ReadBinary<T>(name.text, {this, &LoaderOf::ReadRow});
  }
  auto GetConfig(const Key& wanted) const { return rows_.Find(wanted); }
  const auto& GetData() const { return rows_.Entries(); }  // for (auto& [id, row] : loader->GetData())

 protected:
  virtual void ReadRow(T& row) {
    Key place = row.*key;
    rows_.Set(std::move(place), std::move(row));
  }
  TableOf<Key, T> rows_;
};
