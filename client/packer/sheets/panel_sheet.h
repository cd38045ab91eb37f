#pragma once
#include "packer/sheets/sheet_writer.h"

// Makes the template of a panel, with or without a sheet:
//
//   content/panels/GiftPanel.sheet
//     panel firstTab=2                # fields of the panel's class, and values that all nodes have
//     book "Gifts"
//       list: list cell=GiftCell
//     cell GiftCell height=132        # or in its own sheet, for several panels
//       ...
class PanelSheet {
 public:
  PanelSheet(NewBundle& bundle, std::string panel)
      : bundle_(bundle),
        look_(bundle),
        writer_(bundle, look_),
        panel_(std::move(panel)) {}
  NodeData Make();
  bool IsRight() const { return writer_.IsRight(); }  // call it after Make

 private:
  const SheetLine& SheetOf(const std::string& name, const ClassInfo& info);
  void Take(const std::string& name, std::vector<SheetLine> lines);
  std::unique_ptr<SheetNode> MakeTop(const std::string& name, const ClassInfo& info, bool narrow);
  std::unique_ptr<SheetNode> MakeCell(const std::string& name, const SheetLine& line, bool narrow);

  NewBundle& bundle_;
  const Look look_;
  SheetWriter writer_;
  const std::string panel_;
  std::map<std::string, SheetLine> sheets_;  // the top lines of the panel and its cells, by name
  std::set<const ClassInfo*> cells_;
  std::set<const ClassInfo*> openCells_;  // those that are being made, one inside the other
};
