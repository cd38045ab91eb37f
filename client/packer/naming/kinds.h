#pragma once
#include <map>
#include <set>

#include "packer/naming/content_tables.h"
#include "packer/texts.h"

// Everything that content may name, by kinds such as "thing" and "picture". kinds.cpp lists them.
class Kinds {
 public:
  Kinds(const ContentTables& tables, NewBundle& bundle);
  bool IsKind(std::string_view word) const;
  std::vector<std::string> Words() const;  // returns all kinds, including values, but not "1 to 5" and the like

  // Returns what is wrong with a name, or "": 'there is no item "20210099"; the nearest is "20210096", Sugar'.
  std::string Mistake(std::string_view kind, std::string_view name);
  bool Has(std::string_view kind, std::string_view name) { return NamesOf(kind).contains(name); }
  const KeyedText* FindText(std::string_view key) const;  // returns none if there is none
  // Returns the tables whose rows are of this kind. None for kinds that aren't rows.
  std::vector<std::string_view> TablesOf(std::string_view kind) const;
  // Returns true if there is a name of this `length` that starts with `begin`.
  bool HasAnyFrom(std::string_view kind, std::string_view begin, size_t length);

 private:
  using Names = std::set<std::string, std::less<>>;
  const Names& NamesOf(std::string_view kind);
  Names Collect(std::string_view kind) const;
  Names InRules(std::string_view element, const char* key) const;
  std::string Unknown(std::string_view kind, std::string_view name);
  std::string MistakeOfLevel(std::string_view level);
  std::string PlaceOf(std::string_view kind, std::string_view name) const;
  std::vector<std::string> Listed(std::string_view kind, const Names& names) const;
  std::string NumberOf(const Names& names, std::string_view called) const;

  const ContentTables& tables_;
  NewBundle& bundle_;
  std::set<std::string, std::less<>> tableNames_;
  std::map<std::string, Names, std::less<>> names_;
  const KeyedTexts texts_;
};
