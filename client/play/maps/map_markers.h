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

  // Who stands at several places has a mark at each, or one at the last.
  void Make(int scene, const MapPoints& points, bool showsTasks = true, bool isEachMarkedOnce = false);
  Ref<Node> Add(std::string_view pattern, Vec3 point);  // none without the pattern
  bool IsEmpty() const { return !info_ || info_->ChildCount() == 0; }
  void Clear();  // the marks go

  // The status of somebody's task, see TaskMes; 99: there is none. Others change nothing.
  void SetNpcStatus(int npc, int status);
  const std::map<int, Ref<Node>>& People() const { return npcDic_; }

 private:
  Ref<Node> patterns_, info_;
  std::map<int, Ref<Node>> npcDic_;
};
