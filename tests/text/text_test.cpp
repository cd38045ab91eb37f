/*
 * Checks the text component on a canvas: its preferred size, when it makes the canvas rebuild, the
 * copies that outlines and shadows add, and that letters land on whole pixels. The first tests use
 * the shared test screen; the last one opens a headless window and reads real pixels back.
 */
#include "platform/text/text.h"

#include "platform/text/outline.h"
#include "platform/window/window.h"
#include "tests/widgets/screen.h"

struct TextTest : ScreenTest {
  Ref<Text> AddText(std::string content, Box2 area) {
    Ref<Text> text = AddBox("Text", root, area)->Add<Text>();
    text->fontSize = 30;  // 20 pixels on this screen
    text->text = std::move(content);
    return text;
  }
};

TEST_F(TextTest, MeasuresItselfWithoutBeingDrawn) {
  Ref<Text> text = AddText("红布", {0, 0, 90, 50});
  EXPECT_FLOAT_EQ(text->PreferredWidth(), 60);
  text->SetText(1234567);
  EXPECT_EQ(text->text, "1234567");
  // Four characters of 30 need 120, but the box is 90 wide. The preferred width ignores the box,
  // while the height follows from it: two lines of 42. No frame runs in this test, so measuring
  // must notice each change by itself.
  text->SetText("红布白线");
  EXPECT_FLOAT_EQ(text->PreferredSize().x, 120);
  EXPECT_FLOAT_EQ(text->PreferredSize().y, 84);  // in two lines
  text->node->GetRect()->SetWidth(120);
  EXPECT_FLOAT_EQ(text->PreferredSize().y, 42);
  text->fontSize = 60;
  EXPECT_FLOAT_EQ(text->PreferredWidth(), 240);
}

TEST_F(TextTest, IsBuiltOnlyWhenSomethingHasChanged) {
  Ref<Text> text = AddText("红布", {0, 0, 90, 50});
  Frame();
  // Setting an equal text must leave this counter alone, or every panel that refreshes its texts
  // would be rebuilt for nothing.
  int changes = Canvases::Changes();
  text->text = "红布";
  text->SetText("红布");
  Frame();
  EXPECT_EQ(Canvases::Changes(), changes);
  text->color = {1, 0, 0, 1};
  Frame();
  EXPECT_NE(Canvases::Changes(), changes);
}

TEST_F(TextTest, OutlinesAndShadowsComeAndGo) {
  Ref<Text> text = AddText("红", {0, 0, 90, 50});
  // A quad is drawn as two triangles with six indices, so dividing gives the number of letter
  // pictures: 1 plain, 9 with the eight copies of an outline, 2 with a shadow.
  auto quads = [&] {
    Frame();
    int corners = 0;
    for (auto& batch : canvas->Batches()) corners += batch.count;
    return corners / 6;
  };
  EXPECT_EQ(quads(), 1);
  Ref<Outline> outline = text->node->Add<Outline>();
  EXPECT_EQ(quads(), 9);
  Scene::Destroy(outline);
  Frame();
  EXPECT_EQ(quads(), 1);
  text->node->Add<Shadow>();
  EXPECT_EQ(quads(), 2);
}

TEST(Outline, LiesBelowInWholePixels) {
  GraphicMesh mesh;
  mesh.pixelsPerUnit = 2 / 3.0f;
  mesh.AddQuad({0, 0, 30, 30}, {0, 0, 1, 1}, {1, 1, 1, 0.5f});
  Ref<Outline> outline = New<Outline>();
  outline->color.SetSilently({0, 0, 0, 1});
  outline->Change(mesh);
  // Triangles are drawn in order, so the first one is at the bottom. The outline's own opacity of
  // 1 is multiplied by the picture's 0.5, which gives 0x80.
  EXPECT_EQ(mesh.corners[mesh.triangles.front()].color, 0x80000000);
  EXPECT_EQ(mesh.corners[mesh.triangles.back()].color, 0x80FFFFFF);  // the outline lies below the picture itself
  // The 1.3 pixels are rounded to one, and one pixel is 1.5 units at this scale.
  EXPECT_FLOAT_EQ(mesh.corners[4].at.x, 1.5f);  // 2 units make 1.3 pixels
}

// Letters are drawn on whole pixels, wherever their node is.
TEST(TextPicture, StandsOnWholePixels) {
  {
    Window window({.width = 300, .height = 200, .headless = true});
    Scene::Add("Camera")->Add<Camera>()->clear = CameraClear::Color;
    Ref<Node> root = Scene::AddRect("Root", nullptr);
    root->Add<Canvas>();
    Ref<Text> text = ScreenTest::AddBox("Text", root, {100, 100, 1000, 200})->Add<Text>();
    text->fontSize = 150;
    text->text = "Wá红";
    // Counts how often each value of the first colour byte occurs. The counts don't depend on
    // where the text is, but letters between pixels would get other shades at their edges.
    auto pixels = [&](Vec2 place) {
      text->node->GetRect()->SetAnchoredPosition(place);
      ScreenTest::Frame();
      Ref<Texture> picture = GraphicsDevice::Current().Read();
      std::array<int, 256> shades{};
      for (size_t i = 0; i < picture->pixels.size(); i += 4) ++shades[picture->pixels[i]];
      return shades;
    };
    auto drawn = pixels({100, 100});
    // Makes sure that something was drawn, as empty pictures would be equal too.
    EXPECT_GT(drawn[255], 100);
    for (Vec2 place : {Vec2(101, 103), Vec2(133.3f, 91.7f), Vec2(250, 300)}) EXPECT_EQ(pixels(place), drawn);
  }
  Scene::Stop();
}
