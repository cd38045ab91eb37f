/*
 * Turns the description of a column into a tree, and uses it to take the cells of that column
 * apart. The constructor cuts the description into cases, and Read splits each case into nested
 * parts, one level per separator. In then takes the first case that fits the row and the cell,
 * while Collect walks through its parts and the text side by side. The returned names are views
 * into the Naming and the cell, so both must outlive them.
 */
#include "packer/naming/naming.h"

#include <algorithm>

#include "base/text.h"
#include "packer/naming/values.h"

// The order matters: Read splits at the first of these that occurs, so outer separators come
// before inner ones. "thing,count;" is split at ";" first, and then "thing,count" at ",".
static constexpr std::string_view Separators = ";,=_:/";

static bool IsNumber(std::string_view word) {
  return !word.empty() && word.find_first_not_of("0123456789") == word.npos;
}
static bool IsQuoted(std::string_view word) { return word.size() > 2 && word.front() == '\'' && word.back() == '\''; }

// Returns the condition after the kind: "once in Shop" in "thing once in Shop".
static std::string_view TieOf(std::string_view words) {
  // The condition reaches to the end of the words, so the column name in "once in Shop" or "after
  // BeginTime" stays with it.
  for (std::string_view tie : {Naming::OnceIn, Naming::Once, Naming::After, Naming::OrItself})
    if (const size_t at = words.rfind(" " + std::string(tie)); at != words.npos) return words.substr(at + 1);
  return {};
}

// Returns the separators in a description, or "" if it contains "any", because texts may contain them.
static std::string SeparatorsIn(std::string_view words) {
  std::string found;
  if (words.find("any") != words.npos) return found;
  for (const char each : Separators)
    if (words.find(each) != words.npos) found += each;
  return found;
}

Naming::UnknownWord::UnknownWord(std::string_view word)
    : runtime_error(word.empty()
              ? "a word is missing. Write the \"!\" of a required value behind its word, as in \"thing!,count;\""
              : "there is no word \"" + std::string(word) +
                  "\". kinds.cpp and values.cpp in client/packer/naming list all words"),
      word(word) {}

Naming::Naming(std::string_view words, const std::function<bool(std::string_view word)>& isKind) {
  for (size_t from = 0; from <= words.size();) {
    // For the last case, find returns npos and min makes it the end of the words. `from` then lies
    // behind the end, and the loop stops.
    const size_t end = std::min(words.size(), words.find(" | ", from));
    std::string_view text = words.substr(from, end - from);
    Case& added = cases_.emplace_back();
    // "Type=2,3: npc,any" gives the column "Type", the values "2,3" and the rest "npc,any".
    // Without "=", `equals` is npos and thus greater than `colon`, so this throws, too.
    if (const size_t colon = text.find(": "); colon != text.npos) {
      const size_t equals = text.find('=');
      if (equals > colon)
        throw std::runtime_error("write a column and its values before \": \", as in \"Type=6,7: scene\"");
      added.column = text.substr(0, equals);
      added.values = text.substr(equals + 1, colon - equals - 1);
      text.remove_prefix(colon + 2);
    }
    added.tie = TieOf(text);
    if (!added.tie.empty()) text.remove_suffix(added.tie.size() + 1);
    added.part = Read(text, isKind);
    // By now the column condition and the tie are cut off, so a "=" in "Type=6: " doesn't count as
    // a separator of the cell.
    if (added.part.between) {
      added.separators = SeparatorsIn(text);
      added.wrongSeparator = std::string(Between) + added.part.between;
    }
    from = end + 3;
  }
}

