/*
 * Checks how layout groups, size fitters and the canvas place and size boxes. The tests build
 * boxes with children, run the layout with Frame() or at once with Layouts::Now(), and compare the
 * resulting places and sizes. Places() counts from the box's upper left corner downwards, while
 * the areas passed to AddBox have y growing upwards from the lower left.
 */
#include "platform/text/text.h"
#include "platform/widgets/layout_groups.h"
#include "tests/widgets/screen.h"

struct LayoutTest : ScreenTest {
  // Returns x, y, width and height of each child, from the upper left corner of the box, such as "0,0,100,40 ".
  static std::string Places(const Ref<Node>& box) {
    std::string places;
    Box2 area = box->GetRect()->Area();
    for (auto& child : box->Children()) {
      Box2 inner = child->GetRect()->Area();
      Vec3 at = child->LocalPosition();
      for (float value : {at.x + inner.x - area.x, area.Top() - (at.y + inner.Top()), inner.width, inner.height})
        places += std::to_string(int(std::lround(value))) + ',';
      places.back() = ' ';
    }
    return places;
  }
  static Ref<LayoutElement> Want(const Ref<Node>& node, LayoutSize width) {
    auto element = node->GetOrAdd<LayoutElement>();
    element->least = Vec2(width.least, -1);
    element->preferred = Vec2(width.preferred, -1);
    element->flexible = Vec2(width.flexible, -1);
    return element;
  }
};

TEST_F(LayoutTest, AColumnStacksWhatIsShownAndFitsItself) {
  auto box = AddBox("Box", root, {0, 0, 300, 999});
  auto column = box->Add<VerticalLayout>();
  column->spacing = 10;
  // Left, bottom, right, top. The children start at 5, 8; B follows at 8 + 40 + 10 = 58 and C at
  // 58 + 50 + 10 = 118, which makes 118 + 20 + 6 = 144 in height.
  column->padding = Vec4(5, 6, 7, 8);
  box->Add<SizeFitter>()->height = FitTo::Preferred;
  auto a = AddBox("A", box, {0, 0, 100, 40}), b = AddBox("B", box, {0, 0, 100, 50}),
       c = AddBox("C", box, {0, 0, 50, 20});
  Frame();
  EXPECT_EQ(Places(box), "5,8,100,40 5,58,100,50 5,118,50,20 ");
  EXPECT_EQ(box->GetRect()->Height(), 144);

  b->SetActive(false);
  Frame();
  // The column ties its children to the top of the box, so y is negative and is C's lower edge.
  // Without B, C begins at 58, and the height is 58 + 20 + 6 = 84.
  EXPECT_EQ(c->GetRect()->AnchoredPosition().y + 20, -58);
  EXPECT_EQ(box->GetRect()->Height(), 84);

  Scene::Destroy(a);
  column->align = Vec2(1, 1);
  // No frame has passed since A was destroyed, but it takes no room any more. Aligned to the upper
  // right, C is at 300 - 7 - 50 = 243, and the hidden B keeps its old place.
  Layouts::Now(box);
  EXPECT_EQ(Places(box), "5,58,100,50 243,8,50,20 ");
}

TEST_F(LayoutTest, ARowSharesItsRoom) {
  struct Case {
    float width;
    std::vector<LayoutSize> wishes;
    const char* places;
  };
  // Spare room goes by the flexible shares: of 150, 37.5 and 112.5 are added to 100 and 50.
  // Without shares it stays empty. If it is tight, both go the same part of the way from least to
  // preferred, (100 - 60) / (160 - 60) = 0.4, so 20 + 32 and 40 + 8. Below the sum of the least
  // widths, the children stick out of the box.
  for (auto& [width, wishes, places] : std::vector<Case>{{300, {{-1, 100}, {-1, 50}}, "0,0,100,10 100,0,50,10 "},
           {300, {{-1, 100, 1}, {-1, 50, 3}}, "0,0,138,10 138,0,163,10 "},
           {100, {{20, 100}, {40, 60}}, "0,0,52,10 52,0,48,10 "},  // halfway between the least and the preferred widths
           {30, {{20, 100}, {40, 60}}, "0,0,20,10 20,0,40,10 "}}) {
    auto box = AddBox("Box", root, {0, 0, width, 10});
    auto row = box->Add<HorizontalLayout>();
    row->controlWidth = true;
    for (LayoutSize wish : wishes) Want(AddBox("Child", box, {0, 0, 1, 10}), wish);
    Frame();
    EXPECT_EQ(Places(box), places);
  }
}

TEST_F(LayoutTest, ANumberIsNeverCut) {
  struct Words : Graphic {
    std::string words;
    void Build(GraphicMesh&) override {}
    Vec2 PreferredSize() override { return {10 * words.size(), 20}; }
    std::string Caption() const override { return words; }
  };
  struct Case {
    const char* words;
    LayoutSize wish;
    float width;
  };
  // Ten units per character: the five digits need 50 and get it in spite of the wish for 30, and
  // the two amounts get their 130. A name with a digit keeps its 30. With flexible widths the wish
  // holds: 1 + 125 leaves 24 of 150, and half of that gives 13.
  for (auto& [words, wish, width] : std::vector<Case>{{"12880", {30, 30}, 50}, {"+4", {30, 30}, 30},
           {"$648 of $1000", {60, 60}, 130}, {"Li the 3rd", {30, 30}, 30}, {"12880", {-1, 1, 1}, 13}}) {
    auto box = AddBox("Box", root, {0, 0, 150, 20});
    box->Add<HorizontalLayout>()->controlWidth = true;
    auto child = AddBox("Text", box, {0, 0, 1, 20});
    child->Add<Words>()->words = words;
    Want(child, wish);
    Want(AddBox("Other", box, {0, 0, 1, 20}), {20, 125, wish.flexible});  // prefers more than the available width
    Frame();
    EXPECT_NEAR(child->GetRect()->Width(), width, 0.5f) << words;
  }
}

