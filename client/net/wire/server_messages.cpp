/*
 * Builds the server's messages, and reads back the login roles, the tables, properties and record
 * rows. Properties and records travel as indexes into the Declarations, and their values are
 * written by declared type, so both sides need the same declarations in the same order. Each
 * builder fills its own NetSender, which is lost if a WireError is thrown. A finished message can
 * go through Shortest, which may compress it, and then through CanTravel, which checks the size of
 * the form to be sent.
 */
#include "net/wire/server_messages.h"

#include "base/log.h"
#include "base/text.h"
#include "net/wire/quicklz.h"

namespace {
// Writes the count, then an index and a value for each property. The type is looked up and not
// sent, so ReadProperty has to find the same declaration to know how many bytes to take.
void WriteProperties(NetSender& out, const Declarations& names, const PropertyList& properties) {
  out.WriteUInt16(uint16_t(properties.size()));
  for (auto& [name, value] : properties) {
    int index = names.PropertyIndex(name);
    // Without this check, -1 would be sent as index 65535.
    if (index < 0) throw WireError("no property is declared as " + std::string(name));
    out.WriteUInt16(uint16_t(index));
    WriteData(names.Property(index)->PropType, value, out);
  }
}
}  // namespace

// The properties go to the very end of the head, so the fixed fields must already be complete.
NetSender ServerMessages::With(NetSender head, const PropertyList& properties) const {
  WriteProperties(head, names_, properties);
  return head;
}

NetSender ServerMessages::LoginSuccess(const std::vector<RoleInfo>& roles) const {
  NetSender out(StocLoginSuccess);
  // ReadRoles skips these 32 bytes before it reads the count.
  WriteField(out, Unused<32>());
  out.WriteInt32(int(roles.size()));
  for (const RoleInfo& role : roles) WriteField(out, role);
  return out;
}

// No index is sent: the position of an entry in the table serves as its number. Reordering the
// entries changes the meaning of every index in later messages.
NetSender ServerMessages::PropertyTable() const {
  NetSender out(StocPropertyTable);
  out.WriteUInt16(uint16_t(names_.Properties().size()));
  for (const QXPropertyEntry& property : names_.Properties()) {
    out.WriteStringNoLen(property.PropName);
    out.WriteInt8(property.PropType);
  }
  return out;
}

NetSender ServerMessages::RecordTable() const {
  NetSender out(StocRecordTable);
  out.WriteUInt16(uint16_t(names_.Records().size()));
  for (const QXRecordTableEntry& record : names_.Records()) {
    out.WriteStringNoLen(record.RecordName);
    out.WriteUInt16(uint16_t(record.ColumnCount()));
    // One byte per column, so the count before it is also the number of bytes to read.
    out.WriteBytes(record.ColumnTypes);
  }
  return out;
}

NetSender ServerMessages::EnterScene(int64_t mainPlayer, int scene, const PropertyList& properties) const {
  return With(Write(EnterSceneMessage{mainPlayer, scene}), properties);
}
NetSender ServerMessages::SceneProperty(const PropertyList& properties) const {
  return With(Write(ScenePropertyMessage()), properties);
}

NetSender ServerMessages::AddSceneObject(const AddSceneObjectMessage& object, const PropertyList& properties) const {
  return With(Write(object), properties);
}
NetSender ServerMessages::AddSceneObjects(
    const std::vector<std::pair<AddSceneObjectMessage, PropertyList>>& objects) const {
  NetSender out(StocAddMultiSceneObject);
  out.WriteUInt16(uint16_t(objects.size()));
  for (auto& [object, properties] : objects) {
    // WriteField appends to the message already begun, while Write would start a new one for each
    // object.
    WriteField(out, object);
    WriteProperties(out, names_, properties);
  }
  return out;
}
NetSender ServerMessages::RemoveSceneObjects(const std::vector<int64_t>& objects) const {
  NetSender out(StocRemoveMultiSceneObject);
  out.WriteUInt16(uint16_t(objects.size()));
  for (int64_t object : objects) out.WriteInt64(object);
  return out;
}
NetSender ServerMessages::ObjectProperty(ObjectReference object, const PropertyList& properties) const {
  return With(Write(ObjectPropertyMessage{object}), properties);
}
// The ids are written as plain Int64 values and not as an ObjectReference, so this form is for
// objects in the scene only.
NetSender ServerMessages::ObjectProperties(const std::vector<std::pair<int64_t, PropertyList>>& sceneObjects) const {
  NetSender out(StocMultiObjectProp);
  out.WriteUInt16(uint16_t(sceneObjects.size()));
  for (auto& [object, properties] : sceneObjects) {
    out.WriteInt64(object);
    WriteProperties(out, names_, properties);
  }
  return out;
}

