// The typed values of single messages, and their readers and writers.
#include <gtest/gtest.h>

#include "base/log.h"
#include "net/wire/client_messages.h"
#include "net/wire/rule_reader.h"
#include "net/wire/rule_writer.h"
#include "tests/wire/bytes.h"

namespace {
NetReceiver Message(std::string_view body) { return NetReceiver(124, Hex(body)); }

template <class Action>
std::string ErrorOf(Action action) {
  try {
    action();
  } catch (const WireError& error) { return error.what(); }
  return "";
}

std::string Show(QuickVarList& list) {
  std::string text;
  for (int i = 0; i < list.Count(); ++i) {
    static constexpr const char* kinds[] = {"none", "bool ", "int8 ", "int16 ", "int ", "long ", "uint8 ", "uint16 ",
        "uint32 ", "uint64 ", "float ", "double ", "", "object ", ""};
    text += (i ? ", " : "") + (kinds[int(list.GetVarType(i))] + list.GetValueToString(i));
  }
  return text;
}

TEST(NetReceiver, ReadsStrings) {
  struct Case {
    const char* body;
    std::string text;
    int position;
  } counted[] = {
      {"04 00 00 00 61 62 63 00", "abc", 8},
      {"01 00 00 00 00", "", 5},
      {"00 00 00 00", "", 4},
      {"FF FF FF FF", "", 4},
      {"03 00 00 00 C3 A9 00", "é", 7},
      {"03 00 00 00 FF 61 00", "\uFFFDa", 7},
      {"04 00 00 00 E4 BD 41 00", "\uFFFD\uFFFDA", 8},
  };
  for (auto& [body, text, position] : counted) {
    NetReceiver message = Message(body);
    EXPECT_EQ(message.ReadString(), text) << body;
    EXPECT_EQ(message.Position(), position) << body;
  }
  NetReceiver ended = Message("61 62 63 00"), open = Message("61 62 63");
  EXPECT_EQ(ended.ReadStringNoLen(), "abc");
  EXPECT_EQ(ended.Position(), 4);
  EXPECT_EQ(open.ReadStringNoLen(), "");
  EXPECT_EQ(open.Position(), 0);
}

TEST(NetReceiver, StopsAtTheEndOfTheBody) {
  NetReceiver message = Message("01 02 03");
  std::string error = ErrorOf([&] { message.ReadInt32(); });
  EXPECT_TRUE(error.starts_with("ReadInt32 message:124 is read end:0 length:3 buffer:")) << error;
  EXPECT_EQ(message.Position(), 0);
  NetReceiver text = Message("05 00 00 00 61 62 63 00");
  EXPECT_TRUE(ErrorOf([&] { text.ReadString(); }).starts_with("ReadString message:124 is read end:0"));
  NetReceiver huge = Message("FF FF FF 7F 61");
  EXPECT_TRUE(ErrorOf([&] { huge.ReadString(); }).starts_with("ReadString "));
}

TEST(ClientMessages, HaveTheExactBytes) {
  auto command = [](CLIENT_CUSTOM_MESSAGE_ENUM number, std::vector<Variant> args) {
    return ToHex(WriteCommand(number, args).Bytes());
  };
  EXPECT_EQ(command(CLIENT_CUSTOMMSG_USEITEM, {6, 3, 1}),
      "07 04 00 04 07 00 00 00 04 06 00 00 00 04 03 00 00 00 04 01 00 00 00");
  EXPECT_EQ(command(CLIENT_CUSTOMMSG_BREAK_FLOW, {}), "07 01 00 04 0A 00 00 00");
  EXPECT_EQ(command(CLIENT_CUSTOMMSG_CHAT, {1.5f, true, int8_t(-1), uint16_t(65535), int64_t(-2), "ab"}),
      "07 07 00 04 01 00 00 00 07 00 00 00 00 00 00 F8 3F 02 01 02 FF 03 FF FF "
      "05 FE FF FF FF FF FF FF FF 08 03 00 00 00 61 62 00");
  EXPECT_EQ(ToHex(Write(
                CreateRoleRequest{
                    .slot = 1, .name = "Li", .configId = {2, uint8_t(300)}, .headIndex = {2, 5}, .startClone = {2, 1}})
                    .Bytes()),
      "02 01 00 00 00 03 00 00 00 4C 69 00 03 00 02 2C 02 05 02 01");
  EXPECT_EQ(ToHex(Write(ReadyRequest()).Bytes()), "06");

  for (Variant refused : {Variant(New<Box<std::vector<int>>>(std::vector<int>())), Variant(MivoPoint()), Variant()})
    EXPECT_TRUE(ErrorOf([&] {
      command(CLIENT_CUSTOMMSG_CHAT, {refused});
    }).starts_with("cant not suppot for net sender type:"));
}

TEST(ClientMessages, CommandsReadAsTheyWereWritten) {
  std::vector<Variant> args{true, int16_t(-3), 7, int64_t(1) << 40, 1.25, "text"};
  NetReceiver message(WriteCommand(CLIENT_CUSTOMMSG_GUILD, args).Bytes());
  QuickVarList read;
  EXPECT_EQ(ReadCommand(message, read), CLIENT_CUSTOMMSG_GUILD);
  EXPECT_EQ(Show(read), "uint8 1, int16 -3, int 7, long 1099511627776, double 1.25, text");
}

TEST(RuleReader, ReadsTaggedValues) {
  struct Case {
    const char* body;
    const char* values;
  } cases[] = {
      {"08 2E 01 00 00 24 05", "302: int 1, int -1"},
      {"0A 2E 01 04 99 99", "302: int 1"},  // no bit announces more values
      {"04 45 07 02", "1: long 8589934599"},
      {"04 4F FF FF FF FF FF FF FF FF", "1: long -1"},
      {"04 A3 61 62 63 BF 61 62 63 00 80", "1: abc, abc, "},
      {"04 37 64 00 64 80 1A 85 0A 00 14 00 1E 00", "1: x:10 z:-10, x:1 y:3 z:2 o:-0.5"},
      {"04 2B FF FF FF FF 26 FF 29 FF 27 FF FF 2A FF FF 2F 31 00 00 C0 3F",
          "1: long 4294967295, int -1, int 255, int -1, int 65535, double 1, double 1.5"},
      {"04 C0 21 02", "1: bool 1, bool 0"},  // an empty block is skipped
      // A block with only a subject and a number. The high part of the object's ID is missing.
      {"04 C5 44 07 06 09 00 21", "1: long 7, int 9, bool 0, bool 0, bool 0, int 0, bool 1"},
  };
  for (auto& [body, values] : cases) {
    NetReceiver message = Message(body);
    RuleReader reader(message);
    QuickVarList list;
    int number = reader.ReadVarlistInt();
    reader.ReadVarlist(list);
    EXPECT_EQ(std::to_string(number) + ": " + Show(list), values) << body;
  }
}

TEST(RuleReader, RefusesWhatItCannotRead) {
  std::string deep = "04";  // each block has parameters, which begin with the next block
  for (int i = 0; i < 40; ++i) deep += " DF FF FF 44 07 03 20";
  struct Case {
    std::string body, error;
  } cases[] = {
      {"", "read varlist int position end"},
      {"45 07 02", "read varlist int type error"},
      {"0D", "read unkown type: MSG_NUMBER_UINT64"},
      {"04 0D", "read unkown type: MSG_NUMBER_UINT64"},
      {"04 1C", "read unkown type: 28"},
      {"04 41 07", "read object ident type error"},
      {"04 44 07", "read object serial type error"},
      {"04 C5 04 07 06 09 00", "read not object value: 4"},
      {"04 C5 44 07 0B 09 00", "read not int value: MSG_NUMBER_UINT32"},
      {deep, "value lists are nested too deep"},
  };
  for (auto& [body, expected] : cases) {
    EXPECT_EQ(ErrorOf([&] {
      NetReceiver message = Message(body);
      RuleReader reader(message);
      QuickVarList list;
      reader.ReadVarlistInt();
      reader.ReadVarlist(list);
    }),
        expected)
        << body;
  }
}

TEST(RuleWriter, WritesWhatTheReaderReads) {
  MivoPoint point{.x = 1.5f, .z = -2, .o = 0.5f};
  std::string longText(40, 'a');
  std::vector<Variant> values{true, 0, 1, -1, -100, 200, -3000, 60000, 1 << 20, int64_t(-5), int64_t(7) << 32 | 300,
      1.0, 1.5, 0.1, "", "short", longText, point};
  NetSender out(StocCustom);
  WriteTagged(out, values);
  NetReceiver message(out.Bytes());
  QuickVarList list, expected;
  RuleReader(message).ReadVarlist(list);
  for (auto& value : values) expected.Add(value);
  EXPECT_EQ(Show(list), Show(expected));
  EXPECT_TRUE(message.IsEnd());

  RuleMessage rule{.host = 7,
      .rule = 3001,
      .values = {250, point},
      .codes = {{1, {"a"}}, {0x80DC, {}}},
      .codesOfTargets = {12, 13},
      .targets = {
          {.id = 8}, {.id = 9, .reverse = true, .hurt = RuleHurt{.damage = 4000, .isPar = true}, .codes = {{5, {2}}}}}};
  NetSender block(StocCustom);
  WriteRule(block, rule);
  NetReceiver received(block.Bytes());
  QuickVarList spread;
  RuleReader(received).ReadVarlist(spread);
  EXPECT_EQ(Show(spread),
      "long 7, int 3001, bool 1, bool 1, bool 1, int 2, "  // host, rule, flags, two codes of the host
      "int 250, x:1.5 z:-2 o:0.5, none, "
      "bool 1, int 1, a, none, bool 0, int 32988, "
      "int 2, int 12, int 13, "
      "long 8, bool 0, bool 0, bool 0, "
      "long 9, bool 1, bool 1, bool 1, bool 0, bool 1, bool 0, int 4000, int 1, bool 1, int 5, int 2, none");
  EXPECT_TRUE(received.IsEnd());
}

TEST(RuleWriter, ATextWithAZeroInItHarmsNoOtherValue) {
  for (size_t length : {3, 40}) {
    std::string text(length, 'a');
    text.append("\0\x09\x09\x09", 4);
    NetSender out(StocCustom);
    WriteTagged(out, std::vector<Variant>{text, 7});
    NetReceiver message(out.Bytes());
    QuickVarList list, expected;
    RuleReader(message).ReadVarlist(list);
    expected.Add(std::string(length, 'a'));
    expected.Add(7);
    EXPECT_EQ(Show(list), Show(expected));
    EXPECT_TRUE(message.IsEnd());
  }
}
}  // namespace
