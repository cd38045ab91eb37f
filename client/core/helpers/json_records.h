#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/members.h"

// Writes records as JSON objects with a member for each FIELD, in the order of declaration.
//
// Reading is tolerant. Any field accepts strings, numbers and booleans. String fields also accept objects, as JSON text
// that can be read later. Unknown members are ignored, and missing ones keep their defaults. Invalid JSON throws a
// std::runtime_error without the text, because it may be secret.
namespace JsonRecords {
std::string WriteRecord(const void* record, const Members& members);
void ReadRecord(std::string_view json, void* record, const Members& members);
std::vector<std::string> Entries(std::string_view json);  // the entries of a list, each as JSON; nulls are left out
}  // namespace JsonRecords

template <class Record>
std::string ToJson(const Record& record) {
  return JsonRecords::WriteRecord(&record, Members::Of<Record>());
}
template <class Record>
Record FromJson(std::string_view json) {
  Record record;
  JsonRecords::ReadRecord(json, &record, Members::Of<Record>());
  return record;
}
template <class Record>
std::vector<Record> ListFromJson(std::string_view json) {
  std::vector<Record> list;
  for (const std::string& entry : JsonRecords::Entries(json)) list.push_back(FromJson<Record>(entry));
  return list;
}
