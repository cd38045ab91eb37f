#include <SDL.h>
#include <gtest/gtest.h>

#include "platform/draw/facets.h"
#include "platform/draw/gl/gl_program.h"
#include "platform/draw/light.h"
#include "platform/draw/png.h"
#include "platform/draw/renderer.h"
#include "platform/draw/sun_view.h"
#include "platform/window/window.h"
#include "tests/until.h"

// Draws pictures in memory and checks their pixels. There is some tolerance, because drivers differ.
struct PictureTest : testing::Test {
  Window window{{.width = 200, .height = 100, .headless = true}};
  Ref<Camera> camera = Scene::Add("camera")->Add<Camera>();

  void SetUp() override {
    ResetLogCounts();
    camera->orthographic = true;  // 20 x 10 units, so that a unit is ten pixels
    camera->clear = CameraClear::Color;
    camera->node->SetPosition({0, 0, -10});
  }
  void TearDown() override {
    EXPECT_EQ(CountedLogs().errors, 0) << CountedLogs().lastError;
    Scene::Stop();
  }

  // A rectangle that faces the camera. The corners of a front side run clockwise.
  static Ref<Mesh> MakeQuad(float width, float height, Color color) {
    Ref<Mesh> mesh = New<Mesh>();
    float x = width / 2, y = height / 2;
    mesh->positions = {{-x, -y, 0}, {-x, y, 0}, {x, y, 0}, {x, -y, 0}};
    mesh->normals.assign(4, {0, 0, -1});
    mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    mesh->colors.assign(4, PackColor(color));
    mesh->parts = {{0, 1, 2, 0, 2, 3}};
    mesh->FitBounds();
    return mesh;
  }
  static Ref<MeshRenderer> AddQuad(Vec3 at, float width, float height, Color color, std::string shader = "Plain") {
    Ref<MeshRenderer> renderer = Scene::Add("quad")->Add<MeshRenderer>();
    renderer->mesh = MakeQuad(width, height, color);
    renderer->materials = {New<Material>(std::move(shader))};
    renderer->node->SetPosition(at);
    return renderer;
  }

