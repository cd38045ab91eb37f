#include "behaviour/links/hyperlink_manager.h"

#include "core/managers.h"
#include "core/texts/language.h"
#include "net/wire/server_messages.h"
#include "platform/window/window.h"
#include "play/input/input_manager.h"
#include "tables/event_rules.h"
#include "tables/npcs.h"
#include "tables/scenes.h"
#include "tests/combat/fight.h"
#include "ui/panels/panel_manager.h"

using enum HEventEnum;

// The main player in the village. Tests what the client sends to the server when the player follows links.
struct LinksTest : FightTest {
  Window window{{.width = 1280, .height = 720, .headless = true}};
  Vec3 start = player->Position();

  LinksTest() {
    NetObjectManager::Scene()->SetConfigID(1001);
    player->netObject->SetProperty("RGuid", int64_t(1));
    PanelManager::CreateInstance();
    InputManager::CreateInstance();
    HyperlinkManager::CreateInstance();
    Said();
  }
  // Changes a link of the table.
  static void Link(int id, HEventEnum type, const std::string& args = "", int next = 0) {
    const_cast<HyperlinkEventCfg&>(*ConfigManager::Get<HyperlinkEventCfgLoader>()->GetValue(id)) = {
        .ID = id, .Type = int(type), .Args = args, .NextID = next};
  }
  static std::string PlaceText(Vec3 at) { return Format("{0},{1},{2}", {at.x, at.y, at.z}); }
  void Answer(SERVER_CUSTOM_MESSAGE_ENUM message, std::initializer_list<Variant> values) {
    peer.Send(ServerMessages(NetObjectManager::Instance()->names).Custom(message, values));
    Run(0.3f);
  }
  void GoTo(int scene, int event = 0, int64_t role = 1) {
    GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
    NetObjectManager::SetMainPlayerID(7);
    player = AddPlayer(7, start, {{"RGuid", role}});
    Until([&] { return player->Ready(); });
    NetObjectManager::Scene()->SetConfigID(scene);
    NetObjectManager::Scene()->SetProperty(prop::EventID, event);
    GameEventManager::RaiseEvent(GameEventTypes::MainUIReady);
  }
};

TEST_F(LinksTest, FollowOneAnother) {
  Link(921, PURE_PATHFINDING, PlaceText(start + Vec3(0, 0, 6)), 922);
  Link(922, SLIDER_BAR, "", 923);
  Link(923, SLIDER_BAR, "", 924);
  Link(924, PRO_RESET, "1,Wish,home", 925);
  Link(925, OPEN_PANEL, "NpcDialogPanel");
  HyperlinkManager::BeginHyperlink(921);
  Until([&] { return bool(GetPanel("SliderBarPanel")); });
  EXPECT_GT(glm::distance(player->Position(), start), 5);
  Run(5);
  EXPECT_FALSE(GetPanel("NpcDialogPanel")) << "two bars take six seconds";
  Run(2);
  EXPECT_TRUE(GetPanel("NpcDialogPanel"));
  EXPECT_EQ(player->netObject->GetPropString("Wish"), "home");
}

TEST_F(LinksTest, EndAlsoWhenTheyLeadBack) {
  Link(921, PRO_RESET, "3,Wish,x", 922);
  Link(922, PRO_RESET, "3,Wish,x", 921);
  ResetLogCounts();
  HyperlinkManager::BeginHyperlink(921);
  EXPECT_EQ(CountedLogs().lastError, "link 921 leads back to itself");
  Link(921, TARGET_PATHFINDING, "5002,1");
  HyperlinkManager::BeginHyperlink(921);
  EXPECT_EQ(CountedLogs().errors, 2) << "too few values";
}

TEST_F(LinksTest, DoNotWaitForACutSceneThatNeverComes) {
  Link(921, PLAY_MOVIE, "nowhere", 922);
  Link(922, OPEN_PANEL, "NpcDialogPanel");
  ResetLogCounts();
  HyperlinkManager::BeginHyperlink(921);
  Run(1);
  EXPECT_EQ(CountedLogs().lastError, "link 921: the cut-scene \"nowhere\" has not come");
  PooledList other{"movie08"};
  GameEventManager::RaiseEvent(GameEventTypes::CutsceneEnd, other);
  EXPECT_FALSE(GetPanel("NpcDialogPanel")) << "it is over";
}

