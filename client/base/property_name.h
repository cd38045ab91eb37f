#pragma once
#include <string>
#include <string_view>

// The name of a property of a player, an item or a place, with the type of its values: player->Get(prop::Level) is an
// int. Each line of a properties.tsv makes one, see net/properties.cmake.
template <class T>
struct PropertyName {
  std::string_view text;
  constexpr operator std::string_view() const { return text; }
  operator std::string() const { return std::string(text); }
  friend constexpr bool operator==(std::string_view other, PropertyName name) { return other == name.text; }
};
