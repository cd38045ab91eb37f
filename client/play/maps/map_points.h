#pragma once  // To convert between places in a scene and points on its map: MapPoints; to colour names: SetNameColor
#include "base/math.h"

// Converts between places in a scene and points on its map. Two places and their points on the map define the
// conversion, see SceneListCfg. Without them, everything is in the middle. Maps may be mirrored.
class MapPoints {
 public:
  MapPoints() = default;
  explicit MapPoints(int scene);
  // True if points on the map can be converted back to places.
  bool AreKnown() const { return hasTwo_ && proportion_.x > 0 && proportion_.y > 0; }

  Vec3 WorldPosTranslateToMapPoint(Vec3 place) const;  // (x, y, 0)
  Vec3 MapPointTranslateToWorldPos(Vec2 point) const;  // with height 0

 private:
  bool hasTwo_ = false;  // exactly two places and two points are given
  Vec2 firstPlace_{0}, firstPoint_{0};  // the first place and its point
  Vec2 proportion_{0};      // metres per unit of the map
};

namespace GameItemUtil {
Vec3 WorldPosTranslateToMapPoint(Vec3 place);  // on the map of the current scene
Color SetNameColor(int id);  // for names on maps and in texts; white if `id` is unknown
}
