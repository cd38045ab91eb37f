#include "tests/ui/panels.h"
#include "ui/red_points/red_points.h"

TEST_F(PanelsTest, ShowTheRedPointsOfTheirTable) {
  Scene::Stop();
  tables.Add("red_point_cfg",
      "ID\tPanel\tButton\tRedPoint\tIsSingle\tClickEnd\tCustomArg\n"
      "1\tShopPanel\ta\tdot\t0\t0\t0\n2\tShopPanel\tb\tdot\t1\t1\t2\n3\tOtherPanel\ta\tdot\t1\t0\t0\n");
  Tables::Load();
  Ref<Node> panel = Scene::Add("ShopPanel");
  for (const char* name : {"a", "b"}) Scene::Add("dot", Scene::Add(name, panel));
  auto& points = RedPoints::Instance()->points;
  auto lit = [&] {
    std::string names;
    for (auto& button : panel->Children())
      if (button->Child(0)->IsActiveSelf()) names += button->name;
    return names;
  };
  struct {
    const char* parts;
    int status, part;
    const char* lit;
  } cases[] = {{"", 1, 0, "ab"}, {"", 0, 0, ""}, {"1,3", 1, 3, "ab"}, {"1,2", 1, 3, "b"}, {"", 1, 3, "b"}};
  for (auto& [parts, status, part, shown] : cases) {
    for (int id : {1, 2, 3}) points[id] = {id, status, parts};
    GameItemUtil::SetPanelAllRedPoint(panel, part);
    EXPECT_EQ(lit(), shown) << parts << " " << part;
  }
  points[1].redPointStr = "7,x,7";
  points[2] = {2, 1, "8"};
  EXPECT_EQ(GameItemUtil::GetRedPointDic("ShopPanel"), (std::vector{7, 0, 8}));

  GameItemUtil::SetRedPointClickStatu(2, true);
  GameItemUtil::SetPanelAllRedPoint(panel);
  EXPECT_EQ(lit(), "a");
  points[1].redPointStatus = 0;
  points[2].clickedThisLogin = false;
  GameItemUtil::SetPanelAllRedPointWithCustomArg(panel, 1);  // the second point has another argument
  EXPECT_EQ(lit(), "");
  GameItemUtil::SetPanelAllRedPointWithCustomArg(panel, 2);
  EXPECT_EQ(lit(), "b");
}

TEST_F(PanelsTest, ADotWithTwoReasonsIsLitWhileOneOfThemHolds) {
  Scene::Stop();
  tables.Add("red_point_cfg",
      "ID\tPanel\tButton\tRedPoint\tIsSingle\tClickEnd\tCustomArg\n"
      "1\tShopPanel\ta\tdot\t0\t1\t0\n2\tShopPanel\ta\tdot\t0\t0\t2\n3\tShopPanel\tb\tdot\t0\t0\t0\n");
  Tables::Load();
  Ref<Node> panel = Scene::Add("ShopPanel"), dot = Scene::Add("dot", Scene::Add("a", panel));
  auto& points = RedPoints::Instance()->points;
  struct {
    int first, second;
    bool clicked, lit, litOfKindOne;
  } cases[] = {{1, 0, false, true, true}, {0, 1, false, true, false}, {1, 1, true, true, false},
      {1, 0, true, false, false}, {0, 0, false, false, false}};
  for (auto& [first, second, clicked, lit, litOfKindOne] : cases) {
    points[1] = {1, first, "", clicked};
    points[2] = {2, second, ""};
    points[3] = {3, 1, ""};
    for (int last : {1, 2}) {
      GameItemUtil::SetPanelOneRedPoint(panel, points[last]);
      EXPECT_EQ(dot->IsActiveSelf(), lit) << first << second << clicked << last;
    }
    GameItemUtil::SetPanelAllRedPointWithCustomArg(panel, 1);
    EXPECT_EQ(dot->IsActiveSelf(), litOfKindOne) << first << second << clicked;
  }
}

struct ShopPanel : UIBase {
  void Init() override { FollowRedPoints(node); }
};
REGISTER(ShopPanel);

TEST_F(PanelsTest, PanelsFollowTheirRedPoints) {
  Scene::Stop();
  tables.Add("red_point_cfg", "ID\tPanel\tButton\tRedPoint\n1\tShopPanel\tClose\tdot\n2\tShopPanel\n");
  AddPanel("ShopPanel", "ShopPanel");
  Tables::Load();
  MsgWriter out;
  Write(out, bundles);
  Put("Windows", {{"AssetBundleManifest", "AssetManifest", out.data}});
  RedPoints::Instance()->points = {{1, {1, 1}}, {2, {2, 1}}};
  Ref<Node> panel = P::OpenPanel("ShopPanel")->node, dot = Scene::Add("dot", panel->Find("Close"));
  RedPoints::Change({1, 0});
  EXPECT_FALSE(dot->IsActiveSelf());
  RedPoints::Change({2, 0});
  EXPECT_TRUE(panel->IsActiveSelf()) << "a point without a place is about parts of a list";
  GameItemUtil::SetRedPointClickStatu(1, true);
  P::ClosePanel("ShopPanel");
  RedPoints::Change({1, 1});
  EXPECT_TRUE(dot->IsActiveSelf());  // closed panels are updated, too
  EXPECT_TRUE(RedPoints::Find(1)->clickedThisLogin);
}
