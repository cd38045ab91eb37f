/*
 * Derives a scale for each axis from two places and their points, and applies it in both
 * directions, with x and z of the scene as x and y of the map. Without a scale, places turn into
 * the zero point.
 */
#include "play/maps/map_points.h"

#include "net/net_object_manager.h"
#include "tables/scenes.h"

MapPoints::MapPoints(int scene) {
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  if (!row || row->worldPostionlist.size() < 2 || row->mapPostionlist.size() < 2) return;
  // With more than two pairs, the first two still convert places to points, but AreKnown is false.
  hasTwo_ = row->worldPostionlist.size() == 2 && row->mapPostionlist.size() == 2;
  firstPlace_ = row->worldPostionlist[0];
  firstPoint_ = row->mapPostionlist[0];
  const Vec2 onMap = Vec2(row->mapPostionlist[1]) - firstPoint_;
  // Places (0, 0) and (100, 200) with points (10, 10) and (60, 110) give 2 on both axes, so place
  // (50, 20) becomes point (35, 20). Two points level on an axis would divide by zero, so the
  // scale stays 0.
  if (onMap.x != 0 && onMap.y != 0) proportion_ = (Vec2(row->worldPostionlist[1]) - firstPlace_) / onMap;
}

Vec3 MapPoints::WorldPosTranslateToMapPoint(Vec3 place) const {
  if (proportion_.x == 0 || proportion_.y == 0) return Vec3(0);
  return Vec3(firstPoint_ + (Vec2(place.x, place.z) - firstPlace_) / proportion_, 0);
}
Vec3 MapPoints::MapPointTranslateToWorldPos(Vec2 point) const {
  const Vec2 place = firstPlace_ + (point - firstPoint_) * proportion_;
  return {place.x, 0, place.y};
}

Vec3 GameItemUtil::WorldPosTranslateToMapPoint(Vec3 place) {
  return MapPoints(NetObjectManager::Scene()->ConfigID()).WorldPosTranslateToMapPoint(place);
}

Color GameItemUtil::SetNameColor(int id) {
  static constexpr Color colors[] = {{1, 1, 1}, {1, 0, 0}, {1, 0.694f, 0.031f}, {1, 0.922f, 0.016f}, {0, 1, 0},
      {0, 1, 0.824f}, {0, 0, 1}, {0.890f, 0.455f, 1}, {1, 1, 1}, {0.239f, 0.369f, 0.475f}};
  return id > 0 && id < int(std::size(colors)) ? colors[id] : colors[0];
}
