/*
 * Puts the marks of a battle on the map by copying or moving nodes of the sheet and turning world
 * places into map points.
 */
#include "play/maps/battle_map.h"

void BattleMap::Init() {
  const Ref<Node> map = GetTargetNode("worldmap/Image/map_1");
  picture_ = map->Find("icon");
  sheetMarks_ = map->Find("parent");
  map_ = WalkMap(map);
}
void BattleMap::OnStart() {
  map_.Show(NetObjectManager::Scene()->ConfigID());
  map_.ShowPath();
  // ShowAt needs these points to place a mark, so without them no marks are made at the start.
  if (map_.Points().AreKnown()) ShowMarks();
}

Ref<Node> BattleMap::Mark(std::string_view pattern, Vec3 place) {
  const Ref<Node> like = sheetMarks_->Find(pattern);
  return like ? ShowAt(marks_.emplace_back(Scene::Copy(like, picture_)), place) : nullptr;
}
Ref<Node> BattleMap::Place(std::string_view mark, Vec3 place) {
  const Ref<Node> only = sheetMarks_->Find(mark);
  if (!only) return nullptr;
  only->SetSiblingIndex(0);  // behind the player's mark
  return ShowAt(only, place);
}
Ref<Node> BattleMap::ShowAt(const Ref<Node>& mark, Vec3 place) const {
  mark->SetActive(true);
  mark->SetLocalScale(Vec3(1));
  mark->SetLocalPosition(map_.Points().WorldPosTranslateToMapPoint(place));
  return mark;
}
void BattleMap::ClearMarks() {
  // Destroys only the copies made by Mark; nodes moved by Place belong to the sheet and stay.
  for (auto& mark : std::exchange(marks_, {})) Scene::Destroy(mark);
}
