/*
 * Builds the messages for mistakes in content, and turns the place and reason of a JSON parser
 * into the line where a comma or bracket is missing.
 */
#include "packer/maker.h"

#include <algorithm>
#include <cctype>

ContentError::ContentError(const std::string& file, int line, const std::string& sentence)
    : runtime_error("content/" + file + (line ? ":" + std::to_string(line) : "") + ": " + sentence),
      file(file),
      sentence(sentence),
      line(line) {}

std::string StemOf(std::string_view file) {
  // Without a slash, `npos + 1` wraps to 0 and nothing is cut; without a dot, `substr` takes all
  // that is left.
  file.remove_prefix(file.rfind('/') + 1);
  return std::string(file.substr(0, file.rfind('.')));
}

int LineAt(std::string_view text, size_t place) {
  return 1 + int(std::ranges::count(text.substr(0, std::min(place, text.size())), '\n'));
}

ContentError MistakeInJson(const std::string& file, std::string_view text, size_t place, std::string_view reason) {
  constexpr std::string_view expected = "expected '";
  size_t at = std::min(place, text.size());
  const size_t missing = reason.rfind(expected);
  const char bracket = missing == reason.npos ? 0 : reason[missing + expected.size()];
  if (bracket != '}' && bracket != ']') return {file, LineAt(text, place), "this can't be read"};
  // go back to before the word that wasn't expected
  const char last = at ? text[at - 1] : ' ';
  // In {"a": 1 "b": 2} the parser stops behind "b". Searching from two characters back finds its
  // opening quote, and the last character before that is the 1, which lacks the comma.
  if (last == '"') at = text.rfind('"', at - 2);
  else
    while (at && !std::isspace(static_cast<unsigned char>(text[at - 1]))) --at;
  const size_t before = text.find_last_not_of(" \t\r\n", at - 1);
  const bool isOpen = last == '}' || last == ']' || place > text.size();
  return {file, LineAt(text, before == text.npos ? 0 : before),
      isOpen ? std::string("add \"") + bracket + "\" after this" : "add a comma after this"};
}
