/*
 * Turns wire messages into readable text and writes it to a log, one line a message. Describe
 * makes a Description for a single message; its Body chooses by opcode what to read, and the Add
 * overloads append each value to out_. Reading moves in_ forward, so the calls within a case must
 * keep the order of the message's fields. Traffic::Write puts the client's name and a direction in
 * front of the text, and does nothing when no log is open.
 */
#include "sandbox/server/traffic.h"

#include <stdexcept>

#include "base/text.h"
#include "net/server_talk.h"
#include "net/wire/client_messages.h"
#include "net/wire/rule_reader.h"
#include "net/wire/server_messages.h"
#include "sandbox/answers/called_command.h"
#include "sandbox/server/session.h"

namespace sandbox {
namespace {

// Serves one message: Text uses up in_ and moves out_ away, so a second call would have nothing to
// read.
class Description {
 public:
  Description(const Declarations& names, std::span<const uint8_t> message) : names_(names), in_(message) {}

  std::string Text() {
    // The name goes in first, so that a message whose body can't be read still has one. An opcode
    // without a name gives text like "message 77". Command and Custom replace this start with
    // their own.
    out_ = NameOf(Opcodes(in_.ID));
    if (out_.empty()) out_ = "message " + std::to_string(in_.ID);
    // What was read before the error stays in the text, followed by " ... " and the reason, so a
    // damaged message still gets its line in the log.
    try {
      Body();
    } catch (const WireError& error) { out_ += std::string(" ... ") + error.what(); }
    return std::move(out_);
  }

 private:
  // ---- values

  void Add(const Variant& value) {
    // Quotes show where a string begins and ends, even if it is empty or contains spaces.
    const bool text = value.type() == VariantType::STRING;
    out_ += text ? " \"" + value.GetString() + "\"" : " " + value.ToString();
  }
  void Add(const std::string& text) { Add(Variant(text)); }
  void Add(const ObjectReference& object) {
    switch (ObjectIDTypes(object.kind)) {
      case ObjectIDTypes::SceneObject: out_ += " object:" + std::to_string(object.id); break;
      case ObjectIDTypes::ViewObject:
        // The id holds two numbers of 32 bits, the lower one written first: 5 * 2^32 + 3 becomes
        // "item:3:5".
        out_ += " item:" + std::to_string(uint32_t(object.id)) + ":" + std::to_string(object.id >> 32);
        break;
      case ObjectIDTypes::Scene: out_ += " scene"; break;
      case ObjectIDTypes::View: out_ += " view:" + std::to_string(object.id); break;
      default: out_ += " unknown";
    }
  }
  // Lets the Add for groups pass over such a field without writing anything; its bytes have been
  // read with the rest of the message.
  template <int Bytes>
  void Add(Unused<Bytes>) {}
  // Takes any struct that lists its fields with WireFields and adds them in that order. A field
  // may be such a struct itself, which comes back here.
  template <class Group>
    requires requires(Group group) { group.WireFields(); }
  void Add(Group group) {
    std::apply([&](auto&... field) { (Add(field), ...); }, group.WireFields());
  }
  template <class Message>
  void Fields() {
    Add(Read<Message>(in_));
  }

  void Properties() {
    // Strings get no quotes here, unlike in Add, because the name and "=" already set them apart.
    ReadProperties(in_, names_,
        [&](const std::string& name, const Variant& value) { out_ += " " + name + "=" + value.ToString(); });
  }
  template <class Step>
  void Each(Step step) {
    // The number of entries comes first, in 16 bits. The test for the end stops a count that is
    // too high: a count of 3 with data for two entries gives two.
    for (int count = in_.ReadUInt16(); count > 0 && !in_.IsEnd(); --count) {
      out_ += ";";
      step();
    }
  }
  const QXRecordTableEntry& Record(int index) {
    const QXRecordTableEntry* record = names_.Record(index);
    // Without the declaration, the types of the columns are unknown and the cells can't be read.
    // Text catches this and keeps what it has so far.
    if (!record) throw WireError("a record that is not declared");
    out_ += " " + record->RecordName;
    return *record;
  }
  void Values(const QuickVarList& list) {
    for (int i = 0; i < list.Count(); ++i) Add(list.GetVariant(i));
  }

  // ---- messages

