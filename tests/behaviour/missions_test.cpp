/*
 * Feeds rows and properties to the scene's and the player's network objects and checks what
 * MissionEventManager makes of them. The fixture registers a callback that writes each change into
 * `heard`, which Heard() returns and empties. Requests to the server are read through SaidWithin()
 * of the fight fixture. The manager must exist before the rows arrive, since the tests expect it
 * to report them as they come.
 */
#include "behaviour/missions/mission_event_manager.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/describe.h"
#include "platform/window/window.h"
#include "tests/combat/fight.h"
#include "tests/combat/rules.h"
#include "ui/panels/panel_manager.h"

// Events of Heron Meadow, as the server's records describe them. 502102 is shared, and counts twelve wolves. 502104 is
// the player's own, and begins at the strawwarden.
struct MissionsTest : FightTest {
  static constexpr int Wolves = 502102, Farm = 502104, Warden = 6102;
  Ref<NetObject> scene = NetObjectManager::Scene(), me = player->netObject;
  Ref<MissionEventManager> missions;
  std::string heard;

  MissionsTest() {
    MissionEventManager::CreateInstance();
    missions = MissionEventManager::Instance();
    // The sign is picked by the numeric value of the change: 0 gives "+", 1 "-", 2 "x" and 3 "=".
    // A change of value 3 for the wolves is thus written as "=502102 ". Reordering the enum would
    // alter these texts.
    MissionEventManager::RegisterMissionChanged(
        {missions.get(), [this](MissionEventChangedType change, int rule, Ref<MissionEvent>) {
      heard += Format("{0}{1} ", {std::string(1, "+-x="[int(change)]), rule});
    }});
  }
  std::string Heard() { return std::exchange(heard, {}); }
  // Three wolves are counted and nine are left, which makes up the twelve of the rule. Column 2 of
  // the event row holds the count, column 3 of the command row the rest.
  void BeginWolves() {
    scene->AddServerRows("scene_event_rec", 0, {{Wolves, 0, 3}});
    scene->AddServerRows("scene_command_rec", 0, {{604, 0, 1, 9, Wolves}});
    me->AddServerRows("event_push_rec", 0, {{Wolves}});
  }
};

TEST_F(MissionsTest, FollowTheRecordsOfSceneAndPlayer) {
  BeginWolves();
  // Three rows in three records lead to one addition and one change, not to a report for each row.
  EXPECT_EQ(Heard(), "+502102 =502102 ");
  Ref<MissionEvent> wolves = MissionEventManager::FindMissionByRuleID(Wolves);
  ASSERT_TRUE(wolves);
  EXPECT_FLOAT_EQ(wolves->GetEventSchedule(), 0.25f);
  EXPECT_EQ(MissionEventManager::FindMissionExecute(Wolves, 1)->m_restCount, 9);

  const QXRecordTableEntry events{.RecordName = "scene_event_rec"};
  // The count goes from 3 to 6, so the schedule is 6 / 12 = 0.5. The reference taken before the
  // change must show it too.
  scene->SetServerValue(events, 0, 2, 6);
  EXPECT_EQ(Heard(), "=502102 ");
  EXPECT_FLOAT_EQ(wolves->GetEventSchedule(), 0.5f);

  // The rows of the event and of the push record stay, so the missing command alone ends the
  // mission.
  scene->RemoveServerRow("scene_command_rec", 0);
  EXPECT_EQ(Heard(), "-502102 ") << "nothing is left to do";
  EXPECT_FALSE(MissionEventManager::FindMissionByRuleID(Wolves));
}

TEST_F(MissionsTest, TellTheServerOnceWhoeverComesNear) {
  Ref<BaseEntity> warden = Add(11, Warden, player->Position() + Vec3(0, 0, 40));
  Until([&] { return warden->Ready(); });
  me->AddServerRows("event_record_rec", 0, {{Farm, 1, 610, 1}});
  // This event reports -1 instead of a fraction, so callers can't use the result as a share
  // without checking it.
  EXPECT_EQ(MissionEventManager::FindMissionByRuleID(Farm)->GetEventSchedule(), -1);
  EXPECT_EQ(SaidWithin(0.3f), "");
  warden->node->SetPosition(player->Position() + Vec3(0, 0, 20));
  // Many frames pass in 0.3 s while the warden stays near, yet one request is expected. It names
  // the rule, the step and the entity that came.
  EXPECT_EQ(SaidWithin(0.3f), "EVENT_RAISE 502104 1 11");
  // Going out of range sends nothing, but it makes the next approach count as a new one.
  warden->node->SetPosition(player->Position() + Vec3(0, 0, 40));
  EXPECT_EQ(SaidWithin(0.3f), "");
  warden->node->SetPosition(player->Position() + Vec3(0, 0, 20));
  EXPECT_EQ(SaidWithin(0.3f), "EVENT_RAISE 502104 1 11");
}

