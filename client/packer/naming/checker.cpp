#include "packer/naming/checker.h"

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