// Builds the part for some words, and calls itself for each piece between separators. Throws an
// UnknownWord for a piece that is neither known nor can be split.
Naming::Part Naming::Read(std::string_view words, const std::function<bool(std::string_view word)>& isKind) {
  Part part;
  part.isNeeded = words.ends_with('!');
  const std::string_view word = words.substr(0, words.size() - part.isNeeded);
  part.isValue = Values::IsKind(word);
  const auto isKnown = [&](std::string_view each) {
    return Values::IsKind(each) || each.find('*') != each.npos || IsNumber(each) || IsQuoted(each) || isKind(each);
  };
  // This must come before splitting, because a known word may contain separators: "one of 1=hunts
  // 2=gathers" has "=", but is a single value.
  if (isKnown(word)) {
    part.word = word;
    return part;
  }
  // an unknown table such as "frogs_cfg" isn't a list
  const bool isOneWord = word.find_first_of(";,=:/") == word.npos && std::ranges::none_of(Split(word, '_'), isKnown);
  for (const char between : Separators) {
    if (words.find(between) == words.npos || isOneWord) continue;
    // Splits `words` rather than `word`, so that a "!" stays with the piece before it: in
    // "thing,count!" just the count is required, not the list.
    part = {.between = between, .whole = std::string(Whole) + std::string(words)};
    for (std::string_view each : Split(words, between)) {
      // A separator at the end leaves an empty piece, which means that the list may go on:
      // "thing,count;" repeats its pair.
      if (each.empty()) part.repeats = true;
      else part.parts.push_back(Read(each, isKind));
    }
    return part;
  }
  throw UnknownWord(word);
}

// Returns false if this case doesn't apply, because the cell has another number or word there.
bool Naming::Collect(const Part& part, std::string_view text, std::vector<Name>& names) {
  text = Trim(text);
  if (!part.between) {
    if (IsNumber(part.word)) return part.word == text;
    if (IsQuoted(part.word)) return part.word.substr(1, part.word.size() - 2) == text;
    // 0 and -1 mean "none" just for names. For a value such as a price they are passed on, so that
    // its limits can be checked.
    const bool isNothing = text.empty() || (!part.isValue && (text == "0" || text == "-1"));
    if (!isNothing || part.isNeeded) names.push_back({part.word, isNothing ? "" : text});
    return true;
  }
  // An empty list has no entries, so a "!" at one of its parts asks nothing of it.
  if (text.empty()) return true;
  const std::vector<std::string_view> entries = Split(text, part.between);
  // For "thing,count", both "20210001" and "20210001,5,20210002,1" are reported as a whole: the
  // first lacks its count, and the second is longer although the description doesn't repeat.
  const bool isWhole = entries.size() % part.parts.size() == 0, isLonger = entries.size() > part.parts.size();
  // A list of names may be shorter or longer than described.
  if ((!isWhole || (isLonger && !part.repeats)) && part.parts.back().isValue) {
    names.push_back({part.whole, text});
    return true;
  }
  for (size_t i = 0; i < entries.size() && (part.repeats || i < part.parts.size()); ++i)
    if (!Collect(part.parts[i % part.parts.size()], entries[i], names)) return false;
  return true;
}

// A list doesn't count as needed, even if its parts do, because Read sets isNeeded just for single
// words.
bool Naming::IsNeeded() const { return cases_.size() == 1 && cases_[0].column.empty() && cases_[0].part.isNeeded; }

std::vector<Naming::Name> Naming::In(
    std::string_view cell, const std::function<std::string_view(std::string_view column)>& inRow) const {
  for (const Case& each : cases_) {
    if (!each.column.empty()) {
      const std::vector<std::string_view> values = Split(each.values, ',');
      const std::string_view value = inRow(each.column);
      // An empty cell in the other column counts as 0, so "Type=0: thing" applies to it as well.
      if (std::ranges::find(values, value.empty() ? "0" : value) == values.end()) continue;
    }
    // Starts anew for each case, so names found before a case turned out not to apply are dropped.
    // With "1,picture | 2,figure", the cell "2,7" fails at the 1 and is read by the second case.
    std::vector<Name> names;
    if (!Collect(each.part, cell, names)) continue;
    auto isWrong = [&](char letter) {
      return (letter == ',' || letter == ';') && each.separators.find(letter) == std::string::npos;
    };
    // Returns just this mistake, because names cut at the wrong places would cause misleading
    // ones. For "task;", the cell "6101,6102" would otherwise be taken for one task.
    if (!each.separators.empty() && std::ranges::any_of(cell, isWrong)) return {{each.wrongSeparator, cell}};
    // The condition applies to the whole cell, not to its parts. Cells that are empty or 0 don't
    // take part, so "once" lets them repeat.
    if (!each.tie.empty() && !cell.empty() && cell != "0") names.push_back({each.tie, Trim(cell)});
    return names;
  }
  return {};
}
