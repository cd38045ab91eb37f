/*
 * Reads the look texts into tables of colours, words and parts, and finds entries in them by name.
 * The constructor reads the files each time, but parses them only if a file name or a text differs
 * from the latest ones; otherwise it shares the tables that are already there. Names::Take sorts
 * one top line at a time into its table, and CheckCircles runs once the tables are full. The Find
 * methods return null for an unknown name, and otherwise a pointer that is valid as long as the
 * tables are.
 */
#include "packer/sheets/look.h"

#include <algorithm>
#include <mutex>
#include <set>

bool Part::Takes(std::string_view value) const {
  return std::ranges::find(parameters, value, &SheetLine::Value::name) != parameters.end();
}

Look::Look(NewBundle& bundle) {
  std::vector<std::pair<std::string, std::string>> texts;  // file names and their texts
  for (const std::string& file : bundle.Files("look", ".txt")) texts.emplace_back(file, bundle.Read(file));

  // The lock is held while parsing too, so that bundles on other threads wait and then share the
  // result. If a line fails, `latest` keeps its former value.
  static std::mutex reading;
  static std::pair<decltype(texts), std::shared_ptr<const Names>> latest;
  const std::lock_guard lock(reading);
  if (!latest.second || latest.first != texts) {
    auto names = std::make_shared<Names>();
    for (auto& [file, text] : texts)
      for (SheetLine& line : ReadSheetText(file, text)) names->Take(std::move(line));
    // Must wait for the last file, because a part may use another that is defined further on.
    names->CheckCircles();
    latest = {std::move(texts), std::move(names)};
  }
  names_ = latest.second;
}

void Look::Names::Take(SheetLine line) {
  if (line.part == "color") {
    if (line.words.size() != 2) line.Fail("write a colour as: color NAME #A83325");
    // A later colour of the same name replaces the earlier one, while a repeated word or part
    // fails.
    colors[line.words[0]] = line.words[1];
    return;
  }
  if (line.part == "word") {
    if (line.words.size() != 1 || line.caption.empty()) line.Fail("write a word as: word hp \"Health\"");
    if (!words.emplace(line.words[0], line.caption).second)
      line.Fail("the word " + line.words[0] + " is already defined");
    return;
  }
  if (!line.name.starts_with("part "))
    line.Fail("begin with \"color\", \"word\" or \"part\", as in \"color ink #2B2622\" or \"part tag: node\"");
  const std::string name = line.name.substr(5);
  if (parts.contains(name)) line.Fail("the part " + name + " is already defined");
  Part& part = parts[name];
  // Comes before the values of "with", so that Takes("caption") is true for a part without them.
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
  // What is left of the lines below, without "with" and "style", goes back into the line. The line
  // then becomes the root as a whole, without its name "part tag", so it must be moved last.
  line.below = std::move(part.root.below);
  line.name.clear();
  part.root = std::move(line);
}

// Throws if a part is made of itself, because a sheet that uses it would never end.
void Look::Names::CheckCircles() const {
  // `open` has the parts on the way down to the current line, `checked` those that are done. A
  // part may be used in many places, but not below itself: if a contains b and b contains a, the
  // way a, b, a fails at the second a.
  std::set<std::string_view> open, checked;
  const auto check = [&](auto& self, const SheetLine& line) -> void {
    const auto part = parts.find(line.part);
    if (part != parts.end() && !checked.contains(part->first)) {
      if (!open.insert(part->first).second) line.Fail("the part " + line.part + " is inside itself");
      self(self, part->second.root);
      open.erase(part->first);
      checked.insert(part->first);
    }
    for (const SheetLine& below : line.below) self(self, below);
  };
  for (auto& [name, part] : parts) check(check, SheetLine{.part = name});
}

const Part* Look::FindPart(std::string_view name) const {
  auto part = names_->parts.find(name);
  return part == names_->parts.end() ? nullptr : &part->second;
}

const std::string* Look::FindColor(std::string_view name) const {
  auto color = names_->colors.find(name);
  return color == names_->colors.end() ? nullptr : &color->second;
}

const std::string* Look::FindWord(std::string_view name) const {
  auto word = names_->words.find(name);
  return word == names_->words.end() ? nullptr : &word->second;
}