TEST_F(LinksTest, ANewOneEndsTheOneBefore) {
  Link(921, PURE_PATHFINDING, PlaceText(start + Vec3(0, 0, 20)), 923);
  Link(922, SLIDER_BAR, "", 923);
  Link(923, OPEN_PANEL, "NpcDialogPanel");
  Link(924, PRO_RESET, "3,Wish,x");
  for (int interrupted : {921, 922}) {
    HyperlinkManager::BeginHyperlink(interrupted);
    Run(1);
    HyperlinkManager::BeginHyperlink(924);
    EXPECT_FALSE(player->IsAutoMoving());
    Run(8);
    EXPECT_FALSE(GetPanel("NpcDialogPanel")) << interrupted;
  }
  HyperlinkManager::BeginHyperlink(921);
  Run(0.5f);
  player->StopMove();  // as if the player used the stick
  Run(1);
  EXPECT_FALSE(GetPanel("NpcDialogPanel"));
  HyperlinkManager::BeginHyperlink(921);  // starts from here
  Until([&] { return bool(GetPanel("NpcDialogPanel")); });
}

TEST_F(LinksTest, WaitInAnInstanceForTheWayHome) {
  Link(921, OPEN_PANEL, "NpcDialogPanel");
  Link(922, CUT_SCENE, "1001", 921);
  Link(923, RULE_EVENT, "77");
  GoTo(2001, 5);
  HyperlinkManager::BeginHyperlink(923);
  HyperlinkManager::BeginHyperlink(922);  // replaces the first link
  EXPECT_EQ(Said(), "CLONE_HYPERLINK 1001");
  EXPECT_FALSE(GetPanel("NpcDialogPanel"));
  GoTo(1001);
  EXPECT_TRUE(GetPanel("NpcDialogPanel"));

  ClosePanel("NpcDialogPanel");
  GoTo(2001, 5);
  HyperlinkManager::BeginHyperlink(921);  // links to panels work in all scenes
  EXPECT_TRUE(GetPanel("NpcDialogPanel"));
  ClosePanel("NpcDialogPanel");
  GoTo(1001);
  EXPECT_FALSE(GetPanel("NpcDialogPanel"));
  EXPECT_EQ(Said(), "");

  const std::string place = "10,1002_3_5_1_6", way = "SWITCH_SCENE 1002 3";
  for (const bool isPaid : {false, true}) {
    GoTo(2001, 5);
    player->netObject->SetProperty(prop::HasPaidEntry, int(isPaid));
    HyperlinkManager::OnClickHref(place);
    EXPECT_EQ(Said(), isPaid ? "" : way);
    GoTo(1001);
    EXPECT_EQ(Said(), isPaid ? way : "");
  }
}

TEST_F(LinksTest, AreOverWhenWhoeverThePlayerIsCarriedToIsThere) {
  Link(921, TRANSMIT, "5002," + PlaceText(start + Vec3(0, 0, 20)), 922);
  Link(922, RULE_EVENT, "77");
  HyperlinkManager::BeginHyperlink(921);
  EXPECT_EQ(Said().substr(0, 13), "TASK_TRANSMIT");
  Answer(SERVER_CUSTOMMSG_TASK_TRANSMIT_RESULT, {1});
  Until([&, npc = Add(11, 5003, start + Vec3(2, 0, 0))] { return npc->Ready(); });
  EXPECT_EQ(Said(), "");
  Until([&, npc = Add(12, 5002, start + Vec3(2, 0, 0))] { return npc->Ready(); });
  EXPECT_EQ(Said(), "EVENT_ACCEPT 77");
}

// The player stays where the flying shoes have led. An earlier walk that was interrupted doesn't go on.
TEST_F(LinksTest, ATransportEndsAnEarlierPath) {
  Link(921, TRANSMIT, "5002," + PlaceText(start + Vec3(0, 0, 20)), 922);
  Link(922, PRO_RESET, "1,Wish,there");
  Until([&, npc = Add(12, 5002, start + Vec3(2, 0, 0))] { return npc->Ready(); });
  HyperlinkManager::AutoHrefevent(1001, 5010, TARGET_PATHFINDING);
  Run(0.5f);
  player->StopMove();
  HyperlinkManager::BeginHyperlink(921);
  Answer(SERVER_CUSTOMMSG_TASK_TRANSMIT_RESULT, {1});
  Until([&] { return player->netObject->GetPropString("Wish") == "there"; });
  EXPECT_FALSE(player->IsAutoMoving());
}