  void Body() {
    switch (Opcodes(in_.ID)) {
      // Adds just the account. Fields<LoginRequest> would write every field of the request to the
      // log.
      case CtosLogin: return Add(Read<LoginRequest>(in_).account);
      case CtosCreateRole: return Fields<CreateRoleRequest>();
      case CtosDeleteRole: return Fields<DeleteRoleRequest>();
      case CtosChooseRole: return Fields<ChooseRoleRequest>();
      case CtosCustom: return Command();

      case StocLoginSuccess:
        for (const RoleInfo& role : ReadRoles(in_)) {
          out_ += ";";
          Add(role);
        }
        return;
      // A table is described by its number of entries, since its content would make a very long
      // line.
      case StocPropertyTable: return Add(int(ReadPropertyTable(in_).size()));
      case StocRecordTable: return Add(int(ReadRecordTable(in_).size()));
      // The name alone is logged, because the value is a login string.
      case StocLoginString: return;
      case StocErrorCode: return Fields<ErrorCodeMessage>();

      case StocEnterScene: Fields<EnterSceneMessage>(); return Properties();
      case StocAddSceneObject: Fields<AddSceneObjectMessage>(); return Properties();
      case StocAddMultiSceneObject:
        return Each([&] {
          Fields<AddSceneObjectMessage>();
          Properties();
        });
      case StocRemoveSceneObject: return Fields<RemoveSceneObjectMessage>();
      case StocSceneProperty: return Properties();
      case StocObjectProperty: Fields<ObjectPropertyMessage>(); return Properties();

      case StocCreateView: Fields<CreateViewMessage>(); return Properties();
      case StocDeleteView: return Fields<DeleteViewMessage>();
      case StocViewProperty: Fields<ViewPropertyMessage>(); return Properties();
      case StocViewAdd: Fields<ViewAddMessage>(); return Properties();
      case StocViewRemove: return Fields<ViewRemoveMessage>();
      case StocViewChange: return Fields<ViewChangeMessage>();

      case StocRecordAddRow: return Rows();
      case StocRecordSetValue: return Cells();
      case StocRecordRemoveRow: {
        auto removed = Read<RecordRemoveRowMessage>(in_);
        Add(removed.object);
        Record(removed.record);
        return Add(removed.row);
      }
      case StocRecordClear: {
        auto cleared = Read<RecordClearMessage>(in_);
        Add(cleared.object);
        Record(cleared.record);
        return;
      }
      case StocCustom: return Custom();
      // The name or number that Text has set is the whole description.
      default: return;
    }
  }

  void Command() {
    QuickVarList list;
    const CLIENT_CUSTOM_MESSAGE_ENUM command = ReadCommand(in_, list);
    // Replaces the opcode's name, which is the same for all commands. CalledCommand also gets the
    // first value to find the name.
    out_ = std::to_string(int(command)) + " " + CalledCommand(command, list.GetVariant(0).GetInt64());
    Values(list);
  }
  void Custom() {
    RuleReader reader(in_);
    // The number of the message is the first value in the list; the same reader then goes on with
    // the values after it.
    const auto message = SERVER_CUSTOM_MESSAGE_ENUM(reader.ReadVarlistInt());
    out_ = std::to_string(int(message)) + " " + std::string(NameOf(message));
    if (message == GoToCrossServer::Number) return;  // its values contain a login string
    QuickVarList list;
    reader.ReadVarlist(list);
    Values(list);
  }
  void Rows() {
    auto added = Read<RecordAddRowMessage>(in_);
    Add(added.object);
    const QXRecordTableEntry& record = Record(added.record);
    // The message has the number of the first row, and the others follow it: two rows from row 5
    // on are written as "; 5:" and "; 6:".
    int number = added.row;
    for (const RecordRow& row : ReadRows(in_, record, added.rowCount)) {
      out_ += "; " + std::to_string(number++) + ":";
      for (const Variant& value : row) Add(value);
    }
  }
  void Cells() {
    auto changed = Read<RecordSetValueMessage>(in_);
    Add(changed.object);
    const QXRecordTableEntry& record = Record(changed.record);
    for (int i = 0; i < changed.cellCount; ++i) {
      // The row has two bytes and the column one. Both are read in this order, before ReadCell,
      // which needs the column to know the type. Row 2, column 3 with the value 7 gives "; 2/3:
      // 7".
      const int row = in_.ReadUInt16(), column = in_.ReadByte();
      out_ += "; " + std::to_string(row) + "/" + std::to_string(column) + ":";
      Add(ReadCell(in_, record, column));
    }
  }

  const Declarations& names_;
  NetReceiver in_;
  std::string out_;
};
}  // namespace

std::string Describe(const Declarations& names, std::span<const uint8_t> message) {
  return message.empty() ? "nothing" : Description(names, message).Text();
}

Traffic::Traffic(const Declarations& names, const std::string& file) : names_(names) {
  if (file.empty()) return;
  // Mode "w" empties a log that is already there. With an empty name, file_ stays null, which
  // turns all writing off.
  file_ = file == "-" ? stdout : std::fopen(file.c_str(), "w");
  if (!file_) throw std::runtime_error("cannot write " + file);
}
Traffic::~Traffic() {
  // Standard output belongs to the whole process, so it stays open.
  if (file_ && file_ != stdout) std::fclose(file_);
}

void Traffic::Write(const Session& client, const char* direction, std::span<const uint8_t> message) {
  // Tested here as well, so that messages aren't decoded when there is no log.
  if (file_) Write(client, direction, Describe(names_, message));
}
void Traffic::Write(const Session& client, const char* direction, std::string text) {
  if (!file_) return;
  const Ref<Player> player = client.CurrentPlayer();
  // The best name known so far: the role, else the account, else "?" before the client has signed
  // in.
  const std::string who = player ? player->name : client.Account().empty() ? "?" : client.Account();
  // Line breaks and other control characters become spaces, so that text from a client can't begin
  // a line of its own. Without the cast, bytes from 128 up could count as negative, and letters in
  // UTF-8 would be lost.
  for (char& letter : text)
    if (uint8_t(letter) < ' ') letter = ' ';
  std::fprintf(file_, "%s %s %s\n", who.c_str(), direction, text.c_str());
  // Lines reach the file at once, so they are there even if the server crashes right after.
  std::fflush(file_);
}

}  // namespace sandbox
