// The game's data about scenes: their events, the screens for them, and more.
#include "core/game_event_manager.h"
#include "core/panels.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "play/maps/npc_tasks.h"
#include "play/state/scene_data_manager.h"
#include "tables/scene_kind.h"
#include "tests/core/tables.h"

namespace {
std::string told;  // the panels that were opened, closed and called

struct AnyPanel : Object {
  using Family = AnyPanel;
  std::string name;
  void Note(const char* operation, QuickVarList& args) {
    told += name + "." + operation;
    for (int i = 0; i < args.Count(); ++i)
      told += (i ? "," : " ") + (args.GetVarType(i) == VariantType::OBJECT ? "object" : args.GetValueToString(i));
    told += "; ";
  }
#define NOTED(operation) \
  OPERATION(operation);  \
  void operation(QuickVarList& args) { Note(#operation, args); }
  NOTED(Init)
  NOTED(InitCountDownTime)
  NOTED(SetFinishTime)
  NOTED(SetBtnsActiveOrHide)
  NOTED(ShowIntroduction) NOTED(StartCount) NOTED(MiddleEnter) NOTED(ShowBossTip) NOTED(Tell) OPERATION(GetCloneProp);
  std::string GetCloneProp() { return "99 exp"; }
};
REGISTER(AnyPanel);

struct StateTest : testing::Test, PanelHost {
  Tables tables;
  std::map<std::string, Ref<AnyPanel>, std::less<>> open;
  Declarations declarations;

  StateTest() {
    tables.bytes["rule_list"] = R"({"SceneRuleList": [{"Name": "events", "RuleList": ["events.xml"]}]})";
    std::string events = "<root>";
    for (int kind = 1; kind <= 36; ++kind)
      events += Format("<rule_activity ID=\"{0}\" Script=\"Event\" EventDefine=\"{1}\"/>", {kind * 100 + 3, kind});
    events +=
        R"(<rule_activity ID="700" Script="Event" EventDefine="9" scene="510"><exe_create_npc x="1" y="2" z="3"><object_define_configid config="6101"/></exe_create_npc></rule_activity>)"
        R"(<rule_activity ID="800" Script="Event"><op_timer interval="30000"><exe_create_air_wall/></op_timer></rule_activity></root>)";
    tables.bytes["events"] = events;
    tables.Add("common_eventshow_cfg", "ID\tEventID\nTerritoryWarPanel\t800\n");
    tables.Add("system_cfg",
        "ID\tDomain\tKey\tValue\n1\tForbiddenArea\tSceneID\t501;502\n2\tHuanYeRandom\tRandomEvent\t5,7,9\n");
    tables.Add("task_main_cfg",
        "ID\tAcceptScene\tAcceptNPC\tSubmitScene\tSubmitNPC\n1\t1001\t11\t1001\t12\n2\t1001\t12\t1001\t12\n3\t1001\t12"
        "\t1001\t11\n");
    tables.Load();
    SceneDataManager::CreateInstance();
    Set(this);
    NetObjectManager::SetMainPlayerID(1);
    NetObjectManager::AddSceneObject(New<NetObject>(1, 0));
    ResetLogCounts();
    told.clear();
  }
  ~StateTest() override { Set(nullptr); }

  Ref<Object> Open(std::string_view panel, UILAYER, Ref<QuickVarList> args) override {
    Ref<AnyPanel>& made = open[std::string(panel)] = New<AnyPanel>();
    made->name = panel;
    made->Note("open", *args);
    return made;
  }
  void Close(std::string_view panel) override {
    if (open.erase(std::string(panel))) told += std::string(panel) + ".close; ";
  }
  Ref<Object> Find(std::string_view panel) override {
    auto found = open.find(panel);
    return found == open.end() ? nullptr : Ref<Object>(found->second);
  }

  // Receives a message as if the server had sent it.
  std::string Say(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values) {
    told.clear();
    PooledList args{New<NetReceiver>(ServerMessages(declarations).Custom(message, values).Bytes())};
    GameEventManager::RaiseEvent(GameEventTypes::EngineServerCustom, args);
    Scene::Frame(0.01);
    return std::exchange(told, "");
  }
  std::string EnterEvent(int event, int64_t secondsAgo = 0) {
    Ref<NetObject> scene = NetObjectManager::Scene();
    scene->Set(prop::EventID, event);
    // Begins at a whole second. Some screens count the seconds of the clock, others those that have passed.
    scene->Set(prop::StartTime, (ServerTimeManager::GetServerTime() / 1000 - secondsAgo) * 1000);
    open.clear();
    told.clear();
    for (const char* panel : {"CityTaskUIPanel", "MapNavigationUIPanel"}) {
      open[panel] = New<AnyPanel>();
      open[panel]->name = panel;
    }
    GameEventManager::RaiseEvent(GameEventTypes::MainUIReady);
    return std::exchange(told, "");
  }
  static NetObject& Player() { return *NetObjectManager::MainPlayer(); }
};

TEST_F(StateTest, EachKindOfInstanceHasItsScreens) {
  EXPECT_EQ(EnterEvent(203), "CloneCommonPanel.open; BlusterTemplePanel.open; ");
  EXPECT_EQ(EnterEvent(103), "CloneCommonPanel.open; ");
  EXPECT_EQ(EnterEvent(2803), "CityTaskUIPanel.close; MapNavigationUIPanel.close; WorldChallengePanel.open; ");
  EXPECT_EQ(EnterEvent(2003, 59),
      "CloneCommonPanel.open; MapNavigationUIPanel.close; GuildLeagueFightPanel.open; "
      "LeagueLntroductionPanel.open; LeagueLntroductionPanel.InitCountDownTime 1; ");
  EXPECT_EQ(EnterEvent(2003, 60), "CloneCommonPanel.open; MapNavigationUIPanel.close; GuildLeagueFightPanel.open; ");
  const std::string war =
      "CloneCommonPanel.open; CloneCommonPanel.SetBtnsActiveOrHide 0; CityTaskUIPanel.close; "
      "MapNavigationUIPanel.close; FourCityBattlegroundPanel.open; ";
  EXPECT_EQ(EnterEvent(3103, 10), war + "PlayIntroducePanel.open; PlayIntroducePanel.InitCountDownTime 20; ");
  EXPECT_EQ(EnterEvent(3103, 40), war);
  // Only the first stage that is entered from outside shows which stages of the hero challenge were skipped.
  EXPECT_EQ(EnterEvent(403).substr(0, 55), "CloneCommonPanel.open; CommonMessagePanel.open; CommonM");
  EXPECT_EQ(EnterEvent(403), "CloneCommonPanel.open; ");
  EXPECT_EQ(EnterEvent(0), "");
  EXPECT_EQ(EnterEvent(99), "CloneCommonPanel.open; ");  // an unknown event
}

TEST_F(StateTest, EachKindOfInstanceEndsInItsOwnWay) {
  struct {
    int event, success;
    const char* expected;
  } ends[] = {
      {103, 1, "NTSDWinPanel.open; NTSDWinPanel.Init 103,77,99 exp; "},
      {503, 1, "YiWangFeiXuWinPanel.open; YiWangFeiXuWinPanel.Init 503,77,drop; "},
      {1203, 0, "FightLostPanel.open 12,77,1203; "},
      {2003, 0, "LeaguesettlementPanel.open; LeaguesettlementPanel.Init 0; "},
      {2103, 1, "ArenaSettlementPanel.open; ArenaSettlementPanel.SetFinishTime 77; "},
      {2803, 1, "PersonalSettlementPanel.open 77; "},
      {2203, 1, ""},
  };
  for (auto& [event, success, expected] : ends) {
    EnterEvent(event);
    open["CloneCommonPanel"] = New<AnyPanel>();
    EXPECT_EQ(Say(SERVER_CUSTOMMSG_CLONE_END, {event, success, int64_t(77), "drop"}), expected);
    EXPECT_EQ(Say(SERVER_CUSTOMMSG_CLONE_END, {event + 1, success, int64_t(77), "drop"}), "");
  }
}

TEST_F(StateTest, ScreensOpenWhenTheServerSaysSo) {
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_OPEN_DIALOG, {"SpyPanel", 7}), "SpyPanel.open SpyPanel,7; ");
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_OPEN_DIALOG, {"PlayIntroducePanel"}),
      "PlayIntroducePanel.open; PlayIntroducePanel.ShowIntroduction; ");
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_OPEN_DIALOG, {"DefeatBuyPanel", 0, 0, 0, 0, ""}), "");
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_OPEN_DIALOG, {"DefeatBuyPanel", 0, 0, 0, 0, "12"}), "DefeatBuyPanel.open 12; ");
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_START_MATCH, {1, 700}), "MaknioMatchPanel.open 700; ");
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_START_MATCH, {0, 700}), "MaknioMatchPanel.close; ");
}

