/*
 * Replaces references in braces by cells of the game's tables. WithTableValues finds the braces,
 * ValueOf looks the cell up, first in the .tsv tables and then in the .xml documents, and PartOf
 * cuts one value out of a cell that has several.
 */
#include "packer/sheets/table_values.h"

#include <algorithm>
#include <pugixml.hpp>

#include "base/text.h"
#include "core/config/table_text.h"

static std::string ValueOf(NewBundle& bundle, std::string_view table, std::string_view key, std::string_view column) {
  for (const std::string& file : bundle.Files("tables", "/" + std::string(table) + ".tsv")) {
    const std::string text = bundle.Read(file);
    const TableText rows(text);
    // For an unknown column this is the number of columns, which the check of the row's size below
    // then rules out for rows that are no longer than the header.
    const size_t at = size_t(std::ranges::find(rows.Columns(), column) - rows.Columns().begin());
    for (const TableText::Line& line : rows.Lines())
      if (line.cells[0] == key && at < line.cells.size()) return std::string(line.cells[at]);
  }
  for (const std::string& file : bundle.Files("documents", "/" + std::string(table) + ".xml")) {
    pugi::xml_document activity;
    activity.load_string(bundle.Read(file).c_str());
    // pugixml returns empty handles for a missing child or attribute, so a failed lookup ends as
    // "" without further checks.
    const auto row = activity.child("Table").find_child_by_attribute("a", std::string(key).c_str());
    return row.attribute(std::string(column).c_str()).value();
  }
  return {};
}

// Returns part `number` of a cell: the second of "3,5000" is 5000.
static std::string PartOf(const std::string& cell, std::string_view number) {
  const auto parts = Split(cell, ',');
  // Parts count from 1. A 0 wraps around to a huge index and gives "", like any number past the
  // end.
  const auto at = size_t(ParseInt(number) - 1);
  return at < parts.size() ? std::string(parts[at]) : "";
}

std::string WithTableValues(NewBundle& bundle, const std::string& file, std::string text) {
  for (size_t begin = text.find('{'); begin != text.npos; begin = text.find('{', begin + 1)) {
    const size_t end = std::min(text.find('}', begin), text.find('\n', begin));
    const std::string inside = text.substr(begin + 1, end - begin - 1);
    const auto words = Split(inside, ' ');
    // Braces that aren't closed on their own line, or don't hold three or four words, stay as they
    // are, such as "{0}".
    if (end == text.npos || text[end] != '}' || words.size() < 3 || words.size() > 4) continue;
    const std::string cell = ValueOf(bundle, words[0], words[1], words[2]),
                      value = words.size() == 4 ? PartOf(cell, words[3]) : cell;
    if (value.empty())
      bundle.Complain(file, LineAt(text, begin), "no table has {" + inside + "}. Write {TABLE KEY COLUMN}");
    text.replace(begin, end + 1 - begin, value.empty() ? "?" : value);
  }
  return text;
}
