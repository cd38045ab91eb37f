// Checks before the player wears an item or picks up a drop.
#include "core/texts/language.h"
#include "entity/base/base_entity.h"
#include "hud/drops/drop_item_manager.h"
#include "net/network_manager.h"
#include "tables/equipment.h"
#include "tests/core/tables.h"
#include "tests/net/commands_of.h"
#include "tests/until.h"
#include "things/equip_check.h"

namespace {
// Records the messages that players would read. `answer` accepts the question.
class Reader : public Component {
 public:
  std::string read;
  GameItemUtil::Action answer;

 private:
  OPERATION(Ask);
  OPERATION(Tell);
  OPERATION(ShowSystemMessage);
  void Ask(QuickVarList& args) { Hear("ask", args.GetString(2), args.GetObject<Box<GameItemUtil::Action>>(0)); }
  void Tell(QuickVarList& args) { Hear("tell", args.GetString(1), args.GetObject<Box<GameItemUtil::Action>>(0)); }
  void ShowSystemMessage(const std::string& text) { read += "message:" + text; }
  void Hear(const char* how, const std::string& text, const Ref<Box<GameItemUtil::Action>>& action) {
    read += std::string(how) + ":" + text;
    answer = action ? action->value : GameItemUtil::Action();
  }
};
REGISTER(Reader);
struct Screen : PanelHost {
  Ref<Reader> reader;
  Screen() { PanelHost::Set(this); }
  ~Screen() { PanelHost::Set(nullptr); }
  Ref<Object> Open(std::string_view, UILAYER, Ref<QuickVarList> args) override { return args->Dispose(), reader; }
  void Close(std::string_view) override {}
  Ref<Object> Find(std::string_view) override { return reader; }
};

struct WearingTest : testing::Test {
  Tables tables;
  TestServer peer;
  Screen screen;
  Ref<NetObject> player = New<NetObject>(7);
  Ref<NetView> bag = New<NetView>(VIEW_ID_EQUIP_BAG, 20), worn = New<NetView>(VIEW_ID_EQUIP, 12),
               weapons = New<NetView>(VIEW_ID_WEAPON_BOX, 12);

