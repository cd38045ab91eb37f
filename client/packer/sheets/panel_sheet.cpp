/*
 * Builds a panel's template from its sheet, or from an arranged one if it has none. Make builds
 * the tree twice, for wide and for narrow screens, places the nodes of both and has the writer
 * join them. MakeTop turns the lines of a panel or cell into nodes, and calls itself through
 * MakeCell when the reader meets a cell. SheetOf reads a sheet once and keeps its lines in
 * sheets_, because both trees use them and their nodes point to them.
 */
#include "packer/sheets/panel_sheet.h"

#include "packer/sheets/arranging.h"
#include "packer/sheets/binding.h"
#include "packer/sheets/doors.h"
#include "packer/sheets/named_nodes.h"
#include "packer/sheets/placing.h"
#include "packer/sheets/samples.h"
#include "packer/sheets/table_values.h"
#include "ui/lists/loop_view_pool.h"

// Reports lines that are indented too far by mistake. They would lie on top of a text, and have no position there.
static void CheckTexts(SheetNode& node, SheetWriter& writer) {
  // Compares the files, so that a node whose line comes from another text, such as a part's, isn't
  // reported. A node with "at" has chosen its place and is left out too.
  for (auto& below : node.below) {
    const bool isOwn = below->line && node.line && below->line->file == node.line->file,
               wantsRoom = below->Find("Text") || below->Find("TriggerListener");
    if (isOwn && wantsRoom && below->Get("at").empty() && node.Find("Text"))
      writer.Complain(*below->line,
          Format("this is inside the text of line {0} and covers it. Indent it less", {node.line->number}));
    CheckTexts(*below, writer);
  }
}

NodeData PanelSheet::Make() {
  const ClassInfo* info = bundle_.Class(panel_);
  // A panel may have a sheet before it has a class. It then gets the component of UIBase.
  if (!info) info = bundle_.Class("UIBase");
  std::unique_ptr<SheetNode> wide = MakeTop(panel_, *info, false), narrow = MakeTop(panel_, *info, true);
  // Must come before Write, because it adds the components that hold positions and sizes.
  PlaceNodes(*wide);
  PlaceNodes(*narrow);
  NodeData data = writer_.Write(*wide, *narrow);
  data.Layer = "UI";
  CheckTexts(*wide, writer_);
  CheckHandlers(*wide, *info, writer_);
  for (const ClassInfo* cell : cells_) CheckHandlers(*wide, *cell, writer_);
  // tables can't rely on the nodes of panels without a sheet
  if (!bundle_.Files("panels", "/" + panel_ + ".sheet").empty()) CheckNamedNodes(*wide, bundle_);
  return data;
}

const SheetLine& PanelSheet::SheetOf(const std::string& name, const ClassInfo& info) {
  auto known = sheets_.find(name);
  if (known != sheets_.end()) return known->second;
  const std::vector<std::string> files = bundle_.Files("panels", "/" + name + ".sheet");
  if (files.size() > 1) throw ContentError(files[1], 0, "there is another sheet of this name: " + files[0]);
  const std::string file = files.empty() ? "panels, as arranged for " + name : files[0];
  // Made before Take, which adds lines to this entry. A sheet without a "panel" line keeps it as
  // its top. References to entries stay valid when the map grows.
  sheets_[name] = {.file = file};
  const auto arrange = [&] {
    return IsA<LoopViewPoolCell>(&info) ? ArrangeCell(info, look_) : ArrangePanel(info, name, look_, bundle_);
  };
  Take(name, ReadSheetText(file, files.empty() ? arrange() : WithTableValues(bundle_, file, bundle_.Read(file))));
  return sheets_[name];
}

// Takes the lines of a sheet: its top node, its cells, and the content of the top node.
void PanelSheet::Take(const std::string& name, std::vector<SheetLine> lines) {
  for (SheetLine& line : lines) {
    const bool isCell = line.part == "cell" && !line.words.empty();
    if (isCell && sheets_.contains(line.words[0])) line.Fail(line.words[0] + " already has a sheet");
    SheetLine& top = sheets_[isCell ? line.words[0] : name];
    // A "cell" line without a name is the top of a cell's own sheet. With "of" it is content like
    // other lines.
    if (isCell || line.part == "panel" || (line.part == "cell" && !line.Find("of"))) {
      // Content that was read before this line is already in `top`, which is replaced next. It
      // goes to the front to keep its order.
      line.below.insert(
          line.below.begin(), std::make_move_iterator(top.below.begin()), std::make_move_iterator(top.below.end()));
      top = std::move(line);
    } else {
      top.below.push_back(std::move(line));
    }
  }
}

std::unique_ptr<SheetNode> PanelSheet::MakeTop(const std::string& name, const ClassInfo& info, bool narrow) {
  const SheetLine& sheet = SheetOf(name, info);
  auto top = std::make_unique<SheetNode>();
  top->name = name;
  top->line = &sheet;
  SheetComponent component{std::string(info.name), &sheet};
  for (auto& value : sheet.values) {
    // "height=132" places the node, while "firstTab=2" sets a field of the class.
    if (IsPlaceValue(value.name)) top->place[value.name] = {value.text, &sheet};
    else component.fields.push_back({value.name, {value.text, &sheet}});
  }
  top->components.push_back(std::move(component));
  SheetReader(look_, narrow, [=, this](auto& cell, auto& line) {
    return MakeCell(cell, line, narrow);
  }).ReadAll(*top, sheet.below);
  // Cells have been through both steps by now, in their own MakeTop.
  AddDoors(*top, bundle_, writer_);
  BindWidgets(*top, info, writer_);
  return top;
}

std::unique_ptr<SheetNode> PanelSheet::MakeCell(const std::string& name, const SheetLine& line, bool narrow) {
  const ClassInfo* info = bundle_.Class(name);
  if (!IsA<LoopViewPoolCell>(info)) line.Fail("there is no class of cells called " + name);
  // Stops a cell that contains itself, which would go on forever. The class is taken out again
  // afterwards, because two lists may use the same cell, and the narrow tree makes it again.
  if (!openCells_.insert(info).second) line.Fail("the cell " + name + " is inside itself");
  std::unique_ptr<SheetNode> cell = MakeTop(name, *info, narrow);
  openCells_.erase(info);
  // Tells PlaceNodes that this node is the pattern of a list's cells.
  cell->cell = info;
  cells_.insert(info);
  return cell;
}
