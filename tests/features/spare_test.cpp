// What a player can spare: all that sells, feeds or salvages by itself asks for it.
#include "net/net_object_manager.h"
#include "records/skills.h"
#include "tables/equipment.h"
#include "tests/core/tables.h"
#include "things/spare.h"

namespace {
constexpr int moth = 1, crane = 2, letters = 3;                // wings; each is made of the one before
constexpr int reed = 11, heron = 12, ridge = 13, river = 14;  // hats; each is made of two
constexpr int sword = 21, staff = 22, oldStaff = 23, fan = 24;
constexpr int ridgeBelt = 31, stoneBelt = 32;

struct SpareTest : testing::Test {
  Tables tables;
  Ref<NetObject> player = New<NetObject>(7);

  SpareTest() {
    tables.Add("equipbox", "EquipType\tPos\nWeapon\t1\nHat\t3\nBelt\t5\nWing\t11\n");
    tables.Add("equip_main_cfg",
        "ID\tEquipType\tProf\tNeedLevel\tEquipScore\tRank\tWeaponType\tSuitID\n"
        "1\tWing\t99\t3\t40\t1\t0\t0\n"
        "2\tWing\t99\t15\t60\t2\t0\t0\n"
        "3\tWing\t99\t40\t90\t3\t0\t0\n"
        "11\tHat\t99\t3\t10\t1\t0\t0\n"
        "12\tHat\t99\t8\t20\t1\t0\t0\n"
        "13\tHat\t99\t15\t30\t1\t0\t1\n"
        "14\tHat\t99\t25\t40\t1\t0\t3\n"
        "21\tWeapon\t99\t1\t50\t1\t1\t0\n"
        "22\tWeapon\t99\t1\t30\t1\t3\t0\n"
        "23\tWeapon\t99\t1\t25\t1\t3\t0\n"
        "24\tWeapon\t99\t1\t30\t1\t2\t0\n"
        "31\tBelt\t99\t15\t20\t1\t0\t1\n"
        "32\tBelt\t99\t15\t25\t1\t0\t0\n");
    tables.Add("composite_equip_cfg",
        "FunctionID\tList\tType\tGetItem\tNeedLevel\tNeedProf\tRate\tNeedItemList\n"
        "1\t1\t3\t12\t8\t99\t100\t11,2\n"
        "1\t2\t3\t13\t15\t99\t80\t12,2\n"
        "1\t3\t3\t14\t25\t99\t100\t13,2\n");
    tables.Add("wing_compound_cfg",
        "ID\tProf\tGetItem\tBaseRate\tMaxLimitRate\tNeedWing\n"
        "2\t0\t2\t0.5\t1\t1,1\n"
        "3\t0\t3\t0.5\t1\t2,1\n");
    tables.Add("tricks_main_cfg", "TricksID\tWeaponType\n1001\t1\n1003\t3\n1002\t2\n");
    ConfigManager::CreateInstance();
    NetObjectManager::CreateInstance();
    Tables::Load();
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(7);
    player->SetProperty("Faction", 1003);  // he has the sword in his hand all the same
  }
  static Ref<NetObject> Put(const Ref<NetView>& view, int slot, int piece) {
    auto row = FindPiece(piece);
    Ref<NetObject> thing = New<NetObject>(view->ID(), piece);
    thing->SetProperty("EquipType", row->EquipType);
    thing->SetProperty("WeaponType", row->WeaponType);
    thing->SetProperty("Grade", row->EquipScore);
    view->AddViewObject(slot, thing);
    return thing;
  }
};

TEST_F(SpareTest, IsWhatNothingNeeds) {
  using Pieces = std::vector<int>;
  const struct {
    const char* what;
    int level;
    Pieces worn, bag, spare;
  } cases[] = {
      {"no better than his own", 30, {river}, {reed, heron}, {reed, heron}},
      {"better", 30, {heron}, {river}, {}},
      {"three are used up for the next one, since it fails at times", 10, {heron}, {heron, heron, heron, heron},
          {heron}},
      {"the next one is far away", 4, {heron}, {heron}, {heron}},
      {"nobody gathers four of them", 10, {heron}, {reed, reed}, {reed, reed}},
      {"wings are made of wings", 60, {crane}, {moth, crane}, {}},
      {"no wings are better than his", 60, {letters}, {moth, crane}, {moth, crane}},
      {"the best of each kind of weapon, also for a style to come", 30, {sword}, {oldStaff, staff, fan}, {oldStaff}},
      {"the belt that his suit lacks, once", 30, {ridge, stoneBelt}, {ridgeBelt, ridgeBelt}, {ridgeBelt}},
      {"his suit is whole", 30, {ridge, ridgeBelt}, {ridgeBelt}, {ridgeBelt}},
  };
  for (const auto& each : cases) {
    auto bag = New<NetView>(VIEW_ID_EQUIP_BAG, 20), worn = New<NetView>(VIEW_ID_EQUIP, 12);
    for (auto& view : {bag, worn}) NetObjectManager::AddView(view);
    player->SetProperty("Level", each.level);
    for (int piece : each.worn)
      Put(worn, ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(FindPiece(piece)->EquipType)->Pos, piece)
          ->SetProperty("SuitLevel", FindPiece(piece)->SuitID > 0 ? 1 : 0);
    for (size_t i = 0; i < each.bag.size(); ++i) Put(bag, int(i) + 1, each.bag[i]);
    Pieces spare;
    for (auto& thing : SpareThings(VIEW_ID_EQUIP_BAG)) spare.push_back(thing->ConfigID());
    EXPECT_EQ(spare, each.spare) << each.what;
  }
}
}  // namespace
