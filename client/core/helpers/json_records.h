#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/members.h"

// Records as JSON: an object with a member for each FIELD, in the order of their declaration.
//
// What is read may hold texts, numbers and truth values for any field, and objects for texts, which
// can then be read in turn. Members that the record does not know are passed over, missing ones keep
// the default. What is no JSON throws a std::runtime_error that tells nothing of it: it may be secret.
namespace JsonRecords {
std::string WriteRecord(const void* record, const Members& members);
void ReadRecord(std::string_view json, void* record, const Members& members);
std::vector<std::string> Entries(std::string_view json);  // of a list, each as JSON; what is none is left out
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
