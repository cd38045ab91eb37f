// Objects that appear and disappear around the player, such as cells of the ground and invisible walls. Also automatic
// ways.
#include "platform/physics/physics.h"
#include "play/state/scene_data_manager.h"
#include "scenes/air_wall_manager.h"
#include "scenes/scene_ground.h"
#include "scenes/streaming/scene_goods_manager.h"
#include "scenes/streaming/scene_trunk_mgr.h"
#include "scenes/ways/path_finding_manager.h"
#include "tests/world/game.h"

namespace {
struct StreamingTest : GameTest {
  StreamingTest() { Do("login Wen"); }
  static Ref<SceneTrunkMgr> Cells() { return Scene::FindByTag(SceneTrunkMgr::Tag)->Get<SceneTrunkMgr>(); }
  static std::set<int> Near(const std::vector<int>& cells) { return {cells.begin(), cells.end()}; }
  static int Standing() {  // the number of loaded cells, with hidden ones
    int count = 0;
    for (auto& top : Scene::TopNodes()) count += top->name.starts_with("Terrain_");
    return count;
  }
};

TEST_F(StreamingTest, CellsFollowThePlayerAndSomeWaitForHisReturn) {
  Enter(1002);  // 6 x 6 cells of 32 metres
  struct {
    Vec3 at;
    std::set<int> shown;
  } walk[] = {
      {{80, 0, 16}, {0, 1, 2, 3, 7, 8, 9}},  // column 2, row 0: all cells around it, and one more to the left
      {{112, 0, 16}, {1, 2, 3, 4, 8, 9, 10}},
      {{176, 0, 176}, {23, 28, 29, 33, 34, 35}},
  };
  Ref<Node> agent = Scene::Add("agent");
  agent->survivesLevels = true;
  Cells()->SetAgent(agent);
  for (auto& [at, shown] : walk) {
    agent->SetPosition(at);
    Run(0.5f);
    Until([] { return !Cells()->HasLoadingTrunk(); });
    for (int cell : shown) EXPECT_TRUE(Near(Cells()->LoadedTrunks()).contains(cell)) << at.x << ": " << cell;
  }
  agent->SetPosition({176, 0, 140});  // at the border between two cells, the old ones are removed
  Run(0.5f);
  Until([] { return !Cells()->HasLoadingTrunk(); });
  EXPECT_FALSE(Near(Cells()->LoadedTrunks()).contains(1));
  EXPECT_EQ(Standing(), int(Cells()->LoadedTrunks().size() + SceneTrunkMgr::TRUNK_CACHE_NUM));
}

TEST_F(StreamingTest, GoodsStandWhereTheirTableSays) {
  Enter(2001);
  const auto* goods = ConfigManager::Get<SceneGoodsCfgLoader>()->GetData("bl", EntityManager::MainPlayer()->Position());
  ASSERT_TRUE(goods && goods->size() > 100);
  Until([&] { return SceneGoodsManager::Instance()->PlacedCount() == int(goods->size()); });
  const SceneGoodsCfg& first = goods->front();
  EXPECT_LT(glm::distance(Scene::FindByName(first.template_)->Position(), first.Position), 0.01f);
  Enter(1001);
  EXPECT_EQ(SceneGoodsManager::Instance()->PlacedCount(), 0);
}

TEST_F(StreamingTest, RaysFindTheGroundThatOneWalksOn) {
  const Vec3 player = EntityManager::MainPlayer()->Position();
  auto below = SceneGround::Raycast({player + Vec3(0, 50, 0), {0, -1, 0}});
  ASSERT_TRUE(below);
  EXPECT_LT(glm::distance(*below, player), 0.5f);
  EXPECT_FALSE(SceneGround::Raycast({player + Vec3(0, 50, 0), {0, 1, 0}}));
  auto beside = SceneGround::SamplePositionByRay(player, {{-30, 50, 40}, {0, -1, 0}});  // beyond the edge
  ASSERT_TRUE(beside);
  EXPECT_NEAR(beside->x, 0, 3);
  EXPECT_FALSE(SceneGround::SamplePositionByRay(player, {player + Vec3(0, 50, 0), {1, 0, 0}}));

  std::vector<Vec3> path;
  EXPECT_TRUE(PathFindingManager::CalculatePath(player, {92, 1, 120}, path) && path.size() > 2);
  EXPECT_FALSE(PathFindingManager::CalculatePath(player, {500, 0, 500}, path) || !path.empty());
  Vec3 found;
  EXPECT_FALSE(PathFindingManager::SamplePosition(player + Vec3(0, 9, 0), found, 3));
  EXPECT_EQ(found, player + Vec3(0, 9, 0));
}

TEST_F(StreamingTest, AnInvisibleWallStopsThoseOfOtherCamps) {
  Ref<Node> walker = Scene::Add("walker");
  walker->SetPosition({61, 2, 44.2f});  // looks north, at the second wall of the village
  auto isStopped = [&](int camp) { return AirWallManager::CheckAirWallHit(walker, camp); };
  server.Say("wall 2");
  Until([&] { return isStopped(0); });
  Ref<Node> rise = Scene::Add("rise");  // a rise of the ground, right in front of the walker
  rise->SetPosition({61, 2, 44.25f});
  rise->Add<BoxCollider>()->SetBox(Vec3(0), {1, 1, 0.02f});
  EXPECT_TRUE(isStopped(2));
  EXPECT_FALSE(isStopped(1));
  server.Say("wall 2");
  server.Say("wall 1");
  Until([&] { return !isStopped(2); });
  server.Say("wall 1");  // appears and disappears before it can be seen
  Run(1);
  walker->SetPosition({94.2f, 2, 74});
  walker->SetEuler({0, 90, 0});  // looks east, as the first wall does
  EXPECT_FALSE(isStopped(0));
  server.Say("wall 1");
  Until([&] { return isStopped(0); });
}

// The second of two quick taps would arrive after the journey, and begin another one.
TEST_F(StreamingTest, QuickTapsBeginOneJourney) {
  auto journeys = std::make_shared<int>(0);
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {SceneManager::Instance().get(), [=](GameEventTypes, QuickVarList&) { ++*journeys; }});
  for (int tap = 0; tap < 2; ++tap) NetworkManager::SendSwitchScene(1002);
  Until([] { return SceneManager::enteredScene() == 1002; });
  Run(1);
  EXPECT_EQ(*journeys, 1);
  NetworkManager::SendSwitchScene(1001);
  Until([] { return SceneManager::enteredScene() == 1001; });
}