  WearingTest() {
    tables.Add("equipbox", "EquipType\tPos\nWeapon\t1\nHat\t3\n");
    tables.Add("role_pro_cfg", "ID\tProperty\n120\tVigour\n121\tGrace\n");
    tables.Add("role_transfer_cfg", "ID\tNeedLevel\n2\t80\n");
    tables.Add("equip_main_cfg",
        "ID\tEquipType\tProf\tNeedLevel\tProfRank\tNeedProp0\tNeedProp1\tIsAddTime\tWeaponType\n"
        "11\tHat\t99\t1\t0\t0\t0\t0\t0\n"
        "12\tHat\t2\t9\t0\t0\t0\t0\t0\n"
        "13\tHat\t99\t9\t0\t0\t0\t0\t0\n"
        "14\tHat\t99\t1\t2\t0\t0\t0\t0\n"
        "15\tHat\t99\t1\t0\t12010\t1216\t0\t0\n"
        "16\tHat\t2\t9\t0\t0\t0\t1\t0\n"
        "21\tWeapon\t99\t1\t0\t0\t0\t0\t1\n"
        "22\tWeapon\t99\t1\t0\t0\t0\t0\t2\n");
    std::string texts;
    for (const char* key : {"PanelTextTools_131", "system_91000013", "text_ui_wing_equip", "text_suitchange",
             "PanelTextTools_109", "PanelTextTools_113", "PanelTextTools_116", "PanelTextTools_117"})
      texts += std::string(key) + "\t" + key + ".\n";
    tables.AddTexts("pack", texts + "PanelTextTools_112\t{0} levels\n");
    tables.Add("language", "Value\npack\n");
    ConfigManager::CreateInstance();
    NetworkManager::CreateInstance();
    NetObjectManager::CreateInstance();
    Tables::Load();
    screen.reader = Scene::Add("reader")->Add<Reader>();
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(7);
    for (auto& view : {bag, worn, weapons}) NetObjectManager::AddView(view);
    for (auto [name, value] : {std::pair("Level", 5), {"Prof", 1}, {"Vigour", 3}, {"VigourAdd", 1}})
      player->SetProperty(name, value);
    NetworkManager::Connect("localhost", peer.port);
    EXPECT_TRUE(peer.Accept());
    EXPECT_TRUE(Comes(NetworkManager::Connected, [] { Scene::Frame(0.01); }));
  }
  static Ref<NetObject> Put(const Ref<NetView>& view, int slot, int piece) {
    Ref<NetObject> thing = New<NetObject>(view->ID(), piece);
    auto row = ConfigManager::Get<EquipMainCfgLoader>()->GetValue(piece);
    if (row) {
      thing->SetProperty(prop::EquipType, row->EquipType);
      thing->SetProperty(prop::WeaponType, row->WeaponType);
    }
    view->AddViewObject(slot, thing);
    return thing;
  }
  std::string Said() {  // the requests to the server, such as "MOVEITEM 6 4 1 3"
    std::string said;
    CommandsOf(peer, [&](const std::string& command, const QuickVarList& args) {
      said += command;
      for (int i = 0; i < args.Count(); ++i) said += " " + args.GetValueToString(i);
    });
    return said;
  }
  std::string Wear(const Ref<NetObject>& piece, EquipCheck::From from = EquipCheck::From::Bag) {
    screen.reader->read.clear();
    screen.reader->answer = {};
    EquipCheck::Wear(piece, from);
    return screen.reader->read + Said();
  }
};

TEST_F(WearingTest, AnswersWhatIsInTheWay) {
  struct Case {
    int piece;
    bool canWear;
    std::string answer;
  } cases[] = {{11, true, "MOVEITEM 6 4 1 3"}, {12, false, "message:system_91000013."},  // checked before its level
      {13, false, "message:PanelTextTools_131."}, {14, false, "tell:PanelTextTools_117."},
      // 6 and 6 points, at 5 per level
      {15, false, "tell:PanelTextTools_109.<color=></color><color=></color><color=>3</color> levels"},
      {16, false, "message:text_ui_wing_equip."},  // checked before anything else
      {21, true, "MOVEITEM 6 4 29 1"}};
  for (auto& [id, canWear, answer] : cases) {
    Ref<NetObject> piece = Put(bag, 4, id);
    if (id == 16) piece->SetProperty(prop::EnableTime, int64_t(1));
    EXPECT_EQ(EquipCheck::CanWear(piece), canWear) << id;
    EXPECT_EQ(Wear(piece), answer) << id;
    bag->RemoveViewObject(4);
  }
}

TEST_F(WearingTest, QuestionsMeanThePieceThatTheyWereAskedFor) {
  Ref<NetObject> old = Put(worn, 3, 11), hat = Put(bag, 4, 11);
  for (const char* mark : {"SuitID", "ForgingID", "SuitLevel"}) old->SetProperty(mark, 1);
  EXPECT_EQ(Wear(hat), "tell:text_suitchange.");
  bag->MoveViewObject(4, 9);
  screen.reader->answer();
  EXPECT_EQ(Said(), "MOVEITEM 6 9 1 3");
  bag->RemoveViewObject(9);
  Put(bag, 9, 11);  // another hat in the same slot
  screen.reader->answer();
  EXPECT_EQ(Said(), "");
}

TEST_F(WearingTest, PointsAreSpentFirst) {
  Ref<NetObject> hat = Put(bag, 4, 15);
  player->SetProperty(prop::PropPoint, 12);
  EXPECT_TRUE(EquipCheck::CanWear(hat));
  EXPECT_TRUE(Wear(hat).starts_with("ask:PanelTextTools_113."));
  screen.reader->answer();
  EXPECT_EQ(Said(), "PROP_POINT VigourAdd 6 GraceAdd 6");
  screen.reader->read.clear();
  player->SetProperty(prop::PropPoint, 0);
  EXPECT_EQ(screen.reader->read, "tell:PanelTextTools_116.");
  screen.reader->answer();
  EXPECT_EQ(Said(), "MOVEITEM 6 4 1 3");
}

TEST_F(WearingTest, WeaponsCompeteWithTheirOwnKind) {
  Ref<NetObject> staff = Put(bag, 4, 22), kept = Put(weapons, 2, 22);
  EXPECT_FALSE(EquipCheck::WornRival(staff)) << "nothing is in hand";
  Ref<NetObject> sword = Put(worn, 1, 21);
  EXPECT_EQ(EquipCheck::WornRival(staff), kept);
  EXPECT_EQ(EquipCheck::WornRival(Put(bag, 5, 21)), sword);
  EXPECT_EQ(Wear(staff, EquipCheck::From::Prompt), "MOVEITEM 6 4 29 2");
  EXPECT_EQ(Wear(bag->GetViewObject(5), EquipCheck::From::Prompt), "MOVEITEM 6 5 1 1");
}

TEST_F(WearingTest, DropsBelongToSomebody) {
  player->SetProperty(prop::RGuid, int64_t(70));
  using enum E_DROP_OWNER_MODE;
  auto may = [&](int64_t owner, E_DROP_OWNER_MODE mode) {
    DroppedItem drop;
    drop.owner = owner;
    drop.pickupMode = mode;
    return DropItemManager::CanPickUP(drop);
  };
  EXPECT_TRUE(may(0, KILL) && may(70, KILL) && may(70, DAMAGE) && may(80, EVERYONE));
  EXPECT_FALSE(may(80, KILL) || may(80, DAMAGE));
  player->SetProperty(prop::TeamID, 1);
  player->AddRecordRow("team_rec", 0, {int64_t(80)});
  EXPECT_TRUE(may(80, DAMAGE));
  EXPECT_FALSE(may(80, KILL) || may(90, DAMAGE));
}
}  // namespace
