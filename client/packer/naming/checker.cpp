/*
 * Checks table cells and free texts, and sends the mistakes to the bundle with their file and
 * line. Check looks up the Naming for a column's description, lets it split the value into names
 * with a kind each, and asks Kinds about them, or MistakeOfTie if the answer depends on other
 * cells. CheckThings has no description to go by, so it picks likely IDs from the text and passes
 * only missing ones to Check. First uses are remembered in the object, so uniqueness holds only
 * among values given to the same NameChecker.
 */
#include "packer/naming/checker.h"

#include <cctype>

#include "base/text.h"
#include "packer/naming/values.h"

const Naming* NameChecker::NamingOf(std::string_view words, const Place& place) {
  auto known = namings_.find(words);
  if (known == namings_.end()) {
    // The entry is added before the description is read. If reading throws, the optional stays
    // empty, so a wrong description is reported once, for the column that used it first, and later
    // calls just return null.
    known = namings_.try_emplace(std::string(words)).first;
    const auto complain = [&](const std::string& mistake) {
      bundle.Complain(place.file, 0,
          Format("{0} is declared as \"{1}\", in client/tables or columns.tsv: {2}", {place.column, words, mistake}));
    };
    try {
      known->second.emplace(words, [&](std::string_view word) { return kinds.IsKind(word); });
    } catch (const Naming::UnknownWord& unknown) {
      complain(unknown.what() + OrNearest(unknown.word, kinds.Words()));
    } catch (const std::runtime_error& error) { complain(error.what()); }
  }
  return known->second ? &*known->second : nullptr;
}

bool NameChecker::IsNeeded(std::string_view words, const Place& place) {
  // Other descriptions are not even looked up here, so asking about their columns reports nothing.
  const Naming* naming = words.ends_with('!') ? NamingOf(words, place) : nullptr;
  return naming && naming->IsNeeded();
}

// Checks a value against other values of its row or column.
std::string NameChecker::MistakeOfTie(const Place& place, const Naming::Name& name, const InRow& inRow) {
  if (name.kind.starts_with(Naming::After)) {
    // An equal time is a mistake too. This kind and OnceIn need a real inRow, because calling an
    // empty std::function throws.
    const std::string_view column = name.kind.substr(Naming::After.size()), before = inRow(column);
    return Values::MinutesOf(name.value) > Values::MinutesOf(before)
        ? ""
        : Format("\"{0}\" must be later than {1}, \"{2}\"", {name.value, column, before});
  }
  // Only the stem of the file counts, so files with the same name in different folders share their
  // unique values. OnceIn adds another cell of the row, and the value may then return beside a
  // different cell.
  std::vector<std::string> key{StemOf(place.file), std::string(place.column), std::string(name.value)};
  if (name.kind.starts_with(Naming::OnceIn)) key.emplace_back(inRow(name.kind.substr(Naming::OnceIn.size())));
  auto [first, isNew] = first_.try_emplace(std::move(key));
  if (isNew) first->second = Format("content/{0}:{1}", {place.file, place.line});
  return isNew ? "" : Format("\"{0}\" is already used in {1}. Choose another", {name.value, first->second});
}

std::vector<Naming::Name> NameChecker::Check(
    const Place& place, std::string_view words, std::string_view value, const InRow& inRow) {
  const Naming* naming = NamingOf(words, place);
  if (!naming) return {};
  std::vector<Naming::Name> names = naming->In(value, inRow);
  for (const Naming::Name& name : names) {
    if (name.kind == Naming::OrItself) continue;
    const bool isTie = name.kind.starts_with(Naming::Once) || name.kind.starts_with(Naming::After);
    std::string mistake;
    if (isTie) {
      mistake = MistakeOfTie(place, name, inRow);
    } else {
      // Ties stay out of this cache, as their result depends on the row. The key holds only a view
      // of the kind, whose text must outlive the cache.
      auto [known, isNew] = mistakes_.try_emplace({name.kind, std::string(name.value)});
      if (isNew) known->second = kinds.Mistake(name.kind, name.value);
      mistake = known->second;
    }
    if (mistake.empty()) continue;
    const bool isName = !isTie && !name.value.empty() && !Values::IsKind(name.kind) &&
        (kinds.IsKind(name.kind) || name.kind.find('*') != name.kind.npos);
    // without the column, so that a missing name is reported only once
    bundle.Complain(
        place.file, place.line, isName || place.column.empty() ? mistake : std::string(place.column) + ": " + mistake);
  }
  return names;
}

static std::vector<std::string_view> NamesIn(std::string_view text) {
  auto isInWord = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
  std::vector<std::string_view> names;
  for (size_t from = 0; from < text.size();) {
    size_t to = from;
    while (to < text.size() && isInWord(static_cast<unsigned char>(text[to]))) ++to;
    const std::string_view word = text.substr(from, to - from);
    const bool isNumber = word.find_first_not_of("0123456789") == word.npos;
    // "give 1000 or 20210099 of name_x" yields "20210099" and "name_x". The empty word between two
    // separators counts as a number and is dropped for its length.
    if (isNumber ? word.size() >= 5 : word.find('_') != word.npos || word.ends_with("Panel")) names.push_back(word);
    from = to + 1;
  }
  return names;
}

// Returns true for an unknown ID such as "20210099", if there are items that start with 2021.
bool NameChecker::IsMissingThing(std::string_view name) {
  constexpr size_t Length = 8, Kind = 4;
  return name.size() == Length && std::isdigit(static_cast<unsigned char>(name[0])) && !kinds.Has("config", name) &&
      kinds.HasAnyFrom("config", name.substr(0, Kind), Length);
}

std::vector<std::string_view> NameChecker::CheckThings(const Place& place, std::string_view text) {
  std::vector<std::string_view> names = NamesIn(text);
  for (std::string_view name : names)
    if (IsMissingThing(name)) Check(place, "config", name);
  return names;
}
