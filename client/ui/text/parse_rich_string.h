#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/math.h"

// A small markup for texts: <u>, <s>, and links with two values, <href url=shop content=5>...</href>. Unknown tags are
// shown as text. Safe on any thread. All functions are lasting.
struct ParseRichString {
  struct RHref {
    std::string url, content;  // never empty, and without spaces
  };
  struct State {
    bool underline = false, strike = false;
    std::optional<RHref> href;
  };

  // If a tag begins at `index`, updates `state`, moves `index` behind the tag and returns true.
  static bool ParseSymbol(std::string_view text, size_t& index, State& state);
  static std::optional<RHref> ParseHref(std::string_view tag);  // `tag` goes from "<" to just before ">"
  static std::string StripSymbols(std::string_view text);

  // Colours are six or eight hexadecimal digits. Any other character counts as F. Too few characters throw
  // std::out_of_range.
  static std::string EncodeColor24(Color color) { return EncodeColor32(color).substr(0, 6); }
  static std::string EncodeColor32(Color color);
  static Color ParseColor24(std::string_view text, size_t offset = 0);
  static Color ParseColor32(std::string_view text, size_t offset = 0);
};
