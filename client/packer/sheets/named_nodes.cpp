#include "packer/sheets/named_nodes.h"

#include <algorithm>

#include "core/config/table_text.h"

namespace {
struct NamingTable {
  const char *name, *panel;         // the table, and its column with the panel's name
  std::vector<const char*> path;    // the columns that form the path of the node
  bool anywhere = false;            // `path` is a name, and the node may be anywhere
};
const NamingTable namingTables[] = {{"red_point_cfg", "Panel", {"Button", "RedPoint"}},
    {"button_control_cfg", "Panel", {"Button"}}, {"commond_help_cfg", "PanelName", {"ButtonName"}, true}};

bool HasBelow(const SheetNode& node, std::string_view name) {
  return std::ranges::any_of(node.below, [&](auto& below) { return below->name == name || HasBelow(*below, name); });
}

// Checks paths such as "Tabs/Content/10701/redPoint". The game names the rows of lists later, so only "Tabs/Content"
// must exist.
bool IsInRow(SheetNode& panel, std::string_view path) {
  for (size_t from = 0; from < path.size();) {
    const size_t end = std::min(path.size(), path.find('/', from));
    if (path.substr(from, end - from).find_first_not_of("0123456789") == path.npos)
      return from == 0 || FindPath(panel, path.substr(0, from - 1));
    from = end + 1;
  }
  return false;
}

void CheckTable(SheetNode& panel, const NamingTable& table, const std::string& file, NewBundle& bundle) {
  const std::string text = bundle.Read(file);
  const TableText rows(text);
  auto cell = [&](const TableText::Line& line, std::string_view column) {
    const size_t at = size_t(std::ranges::find(rows.Columns(), column) - rows.Columns().begin());
    return at < line.cells.size() ? std::string(line.cells[at]) : std::string();
  };
  for (const TableText::Line& line : rows.Lines()) {
    if (cell(line, table.panel) != panel.name) continue;
    std::string path;
    for (const char* column : table.path) path += (path.empty() ? "" : "/") + cell(line, column);
    if (path.empty() || (table.anywhere ? HasBelow(panel, path) : FindPath(panel, path) || IsInRow(panel, path)))
      continue;
    bundle.Complain(file, line.number, panel.name + " has no node \"" + path + "\"");
  }
}
}  // namespace

void CheckNamedNodes(SheetNode& panel, NewBundle& bundle) {
  for (const NamingTable& table : namingTables)
    for (const std::string& file : bundle.Files("tables", std::string(table.name) + ".tsv"))
      CheckTable(panel, table, file, bundle);
}
