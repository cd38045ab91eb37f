#include "tables/property_texts.h"
#include "tests/entity/world.h"
#include "things/things.h"
#include "things/worn_things.h"

// The stats of equipment, their names, and lists of items, with the game's own tables.
using namespace GameItemUtil;
struct PropertiesTest : EntityTest {};

TEST_F(PropertiesTest, PackedValuesAreAPropertyAndAnAmount) {
  const std::tuple<int64_t, int, int> values[] = {
      {-5, 0, 0}, {99, 0, 99}, {101, 101, 0}, {101250, 101, 250}, {1010005, 101, 5}, {10712345678, 107, 12345678}};
  for (auto [packed, type, amount] : values)
    EXPECT_EQ(std::pair(GetPropertyType(packed), GetPropertyValue(packed)), std::pair(type, amount)) << packed;
  EXPECT_EQ(GetPropertyFullFormat(101250, "{0} +{1}", 1), "Attack +250");
  EXPECT_EQ(GetPropertyFullFormat(1071250, "{0} +{1}", 2), "Crit Rate +12.50%");
  EXPECT_EQ(GetPropertyFullFormat(999250, "{0} +{1}", 2), std::nullopt);
  EXPECT_EQ(GetProStr(101, 2.6f), "2.6");
  EXPECT_EQ(GetPropValueContent(107, 1250, 1) + GetPropValueContent(7, 1250, 1), "12.5%");
}

TEST_F(PropertiesTest, TheLeastAndTheGreatestShareALine) {
  std::vector<Prop_Info> lines;
  for (int64_t packed : {10240, 10360, 10410}) GetNextPropInfo(lines, packed, 4.5f, packed == 10410 ? 2 : 0);
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0].propname + " " + lines[0].propvalue + lines[0].partvalue, "Attack 45~65");
  EXPECT_EQ(lines[1].propname + " " + lines[1].propvalue + lines[1].partvalue, "Defence 15+2");
  GetNextPropInfo(lines, 1073333, 0, 0);
  EXPECT_EQ(lines.back().propvalue, "33.33%");
}

TEST_F(PropertiesTest, PowerIsTheSumOfWhatCounts) {
  // 250 attack, 40 of a range shown as PhyAtk, 12.5 % critical hits, 500 energy. Unknown stats add nothing.
  EXPECT_EQ(GetFightPowerByPropList({101250, 10240, 1071250, 106500, 999100, 0, -3}), 500 + 60 + 375 + 50);
  EXPECT_EQ(GetFightPowerByPropList({PropInfo{101, 2.6f}}), 5);
}

TEST_F(PropertiesTest, ListsOfItemsAreRead) {
  EXPECT_EQ(AnalyseItemString("1001,2;1003,1;1001,3;;1002;x,4"), (Things{{1001, 5}, {1003, 1}, {0, 4}}));
  int id = 7, count = 7;
  EXPECT_FALSE(SerializeItemString("1001,2,3", id, count));
  EXPECT_EQ(id + count, 0);
  EXPECT_TRUE(IsPlayerEquip(20000011));
  EXPECT_FALSE(IsFashion(20000011));
  EXPECT_EQ(GetIDforEquipType("Ring") + GetIDforEquipType("Tail"), 10);
}
