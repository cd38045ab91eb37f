#pragma once
#include <optional>

#include "packer/naming/kinds.h"
#include "packer/naming/layouts.h"
#include "packer/naming/naming.h"

// Tells of names that nobody has, and of values that can't be, wherever they stand.
class NameChecker {
 public:
  explicit NameChecker(NewBundle& bundle)
      : bundle(bundle),
        tables(bundle),
        layouts(ReadLayouts(bundle)),
        kinds(tables, bundle) {}

  struct Place {
    const std::string& file;
    int line;
    std::string_view column = {};
  };
  using InRow = std::function<std::string_view(std::string_view column)>;
  // A value that holds what these words say, see Naming. Returns what it names.
  std::vector<Naming::Name> Check(
      const Place& place, std::string_view words, std::string_view value, const InRow& inRow = {});
  bool IsNeeded(std::string_view words, const Place& place);  // in each row of a table
  // The same for whatever stands in a text that doesn't say what it names: of things, their numbers tell what they are.
  // Returns what may be a name there: keys, screens, and numbers too long to be a count.
  std::vector<std::string_view> CheckThings(const Place& place, std::string_view text);

  NewBundle& bundle;
  const ContentTables tables;
  const Layouts layouts;
  Kinds kinds;

 private:
  const Naming* NamingOf(std::string_view words, const Place& place);
  std::string MistakeOfTie(const Place& place, const Naming::Name& name, const InRow& inRow);
  bool IsMissingThing(std::string_view name);
  std::map<std::string, std::optional<Naming>, std::less<>> namings_;  // none: the words are wrong
  std::map<std::pair<std::string_view, std::string>, std::string> mistakes_;  // most names stand in many cells
  std::map<std::vector<std::string>, std::string> first_;  // of what stands once: table, column, value; its place
};

// False: some tables can't be read as they stand, and whatever else would be told comes of that.
bool CheckForm(NameChecker& names);
// What stands in all tables, rules and layouts of places, and what only several of them say together.
void CheckTables(NameChecker& names);
void CheckRules(NameChecker& names);
void CheckPlaces(NameChecker& names);
void CheckLinks(NameChecker& names);
void CheckTogether(NameChecker& names);
