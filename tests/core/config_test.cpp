/*
 * Checks the way of a table from tab-separated text through the packer into the rows of a loader.
 * Tables holds the packed files and Tables::Load runs the loaders, which hand over each row to a
 * callback that stores it or adds it to the trace. The tests damage files, repeat keys and leave
 * out columns to fix what is kept and what is logged. The last one takes apart the lists that
 * stand in single cells.
 */
#include "base/text.h"
#include "core/config/document.h"
#include "core/config/language_pack.h"
#include "core/config/parse_util.h"
#include "core/config/system_cfg.h"
#include "tests/core/tables.h"
#include "tests/trace.h"

struct LampCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(float, power, 1.5f);
  FIELD(bool, Lit);
  FIELD(int64_t, Price);
  FIELD(std::vector<ItemInfo>, Parts);
  FIELD(std::vector<int>, Rooms);
  // Only the source of Rooms: after loading, the rows have this text empty and Rooms filled.
  SOURCE_FIELD(std::string, RoomText);
  void Init() {
    // An empty text must not reach the parser, which throws on an empty part, and must not replace
    // the Rooms that a row already has.
    if (!RoomText.empty()) Rooms = ConfigParseUtil::ParseIntArray(RoomText, '+');
  }
};

// The same rows in three formats.
struct LampLoader : ConfigLoaderBase {
  void OnLoad() override {
    ReadBinary<LampCfg>("lamp_packed", {this, &LampLoader::ReadRow});
    ReadPlain<LampCfg>("lamp_plain", {this, &LampLoader::ReadRow});
    ReadConfig<LampCfg>("lamp_xml", {this, &LampLoader::ReadRow});
  }
  void ReadRow(LampCfg& row) {
    // Stands for a callback that fails in the middle of a table.
    if (row.Name == "broken") throw std::runtime_error("broken lamp");
    rows.Set(row.ID, row);
  }
  bool Take(const char* xml) {  // reads rows from an open document
    Ref<Document> document = New<Document>();
    document->xml.load_string(xml);
    return ReadNewActivityRowFromDoc<LampCfg>(document, {this, &LampLoader::ReadRow});
  }
  TableOf<int, LampCfg> rows;
};
REGISTER(LampLoader);

struct ComboLoader : ConfigLoaderBase {
  void OnLoad() override { ReadRecConfig("combo_rec", {this, &ComboLoader::Take}); }
  void Take(const std::string& id, Records& values) {
    trace += id;
    // Reads the first value without a check, so it relies on getting no empty list.
    for (auto& list : values) trace += ":" + std::to_string(list.size()) + list[0].GetString();
  }
};
REGISTER(ComboLoader);

// There is no column for power, so these rows must keep its default of 1.5. The first price
// doesn't fit into 32 bits, and the second row leaves Parts and RoomText empty.
static const char* lamps =
    "ID\tName\tLit\tPrice\tParts\tRoomText\n"
    "# the first lamp\n"
    "{0}\tlantern\ttrue\t5000000000\t7,2;8,1\t1+2+3\n"
    "{1}\t红灯\tfalse\t-1\t\t\n";

