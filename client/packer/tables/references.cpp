/*
 * Checks that cells of the tables name things and texts that exist. Things first collects the
 * known numbers from the tables that define them; then the files in tables and sandbox are walked
 * once. Missing things and screens are reported at their cell, but missing texts wait until all
 * files are read, because only the whole column shows whether it holds keys of texts.
 */
#include "packer/tables/references.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <set>

#include "base/text.h"
#include "core/config/table_text.h"
#include "packer/sheets/doors.h"

namespace {
using Names = std::set<std::string, std::less<>>;

bool IsInWord(unsigned char letter) { return std::isalnum(letter) || letter == '_'; }

// "20210041,5;20210042,1": the numbers in it, those of names such as "mount_20401005" left out.
std::vector<std::string_view> NumbersIn(std::string_view cell) {
  constexpr std::string_view digits = "0123456789";
  std::vector<std::string_view> numbers;
  for (size_t from = 0; (from = cell.find_first_of(digits, from)) != cell.npos;) {
    // At the end of the cell the search returns npos, which the minimum turns into the cell's
    // size.
    const size_t to = std::min(cell.size(), cell.find_first_not_of(digits, from));
    // Only the character before the number counts: "mount_20401005" gives nothing, while
    // "20210041,5" gives both numbers.
    if (from == 0 || !IsInWord(cell[from - 1])) numbers.push_back(cell.substr(from, to - from));
    from = to;
  }
  return numbers;
}

class Things {
 public:
  explicit Things(NewBundle& bundle) {
    for (const char* table : {"item_main_cfg", "equip_main_cfg", "soul_main_cfg", "rune_main_cfg", "common_mode_cfg",
             "mount_attribute_cfg", "mount_skin_cfg", "audio_cfg"})
      for (const std::string& file : bundle.Files("tables", "/" + std::string(table) + ".tsv")) {
        const std::string text = bundle.Read(file);
        const TableText rows(text);
        for (const TableText::Line& line : rows.Lines())
          if (!line.cells.empty() && line.cells[0].size() == Length) {
            ids_.emplace(line.cells[0]);
            kinds_.emplace(line.cells[0].substr(0, Kind));
          }
      }
  }
  bool IsMissing(std::string_view number) const {
    // With 20210041 known, the kind "2021" is too, so an unlisted 20210099 is missing; 99990001
    // passes if no known number begins with 9999.
    return number.size() == Length && kinds_.contains(number.substr(0, Kind)) && !ids_.contains(number);
  }

 private:
  static constexpr size_t Length = 8, Kind = 4;  // digits of a number; those that tell its kind
  Names ids_, kinds_;
};

bool LooksLikeKey(std::string_view cell) {
  return cell.find('_') != cell.npos && std::isalpha(static_cast<unsigned char>(cell[0])) &&
      std::ranges::all_of(cell, IsInWord);
}
}  // namespace

void CheckReferences(NewBundle& bundle, const std::function<bool(std::string_view key)>& isText) {
  const Things things(bundle);
  // Cells own copies of their strings, as the text of a file is gone before the columns are
  // judged.
  struct Cell { std::string file, text; int line; };
  struct Column { int texts = 0; std::vector<Cell> others; };
  std::map<std::string, Column> columns;
  std::vector<std::string> files = bundle.Files("tables", ".tsv");
  std::ranges::copy(bundle.Files("sandbox", ".tsv"), std::back_inserter(files));
  for (const std::string& file : files) {
    const std::string text = bundle.Read(file);
    const TableText rows(text);
    for (const TableText::Line& line : rows.Lines())
      // the first one is the row's own
      for (size_t i = 1; i < std::min(line.cells.size(), rows.Columns().size()); ++i) {
        const std::string_view cell = line.cells[i];
        for (std::string_view number : NumbersIn(cell))
          if (things.IsMissing(number)) bundle.Complain(file, line.number, "there is no thing " + std::string(number));
        if (rows.Columns()[i] == "opens" && !cell.empty() && !IsScreen(cell, bundle))
          bundle.Complain(file, line.number, "there is no screen " + std::string(cell));
        if (cell.empty() || !LooksLikeKey(cell)) continue;
        // Files of one stem share a column, so rows that features add are counted with those of
        // the main table.
        Column& column = columns[StemOf(file) + " " + std::string(rows.Columns()[i])];
        if (isText(cell)) {
          ++column.texts;
        } else {
          column.others.push_back({file, std::string(cell), line.number});
        }
      }
  }
  // Keys must outnumber the rest: with three texts and two unknown keys both unknown ones are
  // reported, with two of each none is.
  for (auto& [name, column] : columns)
    if (column.texts > int(column.others.size()))
      for (const Cell& cell : column.others) bundle.Complain(cell.file, cell.line, "there is no text " + cell.text);
}