NetSender ServerMessages::CreateView(int view, int capacity, const PropertyList& properties) const {
  return With(Write(CreateViewMessage{uint16_t(view), uint16_t(capacity), {}}), properties);
}
NetSender ServerMessages::ViewProperty(int view, const PropertyList& properties) const {
  return With(Write(ViewPropertyMessage{uint16_t(view)}), properties);
}
NetSender ServerMessages::ViewAdd(int view, int slot, int configId, const PropertyList& properties) const {
  return With(Write(ViewAddMessage{uint16_t(view), uint16_t(slot), configId}), properties);
}

// The record methods all get their index here, so an undeclared name throws before it could be
// narrowed to 65535.
int ServerMessages::RecordIndex(std::string_view record) const {
  int index = names_.RecordIndex(record);
  if (index < 0) throw WireError("no record is declared as " + std::string(record));
  return index;
}

NetSender ServerMessages::RecordAddRows(
    ObjectReference object, std::string_view record, int row, const std::vector<RecordRow>& rows) const {
  int index = RecordIndex(record);
  NetSender out = Write(RecordAddRowMessage{object, uint16_t(index), uint16_t(row), uint16_t(rows.size())});
  const std::vector<uint8_t>& types = names_.Record(index)->ColumnTypes;
  // A row has no length of its own, so it must supply one value per declared column. With three
  // columns, a row of two values gets Variant::None as its third, and a fourth value would be
  // dropped.
  for (const RecordRow& values : rows)
    for (size_t i = 0; i < types.size(); ++i) WriteData(types[i], i < values.size() ? values[i] : Variant::None, out);
  return out;
}
NetSender ServerMessages::RecordRemoveRow(ObjectReference object, std::string_view record, int row) const {
  return Write(RecordRemoveRowMessage{object, uint16_t(RecordIndex(record)), uint16_t(row)});
}
NetSender ServerMessages::RecordSetValues(
    ObjectReference object, std::string_view record, const std::vector<RecordCell>& cells) const {
  int index = RecordIndex(record);
  NetSender out = Write(RecordSetValueMessage{object, uint16_t(index), uint16_t(cells.size())});
  for (const RecordCell& cell : cells) {
    out.WriteUInt16(cell.row);
    out.WriteInt8(cell.column);
    // The type depends on the column, so a column outside the record makes at() throw
    // std::out_of_range.
    WriteData(names_.Record(index)->ColumnTypes.at(cell.column), cell.value, out);
  }
  return out;
}
NetSender ServerMessages::RecordClear(ObjectReference object, std::string_view record) const {
  return Write(RecordClearMessage{object, uint16_t(RecordIndex(record))});
}

NetSender ServerMessages::Custom(SERVER_CUSTOM_MESSAGE_ENUM number, std::span<const Variant> values) const {
  NetSender out(StocCustom);
  // The number is a tagged value of its own without AnotherFollows, even if values come next,
  // because RuleReader reads it separately from the list.
  WriteTaggedInt(out, int(number));
  WriteTagged(out, values);
  return out;
}
NetSender ServerMessages::Custom(SERVER_CUSTOM_MESSAGE_ENUM number, std::initializer_list<Variant> values) const {
  // The span refers to the temporary array of the list. That array outlives this call, and the
  // values are written before it returns.
  return Custom(number, std::span(values.begin(), values.size()));
}
// Starts like Custom, but the number is followed by a single block from WriteRule in place of
// separate values.
NetSender ServerMessages::Rule(SERVER_CUSTOM_MESSAGE_ENUM number, const RuleMessage& rule) const {
  NetSender out(StocCustom);
  WriteTaggedInt(out, int(number));
  WriteRule(out, rule);
  return out;
}

NetSender ServerMessages::RoleTransfered(std::string loginString, std::string host, int port) const {
  return Write(RoleTransferedMessage{.loginString = std::move(loginString), .host = std::move(host), .port = port});
}

// Decides which messages can be compressed. Packed throws for a kind that is not listed here, and
// Shortest leaves it as it is.
static std::optional<Opcodes> PackedKind(int plain) {
  switch (Opcodes(plain)) {
    case StocAddSceneObject: return StocCpAddObject;
    case StocRecordAddRow: return StocCpRecordAddRow;
    case StocViewAdd: return StocCpViewAdd;
    case StocCustom: return StocCpCustom;
    case StocMultiMove: return StocCpStocMultiMove;
    case StocMultiObjectProp: return StocCpStocMultiProp;
    case StocAddMultiSceneObject: return StocCpAddMultiObject;
    default: return {};
  }
}

NetSender ServerMessages::Packed(const NetSender& message) {
  const std::optional<Opcodes> packed = PackedKind(message.Bytes()[0]);
  if (!packed) throw WireError("message " + std::to_string(message.Bytes()[0]) + " has no compressed kind");
  NetSender out(*packed);
  // The first byte stays outside the compressed data, since the receiver needs it to see that the
  // rest is packed.
  out.WriteBytes(Pack(message.Bytes().subspan(1)));
  return out;
}

