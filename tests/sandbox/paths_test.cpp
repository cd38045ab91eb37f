#include "sandbox/world/paths.h"

#include <gtest/gtest.h>

#include "platform/device/files.h"
#include "sandbox/world/place.h"

using sandbox::Paths;
using sandbox::Place;

// A house in the middle of a yard of 8 m. It is open to the north, so every way in leads there.
static Paths Yard() {
  const char* rows[] = {"................", "................", "................", "................",
      "....#......#....", "....#......#....", "....#......#....", "....#......#....", "....#......#....",
      "....#......#....", "....#......#....", "....########....", "................", "................",
      "................", "................"};
  std::string bitmap = "P4 16 16\n";
  for (const char* row : rows)
    for (int half = 0; half < 2; ++half) {
      int bits = 0;
      for (int i = 0; i < 8; ++i) bits = bits * 2 + (row[half * 8 + i] == '.');
      bitmap += char(bits);
    }
  return Paths::Read(bitmap);
}

TEST(Paths, LeadRoundWhatStandsInTheWay) {
  const Paths yard = Yard();
  const Vec3 south(4, 0, 0.7f), inside(4, 0, 3.7f);  // z counts to the north
  EXPECT_FALSE(yard.IsFree(south, inside));
  EXPECT_TRUE(yard.IsFree(south, {7.5f, 0, 0.7f}));
  const auto turns = yard.Find(south, inside);
  ASSERT_GE(turns.size(), 3u);
  EXPECT_EQ(turns.back(), inside);
  float highest = 0;
  Vec3 at = south;
  for (Vec3 turn : turns) {
    EXPECT_TRUE(yard.IsFree(at, turn)) << at.x << " " << at.z << " to " << turn.x << " " << turn.z;
    at = turn;
    highest = std::max(highest, turn.z);
  }
  EXPECT_GT(highest, 5.5f);  // around the walls, and in from the north
}

TEST(Paths, WhoeverStandsInAWallGetsOut) {
  const auto turns = Yard().Find({4, 0, 2.2f}, {4, 0, 0.7f});
  ASSERT_FALSE(turns.empty());
  EXPECT_EQ(turns.back(), Vec3(4, 0, 0.7f));
}

TEST(Paths, ABattlefieldIsReachedFromSeatToSeat) {
  Place fords = Place::Read(Files::Read("content/places/three_fords.json"));
  fords.paths = Paths::Read(Files::Read("content/places/three_fords.pbm"));
  const Vec3 west = fords.Spawn("tower_red_west1").at + Vec3(4, 0, 0), blue = fords.Spawn("blue").at;
  EXPECT_FALSE(fords.paths.IsFree(west, blue));
  EXPECT_EQ(fords.paths.Find(west, blue).back(), blue);
  for (auto& patrol : fords.patrols)
    for (size_t i = 1; i < patrol.points.size(); ++i)
      EXPECT_TRUE(fords.paths.IsFree(patrol.points[i - 1], patrol.points[i])) << patrol.name << " " << i;
}

TEST(Paths, DamagedOnesAreRefused) {
  for (const char* damaged : {"", "P4", "P4 16 16\n", "P5 8 8\n12345678", "P4 -8 -8\n12345678", "P4 9 9\n12345678"})
    EXPECT_THROW(Paths::Read(damaged), std::runtime_error) << damaged;
}
