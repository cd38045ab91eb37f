#pragma once
#include <set>

#include "packer/sheets/sheet_tree.h"
#include "platform/scene/template.h"

// Writes the nodes of a sheet as a template. Checks texts against the types of their fields. Replaces names of nodes by
// their places in the tree, and names of pictures by references to their bundles.
class SheetWriter {
 public:
  SheetWriter(NewBundle& bundle, const Look& look) : bundle_(bundle), look_(look) {}

  // `narrow` is the same sheet with its changes for narrow screens.
  NodeData Write(SheetNode& node, SheetNode& narrow);

  void Complain(const SheetLine& line, const std::string& sentence);  // reports the same mistake only once
  bool IsRight() const { return told_.empty(); }
  std::set<std::string> called;  // handlers that something in the sheet calls

 private:
  struct Change {
    std::string node, what, wide, narrow;
  };
  NodeData WriteNode(SheetNode& node);  // without its children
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

// Returns the node at a path, like Node::Find, or none.
SheetNode* FindPath(SheetNode& from, std::string_view path);
