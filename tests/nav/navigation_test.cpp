#include "platform/nav/navigation.h"

#include <gtest/gtest.h>

// A field of 40 x 20 m, and an island. A wall across the field leaves a gap of 4 m at one end.
static WalkGround Field() {
  WalkGround ground;
  auto plate = [&](float x, float z, float width, float depth) {
    int first = int(ground.points.size());
    ground.points.insert(
        ground.points.end(), {{x, 0, z}, {x, 0, z + depth}, {x + width, 0, z + depth}, {x + width, 0, z}});
    ground.corners.insert(ground.corners.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  };
  plate(0, 0, 40, 20);
  plate(60, 0, 10, 10);
  ground.blocks.push_back({{{19, 0, 0}, {19, 0, 16}, {21, 0, 16}, {21, 0, 0}}, -1, 3});
  return ground;
}

struct NavigationTest : testing::Test {
  static void Use(const WalkGround& ground) {
    auto mesh = New<NavMesh>();
    mesh->Load(NavMesh::Build(ground));
    Navigation::Use(mesh);
  }
  void TearDown() override { Navigation::Use(nullptr); }
  NavPath path;
};

TEST_F(NavigationTest, PathsGoRoundWhatStandsInTheWay) {
  Use(Field());
  ASSERT_TRUE(Navigation::FindPath({5, 0, 5}, {35, 0, 5}, path));
  EXPECT_EQ(path.status, NavPath::Status::Complete);
  ASSERT_GE(path.count, 4);
  EXPECT_GT(path.points[1].z, 16);
  EXPECT_FALSE(Navigation::IsFree({5, 0, 5}, {35, 0, 5}));
  EXPECT_TRUE(Navigation::IsFree({5, 0, 5}, {15, 0, 5}));

  ASSERT_TRUE(Navigation::FindPath({5, 0, 5}, {65, 0, 5}, path));  // to the island
  EXPECT_EQ(path.status, NavPath::Status::Partial);
  EXPECT_NEAR(path.points[path.count - 1].x, 39.5f, 0.5);
  EXPECT_FALSE(Navigation::FindPath({5, 0, 5}, {50, 0, 5}, path));
}

TEST_F(NavigationTest, PathsGoRoundGatesUnlessTheyLeadThere) {
  WalkGround ground = Field();
  ground.gates.push_back({{10, 0, 10}, 3});
  Use(ground);
  ASSERT_TRUE(Navigation::FindPath({4, 0, 10}, {16, 0, 10}, path));
  EXPECT_GT(path.count, 2);
  for (size_t i = 1; i < path.Corners().size(); ++i)
    for (float part : {0.0f, 0.25f, 0.5f, 0.75f})
      EXPECT_GT(glm::distance(glm::mix(path.points[i - 1], path.points[i], part), Vec3(10, 0, 10)), 2.4f);
  ASSERT_TRUE(Navigation::FindPath({4, 0, 10}, {10, 0, 10}, path));
  EXPECT_EQ(path.status, NavPath::Status::Complete);
  EXPECT_NEAR(path.points[size_t(path.count) - 1].x, 10, 0.5);
}

TEST_F(NavigationTest, JumpsLeadToIslands) {
  WalkGround ground = Field();
  ground.jumps.push_back({{39, 0, 5}, {61, 0, 5}});
  Use(ground);
  ASSERT_TRUE(Navigation::FindPath({30, 0, 5}, {65, 0, 5}, path));
  EXPECT_EQ(path.status, NavPath::Status::Complete);
}

TEST_F(NavigationTest, PointsAreKeptOnTheMesh) {
  Use(Field());
  EXPECT_FALSE(Navigation::Nearest({50, 0, 5}, 5));
  auto edge = Navigation::Nearest({41, 0, 5}, 2);
  ASSERT_TRUE(edge);
  EXPECT_NEAR(edge->x, 39.5f, 0.3);
  EXPECT_TRUE(Navigation::IsFree({38, 0, 5}, *edge)) << "who walks up to a wall arrives";
  auto slid = Navigation::Move({17, 0, 5}, {5, 0, 2});  // walks into the wall
  ASSERT_TRUE(slid);
  EXPECT_LT(slid->x, 19);
  EXPECT_NEAR(slid->z, 7, 0.5);
  EXPECT_FALSE(Navigation::Triangulate().corners.empty());
}

// The mesh rises before the step does, and a path along its edge is often slightly beside it. A player below the mesh
// must still climb the step.
TEST_F(NavigationTest, WhoeverStandsBelowTheMeshClimbsAStep) {
  WalkGround ground;
  auto plate = [&](float x, float y, float z, float width) {
    const int first = int(ground.points.size());
    ground.points.insert(ground.points.end(), {{x, y, z}, {x, y, 5}, {x + width, y, 5}, {x + width, y, z}});
    ground.corners.insert(ground.corners.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  };
  plate(0, 0, 0, 9);
  plate(9, 0, 2, 1);
  plate(10, 0.45f, 2, 10);
  Use(ground);
  float x = 5;
  for (int steps = 0; steps < 250; ++steps)
    x = Navigation::Move({x, x < 10 ? 0 : 0.45f, 4.41f}, {0.05f, 0, 0}).value().x;
  EXPECT_GT(x, 15);
}

TEST_F(NavigationTest, DamagedDataIsRefused) {
  EXPECT_THROW(New<NavMesh>()->Load("nothing"), std::runtime_error);
  EXPECT_THROW(NavMesh::Build({}), std::runtime_error);
  EXPECT_FALSE(Navigation::FindPath(Vec3(0), Vec3(1), path));
}
