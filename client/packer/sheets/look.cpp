#include "packer/sheets/look.h"

#include <algorithm>

bool Part::Takes(std::string_view value) const {
  return std::ranges::find(parameters, value, &SheetLine::Value::name) != parameters.end();
}

Look::Look(NewBundle& bundle) {
  for (const std::string& file : bundle.Files("look", ".txt"))
    for (SheetLine& line : ReadSheetText(file, bundle.Read(file))) Take(std::move(line));
}

void Look::Take(SheetLine line) {
  if (line.part == "color") {
    if (line.words.size() != 2) line.Fail("write a colour as: color NAME #A83325");
    colors_[line.words[0]] = line.words[1];
    return;
  }
  if (line.part == "word") {
    if (line.words.size() != 1 || line.caption.empty()) line.Fail("write a word as: word hp \"Health\"");
    if (!words_.emplace(line.words[0], line.caption).second)
      line.Fail("the word " + line.words[0] + " is already defined");
    return;
  }
  if (!line.name.starts_with("part "))
    line.Fail("begin with \"color\", \"word\" or \"part\", as in \"color ink #2B2622\" or \"part tag: node\"");
  const std::string name = line.name.substr(5);
  if (parts_.contains(name)) line.Fail("the part " + name + " is already defined");
  Part& part = parts_[name];
  part.parameters.push_back({"caption", ""});
  for (SheetLine& below : line.below) {
    if (below.part == "with") {
      std::ranges::move(below.values, std::back_inserter(part.parameters));
    } else if (below.part == "style") {
      if (below.words.size() != 1) below.Fail("write a style as: style NAME VALUE=TEXT");
      part.styles[below.words[0]] = std::move(below.values);
    } else {
      part.root.below.push_back(std::move(below));
    }
  }
  line.below = std::move(part.root.below);
  line.name.clear();
  part.root = std::move(line);
}

const Part* Look::FindPart(std::string_view name) const {
  auto part = parts_.find(name);
  return part == parts_.end() ? nullptr : &part->second;
}

const std::string* Look::FindColor(std::string_view name) const {
  auto color = colors_.find(name);
  return color == colors_.end() ? nullptr : &color->second;
}

const std::string* Look::FindWord(std::string_view name) const {
  auto word = words_.find(name);
  return word == words_.end() ? nullptr : &word->second;
}
