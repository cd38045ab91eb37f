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

  // Where the mark is whose name lies there; the point itself where none does.
  Vec2 MarkNamedAt(Vec2 point) const;

  // Names move to the side of their mark where they cover the least of what is seen of the map: first those of places
  // at their gates, then people's. None covers a mark, or the player's if there is room elsewhere.
  void PlaceNames(const Box2& seen, const Ref<Node>& player);

  // The status of somebody's task, see TaskMes of the book of tasks; 99: there is none. Others change nothing.
  void SetNpcStatus(int npc, int status);
  const std::map<int, Ref<Node>>& People() const { return npcDic_; }
  void ShowFoes();  // those who are there for this player, as his tasks are now

 private:
  Ref<Node> patterns_, info_;
  std::map<int, Ref<Node>> npcDic_, foes_;
  std::vector<Ref<Node>> places_;  // names of where ways lead to, each at its gate
  std::map<const Node*, Vec2> sides_;  // of their marks, where names are: they stay as long as they can
};
