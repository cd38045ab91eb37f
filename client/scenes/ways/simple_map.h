#pragma once
#include "platform/scene/scene.h"

// Notes of level designers on the nodes of a level. Tools use them to compute where characters can walk and where
// invisible walls may rise. The game itself ignores them.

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
  FIELD(int, collisionLayer, 1);  // a mask of layers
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

// A row of the table of air walls, as a preview at its place.
class NavMeshAirWall : public Component {
 public:
  static constexpr int EffectID = 3100040;
  FIELD(int, AirWallID);
  FIELD(int, Camp);
  FIELD(int, _EffectID);  // 0: the effect of the field above
  FIELD(Vec3, effectPos, 0, 0, 0);
  FIELD(float, orient, 1.570796f);  // radians, from +x towards +z

  Ref<Node> AirWallEntity();  // the template of all previews; none if the effect is missing
  Ref<Node> Entity();         // the copy for this wall
  void SceneGUI();  // lasting: moves it to the place of the wall

 private:
  Ref<Node> entity_;
};
