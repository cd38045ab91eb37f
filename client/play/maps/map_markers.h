#pragma once
#include <map>

#include "play/maps/map_points.h"
#include "ui/widgets/shortcuts.h"

// The marks on a scene's map: copies of hidden nodes of the sheet, which are named after what they mark
// ("boss", "gateway", "friendNpc" ...). What has no such node gets no mark.
class MapMarkers {
 public:
  MapMarkers() = default;
  MapMarkers(Ref<Node> patterns, Ref<Node> info) : patterns_(std::move(patterns)), info_(std::move(info)) {}

  void Make(int scene, const MapPoints& points, bool showsTasks = true);
  Ref<Node> Add(std::string_view pattern, Vec3 point);  // none without the pattern
  void Clear();  // the marks go

  // People's names move to the side of their mark where they cover the least of what is seen of the map: names that
  // went first, places, and all marks.
  void PlaceNames(const Box2& seen);

  // The status of somebody's task, see TaskMes of the book of tasks; 99: there is none. Others change nothing.
  void SetNpcStatus(int npc, int status);
  const std::map<int, Ref<Node>>& People() const { return npcDic_; }

 private:
  Ref<Node> patterns_, info_;
  std::map<int, Ref<Node>> npcDic_;
  std::map<int, Vec2> sides_;  // where their names are, which stay as long as they can
};