  Ref<Texture> Take() {
    Cameras::DrawAll();
    return GraphicsDevice::Current().Read();
  }
  static void Expect(Ref<Texture> picture, int x, int y, Color wanted, const char* what) {
    Color is = picture->PixelAt(x, y);
    Vec4 off = glm::abs(Vec4(is.r, is.g, is.b, is.a) - Vec4(wanted.r, wanted.g, wanted.b, wanted.a));
    EXPECT_TRUE(glm::all(glm::lessThan(off, Vec4(0.02f))))
        << what << " at " << x << ' ' << y << ": " << is.r << ' ' << is.g << ' ' << is.b << ' ' << is.a;
  }
};
static constexpr Color black{0, 0, 0, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white{1, 1, 1, 1};

TEST_F(PictureTest, ShowsWhatStandsWhere) {
  AddQuad({-9, -4, 0}, 2, 2, red);                    // lower left
  AddQuad({9, 4, 0}, 2, 2, green);                    // upper right
  AddQuad({0, 0, 5}, 4, 4, blue);                     // hidden by the next one
  AddQuad({1, 0, 0}, 2, 4, white);                    // in front of it
  AddQuad({-5, 0, 0}, 2, 2, red)->node->SetEuler({0, 180, 0});       // seen from behind, so it isn't drawn
  AddQuad({5, 0, 0}, 2, 2, green)->node->SetLocalScale({-1, 1, 1});  // mirrored, but its front stays the front
  Ref<Texture> picture = Take();
  Expect(picture, 10, 10, red, "lower left");
  Expect(picture, 190, 90, green, "upper right");
  Expect(picture, 90, 50, blue, "behind");
  Expect(picture, 110, 50, white, "before");
  Expect(picture, 50, 50, black, "back");
  Expect(picture, 150, 50, green, "mirrored");
}

TEST_F(PictureTest, BlendsInTheRightOrder) {
  AddQuad({0, 0, 5}, 20, 10, red);
  // Added from near to far, but drawn from far to near.
  AddQuad({0, 0, 0}, 2, 2, {0, 0, 1, 0.5f}, "Effects/Blended");
  AddQuad({0, 0, 1}, 2, 2, {0, 1, 0, 0.5f}, "Effects/Blended");
  Expect(Take(), 100, 50, {0.25f, 0.25f, 0.5f, 1}, "near over far");
  AddQuad({5, 0, 0}, 2, 2, {0, 1, 0, 0.5f}, "Effects/Additive");
  AddQuad({-5, 0, 0}, 2, 2, green);
  AddQuad({-5, 0, 2}, 2, 2, blue, "Effects/Blended")->sortingOrder = 1;
  AddQuad({-8, 0, 2}, 2, 2, blue, "UI/DefaultETC1-Gray")->sortingOrder = 1;
  Ref<MeshRenderer> faded = AddQuad({8, 0, 0}, 2, 2, {1, 1, 1, 0}, "World/Alternative/See Through/Solid");
  faded->OwnMaterial()->SetColor("_Color", {1, 1, 1, 0.25f});
  Ref<Texture> picture = Take();
  Expect(picture, 150, 50, {1, 0.5f, 0, 1}, "light added");
  Expect(picture, 50, 50, green, "hidden by what stands before it, drawn later or not");
  Expect(picture, 20, 50, blue, "the interface looks at no depth");
  Expect(picture, 180, 50, {1, 0.25f, 0.25f, 1}, "see-through");
}

TEST_F(PictureTest, DrawsTheInterfaceGrey) {
  Ref<Texture> letter = Texture::Make(2, 2);
  letter->alphaOnly = true;
  letter->smooth = false;
  letter->pixels = {255, 0, 0, 255};  // only the lower left and the upper right quarter are filled
  struct Canvas : DrawSource {
    std::vector<DrawItem> own;
    void Collect(const Camera&, std::vector<DrawItem>& items) override {
      items.insert(items.end(), own.begin(), own.end());
    }
  };
  Ref<Mesh> left = MakeQuad(4, 4, green), right = MakeQuad(4, 4, green);
  Material plain("UI/DefaultETC1-Gray");
  ShaderValues grey;
  grey.SetFloat("_Gray", 1);
  auto At = [](float x) { return Placement({x, 0, 0}, Quat(1, 0, 0, 0), Vec3(1)); };
  DrawItem item{.mesh = left.get(), .material = &plain, .texture = letter.get(), .world = At(-5)};
  DrawItem pale{.mesh = right.get(), .material = &plain, .overrides = &grey, .world = At(5)};
  Scene::Add("canvas")->Add<Canvas>()->own = {item, pale};
  Ref<Texture> picture = Take();
  Expect(picture, 40, 40, green, "letter");
  Expect(picture, 40, 60, black, "gap in the letter");
  Expect(picture, 60, 60, green, "letter");
  Expect(picture, 150, 50, {0.4935f, 0.4935f, 0.4935f, 1}, "grey");
}

TEST_F(PictureTest, FacetsKeepTheirColoursWhenTheyShareCorners) {
  Ref<Mesh> many = New<Mesh>();  // 8 x 8 squares, each with its own colour
  auto colorOf = [](int x, int y) { return Color{float(x) / 8, float(y) / 8, float((x + y) % 2), 1}; };
  for (int i = 0; i < 64; ++i) {
    const Ref<Mesh> one = MakeQuad(1, 1, colorOf(i % 8, i / 8));
    for (uint32_t corner : one->parts[0]) {
      many->parts[0].push_back(uint32_t(many->positions.size()));
      many->positions.push_back(one->positions[corner] + Vec3(i % 8 - 3.5f, i / 8 - 3.5f, 0));
      many->normals.push_back({0, 0, -1});
      many->colors.push_back(one->colors[0]);
    }
  }
  Ref<MeshRenderer> shown = AddQuad({0, 0, 0}, 1, 1, red);
  shown->mesh = ShareCorners(*many);
  ASSERT_TRUE(shown->mesh);
  EXPECT_LT(shown->mesh->positions.size(), many->positions.size() / 2);
  const Ref<Texture> picture = Take();
  for (int i = 0; i < 64; ++i)
    for (int side : {-2, 2})
      Expect(picture, 65 + i % 8 * 10 + side, 15 + i / 8 * 10 - side, colorOf(i % 8, i / 8), "facet");
  many->colors[1] = 0;
  EXPECT_FALSE(ShareCorners(*many)) << "one triangle has two colours";
}

TEST_F(PictureTest, ClipsEffectsInPanelsToTheirArea) {
  AddQuad({0, 0, 0}, 8, 8, green, "Effects/Blended")->OwnMaterial()->SetVector("_Area", {-2, -5, 5, 1});
  Ref<Texture> picture = Take();
  for (auto [x, y, wanted] : {std::tuple{82, 50, true}, {78, 50, false}, {135, 58, true}, {100, 63, false}})
    EXPECT_EQ(picture->PixelAt(x, y).g > 0.5f, wanted) << x << ' ' << y;
}

TEST_F(PictureTest, BendsSkinsWithTheirBones) {
  Ref<SkinnedRenderer> figure = Scene::Add("figure")->Add<SkinnedRenderer>();
  figure->mesh = MakeQuad(2, 4, white);
  figure->materials = {New<Material>("Plain")};
  // The first bone moves the foot, the second one the head.
  figure->mesh->bones = {0, 1, 1, 0};
  figure->mesh->weights.assign(4, {1, 0, 0, 0});
  figure->mesh->bindPoses = {Mat4(1), glm::inverse(Placement({0, 2, 0}, Quat(1, 0, 0, 0), Vec3(1)))};
  Ref<Node> head = Scene::Add("head", figure->node);
  head->SetLocalPosition({4, 2, 0});  // two units higher than at rest, four to the right
  figure->bones = {nullptr, head};    // an empty entry stands for the figure's own node
  figure->node->SetPosition({-5, 0, 0});
  Ref<SkinnedRenderer> other = Scene::Add("other")->Add<SkinnedRenderer>();
  other->mesh = figure->mesh;
  other->materials = figure->materials;
  other->bones = {nullptr, Scene::Add("head", other->node)};
  other->bones[1]->SetLocalPosition({0, 2, 0});
  other->node->SetPosition({5, 0, 0});
  const int64_t before = GraphicsDevice::Current().work.calls;
  Ref<Texture> picture = Take();
  EXPECT_EQ(GraphicsDevice::Current().work.calls - before, 1);
  Expect(picture, 150, 50, white, "the other one stands straight");
  Expect(picture, 50, 31, white, "the foot stays");
  Expect(picture, 90, 69, white, "the head has moved");
  Expect(picture, 50, 60, black, "where the head was");
}

TEST_F(PictureTest, CamerasDrawIntoTexturesUprightAndInTheirOrder) {
  Ref<RenderTexture> target = RenderTexture::Make(64, 64, 2);
  Ref<Camera> inner = Scene::Add("inner")->Add<Camera>();
  inner->orthographic = true;
  inner->orthographicSize = 1;
  inner->target = target;
  inner->node->SetPosition({0, 100, -5});
  inner->clear = CameraClear::Color;
  inner->background = {0, 0, 0, 0};
  AddQuad({-0.5f, 99.5f, 0}, 1, 1, red);  // the lower left quarter of the picture
  Ref<MeshRenderer> shown = AddQuad({0, 0, 0}, 4, 4, white);
  shown->OwnMaterial()->SetTexture("_MainTex", target);
  inner->depth = -1;  // draws before the camera that shows the texture
  Ref<Texture> picture = Take();
  Expect(picture, 90, 40, red, "lower left");
  Expect(picture, 90, 60, black, "upper left");
  Expect(picture, 110, 40, black, "lower right");
  Expect(GraphicsDevice::Current().Read(target), 16, 48, {0, 0, 0, 0}, "clear");
  inner->background = {0, 1, 0, 0.5f};
  shown->OwnMaterial()->shader = "UI/DefaultETC1-Gray";
  Expect(Take(), 110, 40, {0, 0.5f, 0, 1}, "half clear over black");
  Expect(GraphicsDevice::Current().Read(target), 16, 48, {0, 1, 0, 0.5f}, "half clear");

  inner->SetEnabled(false);
  inner->background = blue;
  Expect(Take(), 110, 40, {0, 0.5f, 0, 1}, "switched off");
  inner->Render();
  Expect(Take(), 110, 40, blue, "drawn by hand");
}

TEST_F(PictureTest, ShowsMissingMaterialsAndSaysSoOnce) {
  AddQuad({-5, 0, 0}, 2, 2, green)->materials.clear();
  AddQuad({5, 0, 0}, 2, 2, green, "Nothing/Of This Name");
  Take();
  Ref<Texture> picture = Take();
  for (int x : {46, 146}) EXPECT_FALSE(picture->PixelAt(x, 46) == black || picture->PixelAt(x, 46) == green) << x;
  EXPECT_EQ(CountedLogs().errors, 2);
  ResetLogCounts();
}

TEST_F(PictureTest, FollowsChangesOfMeshesTexturesAndSize) {
  Ref<MeshRenderer> quad = AddQuad({0, 0, 0}, 2, 2, white);
  Ref<Texture> texture = Texture::Make(1, 1, red);
  quad->OwnMaterial()->SetTexture("_MainTex", texture);
  Expect(Take(), 100, 50, red, "at first");
  texture->pixels = {0, 255, 0, 255};
  texture->Changed();
  for (Vec3& corner : quad->mesh->positions) corner.x += 5;
  quad->mesh->Changed();
  quad->mesh->FitBounds();
  window.SetSize({400, 200});
  Ref<Texture> picture = Take();
  ASSERT_EQ(picture->width, 400);
  Expect(picture, 300, 100, green, "moved, painted and twice as large");
  Expect(picture, 200, 100, black, "where it was");
}

TEST_F(PictureTest, SolidThingsKeepTheSunAway) {
  Ref<Surroundings> day = Scene::Add("day")->Add<Surroundings>();
  day->toSun = {1, 1, 0};
  day->fogMost = 0;
  camera->orthographic = false;
  camera->clear = CameraClear::Sky;
  camera->node->SetPosition({0, 14, -9});
  camera->node->LookAt({0, 0, 0});
  auto addRoof = [](Vec3 at, float size) {
    Ref<MeshRenderer> roof = AddQuad(at, size, size, white, "World/Solid");
    roof->node->SetEuler({90, 0, 0});
    return roof;
  };
  addRoof({0, 0, 0}, 30);
  Ref<MeshRenderer> roof = addRoof({0, 3, 0}, 2);
  auto brightness = [&](const Ref<Texture>& picture, float x) {
    const Vec3 place = camera->WorldToScreen({x, 0, 0});
    return picture->PixelAt(int(place.x), int(place.y)).r;
  };
  for (bool casts : {true, false}) {
    SunView::pixels = 512;
    roof->castsShadow = casts;
    Ref<Texture> picture = Take();
    EXPECT_EQ(brightness(picture, -3) < brightness(picture, 3) - 0.2f, casts);
    SunView::pixels = 0;
    EXPECT_NEAR(brightness(Take(), 3), brightness(picture, 3), 0.02);
  }
}

TEST_F(PictureTest, GoesOnAfterTheDriverHasGivenUp) {
  Ref<MeshRenderer> quad = AddQuad({0, 0, 0}, 4, 4, white);
  quad->OwnMaterial()->SetTexture("_MainTex", Texture::Make(4, 4, green));
  GraphicsDevice::Current().shaderDetail = 200;
  Expect(Take(), 100, 50, green, "before");
  SDL_Event reset{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&reset);
  EXPECT_GT(GraphicsDevice::Current().work.calls, 0);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 99);  // as if the driver weren't ready yet
  for (int i = 0; i < 10; ++i) window.TakeEvents();
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  EXPECT_EQ(GraphicsDevice::Current().work.calls, 0);
  ResetLogCounts();
  EXPECT_TRUE(Comes([&] { return Take()->PixelAt(100, 50).g > 0.9f; }, [&] { window.TakeEvents(); }));
  Expect(Take(), 100, 50, green, "after");
  EXPECT_EQ(GraphicsDevice::Current().Width(), 200);
  EXPECT_EQ(GraphicsDevice::Current().shaderDetail, 200);
}

