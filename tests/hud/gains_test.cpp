// What the player has gained.
#include "hud/gains/pick_item_cell.h"
#include "tests/hud/hud.h"

TEST_F(HudTest, PowerThatRisesIsTold) {
  constexpr const char* rise = "CombatPromotePanel";
  Set({{"FightPower", int64_t(10000)}});
  OpenPanel(rise, UILAYER::LOW);
  struct Case { int64_t power; std::string told; } cases[] = {{9800, "-"}, {10200, "+400"}, {10700, "+500"}, {10700, "+500"}, {10000, "+500"}};
  for (auto& [power, told] : cases) {
    Set({{"FightPower", power}});
    Run(0.1f);
    EXPECT_EQ(TextOf(rise, "m_fightPower"), told) << power;
  }
  Run(3);
  EXPECT_EQ(TextOf(rise, "m_fightPower"), "-");
}

TEST_F(HudTest, AGainedThingFliesBackIntoItsPool) {
  Ref<Node> pattern = Scene::AddRect("Cell", nullptr), stars = Scene::AddRect("star", pattern);
  for (int i = 0; i < 3; ++i) Scene::AddRect("Star", stars)->SetActive(false);
  Ref<PickItemCell> cell = pattern->Add<PickItemCell>();
  cell->panelData = R"({"star": {"path": "star", "name": "Rect"}})";
  cell->m_tween = pattern->Add<SimpleTween>();
  cell->m_itemAni = {Curve::Linear(), Curve::Linear()};
  Ref<LoopViewPool> pool = Scene::AddRect("Pool", nullptr)->Add<LoopViewPool>();
  pool->cell = cell;

  Ref<PickItemCell> gained = pool->FetchItem<PickItemCell>();
  auto shown = [&] { return std::ranges::count_if(gained->node->Find("star")->Children(), [](auto& star) { return star->IsActiveSelf(); }); };
  gained->Execute("sabre", 4, 2, {Vec2(0), Vec2(0, 100)}, {1, 0}, 0);
  EXPECT_EQ(shown(), 2);
  Run(1.2f);
  EXPECT_EQ(shown(), 0);
  EXPECT_FALSE(gained->node->IsActiveSelf());
  EXPECT_EQ(pool->FetchItem<PickItemCell>(), gained);
}
