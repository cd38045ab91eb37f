#include "packer/naming/checker.h"

#include <cctype>

const Naming* NameChecker::NamingOf(std::string_view words, const Place& place) {
  auto known = namings_.find(words);
  if (known == namings_.end()) {
    known = namings_.try_emplace(std::string(words)).first;
    try {
      known->second.emplace(words, [&](std::string_view word) { return kinds.IsKind(word); });
    } catch (const std::runtime_error& error) {
      bundle.Complain(place.file, 0, error.what());
    }
  }
  return known->second ? &*known->second : nullptr;
}

void NameChecker::Check(const Place& place, std::string_view words, std::string_view value, const InRow& inRow) {
  const Naming* naming = NamingOf(words, place);
  if (!naming) return;
  for (const Naming::Name& name : naming->In(value, inRow)) {
    auto [known, isNew] = mistakes_.try_emplace({name.kind, std::string(name.value)});
    if (isNew) known->second = kinds.Mistake(name.kind, name.value);
    if (!known->second.empty()) bundle.Complain(place.file, place.line, known->second);
  }
}

static std::vector<std::string_view> NamesIn(std::string_view text) {
  auto isInWord = [](unsigned char letter) { return std::isalnum(letter) || letter == '_'; };
  std::vector<std::string_view> names;
  for (size_t from = 0; from < text.size();) {
    size_t to = from;
    while (to < text.size() && isInWord(static_cast<unsigned char>(text[to]))) ++to;
    const std::string_view word = text.substr(from, to - from);
    const bool isNumber = word.find_first_not_of("0123456789") == word.npos;
    if (isNumber ? word.size() >= 5 : word.find('_') != word.npos || word.ends_with("Panel")) names.push_back(word);
    from = to + 1;
  }
  return names;
}

// "20210099", where others begin with 2021.
bool NameChecker::IsMissingThing(std::string_view name) {
  constexpr size_t Length = 8, Kind = 4;
  return name.size() == Length && std::isdigit(static_cast<unsigned char>(name[0])) && !kinds.Has("config", name) &&
      kinds.HasAnyFrom("config", name.substr(0, Kind), Length);
}

std::vector<std::string_view> NameChecker::CheckThings(const Place& place, std::string_view text) {
  std::vector<std::string_view> names = NamesIn(text);
  for (std::string_view name : names) if (IsMissingThing(name)) Check(place, "config", name);
  return names;
}
