// Places in a scene that trigger something when the player enters.
#include "behaviour/triggers/trigger_manager.h"
#include "behaviour/triggers/trigger_raise_manager.h"
#include "platform/physics/physics.h"
#include "tests/combat/fight.h"
#include "tests/combat/rules.h"

namespace {
// Sets up scene 1001 with springs of range 10 whose centre lies 20 from the player's start along
// x, so he begins outside. Executes 1 and 3 of rule 901 are usable, 2 has an unknown type, and
// rule 902 belongs to another scene.
struct TriggersTest : FightTest {
  Ref<NetObject> scene = NetObjectManager::Scene();
  const Vec3 start = player->Position();
  TriggersTest() {
    TriggerManager::CreateInstance();
    TriggerRaiseManager::CreateInstance();
    scene->SetConfigID(1001);
    RulesTest::AddRules(Format(R"(
      <rule_activity ID="901" Script="Event" scene="1001"><input>
        <op_spring ID="1" x="{0}" y="{1}" z="{2}" range="10"/><op_unknown ID="2" range="3"/><op_spring ID="3" x="{0}" y="{1}" z="{2}" range="10"/></input></rule_activity>
      <rule_activity ID="902" Script="Event" scene="1002"><op_spring ID="1" range="5"/></rule_activity>)",
        {start.x + 20, start.y, start.z}));
  }
  // Appends a row at the end of the record. Group 0 is the default, and a row with another group
  // counts only for a player of that group.
  void AddRow(int64_t key, int rule, int exe, const char* text = "", int group = 0) {
    scene->AddRecordRow(
        "scene_simple_rec", scene->GetRecordRowNum("scene_simple_rec"), {key, 0, 0, group, 0, rule, exe, 0, text});
  }
  std::string Keys() const {
    std::string keys;
    for (int64_t key : TriggerManager::GetAllEntityKeyList()) keys += std::to_string(key) + " ";
    return keys;
  }
  // Tests the distance only. The physics reports volumes, and doesn't run here.
  std::string SaidAt(float away) {
    // The centre is at start.x + 20, so 9.5 puts the player at start.x + 10.5.
    player->SetPosition(start + Vec3(20 - away, 0, 0));
    for (int i = 0; i < 3; ++i) Frame();
    return Said();
  }
};
}  // namespace

TEST_F(TriggersTest, VolumesFollowTheRowsForThisPlayerAndPlace) {
  AddRow(1, 901, 1);
  AddRow(2, 901, 2);
  AddRow(3, 902, 1);
  AddRow(4, 901, 3, "", 7);
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  EXPECT_EQ(Keys(), "1 ") << "not those of a kind without a class, of another scene or of another group";
  // The change of the group alone rebuilds the list: row 1 of group 0 goes and row 4 comes,
  // without entering the scene again. Row 5 names an execute that the rule doesn't have.
  player->netObject->SetProperty(prop::GroupID, 7);
  AddRow(5, 901, 9);
  EXPECT_EQ(Keys(), "4 ");
  // The object of the removed trigger disappears only with the next frame.
  Frame();
  EXPECT_FALSE(Scene::FindByName("Trigger_1"));
  Said();
  player->SetPosition(start + Vec3(20, 0, 0));
  Physics::Step();
  EXPECT_EQ(Said(), "SIMPLE_RAISE 4");
  Physics::Step();
  EXPECT_EQ(Said(), "") << "once for each time he comes in";
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  EXPECT_EQ(Keys(), "");
}

TEST_F(TriggersTest, TheServerHearsOnceWhoComesNear) {
  AddRow(1, 901, 1);
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  Said();
  // The spring goes off a little inside its range: 9.5 of 10 is still too far, 8.8 is near enough.
  EXPECT_EQ(SaidAt(9.5f), "");
  EXPECT_EQ(SaidAt(8.8f), "SIMPLE_RAISE 1");
  EXPECT_EQ(SaidAt(5), "");
  EXPECT_EQ(SaidAt(12), "");
  EXPECT_EQ(SaidAt(5), "SIMPLE_RAISE 1") << "and again when he comes back";
  // After this message the next frame raises the trigger again, although the player never left it.
  RulesTest::Say(SERVER_CUSTOMMSG_SPRING_OUT_RANGE, {901, 1});
  EXPECT_EQ(SaidAt(5), "SIMPLE_RAISE 1") << "the server has forgotten him";
}

TEST_F(TriggersTest, RowsWithATextAreForWhoeverListens) {
  struct Listener : Object {
    std::string told;
    void In(Ref<TriggerRaiseManager::TriggerExecute> execute) { told += "in " + execute->sparam + " "; }
    void Out(Ref<TriggerRaiseManager::TriggerExecute> execute) {
      // Being outside may be told again in later frames, so repeats in a row are recorded once.
      if (told.empty() || !told.ends_with("out " + execute->sparam + " ")) told += "out " + execute->sparam + " ";
    }
  };
  Ref<Listener> listener = New<Listener>();
  AddRow(1, 901, 1, "wheel");
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  TriggerRaiseManager::RegisterTriggerIn({listener.get(), &Listener::In});
  TriggerRaiseManager::RegisterTriggerOut({listener.get(), &Listener::Out});
  Said();
  EXPECT_EQ(SaidAt(12), "");
  EXPECT_EQ(SaidAt(5), "");
  EXPECT_EQ(listener->told, "out wheel in wheel ");
  scene->RemoveRecordRow("scene_simple_rec", 0);
  // Removing the row while the player is inside tells the listener "out" at once, without a frame.
  EXPECT_EQ(listener->told, "out wheel in wheel out wheel ");
  EXPECT_FALSE(TriggerRaiseManager::CloneEvent());
}