// ---- taps on people

// The server hears of a tap half a second later, also if the player has tapped somebody else by then.
TEST_F(LinksTest, EverybodyWhomThePlayerTapsServes) {
  constexpr int table = 26011, otherTable = 26012;
  Ref<BaseEntity> one = Add(21, table, start + Vec3(2, 0, 0)), other = Add(22, otherTable, start + Vec3(-2, 0, 0));
  Until([&] { return one->Ready() && other->Ready(); });
  for (auto& tapped : {one, one, other}) {
    InputManager::Continue(tapped, player);
    Run(0.1f);
  }
  Said();
  EXPECT_EQ(SaidWithin(1), "SELECT 21; SELECT 22");
}

// ---- automatic paths

TEST_F(LinksTest, PathsGoOnFootOrThroughTheAir) {
  auto& scene = const_cast<SceneListCfg&>(*ConfigManager::Get<SceneListCfgLoader>()->GetConfig(1001));
  constexpr int near = 5003, far = 5010;  // NPCs in the village
  struct Case {
    int task, npc, isFly;
    bool carried;
    std::string said;
  } cases[] = {{0, far, 1, false, ""}, {500, far, 1, false, "REQ_POSITION"}, {500, far, 0, false, ""},
      {500, near, 1, false, ""}, {1051, far, 1, false, ""}, {113, near, 1, false, "REQ_POSITION"},
      {0, far, 1, true, "TASK_TRANSMIT"}};
  for (auto& [task, npc, isFly, carried, said] : cases) {
    player->StopMove();
    player->SetPosition(start);
    HyperlinkManager::ClearData();
    scene.IsFly = isFly;
    // the client asks for one flight in three seconds
    Run(3.1f);
    Said();
    HyperlinkManager::AutoHrefevent(task, 1001, npc, TARGET_PATHFINDING, carried, {});
    EXPECT_EQ(player->IsAutoMoving(), said.empty()) << task << " " << npc;
    Run(1.2f);
    EXPECT_EQ(Split(Said(), ' ')[0], said) << task << " " << npc;
  }
}

// The player may have landed where the target changed. The next flight leads to the new target.
TEST_F(LinksTest, OneFlightInThreeSeconds) {
  constexpr int healer = 5003, far = 5010;
  const_cast<SceneListCfg&>(*ConfigManager::Get<SceneListCfgLoader>()->GetConfig(1001)).IsFly = 1;
  const struct {
    int npc;
    float wait;
    const char* said;
  } taps[] = {{far, 1.2f, "REQ_POSITION"}, {healer, 1.2f, ""}, {healer, 0.3f, ""}, {healer, 1.2f, "REQ_POSITION"}};
  for (const auto& tap : taps) {
    HyperlinkManager::ClearData();
    HyperlinkManager::AutoHrefevent(113, 1001, tap.npc, TARGET_PATHFINDING, false, {});
    Run(tap.wait);
    EXPECT_EQ(Split(Said(), ' ')[0], tap.said);
    if (tap.wait < 1) Run(1);
  }
}

// Another target takes the place of the one before, also when the flight has already begun.
TEST_F(LinksTest, AFlightNeverEndsAtAnEarlierTarget) {
  constexpr int near = 5003, alsoNear = 5002, far = 5010;
  const_cast<SceneListCfg&>(*ConfigManager::Get<SceneListCfgLoader>()->GetConfig(1001)).IsFly = 1;
  int arrivals = 0;
  const Callback<void()> count{player.get(), [&] { ++arrivals; }};
  auto choose = [&](int npc) {
    HyperlinkManager::AutoHrefevent(500, 1001, npc, TARGET_PATHFINDING, false, count);
    Run(0.5f);
  };
  choose(far);
  choose(near);
  Run(1);
  EXPECT_EQ(Said(), "") << "the flight has not begun yet";
  Until([&] { return arrivals == 1; });

  choose(far);
  Run(1);
  EXPECT_EQ(Split(Said(), ' ')[0], "REQ_POSITION");
  choose(alsoNear);
  player->StopMove();
  player->SetPosition(start + Vec3(0, 0, 20));  // the player lands
  CallManager("HyperlinkManager", "OnPathBack");
  EXPECT_EQ(arrivals, 1);
  EXPECT_TRUE(player->IsAutoMoving());
  Until([&] { return arrivals == 2; });
}

