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
    for (int i = 0; i < 3; ++i) {
      Frame();
      Canvases::LayOut();
      Cameras::DrawAll();
    }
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
  Stand(aunt);
  Stand(other);
  EXPECT_EQ(Seen(), "Aunt Hua|Li|＜size=90>Mo|Cranes|");  // what players type is no markup
  other->netObject->SetPropString("Name", "Mei");
  other->netObject->SetPropString("GuildName", "");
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

TEST_F(PlatesTest, ARidersNameFloatsLowerUntilHeFalls) {
  Stand(player);
  auto height = [&] { return player->node->FindBelow("Piovt")->LocalPosition().y; };
  const float walking = height();
  player->netObject->SetPropInt("MountFacadeCfgId", 20401001);
  player->netObject->SetPropInt("MountFacadeState", 1);
  Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
  Draw();
  EXPECT_LT(height(), walking);
  player->netObject->SetPropInt("Dead", 1);  // the server takes the mount away afterwards
  Draw();
  player->netObject->SetPropInt("MountFacadeState", 0);
  Draw();
  EXPECT_EQ(height(), walking);
}

TEST_F(PlatesTest, TheTargetShowsItsHealthUntilItFalls) {
  Ref<BaseEntity> wolf = Add(8, 6001, start + Vec3(2, 0, 0), {{"HPRatio", 80}, {"Level", 3}});
  Stand(player);
  Stand(wolf);
  EXPECT_EQ(Seen(), "Li|");
  player->netObject->SetPropLong("Target", 8);
  Draw();
  EXPECT_EQ(Seen(), "Li|Stray Ridge Wolf Lv.3|");
  auto bar = PanelManager::GetPanelTransform("ModelTopPanel")->FindBelow("m_npcHpSlider")->Get<Slider>();
  EXPECT_FLOAT_EQ(bar->value, 0.8f);
  wolf->netObject->SetPropInt("HPRatio", 25);
  EXPECT_FLOAT_EQ(bar->value, 0.25f);
  Ref<BaseEntity> cart = Add(9, 6001, start + Vec3(-2, 0, 0), {{"EscortState", 1}, {"Owner", "Mo"}});
  Stand(cart);
  player->netObject->SetPropLong("Target", 9);
  Draw();
  EXPECT_EQ(Seen().find("Wolf Lv.3"), std::string::npos) << "a cart is meant: " << Seen();
  Remove(9);
  player->netObject->SetPropLong("Target", 8);
  Draw();
  wolf->netObject->SetPropInt("HPRatio", 0);
  Draw();
  EXPECT_EQ(Seen(), "Li|");
}

// The names that are read, none of which may lie on another one.
static size_t CountNamesApart() {
  const Ref<Node> panel = PanelManager::GetPanelTransform("ModelTopPanel");
  std::vector<Box2> read;
  for (auto& text : panel->GetAllBelow<Text>()) {
    Ref<CanvasGroup> group = text->node->GetAbove<CanvasGroup>();
    if (!text->node->IsActive() || text->text.Get().empty() || (group && group->opacity == 0)) continue;
    const Vec3 middle = panel->ToLocal(text->node->Position());
    const Vec2 size = text->PreferredSize();
    for (const Box2& other : read)
      EXPECT_FALSE(
          std::abs(other.x - middle.x) < (other.width + size.x) / 2 - 1 && std::abs(other.y - middle.y) < size.y / 2)
          << text->Caption();
    read.push_back({middle.x, middle.y, size.x, size.y});
  }
  return read.size();
}

TEST_F(PlatesTest, NamesOfPeopleWhoStandTogetherNeverLieOnOneAnother) {
  std::vector<Ref<PlayerEntity>> others;
  for (int i = 0; i < 12; ++i)
    others.push_back(
        AddPlayer(20 + i, start + Vec3(float(i % 4) * 0.4f, 0, float(i / 4) * -0.5f), {{"Name", "Wanderer"}}));
  for (auto& other : others) Stand(other);
  for (int i = 0; i < 20; ++i) Draw();
  const size_t count = CountNamesApart();
  EXPECT_GT(count, 1u);
  EXPECT_LT(count, 13u) << "there was room for all";
}

TEST_F(PlatesTest, NamesLeaveEachOtherAtOnceWhenSomebodyLeapsAtThePlayer) {
  Stand(player);
  Ref<PlayerEntity> rival = AddPlayer(9, start + Vec3(-4, 0, 0), {{"Name", "Mo"}});
  Stand(rival);
  EXPECT_EQ(CountNamesApart(), 2u);
  rival->node->SetPosition(player->Position());
  Draw();
  EXPECT_EQ(CountNamesApart(), 2u);
}

// One neighbour behind him would be read above his own name; a crowd leaves no free place.
TEST_F(PlatesTest, ABubbleOfSpeechCoversNoNameThatIsRead) {
  Stand(player);
  const Ref<Node> panel = PanelManager::GetPanelTransform("ModelTopPanel");
  auto areaOf = [&](const Ref<Node>& node, Vec2 size) {
    const Vec3 middle = panel->ToLocal(node->Position());
    return Box2{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
  };
  int id = 20;
  for (int neighbours : {1, 32}) {
    std::vector<Ref<PlayerEntity>> others;
    for (int i = 0; i < neighbours; ++i)
      others.push_back(
          AddPlayer(id++, start + Vec3(float(i % 8) * 0.9f - (neighbours > 1 ? 3 : 0), 0, -1.5f - float(i / 8)),
              {{"Name", "Wanderer"}}));
    for (auto& other : others) Until([&] { return other->Ready(); });
    ModelTopPanel::Tell(&ModelTopPanel::AddMainPlayerDialogue, "Resin! It sticks to every finger.", true);
    for (int i = 0; i < 30; ++i) Draw();
    const Ref<Node> page = panel->FindBelow("diaCell")->Child(0)->Child(0);
    const Box2 bubble = areaOf(page, page->GetRect()->Size());
    int read = 0, faded = 0;
    for (auto& text : panel->GetAllBelow<Text>()) {
      if (!text->node->IsActive() || text->text.Get().empty() || text->node->IsBelow(page.get())) continue;
      Ref<CanvasGroup> group = text->node->GetAbove<CanvasGroup>();
      const bool isRead = !group || group->opacity > 0;
      ++(isRead ? read : faded);
      EXPECT_FALSE(isRead && Overlap(bubble, areaOf(text->node, text->PreferredSize() - 8.0f)))
          << text->Caption() << " of " << neighbours;
    }
    EXPECT_GE(read, 2);
    EXPECT_EQ(faded > 0, neighbours > 1);
  }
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
  EXPECT_EQ(opacity(), 1) << "nothing is seen there yet";
  button->Add<Image>();
  for (int i = 0; i < 10; ++i) Draw();
  EXPECT_EQ(opacity(), 0);
  button->SetActive(false);
  for (int i = 0; i < 10; ++i) Draw();
  EXPECT_EQ(opacity(), 1);
}
