#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Describes what a column contains:
//
//   "thing"                    the ID of an item. kinds.cpp lists these words; names of tables work, too
//   "count", "1 to 5"          a value, see values.h
//   "thing,count;"             "20210001,5;20210002,1": a list with ";", whose entries have parts with ","
//   "task,;"                   a list of lists: "6101,6102;6103"
//   "name_*&tips_*"            the value 7 needs the texts "name_7" and "tips_7"
//   "price!"                   required in each row
//   "Type=6: scene | Type=2,3: npc,any"    depends on another column of the row
//   "1,picture | 2,figure"     depends on the number before it, or on a word: "'nobody' | person"
//   "thing once"               each value only once; "count once in Shop": once per shop
//   "time after BeginTime"     later than the value of that column
//   "skill or itself"          rows that name others of their table must not form a circle. This one may name itself
class Naming {
 public:
  struct UnknownWord : std::runtime_error {
    explicit UnknownWord(std::string_view word);
    const std::string word;
  };
  // Throws an UnknownWord if `isKind` returns false for a word, and std::runtime_error for other mistakes.
  Naming(std::string_view words, const std::function<bool(std::string_view word)>& isKind);

  static constexpr std::string_view Once = "once", OnceIn = "once in ", After = "after ", OrItself = "or itself";
  // Kinds that mean a mistake: a part is missing, or the separator is wrong.
  static constexpr std::string_view Whole = "whole ", Between = "between ";
  struct Name {
    std::string_view kind, value;
  };
  // Returns what a cell contains: names and values with their kinds, and conditions such as "once". Leaves out empty
  // parts, and 0 and -1 instead of a name. If the part is required, they are returned as "".
  std::vector<Name> In(
      std::string_view cell, const std::function<std::string_view(std::string_view column)>& inRow) const;
  bool IsNeeded() const;  // true if each row needs a value, whatever its other columns contain

 private:
  struct Part {
    std::string word;  // empty if it has parts
    char between = 0;
    bool repeats = false, isNeeded = false, isValue = false;
    std::vector<Part> parts;
    std::string whole;  // Whole, followed by its description
  };
  struct Case {
    std::string column, values;  // empty: always applies
    std::string tie;  // a condition such as Once
    Part part;
    std::string separators, wrongSeparator;
  };
  static Part Read(std::string_view words, const std::function<bool(std::string_view word)>& isKind);
  static bool Collect(const Part& part, std::string_view text, std::vector<Name>& names);

  std::vector<Case> cases_;  // the first one that applies counts
};
