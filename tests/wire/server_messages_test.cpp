#include "net/wire/server_messages.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "net/wire/quicklz.h"
#include "tests/wire/bytes.h"

namespace {
TEST(Declarations, AreReadAsFarAsTheyGo) {
  // Three properties are announced, but only two follow. "A" is declared twice.
  NetReceiver properties(102, Hex("03 00 41 00 01 41 00 03"));
  Declarations names;
  names.DeclareProperties(ReadPropertyTable(properties));
  ASSERT_EQ(names.Properties().size(), 2u);
  EXPECT_EQ(names.Property(0)->PropType, SC_TYPE_BYTE);
  EXPECT_EQ(names.PropertyIndex("A"), 1);
  EXPECT_EQ(names.Property(2), nullptr);
  EXPECT_EQ(names.PropertyIndex("B"), -1);

  ResetLogCounts();
  NetReceiver records(103, Hex("01 00 72 00 04 00 03 07"));  // four columns, but only two types
  names.DeclareRecords(ReadRecordTable(records));
  ASSERT_NE(names.Record("r"), nullptr);
  EXPECT_EQ(names.Record("r")->ColumnTypes, (Bytes{3, 7, 0, 0}));
  EXPECT_EQ(CountedLogs().errors, 1);

  NetReceiver wide(103, Hex("01 00 72 00 FF FF 03"));
  EXPECT_EQ(ReadRecordTable(wide).at(0).ColumnCount(), 65535);
}

TEST(Declarations, SurviveTheWayToTheClient) {
  Declarations server, client;
  server.DeclareProperties({{"Level", SC_TYPE_WORD}, {"Name", SC_TYPE_STRING}});
  server.DeclareRecords({{"bag_rec", {SC_TYPE_DWORD, SC_TYPE_FLOAT}}, {"empty", {}}});
  NetReceiver properties(ServerMessages(server).PropertyTable().Bytes());
  NetReceiver records(ServerMessages(server).RecordTable().Bytes());
  client.DeclareProperties(ReadPropertyTable(properties));
  client.DeclareRecords(ReadRecordTable(records));
  EXPECT_EQ(client.Property(client.PropertyIndex("Name"))->PropType, SC_TYPE_STRING);
  EXPECT_EQ(client.Record("bag_rec")->ColumnTypes, (Bytes{SC_TYPE_DWORD, SC_TYPE_FLOAT}));
  EXPECT_EQ(client.RecordIndex("empty"), 1);
}

TEST(ReadData, GivesTheDeclaredKind) {
  struct Case {
    int type;
    const char* bytes;
    Variant value;
    int left;
  } cases[] = {
      {SC_TYPE_BYTE, "FF", uint8_t(255), 0},
      {SC_TYPE_WORD, "FF FF", int16_t(-1), 0},
      {SC_TYPE_FLOAT, "00 00 C0 3F", 1.5, 0},
      {SC_TYPE_OBJECT, "01 00 00 00 01 00 00 00", (int64_t(1) << 32) + 1, 0},
      {SC_TYPE_STRING, "00 00 00 00 41", "", 1},
      {SC_TYPE_WIDESTR, "41", Variant(), 1},
      {99, "41", Variant(), 1},
  };
  for (auto& [type, bytes, value, left] : cases) {
    NetReceiver message(109, Hex(bytes));
    Variant read = ReadData(type, message);
    EXPECT_EQ(read.type(), value.type()) << type;
    EXPECT_EQ(read.ToString(), value.ToString()) << type;
    EXPECT_EQ(message.BytesLeft(), left) << type;
  }
}

TEST(ServerMessages, HaveTheExactLayout) {
  Declarations names;
  names.DeclareProperties({{"Level", SC_TYPE_WORD}, {"Name", SC_TYPE_STRING}});
  names.DeclareRecords({{"bag_rec", {SC_TYPE_BYTE, SC_TYPE_WORD}}});
  ServerMessages write(names);
  auto item = ObjectReference::InView(6, 3);
  struct Case {
    NetSender message;
    const char* bytes;
  } cases[] = {
      {write.EnterScene(7, 2, {{"Level", 5}}), "68 07 00 00 00 00 00 00 00 02 00 00 00 01 00 00 00 05 00"},
      {write.ObjectProperty(item, {{"Name", "a"}}), "6D 01 06 00 00 00 03 00 00 00 01 00 01 00 02 00 00 00 61 00"},
      {write.CreateView(6, 40), "6E 06 00 28 00 00 00 00 00 00 00"},
      {write.ViewAdd(6, 3, 1001, {}), "71 06 00 03 00 E9 03 00 00 00 00"},
      {write.RecordAddRows(ObjectReference::Scene(), "bag_rec", 1, {{1, 2}, {3}}),
          "74 02 00 00 00 00 00 00 00 00 00 00 01 00 02 00 01 02 00 03 00 00"},
      {write.RecordSetValues(ObjectReference::View(6), "bag_rec", {{4, 1, 9}}),
          "76 03 06 00 00 00 00 00 00 00 00 00 01 00 04 00 01 09 00"},
      {write.RoleTransfered("s", "h", 80), "91 00 00 00 00 00 02 00 00 00 73 00 00 02 00 00 00 68 00 00 50 00 00 00"},
      {write.Custom(SERVER_CUSTOMMSG_SEND_SERVER_TIME, {1, -1}), "7C 07 2E 01 24 05"},
  };
  for (auto& [message, bytes] : cases) EXPECT_EQ(ToHex(message.Bytes()), bytes);

  Bytes opened;
  NetSender packed = ServerMessages::Packed(cases[3].message);
  EXPECT_EQ(packed.Bytes()[0], int(StocCpViewAdd));
  ASSERT_TRUE(Unpack(packed.Bytes().subspan(1), MaxBody, opened));
  EXPECT_EQ(ToHex(opened), std::string(cases[3].bytes).substr(3));
}

TEST(ServerMessages, RolesComeBackAsTheyWere) {
  Declarations names;
  NetReceiver message(
      ServerMessages(names).LoginSuccess({{0, 1, "Li", "1:35,3:2", 0, 0.5, 77}, {.RoleName = "Wu"}}).Bytes());
  std::vector<RoleInfo> roles = ReadRoles(message);
  ASSERT_EQ(roles.size(), 2u);
  EXPECT_EQ(roles[0].RoleParams, "1:35,3:2");
  EXPECT_EQ(roles[0].RoleGuid, 77);
  EXPECT_EQ(roles[1].RoleName, "Wu");
  EXPECT_TRUE(message.IsEnd());
}
}  // namespace
