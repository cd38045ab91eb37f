#include "platform/assets/level.h"

#include <gtest/gtest.h>

#include "platform/assets/kinds.h"
#include "tests/until.h"

struct Lamp : Component {
  FIELD(Ref<TextAsset>, text);
  inline static int shown = 0;
  void OnEnable() override { ++shown; }
  void OnDisable() override { --shown; }
};
REGISTER(Lamp);

static std::string Roots(std::initializer_list<const char*> names) {
  std::vector<NodeData> roots;
  for (const char* name : names)
    roots.push_back({.Name = name, .Components = {{.Class = "Lamp", .Fields = {"text", "levels.bundle|words"}}}});
  MsgWriter out;
  Write(out, roots);
  return out.data;
}

struct LevelTest : testing::Test {
  const std::string path = testing::TempDir() + "levels.bundle";
  Ref<Bundle> bundle;
  LevelTest() {
    BundleFile::Write(path,
        std::vector<PackedAsset>{{"words", "TextAsset", "hi"}, {"valley", "Level", Roots({"hill", "river"})},
            {"cell", "Level", Roots({"meadow"})}, {"broken", "Level", "?"}});
    bundle = Bundle::Open("levels.bundle", path);
    Scene::Add("left from before");
    Scene::Add("player")->survivesLevels = true;
  }
  ~LevelTest() override { Scene::Stop(); }
  bool Load(const char* name, bool additive) {
    Ref<LevelLoading> loading = Levels::Load(bundle, name, additive);
    return Comes([&] { return loading->IsDone(); }, [] { Scene::Frame(0.01); }) && !loading->HasFailed();
  }
};

TEST_F(LevelTest, ComeAndGoAsAWhole) {
  EXPECT_TRUE(Load("valley", false));
  EXPECT_EQ(Lamp::shown, 2);
  EXPECT_EQ(Scene::Find("river")->Get<Lamp>()->text->text, "hi");
  EXPECT_FALSE(Scene::Find("left from before"));
  EXPECT_TRUE(Scene::Find("player"));

  EXPECT_TRUE(Load("cell", true));
  EXPECT_EQ(Lamp::shown, 3);
  Levels::Unload("cell");
  Scene::Frame(0.01);
  EXPECT_FALSE(Scene::Find("meadow"));
  EXPECT_TRUE(Load("cell", false));
  EXPECT_EQ(Lamp::shown, 1);
  EXPECT_FALSE(Levels::IsLoaded("valley"));
  Levels::LoadEmpty();
  EXPECT_EQ(Lamp::shown, 0);
}

TEST_F(LevelTest, LeaveTheOldOneWhenTheyFail) {
  EXPECT_TRUE(Load("valley", false));
  EXPECT_FALSE(Load("broken", false));
  EXPECT_FALSE(Load("missing", false));
  EXPECT_TRUE(Levels::IsLoaded("valley"));
  Ref<LevelLoading> cancelled = Levels::Load(bundle, "cell", true);
  Levels::Unload("cell");
  EXPECT_TRUE(cancelled->HasFailed());
  EXPECT_TRUE(Load("cell", true));
  EXPECT_EQ(Lamp::shown, 3);
}
