#pragma once  // To know points on maps, and the colours of names
#include "base/math.h"

// Where places of a scene lie on the picture of its map. Two points of the one and the same two of the
// other say it, see SceneListCfg; without them, everything lies in the middle. A picture may be mirrored.
class MapPoints {
 public:
  MapPoints() = default;
  explicit MapPoints(int scene);
  bool AreKnown() const { return hasTwo_ && proportion_.x > 0 && proportion_.y > 0; }  // a tap can be led back

  Vec3 WorldPosTranslateToMapPoint(Vec3 place) const;  // (x, y, 0)
  Vec3 MapPointTranslateToWorldPos(Vec2 point) const;  // at the height 0

 private:
  bool hasTwo_ = false;  // of each, and no more
  Vec2 world_{0}, map_{0};  // the first point
  Vec2 proportion_{0};      // metres for each unit of the map
};

namespace GameItemUtil {
Vec3 WorldPosTranslateToMapPoint(Vec3 place);  // on the map of this scene
Color SetNameColor(int id);                    // of names on maps and in texts; white for an unknown one
}
