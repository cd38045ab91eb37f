#pragma once
#include "packer/sheets/sheet_writer.h"

// Makes the template of one panel, from its sheet or without one:
//
//   content/panels/GiftPanel.sheet
//     panel firstTab=2                # values that the class declares with FIELD, and what nodes take
//     book "Gifts"
//       list: list cell=GiftCell
//     cell GiftCell height=132        # or in a sheet of its own, for several panels
//       ...
class PanelSheet {
 public:
  PanelSheet(NewBundle& bundle, std::string panel)
      : bundle_(bundle),
        look_(bundle),
        writer_(bundle, look_),
        panel_(std::move(panel)) {}
  NodeData Make();
  bool IsRight() const { return writer_.IsRight(); }  // once it is made

 private:
  const SheetLine& SheetOf(const std::string& name, const ClassInfo& info);
  void Take(const std::string& name, std::vector<SheetLine> lines);
  std::unique_ptr<SheetNode> MakeTop(const std::string& name, const ClassInfo& info, bool narrow);
  std::unique_ptr<SheetNode> MakeCell(const std::string& name, const SheetLine& line, bool narrow);

  NewBundle& bundle_;
  const Look look_;
  SheetWriter writer_;
  const std::string panel_;
  std::map<std::string, SheetLine> sheets_;  // of the panel and of cells, by their names: a line for the top node
  std::set<const ClassInfo*> cells_;
};