TEST_F(StateTest, SomeScenesAreSpecial) {
  Ref<NetObject> scene = NetObjectManager::Scene();
  scene->SetConfigID(809);
  EXPECT_TRUE(IsFBScene(scene));
  scene->SetConfigID(502);
  EXPECT_TRUE(SceneDataManager::XuWuDeal() && SceneDataManager::IsBossHomeScene() && !IsFBScene(scene));
  EXPECT_TRUE(SceneDataManager::ForArea(501) && !SceneDataManager::ForArea(50));
}

TEST_F(StateTest, BossesComeWhenTheServerHasSaidIt) {
  const int64_t now = ServerTimeManager::GetServerTime(), month = 30ll * 24 * 3600 * 1000;
  Say(SERVER_CUSTOMMSG_BOSS_INTERVAL, {9999, now, 700, now + 61'500});
  EXPECT_EQ(SceneDataManager::GetBossNextTime(6101), "00:01:01");
  EXPECT_EQ(SceneDataManager::GetBossNextTime(0), "");
  Say(SERVER_CUSTOMMSG_BOSS_INTERVAL, {700, now + month});
  EXPECT_NE(SceneDataManager::GetBossNextTime(6101), "");
  Say(SERVER_CUSTOMMSG_BOSS_INTERVAL, {700, now + 900});
  EXPECT_EQ(SceneDataManager::GetBossNextTime(6101), "");

  open["CityPromptUIPanel"] = New<AnyPanel>();
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_BOSS_COUNT_DOWN, {700}), "");
  Player().AddRecordRow("boss_notice_rec", 0, {700});
  EXPECT_EQ(Say(SERVER_CUSTOMMSG_BOSS_COUNT_DOWN, {700}), ".ShowBossTip object; ");
}