TEST_F(LayoutTest, ATextWithManyDigitsGoesOnInTheNextLine) {
  for (const bool wraps : {true, false}) {
    auto box = AddBox("Box", root, {0, 0, 150, 100});
    box->Add<VerticalLayout>()->controlWidth = true;
    auto child = AddBox("Text", box, {0, 0, 1, 20});
    const Ref<Text> text = child->Add<Text>();
    text->text = "call 13912345678 or 1388";
    text->wraps = wraps;
    Frame();
    EXPECT_EQ(child->GetRect()->Width() <= 150, wraps);
    EXPECT_EQ(text->PreferredHeight() > text->fontSize * 2, wraps);
  }
}

TEST_F(LayoutTest, LayingOutNowWorksFromTheInsideOut) {
  // A bubble around a column of texts. One call must lay out all of it, beginning with the texts.
  struct Words : Graphic {
    float length = 0;  // the text wraps at the available width
    void Build(GraphicMesh&) override {}
    Vec2 PreferredSize() override {
      float width = std::max(1.0f, node->GetRect()->Width());
      return {length, 20 * std::ceil(length / width)};
    }
  };
  auto outer = AddBox("Outer", root, {0, 0, 500, 1});
  auto outerColumn = outer->Add<VerticalLayout>();
  outer->Add<SizeFitter>()->height = FitTo::Preferred;
  auto bubble = AddBox("Bubble", outer, {0, 0, 200, 1});
  auto column = bubble->Add<VerticalLayout>();
  column->controlWidth = column->controlHeight = true;
  bubble->Add<SizeFitter>()->height = FitTo::Preferred;
  auto words = AddBox("Words", bubble, {0, 0, 1, 1})->Add<Words>();
  words->length = 500;
  // The words must get their width of 200 before their height is asked: 500 / 200 makes 3 lines,
  // so 60. With the width of 1 from the start it would be 500 lines.
  Layouts::Now(outer);
  EXPECT_EQ(words->node->GetRect()->Size(), Vec2(200, 60));
  EXPECT_EQ(outer->GetRect()->Height(), 60);
  Frame();
  words->length = 900;
  // The length is a plain field, so the layout has to be told of the change. 900 / 200 makes 5
  // lines.
  words->MarkLayout();
  Frame();
  EXPECT_EQ(outer->GetRect()->Height(), 100);
}

TEST_F(LayoutTest, GridsFillRowsFromTheUpperLeft) {
  struct Case {
    GridCount constraint;
    int count;
    const char* places;
    float height;
  };
  // Three cells fit exactly: 3 * 30 + 2 * 10 = 110. Four cells in at most three rows need two
  // columns, and these fill only two rows, so the height is 2 * 20 + 5 = 45.
  for (auto [constraint, count, places, height] :
      {Case{GridCount::Flexible, 0, "0,0,30,20 40,0,30,20 80,0,30,20 0,25,30,20 ", 45},
          {GridCount::Columns, 2, "0,0,30,20 40,0,30,20 0,25,30,20 40,25,30,20 ", 45},
          {GridCount::Rows, 3, "0,0,30,20 40,0,30,20 0,25,30,20 40,25,30,20 ", 45},
          {GridCount::Columns, 1, "0,0,30,20 0,25,30,20 0,50,30,20 0,75,30,20 ", 95}}) {
    auto box = AddBox("Box", root, {0, 0, 110, 0});
    auto grid = box->Add<GridLayout>();
    grid->cellSize = Vec2(30, 20);
    grid->spacing = Vec2(10, 5);
    grid->constraint = constraint;
    grid->count = count;
    box->Add<SizeFitter>()->height = FitTo::Preferred;
    for (int i = 0; i < 4; ++i) AddBox("Cell", box, {0, 0, 1, 1});
    Frame();
    EXPECT_EQ(Places(box), places);
    EXPECT_EQ(box->GetRect()->Height(), height);
  }
}

TEST_F(LayoutTest, AScreenOfAnotherShapeIsAsHighOrAsWideAsTheDesign) {
  struct Case {
    int width, height;
    float match;
    Vec2 size;
  };
  // With match 1 the height stays 1080: 2436 * 1080 / 1125 = 2338.56. With 0 the width stays 1920.
  // In the last case a height of 1080 would leave a width of about 997, so both sides grow until
  // the width is 1440.
  for (auto [width, height, match, size] :
      {Case{2436, 1125, 1, {2338.56f, 1080}}, {1024, 768, 0, {1920, 1440}}, {960, 1040, 1, {1440, 1560}}}) {
    GraphicsDevice::Current().SetSize(width, height);
    canvas->match = match;
    Frame();
    EXPECT_NEAR(glm::distance(root->GetRect()->Size(), size), 0, 0.01f);
    auto corner = AddBox("Corner", root, {0, 0, 10, 10});
    Vec3 on = canvas->GetCamera()->WorldToScreen(corner->Position());
    EXPECT_NEAR(glm::length(Vec2(on)), 0, 0.01f);
    EXPECT_NEAR(root->WorldScale().x, 0.01f, 1e-6f);
  }
}
