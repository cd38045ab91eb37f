#pragma once
#include "platform/scene/scene.h"

// Notes of level designers, on nodes of a level: from them tools work out where one can walk, and where
// invisible walls may rise. The game itself does not read them.

struct GridGraphAreaPolygonVertex {
  FIELD(float, x);
  FIELD(float, z);
};
struct GridGraphAreaPolygon {
  FIELD(std::vector<GridGraphAreaPolygonVertex>, vertices);
  FIELD(float, minY);
  FIELD(float, maxY);
};
struct GridGraphAreaEntry {
  FIELD(uint8_t, areaID);
  FIELD(std::string, areaName);
  FIELD(int, areaFlag);
  FIELD(Color, color);
  FIELD(std::vector<GridGraphAreaPolygon>, polygons);
};

class GridGraph : public Component {
 public:
  FIELD(float, cellSize, 3);
  FIELD(float, cellHeight, 1.5f);
  FIELD(int, width, 100);
  FIELD(int, height, 50);
  FIELD(int, depth, 100);
  FIELD(int, collisionLayer, 1);  // a mask
  FIELD(bool, showBoundBox, true);
  FIELD(bool, showAreaTable);
  FIELD(bool, debugSolidField);
  FIELD(bool, debugCompactField);
  FIELD(std::vector<std::string>, areaFlagNames, std::vector<std::string>(32));
  FIELD(std::vector<GridGraphAreaEntry>, areaEntries);
};

class NavMeshExporter : public Component {
 public:
  FIELD(int, sceneID);
  FIELD(float, cellSize, 1);
  FIELD(float, cellHeight, 0.5f);
  FIELD(std::vector<std::string>, areaFlagNames, std::vector<std::string>(32));
  FIELD(std::vector<GridGraphAreaEntry>, areaEntries);
  FIELD(std::vector<Vec3>, waypoints);
};

// What a row of the table of air walls says, to be seen where it will stand.
class NavMeshAirWall : public Component {
 public:
  static constexpr int EffectID = 3100040;
  FIELD(int, AirWallID);
  FIELD(int, Camp);
  FIELD(int, _EffectID);  // 0: the one above
  FIELD(Vec3, effectPos, 0, 0, 0);
  FIELD(float, orient, 1.570796f);  // radians, from +x towards +z

  Ref<Node> AirWallEntity();  // the pattern of all previews; none when the effect is missing
  Ref<Node> Entity();         // this one's own copy
  void SceneGUI();  // lasting: puts it where the wall is

 private:
  Ref<Node> entity_;
};
