/*
 * Checks the texts and the health bar that ModelTopPanel shows over entities. The fixture puts the
 * main player before a camera in the village and opens the panel. The tests change properties or
 * entities, draw some frames so that the plates follow, and compare the visible texts as one
 * string.
 */
#include "entity/plates/model_top_panel.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/describe.h"
#include "tests/entity/world.h"

// The names, titles and bars over heads in the village.
struct PlatesTest : EntityTest {
  Window window{{.width = 1280, .height = 720, .headless = true}};
  Ref<PlayerEntity> player;
  Vec3 start;

  PlatesTest() {
    LoadVillage();
    start = Scene::Find("Spawns/start")->Position();
    // The ID is set before the player with this ID is added, so he is the main player from the
    // start.
    NetObjectManager::SetMainPlayerID(7);
    player = AddPlayer(7, start);
    PanelManager::CreateInstance();
    PanelManager::OpenPanel("ModelTopPanel", UILAYER::LOW);
    Camera::Main()->node->SetPosition(start + Vec3(0, 3, 9));
    Camera::Main()->node->LookAt(start + Vec3(0, 1, 0));
    Draw();
  }
  static void Draw() {
    for (int i = 0; i < 3; ++i) {
      Frame();
      Canvases::LayOut();
      Cameras::DrawAll();
    }
  }
  // Entities load over several frames, and the drawing afterwards gives the new plate its text and
  // place.
  void Stand(const Ref<BaseEntity>& entity) {
    Until([&] { return entity->Ready(); });
    Draw();
  }
  // The visible texts, separated by "|".
  static std::string Seen() {
    // Texts without width are left out, which is how hidden plates drop from the result. The order
    // is that of the widgets, not that in which entities were added.
    std::string all;
    for (auto& widget : DescribeWidgets(PanelManager::GetPanelTransform("ModelTopPanel")))
      if (widget.kind == "Text" && !widget.text.empty() && widget.area.width > 0) all += widget.text + "|";
    return all;
  }
};

TEST_F(PlatesTest, NamesComeGoAndChangeWithTheirOwners) {
  Stand(player);
  EXPECT_EQ(Seen(), "Li|");
  Ref<BaseEntity> aunt = Add(8, 5002, start + Vec3(2, 0, 0));
  // Only the opening bracket is replaced by a wide one, which is enough to break the tag.
  Ref<PlayerEntity> other = AddPlayer(9, start + Vec3(-2, 0, 0), {{"Name", "<size=90>Mo"}, {"GuildName", "Cranes"}});
  Stand(aunt);
  Stand(other);
  EXPECT_EQ(Seen(), "Aunt Hua|Li|＜size=90>Mo|Cranes|");  // tags in names that players type aren't interpreted
  other->netObject->Set(prop::Name, "Mei");
  other->netObject->Set(prop::GuildName, "");
  Draw();
  EXPECT_EQ(Seen(), "Aunt Hua|Li|Mei|");

  aunt->Hide();
  Draw();
  EXPECT_EQ(Seen(), "Li|Mei|");
  aunt->Show();
  Remove(9);
  Draw();
  EXPECT_EQ(Seen(), "Aunt Hua|Li|");
  Scene::DestroyNow(aunt->node);  // without an event
  Draw();
  EXPECT_EQ(Seen(), "Li|");
}

TEST_F(PlatesTest, ARidersNameFloatsLowerUntilHeFalls) {
  Stand(player);
  auto height = [&] { return player->node->FindBelow("Piovt")->LocalPosition().y; };
  // Measured before mounting, because the height must return to exactly this value.
  const float walking = height();
  // The mount's config ID is set before the state, so that it is known when mounting begins.
  player->netObject->Set(prop::MountFacadeCfgId, 20401001);
  player->netObject->Set(prop::MountFacadeState, 1);
  Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
  Draw();
  EXPECT_LT(height(), walking);
  // Death comes first and the mount goes a few frames later. The name must end at walking height
  // in spite of this order.
  player->netObject->Set(prop::Dead, 1);  // the server removes the mount after this
  Draw();
  player->netObject->Set(prop::MountFacadeState, 0);
  Draw();
  EXPECT_EQ(height(), walking);
}

TEST_F(PlatesTest, TheTargetShowsItsHealthUntilItFalls) {
  Ref<BaseEntity> wolf = Add(8, 6001, start + Vec3(2, 0, 0), {{"HPRatio", 80}, {"Level", 3}});
  Stand(player);
  Stand(wolf);
  // The wolf is ready and in view, but its name stays away until it is the player's target.
  EXPECT_EQ(Seen(), "Li|");
  player->netObject->Set(prop::Target, 8);
  Draw();
  EXPECT_EQ(Seen(), "Li|Stray Ridge Wolf Lv.3|");
  auto bar = PanelManager::GetPanelTransform("ModelTopPanel")->FindBelow("m_npcHpSlider")->Get<Slider>();
  EXPECT_FLOAT_EQ(bar->value, 0.8f);
  // No frame is drawn before the check, so the bar must follow the property at once: 25 percent
  // gives 0.25.
  wolf->netObject->Set(prop::HPRatio, 25);
  EXPECT_FLOAT_EQ(bar->value, 0.25f);
  wolf->netObject->Set(prop::HPRatio, 0);
  Draw();
  EXPECT_EQ(Seen(), "Li|");
}
