#include "tests/ui/panels.h"
#include "tests/until.h"
#include "ui/pictures/simage.h"

struct IconTest : PanelsTest {
  IconTest() {
    MsgWriter lamp, sword;
    Write(lamp, SpriteData{.Texture = "sheet", .Area = {0, 0, 4, 2}});
    Write(sword, SpriteData{.Texture = "sheet", .Area = {4, 0, 4, 2}});
    Put("ui/texture/icons.bundle",
        {{"lamp", "Sprite", lamp.data}, {"sword", "Sprite", sword.data},
            {"sheet", "Texture", Texture::Save(*Texture::Make(8, 2))}});
  }
  void SetUp() override {
    Scene::Stop();  // so that the tables are loaded again
    tables.Add("icon_cfg", "assetName\tbundleName\nlamp\ticons\nsword\ticons\n");
    Tables::Load();
  }
  static Ref<SImage> Add(Ref<Sprite> own = nullptr) {
    Ref<Node> node = Scene::AddRect("Icon", nullptr);
    node->Add<Image>()->sprite = own;
    return node->Add<SImage>();
  }
  static std::string Shown(const Ref<SImage>& image) {
    Ref<Image> widget = image->node->Get<Image>();
    return !widget->IsEnabled() ? "off" : widget->sprite ? std::to_string(int(widget->sprite->area.x)) : "none";
  }
};

TEST_F(IconTest, AreShownByNameOnceTheyHaveCome) {
  Ref<Sprite> own = Sprite::Make(Texture::Make(9, 9));
  own->area.x = 100;
  Ref<SImage> image = Add(own), bare = Add();
  EXPECT_EQ(Shown(image) + " " + Shown(bare), "100 off");
  image->SetSpriteName("lamp");
  EXPECT_EQ(Shown(image), "100");
  Comes([&] { return Shown(image) != "100"; }, [] { Scene::Frame(0.01); });
  EXPECT_EQ(Shown(image), "0");
  bare->SetSpriteName("sword");
  EXPECT_EQ(Shown(bare), "4");  // at once, because its sheet of pictures is loaded
  bare->SetSpriteName("unknown");
  EXPECT_EQ(Shown(bare), "4");
  image->SetSpriteName("");
  bare->SetSpriteName("");
  EXPECT_EQ(Shown(image) + " " + Shown(bare), "100 off");
  std::string error;
  // Closed, because none of its pictures is shown.
  EXPECT_FALSE(AssetLoadManager::GetLoadedAssetBundle("ui/texture/icons.bundle", error));
}

TEST_F(IconTest, CoverTheScreen) {
  Ref<Node> screen = Scene::AddRect("Screen", nullptr);
  struct {
    Vec2 screen;
    float scale;
  } cases[] = {{{200, 100}, 1.5f}, {{100, 100}, 4 / 3.0f}};
  for (auto& [size, scale] : cases) {
    screen->GetRect()->SetSize(size);
    Ref<Node> panel = Scene::AddRect("Panel", screen);  // beside a notch
    panel->GetRect()->SetSize(size - Vec2(20, 0));
    Ref<Node> node = Scene::AddRect("Picture", panel);
    node->Add<Image>()->sprite = Sprite::Make(Texture::Make(4, 3));
    node->SetLocalScale(Vec3(2));  // the node's own scale must stay
    CoverScreen(*node->Get<Image>());
    CoverScreen(*node->Get<Image>());
    EXPECT_FLOAT_EQ(node->LocalScale().x, 2 * scale);
  }
}
