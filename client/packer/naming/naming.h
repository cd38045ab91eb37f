#pragma once
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// What a column holds, in the words that stand beside it:
//
//   "thing"                    the number of a thing; kinds.cpp has these words, and each table is one, too
//   "count", "1 to 5"          a value that names nothing, see values.h
//   "thing,count;"             "20210001,5;20210002,1": entries between ";", and what stands in each between ","
//   "task,;"                   lists of lists: "6101,6102;6103"
//   "name_*&tips_*"            for 7, there are the texts "name_7" and "tips_7"
//   "price!"                   each row has one
//   "Type=6: scene | Type=2,3: npc,any"    by another column of the row
//   "1,picture | 2,figure"     by the number that stands beside it, or a word: "'nobody' | person"
//   "thing once"               two rows never have the same; "count once in Shop": not within a shop
//   "time after BeginTime"     later than that column says
//   "skill or itself"          what names rows of its own table never leads back to where it began, but for this
class Naming {
 public:
  struct UnknownWord : std::runtime_error {
    explicit UnknownWord(std::string_view word);
    const std::string word;
  };
  // Throws an UnknownWord where `isKind` doesn't know one, and std::runtime_error at other mistakes.
  Naming(std::string_view words, const std::function<bool(std::string_view word)>& isKind);

  static constexpr std::string_view Once = "once", OnceIn = "once in ", After = "after ", OrItself = "or itself";
  // Mistakes: a part is missing, or ";" stands for ",".
  static constexpr std::string_view Whole = "whole ", Between = "between ";
  struct Name {
    std::string_view kind, value;
  };
  // What a cell holds: kinds and values, also the words above with what follows them. Empty parts are left out, and 0
  // and -1 where something is named: they come only where each row has to have one, as "".
  std::vector<Name> In(
      std::string_view cell, const std::function<std::string_view(std::string_view column)>& inRow) const;
  bool IsNeeded() const;  // in each row, whatever else stands there

 private:
  struct Part {
    std::string word;  // none: it has parts
    char between = 0;
    bool repeats = false, isNeeded = false, isValue = false;
    std::vector<Part> parts;
    std::string whole;  // Whole, and its words
  };
  struct Case {
    std::string column, values;  // none: always
    std::string tie;  // Once and the like, with what follows
    Part part;
    std::string separators, wrongSeparator;
  };
  static Part Read(std::string_view words, const std::function<bool(std::string_view word)>& isKind);
  static bool Collect(const Part& part, std::string_view text, std::vector<Name>& names);

  std::vector<Case> cases_;  // the first one that fits counts
};
