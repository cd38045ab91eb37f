#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What a column names, in the words that stand beside it:
//
//   "thing"                    the number of a thing; kinds.cpp has these words, and each table is one, too
//   "thing,count;"             "20210001,5;20210002,1": entries between ";", and what stands in each between ","
//   "task,;"                   lists of lists: "6101,6102;6103"
//   "name_*&tips_*"            for 7, there are the texts "name_7" and "tips_7"
//   "one of Hat Shoe Ring"     nothing else is known
//   "price!"                   each row has one
//   "Type=6: scene | Type=2,3: npc,any"    by another column of the row
//   "1,picture | 2,figure"     by the number that stands beside it, or a word: "'nobody' | person"
class Naming {
 public:
  static constexpr std::string_view OneOf = "one of ";
  // Throws std::runtime_error at a word that `isKind` doesn't know.
  Naming(std::string_view words, const std::function<bool(std::string_view word)>& isKind);

  struct Name { std::string_view kind, value; };
  // What a cell names. Empty parts, 0 and -1 name nothing: they come only where each row has to have one, as "".
  std::vector<Name> In(
      std::string_view cell, const std::function<std::string_view(std::string_view column)>& inRow) const;

 private:
  struct Part {
    std::string word;  // none: it has parts
    char between = 0;
    bool repeats = false, isNeeded = false;
    std::vector<Part> parts;
  };
  struct Case {
    std::string column, values;  // none: always
    Part part;
  };
  static Part Read(std::string_view words, const std::function<bool(std::string_view word)>& isKind);
  static bool Collect(const Part& part, std::string_view text, std::vector<Name>& names);

  std::vector<Case> cases_;  // the first one that fits counts
};
