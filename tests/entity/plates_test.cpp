#include "entity/plates/model_top_panel.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/describe.h"
#include "tests/entity/world.h"
#include "ui/widgets/keeps_clear.h"

// What floats over heads in the village.
struct PlatesTest : EntityTest {
  Window window{{.width = 1280, .height = 720, .headless = true}};
  Ref<PlayerEntity> player;
  Vec3 start;

  PlatesTest() {
    LoadVillage();
    start = Scene::Find("Spawns/start")->Position();
    NetObjectManager::SetMainPlayerID(7);
    player = AddPlayer(7, start);
    PanelManager::CreateInstance();
    PanelManager::OpenPanel("ModelTopPanel", UILAYER::LOW);
    Camera::Main()->node->SetPosition(start + Vec3(0, 3, 9));
    Camera::Main()->node->LookAt(start + Vec3(0, 1, 0));
    Draw();
  }
  static void Draw() {
    for (int i = 0; i < 3; ++i) Frame(), Canvases::LayOut(), Cameras::DrawAll();
  }
  void Stand(const Ref<BaseEntity>& entity) {
    Until([&] { return entity->Ready(); });
    Draw();
  }
  // The texts that are seen, between "|".
  static std::string Seen() {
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
  Ref<PlayerEntity> other = AddPlayer(9, start + Vec3(-2, 0, 0), {{"Name", "<size=90>Mo"}, {"GuildName", "Cranes"}});
  Stand(aunt), Stand(other);
  EXPECT_EQ(Seen(), "Aunt Hua|Li|＜size=90>Mo|Cranes|");  // what players type is no markup
  other->netObject->SetPropString("Name", "Mei"), other->netObject->SetPropString("GuildName", "");
  Draw();
  EXPECT_EQ(Seen(), "Aunt Hua|Li|Mei|");

  aunt->Hide();
  Draw();
  EXPECT_EQ(Seen(), "Li|Mei|");
  aunt->Show();
  Remove(9);
  Draw();
  EXPECT_EQ(Seen(), "Aunt Hua|Li|");
  Scene::DestroyNow(aunt->node);  // without a word
  Draw();
  EXPECT_EQ(Seen(), "Li|");
}

TEST_F(PlatesTest, TheTargetShowsItsHealthUntilItFalls) {
  Ref<BaseEntity> wolf = Add(8, 6001, start + Vec3(2, 0, 0), {{"HPRatio", 80}, {"Level", 3}});
  Stand(player), Stand(wolf);
  EXPECT_EQ(Seen(), "Li|");
  player->netObject->SetPropLong("Target", 8);
  Draw();
  EXPECT_EQ(Seen(), "Li|Stray Ridge Wolf Lv 3|");
  auto bar = PanelManager::GetPanelTransform("ModelTopPanel")->FindBelow("m_npcHpSlider")->Get<Slider>();
  EXPECT_FLOAT_EQ(bar->value, 0.8f);
  wolf->netObject->SetPropInt("HPRatio", 25);
  EXPECT_FLOAT_EQ(bar->value, 0.25f);
  wolf->netObject->SetPropInt("HPRatio", 0);
  Draw();
  EXPECT_EQ(Seen(), "Li|");
}

TEST_F(PlatesTest, NamesOfPeopleWhoStandTogetherNeverLieOnOneAnother) {
  std::vector<Ref<PlayerEntity>> others;
  for (int i = 0; i < 12; ++i) others.push_back(AddPlayer(20 + i, start + Vec3(float(i % 4) * 0.4f, 0, float(i / 4) * -0.5f), {{"Name", "Wanderer"}}));
  for (auto& other : others) Stand(other);
  for (int i = 0; i < 20; ++i) Draw();
  const Ref<Node> panel = PanelManager::GetPanelTransform("ModelTopPanel");
  std::vector<Box2> read;
  for (auto& text : panel->GetAllBelow<Text>()) {
    Ref<CanvasGroup> group = text->node->GetAbove<CanvasGroup>();
    if (!text->node->IsActive() || text->text.Get().empty() || (group && group->opacity == 0)) continue;
    const Vec3 middle = panel->ToLocal(text->node->Position());
    const Vec2 size = text->PreferredSize();
    for (const Box2& other : read)
      EXPECT_FALSE(std::abs(other.x - middle.x) < (other.width + size.x) / 2 - 1 && std::abs(other.y - middle.y) < size.y / 2) << text->Caption();
    read.push_back({middle.x, middle.y, size.x, size.y});
  }
  EXPECT_GT(read.size(), 1u);
  EXPECT_LT(read.size(), 13u) << "there was room for all";
}

TEST_F(PlatesTest, NamesGiveWayToWhatIsReadOnTheScreen) {
  Stand(player);
  auto opacity = [] {
    Ref<CanvasGroup> group = PanelManager::GetPanelTransform("ModelTopPanel")->GetBelow<CanvasGroup>();
    return group ? float(group->opacity) : 1;
  };
  Ref<Node> button = Scene::AddRect("Button", PanelManager::Parent());
  button->Add<KeepsClear>();
  button->GetRect()->SetSize({4000, 4000});
  for (int i = 0; i < 10; ++i) Draw();
  EXPECT_EQ(opacity(), 0);
  button->SetActive(false);
  for (int i = 0; i < 10; ++i) Draw();
  EXPECT_EQ(opacity(), 1);
}
