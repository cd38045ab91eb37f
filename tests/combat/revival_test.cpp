// The choices of a dead player, and the revival.
#include "hud/revival/check_can_relive.h"
#include "tables/scenes.h"
#include "tests/combat/fight.h"
#include "tests/combat/rules.h"
#include "ui/panels/panel_manager.h"

namespace {
struct RevivalTest : FightTest {
  Ref<NetObject> object = player->netObject, scene = NetObjectManager::Scene();
  RevivalTest() {
    PanelManager::CreateInstance();
    scene->SetConfigID(1002);
  }
  static std::string TextOf(const char* panel, const char* path) {
    Ref<Node> node = PanelManager::GetPanel(panel)->GetTargetNode(path);
    return node->IsActive() ? node->Get<Text>()->text.Get() : "-";
  }
  static bool IsShown(const char* panel, const char* path) {
    return PanelManager::GetPanel(panel)->GetTargetNode(path)->IsActive();
  }
  static void Click(const char* panel, const char* path) {
    PointerEvent finger;
    PanelManager::GetPanel(panel)->GetTargetNode(path)->Get<TriggerListener>()->OnPointer(PointerKind::Click, finger);
  }
};
}  // namespace

TEST_F(RevivalTest, ThePlaceAndItsEventSayWhatHeIsAsked) {
  RulesTest::AddRules(
      R"(<rule_event ID="901" RelieveType="1"/><rule_event ID="902"/><rule_event ID="903" RelieveType="1" EventDefine="23"/>)");
  auto& place = const_cast<SceneListCfg&>(*ConfigManager::Get<SceneListCfgLoader>()->GetConfig(1002));
  struct Case {
    int type, count, left, event;
    std::string opens;
  } cases[] = {{1, 0, 0, 0, ""}, {2, 0, 0, 0, "FuhuoPanel 0"}, {3, 0, 5, 0, "FuhuoPanel 0"}, {2, 3, 0, 0, ""},
      {2, 3, 2, 0, "FuhuoPanel 2"}, {2, 0, 0, 901, "FuhuoPanel "}, {2, 0, 0, 902, "ReviveCountdowmPanel "},
      {2, 0, 0, 903, ""}};
  for (auto& [type, count, left, event, opens] : cases) {
    place.ReliveType = type;
    place.ReliveCount = count;
    object->SetProperty(prop::ReliveCount, left);
    scene->SetProperty(prop::EventID, event);
    object->SetProperty(prop::Dead, 0);
    CheckCanRelive();
    EXPECT_TRUE(PanelManager::OpenPanels().empty()) << "he lives";
    object->SetProperty(prop::Dead, 1);
    CheckCanRelive();
    std::string open;
    for (auto& panel : PanelManager::OpenPanels()) open += panel->uiName + " " + panel->Data().GetValueToString(0);
    EXPECT_EQ(open, opens) << type << " " << count << " " << left << " " << event;
    PanelManager::CloseAllPanel();
  }
}

TEST_F(RevivalTest, HeChoosesOrWaits) {
  const char* panel = "FuhuoPanel";
  answers = true;
  object->SetProperty(prop::Dead, 1);
  object->SetProperty(prop::Level, 17);
  object->SetProperty(prop::BindGoldCoin, 20);
  EXPECT_EQ(SaidWithin(1), "SELECT_TARGET 0") << "he lets go of the wolf";
  OpenPanel(panel, UILAYER::NORMAL, {3});
  EXPECT_EQ(TextOf(panel, "countText"), "Revives left: 3");
  EXPECT_EQ(TextOf(panel, "reliveBtn/goldcoinText") + TextOf(panel, "countdownText"), "20-");
  EXPECT_TRUE(IsShown(panel, "ridingBtn") && !IsShown(panel, "strongBtn"));
  EXPECT_EQ(SaidWithin(20), "") << "he may take his time";
  Click(panel, "reliveBtn");
  Click(panel, "reliveCancelBtn");
  EXPECT_EQ(Said(), "RELIVE 0; RELIVE_FREE");
  EXPECT_TRUE(GetPanel(panel)) << "the server has not answered yet";
  object->SetProperty(prop::Dead, 0);
  EXPECT_FALSE(GetPanel(panel));
  Said();

  OpenPanel(panel);
  EXPECT_EQ(TextOf(panel, "countText") + TextOf(panel, "countdownText"), "-You revive automatically in 10 s.");
  EXPECT_FALSE(IsShown(panel, "reliveCancelBtn"));
  EXPECT_EQ(SaidWithin(9), "");
  EXPECT_EQ(SaidWithin(15), "RELIVE_FREE");
}

TEST_F(RevivalTest, HeWakesWhenTheTimeIsOver) {
  const char* panel = "ReviveCountdowmPanel";
  OpenPanel(panel, UILAYER::NORMAL, {12});
  auto digits = [&] {
    std::string shown;
    for (const char* digit : {"num1", "num2"})
      shown += PanelManager::GetPanel(panel)->GetTargetNode(digit)->Get<SImage>()->Name().back();
    return shown;
  };
  Frame();
  EXPECT_EQ(digits(), "11");
  EXPECT_EQ(SaidWithin(11.5f), "");
  EXPECT_EQ(digits(), "00");
  EXPECT_EQ(SaidWithin(3), "RELIVE_FREE");
  EXPECT_FALSE(GetPanel(panel));

  object->SetProperty(prop::Dead, 1);
  OpenPanel(panel, UILAYER::NORMAL, {12});
  object->SetProperty(prop::Dead, 0);
  Frame();
  EXPECT_FALSE(GetPanel(panel)) << "somebody else has revived the player";
}