// Being carried costs flying shoes. Only the role that has asked for it pays.
TEST_F(LinksTest, APathIsForOneRole) {
  for (const int64_t role : {1, 2}) {
    GoTo(1001);
    HyperlinkManager::AutoHrefevent(1002, 5031, TARGET_PATHFINDING, true);
    EXPECT_EQ(Said(), "SWITCH_SCENE 1002");
    GoTo(1002, 0, role);
    wolf = player;  // the real one has stayed behind
    Run(1);
    EXPECT_EQ(Split(Said(), ' ')[0], role == 1 ? "TASK_TRANSMIT" : "");
  }
}

// The player may go elsewhere before the server answers, or interrupt the journey. Later visits to the target's scene
// use no shoes.
TEST_F(LinksTest, FlyingShoesAreUsedAtMostOnceForATap) {
  const struct {
    std::vector<int> scenes;
    std::string used;
  } ways[] = {{{1002}, "1002 "}, {{1003, 1002}, ""}, {{2001, 1002}, ""}, {{1002, 1001, 1002}, "1002 "}};
  for (const auto& way : ways) {
    GoTo(1001);
    HyperlinkManager::AutoHrefevent(1002, 5031, TARGET_PATHFINDING, true);
    CallManager("HyperlinkManager", "OnPathBack");  // an earlier flight ends before the server answers
    Said();
    std::string used;
    for (const int scene : way.scenes) {
      GoTo(scene, scene == 2001 ? 5 : 0);
      wolf = player;  // the real one has stayed behind
      Run(1);
      if (Said().starts_with("TASK_TRANSMIT")) used += std::to_string(scene) + " ";
    }
    EXPECT_EQ(used, way.used) << way.scenes.size() << " scenes, first " << way.scenes[0];
  }
}

TEST_F(LinksTest, PathsEndOnceWhereTheyShould) {
  int arrivals = 0;
  const Callback<void()> count{player.get(), [&] { ++arrivals; }};
  HyperlinkManager::AutoHrefevent(1001, 5010, TARGET_PATHFINDING, false, count);
  HyperlinkManager::AutoHrefevent(1001, 5004, TARGET_PATHFINDING, false, count);  // the player chooses another target
  Until([&] { return arrivals > 0; });
  CallManager("HyperlinkManager", "OnPathBack");
  EXPECT_EQ(arrivals, 1) << "he is there already";

  Said();
  HyperlinkManager::AutoHrefevent(1001, 5010, TARGET_PATHFINDING, false, count);
  HyperlinkManager::AutoHrefevent(1002, 5031, TARGET_PATHFINDING, false, count);  // an NPC in the meadow
  EXPECT_EQ(Said(), "SWITCH_SCENE 1002");
  Run(30);
  EXPECT_EQ(arrivals, 1) << "the connection is slow, and the first target isn't wanted any more";
  GoTo(1002);
  EXPECT_TRUE(player->IsAutoMoving());
}

