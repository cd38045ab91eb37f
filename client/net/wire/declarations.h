#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/variant.h"
#include "net/wire/net_sender.h"

// The type of a property or of a record's column, as declared by the server.
enum SC_DATA_TYPE_ENUM : uint8_t {
  SC_TYPE_UNKNOWN,
  SC_TYPE_BYTE,
  SC_TYPE_WORD,  // signed
  SC_TYPE_DWORD,
  SC_TYPE_QWORD,
  SC_TYPE_FLOAT,
  SC_TYPE_DOUBLE,
  SC_TYPE_STRING,
  SC_TYPE_WIDESTR,  // never sent
  SC_TYPE_OBJECT,
  SC_TYPE_MAX,
};

// Reads a value. If the type can't be read, reads nothing and returns an empty value.
Variant ReadData(int type, NetReceiver& message);
void WriteData(int type, const Variant& value, NetSender& message);

struct QXPropertyEntry {
  std::string PropName;
  uint8_t PropType = SC_TYPE_UNKNOWN;
};
struct QXRecordTableEntry {
  std::string RecordName;
  std::vector<uint8_t> ColumnTypes;
  int ColumnCount() const { return int(ColumnTypes.size()); }
};

// Maps numbers in messages to names. At each login, the server declares all properties and records. Later messages only
// contain positions in these lists. The server uses the same class.
class Declarations {
 public:
  Declarations() = default;
  Declarations(const Declarations&) = delete;  // the indexes point into the lists
  Declarations& operator=(const Declarations&) = delete;
  void DeclareProperties(std::vector<QXPropertyEntry> properties);  // both functions replace earlier declarations
  void DeclareRecords(std::vector<QXRecordTableEntry> records);

  const std::vector<QXPropertyEntry>& Properties() const { return properties_; }
  const std::vector<QXRecordTableEntry>& Records() const { return records_; }
  const QXPropertyEntry* Property(int index) const;  // none if there is no such property
  const QXRecordTableEntry* Record(int index) const;
  const QXRecordTableEntry* Record(std::string_view name) const { return Record(RecordIndex(name)); }
  int PropertyIndex(std::string_view name) const;  // -1 if there is none; the last one if names repeat
  int RecordIndex(std::string_view name) const;

 private:
  using Index = std::unordered_map<std::string_view, int>;  // points to the names in the lists
  std::vector<QXPropertyEntry> properties_;
  std::vector<QXRecordTableEntry> records_;
  Index propertyIndex_, recordIndex_;
};
