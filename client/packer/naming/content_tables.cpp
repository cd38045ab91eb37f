#include "packer/naming/content_tables.h"

#include <algorithm>

ContentTables::ContentTables(NewBundle& bundle) {
  for (const char* folder : {"tables", "sandbox"})
    for (const std::string& file : bundle.Files(folder, ".tsv")) files_.emplace_back(file, bundle.Read(file));
}

size_t ContentTables::File::Column(std::string_view column) const {
  return size_t(std::ranges::find(rows.Columns(), column) - rows.Columns().begin());
}

size_t ContentTables::File::KeyColumn() const {
  const TableInfo* table = FindTable(name);
  for (std::string_view column : {table ? table->key.column : std::string_view(), std::string_view("ID"),
           std::string_view("Name")})
    if (const size_t found = Column(column); found < rows.Columns().size()) return found;
  return 0;
}
