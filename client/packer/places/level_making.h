#pragma once
#include "packer/models/tree.h"
#include "packer/places/place.h"

// The settings of a level in levels.json.
struct LevelPlan {
  std::string name, place;
  std::string spawn;  // a spawn of the place, which will be at `at`
  Vec3 at{0};         // without a spawn, the place keeps the coordinates of its layout
  // How to store what is only visible from nearby, such as grass. "cells" makes a small level for each cell of the
  // ground, "goods" a table NAME.goods. If it is empty, these things are part of the level.
  std::string small;
  std::string debut;  // the show that introduces the place on a player's first visit; empty: none
  int debutTask = 0;  // if set, only during this quest
  // Another time of day than the place's own: all fields of its surroundings, with their values.
  std::vector<std::string> hour;
};

// Makes a level with its meshes and its navigation mesh. Its top nodes are:
//
//   Ground_X_Z       the ground of a cell, its water and the shadows on it
//   Around           land and mountains beyond the edge
//   Pieces           houses, trees and everything else, drawn together by kind
//   Solids           floors and obstacles
//   Surroundings     light, sky and fog, and the navigation mesh
//   Spawns, Sounds   a node for each
//   Main Camera      and others that the layout names
//   Cells            loads the small levels around the player
//   Debut            introduces the place to new players
void MakeLevel(NewBundle& bundle, const LevelPlan& plan, const Place& place);

// Makes the small things of a cell, below the node "Terrain_X_Z".
void MakeCell(NewBundle& bundle, const LevelPlan& plan, const Place& place, const Place::Cell& cell);
std::string CellLevel(const LevelPlan& plan, const Place::Cell& cell);
std::string CellBundle(const LevelPlan& plan, const Place::Cell& cell);

inline constexpr const char* kitFile = "places/kit.json";
std::string CellMesh(const LevelPlan& plan, const Place::Cell& cell, const char* what);
// Returns none if the file has no such node.
Ref<Mesh> ReadMesh(NewBundle& bundle, const std::string& file, std::string_view node);
// For a cell, or the land around the cells.
Ref<Mesh> ReadLand(NewBundle& bundle, const std::string& file, const char* node, float depth);

using Kit = std::map<std::string, Piece>;
bool IsSmall(const Piece& piece);
std::string Numbers(std::initializer_list<float> numbers);  // in the format of fields
NodeData DrawnPieces(NewBundle& bundle, const Kit& kit, const Place::Pieces& pieces);  // draws all of them at once
