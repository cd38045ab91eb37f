#pragma once
#include <optional>

#include "packer/naming/kinds.h"
#include "packer/naming/naming.h"

// Tells of names that nobody has, wherever they stand.
class NameChecker {
 public:
  explicit NameChecker(NewBundle& bundle) : bundle(bundle), tables(bundle), kinds(tables, bundle) {}

  struct Place { const std::string& file; int line; };
  using InRow = std::function<std::string_view(std::string_view column)>;
  // A value that names what these words say, see Naming.
  void Check(const Place& place, std::string_view words, std::string_view value, const InRow& inRow = {});
  // The same for whatever stands in a text that doesn't say what it names: of things, their numbers tell what they are.
  // Returns what may be a name there: keys, screens, and numbers too long to be a count.
  std::vector<std::string_view> CheckThings(const Place& place, std::string_view text);

  NewBundle& bundle;
  const ContentTables tables;
  Kinds kinds;

 private:
  const Naming* NamingOf(std::string_view words, const Place& place);
  bool IsMissingThing(std::string_view name);
  std::map<std::string, std::optional<Naming>, std::less<>> namings_;  // none: the words are wrong
  std::map<std::pair<std::string_view, std::string>, std::string> mistakes_;  // most names stand in many cells
};

// What names something, in all tables, rules and layouts of places.
void CheckTables(NameChecker& names);
void CheckRules(NameChecker& names);
void CheckPlaces(NameChecker& names);
