// Tips about equipment: the player's own, any piece by its config ID, and pieces that are described in XML.
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "properties/beasts.h"
#include "tables/equipment.h"
#include "tests/core/tables.h"
#include "ui/items/equip_tips.h"

namespace {
struct EquipTipsTest : testing::Test {
  Tables tables;
  Ref<NetObject> player = New<NetObject>(7);
  Ref<NetView> worn = New<NetView>(VIEW_ID_EQUIP, 12), weapons = New<NetView>(VIEW_ID_WEAPON_BOX, 12);

  EquipTipsTest() {
    tables.Add("equipbox", "EquipType\tPos\nWeapon\t1\nHat\t3\n");
    tables.Add("role_pro_cfg", "ID\tProperty\tIsPercent\n101\tAtk\t0\n107\tCrit\t1\n120\tVigour\t0\n");
    tables.Add("equip_main_cfg",
        "ID\tEquipType\tColor\tProf\tAddProp0\tNeedProp0\tGemGroove\tMaxPartValue\tSuitID\tWeaponType\tRandomID\tRedPro"
        "p\tBlueProp\tCanTrade\tRank\tVIPGemLevel\n"
        "11\tHat\t2\t99\t10150\t12010\t1\t10\t5\t0\t1\t2\t1\t0\t1\n"
        "21\tWeapon\t2\t99\t10150\t0\t1\t10\t0\t1\t0\t0\t0\t0\t1\n"
        "22\tWeapon\t3\t99\t10160\t0\t2\t10\t0\t2\t0\t0\t0\t0\t1\t4\n"
        "23\tWeapon\t3\t99\t10160\t0\t2\t10\t0\t2\t0\t0\t0\t0\t1\n"
        "31\tWing\t3\t99\t10160\t0\t0\t10\t0\t0\t0\t0\t0\t0\t1\n"
        "32\tWing\t3\t99\t10160\t0\t0\t10\t0\t0\t0\t0\t0\t1\t1\n"
        "33\tWing\t3\t99\t10160\t0\t0\t10\t0\t0\t0\t0\t0\t0\t3\n"
        "34\tAnihorn\t3\t99\t10160\t0\t0\t10\t0\t0\t0\t0\t0\t0\t1\n");
    tables.Add("wing_random_prop_cfg", "ID\tProp1And0\tProp1And1\n0\t10120\t10140\n");
    tables.Add("beast_equip_prop_cfg", "ID\tAddProp\n1\t@GodBeastEquipmentLevel*10+1.5\n");
    tables.Add("item_main_cfg", "ID\tColor\tAddProp0\n40\t2\t1018\n");
    tables.Add("equip_suit", "ID\tLevel\tSuitCount\tSuitProp1\tSuitPropCount\n5\t1\t1\t10120\t1\n5\t1\t3\t10190\t1\n");
    tables.Add("random_cfg", "RandomID\tRandomColor\tRandomPorp0\n1\t5\t10128\n1\t5\t107250\n1\t2\t1014\n1\t2\t1015\n");
    tables.Add("reset_equip_main_cfg", "Equip\tWeaponType\tRtype\tRprop\n3\t0\t1\t1\n");
    tables.Add("reset_equip_prop", "PropID\tProp\tValueMin\tValueMax\tIsPercent\n1\t107\t1\t500\t1\n");
    tables.AddTexts("pack",
        "Atk\tAttack\nCrit\tCrit\nVigour\tVigour\nname_11\tHat\nname_21\tSword\nname_40\tRuby\nsuit_"
        "5\tHerons\nPanelTextTools_53\tEpic {0}\nstringui_51\t{0}\n"
        "PanelTextTools_45\t lacks {0}\nPanelTextTools_46\t(+{0})\nPanelTextTools_48\tneeds \nPanelTextTools_107\tup "
        "to {0}\nPanelTextTools_108\tmaybe \nPanelTextTools_233\tsure \nTips_7\tgrade\nTips_8\tpower\nTips_11\tfree\n"
        "Tips_2\tluck\n");
    tables.Add("tricks_main_cfg", "TricksID\tWeaponType\n1001\t1\n1002\t2\n");
    tables.Add("language", "Value\npack\n");
    ConfigManager::CreateInstance();
    NetworkManager::CreateInstance();
    NetObjectManager::CreateInstance();
    Tables::Load();
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(7);
    for (auto& view : {worn, weapons}) NetObjectManager::AddView(view);
  }
  static std::string Plain(const std::string& marked) {
    std::string plain;
    bool isTag = false;
    for (char c : marked) {
      if (c == '<') isTag = true;
      if (!isTag) plain += c;
      if (c == '>') isTag = false;
    }
    return plain;
  }
  static std::string GemsOf(const EquipTexts& texts) {
    std::string all;
    for (auto& gem : texts.gems) all += (all.empty() ? "" : ",") + (gem.isThere ? Plain(gem.name + gem.props) : "-");
    return all;
  }
};

TEST_F(EquipTipsTest, TellOfAllThatHasBeenMadeOfAWornPiece) {
  Ref<NetObject> hat = New<NetObject>(VIEW_ID_EQUIP, 11);
  worn->AddViewObject(3, hat);
  for (auto [name, value] : {std::pair("SuitLevel", 1), {"Jewel0", 40}, {"Grade", -3}, {"FightPower", 1001}})
    hat->SetProperty(name, value);
  hat->AddRecordRow("wash_rec", 0, {0, 0, 0, 0});
  hat->AddRecordRow("wash_rec", 1, {1, 107, 150, 0});
  hat->AddRecordRow("legend_rec", 0, {2, int64_t(1014)});
  hat->AddRecordRow("legend_rec", 1, {5, int64_t(10128)});
  for (int row = 0; row < 3; ++row) player->AddRecordRow("part_level_rec", row, {row + 1, 4});
  player->SetProperty("Vigour", 3);
  player->SetProperty("VigourAdd", 2);
  const EquipTexts texts = DescribeEquip({.piece = hat, .isWorn = true});
  EXPECT_EQ(Plain(texts.name), "Epic Hat");
  EXPECT_EQ(Plain(texts.strength), "+4");
  EXPECT_EQ(Plain(texts.needs[0]), "needs Vigour  10 lacks 5");
  EXPECT_EQ(Plain(texts.grade), "grade\t -1");
  EXPECT_EQ(Plain(texts.power), "power\t 500");
  EXPECT_EQ(Plain(texts.legend), "Attack+28\nAttack+4");
  EXPECT_EQ(GemsOf(texts), "Ruby\tAttack+8,-,-,free");
  EXPECT_EQ(Plain(texts.suit), "Epic Herons  (1/3)\n1\tAttack+20\n3\tAttack+90");
  EXPECT_EQ(texts.washed, (std::vector<std::pair<std::string, std::string>>{{"", ""}, {"Crit", "+1.5%"}}));
}

TEST_F(EquipTipsTest, WeaponsInHandHaveTheGemsOfTheBox) {
  Ref<NetObject> sword = New<NetObject>(VIEW_ID_EQUIP, 21), fan = New<NetObject>(VIEW_ID_WEAPON_BOX, 22);
  worn->AddViewObject(1, sword);
  weapons->AddViewObject(2, fan);
  fan->SetProperty(prop::GemGroove, 2);
  weapons->SetProperty(prop::Jewel1, 40);
  EXPECT_EQ(GemsOf(DescribeEquip({.piece = sword, .isWorn = true})), "free,Ruby\tAttack+8,-,free");
  EXPECT_EQ(GemsOf(DescribeEquip({.piece = sword})), "free,-,-,free") << "another one like it";
  EXPECT_FALSE(DescribeEquip({.piece = New<NetObject>(0, 31)}).hasGems);
}

TEST_F(EquipTipsTest, WingsTellTheirLuckAndBeastsTheirLevel) {
  Ref<NetObject> wing = New<NetObject>(VIEW_ID_EQUIP, 33), horn = New<NetObject>(24, 34);
  wing->AddRecordRow("WingPropRec", 0, {101, 30});
  wing->AddRecordRow("WingPropRec", 1, {120, 5});
  EXPECT_EQ(Plain(DescribeEquip({.piece = wing}).basics), "Attack:30 [20-40]\nVigour:5\n");
  horn->SetProperty(prop::GodBeastEquipmentLevel, 3);
  EXPECT_EQ(Plain(DescribeEquip({.piece = horn}).basics), "Attack:60(+31)");
}

TEST_F(EquipTipsTest, KindsAndDescriptionsTellWhatComesByLuck) {
  Ref<NetObject> hat = New<NetObject>(0, 11);
  EXPECT_EQ(Plain(DescribeEquip({.piece = hat, .mode = Only_ID}).legendTitle), "luck(up to 3)");
  EXPECT_EQ(
      Plain(DescribeEquip({.piece = hat, .mode = Only_ID}).legend), "sure Attack+28\nsure Crit+2.5%\nmaybe Attack+4");
  const std::string xml =
      R"(<Table><Row Grade="40"/><Row ID="1" Rec="legend_rec" Value="2,1014"/><Row ID="1" Rec="legend_rec" Value="0,1014"/></Table>)";
  const EquipTexts described = DescribeEquip({.piece = hat, .mode = Both, .xml = xml});
  EXPECT_EQ(Plain(described.legend), "Attack+4");
  EXPECT_EQ(Plain(described.grade), "grade\t 20");
  EXPECT_EQ(DescribeEquip({.piece = hat, .mode = Both, .xml = "<Table"}).legend, "");
  EXPECT_EQ(DescribeEquip({.piece = New<NetObject>(0, 99)}).name, "");
}

TEST_F(EquipTipsTest, KindsAreFoundByWhatTheyAre) {
  auto table = ConfigManager::Get<EquipMainCfgLoader>();
  EXPECT_EQ(table->GetMaxWeaponByWeaponType(2)->ID, 23);
  EXPECT_EQ(table->GetWingCfgByRankAndProf(1, 99)->ID, 32);
  EXPECT_FALSE(table->GetWingCfgByRankAndProf(2, 99));
  EXPECT_EQ(table->GetEquipCfgListByEquipType("Weapon")->size(), 3u);
  EXPECT_FALSE(table->GetEquipCfgListByEquipType("Boat"));
  EXPECT_EQ(table->GetMaxLengendPropColor(*table->GetValue(11)), 5);
}
}  // namespace
