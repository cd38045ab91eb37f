#pragma once
#include <array>
#include <map>

#include "packer/maker.h"
#include "platform/draw/repeated_mesh.h"

// The layout of a place (content/places/NAME.json) in the game's space: x points east, y up, z north, and the lower
// left corner is at (0, 0). A turn of 0 faces north, 90 east.
//
// In the file, z is counted from the north edge. Reading it converts everything.
struct Place {
  struct Spot {
    std::string name, title;
    Vec3 at{0};
    float turn = 0;
  };
  struct Person : Spot {
    std::string figure;
  };
  struct Monsters : Spot {
    std::string figure;
    int level = 1, count = 1;
    float radius = 5;  // the area around `at`
  };
  struct Way : Spot {  // players within `radius` are taken to a spawn of another place
    std::string to, spawn;
    float radius = 2;
  };
  struct Patrol {
    std::string name, who;
    std::vector<Vec3> points;
  };
  struct Gather {
    std::string name, title, piece;
    std::vector<Vec3> spots;
  };
  struct Sound {
    std::string sound;
    std::vector<Vec3> spots;
    float radius = 10, volume = 1;
  };
  struct Pieces {
    std::string kind, way;
    std::vector<RepeatedMesh::Spot> at;
  };
  struct Cell {
    int x = 0, z = 0;
    std::string file;
  };
  struct Shot {
    Vec3 from{0}, to{0};
    float fieldOfView = 42;
  };  // a fixed camera

  std::string name, title, music;
  float size = 0, cellSize = 32;
  float wade = 0;  // players can't walk on ground below this height
  std::vector<Cell> cells;
  std::string rim, ridges;
  std::vector<Spot> spawns;
  std::vector<Person> people;
  std::vector<Monsters> monsters;
  std::vector<Way> ways;
  std::vector<Patrol> patrols;
  std::vector<Gather> gather;
  std::vector<Sound> sounds;
  std::vector<Pieces> pieces;
  std::map<std::string, Shot> shots;
  std::vector<std::string> surroundings;  // fields of the component, with their values

  static Place Read(const std::string& file, std::string_view text);  // throws a ContentError
  static std::vector<Way> ReadWays(const std::string& file, std::string_view text);  // only the ways of any layout
  const Spot* FindSpawn(std::string_view name) const;
};

// The data of a piece in kit.json, in the piece's own space.
struct Piece {
  struct Area {
    float x, z, width, depth;
  };
  std::string file, way;  // `way` is "block", "floor" or "pass"
  std::vector<Area> blocks, shadows;
  std::vector<std::array<Vec3, 4>> floors;  // surfaces to walk on; their corners are clockwise from above
  float height = 0;

  static std::map<std::string, Piece> ReadAll(const std::string& file, std::string_view text);
};
