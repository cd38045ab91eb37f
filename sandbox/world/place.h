#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "base/math.h"
#include "sandbox/world/paths.h"

namespace sandbox {

// The layout of a place (content/places/NAME.json): where players arrive, who lives there, and where they walk.
// Positions are in the game's space. A turn of 0 looks north (z), 90 east (x).
struct Place {
  struct Spot {
    std::string name, title;
    Vec3 at{0};
    float turn = 0;
  };
  struct Monsters : Spot {
    int level = 1, count = 1;
    float radius = 5;  // around `at`
  };
  struct Way : Spot {  // players who come within the radius go to the spawn of another place
    std::string to, spawn;
    float radius = 2;
  };
  struct Patrol {
    std::string name, who;
    std::vector<Vec3> points;
  };

  std::vector<Spot> spawns, people;
  std::vector<Monsters> monsters;
  std::vector<Way> ways;
  std::vector<Patrol> patrols;
  Paths paths;                 // where one can walk
  std::vector<Vec3> onGround;  // trees, stones and grass: their heights tell the height of the ground

  static Place Read(std::string_view text);  // throws if the text is no layout
  const Spot& Spawn(std::string_view name) const;  // returns the first spawn if there is none of that name
  Vec3 OnGround(float x, float z) const;
  // For somebody who stands near there, perhaps on a floor above the ground.
  Vec3 OnGround(float x, float z, Vec3 near) const;
};

}  // namespace sandbox
