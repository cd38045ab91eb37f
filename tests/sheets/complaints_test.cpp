#include "devtools/check/complaints.h"

#include "platform/widgets/canvas_group.h"
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/scroll_rect.h"
#include "platform/widgets/slider.h"
#include "tests/sheets/screens.h"

namespace {
// Adds a small button. `area` is in canvas units from the panel's lower left corner.
Ref<Node> AddButton(const Ref<Node>& panel, Box2 area) {
  Ref<Node> button = ScreenTest::AddImage("button", panel, area)->node;
  button->Add<TriggerListener>();
  return button;
}
Ref<Text> AddText(const Ref<Node>& panel, Box2 area, const std::string& says, float size = 32) {
  Ref<Text> text = ScreenTest::AddBox("text", panel, area)->Add<Text>();
  text->hit = false;
  text->fontSize = size;
  text->SetText(says);
  text->color = Color{0, 0, 0, 1};
  return text;
}
Ref<Node> AddView(const Ref<Node>& panel) {  // 300 units high, with a content of 1000
  Ref<Node> view = ScreenTest::AddBox("view", panel, {100, 400, 400, 300}),
            content = ScreenTest::AddBox("content", view, {0, -700, 400, 1000});
  view->Add<TouchArea>();
  view->Add<RectMask>();
  view->Add<ScrollRect>()->content = content->GetRect();
  return content;
}

const struct Fault {
  const char* complaint;
  void (*build)(const Ref<Node>& panel);
} faults[] = {
    {"leaves the screen", [](auto& panel) { AddButton(panel, {1850, 400, 200, 120}); }},
    {"is covered by",
        [](auto& panel) {
  AddButton(panel, {400, 400, 200, 120});
  ScreenTest::AddImage("lid", panel, {390, 390, 220, 140});
}},
    {"is less than 100 units high", [](auto& panel) { AddButton(panel, {400, 400, 200, 80}); }},
    {"is less than 100 units wide", [](auto& panel) { AddButton(panel, {400, 400, 80, 120}); }},
    {"is less than 70 units wide",
        [](auto& panel) {
  panel->template Add<GridLayout>()->cellSize = Vec2(60, 90);
  AddButton(panel, {0, 0, 60, 90});
}},
    {"shows the picture \"no_such\"",
        [](auto& panel) {
  ScreenTest::AddImage("icon", panel, {400, 400, 90, 90})->node->template Add<SImage>()->SetSpriteName("no_such");
}},
    {"is the key of a text", [](auto& panel) { AddText(panel, {400, 400, 600, 60}, "mount_title_3"); }},
    {"has a placeholder that nothing fills",
        [](auto& panel) { AddText(panel, {400, 400, 600, 60}, "{0} of 12 found"); }},
    {"has too many decimals", [](auto& panel) { AddText(panel, {400, 400, 600, 60}, "90.000000"); }},
    {"is a button without text or picture",
        [](auto& panel) { AddText(AddButton(panel, {400, 400, 200, 120}), {0, 0, 200, 120}, ""); }},
    {"is cut off", [](auto& panel) { AddText(panel, {400, 400, 100, 40}, "The ferry comes at dawn")->smallest = 32; }},
    {"is only 24 units high", [](auto& panel) { AddText(panel, {400, 400, 600, 60}, "The ferry comes at dawn", 24); }},
    {"is only 16 units high",
        [](auto& panel) {
  AddText(panel, {400, 400, 600, 60}, "The ferry comes at dawn")->node->SetLocalScale(Vec3(0.5f));
}},
    {"doesn't fit into plate",
        [](auto& panel) {
  AddText(ScreenTest::AddImage("plate", panel, {400, 400, 160, 60})->node, {10, 0, 140, 60}, "The ferry comes at dawn")
      ->wraps = false;
}},
    {"touches the edge of card",
        [](auto& panel) {
  Ref<Image> card = ScreenTest::AddImage("card", panel, {400, 400, 600, 60});
  Ref<Sprite> ground = Sprite::Make(Texture::Make(9, 9));
  ground->name = "row";
  card->sprite = ground;
  AddText(card->node, {2, 0, 590, 60}, "At dusk");
}},
    {"is higher than its bar",
        [](auto& panel) {
  Ref<Node> bar = ScreenTest::AddBox("bar", panel, {400, 400, 300, 16});
  bar->Add<Slider>();
  AddText(bar, {0, -34, 300, 60}, "10/32");
}},
    {"is cut off at an edge", [](auto& panel) { AddText(panel, {1800, 400, 600, 60}, "The ferry comes at dawn"); }},
    {"lies under lid",
        [](auto& panel) {
  AddText(panel, {400, 400, 600, 60}, "The ferry comes at dawn");
  ScreenTest::AddImage("lid", panel, {400, 390, 200, 100});
}},
    {"lies under redPoint",  // a red point may appear at any time
        [](auto& panel) {
  AddText(panel, {400, 400, 600, 60}, "The ferry comes at dawn");
  ScreenTest::AddImage("redPoint", panel, {410, 430, 28, 28})->node->SetActive(false);
}},
    {"lies on \"At dusk\"",
        [](auto& panel) {
  AddText(panel, {400, 400, 600, 60}, "At dusk");
  AddText(panel, {410, 405, 600, 60}, "At dawn");
}},
};

Ref<Node> AddPanel() { return ScreenTest::AddBox("Panel", UISystem::Get().canvas->node, {0, 0, 1920, 1080}); }
std::string Told(const Ref<Node>& panel) {
  ScreensTest::Frame(2);
  std::string told;
  for (const std::string& complaint : Complaints(panel)) told += complaint + "\n";
  Scene::DestroyNow(panel);
  return told;
}
}  // namespace

TEST_F(ScreensTest, ComplaintsNameWhatAPlayerWouldFindWrong) {
  Open(1280, 720);
  for (const Fault& fault : faults) {
    Ref<Node> panel = AddPanel();
    fault.build(panel);
    EXPECT_NE(Told(panel).find(fault.complaint), std::string::npos) << fault.complaint;
  }
}

TEST_F(ScreensTest, NobodyComplainsOfWhatIsAsItShouldBe) {
  Open(1280, 720);
  Ref<Node> panel = AddPanel(), content = AddView(panel);
  AddText(AddButton(panel, {800, 100, 240, 110}), {40, 30, 160, 50}, "Take it");
  // Only half of the second button is visible.
  AddButton(content, {0, 750, 400, 120});
  AddButton(content, {0, 600, 400, 120});
  AddText(content, {0, 640, 400, 60}, "The ferry comes at dawn");
  AddText(panel, {1200, 900, 600, 60}, "wen_2 has 3 {lamps}");  // players may have such names
  AddText(panel, {1200, 800, 600, 60}, "At dusk")->color = Color{0, 0, 0, 0};
  AddText(panel, {1200, 800, 600, 60}, "At dawn");
  EXPECT_EQ(Told(panel), "");
}
