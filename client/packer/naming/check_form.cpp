#include <algorithm>

#include "base/text.h"
#include "packer/naming/checker.h"

// Checks the form of tables. A wrong tab shifts all cells after it, so other checks wait until the form is right.
namespace {
class FormOf {
 public:
  FormOf(const ContentTables::File& table, NameChecker& names) : table_(table), names_(names) {
    if (const TableInfo* info = table.file.starts_with("tables/") ? FindTable(table.name) : nullptr; info && info->row)
      fields_ = &info->row->members().fields;
  }

  bool Check() {
    if (table_.rows.Columns().empty()) return true;
    if (CheckColumns())
      for (const TableText::Line& line : table_.rows.Lines()) CheckCells(line);
    return isRight_;
  }

 private:
  void Tell(int line, const std::string& sentence) {
    names_.bundle.ComplainOfCause(table_.file, line, sentence);
    isRight_ = false;
  }
  bool HasColumn(std::string_view name) const { return std::ranges::count(table_.rows.Columns(), name) > 0; }

  bool CheckColumns() {
    const auto& columns = table_.rows.Columns();
    const int line = table_.rows.LineOfColumns();
    std::vector<std::string> known;
    if (fields_)
      for (const Field& field : *fields_) known.emplace_back(field.name);
    auto isKnown = [&](std::string_view column) { return std::ranges::count(known, column) > 0; };

    if (columns.size() == 1 && columns[0].find_first_of(",;") != std::string_view::npos)
      Tell(line, "separate the columns with tabs, not commas");
    else if (fields_ && std::ranges::none_of(columns, isKnown))
      Tell(line, "the first line must name the columns, such as " + known.front());
    else
      for (size_t i = 0; i < columns.size(); ++i)
        if (std::ranges::find(columns, columns[i]) - columns.begin() != ptrdiff_t(i))
          Tell(line, Format("the column \"{0}\" is there twice", {columns[i]}));
        else if (fields_ && !isKnown(columns[i]))
          Tell(line, Format("{0} has no column \"{1}\"{2}", {table_.name, columns[i], OrNearest(columns[i], known)}));
    if (isRight_ && fields_ && !table_.rows.Lines().empty()) CheckNeeded(line);
    return isRight_;
  }
  void CheckNeeded(int line) {
    const std::string_view key = FindTable(table_.name)->key.column;
    for (const Field& field : *fields_) {
      if (HasColumn(field.name)) continue;
      const std::string sentence = Format("the column \"{0}\" is missing", {field.name});
      const NameChecker::Place place{table_.file, line, field.name};
      if (field.name == key) Tell(line, sentence);
      else if (names_.IsNeeded(names_.tables.WordsOf(table_, field.name), place))
        names_.bundle.Complain(table_.file, line, sentence);
    }
  }

  void CheckCells(const TableText::Line& line) {
    const size_t cells = line.cells.size(), columns = table_.rows.Columns().size();
    if (cells == columns) return;
    Tell(line.number,
        Format("this row has {0} cells, but the table has {1} columns. Separate cells with tabs; empty cells need one, "
               "too",
            {int(cells), int(columns)}));
  }

  const ContentTables::File& table_;
  NameChecker& names_;
  const std::vector<Field>* fields_ = nullptr;  // none if the table may have any column
  bool isRight_ = true;
};
}  // namespace

// True for locks and copies that editors and file managers leave beside a file, such as .~lock.bag.tsv# and bag.tsv~.
static bool IsOfEditor(const std::string& file) { return file.find("/.") != file.npos || file.ends_with('~'); }

// Reports files that the packer leaves out because of their ending.
static void CheckEndings(NewBundle& bundle) {
  const struct {
    const char *folder, *packed;
    std::vector<std::string_view> others;  // notes, and the scripts that make the files
  } folders[] = {{"tables", ".tsv", {".md"}}, {"texts", ".tsv", {".md"}}, {"sounds", ".ogg", {".md", ".js", ".sh"}},
      {"pictures", ".png", {".md", ".js", ".json", ".tsv"}}};
  for (auto& [folder, packed, others] : folders)
    for (const std::string& file : bundle.Files(folder, ""))
      if (!file.ends_with(packed) && !IsOfEditor(file) &&
          std::ranges::none_of(others, [&](std::string_view ending) { return file.ends_with(ending); }))
        bundle.Complain(file, 0, Format("the game ignores this file: its name must end in {0}", {packed}));
}

bool CheckForm(NameChecker& names) {
  bool isRight = true;
  CheckEndings(names.bundle);
  for (const ContentTables::File& table : names.tables.Files()) isRight &= FormOf(table, names).Check();
  return isRight;
}