// Messages up to 256 bytes are not even tried. A longer one is replaced only if packing saves at
// least a byte: 300 bytes that pack to 300 stay plain.
NetSender ServerMessages::Shortest(const NetSender& message) {
  constexpr size_t WorthPacking = 256;
  if (message.Bytes().size() <= WorthPacking || !PackedKind(message.Bytes()[0])) return message;
  const NetSender packed = Packed(message);
  return packed.Bytes().size() < message.Bytes().size() ? packed : message;
}

bool ServerMessages::CanTravel(const NetSender& message) {
  // The limits apply to the body, so the opcode byte is subtracted. Packed and plain messages have
  // different limits, so the check belongs after Shortest and not before it.
  return message.Bytes().size() - 1 <= (IsPacked(message.Bytes()[0]) ? MaxPackedBody : MaxBody);
}

std::vector<RoleInfo> ReadRoles(NetReceiver& message) {
  message.Skip(32);
  std::vector<RoleInfo> roles;
  // A count of zero or less gives an empty list.
  for (int count = message.ReadInt32(); count > 0; --count) roles.push_back(Read<RoleInfo>(message));
  return roles;
}

std::vector<QXPropertyEntry> ReadPropertyTable(NetReceiver& message) {
  std::vector<QXPropertyEntry> properties;
  // The loop also ends with the data, so a table that is cut short gives fewer entries than it
  // announced.
  for (int count = message.ReadUInt16(); count > 0 && !message.IsEnd(); --count) {
    std::string name = message.ReadStringNoLen();
    properties.push_back({std::move(name), message.ReadByte()});
  }
  return properties;
}

std::vector<QXRecordTableEntry> ReadRecordTable(NetReceiver& message) {
  std::vector<QXRecordTableEntry> records;
  for (int count = message.ReadUInt16(); count > 0 && !message.IsEnd(); --count) {
    QXRecordTableEntry record{message.ReadStringNoLen(), {}};
    const int columns = message.ReadUInt16();
    if (columns > message.BytesLeft()) {
      LogError(Format("record {0} declares {1} columns, but only {2} types follow",
          {record.RecordName, columns, message.BytesLeft()}));
    }
    // The record keeps the announced number of columns even if types are missing; those stay 0.
    // The count comes from 16 bits, so a wrong one asks for 65535 bytes at most.
    record.ColumnTypes.resize(columns);
    for (uint8_t& type : record.ColumnTypes)
      if (!message.IsEnd()) type = message.ReadByte();
    records.push_back(std::move(record));
  }
  return records;
}

// On success, the returned name belongs to the declarations and lasts no longer than they do. On
// failure the result is null, and the value is empty if the type was unknown but unchanged if the
// index was.
const std::string* ReadProperty(NetReceiver& message, const Declarations& names, Variant& value) {
  int index = message.ReadUInt16();
  const QXPropertyEntry* property = names.Property(index);
  if (!property) {
    LogError(Format("Property index:{0} not found", {index}));
  } else if (value = ReadData(property->PropType, message); value.IsEmpty()) {
    LogError(Format("_RefreshProperty prop:{0} type not define:{1}", {property->PropName, property->PropType}));
  } else {
    return &property->PropName;
  }
  // Without a known type, the length of the value is unknown too, and so is the start of the next
  // one. The rest of the message is given up rather than misread.
  message.SkipAll();
  return nullptr;
}

// Values of an unknown type take no bytes and stay empty.
Variant ReadCell(NetReceiver& message, const QXRecordTableEntry& record, int column) {
  // A column outside the record has no type to read by, so this throws, while an unknown type is
  // only logged.
  if (column >= record.ColumnCount())
    throw WireError(Format("record {0} has no column {1}", {record.RecordName, column}));
  Variant value = ReadData(record.ColumnTypes[column], message);
  if (value.IsEmpty())
    LogError(
        Format("record {0} column {1} type not define:{2}", {record.RecordName, column, record.ColumnTypes[column]}));
  return value;
}

std::vector<RecordRow> ReadRows(NetReceiver& message, const QXRecordTableEntry& record, int count) {
  if (record.ColumnTypes.empty()) throw WireError("record " + record.RecordName + " has no columns");
  // Refuses an impossible count before memory is reserved for it: 500 rows with 40 bytes left
  // throw. A single row passes even at the end of the data.
  if (count > std::max(1, message.BytesLeft())) throw WireError("fewer bytes than rows of " + record.RecordName);
  // Every row gets its full width at once, so the loop can assign by column, and cells of unknown
  // type remain as empty values in their place.
  std::vector<RecordRow> rows(size_t(count), RecordRow(record.ColumnTypes.size()));
  for (RecordRow& row : rows)
    for (int column = 0; column < record.ColumnCount(); ++column)
      // Only the first row logs errors, because all rows would have the same ones.
      row[size_t(column)] =
          &row == &rows.front() ? ReadCell(message, record, column) : ReadData(record.ColumnTypes[column], message);
  return rows;
}
