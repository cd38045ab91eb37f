// The game's icon bar, for players with different unlocked functions.
#include "hud/icons/icon_bar.h"
#include "hud/replies/player_document.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "services/open_functions.h"
#include "tests/sheets/screens.h"
#include "ui/red_points/red_points.h"
#include "ui/widgets/areas.h"

struct IconBarTest : ScreensTest {
  static void SetUpTestSuite() {
    panels = "content/panels";
    ScreensTest::SetUpTestSuite();
  }

  Ref<NetObject> player = New<NetObject>(7);
  Ref<CityFunctionIconUIPanel> bar;
  Vec2 size{1920, 1080};

  // Opens the bar with these functions, each with its ID and state.
  void Show(const std::vector<std::pair<int, int>>& functions) {
    Open(int(size.x), int(size.y));
    ConfigManager::CreateInstance();
    ASSERT_TRUE(Comes(ConfigManager::isDone, [] { Frame(); }));
    ButtonControllerManager::Instance();
    RedPoints::Instance();
    NetworkManager::Connect("127.0.0.1", 1);  // there is no server
    for (int row = 0; auto& [id, status] : functions) player->AddRecordRow("ButtonControlRecord", row++, {id, status});
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(7);
    bar = PanelManager::OpenPanel<CityFunctionIconUIPanel>("CityFunctionIconUIPanel");
    PooledList scene{1001};
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene, scene);
    Frame(3);
  }
  void Fold() {
    bar->DoHideOrShowDownInfoClick();
    for (int i = 0; i < 6; ++i) {
      Scene::Frame(0.1);
      Animators::Step(0.1f);
    }
  }
  // The places and names of the icons in a row, from place 1 on. Also tells how many icons are elsewhere.
  std::string PlacesOf(int row) const {
    const auto table = ConfigManager::Get<TopIconCfgLoader>();
    const std::vector<Ref<FunctionIcon>>& icons = row == 1 ? bar->FirstRowButtons : bar->SecondRowButtons;
    std::string names;
    auto shown = std::ranges::count_if(icons, [](auto& icon) { return icon->node->IsActive(); });
    Vec3 place;
    for (int arrange = 1; table->GetPosition(row, arrange, place); ++arrange)
      for (auto& icon : icons)
        if (icon->node->IsActive() && glm::distance(icon->node->LocalPosition(), place) < 1) {
          names += std::to_string(arrange) + icon->node->name + " ";
          --shown;
        }
    return shown == 0 ? names : names + "and " + std::to_string(shown) + " elsewhere";
  }
  std::string Functions() const {
    std::string names;
    for (auto& child : bar->node->Find("right_icon")->Children())
      if (child->IsActive()) names += child->name + " ";
    return names;
  }
};

TEST_F(IconBarTest, WhatIsOpenStandsInItsRowWithoutGaps) {
  constexpr int open = 0, hidden = 1, locked = 2, flying = 10;
  enum {
    Smithy = 2,
    Mounts = 3,
    Daily = 5,
    Tower = 9,
    Lairs = 28,
    Arena = 12,
    Deeds = 18,
    Make = 19,
    Trials = 20,
    Looks = 21,
    Ranks = 22,
    Auction = 23,
    Finds = 24,
    Scrolls = 25,
    Relics = 26,
    Market = 29,
    Events = 30,
    TopUp = 31
  };
  const std::vector<std::pair<int, int>> all{{Smithy, locked}, {Mounts, locked}, {Daily, locked}, {Tower, locked},
      {Lairs, locked}, {Arena, locked}, {Deeds, locked}, {Make, locked}, {Trials, locked}, {Looks, locked},
      {Ranks, locked}, {Auction, locked}, {Finds, locked}, {Scrolls, locked}, {Relics, locked}, {Market, open},
      {Events, open}, {TopUp, open}};
  struct Case {
    std::map<int, int> states;
    const char *functions, *folded, *first, *second;
  } cases[] = {
      {{}, "RoleBtn SkillBtn Settings ", "1store 2activity ", "1store 2activity ", "3FirstRecharge "},
      {{{Smithy, open}, {Mounts, hidden}, {Ranks, open}}, "RoleBtn SkillBtn StrongBtn Settings ", "1store 2activity ",
          "1store 2activity 3rank ", "3FirstRecharge "},
      {{{Smithy, flying}, {Daily, open}, {Arena, open}, {Auction, open}, {Relics, open}, {Lairs, open}},
          "RoleBtn SkillBtn StrongBtn Settings ", "1store 2activity 3everyDay ",
          "1store 2activity 3everyDay 4SportsHall ", "1Exchanges 3FirstRecharge 4emperorship_open "},
  };
  for (auto& [states, functions, folded, first, second] : cases) {
    auto functionsOfPlayer = all;
    for (auto& [id, status] : functionsOfPlayer)
      if (states.contains(id)) status = states.at(id);
    player = New<NetObject>(7);
    Show(functionsOfPlayer);
    EXPECT_EQ(PlacesOf(1), folded);
    EXPECT_EQ(PlacesOf(2) + Functions(), "");
    Fold();
    EXPECT_EQ(PlacesOf(1) + PlacesOf(2), std::string(first) + second);
    EXPECT_EQ(Functions(), functions);
    Fold();
    EXPECT_EQ(PlacesOf(1) + PlacesOf(2) + Functions(), folded);
    bar->SwitchHideTopButton(true, true);
    EXPECT_EQ(PlacesOf(1), first);
    EXPECT_EQ(PlacesOf(2), second);
  }
}

