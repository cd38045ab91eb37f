#pragma once
#include <string>
#include <string_view>

// The name of something that a server keeps of a player, a thing or a scene, and the type of its values:
// player->Get(prop::Level) is an int. One is made of each line of a properties.tsv, see net/properties.cmake.
template <class T>
struct PropertyName {
  std::string_view text;
  constexpr operator std::string_view() const { return text; }
  operator std::string() const { return std::string(text); }
  friend constexpr bool operator==(std::string_view other, PropertyName name) { return other == name.text; }
};
