#include "base/text.h"
#include "packer/naming/order.h"

namespace {
using Column = std::pair<std::string_view, std::string_view>;  // table and column

// Checks columns.tsv: each line must name an existing column, and one that the table's class doesn't describe already.
void CheckWords(const ContentTables::File& table, NameChecker& names) {
  for (const TableText::Line& line : table.rows.Lines()) {
    const TableInfo* info = FindTable(CellOf(line, 0));
    const Field* field = info && info->row ? info->row->members().FindField(CellOf(line, 1)) : nullptr;
    if (field && field->names.empty()) continue;
    names.bundle.Complain(table.file, line.number,
        Format(field ? "client/tables already describes {0}.{1}. Delete this line, or use FIELD there"
                     : "no table has the column {0}.{1}",
            {CellOf(line, 0), CellOf(line, 1)}));
  }
}

// Checks columns without a description, because they may contain names all the same.
class Undeclared {
 public:
  explicit Undeclared(NameChecker& names) : names_(names) {}

  void Look(const ContentTables::File& table, size_t column, bool isDeclared) {
    for (const TableText::Line& line : table.rows.Lines())
      for (std::string_view name : names_.CheckThings({table.file, line.number}, CellOf(line, column))) {
        if (isDeclared) continue;
        Guess& guess = guesses_[{table.name, table.rows.Columns()[column]}];
        if (guess.file.empty()) guess.file = table.file;
        ++guess.names;
        for (std::string_view kind : plainKinds) guess.of[kind] += names_.kinds.Has(kind, name);
      }
  }
  // Reports columns in which most cells are names of one kind.
  void Tell() {
    for (auto& [column, guess] : guesses_)
      for (std::string_view kind : plainKinds)
        if (guess.of[kind] * 2 > guess.names) {
          names_.bundle.Complain(guess.file, 0,
              Format("{0} seems to name a {1}. Declare that in client/tables: NAMES(TYPE, {0}, \"{1}\"), or \"any\"",
                  {column.second, kind}));
          break;
        }
  }

 private:
  struct Guess {
    std::string file;
    int names = 0;
    std::map<std::string_view, int> of;  // by kind
  };

  static constexpr std::string_view plainKinds[] = {"thing", "npc", "effect", "sound", "link", "event", "buff", "skill",
      "task", "text", "screen", "figure", "picture"};

  NameChecker& names_;
  std::map<Column, Guess> guesses_;
};

// Reports negative numbers in columns without a description. To allow them, describe the column as "number".
void CheckSigns(const ContentTables::File& table, size_t column, NameChecker& names) {
  for (const TableText::Line& line : table.rows.Lines())
    if (const std::string_view cell = CellOf(line, column);
        cell.starts_with('-') && cell.find(',') == cell.npos && ToNumber<double>(cell))
      names.bundle.Complain(
          table.file, line.number, Format("{0}: \"{1}\" is below 0", {table.rows.Columns()[column], cell}));
}
}  // namespace

// Returns the tables of the local server, from content/sandbox/columns.tsv.
static std::vector<std::string> TablesOfServer(const ContentTables& tables) {
  std::set<std::string> known;
  for (const ContentTables::File& table : tables.Files())
    if (table.file == "sandbox/columns.tsv")
      for (const TableText::Line& line : table.rows.Lines()) known.emplace(CellOf(line, 0));
  return {known.begin(), known.end()};
}

void CheckTables(NameChecker& names) {
  const std::vector<std::string> ofServer = TablesOfServer(names.tables);
  Undeclared undeclared(names);
  Rings rings(names);
  for (const ContentTables::File& table : names.tables.Files()) {
    const bool isInSandbox = table.file.starts_with("sandbox/");
    const TableInfo* info = isInSandbox ? nullptr : FindTable(table.name);
    if (table.file == "tables/columns.tsv") CheckWords(table, names);
    if (table.name == "columns") continue;
    if (isInSandbox && std::ranges::count(ofServer, table.name) == 0) {
      names.bundle.Complain(table.file, 0, "the server has no table of this name" + OrNearest(table.name, ofServer));
      continue;
    }
    for (size_t i = 0; i < table.rows.Columns().size(); ++i) {
      const std::string_view column = table.rows.Columns()[i];
      std::string_view words = names.tables.WordsOf(table, column);
      if (words.empty() && info && !info->row && i != table.KeyColumn()) words = info->names;
      if (words.empty() && isInSandbox)
        names.bundle.Complain(table.file, 0,
            Format("the server has no column \"{0}\" here. content/sandbox/columns.tsv lists all columns", {column}));
      const bool isUndeclared = info && info->row && words.empty() && i != table.KeyColumn();
      if (isUndeclared && column.size() > 2 && column.ends_with("ID"))
        names.bundle.Complain(table.file, 0,
            Format("declare in client/tables what {0} names, as in NAMES(int, {0}, \"thing\")", {column}));
      if (isUndeclared || words == "any") undeclared.Look(table, i, !isUndeclared);
      if (isUndeclared) CheckSigns(table, i, names);
      if (info && !info->key.repeats && column == info->key.column)
        for (const TableText::Line& line : table.rows.Lines()) {
          names.Check({table.file, line.number, column}, "any once", CellOf(line, i));
          if (Trim(CellOf(line, i)).empty())
            names.bundle.Complain(table.file, line.number, Format("the {0} of this row is missing", {column}));
        }
      if (words.empty() || words == "any") continue;
      for (const TableText::Line& line : table.rows.Lines())
        rings.Add({table, line}, column,
            names.Check({table.file, line.number, column}, words, CellOf(line, i),
                [&](std::string_view other) { return CellOf(line, table.Column(other)); }));
    }
  }
  undeclared.Tell();
  rings.Tell();
  CheckLevels(names);
}
