#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The text of sheets and of the look: one line for each node, with its children indented below.
//
//   take: button primary "Claim" width=300 click=OnClickTake   # a note
//
// The format is [name:] part [styles] ["caption"] [value=text ...]; the order after the part doesn't matter. Texts with
// spaces need quotes. "+ TweenAlpha to=1" adds a component to the node above. A line that starts with a value continues
// the line before.
struct SheetLine {
  struct Value {
    std::string name, text;
  };
  std::string file;
  int number = 0;
  std::string name;  // the node's name, or ""
  std::string part;  // "+" for a component, whose class is the first of `words`; empty for an existing node
  std::vector<std::string> words;
  std::string caption;
  std::vector<Value> values;
  std::vector<SheetLine> below;

  const std::string* Find(std::string_view value) const;
  [[noreturn]] void Fail(const std::string& sentence) const;  // throws a ContentError for this line
};

std::vector<SheetLine> ReadSheetText(const std::string& file, std::string_view text);