TEST_F(PictureTest, TheDriverTakesEveryShader) {
  for (const Shader* shader : AllShaders())
    for (unsigned switches : {0u, unsigned(Textured), unsigned(Faceted), unsigned(Skinned | Faceted)})
      for (unsigned quality : {0u, unsigned(Simpler)})
        EXPECT_NO_THROW(GlProgram(*shader, switches | quality)) << shader->name << " " << (switches | quality);
  GraphicsDevice::Current().WarmUp();
  for (int i = 0; i < 100; ++i) GraphicsDevice::Current().Present();  // compiles the usual shaders one by one
  Ref<MeshRenderer> quad = AddQuad({0, 0, 0}, 2, 2, white, "Rivi03/Player");
  quad->OwnMaterial()->keywords.insert("PER_OBJECT_LIGHTING");
  quad->OwnMaterial()->SetColor("_CharacterLightColor2", red);
  quad->OwnMaterial()->SetVector("_CharacterLightDir2", {0, 0, -1, 0});
  Color lit = Take()->PixelAt(100, 50);
  EXPECT_GT(lit.r, lit.b + 0.3f);
  quad->OwnMaterial()->SetColor("_FlashColor", blue);
  quad->OwnMaterial()->SetFloat("_FlashIntensity", 1);
  EXPECT_GT(Take()->PixelAt(100, 50).b, lit.b + 0.3f);
}
