/*
 * Checks the figures that VirtualManger creates without a server: a procession that walks its way
 * and a walker who visits people. The fixture loads the village, sets its config ID and counts
 * figures through the events for created and destroyed entities. The tests then run frames until
 * the figures have been made, have moved or have arrived, and finally leave the scene to see them
 * go.
 */
#include "entity/performances/virtual_manger.h"
#include "tables/event_rules.h"
#include "tests/entity/world.h"

TEST(Procession, FollowersStandInRowsBehindTheLeader) {
  // Subtracts the leader's position, which leaves the offset. With a distance of 1.5, the
  // arguments 1 and 2 give 1.5 to the side and 3 along the direction. Only the part along the
  // direction changes its sign when the direction turns round.
  const auto place = [](Vec3 forward) {
    return VirtualManger::GetNpcPos(1, 2, {10, 5, 20}, forward, 1.5f) - Vec3(10, 5, 20);
  };
  EXPECT_EQ(place({0, 0, 1}), Vec3(1.5f, 0, 3));
  EXPECT_EQ(place({0, 0, -1}), Vec3(1.5f, 0, -3));
  EXPECT_EQ(place({1, 0, 0}), Vec3(3, 0, 1.5f));
  EXPECT_EQ(place({-1, 0, 0}), Vec3(-3, 0, 1.5f));
}

// Figures in the village that exist only on this client.
struct PerformanceTest : EntityTest {
  int made = 0, gone = 0, ended = 0;
  std::vector<int64_t> ids;
  PerformanceTest() {
    VirtualManger::CreateInstance();
    LoadVillage();
    NetObjectManager::Scene()->SetConfigID(1001);
    GameEventManager::RegisterEvent(
        GameEventTypes::EntityCreated, {VirtualManger::Instance().get(), [this](GameEventTypes, QuickVarList& args) {
      ++made;
      ids.push_back(args.GetObject<BaseEntity>(0)->ID());
    }});
    GameEventManager::RegisterEvent(GameEventTypes::EntityDestroy,
        {VirtualManger::Instance().get(), [this](GameEventTypes, QuickVarList&) { ++gone; }});
  }
  // Before the counters are gone, because the last figures still change them.
  ~PerformanceTest() override { Scene::Stop(); }
  // Looks only at top nodes, so an entity below another node isn't found.
  static std::vector<Ref<BaseEntity>> Figures() {
    std::vector<Ref<BaseEntity>> figures;
    for (auto& node : Scene::TopNodes())
      if (Ref<BaseEntity> entity = node->Get<BaseEntity>()) figures.push_back(entity);
    return figures;
  }
};

TEST_F(PerformanceTest, AProcessionWalksItsWayOnceAndIsKeptForTheNext) {
  VirtualManger::paradeComplete() = {VirtualManger::Instance().get(), [this] { ++ended; }};
  VirtualManger::CreatTeamNpc(1);
  Until([&] { return made == 3; });
  // The IDs are sorted because the figures may be created in another order. They are 2^32 plus 1,
  // 3 and 6.
  std::ranges::sort(ids);
  EXPECT_EQ(ids, (std::vector<int64_t>{4294967297, 4294967299, 4294967302}));  // higher than all IDs of the server
  const auto figures = Figures();
  ASSERT_EQ(figures.size(), 3u);
  const Vec3 start = figures[0]->Position();
  EXPECT_LT(glm::distance(start, Vec3(62, 1.3f, 44)), 1);
  Run(4);
  EXPECT_GT(glm::distance(figures[0]->Position(), start), 1.5f);
  // A follower is 1.2 to the side and 1.2 along the way, so the distance is the diagonal, about
  // 1.7.
  for (int i : {1, 2})
    EXPECT_NEAR(glm::distance(figures[size_t(i)]->Position(), figures[0]->Position()), 1.2f * std::sqrt(2.0f), 0.3f);

  for (int i = 0; i < 200 && ended == 0; ++i) Run(1);
  EXPECT_EQ(ended, 1);
  // Figures that have finished no longer count, but they still exist and are only hidden.
  EXPECT_EQ(VirtualManger::FigureCount(), 0);
  for (auto& figure : figures) EXPECT_FALSE(figure->IsVisible());
  VirtualManger::CreatTeamNpc(1);
  Run(1);
  EXPECT_EQ(Figures().size(), 3u);  // the same figures are used again
  for (auto& figure : figures) EXPECT_TRUE(figure->IsVisible());
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  // Three and not six, because hiding the figures after the first round destroyed none.
  EXPECT_EQ(gone, 3);
  EXPECT_TRUE(Figures().empty());
}

TEST_F(PerformanceTest, AWalkerVisitsPeopleAndStandsBeforeThem) {
  VirtualManger::CreatNpcObject();
  Until([&] { return made == 1; });
  Ref<BaseEntity> walker = Figures().front();
  // Allows two seconds for the walk to begin and about 133 for it to end. Without the first loop
  // the second could stop before the walker sets out.
  for (int i = 0; i < 60 && !walker->IsAutoMoving(); ++i) Frame();
  for (int i = 0; i < 4000 && walker->IsAutoMoving(); ++i) Frame();
  auto nearest = [&](auto& who) { return glm::distance(who.position, walker->Position()); };
  const auto people = GameItemUtil::FindNpcPos(1001);
  const auto host = *std::ranges::min_element(people, {}, nearest);  // or somebody else who stands in the same row
  EXPECT_NEAR(glm::distance(walker->Position(), host.position), 3, 0.5f);
  Run(1.5f);
  // A dot product above 0.9 means that he faces the host to within about 26 degrees.
  EXPECT_GT(glm::dot(walker->Forward(), glm::normalize(host.position - walker->Position())), 0.9f);
}

TEST_F(PerformanceTest, FiguresCanGoBeforeTheyStand) {
  for (int i = 0; i < 5; ++i) {
    VirtualManger::CreatTeamNpc(1);
    // One frame is hardly enough to load a figure, so leaving the scene meets figures that are
    // still being made.
    Frame();
    GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
    EXPECT_TRUE(Figures().empty());
  }
}
