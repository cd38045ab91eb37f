// Components that sheets and tools may use without a panel's code.
#include "platform/widgets/layout_groups.h"
#include "platform/widgets/scroll_rect.h"
#include "tests/widgets/screen.h"
#include "ui/lists/center_on_child.h"
#include "ui/text/parse_rich_string.h"
#include "ui/widgets/node_looks.h"

using SmallPartsTest = ScreenTest;

TEST_F(SmallPartsTest, AReelGoesRoundChildByChild) {
  Ref<Node> reel = AddBox("Reel", root, {0, 0, 100, 1200});
  for (char name = 'a'; name < 'd'; ++name) AddBox(std::string(1, name), reel, {0, 0, 100, 120});
  Ref<CenterOnChild> turns = reel->Add<CenterOnChild>();
  turns->onChildCenterFinished = {&*turns, [](Ref<Node> child) { trace += child->name; }};
  const float foot = reel->Child(0)->LocalPosition().y, begin = reel->LocalPosition().y;
  turns->CenterOn(reel, 200);
  EXPECT_EQ(reel->LocalPosition().y, begin) << "nothing shows it";
  turns->ScrollView = root->GetRect();
  turns->CenterOn(nullptr, 200);
  for (int i = 0; i < 5; ++i) turns->CenterOn(reel, 50);  // movement beyond 120 isn't added to the next child
  EXPECT_EQ(Trace(), "b");
  EXPECT_FLOAT_EQ(reel->LocalPosition().y, begin + 250);
  EXPECT_FLOAT_EQ(reel->Child(2)->LocalPosition().y, foot - 1200);
  turns->CenterOn(reel, 50);
  EXPECT_EQ(Trace(), "c");
}

// A row of a list, with texts, items and a button.
struct RowOfThingsTest : ScreenTest {
  static constexpr float cellWidth = 1000;
  Ref<Node> view, list, cell, things, button;
  Ref<Node> AddPart(const char* name, Ref<Node> parent, float width) {
    Ref<Node> part = AddImage(name, parent, {0, 0, width, 104})->node;
    part->Add<LayoutElement>()->least = Vec2(width, 104);
    return part;
  }
  void SetUp() override {
    ScreenTest::SetUp();
    view = AddBox("View", root, {0, 0, cellWidth, 500});
    list = AddBox("List", view, {0, -300, cellWidth, 800});
    const Ref<ScrollRect> scroll = view->Add<ScrollRect>();
    scroll->content = list->GetRect();
    scroll->horizontal = false;
    cell = AddBox("Cell", list, {0, 400, cellWidth, 104});
    cell->Add<HorizontalLayout>()->controlWidth = true;
    AddPart("Words", cell, 240);
    things = AddBox("Things", cell, {0, 0, 1, 104});
    const Ref<HorizontalLayout> row = things->Add<HorizontalLayout>();
    row->controlWidth = true;
    row->spacing = 12;
    AddPart("Thing", things, 104);
    button = AddPart("Button", cell, 164);
  }
  static float LeftIn(const Ref<Node>& node, const Ref<Node>& in) {
    return in->ToLocal(node->ToWorld({node->GetRect()->Area().x, 0, 0})).x - in->GetRect()->Area().x;
  }
  void Pull(Vec2 from, Vec2 to) {
    Touch(Input::Phase::Down, from);
    for (float share : {0.2f, 0.6f, 1.0f}) Touch(Input::Phase::Move, glm::mix(from, to, share));
    Touch(Input::Phase::Up, to);
  }
};

TEST_F(RowOfThingsTest, ItsNeighboursStayWhereTheyAreSeen) {
  for (int count : {1, 4, 5, 8, 30}) {
    ShowChildren(things, count);
    Frame();
    const float room = things->GetRect()->Width(), last = LeftIn(things->Child(count - 1), things);
    EXPECT_LE(LeftIn(button, cell) + 164, cellWidth + 0.5f) << count;
    EXPECT_EQ(last + 104 <= room + 0.5f, count <= 5) << count << " of them in " << room;
  }
  const float room = things->GetRect()->Width();
  EXPECT_TRUE(std::ranges::any_of(things->Children(), [&](const Ref<Node>& thing) {
    const float inSight = room - LeftIn(thing, things);
    return inSight > 30 && inSight < 80;
  })) << "one that is cut tells that more follow";
}

