/*
 * Draws canvases in memory, compares single pixels with the colours they should have, and counts
 * draw batches. Add() puts a picture into the tree, Take() runs a frame and reads the image back,
 * and Expect() looks at that copy, so changes show only after another Take(). Pixels count from
 * the lower left.
 */
#include "platform/draw/renderer.h"
#include "platform/widgets/canvas_group.h"
#include "platform/window/window.h"
#include "tests/widgets/screen.h"

static constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, black{0, 0, 0, 1};

// Draws canvases in memory, and checks their pixels. A canvas unit is one pixel.
struct CanvasPictureTest : testing::Test {
  Window window{{.width = 192, .height = 108, .headless = true}};
  Ref<Node> root = Scene::AddRect("Root", nullptr);
  Ref<Sprite> frame;  // 6 x 6: a red frame, 2 wide, around green
  Ref<Texture> picture;

  void SetUp() override {
    Ref<Canvas> canvas = root->Add<Canvas>();
    canvas->design = {192, 108};
    ScreenTest::Frame();
    canvas->camera->clear = CameraClear::Color;
    Ref<Texture> texture = Texture::Make(6, 6, red);
    texture->smooth = false;
    for (int y : {2, 3})
      for (int x : {2, 3}) {
        texture->pixels[(y * 6 + x) * 4] = 0;
        texture->pixels[(y * 6 + x) * 4 + 1] = 255;
      }
    frame = Sprite::Make(texture);
    frame->cuts = {2, 2, 2, 2};
  }
  // This fixture isn't a ScreenTest and only borrows its static helpers, so it ends the scene
  // itself.
  void TearDown() override { Scene::Stop(); }

  Ref<Image> Add(Box2 area, Color color = {}, Ref<Node> parent = nullptr) {
    auto image = ScreenTest::AddImage("Image", parent ? parent : root, area);
    image->color = color;
    return image;
  }
  void Take() {
    ScreenTest::Frame();
    picture = GraphicsDevice::Current().Read();
  }
  void Expect(int x, int y, Color wanted, const char* what) {
    Color is = picture->PixelAt(x, y);
    // The largest difference of the three colours counts, and alpha is left out. 0.02 is about 5
    // steps of 255, which leaves room for rounding.
    float off = std::max({std::abs(is.r - wanted.r), std::abs(is.g - wanted.g), std::abs(is.b - wanted.b)});
    EXPECT_LT(off, 0.02f) << what << " at " << x << ' ' << y << ": " << is.r << ' ' << is.g << ' ' << is.b;
  }
};

TEST_F(CanvasPictureTest, FramesKeepTheirEdgesAndFillsShowAPart) {
  Add({10, 10, 40, 20})->sprite = frame;
  Add({60, 10, 40, 20})->sprite = frame;
  auto stretched = Add({110, 10, 60, 60});
  stretched->sprite = frame;
  // Scales the whole sprite, here by 10, so that the edge is 20 pixels wide and reaches to 130.
  // The two above keep an edge of 2.
  stretched->kind = ImageKind::Stretched;
  auto bar = Add({10, 40, 40, 20});
  bar->sprite = frame;
  bar->fill = ImageFill::Horizontal;
  bar->fillAmount = 0.5f;
  auto clock = Add({60, 40, 40, 40}, blue);
  clock->fill = ImageFill::Radial;
  clock->fillAmount = 0.375f;  // from the top clockwise to the lower right
  auto tiles = Add({10, 80, 12, 12});
  tiles->sprite = frame;
  // Tiles of 6 pixels repeat from the lower left: pixel 18 is 8 from the left, which is 2 within
  // the second tile, so green.
  tiles->kind = ImageKind::Tiled;
  Take();
  Expect(11, 20, red, "frame");
  Expect(12, 12, green, "within the frame");
  Expect(47, 27, green, "within the frame");
  Expect(48, 28, red, "frame");
  Expect(125, 40, red, "stretched frame");
  Expect(135, 40, green, "within the stretched frame");
  Expect(29, 50, green, "filled half");
  Expect(31, 50, black, "empty half");
  Expect(85, 75, blue, "first eighth");
  Expect(95, 65, blue, "second eighth");
  Expect(95, 55, blue, "third eighth");
  Expect(85, 45, black, "fourth eighth");
  Expect(75, 75, black, "last eighth");
  Expect(12, 82, green, "first tile");
  Expect(14, 82, red, "its edge");
  Expect(18, 88, green, "last tile");
}

TEST_F(CanvasPictureTest, OrderMasksAndOpacityHoldWhateverIsBatched) {
  auto view = ScreenTest::AddBox("View", root, {10, 10, 50, 50});
  view->Add<RectMask>();
  Add({-5, 0, 100, 20}, red, view);
  auto group = Add({0, 20, 20, 20}, green, view)->node->Add<CanvasGroup>();
  group->opacity = 0.5f;
  // Three layers with two textures. The middle one must stay between the others.
  Add({100, 10, 40, 40}, red);
  Add({110, 10, 40, 40})->sprite = frame;
  Add({120, 10, 40, 40}, blue);
  auto panel = Add({130, 20, 10, 10}, green);
  auto canvas = panel->node->Add<Canvas>();
  canvas->ownOrder = true;
  canvas->sortingOrder = 5;
  // First in the tree would be the lowest, but the canvas's own order of 5 keeps it above the blue
  // picture.
  panel->node->SetAsFirst();
  Take();
  Expect(11, 11, red, "in the mask");
  Expect(8, 11, black, "left of the mask");
  Expect(61, 11, black, "right of the mask");
  Expect(12, 35, {0, 0.5f, 0, 1}, "half clear");
  Expect(105, 30, red, "lowest");
  Expect(115, 30, green, "middle above lowest");
  Expect(125, 30, blue, "highest above middle");
  Expect(135, 25, green, "a canvas with a higher order");
  // Plain, frame, plain. The pictures in the mask and in the half clear group join the first
  // batch, so neither mask nor opacity costs one; the panel is in its own canvas.
  EXPECT_EQ(root->Get<Canvas>()->Batches().size(), 3u);
}

