/*
 * Converts tables and texts from tab-separated lines into the data that loaders read. For a table,
 * each file becomes a TableText, ReadableRows checks its cells against the fields of the row type,
 * and PackTable writes the remaining rows of all files as records or XML. Errors go to a callback
 * with their line, and the work continues with the next cell or row. Cells stay views into the
 * text of the file until they are written.
 */
#include "core/config/table_text.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <sstream>

#include "base/text.h"
#include "core/config/document.h"

static std::string_view WithoutMark(std::string_view text) {  // removes the byte order mark that some programs add
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  return text.starts_with(mark) ? text.substr(mark.size()) : text;
}

TableText::TableText(std::string_view text) {
  int number = 0;
  for (std::string_view line : Split(WithoutMark(text), '\n')) {
    // Counts blank lines and notes too, so that complaints give the line an editor shows.
    ++number;
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (Trim(line).empty() || line.starts_with('#')) continue;
    if (columns_.empty()) {
      columns_ = Split(line, '\t');
      lineOfColumns_ = number;
    } else lines_.push_back({number, Split(line, '\t')});
  }
}

// Returns true for "6,5" and "0,125", which would be read as 65 and 125. Commas may only separate thousands: "6,500".
static bool HasDecimalComma(std::string_view number) {
  const auto groups = Split(number, ',');
  // A first group without a digit from 1 to 9 can't count thousands. This catches "0,125", whose
  // second group has the right length.
  if (groups.size() > 1 && groups[0].find_first_of("123456789") == groups[0].npos) return true;
  // Counts the leading digits of each later group, which must be exactly three. "6,5" has one and
  // is caught; "1,500.25" passes, because the count stops at the point.
  return std::any_of(groups.begin() + 1, groups.end(),
      [](std::string_view group) { return std::min(group.find_first_not_of("0123456789"), group.size()) != 3; });
}

// Returns why a cell doesn't fit its column, or "". Texts and lists accept anything.
static std::string Misfit(const Field& field, std::string_view cell) {
  auto isOneOf = [&](auto... types) { return ((field.type == types) || ...); };
  auto hasOnly = [&](const char* characters) { return cell.find_first_not_of(characters) == cell.npos; };
  if (isOneOf(&fieldType<int>, &fieldType<int64_t>, &fieldType<uint32_t>, &fieldType<uint64_t>) &&
      !hasOnly("+-0123456789 "))
    return "is not a whole number";
  // Compared as a double, so that 3000000000 can be recognized although it doesn't fit an int.
  if (isOneOf(&fieldType<int>) && std::abs(ParseDouble(Trim(cell))) > std::numeric_limits<int>::max())
    return "is too large";
  if (isOneOf(&fieldType<float>, &fieldType<double>)) {
    if (!hasOnly("+-0123456789.,eE ")) return "is not a number";
    if (HasDecimalComma(cell)) return "has a comma. Write a point";
  }
  if (isOneOf(&fieldType<bool>) && LowerCase(Trim(cell)) != "true" && LowerCase(Trim(cell)) != "false")
    return "is not true or false";
  if (auto names = field.type->value->names; names && !hasOnly("-0123456789") && !names()->ValueOf(cell)) {
    std::string known;  // numbers are allowed, because some servers have more kinds
    for (auto& [name, value] : names()->All())
      known += (known.empty() ? "" : ", ") + std::to_string(value) + " " + std::string(name);
    return "is not one of " + known;
  }
  return {};
}

namespace {
// The rows of a file. Invalid cells are empty, and rows with an invalid ID are left out.
struct ReadableRows {
  ReadableRows(const TableInfo& info, const TableText& table, const Complain& complain);
  // Refers into the TableText, which must outlive this object and stay in place.
  const std::vector<std::string_view>& columns;
  std::vector<const Field*> fields;  // the field of each column; none for unused columns
  std::vector<TableText::Line> lines;
};
}  // namespace

ReadableRows::ReadableRows(const TableInfo& info, const TableText& table, const Complain& complain)
    : columns(table.Columns()),
      fields(columns.size()) {
  for (auto& line : table.Lines())
    if (line.cells.size() > columns.size()) complain(line.number, "this row has more cells than the table has columns");
  // Without a row type all fields stay null, and the cells pass unchecked.
  for (size_t i = 0; info.row && i < columns.size(); ++i)
    if (fields[i] = info.row->members().FindField(columns[i]); !fields[i])
      complain(table.LineOfColumns(), Format("{0} has no column \"{1}\"", {info.name, columns[i]}));
  // If no column is known, rows would hold nothing but defaults, so none are kept.
  if (info.row && std::ranges::none_of(fields, [](const Field* field) { return field != nullptr; })) return;
  const std::string_view key = info.key.column.empty() ? "ID" : info.key.column;
  for (TableText::Line line : table.Lines()) {
    // Extra cells were reported above. They are cut off here because i also indexes columns and
    // fields below.
    line.cells.resize(std::min(line.cells.size(), columns.size()));
    bool hasKey = true;
    for (size_t i = 0; i < line.cells.size(); ++i) {
      const std::string misfit = fields[i] && !line.cells[i].empty() ? Misfit(*fields[i], line.cells[i]) : "";
      if (misfit.empty()) continue;
      complain(line.number, Format("{0}: \"{1}\" {2}", {columns[i], line.cells[i], misfit}));
      // Cleared only after the complaint has quoted it. The writers skip empty cells.
      line.cells[i] = {};
      // An invalid key drops the whole row, while "x5" in another number column only loses that
      // cell. An empty key cell isn't checked, so its row stays.
      hasKey &= columns[i] != key;
    }
    if (hasKey) lines.push_back(std::move(line));
  }
}

