#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "base/math.h"

// A small markup for display texts: <u>, <s>, each to its closing tag, and links with two values,
// <href url=shop content=5>...</href>. What it does not know is text. Any thread. All of it is lasting.
struct ParseRichString {
  struct RHref {
    std::string url, content;  // never empty, without blanks
  };
  struct State {
    bool underline = false, strike = false;
    std::optional<RHref> href;
  };

  // Whether a symbol begins at `index`: then it has changed the state, and `index` stands behind it.
  static bool ParseSymbol(std::string_view text, size_t& index, State& state);
  static std::optional<RHref> ParseHref(std::string_view tag);  // from its "<" to before its ">"
  static std::string StripSymbols(std::string_view text);

  // Colours as six or eight hexadecimal digits. A character that is no digit reads as F; too few
  // characters throw std::out_of_range.
  static std::string EncodeColor24(Color color) { return EncodeColor32(color).substr(0, 6); }
  static std::string EncodeColor32(Color color);
  static Color ParseColor24(std::string_view text, size_t offset = 0);
  static Color ParseColor32(std::string_view text, size_t offset = 0);
};
