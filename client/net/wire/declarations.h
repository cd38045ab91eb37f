#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "base/variant.h"
#include "net/wire/net_sender.h"

// The type of a property or of a record's column, as the server declares it.
enum SC_DATA_TYPE_ENUM : uint8_t {
  SC_TYPE_UNKNOWN,
  SC_TYPE_BYTE,
  SC_TYPE_WORD,   // signed
  SC_TYPE_DWORD,
  SC_TYPE_QWORD,
  SC_TYPE_FLOAT,
  SC_TYPE_DOUBLE,
  SC_TYPE_STRING,
  SC_TYPE_WIDESTR,  // never sent
  SC_TYPE_OBJECT,
  SC_TYPE_MAX,
};

// The empty value for a type that cannot be read; nothing is read then.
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

// The names behind the numbers: once a login the server declares all properties and records, and
// from then on sends the place in these lists. The same object serves the server that declares them.
class Declarations {
 public:
  Declarations() = default;
  Declarations(const Declarations&) = delete;  // the look-ups point into the lists
  Declarations& operator=(const Declarations&) = delete;
  void DeclareProperties(std::vector<QXPropertyEntry> properties);  // both replace what stood before
  void DeclareRecords(std::vector<QXRecordTableEntry> records);

  const std::vector<QXPropertyEntry>& Properties() const { return properties_; }
  const std::vector<QXRecordTableEntry>& Records() const { return records_; }
  const QXPropertyEntry* Property(int index) const;  // none when there is none
  const QXRecordTableEntry* Record(int index) const;
  const QXRecordTableEntry* Record(std::string_view name) const { return Record(RecordIndex(name)); }
  int PropertyIndex(std::string_view name) const;  // -1 when there is none; of equal names the last
  int RecordIndex(std::string_view name) const;

 private:
  using Index = std::unordered_map<std::string_view, int>;  // the names stand in the lists
  std::vector<QXPropertyEntry> properties_;
  std::vector<QXRecordTableEntry> records_;
  Index propertyIndex_, recordIndex_;
};
