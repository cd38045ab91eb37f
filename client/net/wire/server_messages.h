#pragma once
#include <utility>

#include "net/wire/declarations.h"
#include "net/wire/fields.h"
#include "net/wire/messages.h"
#include "net/wire/opcodes.h"
#include "net/wire/rule_writer.h"
#include "net/wire/said.h"

// All messages that the server sends. The fixed fields of each message are a struct in this file, which both sides use
// (see fields.h). Functions at the end of this file read the variable part: properties, rows and cells.
//
// The server writes with ServerMessages, which knows the declared names:
//
//   LoginSuccess                                  PropertyTable, RecordTable
//   EnterScene, SceneProperty                     AddSceneObject(s), RemoveSceneObject(s)
//   ObjectProperty, ObjectProperties              CreateView, DeleteView, ViewProperty
//   ViewAdd, ViewRemove, ViewChange               RecordAddRows, RecordRemoveRow, RecordSetValues, RecordClear
//   Custom, Rule                                  ErrorCode, Idle, RoleTransfered, LoginString
//   Packed(message): the same message in its packed form
//
// To send a message, call AppendFramed(message.Bytes(), out).

// A role of an account.
struct RoleInfo {
  int32_t RoleIndex = 0, RoleFlag = 0;
  std::string RoleName, RoleParams;  // "1:35,3:2" means level 35 and role key 2
  int32_t Deleted = 0;
  double DeleteTime = 0;
  int64_t RoleGuid = 0;
  int32_t Faction = 0;  // not sent
  WIRE(RoleIndex, RoleFlag, RoleName, RoleParams, Deleted, DeleteTime, RoleGuid);
};

enum class ObjectIDTypes : int8_t { SceneObject, ViewObject, Scene, View };

// Refers to something with properties and records: an object of the scene, the scene itself, a view, or an item in a
// view's slot.
struct ObjectReference {
  int8_t kind = 0;
  int64_t id = 0;
  WIRE(kind, id);
  static ObjectReference SceneObject(int64_t id) { return {int8_t(ObjectIDTypes::SceneObject), id}; }
  static ObjectReference Scene() { return {int8_t(ObjectIDTypes::Scene), 0}; }
  static ObjectReference View(int view) { return {int8_t(ObjectIDTypes::View), view}; }
  static ObjectReference InView(int view, int slot) {
    return {int8_t(ObjectIDTypes::ViewObject), int64_t(slot) << 32 | view};
  }
};

// ---- messages followed by properties
struct EnterSceneMessage {
  static constexpr Opcodes Id = StocEnterScene;
  int64_t mainPlayer = 0;
  int32_t scene = 0;
  WIRE(mainPlayer, scene);
};
struct AddSceneObjectMessage {
  static constexpr Opcodes Id = StocAddSceneObject;
  int64_t object = 0;  // bit 31 marks objects that the client creates itself
  int32_t configId = 0;
  float x = 0, y = 0, z = 0, orient = 0;
  Unused<32> unused;
  WIRE(object, configId, x, y, z, orient, unused);
};
struct ScenePropertyMessage {
  static constexpr Opcodes Id = StocSceneProperty;
  WIRE();
};
struct ObjectPropertyMessage {
  static constexpr Opcodes Id = StocObjectProperty;
  ObjectReference object;
  WIRE(object);
};
struct CreateViewMessage {
  static constexpr Opcodes Id = StocCreateView;
  uint16_t view = 0, capacity = 0;
  Unused<4> unused;
  WIRE(view, capacity, unused);
};
struct ViewPropertyMessage {
  static constexpr Opcodes Id = StocViewProperty;
  uint16_t view = 0;
  WIRE(view);
};
struct ViewAddMessage {
  static constexpr Opcodes Id = StocViewAdd;
  uint16_t view = 0, slot = 0;  // slots start at 1
  int32_t configId = 0;
  WIRE(view, slot, configId);
};

// ---- messages followed by rows or cells
struct RecordAddRowMessage {
  static constexpr Opcodes Id = StocRecordAddRow;
  ObjectReference object;
  uint16_t record = 0, row = 0, rowCount = 0;
  WIRE(object, record, row, rowCount);
};
struct RecordSetValueMessage {
  static constexpr Opcodes Id = StocRecordSetValue;
  ObjectReference object;
  uint16_t record = 0, cellCount = 0;
  WIRE(object, record, cellCount);
};

// ---- messages without a variable part
struct RemoveSceneObjectMessage {
  static constexpr Opcodes Id = StocRemoveSceneObject;
  int64_t object = 0;
  WIRE(object);
};
struct DeleteViewMessage {
  static constexpr Opcodes Id = StocDeleteView;
  uint16_t view = 0;
  WIRE(view);
};
struct ViewRemoveMessage {
  static constexpr Opcodes Id = StocViewRemove;
  uint16_t view = 0, slot = 0;
  WIRE(view, slot);
};
struct ViewChangeMessage {
  static constexpr Opcodes Id = StocViewChange;
  uint16_t view = 0, from = 0, to = 0;
  WIRE(view, from, to);
};
struct RecordRemoveRowMessage {
  static constexpr Opcodes Id = StocRecordRemoveRow;
  ObjectReference object;
  uint16_t record = 0, row = 0;
  WIRE(object, record, row);
};
struct RecordClearMessage {
  static constexpr Opcodes Id = StocRecordClear;
  ObjectReference object;
  uint16_t record = 0;
  WIRE(object, record);
};
struct ErrorCodeMessage {
  static constexpr Opcodes Id = StocErrorCode;
  int32_t code = 0;
  WIRE(code);
};
struct RoleTransferedMessage {
  static constexpr Opcodes Id = StocRoleTransfered;
  Unused<5> unused;
  std::string loginString;
  Unused<1> unused2;
  std::string host;
  Unused<1> unused3;
  int32_t port = 0;
  WIRE(unused, loginString, unused2, host, unused3, port);
};
struct LoginStringMessage {
  static constexpr Opcodes Id = StocLoginString;
  std::string loginString;
  WIRE(loginString);
};

