#include "packer/maker.h"

#include <algorithm>
#include <cctype>

ContentError::ContentError(const std::string& file, int line, const std::string& sentence)
    : runtime_error("content/" + file + (line ? ":" + std::to_string(line) : "") + ": " + sentence),
      file(file),
      sentence(sentence),
      line(line) {}

std::string StemOf(std::string_view file) {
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
  if (bracket != '}' && bracket != ']') return {file, LineAt(text, place), "it can't be read on from here"};
  // before the word that has come too early
  const char last = at ? text[at - 1] : ' ';
  if (last == '"') at = text.rfind('"', at - 2);
  else while (at && !std::isspace(static_cast<unsigned char>(text[at - 1]))) --at;
  const size_t before = text.find_last_not_of(" \t\r\n", at - 1);
  const bool isOpen = last == '}' || last == ']' || place > text.size();
  return {file, LineAt(text, before == text.npos ? 0 : before),
      isOpen ? std::string("\"") + bracket + "\" is missing behind this" : "a comma is missing behind this"};
}

static size_t ChangedLetters(std::string_view a, std::string_view b) {
  std::vector<size_t> row(b.size() + 1);
  for (size_t i = 0; i <= b.size(); ++i) row[i] = i;
  for (size_t i = 1; i <= a.size(); ++i) {
    size_t corner = std::exchange(row[0], i);
    for (size_t k = 1; k <= b.size(); ++k) {
      const size_t changed = corner + (a[i - 1] != b[k - 1]);
      corner = row[k];
      row[k] = std::min({changed, row[k] + 1, row[k - 1] + 1});
    }
  }
  return row.back();
}

std::string Nearest(std::string_view name, const std::set<std::string, std::less<>>& names, size_t letters) {
  std::string nearest;
  size_t least = (letters ? letters : std::max<size_t>(1, name.size() / 3)) + 1;
  for (const std::string& each : names) {
    if (std::max(each.size(), name.size()) - std::min(each.size(), name.size()) >= least) continue;
    if (const size_t changed = ChangedLetters(each, name); changed < least) {
      least = changed;
      nearest = each;
    }
  }
  return nearest;
}

std::string OrNearest(std::string_view name, const std::vector<std::string>& names) {
  const std::string nearest = Nearest(name, {names.begin(), names.end()});
  if (!nearest.empty()) return "; the nearest is \"" + nearest + "\"";
  constexpr size_t few = 30;
  std::string list;
  if (names.size() <= few) for (const std::string& each : names) list += (list.empty() ? "; there are " : ", ") + each;
  return list;
}
