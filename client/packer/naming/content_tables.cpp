/*
 * Reads the tables of both folders into memory and answers which description, key and rows belong
 * to a table name. The constructor loads all files first and then indexes the rows of "columns",
 * which WordsOf prefers to the fields of the row classes. Several files can share a name, and
 * ForEachRow treats them as one table.
 */
#include "packer/naming/content_tables.h"

#include <algorithm>

ContentTables::ContentTables(NewBundle& bundle) {
  for (const char* folder : {"tables", "sandbox"}) {
    std::vector<std::string> files = bundle.Files(folder, ".tsv");
    // files directly in the folder come first, then those of the features
    std::ranges::stable_sort(files, {}, [](const std::string& file) { return file.substr(0, file.rfind('/')); });
    // words_ keeps views of cells in these files, so a File must stay where it is. A deque doesn't
    // move its elements when it grows at the end.
    for (const std::string& file : files) files_.emplace_back(file, bundle.Read(file));
  }
  for (const File& table : files_)
    if (table.name == "columns")
      for (const TableText::Line& line : table.rows.Lines())
        words_[{CellOf(line, 0), CellOf(line, 1)}] = CellOf(line, 2);
}

std::string_view ContentTables::WordsOf(const File& table, std::string_view column) const {
  if (auto known = words_.find({table.name, column}); known != words_.end()) return known->second;
  // Tables of the sandbox get descriptions only from "columns.tsv", even if a class has the same
  // name.
  const TableInfo* info = table.file.starts_with("tables/") ? FindTable(table.name) : nullptr;
  const Field* field = info && info->row ? info->row->members().FindField(column) : nullptr;
  return field ? field->names : std::string_view();
}

size_t ContentTables::File::Column(std::string_view column) const {
  return size_t(std::ranges::find(rows.Columns(), column) - rows.Columns().begin());
}

size_t ContentTables::File::KeyColumn() const {
  const TableInfo* table = FindTable(name);
  for (std::string_view column :
      {table ? table->key.column : std::string_view(), std::string_view("ID"), std::string_view("Name")})
    if (const size_t found = Column(column); found < rows.Columns().size()) return found;
  return 0;
}

void ForEachRow(const ContentTables& tables, std::string_view name, const std::function<void(const Entry&)>& step) {
  for (const ContentTables::File& table : tables.Files())
    if (table.name == name)
      for (const TableText::Line& line : table.rows.Lines()) step({table, line});
}
