// The first instance of a new character: cut-scenes, a dialogue and the first skill follow one another.
#include "behaviour/links/hyperlink_manager.h"
#include "features/instances/role_making.h"
#include "play/cameras/third_rotate_role.h"
#include "tables/named.h"
#include "tests/hud/hud.h"

struct RoleMakingTest : HudTest {
  Ref<Node> place = ::Scene::Add("instance");
  RoleMakingTest() {
    HyperlinkManager::CreateInstance();
    ThirdRotateRole::reset = false;
    for (const char* panel : {role, power}) OpenPanel(panel, UILAYER::LOW);
  }
  void Begin(int where) {
    scene->SetConfigID(where);
    place->Add<RoleMaking>();
  }
  static constexpr const char *role = "CityRoleUIPanel", *power = "CombatPromotePanel";
  static std::string Seen() {
    std::string names;
    for (const char* panel : {role, power})
      if (PanelManager::GetPanel(panel)->node->IsActive()) names += panel;
    return names;
  }
  static bool HoldsTaps() { return InputManager::CantClickNpc; }
  static void Raise(GameEventTypes event, const std::string& name = "") {
    PooledList args{name};
    GameEventManager::RaiseEvent(event, args);
  }
};

TEST_F(RoleMakingTest, HisFirstStepsFollowOneAnother) {
  Begin(Named::RoleMaking);
  EXPECT_TRUE(HoldsTaps());
  EXPECT_EQ(Seen(), "");
  Raise(GameEventTypes::BeginSkill);
  EXPECT_FALSE(ThirdRotateRole::reset) << "not before he has been told to strike";
  Raise(GameEventTypes::ClosePanelEvent, "BagPanel");
  Raise(GameEventTypes::ClosePanelEvent, "TaskChatPanel");
  Raise(GameEventTypes::BeginSkill);
  EXPECT_TRUE(std::exchange(ThirdRotateRole::reset, false));
  Raise(GameEventTypes::BeginSkill);
  EXPECT_FALSE(ThirdRotateRole::reset) << "once";

  Raise(GameEventTypes::CutsceneEnd, "movie10");
  EXPECT_TRUE(HoldsTaps());
  EXPECT_EQ(Seen(), "CityRoleUIPanel");
  Said();
  Raise(GameEventTypes::CutsceneEnd, "movie11");
  EXPECT_FALSE(HoldsTaps());
  EXPECT_EQ(Seen(), "CityRoleUIPanelCombatPromotePanel");
  EXPECT_EQ(Said(), "START_CLONE_FACTION_ACTIVE; CUT_SCENES_OVER");
}

TEST_F(RoleMakingTest, ElsewhereOnlyFilmsLeadOn) {
  Begin(2001);
  EXPECT_FALSE(HoldsTaps());
  EXPECT_EQ(Seen(), "CityRoleUIPanelCombatPromotePanel");
  Said();
  Raise(GameEventTypes::CutsceneEnd, "movie11");
  EXPECT_EQ(Said(), "START_CLONE_FACTION_ACTIVE");
}