// Both steps wait for the same kind of entity within 24 m, and the warden stands at 10 m
// throughout. What has been sent must therefore be remembered by step as well as by entity.
TEST_F(MissionsTest, TellTheServerOfTheNextStepAtTheSamePlace) {
  RulesTest::AddRules(R"(<rule_activity ID="990001" Script="Event" scene="1001" EventType="1" EventTypeShow="1">
    <op_spring_npc ID="1" config="6102" range="24" count="1"/><op_spring_npc ID="2" config="6102" range="24" count="1"/>
    </rule_activity>)");
  Ref<BaseEntity> warden = Add(11, Warden, player->Position() + Vec3(0, 0, 10));
  Until([&] { return warden->Ready(); });
  me->AddServerRows("event_record_rec", 0, {{990001, 1, 610, 1}});
  EXPECT_EQ(SaidWithin(0.3f), "EVENT_RAISE 990001 1 11");
  // Column 1 is the step. Nobody moves here, so the new step alone must cause the second request.
  me->SetServerValue(QXRecordTableEntry{.RecordName = "event_record_rec"}, 0, 1, 2);
  EXPECT_EQ(SaidWithin(0.3f), "EVENT_RAISE 990001 2 11");
  // Column 3 is the rest count of the current step, which is now 2.
  me->SetServerValue(QXRecordTableEntry{.RecordName = "event_record_rec"}, 0, 3, 5);
  EXPECT_EQ(MissionEventManager::FindMissionExecute(990001, 2)->m_restCount, 5);
}

TEST_F(MissionsTest, OfHisStoryHeadEachList) {
  const Window window{{.width = 1280, .height = 720, .headless = true}};
  PanelManager::CreateInstance();
  BeginWolves();
  // The farm comes second into the records but is expected first in the panel, so the order can't
  // be that of arrival.
  me->AddServerRows("event_record_rec", 0, {{Farm, 1, 610, 1}});
  OpenPanel("EventMainPanel");
  Frame();
  Canvases::LayOut();
  std::string listed;
  for (auto& each : DescribeWidgets(PanelManager::GetPanelTransform("EventMainPanel")))
    for (const char* event : {"event_farm", "event_wolves"})
      if (each.text == GameItemUtil::GetLanguage(event) && !listed.ends_with(event)) listed += event;
  EXPECT_EQ(listed, "event_farmevent_wolves");
}

TEST_F(MissionsTest, EverySceneHasItsOwnMainEvent) {
  BeginWolves();
  scene->SetProperty(prop::EventID, Wolves);
  Run(0.1f);
  // Drops the reports of the beginning, so that the next check sees what leaving the scene causes.
  Heard();
  // The rows are still in the records at this moment; leaving the scene must drop the mission
  // without their removal.
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_EQ(Heard(), "-502102 ");
  EXPECT_FALSE(MissionEventManager::FindMissionByRuleID(Wolves));

  NetObjectManager::SetMainPlayerID(7);
  player = AddPlayer(7, Vec3(60, 1, 40));
  Until([&] { return player->Ready(); });
  scene = NetObjectManager::Scene();
  scene->SetProperty(prop::EventID, Wolves);
  // The records are emptied first, so the new rows start at index 0 whatever was there before.
  scene->ClearServerRecord("scene_event_rec");
  scene->ClearServerRecord("scene_command_rec");
  scene->AddServerRows("scene_event_rec", 0, {{Wolves, 0, 6}});
  scene->AddServerRows("scene_command_rec", 0, {{604, 0, 1, 6, Wolves}});
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  Run(0.1f);
  // The property, the rows and the entering of the scene could each trigger a reading, but
  // together they may report the mission once.
  EXPECT_EQ(Heard(), "+502102 =502102 ") << "read once more for this one";
}
