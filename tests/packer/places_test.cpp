#include <set>

#include "packer/places/ground.h"
#include "platform/device/files.h"
#include "platform/nav/navigation.h"
#include "tests/packer/content.h"

static Place ReadPlace(const std::string& name) {
  return Place::Read(name, Files::Read("content/places/" + name + ".json"));
}

TEST(Place, LiesWithNorthAhead) {
  Place village = ReadPlace("willow_ford");
  const Place::Spot* start = village.FindSpawn("start");
  EXPECT_EQ(start->at, Vec3(61, 1.27f, 128 - 88.5f));
  EXPECT_EQ(start->turn, 2);  // looks from the square to the hall
  EXPECT_EQ(village.cells[0].z, 3);
  EXPECT_LT(village.shots.at("start").from.z, start->at.z);  // the camera looks over the shoulder
}

TEST(Ground, CarriesShadowsAndWalkers) {
  Mesh slope;  // 8 by 8 metres, rising from 0 in the west to 4 in the east
  slope.positions = {{0, 0, 0}, {0, 0, 8}, {8, 4, 8}, {8, 4, 0}};
  slope.parts = {{0, 1, 2, 0, 2, 3}};
  Ground ground(8);
  ground.Add(slope, Vec3(0));
  EXPECT_NEAR(ground.HeightAt(6, 1).value(), 3, 1e-5f);
  EXPECT_FALSE(ground.HeightAt(-1, 1));

  std::map<std::string, Piece> kit;
  kit["hut"].way = "block";
  kit["hut"].height = 2;
  kit["hut"].blocks = kit["hut"].shadows = {{0, 0, 2, 1}};
  std::vector<Place::Pieces> pieces{{"hut", "block", {{.position = {4, 2, 4}, .turn = 90}}}};
  Ref<Mesh> shadows = ground.Shadows(kit, pieces, {0, 0, 8, 8});
  EXPECT_FALSE(shadows->positions.empty());
  for (Vec3 point : shadows->positions) EXPECT_NEAR(point.y, point.x / 2 + 0.04f, 1e-4f);
  EXPECT_TRUE(ground.Shadows(kit, pieces, {0, 0, 4, 4})->positions.empty());

  const Solids solids(kit, pieces);
  EXPECT_NEAR(solids.WallMesh(false)->bounds.extent.z, 1, 1e-5f);  // the hut is turned, so its width lies along z
  float lowest = 9;
  for (Vec3 point : ground.ForWalking(solids, 1).points) lowest = std::min(lowest, point.y);
  EXPECT_NEAR(lowest, 1, 1e-5f);  // deeper parts are cut off
}

struct Places : ContentTest {
  std::map<std::string, Place> all;  // the places that players can walk to
  Places() {
    for (const std::string& file : Files::List("content/places"))
      if (const std::string name = file.substr(0, file.find('.'));
          file.ends_with(".json") && name != "kit" && name != "levels")
        if (Place place = ReadPlace(name); !place.ways.empty()) all.emplace(name, std::move(place));
  }
};

TEST_F(Places, AreReachedOnFoot) {
  for (auto& [name, place] : all) {
    Navigation::Use(Load<NavMesh>("scenes/scene_" + name + ".bundle", name + "_ways"));
    const Vec3 start = place.spawns[0].at;
    auto reach = [&](const std::string& what, Vec3 to) {
      NavPath path;
      std::optional<Vec3> near = Navigation::Nearest(to, 2);
      ASSERT_TRUE(near) << name << ": nobody can stand near " << what;
      Navigation::FindPath(start, *near, path);
      EXPECT_EQ(path.status, NavPath::Status::Complete) << name << ": no way to " << what;
    };
    for (auto& spot : place.spawns) reach("spawn " + spot.name, spot.at);
    for (auto& person : place.people) reach(person.name, person.at);
    for (auto& way : place.ways) reach("the way to " + way.to, way.at);
    for (auto& monsters : place.monsters) reach(monsters.name, monsters.at);
    for (auto& patrol : place.patrols)
      for (Vec3 point : patrol.points) reach(patrol.name, point);
    for (auto& gather : place.gather)
      for (Vec3 spot : gather.spots) reach(gather.name, spot);
  }
  Navigation::Use(nullptr);
}

// Each way must end at a spawn. From the village, players must be able to reach all places, and return.
TEST_F(Places, LeadToOneAnother) {
  auto visit = [&](auto& self, const std::string& name, std::set<std::string>& seen) -> void {
    if (!seen.insert(name).second) return;
    for (auto& way : all.at(name).ways) {
      ASSERT_TRUE(all.contains(way.to)) << name << " leads to " << way.to;
      const Place::Spot* spawn = all.at(way.to).FindSpawn(way.spawn);
      ASSERT_TRUE(spawn) << way.to << " has no spawn " << way.spawn;
      for (auto& on : all.at(way.to).ways)
        EXPECT_GT(glm::distance(spawn->at, on.at), on.radius + 2) << way.spawn << " lies in the way to " << on.to;
      self(self, way.to, seen);
    }
  };
  for (auto& [from, place] : all) {
    std::set<std::string> seen;
    visit(visit, from, seen);
    EXPECT_EQ(seen.size(), all.size()) << "some places are out of reach from " << from;
  }
}