static void AddRows(pugi::xml_node top, const ReadableRows& rows) {
  for (auto& line : rows.lines) {
    pugi::xml_node row = top.append_child("Row");
    // The copies to std::string are needed because pugixml takes zero-terminated text, and a view
    // into a line has no zero at its end.
    for (size_t i = 0; i < line.cells.size(); ++i)
      if (!line.cells[i].empty())
        row.append_attribute(std::string(rows.columns[i]).c_str()) = std::string(line.cells[i]).c_str();
  }
}

static void AddRows(MsgWriter& out, const TableInfo& info, const ReadableRows& rows, const Complain& complain) {
  for (auto& line : rows.lines)
    info.row->withNew([&](void* row) {
      // Each cell is parsed straight into the row's memory at the offset of its field. All cells
      // must be in place before init runs.
      for (size_t i = 0; i < line.cells.size(); ++i)
        if (rows.fields[i] && !line.cells[i].empty())
          rows.fields[i]->type->parse(line.cells[i], static_cast<char*>(row) + rows.fields[i]->offset);
      try {
        info.row->init(row);
      } catch (const std::exception& error) { complain(line.number, error.what()); }
      // Written even if init has thrown, because the array size that PackTable wrote already
      // counts this row.
      WriteRecord(out, row, info.row->members());
    });
}

std::string PackTable(const TableInfo& info, const std::vector<TableFile>& files, const ComplainOfFile& complainOf) {
  // All files are split before any ReadableRows is made, because those keep references to the
  // columns in this vector, and adding elements could move them.
  std::vector<TableText> tables;
  for (auto& file : files) tables.emplace_back(file.text);
  pugi::xml_document document;
  pugi::xml_node top = document.append_child("Table");
  MsgWriter out(info.format == TableFormat::Plain ? Encoding::Plain : Encoding::MessagePack);
  const auto complainOfEach = [&](size_t i) -> Complain {
    return [&complainOf, &file = files[i].name](
               int line, const std::string& sentence) { complainOf(file, line, sentence); };
  };
  std::vector<ReadableRows> readable;
  size_t number = 0;
  for (size_t i = 0; i < files.size(); ++i)
    number += readable.emplace_back(info, tables[i], complainOfEach(i)).lines.size();
  // MessagePack puts the size of an array before its elements, so the rows of all files are
  // counted first: files with 2 and 3 usable rows give one array of 5.
  if (!out.IsPlain()) out.WriteArraySize(number);
  for (size_t i = 0; i < files.size(); ++i) {
    // For XML tables these records are discarded, but errors thrown by init are still reported.
    if (info.row) AddRows(out, info, readable[i], complainOfEach(i));
    AddRows(top, readable[i]);
  }
  // Without a row type no records exist, so the result is XML whatever the format says.
  if (info.row && info.format != TableFormat::Xml) return std::move(out.data);
  std::ostringstream text;
  document.save(text, " ");
  return text.str();
}

std::string PackTable(const TableInfo& info, std::string_view text, const Complain& complain) {
  return PackTable(info, std::vector<TableFile>{{"", text}},
      [&](const std::string&, int line, const std::string& sentence) { complain(line, sentence); });
}

std::string PackTexts(const TableFile& file, TextKeys& keys, const Complain& complain) {
  MsgWriter out(Encoding::Plain);
  int number = 0;
  for (std::string_view line : Split(WithoutMark(file.text), '\n')) {
    ++number;
    if (line.ends_with('\r')) line.remove_suffix(1);
    // A line of spaces isn't skipped as in tables; it has no tab and is reported.
    if (line.empty() || line.starts_with('#')) continue;
    // Only the first tab separates. Later tabs belong to the text.
    const size_t tab = line.find('\t');
    if (tab == line.npos) {
      complain(number, "write a key, a tab and the text");
      continue;
    }
    const std::string_view key = line.substr(0, tab);
    // emplace keeps an existing entry, so known->second tells where the key was first used, in
    // this file or an earlier one.
    auto [known, isNew] = keys.emplace(key, Format("content/{0}:{1}", {file.name, number}));
    if (!isNew) {
      complain(number, Format("the key \"{0}\" is already used in {1}. Choose another", {key, known->second}));
    } else {
      out.WriteText(key);
      out.WriteText(line.substr(tab + 1));
    }
  }
  return std::move(out.data);
}