TEST_F(RowOfThingsTest, AFingerPullsTheRowOrTheListAroundIt) {
  ShowChildren(things, 8);
  Frame();
  const Vec2 middle(LeftIn(things, root) + 300, 150);
  const float height = list->LocalPosition().y;
  Pull(middle, middle - Vec2(900, 5));
  EXPECT_NEAR(LeftIn(things->Child(7), things) + 104, things->GetRect()->Width(), 0.5f);
  EXPECT_EQ(list->LocalPosition().y, height);
  Pull(middle, middle + Vec2(5, 80));
  EXPECT_GT(list->LocalPosition().y, height + 40);
  EXPECT_NEAR(LeftIn(things->Child(7), things) + 104, things->GetRect()->Width(), 0.5f);
  things->SetActive(false);
  things->SetActive(true);
  Frame();
  EXPECT_NEAR(LeftIn(things->Child(0), things), 0, 0.5f) << "it may be another row's next";
}

TEST_F(RowOfThingsTest, AColumnOrGridLeavesRoomForWhatStandsBelow) {
  view->SetActive(false);
  const auto bottomOf = [&](const Ref<Node>& node) {
    return root->ToLocal(node->ToWorld({0, node->GetRect()->Area().y, 0})).y - root->GetRect()->Area().y;
  };
  for (const bool isGrid : {false, true}) {
    const Ref<Node> page = AddBox("Page", root, {0, 0, 400, 500}), lines = AddBox("Lines", page, {0, 0, 400, 1});
    const Ref<VerticalLayout> column = page->Add<VerticalLayout>();
    column->controlWidth = true;
    column->controlHeight = true;
    if (isGrid) lines->Add<GridLayout>()->cellSize = Vec2(180, 104);
    else lines->Add<VerticalLayout>()->controlHeight = true;
    AddPart("Line", lines, 180);
    const Ref<Node> foot = AddPart("Foot", page, 180), last = ShowChildren(lines, 12).back();
    Frame();
    EXPECT_GE(bottomOf(foot), -0.5f) << isGrid;
    EXPECT_LT(bottomOf(last), bottomOf(lines) - 100) << isGrid;
    Pull({90, 300}, {95, 2000});
    EXPECT_NEAR(bottomOf(last), bottomOf(lines), 0.5f) << isGrid;
    page->SetActive(false);
  }
}

TEST(ParseRichString, KnowsItsFewSymbolsAndNothingElse) {
  struct {
    const char *text, *plain;
  } cases[] = {{"a<u>b</u>c", "abc"}, {"<U>a</U> <b>", "<U>a</U> <b>"}, {"<u><s></s></href>x", "x"}, {"<<u>u>", "<u>"},
      {"<href url=shop content=5>Shop</href>!", "Shop!"}, {"<href content=5 x url=a url=shop>S", "S"},
      {"<href url=shop content=>S", "<href url=shop content=>S"},
      {"<href url=a\tcontent=5>S", "<href url=a\tcontent=5>S"}, {"a<href ", "a<href "}, {"a<href u", "a"}, {"a<", "a<"},
      {"", ""}};
  for (auto& [text, plain] : cases) EXPECT_EQ(ParseRichString::StripSymbols(text), plain);
  ParseRichString::State state;
  size_t at = 1;
  EXPECT_TRUE(ParseRichString::ParseSymbol("a<href url=x url=shop content=5>b", at, state));
  EXPECT_EQ(at, 32u);
  EXPECT_EQ(state.href->url + state.href->content, "shop5");
  EXPECT_EQ(ParseRichString::EncodeColor24({1, 0.5f, 0, 1}), "FF8000");
  EXPECT_EQ(ParseRichString::EncodeColor32(ParseRichString::ParseColor32("x12aB34fe", 1)), "12AB34FE");
  EXPECT_EQ(ParseRichString::EncodeColor32({0, 0, 0, -1 / 255.0f}), "FFFFFFFF");
  EXPECT_THROW(ParseRichString::ParseColor24("12345"), std::out_of_range);
}
