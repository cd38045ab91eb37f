#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// The text of sheets and of the look: a line for each node, those in it indented below it.
//
//   take: button primary "Take it" width=300 click=OnClickTake   # a note
//
// That is [name:] part [styles] ["caption"] [value=text ...], in this order or another. Texts with
// spaces stand in quotes. "+ TweenAlpha to=1" adds a component to the node above. A line that begins with
// a value goes on with the line before it.
struct SheetLine {
  struct Value {
    std::string name, text;
  };
  std::string file;
  int number = 0;
  std::string name;  // of the node; empty: none
  std::string part;  // "+" for a component, its class is the first of `words`; empty: a node that is there already
  std::vector<std::string> words;
  std::string caption;
  std::vector<Value> values;
  std::vector<SheetLine> below;

  const std::string* Find(std::string_view value) const;
  [[noreturn]] void Fail(const std::string& sentence) const;  // a ContentError for this line
};

std::vector<SheetLine> ReadSheetText(const std::string& file, std::string_view text);
