#pragma once
#include <deque>

#include "base/text.h"
#include "core/config/table_text.h"
#include "packer/maker.h"

// All tables of content/tables and content/sandbox as they were written, read once for all checks.
class ContentTables {
 public:
  struct File {
    File(std::string file, std::string content)
        : file(std::move(file)),
          name(StemOf(this->file)),
          text(std::move(content)),
          rows(text) {}
    File(const File&) = delete;
    const std::string file, name;  // "tables/mounts/gift_cfg.tsv", "gift_cfg"
    const std::string text;
    const TableText rows;
    size_t Column(std::string_view column) const;  // returns the number of columns if there is none
    size_t KeyColumn() const;                      // the column by which other tables refer to its rows
  };
  explicit ContentTables(NewBundle& bundle);
  const std::deque<File>& Files() const { return files_; }
  // Returns the description of a column, see Naming. It comes from the class of its rows, or from "columns.tsv".
  std::string_view WordsOf(const File& table, std::string_view column) const;

 private:
  std::map<std::pair<std::string_view, std::string_view>, std::string_view> words_;  // by table and column
  std::deque<File> files_;
};

inline std::string_view CellOf(const TableText::Line& line, size_t column) {  // returns "" if there is none
  return column < line.cells.size() ? line.cells[column] : std::string_view();
}

// A row, to read cells by their column.
struct Entry {
  const ContentTables::File& table;
  const TableText::Line& line;
  std::string_view operator[](std::string_view column) const { return Trim(CellOf(line, table.Column(column))); }
};
void ForEachRow(const ContentTables& tables, std::string_view name, const std::function<void(const Entry&)>& step);
