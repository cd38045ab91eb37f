#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "packer/sheets/look.h"

// A text and the line that it comes from, for messages.
struct Given {
  std::string text;
  const SheetLine* line = nullptr;
};
using Givens = std::map<std::string, Given, std::less<>>;

struct SheetComponent {
  std::string kind;
  const SheetLine* line;
  bool on = true;
  std::vector<std::pair<std::string, Given>> fields;
};

// A node of a sheet. Its parts are already replaced by their nodes, but positions and references aren't set yet.
struct SheetNode {
  std::string name;
  const SheetLine* line = nullptr;
  Givens place;  // the values that every node can have, see placing.h
  std::vector<SheetComponent> components;
  std::vector<std::unique_ptr<SheetNode>> below;
  SheetNode* above = nullptr;
  const ClassInfo* cell = nullptr;  // set if this is the pattern of a list's cells; names inside are separate
  bool taken = false;  // an added component refers to it

  SheetComponent* Find(std::string_view kind);  // of that class or derived from it
  void Add(std::unique_ptr<SheetNode> node);
  std::string Place() const;  // returns "#2/0", which fields of templates use to refer to it
  const std::string& Get(std::string_view value) const;  // returns a value of `place`, or ""
};

// Creates nodes from lines. Keep the lines and the look as long as the nodes.
class SheetReader {
 public:
  using CellMaker = std::function<std::unique_ptr<SheetNode>(const std::string& cell, const SheetLine& line)>;
  SheetReader(const Look& look, bool narrow, CellMaker cells)
      : look_(look),
        narrow_(narrow),
        makeCell_(std::move(cells)) {}

  void ReadAll(SheetNode& top, const std::vector<SheetLine>& lines);  // adds the lines of a sheet below its top node

 private:
  struct Use {  // a use of a part
    Givens values, place;
    std::vector<std::pair<std::string, Given>> fields;  // "Text.align"
    std::vector<std::string> baseStyles;                // for the part that this part is made of
    Givens baseValues;
  };

  // `scope` has the values of the part that the lines belong to; it is none for the lines of a sheet. `outer` is set if
  // this line is the top of a part.
  std::unique_ptr<SheetNode> Read(const SheetLine& line, const Givens* scope, const Use* outer = nullptr);
  void ReadBelow(SheetNode& node, const std::vector<SheetLine>& lines, const Givens* scope);
  // Applies the line's values to an existing node.
  void Apply(SheetNode& node, const SheetLine& line, const Givens* scope);

  void ReadUse(Use& use, const SheetLine& line, const Part* part, const Givens* scope, const Use* outer) const;
  void TakeStyle(Use& use, const std::string& style, const SheetLine& line, const Part* part, bool narrow) const;
  template <class Has>
  bool IsInBase(const Part* part, const Has& has) const;
  void Take(Use& use, const std::string& name, Given value, const SheetLine& line, const Part* part) const;
  void Apply(SheetNode& node, Use use) const;
  std::optional<SheetComponent> ReadComponent(const SheetLine& line, const Givens* scope) const;
  void Put(SheetNode& node, std::map<std::string, SheetNode*>& slots, std::unique_ptr<SheetNode> made);

  const Look& look_;
  const bool narrow_;
  const CellMaker makeCell_;
  std::vector<std::unique_ptr<SheetNode>> homeless_;  // nodes for a place of a part further up
};
