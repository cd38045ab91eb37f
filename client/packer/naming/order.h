#pragma once
#include "packer/naming/checker.h"

// Finds circles: rows that refer to each other, and recipes that need each other's products. The game would loop
// forever.
class Rings {
 public:
  explicit Rings(NameChecker& names) : names_(names) {}
  // `names` are those in the cell.
  void Add(const Entry& row, std::string_view column, const std::vector<Naming::Name>& names);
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

void CheckLevels(NameChecker& names);  // reports a missing level, because players could never get past it
