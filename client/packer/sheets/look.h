#pragma once
#include <map>
#include <memory>

#include "packer/maker.h"
#include "packer/sheets/sheet_text.h"

// The look of all screens, from the texts in content/look/: named colours, and the parts that sheets use. A part is
// written like a sheet. It may contain {values}, which the lines that use it set:
//
//   color ink #2B2622
//   part tag: node height=34
//     with color=ink                      # the values that lines may set, with defaults;
//                                         # {caption} is always there
//     style loud color=seal height=48     # "tag loud"
//     + Image sprite=tag color={color}
//     text center "{caption}"
struct Part {
  SheetLine root;  // what a line with this part becomes
  std::vector<SheetLine::Value> parameters;  // with their defaults
  std::map<std::string, std::vector<SheetLine::Value>, std::less<>> styles;
  bool Takes(std::string_view value) const;
};

class Look {
 public:
  explicit Look(NewBundle& bundle);
  const Part* FindPart(std::string_view name) const;
  const std::string* FindColor(std::string_view name) const;
  const std::string* FindWord(std::string_view name) const;  // see words.h
  const std::map<std::string, Part, std::less<>>& Parts() const { return names_->parts; }

 private:
  struct Names {
    void Take(SheetLine line);
    void CheckCircles() const;
    std::map<std::string, Part, std::less<>> parts;
    std::map<std::string, std::string, std::less<>> colors, words;
  };
  std::shared_ptr<const Names> names_;  // bundles that read the same texts share them
};

// Returns "primary, danger", for messages.
template <class Names>
std::string ListOf(const Names& names) {
  std::string list;
  for (auto& name : names) list += (list.empty() ? "" : ", ") + std::string(name);
  return list.empty() ? "none" : list;
}
