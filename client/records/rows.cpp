/*
 * Compares the record structs of the code with the columns declared in the server's content.
 * Describe enters each struct's name, field types and field names while static variables are
 * initialized. Mistake then walks one record's columns beside those fields and words the first
 * difference it meets.
 */
#include "records/rows.h"

#include <map>

#include "base/text.h"

namespace record_columns {
namespace {
struct Described {
  std::vector<Field> (*fields)();
  const char* names;  // "title, until"
};
// Held inside the function so that it exists at the first Describe, whichever source file's static
// variables are initialized first.
std::map<std::string, Described, std::less<>>& All() {
  static std::map<std::string, Described, std::less<>> all;
  return all;
}

// The column "vip level" is the field vipLevel, "prop 3" is a cell of prop, "-" is unused, "class" is class_.
bool IsCalled(std::string_view column, std::string_view field) {
  if (field.ends_with('_')) field.remove_suffix(1);
  if (column == "-") return field.starts_with("unused");
  std::string name = LowerCase(column);
  std::erase(name, ' ');
  // The whole name goes first, so a field that itself ends in a digit can match.
  if (name == LowerCase(field)) return true;
  name.erase(name.find_last_not_of("0123456789") + 1);
  return name == LowerCase(field);
}
}  // namespace

// False if the name is already registered; the first entry stays.
bool Describe(const char* record, std::vector<Field> (*fields)(), const char* names) {
  return All().emplace(record, Described{fields, names}).second;
}

std::string Mistake(const std::string& record, const std::vector<std::string>& columns) {
  auto known = All().find(record);
  if (known == All().end()) return "";
  // An array takes several columns but one name: after group and unused of width 2, column 3 meets
  // names[2].
  size_t column = 0;
  const std::vector<Field> fields = known->second.fields();
  const std::vector<std::string_view> names = Split(known->second.names, ',');
  for (size_t i = 0; i < fields.size(); ++i)
    for (int part = 0; part < fields[i].width; ++part, ++column) {
      const std::string_view there = column < columns.size() ? std::string_view(columns[column]) : "nothing",
                             name = Trim(names[i]);
      const size_t blank = there.find(' ');
      if (there.substr(0, blank) != fields[i].type || blank == there.npos || !IsCalled(there.substr(blank + 1), name))
        return Format("column {0} of \"{1}\" is \"{2}\" in content/sandbox, and \"{3} {4}\" in client/records",
            {int(column), record, there, fields[i].type, name});
    }
  if (column < columns.size())
    return Format("client/records doesn't have \"{0}\" of \"{1}\"", {columns[column], record});
  return "";
}
}  // namespace record_columns
