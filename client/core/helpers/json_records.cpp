/*
 * Converts between records and JSON text by walking the field descriptions in Members. Each field
 * is reached through its offset from the start of the record, so `record` must point to an object
 * of the very type that `members` describes.
 */
#include "core/helpers/json_records.h"

#include <nlohmann/json.hpp>
#include <stdexcept>

using Json = nlohmann::ordered_json;

static Json ParseJson(std::string_view text) {
  // With `false`, the parser reports bad input through a discarded value instead of an exception
  // of its own, whose message could quote the text.
  Json json = Json::parse(text, nullptr, false);
  if (json.is_discarded()) throw std::runtime_error("this is no JSON");
  return json;
}

std::string JsonRecords::WriteRecord(const void* record, const Members& members) {
  Json json = Json::object();
  for (const Field& field : members.declared) {
    const void* value = static_cast<const char*>(record) + field.offset;
    Json& member = json[std::string(field.name)];
    // Only these three types can be written; a field of another type throws, even if its parser
    // could read it.
    if (*field.type->type == typeid(std::string)) member = *static_cast<const std::string*>(value);
    else if (*field.type->type == typeid(int)) member = *static_cast<const int*>(value);
    else if (*field.type->type == typeid(std::vector<std::string>))
      member = *static_cast<const std::vector<std::string>*>(value);
    else throw std::logic_error("no form in JSON for the field " + std::string(field.name));
  }
  // Writes a single line. Bytes that aren't valid UTF-8 are replaced, where the default handler
  // would throw.
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

void JsonRecords::ReadRecord(std::string_view text, void* record, const Members& members) {
  const Json json = ParseJson(text);
  if (!json.is_object()) throw std::runtime_error("this is no JSON object");
  for (auto& [name, value] : json.items())
    if (const Field* field = members.FindField(name); field && !value.is_null()) {
      void* place = static_cast<char*>(record) + field->offset;
      if (*field->type->type == typeid(std::vector<std::string>)) {
        auto& list = *static_cast<std::vector<std::string>*>(place);
        // Entries are added behind those the record's defaults already hold. A single value in
        // place of a list counts as one entry.
        for (const Json& entry : value) list.push_back(entry.is_string() ? entry.get<std::string>() : entry.dump());
      } else {
        // Strings are passed as they are, because dump() would add quotes and escapes. Other
        // values go in as JSON text, such as 12 or true.
        field->type->parse(value.is_string() ? value.get_ref<const std::string&>() : value.dump(), place);
      }
    }
}

std::vector<std::string> JsonRecords::Entries(std::string_view text) {
  const Json json = ParseJson(text);
  if (!json.is_array()) throw std::runtime_error("this is no JSON list");
  std::vector<std::string> entries;
  // Numbers, strings and nested lists are dropped like nulls, since ReadRecord throws on anything
  // but an object.
  for (const Json& entry : json)
    if (entry.is_object()) entries.push_back(entry.dump());
  return entries;
}
