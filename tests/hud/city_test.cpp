// The old main screen, which is a single panel.
#include "hud/old_main_screen/city_ui_panel.h"
#include "tables/daily_activities.h"
#include "tests/hud/hud.h"

namespace {
constexpr const char* city = "CityUIPanel";

struct CityTest : HudTest {
  CityTest() {
    Set({{"Prof", 0}, {"Level", 50}, {"HP", 500}, {"MaxHP", 1000}, {"MaxHPMul", 0.5}, {"TotalMaxHPAdd", 100}});
    OpenPanel(city, UILAYER::LOW);
    Said();
  }
};
}  // namespace

TEST_F(CityTest, GroupsOfFunctionsFoldTogetherAndByThemselves) {
  EXPECT_EQ(TextOf(city, "m_hpValue"), "500/1600");
  auto shown = [] {
    return std::string(IsShown(city, "m_petBtn") ? "right " : "") + (IsShown(city, "m_rank") ? "top" : "");
  };
  EXPECT_EQ(shown(), "");
  Click(city, "m_rightopenbtn");
  EXPECT_EQ(shown(), "right top");
  Run(9.5f);
  EXPECT_EQ(shown(), "right top");
  Run(1);
  EXPECT_EQ(shown(), "") << "nobody has touched it for ten seconds";
  Click(city, "m_rightopenbtn");
  InputManager::Pressed(InputManager::touchScreenName);
  Frame();
  InputManager::Released(InputManager::touchScreenName);
  EXPECT_EQ(shown(), "") << "the player goes on";
}

TEST_F(CityTest, TheNearestBossShowsItsHealth) {
  const Vec3 here = player->Position();
  Ref<BaseEntity> boss = Add(12, 6101, here + Vec3(3, 0, 0),
      {{"HP", 2500}, {"MaxHP", 10000}, {"HPSection", 10}, {"Level", 14}, {"SpringRange", 10.0}});
  Until([&] { return IsShown(city, "bloodParent"); });
  auto bar = [&] {
    return TextOf(city, "count") + " " + NumberText(float(At(city, "frontBlood")->Get<Image>()->fillAmount));
  };
  EXPECT_EQ(bar(), "x3 0.5");
  struct Case {
    int health;
    std::string bar;
  } cases[] = {{2000, "x3 0"}, {1500, "x2 0.5"}, {3400, "x4 0.4"}, {10000, "x10 1"}};
  for (auto& [health, seen] : cases) {
    boss->netObject->SetProperty(prop::HP, int64_t(health));
    EXPECT_EQ(bar(), seen) << health;
  }
  boss->netObject->SetProperty("SpringRange", 1.0);
  Frame();
  EXPECT_FALSE(IsShown(city, "bloodParent")) << "too far away";
  boss->netObject->SetProperty("SpringRange", 10.0);
  Frame();
  EXPECT_TRUE(IsShown(city, "bloodParent"));
  boss->netObject->SetProperty(prop::HP, int64_t(0));
  EXPECT_FALSE(IsShown(city, "bloodParent"));
}

TEST_F(CityTest, ANoticeLeadsToWhatRunsAndIsClosedOnce) {
  auto& row = const_cast<ActiveTimeCfg&>(*ConfigManager::Get<ActiveTimeCfgLoader>()->GetValue(8001051));
  row.Type = 4;
  object->AddRecordRow("ActiveTime", 0, {8001051, 0, 0, 0, 0, 0});
  EXPECT_TRUE(IsShown(city, "m_bossGo"));
  Click(city, "m_bossBtn");
  EXPECT_EQ(Said(), "ACTIVE_CLOSE_NOTICE 8001051; QUESTION_CLONE_APPLY");
  Click(city, "m_bossBtn");
  EXPECT_EQ(Said(), "");
  row.Type = 1;
}

TEST_F(CityTest, ATapOnANoticeLeadsOnlyToWhatItAnnounces) {
  auto& row = const_cast<ActiveTimeCfg&>(*ConfigManager::Get<ActiveTimeCfgLoader>()->GetValue(8001051));
  row.Type = 4;
  CallPanel(city, "ShowBossTip", {BossInfo::CreateBossInfo(FindRule(20101))});
  Click(city, "m_bossExitBtn");
  object->AddRecordRow("ActiveTime", 0, {8001051, 0, 0, 0, 0, 0});
  Said();
  Click(city, "m_bossBtn");
  EXPECT_EQ(Said(), "ACTIVE_CLOSE_NOTICE 8001051; QUESTION_CLONE_APPLY")
      << "the player has refused the way to the boss";

  object->SetRecordValue("ActiveTime", 0, 1, 0);
  CallPanel(city, "ShowBossTip", {BossInfo::CreateBossInfo(FindRule(20101))});
  Click(city, "m_bossBtn");
  EXPECT_EQ(Said(), "EVENT_ACCEPT 20101");
  row.Type = 1;
}