TEST_F(CanvasPictureTest, CanvasesOfOneOrderFollowTheTreeAndTakeOverWhatIsAround) {
  auto view = ScreenTest::AddBox("View", root, {0, 0, 60, 60});
  view->Add<RectMask>();
  view->Add<CanvasGroup>()->opacity = 0.5f;
  for (Color color : {red, green}) {  // each panel needs two draw calls
    auto panel = Add({10, 10, 80, 80}, color, view);
    Add({10, 10, 20, 20}, {}, panel->node)->sprite = frame;
    panel->node->Add<Canvas>()->ownOrder = true;
  }
  Take();
  // Red at half opacity over black is 0.5, and half of that remains under the green.
  Expect(15, 15, {0.25f, 0.5f, 0, 1}, "green over red, both half clear");
  Expect(70, 70, black, "outside the mask");
  view->Child(1)->SetAsFirst();
  view->Get<CanvasGroup>()->opacity = 1;
  Take();
  Expect(15, 15, red, "now red is the last");
}

TEST_F(CanvasPictureTest, RowsOfAListShareTheirBatches) {
  Ref<Sprite> icon = Sprite::Make(Texture::Make(4, 4, blue));
  for (int i = 0; i < 10; ++i) {
    auto row = Add({0, i * 10.0f, 100, 9});
    row->sprite = frame;
    Add({5, 0, 8, 8}, {}, row->node)->sprite = icon;
    Add({80, 0, 8, 8}, {}, row->node)->sprite = frame;
  }
  Take();
  // In the order of the tree, the textures would alternate and need 21 batches. Pictures that
  // don't overlap can change places: rows are 9 high at steps of 10, and the icon ends at 13, far
  // from the picture at 80.
  EXPECT_EQ(root->Get<Canvas>()->Batches().size(), 2u);
}

// Objects behind large solid pictures aren't drawn, even in the world. The result must look the same.
TEST_F(CanvasPictureTest, SolidPicturesHideWhatIsBehindThemAndNothingElse) {
  root->Get<Canvas>()->design = {1920, 1080};  // a pixel is ten units
  // Clears only the depth, so that what the world's camera has drawn stays visible around the
  // canvas's pictures.
  root->Get<Canvas>()->camera->clear = CameraClear::Depth;
  Ref<Camera> world = Scene::Add("World")->Add<Camera>();
  world->background = red;
  Ref<MeshRenderer> wall = Scene::Add("Wall")->Add<MeshRenderer>();  // fills the whole view
  wall->mesh = New<Mesh>();
  wall->mesh->positions = {{-50, -50, 9}, {-50, 50, 9}, {50, 50, 9}, {50, -50, 9}};
  wall->mesh->parts = {{0, 1, 2, 0, 2, 3}};
  wall->mesh->FitBounds();
  wall->materials = {New<Material>("Plain")};
  wall->materials[0]->SetColor("_Color", red);

  Add({0, 0, 1000, 1080}, blue);
  Ref<Image> page = Add({400, 100, 1200, 800});
  Ref<Texture> paper = Texture::Make(6, 6, green);
  paper->pixels[3] = 0;  // its lower left corner is transparent
  page->sprite = Sprite::Make(paper);
  page->sprite->solidFrom = 1;
  page->sprite->cuts = {2, 2, 2, 2};
  page->kind = ImageKind::Stretched;
  Add({700, 300, 600, 400}, {0, 0, 0, 0.5f});
  // The points are on the blue picture, the wall, the page's transparent corner, the page above
  // blue, and the shade above the page, just right of the blue picture, whose edge is at pixel
  // 100.
  auto expect = [&](Color atItsCorner, Color on, Color underShade, const char* what) {
    Take();
    Expect(20, 50, blue, what);
    Expect(180, 50, red, what);
    Expect(43, 12, atItsCorner, what);
    Expect(50, 80, on, what);
    Expect(100, 50, underShade, what);
  };
  expect(blue, green, {0, 0.5f, 0, 1}, "the page");
  // Blue and the page; the shade is half clear and hides nothing. The page's cover must leave out
  // its transparent corner, or the blue there would be missing.
  EXPECT_EQ(root->Get<Canvas>()->Drawing().covers.size(), 2u);
  page->color = Color{1, 1, 1, 0.5f};
  // Half green over blue gives 0, 0.5, 0.5. Under the shade it is half green over red, 0.5, 0.5,
  // 0, which the shade halves.
  expect(blue, {0, 0.5f, 0.5f, 1}, {0.25f, 0.25f, 0, 1}, "one sees through it");
  page->node->SetActive(false);
  expect(blue, blue, {0.5f, 0, 0, 1}, "without it");
}
