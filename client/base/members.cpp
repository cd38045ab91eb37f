#include "base/members.h"

#include <algorithm>
#include <cctype>

#include "base/log.h"
#include "base/text.h"

// Letters by alphabet whatever their case; an underscore or a digit comes before any letter.
static bool InFieldOrder(const Field& a, const Field& b) {
  auto rank = [](char c) { return std::isalpha(uint8_t(c)) ? 1000 + std::tolower(c) : c == '_' ? 0 : int(c); };
  return std::ranges::lexicographical_compare(a.name, b.name, {}, rank, rank);
}

Members::Members(size_t size, Object* (*make)(void* place), const std::type_info* ownOnly)
    : place_(::operator new(size)), ownOnly_(ownOnly) {
  struct Listing {  // making one may need the list of another class
    Members* outer;
    ~Listing() { listing = outer; }
  } scope{std::exchange(listing, this)};
  if (Object* object = make(place_)) Adopt(object);  // made, and gone again
  declared = fields;
  std::ranges::stable_sort(fields, InFieldOrder);
}

// Only from the instance itself: records inside it have their own list.
void Members::AddField(void* owner, const std::type_info& ownerType, const char* name, const FieldType& type,
                       void* field, bool packed, std::string_view names) {
  if (owner == place_ && (!ownOnly_ || ownerType == *ownOnly_))
    fields.push_back({name, &type, size_t(static_cast<char*>(field) - static_cast<char*>(owner)), packed, names});
}

const Field* Members::FindField(std::string_view name) const {
  auto it = std::ranges::find(fields, name, &Field::name);
  return it == fields.end() ? nullptr : &*it;
}

// A MessagePack record is a list with one value a field, by name; a plain one the bare values as declared.
void ReadRecord(MsgReader& in, void* record, const Members& members) {
  if (!in.IsPlain()) in.ReadArraySize();
  for (const Field& field : in.IsPlain() ? members.declared : members.fields)
    if (field.packed && !in.SkipNil()) field.type->read(in, static_cast<char*>(record) + field.offset);
}

void WriteRecord(MsgWriter& out, const void* record, const Members& members) {
  if (!out.IsPlain()) out.WriteArraySize(std::ranges::count(members.fields, true, &Field::packed));
  for (const Field& field : out.IsPlain() ? members.declared : members.fields)
    if (field.packed) field.type->write(out, static_cast<const char*>(record) + field.offset);
}

void ParseRecord(std::string_view text, void* record, const Members& members) {
  auto parts = Split(text, ',');
  for (size_t i = 0; i < parts.size() && i < members.declared.size(); ++i)
    members.declared[i].type->parse(parts[i], static_cast<char*>(record) + members.declared[i].offset);
}

void UnsupportedField(const std::type_info& type) { LogError(std::string("Unsupported config type ") + type.name()); }

void Parse(std::string_view text, std::string& value) { value = text; }
void Parse(std::string_view text, bool& value) { value = LowerCase(Trim(text)) == "true"; }