// If the target is in the next scene, the player walks to it there. If the player enters another scene, the target is
// forgotten.
TEST_F(StreamingTest, ThePlayerGoesOnWhereHeIsMeantTo) {
  SceneDataManager::SetNextStageAutoMoveTarget({92, 1, 30}, 0, false, 1002);
  EXPECT_FALSE(EntityManager::MainPlayer()->IsAutoMoving());
  Enter(1002);
  EXPECT_TRUE(EntityManager::MainPlayer()->IsAutoMoving());
  SceneDataManager::SetNextStageAutoMoveTarget({92, 1, 30}, 0, false, 2001);
  Enter(1001);
  EXPECT_FALSE(EntityManager::MainPlayer()->IsAutoMoving());

  // Other entities are created after the player.
  Until([] { return EntityManager::FindEntityByConfigID(5002) != nullptr; });
  SceneDataManager::SetNextStageAutoMoveTarget({1, 0, 1}, 5002, true);  // to an NPC
  ASSERT_TRUE(EntityManager::MainPlayer()->IsAutoMoving());
  const Vec3 aunt = EntityManager::FindEntityByConfigID(5002)->Position();
  for (int i = 0; i < 600 && EntityManager::MainPlayer()->IsAutoMoving(); ++i) {
    Frame();
    SceneDataManager::UpdateAutoMove();
  }
  EXPECT_LT(glm::distance(EntityManager::MainPlayer()->Position(), aunt), 3.5f);
}
}  // namespace
