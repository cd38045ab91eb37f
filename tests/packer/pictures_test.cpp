#include "packer/pictures/atlas.h"

#include "packer/pictures/icon.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"
#include "platform/draw/compressed_texture.h"
#include "platform/draw/png.h"
#include "platform/draw/renderer.h"
#include "platform/window/window.h"
#include "tests/packer/content.h"

using Pictures = ContentTest;

TEST_F(Pictures, KeepTheirCutsAndPixels) {
  Ref<Sprite> button = Load<Sprite>("ui/texture/basic_ui.bundle", "button_primary");
  EXPECT_EQ(button->Size(), Vec2(64, 88));
  EXPECT_EQ(button->cuts, Vec4(24, 28, 24, 24));
  Texture file;
  ReadPng(Files::Read("content/pictures/basic_ui/button_primary.png"), file);
  for (auto [x, y] : {std::pair(0, 0), {32, 40}, {63, 80}, {12, 80}})
    EXPECT_EQ(button->PixelAt(x, y), file.PixelAt(x, y)) << x << " " << y;

  Ref<Sprite> weave = Load<Sprite>("ui/texture/basic_ui.bundle", "weave");
  EXPECT_TRUE(weave->texture->repeats);
  EXPECT_EQ(weave->texture->width, 256);
}

TEST_F(Pictures, KnowWhereTheyAreSolid) {
  for (auto [name, from] : {std::pair("page", 6.0f), {"cloth", 6.0f}, {"shade", -1.0f}, {"fibre", -1.0f}}) {
    Ref<Sprite> sprite = Load<Sprite>("ui/texture/basic_ui.bundle", name);
    EXPECT_LE(sprite->solidFrom, from) << name;
    EXPECT_EQ(sprite->solidFrom < 0, from < 0) << name;
    for (int y = int(sprite->solidFrom); from > 0 && y < sprite->Size().y - sprite->solidFrom; ++y)
      for (int x = int(sprite->solidFrom); x < sprite->Size().x - sprite->solidFrom; ++x)
        ASSERT_EQ(sprite->PixelAt(x, y).a, 1) << name << " at " << x << ' ' << y;
  }
}

TEST_F(Pictures, LookTheSameFromTheBlocksThatGraphicsCardsRead) {
  Window window({.width = 256, .height = 144, .headless = true});
  Ref<Camera> camera = Scene::Add("camera")->Add<Camera>();
  camera->orthographic = true;
  camera->orthographicSize = 0.5f;
  camera->node->SetPosition({0, 0, -1});
  Ref<MeshRenderer> shown = Scene::Add("picture")->Add<MeshRenderer>();
  shown->mesh = New<Mesh>();
  shown->mesh->positions = {{-0.8f, -0.5f, 0}, {-0.8f, 0.5f, 0}, {0.8f, 0.5f, 0}, {0.8f, -0.5f, 0}};
  shown->mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  shown->mesh->parts = {{0, 1, 2, 0, 2, 3}};
  shown->mesh->FitBounds();
  Ref<Texture> seen[2];
  for (bool areRead : {false, true}) {
    CompressedTexture::areRead = areRead;
    Ref<Bundle> bundle =
        Bundle::Open("again", testing::TempDir() + "/content_test/Windows/ui/texture/door_wedding.bundle");
    Ref<Texture> texture = bundle->Load<Texture>("Door_wedding");
    EXPECT_EQ(bool(CompressedTexture::BlocksOf(*texture)), areRead);
    shown->materials = {New<Material>("UI/DefaultETC1")};
    shown->materials[0]->SetTexture("_MainTex", texture);
    Cameras::DrawAll();
    seen[areRead] = GraphicsDevice::Current().Read();
    EXPECT_FALSE(CompressedTexture::BlocksOf(*texture)) << "they have been sent";
  }
  CompressedTexture::areRead = false;
  double off = 0;
  for (size_t i = 0; i < seen[0]->pixels.size(); ++i) off += std::abs(seen[0]->pixels[i] - seen[1]->pixels[i]);
  EXPECT_LT(off / double(seen[0]->pixels.size()), 1.5);
  EXPECT_GT(seen[1]->PixelAt(128, 72).r + seen[1]->PixelAt(128, 72).g, 0.1f);
  Scene::Stop();
}

TEST_F(Pictures, ShareTexturesWithoutTouching) {
  std::map<Texture*, std::vector<Box2>> taken;
  for (auto& name : Bundle::Find("ui/texture/item_ui.bundle")->AssetNames()) {
    if (name.starts_with("item_ui")) continue;
    Ref<Sprite> sprite = Load<Sprite>("ui/texture/item_ui.bundle", name);
    Box2 area = sprite->area;
    for (const Box2& other : taken[sprite->texture.get()])
      EXPECT_TRUE(area.x >= other.Right() + 4 || other.x >= area.Right() + 4 || area.y >= other.Top() + 4 ||
          other.y >= area.Top() + 4)
          << name;
    taken[sprite->texture.get()].push_back(area);
    EXPECT_GE(std::min(area.x, area.y), 2) << name;
    EXPECT_LE(area.Right(), sprite->texture->width - 2) << name;
  }
  EXPECT_LE(taken.size(), 4u);
}

TEST_F(Pictures, AreFoundByNameThroughTheirTable) {
  const std::string table = Load<TextAsset>("configbin.bundle", "icon_cfg")->text;
  std::map<std::string, std::string> bundles;
  for (MsgReader in(table, Encoding::Plain); !in.AtEnd();) {
    std::string name(in.ReadText());
    bundles[name] = in.ReadText();
  }
  EXPECT_EQ(
      bundles["page"] + " " + bundles["health potion"] + " " + bundles["Loading_3"], "basic_ui item_ui loading_3");
  EXPECT_EQ(Load<Texture>("ui/texture/loading_3.bundle", "Loading_3")->width, 1920);
}

TEST(Icons, AreTintedWithADarkRim) {
  Ref<Texture> icon = DrawIcon("<path fill='currentColor' d='M0 0h512v512H0z'/>", TintOf("gold"), 137);
  auto expect = [&](int y, float r, float g, float b) {
    Color at = icon->PixelAt(68, y);
    EXPECT_NEAR(at.r * 255, r, 2);
    EXPECT_NEAR(at.g * 255, g, 2);
    EXPECT_NEAR(at.b * 255, b, 2);
  };
  expect(129, 0xF3, 0xC7, 0x66);
  expect(7, 0.74f * 0xF3 + 0.26f * 26, 0.74f * 0xC7 + 0.26f * 40, 0.74f * 0x66 + 0.26f * 51);
  expect(2, 0x1A, 0x28, 0x33);
}

// Measures the files that a player must download before the game starts for the first time.
TEST_F(Pictures, AndAllElseAreASmallDownload) {
  constexpr double most = 60e6;
  double all = 0;
  std::map<std::string, double> parts;
  const std::filesystem::path folder = testing::TempDir() + "/content_test/Windows";
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) {
      all += double(entry.file_size());
      parts[std::filesystem::relative(entry.path().parent_path(), folder)] += double(entry.file_size());
    }
  EXPECT_LT(all, most) << testing::PrintToString(parts);
}
