/*
 * Converts single values between Variant and their declared wire type, and keeps the server's
 * lists of properties and records. Each list has an index from name to position, which is rebuilt
 * whenever the list is replaced.
 */
#include "net/wire/declarations.h"

Variant ReadData(int type, NetReceiver& message) {
  switch (type) {
    case SC_TYPE_BYTE: return message.ReadByte();
    case SC_TYPE_WORD: return message.ReadInt16();
    case SC_TYPE_DWORD: return message.ReadInt32();
    case SC_TYPE_QWORD: return message.ReadInt64();
    // Widened, so floats and doubles both arrive as double.
    case SC_TYPE_FLOAT: return double(message.ReadFloat());
    case SC_TYPE_DOUBLE: return message.ReadDouble();
    case SC_TYPE_STRING: return message.ReadString();
    case SC_TYPE_OBJECT: return message.ReadObject();
    default: return {};
  }
}

void WriteData(int type, const Variant& value, NetSender& message) {
  switch (type) {
    case SC_TYPE_BYTE: return message.WriteInt8(value.GetUInt8());
    case SC_TYPE_WORD: return message.WriteInt16(value.GetInt16());
    case SC_TYPE_DWORD: return message.WriteInt32(value.GetInt32());
    case SC_TYPE_FLOAT: return message.WriteFloat(value.GetFloat());
    case SC_TYPE_DOUBLE: return message.WriteDouble(value.GetDouble());
    case SC_TYPE_STRING: return message.WriteString(value.GetString());
    case SC_TYPE_QWORD:
    case SC_TYPE_OBJECT: return message.WriteInt64(value.GetInt64());
    // Unlike ReadData, which returns an empty value for an unknown type, writing fails, because a
    // skipped value would shift all that follow it.
    default: throw WireError("no values of type " + std::to_string(type));
  }
}

namespace {
template <class Entry>
const Entry* At(const std::vector<Entry>& entries, int index) {
  // The pointer leads into the list and is valid only until the next declaration replaces it.
  return index >= 0 && size_t(index) < entries.size() ? &entries[index] : nullptr;
}
// The keys are views of the names in `entries`, so the list must not change while the index is in
// use. Names a, b, a give 2 for a.
template <class Entry>
auto IndexOf(const std::vector<Entry>& entries, std::string Entry::* name) {
  std::unordered_map<std::string_view, int> index;
  for (size_t i = 0; i < entries.size(); ++i) index[entries[i].*name] = int(i);
  return index;
}
// At turns the -1 into a null pointer, so a lookup by name can be passed straight on to one by
// position.
int Find(const std::unordered_map<std::string_view, int>& index, std::string_view name) {
  auto found = index.find(name);
  return found == index.end() ? -1 : found->second;
}
}  // namespace

void Declarations::DeclareProperties(std::vector<QXPropertyEntry> properties) {
  // The list has to be in its final place before it is indexed. Until the next line has run, the
  // old index points to names that are gone.
  properties_ = std::move(properties);
  propertyIndex_ = IndexOf(properties_, &QXPropertyEntry::PropName);
}
void Declarations::DeclareRecords(std::vector<QXRecordTableEntry> records) {
  records_ = std::move(records);
  recordIndex_ = IndexOf(records_, &QXRecordTableEntry::RecordName);
}
const QXPropertyEntry* Declarations::Property(int index) const { return At(properties_, index); }
const QXRecordTableEntry* Declarations::Record(int index) const { return At(records_, index); }
int Declarations::PropertyIndex(std::string_view name) const { return Find(propertyIndex_, name); }
int Declarations::RecordIndex(std::string_view name) const { return Find(recordIndex_, name); }