TEST(Tables, ReadBackWhatThePackerWrites) {
  Tables tables;
  tables.Add("lamp_packed", Format(lamps, {1, 2}));
  tables.Add("lamp_plain", Format(lamps, {3, 4}));
  tables.Add("lamp_xml", "ID\tName\tpower\tLit\n5\ttorch\t0.25\tTrue\n");
  tables.Add("combo_rec", "ID\tR0\tR1\tR3\n8\ta,b\tc\td\n\tx\n9\t\ty\n");
  EXPECT_FALSE(ConfigManager::Get<LampLoader>()->rows.Find(1));  // empty until all tables are loaded
  const Weak<LampLoader> early = ConfigManager::Get<LampLoader>();
  EXPECT_TRUE(early) << "somebody may still walk through its rows";
  Tables::Load();
  auto& rows = ConfigManager::Get<LampLoader>()->rows;
  for (int id : {1, 3}) {
    Row<LampCfg> row = rows.Find(id);
    ASSERT_TRUE(row) << id;
    EXPECT_EQ(row->Name, "lantern");
    EXPECT_EQ(row->power, 1.5f);
    EXPECT_TRUE(row->Lit);
    EXPECT_EQ(row->Price, 5'000'000'000);
    ASSERT_EQ(row->Parts.size(), 2u);
    EXPECT_EQ(row->Parts[1].configid, 8);
    EXPECT_EQ(row->Rooms, (std::vector<int>{1, 2, 3}));
    EXPECT_EQ(row->RoomText, "");
    EXPECT_EQ(rows.Find(id + 1)->Name, "红灯");
    EXPECT_TRUE(rows.Find(id + 1)->Rooms.empty());
  }
  EXPECT_EQ(rows.Find(5)->power, 0.25f);
  EXPECT_TRUE(rows.Find(5)->Lit);
  EXPECT_TRUE(ConfigManager::Get<LampLoader>()->Take("<Table><Row ID='6'/></Table>") && rows.Find(6));
  EXPECT_FALSE(ConfigManager::Get<LampLoader>()->Take("<Rows/>"));
  // Row 8 gives "a,b" as two values and "c" as one. There is no R2, so R3 is not reached. The row
  // without an ID leaves no trace, and row 9 has no lists because its first one is empty.
  EXPECT_EQ(Trace(), "8:2a:1c9");
  EXPECT_EQ(ConfigManager::progress(), 1);
}

TEST(Tables, KeepTheRowsBeforeAFault) {
  Tables tables;
  tables.Add("lamp_packed", "ID\tName\n1\ta\n2\tbroken\n3\tc\n");
  tables.Add("lamp_plain", "ID\tName\n4\ta\n5\tb\n");
  // Without its last byte the table is cut within row 5, so row 4 is still whole.
  tables.bytes["lamp_plain"].resize(tables.bytes["lamp_plain"].size() - 1);
  tables.bytes["lamp_xml"] = "<Table><Row";
  ResetLogCounts();
  Tables::Load();
  auto& rows = ConfigManager::Get<LampLoader>()->rows;
  EXPECT_TRUE(rows.Find(1));
  EXPECT_FALSE(rows.Find(3));
  EXPECT_TRUE(rows.Find(4));
  EXPECT_FALSE(rows.Find(5));
  EXPECT_GE(CountedLogs().errors, 4);
  // Tables that fail count as finished too, or whoever waits for the progress to reach 1 would
  // wait for ever.
  EXPECT_EQ(ConfigManager::progress(), 1);
}

TEST(Tables, KeepTheRowsOfOneThatBreaksOff) {
  Tables tables;
  tables.Add("lamp_packed", "ID\tName\n1\ta\n2\tb\n");
  tables.bytes["lamp_packed"].replace(0, 1, "\xDC\x03\xE8");  // claims to have a thousand rows
  Tables::Load();
  // The two rows that exist are kept, though 998 of the promised ones are missing.
  EXPECT_TRUE(ConfigManager::Get<LampLoader>()->rows.Find(2));
}

TEST(Tables, LoadWithoutThreadsAsFitIntoAFrame) {
  Tables tables;
  // Has to be set before the manager is created, as that already begins to load. It is set back at
  // the end because later tests share it.
  ConfigManager::UseWorkers(false);
  tables.Add("lamp_packed", "ID\n1\n");
  ConfigManager::CreateInstance();
  EXPECT_GT(ConfigManager::progress(), 0);
  EXPECT_LT(Tables::Load(), int(ClassesOf(typeid(ConfigLoaderBase)).size()) / 2);
  EXPECT_TRUE(ConfigManager::Get<LampLoader>()->rows.Find(1));
  ConfigManager::UseWorkers(true);
}

TEST(Tables, TellMistakesInTheirText) {
  std::string told;
  auto complain = [&](int line, const std::string& sentence) { told += std::to_string(line) + " " + sentence + "\n"; };
  PackTable(*FindTable("lamp_packed"), "ID\tColour\tLit\n1x\tred\ttrue\n2\t\tmaybe\t5\n", complain);
  EXPECT_EQ(told,
      "3 this row has more cells than the table has columns\n"
      "1 lamp_packed has no column \"Colour\"\n"
      "2 ID: \"1x\" is not a whole number\n"
      "3 Lit: \"maybe\" is not true or false\n");
}

TEST(Tables, KeepTheirOrderAndReplaceInPlace) {
  TableOf<std::string, int> table;
  for (int i = 0; i < 1000; ++i) table.Set("key" + std::to_string(i), i);
  Row<int> first = table.Find("key0");
  table.Set("key0", -1);
  // Set overwrites the value where it lies, so a row that was found earlier stays valid and shows
  // the new value, and the order stays the same. Add refuses a key that exists.
  EXPECT_EQ(table.First(), first);
  EXPECT_EQ(*first, -1);
  EXPECT_EQ(*table.Find("key999"), 999);
  EXPECT_FALSE(table.Find("key1000"));
  EXPECT_THROW(table.Add("key5", 0), DuplicateKey);
  EXPECT_EQ(table.Count(), 1000);
}

TEST(Languages, AreMergedAndTheFirstPackWins) {
  Tables tables;
  tables.AddTexts("one", "# greetings\nhello\tHello\\nthere\nbye\tBye\n");
  tables.AddTexts("two", "yes\tYes\nbye\tFarewell\nno\tNo\n");
  // The empty name and the missing pack are passed over, and a name may come with its folder and
  // extension.
  tables.Add("language", "Value\none;;texts/two.txt;missing\n");
  Tables::Load();
  Ref<LanguagePackLoader> texts = ConfigManager::Get<LanguagePackLoader>();
  EXPECT_EQ(texts->GetConfig("hello"), "Hello\nthere");
  EXPECT_EQ(texts->GetConfig("bye"), "Bye");
  EXPECT_EQ(texts->GetConfig("no"), "");  // reading stopped at the repeated key
  // Pack two adds only "yes": its "bye" is a repeated key, which keeps the first text and ends the
  // reading of that pack.
  EXPECT_EQ(texts->GetKeys(), (std::vector<std::string>{"hello", "bye", "yes"}));
}

TEST(SystemConfig, IsAddressedByDomainAndKey) {
  Tables tables;
  // The two loaders treat the repeated mail/max differently. This one keeps the first value and
  // stops there, so row 4 is lost, while GlobalCfg lets the last value win.
  tables.Add(
      "system_cfg", "ID\tDomain\tKey\tValue\n1\tmail\tmax\t50\n2\tshop\tmax\t7\n3\tmail\tmax\t60\n4\tmail\tmin\t1\n");
  tables.Add("GlobalCfg", "ID\tDomain\tKey\tValue\n1\tmail\tmax\t50\n2\tmail\tmax\t60\n");
  Tables::Load();
  EXPECT_EQ(ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("mail", "max"), "50");
  EXPECT_EQ(ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("mail", "min"), "");  // comes after the repeated key
  EXPECT_EQ(ConfigManager::Get<GlobalCfgLoader>()->GetValue("mail", "max"), "60");
  ResetLogCounts();
  EXPECT_EQ(ConfigManager::Get<GlobalCfgLoader>()->GetValue("mail", "min"), "");
  EXPECT_EQ(CountedLogs().errors, 0);
  EXPECT_EQ(ConfigManager::Get<GlobalCfgLoader>()->GetValue("shop", "max"), "");
  // A missing key in a known domain is answered silently with an empty text; an unknown domain is
  // logged as well.
  EXPECT_EQ(CountedLogs().errors, 1);
}

TEST(Columns, SplitIntoItems) {
  std::vector<ItemInfo> items;
  ConfigParseUtil::SplitItemInfo("1_1001_5;2_x_1002_6;7", items);
  ASSERT_EQ(items.size(), 3u);
  // Three parts are job, item and number: 1 * 10000 + 1001 = 11001. With four parts the second is
  // skipped, so the next item gives 1002 * 10 + 6 = 10026.
  EXPECT_EQ(items[0].jobChoose * 10000 + items[0].configid, 11001);
  EXPECT_EQ(items[1].configid * 10 + items[1].number, 10026);
  EXPECT_EQ(items[2].number, 0);
  // Missing coordinates become 0, and parts after the third are not even parsed, so the "x" does
  // no harm. A list of whole numbers is stricter and throws on an empty part.
  EXPECT_EQ(ConfigParseUtil::ParseVec3("2.5", ','), Vec3(2.5, 0, 0));
  EXPECT_EQ(ConfigParseUtil::ParseVec3("1,2,3,x", ','), Vec3(1, 2, 3));
  EXPECT_THROW(ConfigParseUtil::ParseIntArray("1,,2", ','), std::invalid_argument);
}
