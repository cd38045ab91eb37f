#pragma once
#include "packer/models/tree.h"
#include "packer/places/place.h"

// What levels.json says of a level.
struct LevelPlan {
  std::string name, place;
  std::string spawn;  // this one of the place ...
  Vec3 at{0};         // ... stands here; without one the place lies as its layout says
  // What is seen from near by alone, such as grass: "cells" puts it into small levels of its own, one for
  // each cell of the ground, "goods" into the table NAME.goods. Empty: it is part of the level.
  std::string small;
  std::string debut;  // the show that presents the place to who comes for the first time; empty: none does
  int debutTask = 0;  // only when he comes for this one
  std::vector<std::string> hour;  // another one than the place's own: all fields of its surroundings, with their values
};

// Makes a level with its meshes and its navigation mesh. At its top stand:
//
//   Ground_X_Z       the ground of a cell, its water and the shadows on it
//   Around           the land and the mountains beyond the edge
//   Pieces           houses, trees and all else, drawn together by kind
//   Solids           what the pieces keep out and hold up
//   Surroundings     light, sky and fog, and the navigation mesh
//   Spawns, Sounds   a node for each
//   Main Camera      and others that the layout names
//   Cells            asks for the small levels around the player
//   Debut            shows the place to newcomers
void MakeLevel(NewBundle& bundle, const LevelPlan& plan, const Place& place);

// The small things of a cell, below "Terrain_X_Z".
void MakeCell(NewBundle& bundle, const LevelPlan& plan, const Place& place, const Place::Cell& cell);
std::string CellLevel(const LevelPlan& plan, const Place::Cell& cell);
std::string CellBundle(const LevelPlan& plan, const Place::Cell& cell);

inline constexpr const char* kitFile = "places/kit.json";
std::string CellMesh(const LevelPlan& plan, const Place::Cell& cell, const char* what);
// none when the file has no such node
Ref<Mesh> ReadMesh(NewBundle& bundle, const std::string& file, std::string_view node);
// of a cell, or around them
Ref<Mesh> ReadLand(NewBundle& bundle, const std::string& file, const char* node, float depth);

using Kit = std::map<std::string, Piece>;
bool IsSmall(const Piece& piece);
std::string Numbers(std::initializer_list<float> numbers);  // as fields have them
NodeData DrawnPieces(NewBundle& bundle, const Kit& kit, const Place::Pieces& pieces);  // all at once