TEST_F(IconBarTest, ItFoldsByItselfButNotWhileAGuidePointsAtIt) {
  Show({});
  InputManager::CreateInstance();
  bar->DoHideOrShowDownInfoClick();
  auto passes = [](double seconds) {
    for (; seconds > 0; seconds -= 0.5) Scene::Frame(0.5);
  };
  passes(9);
  EXPECT_TRUE(bar->IsDownInfoVisible());
  passes(1.5);
  EXPECT_FALSE(bar->IsDownInfoVisible());
  passes(1);
  bar->ForceFlickForGuide();
  bar->UnForceFlickForGuide();
  EXPECT_TRUE(bar->IsDownInfoVisible()) << "three seconds are for the guide";
  InputManager::Pressed(InputManager::touchScreenName);
  Scene::Frame(0.1);
  InputManager::Released(InputManager::touchScreenName);
  passes(3.5);
  bar->UnForceFlickForGuide();
  EXPECT_FALSE(bar->IsDownInfoVisible());
}

TEST_F(IconBarTest, WhatTheCalendarBringsComesBack) {
  Show({});
  const Ref<Node> content = bar->node->Find("Content/content");
  Fold();
  for (auto& icon : content->Children())
    // No activity is running.
    icon->SetActive(icon->name != "LocalActivityLimiteBtn" && icon->name != "ActivityLimiteBtn");
  const auto shown = [&] {
    return std::ranges::count_if(content->Children(), [](auto& icon) { return icon->IsActive(); });
  };
  const auto before = shown();
  Fold();
  bar->HideTopFunctionIcon();  // as when the player selects a target
  Fold();
  EXPECT_EQ(shown(), before);
}

TEST_F(IconBarTest, FourTimedIconsAreSeenAlsoWhenOneOfThemEnds) {
  Show({});
  const Ref<Node> content = bar->node->Find("Content/content");
  const auto count = [&](bool isClear) {
    return std::ranges::count_if(
        content->Children(), [&](auto& icon) { return icon->IsActive() && IsClear(*icon) == isClear; });
  };
  Fold();
  for (auto& icon : content->Children()) icon->SetActive(true);
  Fold();
  EXPECT_EQ(count(false), 4);
  content->Children().back()->SetActive(false);
  bar->SwitchHideTopButton(bar->IsTopInfoVisible(), true);
  EXPECT_EQ(count(false), 4);
  Fold();
  EXPECT_EQ(count(true), 0) << "the menu shows all of them";
}

