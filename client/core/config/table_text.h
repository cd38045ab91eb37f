#pragma once
#include <functional>
#include <map>

#include "core/config/loader.h"

// Tables as people edit them: lines of columns between tabs, the first line with the columns' names,
// those that begin with "#" for notes.
//
//   ID   Name          Drops          // a list has ";" between its entries,
//   7    gift_name_7   1001,5;1002,1  // an entry with several fields "," between them
//
// A column that is left out has its default in every row; so has a cell that is empty, or wrong. Several files may add
// rows to one table, each with the columns that it needs. A row whose ID can't be read is left out. Rows may share an
// ID: the table's loader decides what becomes of them.
class TableText {
 public:
  explicit TableText(std::string_view text);
  struct Line {
    int number;
    std::vector<std::string_view> cells;
  };
  const std::vector<std::string_view>& Columns() const { return columns_; }
  const std::vector<Line>& Lines() const { return lines_; }
  int LineOfColumns() const { return lineOfColumns_; }

 private:
  std::vector<std::string_view> columns_;
  std::vector<Line> lines_;
  int lineOfColumns_ = 1;
};

// Told of every mistake: the line and a sentence such as `NeedLevel: "x5" is no number`.
using Complain = std::function<void(int line, const std::string& sentence)>;

// What the table's loader reads, from the table's texts in their order. They must outlive the call only.
struct TableFile {
  std::string name;
  std::string_view text;
};
using ComplainOfFile = std::function<void(const std::string& file, int line, const std::string& sentence)>;
std::string PackTable(const TableInfo& table, const std::vector<TableFile>& files, const ComplainOfFile& complain);
std::string PackTable(const TableInfo& table, std::string_view text, const Complain& complain);

// A pack of texts, from lines of a key, a tab and its text. `keys` are those of the packs before, and where they stand.
using TextKeys = std::map<std::string, std::string, std::less<>>;
std::string PackTexts(const TableFile& file, TextKeys& keys, const Complain& complain);