TEST_F(CityTest, OneBetterPieceIsOfferedForEachPlace) {
  constexpr int blade = 20000011;
  Ref<NetView> worn = AddView(VIEW_ID_EQUIP, 12), bag = AddView(VIEW_ID_EQUIP_BAG, 20);
  Put(worn, 1, blade, {{"Grade", 3}});
  Put(bag, 1, blade, {{"Grade", 3}, {"EquipType", "Weapon"}});
  Put(bag, 2, blade, {{"Grade", 4}, {"EquipType", "Weapon"}});
  ClosePanel(city);
  OpenPanel(city, UILAYER::LOW);
  Said();
  EXPECT_TRUE(IsShown(city, "m_equipReplace"));
  Ref<NetObject> better = Put(bag, 3, blade, {{"Grade", 0}, {"EquipType", "Weapon"}});
  better->SetProperty(prop::Grade, 5);  // the grade arrives a moment later
  Frame();
  Click(city, "m_equipBtn");
  EXPECT_EQ(Said(), "MOVEITEM 6 3 1 1");
  EXPECT_FALSE(IsShown(city, "m_equipReplace"));
}

TEST_F(HudTest, OffersOfStrengthAreAnsweredByTheirRow) {
  constexpr const char* work = "CityTheWorkUiPanel";
  object->AddRecordRow("transmittal_list_rec", 0, {1, int64_t(41), "Mei", 30, 1, 2});
  object->AddRecordRow("transmittal_list_rec", 1, {1, int64_t(42), "Bo", 31, 2, 3});
  OpenPanel(work);
  CallPanel(work, "ShowWork");
  CallPanel(work, "ShowOrHideSelectGo", {true});
  for (int i = 0; i < 3; ++i) {
    Frame();
    Canvases::LayOut();
  }
  Said();
  auto row = [&](int index) {
    return At(work, "ContributionScrollView")
        ->GetBelow<LoopScrollView>()
        ->GetRect(index)
        ->GetAllBelow<TriggerListener>();
  };
  PointerEvent finger;
  ASSERT_EQ(row(1).size(), 2u);
  row(1)[0]->OnPointer(PointerKind::Click, finger);
  row(0)[1]->OnPointer(PointerKind::Click, finger);
  EXPECT_EQ(Said(), "ACCEPT_TRANSMITTAL 3 42; CANCEL_TRANSMITTAL 41");
}

TEST_F(CityTest, TheTrackerListsTasksInTheirOrder) {
  // The quest line, and whether the quest is only prepared. None of these IDs has a row, so that nothing starts
  // automatically.
  struct Task {
    int id, line;
    bool isPrepared;
  } tasks[] = {{901, 2, true}, {902, 1, true}, {903, 3, true}, {904, 3, false}, {905, 2, false}, {906, 1, false},
      {907, 9, false}, {908, 4, false}, {909, 6, false}, {910, 2, true}};
  int row[2] = {0, 0};
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);  // loads the quest book
  for (auto& [id, line, isPrepared] : tasks) {
    if (isPrepared) object->AddRecordRow("TaskPrepared", row[1]++, {id, line, -2});
    else object->AddRecordRow("TaskAccepted", row[0]++, {id, line, 0, 0, 0, 0, 0, 0});
  }
  object->AddRecordRow("TaskRecord", 0, {909, 4, 0, "", "", 0, 1, 0});
  const Ref<CityTracker> tracker = PanelManager::GetPanel(city)->node->Get<CityTracker>();
  EXPECT_EQ(tracker->Tasks(), (std::vector{-2000, 909, 908, 907, 906, 902, 905, 904, 903}));
  object->RemoveRecordRow("TaskPrepared", 3);
  object->RemoveRecordRow("TaskPrepared", 0);
  EXPECT_EQ(tracker->Tasks().front(), 909) << "no side task can be taken";
}

TEST_F(CityTest, TheTeamTabShowsWhereTheMembersAre) {
  scene->SetConfigID(1001);
  auto add = [&](int row, const char* name, int level, int distance) {
    object->AddRecordRow("team_rec", row, {int64_t(row + 1), name, 1, level, distance, 0, 1, 0});
  };
  add(0, "Mei", 30, 1);
  add(1, "Bo", 382, 2);
  add(2, "Li", 20, 3);
  Click(city, "team_initial");
  for (int i = 0; i < 3; ++i) {
    Frame();
    Canvases::LayOut();
  }
  std::string seen;
  for (auto& cell : At(city, "m_teamList")->GetAllBelow<CityPanelTeamCell>(false))
    seen += cell->ui.name->Caption() + " " + cell->ui.level->Caption() + " " + cell->ui.distance->Caption() + "; ";
  EXPECT_EQ(seen, "Mei Lv.30 here; Bo Lv.12 too far away; Li Lv.20 offline; ");
  EXPECT_EQ(TextOf(city, "m_teamExp"), "+20% experience");
  Said();
  Click(city, "m_leaveTeamBtn");
  EXPECT_EQ(Said(), "TEAM_LEAVE");
}