TEST_F(LinksTest, WorkAtTheEndOfAPathIsConfirmed) {
  OpenPanel("ModelTopPanel", UILAYER::LOW);
  TaskTalkCfg step{.ID = 500, .SubmitScene = 1001, .PanelName = "NpcDialogPanel"};
  auto begin = [&](HEventEnum type) {
    step.pos = player->Position() + Vec3(3, 0, 0);  // the player is already there
    HyperlinkManager::AutoHrefevent(500, &std::as_const(step), type, false, {});
    Run(1);
  };
  auto without = [](const std::string& said) {
    return ReplaceAll(ReplaceAll(said, "RIDE_MOUNT 0; ", ""), "RIDE_MOUNT 0", "");
  };
  begin(RULE_EVENT);
  Run(3);
  EXPECT_EQ(without(Said()), "PICK_ACTION 0; PICK_ACTION 1; TASK_CONFIRM_COMPLETE 500");
  begin(OPEN_DIA);
  Run(3);
  EXPECT_EQ(without(Said()), "TASK_CONFIRM_COMPLETE 500");

  begin(RULE_EVENT);
  HyperlinkManager::AutoHrefevent(600, 1002, 5031, OPEN_PANEL, false, {});  // the player chooses another quest
  Run(3);
  EXPECT_EQ(without(Said()), "PICK_ACTION 0; SWITCH_SCENE 1002; PICK_ACTION 1; TASK_CONFIRM_COMPLETE 500");

  begin(RULE_EVENT);
  player->MoveTo(player->Position() + Vec3(0, 0, 8));
  Run(4);
  EXPECT_EQ(Said().find("TASK_CONFIRM_COMPLETE"), std::string::npos) << "whoever walks away hasn't done it";
}

TEST_F(LinksTest, WhoeverMountsWhileHeWorksSitsAtOnce) {
  TaskTalkCfg step{.ID = 500, .SubmitScene = 1001};
  step.pos = player->Position() + Vec3(3, 0, 0);
  HyperlinkManager::AutoHrefevent(500, &std::as_const(step), RULE_EVENT, false, {});
  Run(1);
  player->SetMovementMode(MovementMode::Pick);  // the server uses this mode while the player works
  player->netObject->SetProperty(prop::MountFacadeCfgId, 20401001);
  player->netObject->SetProperty(prop::MountFacadeState, 1);
  Until([&] { return player->CurMovementMode() == MovementMode::Mount; });

  player->SetMovementMode(MovementMode::Pick);
  player->netObject->SetProperty(prop::MountFacadeState, 0);
  player->netObject->SetProperty(prop::MountFacadeCfgId, 0);
  Run(0.5f);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Pick) << "whoever dismounts at work goes on working";
}

TEST_F(LinksTest, InTextsAreReadWithCare) {
  NetObjectManager::Scene()->SetProperty(prop::SceneID, 4);
  struct Case {
    const char* link;
    std::string said;
  } cases[] = {{"1,Mo", "OTHER_ROLE_INFO Mo"}, {"4,12", "TEAM_REQUEST 12"},
      {"15,7;80000000000", "ESCORT_LINE 7 80000000000"}, {"10,1002_3_5_1_6", "SWITCH_SCENE 1002 3"},
      {"10,505_505_3_1_6", ""}, {"10,1002_3_1e300_1_6", ""}, {"10,1002_3_5_1", ""}, {"10,1002_3_5_1_6_7", ""},
      {"15,7", ""}, {"1,", ""}, {"1", ""}, {"", ""}, {"77,1", ""}, {"99,5", ""}};
  for (auto& [link, said] : cases) {
    HyperlinkManager::OnClickHref(link);
    EXPECT_EQ(Said(), said) << link;
  }
  HyperlinkManager::OnClickHref(Format("10,1001_4_{0}_1_{1}", {start.x, start.z + 8}));
  EXPECT_EQ(Said(), "");
  EXPECT_TRUE(player->IsAutoMoving());
}

TEST_F(LinksTest, OfTheTablesLeadSomewhere) {
  auto links = ConfigManager::Get<HyperlinkEventCfgLoader>();
  auto people = ConfigManager::Get<NpcCfgLoader>();
  for (auto& [id, row] : links->GetData()) {
    const auto args = Split(row.Args, ',');
    const HEventEnum kind = HEventEnum(row.Type);
    EXPECT_TRUE(row.NextID == 0 || links->GetValue(row.NextID)) << id << " goes on with nothing";
    if (kind == TARGET_PATHFINDING || kind == TRANSMIT) {
      EXPECT_TRUE(people->GetConfig(ParseInt(args[0]))) << id << ": nobody is " << args[0];
    }
    if (kind == CUT_SCENE) {
      EXPECT_TRUE(ConfigManager::Get<SceneListCfgLoader>()->GetConfig(ParseInt(args[0]))) << id;
    }
  }
}
