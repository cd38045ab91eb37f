#pragma once
#include <functional>
#include <map>

#include "core/config/loader.h"

// Tables in the form that people edit: lines with columns separated by tabs. The first line names the columns. Lines
// that begin with "#" are notes.
//
//   ID   Name          Drops          // ";" separates the entries of a list,
//   7    gift_name_7   1001,5;1002,1  // "," the fields of an entry
//
// Missing columns and empty or invalid cells have the default value. Several files may add rows to a table, each with
// only the columns that it needs. Rows with an invalid ID are left out. Several rows may have the same ID; the table's
// loader decides what that means.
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

// Gets each error: the line and a sentence such as `NeedLevel: "x5" is not a whole number`.
using Complain = std::function<void(int line, const std::string& sentence)>;

// Returns the data for the table's loader, made from the table's files in their order. `files` must only exist during
// the call.
struct TableFile {
  std::string name;
  std::string_view text;
};
using ComplainOfFile = std::function<void(const std::string& file, int line, const std::string& sentence)>;
std::string PackTable(const TableInfo& table, const std::vector<TableFile>& files, const ComplainOfFile& complain);
std::string PackTable(const TableInfo& table, std::string_view text, const Complain& complain);

// Returns a pack of texts, made from lines with a key, a tab and its text. `keys` holds the keys of earlier packs and
// where they are.
using TextKeys = std::map<std::string, std::string, std::less<>>;
std::string PackTexts(const TableFile& file, TextKeys& keys, const Complain& complain);
