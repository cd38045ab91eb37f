/*
 * Reads a small text markup one symbol at a time, and converts colours to and from hexadecimal
 * digits. StripSymbols walks through a text and offers each '<' to ParseSymbol, which updates the
 * caller's State and hands a link's tag to ParseHref. The colour functions work apart from this.
 */
#include "ui/text/parse_rich_string.h"

#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "base/text.h"

// If a value is given twice, the last one that isn't empty wins.
std::optional<ParseRichString::RHref> ParseRichString::ParseHref(std::string_view tag) {
  RHref link;
  for (std::string_view word : Split(tag.substr(std::min<size_t>(1, tag.size())), ' ')) {
    if (word.size() > 4 && word.starts_with("url=")) link.url = word.substr(4);
    if (word.size() > 8 && word.starts_with("content=")) link.content = word.substr(8);
  }
  return link.url.empty() || link.content.empty() ? std::nullopt : std::optional(link);
}

bool ParseRichString::ParseSymbol(std::string_view text, size_t& index, State& state) {
  std::string_view rest = text.substr(std::min(index, text.size()));
  auto take = [&](std::string_view symbol, auto change) {
    if (!rest.starts_with(symbol)) return false;
    index += symbol.size();
    change();
    return true;
  };
  if (take("<u>", [&] { state.underline = true; }) || take("<s>", [&] { state.strike = true; }) ||
      take("</u>", [&] { state.underline = false; }) || take("</s>", [&] { state.strike = false; }) ||
      take("</href>", [&] { state.href.reset(); }))
    return true;
  if (!rest.starts_with("<href ") || rest.size() < 7) return false;
  const size_t end = rest.find('>');
  if (end == rest.npos) {
    // A link tag without its '>' takes the rest of the text with it, and the state keeps its old
    // link.
    index = text.size();
    return true;
  }
  std::optional<RHref> link = ParseHref(rest.substr(0, end));
  // The index hasn't moved yet, so StripSymbols keeps the '<' as text and goes on behind it.
  if (!link) return false;
  state.href = std::move(link);
  index += end + 1;
  return true;
}

std::string ParseRichString::StripSymbols(std::string_view text) {
  std::string plain;
  State state;
  for (size_t at = 0; at < text.size();)
    if (text[at] != '<' || !ParseSymbol(text, at, state)) plain += text[at++];
  return plain;
}

std::string ParseRichString::EncodeColor32(Color color) {
  uint32_t word = 0;
  // Red ends up in the top byte: {1, 0.5, 0, 1} becomes FF8000FF, as 127.5 is rounded to 128.
  // Channels must be within 0 to 1, or their bits would run into the neighbouring ones.
  for (float channel : {color.r, color.g, color.b, color.a})
    word = word << 8 | uint32_t(int(std::nearbyint(channel * 255)));
  char digits[9];
  std::snprintf(digits, sizeof digits, "%08X", word);
  return digits;
}

static float Channel(std::string_view text, size_t at) {
  if (at + 2 > text.size()) throw std::out_of_range("a colour has too few digits");
  auto digit = [](char c) {
    return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'e' ? (c | 32) - 'a' + 10 : 15;
  };
  // The factor is about 1/255: "80" is 8 * 16 + 0 = 128, which gives 0.502.
  return float(digit(text[at]) * 16 + digit(text[at + 1])) * 0.003921569f;
}
Color ParseRichString::ParseColor24(std::string_view text, size_t offset) {
  return {Channel(text, offset), Channel(text, offset + 2), Channel(text, offset + 4), 1};
}
Color ParseRichString::ParseColor32(std::string_view text, size_t offset) {
  Color color = ParseColor24(text, offset);
  color.a = Channel(text, offset + 6);
  return color;
}
