#include <gtest/gtest.h>

#include "core/helpers/catmullrom.h"
#include "core/helpers/convert.h"
#include "core/helpers/formula.h"
#include "core/helpers/layer.h"
#include "core/helpers/object_pool.h"
#include "core/helpers/transform_util.h"
#include "core/helpers/type_relation.h"
#include "platform/scene/scene.h"

TEST(Conversions, FallBackOnlyForWhatIsMissing) {
  using namespace GameConvert;
  EXPECT_EQ(IntConvert("", 7), 7);
  EXPECT_EQ(IntConvert("abc", 7), 0);
  EXPECT_EQ(IntConvert(Variant(""), 7), 0);
  EXPECT_EQ(IntConvert(Variant(), 7), 7);
  EXPECT_EQ(IntConvert(2.5f) * 10 + IntConvert(Variant(3.5)), 24);
  EXPECT_THROW(IntConvert(2147483647.5), std::out_of_range);
  EXPECT_THROW(IntConvert(int64_t(1) << 31), std::out_of_range);
  EXPECT_EQ(LongConvert(INT64_MIN) + LongConvert(-1.0), INT64_MAX);
  EXPECT_TRUE(BoolConvert("TRUE") && BoolConvert(Variant(true)) && BoolConvert("", true));
  EXPECT_FALSE(BoolConvert("yes") || BoolConvert(Variant(2)));
  EXPECT_EQ(Vector3Convert("1,,3", ','), Vec3(1, 0, 3));
  EXPECT_EQ(Vector3Convert("1,2", ','), Vec3(0));
  EXPECT_EQ(ColorConvert("1,0,0", ','), Color());
  EXPECT_EQ(ColorConvertFor16("#Ff8000"), (Color{1, 128 / 255.0f, 0, 1}));
  EXPECT_THROW(ColorConvertFor16("#FF80"), std::invalid_argument);
  EXPECT_TRUE(StringSplit("", ',').empty());
  EXPECT_TRUE(GameTools::BitTest(2, 33));
  EXPECT_EQ(GameTools::BitClear(GameTools::BitSet(int64_t(0), 63), 63), 0);
}

TEST(Formulas, AreReadAsTheTablesMeanThem) {
  struct {
    const char* text;
    double value;
  } cases[] = {
      {"2+3*4", 14},
      {"1+2-3", 0},
      {"1-2+3", -4},
      {"8-2-1", 7},
      {"10/2/5", 25},
      {"2^3^2", 512},
      {"(1 + 2) * 3", 9},
      {"-2*3", -6},
      {"2*-3", -6},
      {"((2))*(1.5+0.5)", 4},
      {"2*(1+-4.5e-10*0)+1e+2", 102},
  };
  for (auto& c : cases) EXPECT_EQ(StringToFormula::Eval(c.text), c.value) << c.text;
  for (const char* wrong : {")", "(1", "1+", "", "x", "1+)", "()"})
    EXPECT_THROW(StringToFormula::Eval(wrong), std::invalid_argument) << wrong;
}

TEST(Curves, PassThroughTheirPoints) {
  std::vector<Vec3> points;
  Catmullrom::CalcCatmulRom({0, 0, 0}, {1, 0, 0}, {2, 0, 0}, {3, 0, 0}, 4, points);
  ASSERT_EQ(points.size(), 4u);
  EXPECT_NEAR(points[1].x, 1.25, 1e-5);
  // A curve with only two different points.
  Catmullrom::CalcCatmulRom({1, 0, 0}, {1, 0, 0}, {2, 1, 0}, {2, 1, 0}, 3, points);
  EXPECT_EQ(points[0], Vec3(1, 0, 0));
  EXPECT_TRUE(points[2].x > 1 && points[2].x < 2);
}

TEST(Nodes, AreWalkedInOrder) {
  Ref<Node> root = Scene::Add("root"), list = Scene::Add("list", root);
  for (char name : std::string("abcde")) Scene::Add(std::string(1, name), list);
  TransformUtil::SetChildActive(list, 2, 10);
  EXPECT_EQ(TransformUtil::GetAcitveChildNum(list), 3);
  EXPECT_EQ(
      TransformUtil::GetAcitveChildByIndex(list, 0)->name + TransformUtil::GetAcitveChildByIndex(list, 1, true)->name,
      "cd");
  EXPECT_FALSE(TransformUtil::GetAcitveChildByIndex(list, 3));
  EXPECT_EQ(TransformUtil::GetTransformPath(root, list->Child(1)), "list/b");
  EXPECT_EQ(TransformUtil::GetTransformPath(root, root), "");
  EXPECT_EQ(Layer::Make({Layer::Default, Layer::UI}), 33u);
  Scene::Stop();
}

struct Tally : Object {
  int count = 0;
  void Reset() { count = 0; }
};

TEST(Pools, GiveBackTheLatestAndKeepNoMoreThanTheirSize) {
  ObjectPool<Tally> pool(2);
  Ref<Tally> a = New<Tally>(), b = New<Tally>(), c = New<Tally>();
  c->count = 5;
  // the pool is full: c is reset, but not kept
  pool.Put(a);
  pool.Put(b);
  pool.Put(c);
  EXPECT_EQ(c->count, 0);
  EXPECT_EQ(pool.Fetch(), b);
  pool.Put(b);
  pool.SetPoolSize(0);
  EXPECT_EQ(pool.PoolSize(), 1);
  EXPECT_EQ(pool.Fetch(), a);
  EXPECT_NE(pool.Fetch(), a);
}

ENUM(Chore, Sweep = 1, Rest, Cook);
struct Worker : Object {
  using Family = Worker;
};
struct Sweeper : Worker {};
struct Cooker : Worker {};
REGISTER_AS(Sweeper, "Sweep");
REGISTER_AS(Cooker, "Cook");

TEST(Relations, MakeTheClassOfAValue) {
  EXPECT_TRUE((TypeRelation::CreateInstance<Worker, Chore>("Cook").As<Cooker>()));
  EXPECT_FALSE((TypeRelation::CreateInstance<Worker, Chore>("Rest")));
  auto all = TypeRelation::CreateInstances<Worker, Chore>();
  ASSERT_EQ(all.size(), 4u);
  EXPECT_TRUE(all[1].As<Sweeper>() && !all[0] && !all[2]);
}
