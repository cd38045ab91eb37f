#pragma once
#include <set>

#include "packer/sheets/sheet_tree.h"
#include "platform/scene/template.h"

// Turns the nodes of a sheet into those of a template. Texts are checked against the fields that they are for,
// names of nodes become places in the tree, names of pictures their bundles.
class SheetWriter {
 public:
  SheetWriter(NewBundle& bundle, const Look& look) : bundle_(bundle), look_(look) {}

  // `narrow` is the same sheet as it is where there is little room.
  NodeData Write(SheetNode& node, SheetNode& narrow);

  void Complain(const SheetLine& line, const std::string& sentence);  // once for the same
  bool IsRight() const { return told_.empty(); }
  std::set<std::string> called;  // the handlers that something in the sheet calls

 private:
  struct Change {
    std::string node, what, wide, narrow;
  };
  NodeData WriteNode(SheetNode& node);  // without those below it
  void WriteTree(SheetNode& node, SheetNode& narrow, NodeData& data, std::vector<Change>& changes);
  void Compare(const SheetNode& node, NodeData& wide, NodeData& narrow, std::vector<Change>& changes);

  std::string FieldText(SheetNode& node, const Field& field, const Given& given);
  std::string Reference(SheetNode& node, const FieldValue& wanted, std::string_view name, const SheetLine& line);
  std::string Listener(SheetNode& node, std::string_view text, const SheetLine& line, bool isTap);
  std::string Plain(const FieldValue& wanted, std::string text, const std::string& name, const SheetLine& line);

  NewBundle& bundle_;
  const Look& look_;
  std::set<std::string> told_;
};

// The node at a path, as Node::Find finds it; none when there is none.
SheetNode* FindPath(SheetNode& from, std::string_view path);
