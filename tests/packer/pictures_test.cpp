#include "packer/pictures/atlas.h"

#include "packer/pictures/icon.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"
#include "platform/draw/png.h"
#include "tests/packer/content.h"

using Pictures = ContentTest;

TEST_F(Pictures, KeepTheirCutsAndPixels) {
  Ref<Sprite> button = Load<Sprite>("ui/texture/basic_ui.bundle", "button_primary");
  EXPECT_EQ(button->Size(), Vec2(64, 88));
  EXPECT_EQ(button->cuts, Vec4(24, 28, 24, 24));
  Texture file;
  ReadPng(Files::Read("content/pictures/basic_ui/button_primary.png"), file);
  for (auto [x, y] : {std::pair(0, 0), {32, 40}, {63, 80}, {12, 80}}) EXPECT_EQ(button->PixelAt(x, y), file.PixelAt(x, y)) << x << " " << y;

  Ref<Sprite> weave = Load<Sprite>("ui/texture/basic_ui.bundle", "weave");
  EXPECT_TRUE(weave->texture->repeats);
  EXPECT_EQ(weave->texture->width, 256);
}

TEST_F(Pictures, ShareTexturesWithoutTouching) {
  std::map<Texture*, std::vector<Box2>> taken;
  for (auto& name : Bundle::Find("ui/texture/item_ui.bundle")->AssetNames()) {
    if (name.starts_with("item_ui")) continue;
    Ref<Sprite> sprite = Load<Sprite>("ui/texture/item_ui.bundle", name);
    Box2 area = sprite->area;
    for (const Box2& other : taken[sprite->texture.get()])
      EXPECT_TRUE(area.x >= other.Right() + 4 || other.x >= area.Right() + 4 || area.y >= other.Top() + 4 || other.y >= area.Top() + 4) << name;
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
  EXPECT_EQ(bundles["page"] + " " + bundles["health potion"] + " " + bundles["Loading_3"], "basic_ui item_ui loading_3");
  EXPECT_EQ(Load<Texture>("ui/texture/loading_3.bundle", "Loading_3")->width, 1920);
}

TEST(Icons, AreTintedAndShaded) {
  Ref<Texture> icon = DrawIcon("<path fill='currentColor' d='M0 0h512v512H0z'/>", TintOf("gold"), 132);
  auto expect = [&](int y, float r, float g, float b) {
    Color at = icon->PixelAt(66, y);
    EXPECT_NEAR(at.r * 255, r, 2);
    EXPECT_NEAR(at.g * 255, g, 2);
    EXPECT_NEAR(at.b * 255, b, 2);
  };
  expect(128, 0xF3, 0xC7, 0x66);
  expect(5, 0.74f * 0xF3 + 0.26f * 26, 0.74f * 0xC7 + 0.26f * 40, 0.74f * 0x66 + 0.26f * 51);
  EXPECT_NEAR(icon->PixelAt(66, 1).a, 0.5f, 0.02f);  // the shadow
}
