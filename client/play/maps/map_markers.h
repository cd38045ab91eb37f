#pragma once
#include <map>

#include "play/maps/map_points.h"
#include "ui/widgets/shortcuts.h"

// Marks on a map. They are copies of hidden nodes in the sheet, which are named after the kind of mark ("boss",
// "gateway", "friendNpc" ...). Kinds without a node get no mark.
class MapMarkers {
 public:
  MapMarkers() = default;
  MapMarkers(Ref<Node> patterns, Ref<Node> info) : patterns_(std::move(patterns)), marks_(std::move(info)) {}

  // NPCs with several places get a mark at each, or with `isEachMarkedOnce` only at the last one.
  void Make(int scene, const MapPoints& points, bool showsTasks = true, bool isEachMarkedOnce = false);
  Ref<Node> Add(std::string_view pattern, Vec3 point);  // none if there is no such node
  bool IsEmpty() const { return !marks_ || marks_->ChildCount() == 0; }
  void Clear();  // removes all marks

  // Sets the mark for an NPC's quest, see TaskMes; 99: no quest. Other values change nothing.
  void SetNpcStatus(int npc, int status);
  const std::map<int, Ref<Node>>& People() const { return npcDic_; }

 private:
  Ref<Node> patterns_, marks_;
  std::map<int, Ref<Node>> npcDic_;
};
