#include "base/members.h"

#include <algorithm>
#include <cctype>

#include "base/log.h"
#include "base/text.h"

// Sorts by letter, upper and lower case alike. Underscores and digits come before letters.
static bool InFieldOrder(const Field& a, const Field& b) {
  auto rank = [](char c) { return std::isalpha(uint8_t(c)) ? 1000 + std::tolower(c) : c == '_' ? 0 : int(c); };
  return std::ranges::lexicographical_compare(a.name, b.name, {}, rank, rank);
}

Members::Members(size_t size, Object* (*make)(void* place), const std::type_info* ownOnly)
    : place_(::operator new(size)),
      ownOnly_(ownOnly) {
  struct Listing {  // making one may need the list of another class
    Members* outer;
    ~Listing() { listing = outer; }
  } scope{std::exchange(listing, this)};
  if (Object* object = make(place_)) Adopt(object);  // made, and deleted at once
  declared = fields;
  std::ranges::stable_sort(fields, InFieldOrder);
}

// Adds only fields of the instance itself: records inside it have lists of their own.
void Members::AddField(void* owner, const std::type_info& ownerType, const char* name, const FieldType& type,
    void* field, bool packed, std::string_view names) {
  std::string_view called = name;
  if (called.ends_with('_')) called.remove_suffix(1);  // such a name is a keyword of C++
  if (owner == place_ && (!ownOnly_ || ownerType == *ownOnly_))
    fields.push_back({called, &type, size_t(static_cast<char*>(field) - static_cast<char*>(owner)), packed, names});
}

const Field* Members::FindField(std::string_view name) const {
  auto it = std::ranges::find(fields, name, &Field::name);
  return it == fields.end() ? nullptr : &*it;
}

// Any item of MessagePack, to be skipped.
struct Unwanted {};
template <>
Unwanted MsgReader::ReadNumber<Unwanted>() {
  for (uint64_t items = 1; items > 0; --items) {
    const int tag = int(Take(1));
    if (tag < 0x80 || tag >= 0xE0 || (tag >= 0xC0 && tag <= 0xC3)) continue;  // the whole item is one byte
    if (tag < 0x90) items += 2 * (tag & 0xF);
    else if (tag < 0xA0) items += tag & 0xF;
    else if (tag < 0xC0) Bytes(tag & 0x1F);
    else if (tag <= 0xC6) Bytes(Take(1 << (tag - 0xC4)));
    else if (tag <= 0xC9) Bytes(Take(1 << (tag - 0xC7)) + 1);
    else if (tag <= 0xCB) Bytes(4 << (tag - 0xCA));
    else if (tag <= 0xCF) Bytes(1 << (tag - 0xCC));
    else if (tag <= 0xD3) Bytes(1 << (tag - 0xD0));
    else if (tag <= 0xD8) Bytes((1 << (tag - 0xD4)) + 1);
    else if (tag <= 0xDB) Bytes(Take(1 << (tag - 0xD9)));
    else items += tag <= 0xDD ? Take(2 << (tag - 0xDC)) : 2 * Take(2 << (tag - 0xDE));
  }
  return {};
}

// Reads a record. MessagePack has a list with one value for each field, sorted by name; the plain form has the bare
// values as declared. Fields beyond the end of the list keep their values, and surplus values are skipped.
void ReadRecord(MsgReader& in, void* record, const Members& members) {
  size_t left = in.IsPlain() ? members.declared.size() : in.ReadArraySize();
  for (const Field& field : in.IsPlain() ? members.declared : members.fields) {
    if (!field.packed) continue;
    if (left-- == 0) return;
    if (!in.SkipNil()) field.type->read(in, static_cast<char*>(record) + field.offset);
  }
  while (!in.IsPlain() && left-- > 0) in.ReadNumber<Unwanted>();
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