// Icons must not overlap on a tablet, a phone or a long phone, even with all activities.
TEST_F(IconBarTest, NoIconLiesOnAnother) {
  std::vector<std::pair<int, int>> all;
  for (int id = 1; id < 60; ++id) all.push_back({id, 0});
  for (Vec2 screen : {Vec2(1024, 768), Vec2(1920, 1080), Vec2(2436, 1125)}) {
    size = screen;
    player = New<NetObject>(7);
    player->SetProperty(prop::IsTransfer, 1);
    Show(all);
    Fold();
    for (auto& icon : bar->node->Find("Content/content")->Children()) icon->SetActive(true);
    for (auto* row : {&bar->FirstRowButtons, &bar->SecondRowButtons})
      for (auto& icon : *row) icon->showType = FunctionIconShowType::AlwaysShow;
    bar->SwitchHideTopButton(true, true);
    Frame(3);
    std::vector<std::pair<std::string, Box2>> shown;
    for (auto& icon : bar->node->GetAllBelow<FunctionIcon>(false)) {
      Box2 area = ScreenArea(*icon->node->GetRect());
      const Rect& window = *bar->node->Find("Content")->GetRect();
      // Outside of the window until the player scrolls.
      if (icon->node->IsBelow(window.node) && area.y < ScreenArea(window).y) continue;
      shown.push_back({icon->node->name, area});
    }
    EXPECT_GT(shown.size(), 35u);
    Take("icons_" + std::to_string(int(screen.x)));
    const float unit = screen.y / 1080, edge = 10 * unit;  // the icons' empty edge below their texts may overlap
    for (auto& [name, a] : shown)
      for (auto& [other, b] : shown)
        EXPECT_FALSE(name < other && a.x + edge < b.Right() && b.x + edge < a.Right() && a.y + edge < b.Top() &&
            b.y + edge < a.Top())
            << name << " and " << other << " at " << screen.x;
  }
}

// The screens of an instance need the room of the upper rows. The functions appear when the player unfolds the bar.
TEST_F(IconBarTest, AnInstanceHasTheUpperRowsForItself) {
  Show({{28, 0}, {29, 0}, {30, 0}});  // unlocks the bosses, the market and the events
  NetObjectManager::Scene()->SetProperty(prop::EventID, 7);
  PooledList scene{1003};
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene, scene);
  EXPECT_EQ(PlacesOf(1) + PlacesOf(2) + Functions(), "");
  Fold();
  EXPECT_TRUE(bar->IsDownInfoVisible() && bar->IsTopInfoVisible());
  EXPECT_EQ(Functions(), "RoleBtn SkillBtn Settings ");
  EXPECT_EQ(PlacesOf(1), "1store 2activity ");
  EXPECT_TRUE(bar->node->Find("BossHome")->IsActive());
  Fold();
  EXPECT_EQ(PlacesOf(1) + PlacesOf(2) + Functions(), "");
  EXPECT_FALSE(bar->node->Find("BossHome")->IsActive());
}

TEST_F(IconBarTest, DotsFollowTheServer) {
  Show({});
  const Ref<Node> dot = bar->node->Find("hide/rightHideTrans/redPoint");
  EXPECT_FALSE(dot->IsActive());
  player->SetRecordValue("red_point_rec", 0, 0, 11);
  player->SetRecordValue("red_point_rec", 0, 1, 1);
  EXPECT_TRUE(dot->IsActive());
  player->SetRecordValue("red_point_rec", 0, 1, 0);
  EXPECT_FALSE(dot->IsActive());
}

TEST(PlayerDocumentTest, ReadsWhatIsThere) {
  const Ref<PlayerDocument> known = New<PlayerDocument>(
      "<object><EquipInfo><a Level='3' ConfigID='201'><PropInfo Star='2'/></a><b ConfigID=''/><c/></EquipInfo><Other/>"
      "<PlayerInfo><PropInfo Name='Li' Level='30'/><TableInfo><title_rec><r x='101' y='0'/><r x='102' "
      "y='5'/></title_rec></TableInfo></PlayerInfo></object>");
  EXPECT_EQ(known->info.playerInfo.propDic.at("Name"), "Li");
  EXPECT_EQ(known->info.playerInfo.recDic.at("title_rec"),
      (std::vector<std::vector<std::string>>{{"101", "0"}, {"102", "5"}}));
  ASSERT_EQ(known->info.equipInfo.size(), 1u);
  EXPECT_EQ(known->info.equipInfo.at("201").propDic.at("Star"), "2");
  for (const char* broken : {"", "<object>", "<other/>", "<object><PlayerInfo/></object>"})
    EXPECT_TRUE(New<PlayerDocument>(broken)->info.equipInfo.empty());
}
