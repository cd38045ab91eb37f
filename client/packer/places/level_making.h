#pragma once
#include "packer/models/tree.h"
#include "packer/places/place.h"

// What levels.json says of a level.
struct LevelPlan {
  std::string name, place;
  std::string spawn;  // this one of the place ...
  Vec3 at{0};         // ... stands here; without one the place lies as its layout says
};

// Makes a level with its meshes and its navigation mesh. At its top stand:
//
//   Terrain_X_Z      the ground of a cell, its water and the shadows on it
//   Around           the land and the mountains beyond the edge
//   Pieces           houses, trees and all else, drawn together by kind
//   Solids           what the pieces keep out and hold up
//   Surroundings     light, sky and fog, and the navigation mesh
//   Spawns, Sounds   a node for each
//   Main Camera      and others that the layout names
void MakeLevel(NewBundle& bundle, const LevelPlan& plan, const Place& place);

inline constexpr const char* kitFile = "places/kit.json";
std::string CellMesh(const LevelPlan& plan, const Place::Cell& cell, const char* what);
Ref<Mesh> ReadMesh(NewBundle& bundle, const std::string& file, std::string_view node);  // none when there is no such node
