#pragma once
#include <optional>

#include "packer/naming/kinds.h"
#include "packer/naming/layouts.h"
#include "packer/naming/naming.h"

// Reports names that don't exist and impossible values, anywhere in the content.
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
  // Checks a value against the description of its column, see Naming. Returns the names in it.
  std::vector<Naming::Name> Check(
      const Place& place, std::string_view words, std::string_view value, const InRow& inRow = {});
  bool IsNeeded(std::string_view words, const Place& place);  // true if each row needs a value
  // Checks a text without a description, by looking for item IDs. Returns all words that may be names: keys, panels,
  // and numbers too long to be an amount.
  std::vector<std::string_view> CheckThings(const Place& place, std::string_view text);

  NewBundle& bundle;
  const ContentTables tables;
  const Layouts layouts;
  Kinds kinds;

 private:
  const Naming* NamingOf(std::string_view words, const Place& place);
  std::string MistakeOfTie(const Place& place, const Naming::Name& name, const InRow& inRow);
  bool IsMissingThing(std::string_view name);
  std::map<std::string, std::optional<Naming>, std::less<>> namings_;  // none if the description is wrong
  // Cached, because most names are in many cells.
  std::map<std::pair<std::string_view, std::string>, std::string> mistakes_;
  // The first place of each unique value, by table, column and value.
  std::map<std::vector<std::string>, std::string> first_;
};

// Returns false if some tables can't be read. Other checks would then only report consequences.
bool CheckForm(NameChecker& names);
// Check all tables, all rules and all layouts, and finally what only several of them show together.
void CheckTables(NameChecker& names);
void CheckRules(NameChecker& names);
void CheckPlaces(NameChecker& names);
void CheckLinks(NameChecker& names);
void CheckTogether(NameChecker& names);