TEST_F(StateTest, AQuizIsJoinedBeforeOrWhileItRuns) {
  Ref<NetObject> scene = NetObjectManager::Scene();
  scene->Set(prop::QuesStartTime, ServerTimeManager::GetServerTime() - 5100);
  scene->Set(prop::QuestionType, SceneDataManager::QUESTION_TYPE_NORMAL);
  EXPECT_TRUE(SceneDataManager::EnterQuesScene(scene));
  EXPECT_EQ(std::exchange(told, ""), "QuestionPanel.open; QuestionPanel.StartCount 5; ");
  scene->Set(prop::QuestionIndex, 2);
  SceneDataManager::EnterQuesScene(scene);
  EXPECT_EQ(std::exchange(told, ""), "QuestionPanel.open; QuestionPanel.MiddleEnter; ");
}

TEST_F(StateTest, AWeddingLastsHalfAnHourAndIsNotRemindedOfAfterwards) {
  const Wedding& wedding = SceneDataManager::CurrentWedding();
  constexpr double day = 25569;  // the days until 1 January 1970
  const double now = day + double(ServerTimeManager::GetServerTime()) / 86'400'000;
  Player().Set(prop::Name, "Li");
  Say(SERVER_CUSTOMMSG_MARRY_EVENT, {1, now - 60 / 86400.0, "Li", "Mei"});
  EXPECT_NEAR(SceneDataManager::LeftWeddingTime(), 1740, 2);
  EXPECT_TRUE(SceneDataManager::IsNowMyWedding());
  Say(SERVER_CUSTOMMSG_MARRY_EVENT, {2, now - 1900 / 86400.0, "Li", "Mei"});
  EXPECT_EQ(SceneDataManager::LeftWeddingTime(), -1);
  Say(SERVER_CUSTOMMSG_MARRY_EVENT, {5});
  Say(SERVER_CUSTOMMSG_MARRY_EVENT, {2, now, "Li", "Mei"});
  EXPECT_EQ(wedding.person1Name, "");
  Say(SERVER_CUSTOMMSG_MARRY_EVENT, {1, now, "Li", "Mei"});
  EXPECT_EQ(wedding.person1Name, "Li");
  Player().Set(prop::RGuid, 5);
  Player().Set(prop::lover_id, 6);
  for (auto [who, isNew] : {std::pair(5ll, false), {6ll, false}, {7ll, true}}) {
    Say(SERVER_CUSTOMMSG_INVIT_RET, {0, 0, 1, int64_t(who)});
    EXPECT_EQ(wedding.newToInvite, isNew);
  }
}

// ---- marks above NPCs who have a quest for the player

TEST_F(StateTest, TheMostUrgentTaskDecidesTheMarkUntilItChanges) {
  using enum NetObjectRecordChangeTypes;
  NetObjectManager::Scene()->SetConfigID(1001);
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  auto accepted = [](int task, int scene, int npc) { return RecordRow{task, 1, 0, 1001, 0, scene, npc, 0}; };
  player->AddRecordRow("TaskAccepted", 0, accepted(1, 1001, 12));
  player->AddRecordRow("TaskAccepted", 1, accepted(1, 1002, 13));
  NpcTasks tasks;
  tasks.GetTotalRec(player);
  EXPECT_EQ(tasks.Find(12)->status, 0);
  EXPECT_FALSE(tasks.Find(13)) << "he waits elsewhere";
  player->AddRecordRow("TaskPrepared", 0, {2, 1, -2});
  tasks.TaskPrepareRecChange(AddRow, 0, {});
  EXPECT_EQ(tasks.Find(12)->status, 0) << "the one under way stays for now";
  tasks.GetTotalRec(player);
  EXPECT_EQ(tasks.Find(12)->status, -2);
  player->SetRecordValue("TaskAccepted", 0, 7, 1);
  tasks.TaskRecChange(SetValue, 0, 7, 0);
  EXPECT_EQ(tasks.Find(12)->taskID, 1) << "a done one goes before all others";
}
}  // namespace