using PropertyList = std::vector<std::pair<std::string_view, Variant>>;
using RecordRow = std::vector<Variant>;
struct RecordCell {
  uint16_t row = 0;
  uint8_t column = 0;
  Variant value;
};

class ServerMessages {
 public:
  explicit ServerMessages(const Declarations& names) : names_(names) {}

  NetSender LoginSuccess(const std::vector<RoleInfo>& roles) const;
  NetSender PropertyTable() const;
  NetSender RecordTable() const;
  NetSender EnterScene(int64_t mainPlayer, int scene, const PropertyList& properties) const;
  NetSender SceneProperty(const PropertyList& properties) const;

  NetSender AddSceneObject(const AddSceneObjectMessage& object, const PropertyList& properties) const;
  NetSender AddSceneObjects(const std::vector<std::pair<AddSceneObjectMessage, PropertyList>>& objects) const;
  NetSender RemoveSceneObject(int64_t object) const { return Write(RemoveSceneObjectMessage{object}); }
  NetSender RemoveSceneObjects(const std::vector<int64_t>& objects) const;
  NetSender ObjectProperty(ObjectReference object, const PropertyList& properties) const;
  NetSender ObjectProperties(const std::vector<std::pair<int64_t, PropertyList>>& sceneObjects) const;

  NetSender CreateView(int view, int capacity, const PropertyList& properties = {}) const;
  NetSender DeleteView(int view) const { return Write(DeleteViewMessage{uint16_t(view)}); }
  NetSender ViewProperty(int view, const PropertyList& properties) const;
  NetSender ViewAdd(int view, int slot, int configId, const PropertyList& properties) const;
  NetSender ViewRemove(int view, int slot) const { return Write(ViewRemoveMessage{uint16_t(view), uint16_t(slot)}); }
  NetSender ViewChange(int view, int from, int to) const {
    return Write(ViewChangeMessage{uint16_t(view), uint16_t(from), uint16_t(to)});
  }

  // Converts the values to the declared types of the columns. Missing values are 0 or "".
  NetSender RecordAddRows(
      ObjectReference object, std::string_view record, int row, const std::vector<RecordRow>& rows) const;
  NetSender RecordRemoveRow(ObjectReference object, std::string_view record, int row) const;
  NetSender RecordSetValues(
      ObjectReference object, std::string_view record, const std::vector<RecordCell>& cells) const;
  NetSender RecordClear(ObjectReference object, std::string_view record) const;

  template <IsMessage Message>
  NetSender Custom(const Message& message) const {
    return Custom(Message::Number, std::span<const Variant>(ValuesOf(message)));
  }
  NetSender Custom(SERVER_CUSTOM_MESSAGE_ENUM number, std::span<const Variant> values) const;
  NetSender Custom(SERVER_CUSTOM_MESSAGE_ENUM number, std::initializer_list<Variant> values = {}) const;
  NetSender Rule(SERVER_CUSTOM_MESSAGE_ENUM number, const RuleMessage& rule) const;  // for messages 200 to 211

  NetSender ErrorCode(int code) const { return Write(ErrorCodeMessage{code}); }
  NetSender Idle() const { return NetSender(StocIdle); }
  NetSender RoleTransfered(std::string loginString, std::string host, int port) const;
  NetSender LoginString(std::string text) const { return Write(LoginStringMessage{std::move(text)}); }

  static NetSender Packed(const NetSender& message);    // throws a WireError if there is no packed form
  static NetSender Shortest(const NetSender& message);  // packs the message if that makes it shorter
  static bool CanTravel(const NetSender& message);      // false if the message is too long for the client

 private:
  NetSender With(NetSender head, const PropertyList& properties) const;
  int RecordIndex(std::string_view record) const;
  const Declarations& names_;
};

// These functions read the variable part of messages. If a property is undeclared or has an unknown type, the rest of
// the message can't be read. That is logged, and the position moves to the end. In records, such values are empty.
std::vector<RoleInfo> ReadRoles(NetReceiver& message);
std::vector<QXPropertyEntry> ReadPropertyTable(NetReceiver& message);
std::vector<QXRecordTableEntry> ReadRecordTable(NetReceiver& message);
std::vector<RecordRow> ReadRows(NetReceiver& message, const QXRecordTableEntry& record, int count);
// Throws if there is no such column.
Variant ReadCell(NetReceiver& message, const QXRecordTableEntry& record, int column);

// ReadProperties reads the number of properties, then calls set(const std::string& name, Variant value) for each.
const std::string* ReadProperty(NetReceiver& message, const Declarations& names, Variant& value);  // the name
template <class Set>
void ReadProperties(NetReceiver& message, const Declarations& names, Set&& set) {
  Variant value;
  for (int count = message.ReadUInt16(); count > 0 && !message.IsEnd(); --count)
    if (const std::string* name = ReadProperty(message, names, value)) set(*name, std::move(value));
}
