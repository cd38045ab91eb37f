#pragma once
#include "packer/naming/checker.h"

// Rows that name others of their own table, and recipes that need what others make: none may lead back to where it
// began, or the game would go round for ever.
class Rings {
 public:
  explicit Rings(NameChecker& names) : names_(names) {}
  void Add(const Entry& row, std::string_view column, const std::vector<Naming::Name>& names);  // what a cell names
  void Tell();

 private:
  struct Way {
    std::string_view to;
    Entry row;
  };
  using Ways = std::map<std::string_view, std::vector<Way>>;
  bool IsOfTable(std::string_view kind, const std::string& table);
  void Follow(
      const Ways& ways, std::string_view from, std::vector<std::string_view>& path, std::set<std::string_view>& seen);

  NameChecker& names_;
  std::map<std::pair<std::string, std::string>, Ways> ways_;  // by table and column
  std::map<std::pair<std::string, std::string>, bool> isOfTable_;
};

void CheckLevels(NameChecker& names);  // tells of a level that is missing, above which nothing would ever rise
