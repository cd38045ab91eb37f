/*
 * Fills a map with marks from two sources: the table of map positions for beasts, names, exits and
 * quests, and the list of talking NPCs for people. Add makes each mark by copying a pattern node.
 * The marks of people are also kept by NPC ID, so that SetNpcStatus can switch their quest signs
 * later.
 */
#include "play/maps/map_markers.h"

#include "tables/event_rules.h"
#include "tables/maps.h"

Ref<Node> MapMarkers::Add(std::string_view pattern, Vec3 point) {
  Ref<Node> original = patterns_ ? patterns_->FindChild(pattern) : nullptr;
  if (!original || !marks_) return nullptr;
  Ref<Node> marker = Scene::Copy(original, marks_);
  marker->SetActive(true);
  marker->SetLocalPosition(point);
  marker->SetLocalScale(Vec3(1));
  return marker;
}

void MapMarkers::Make(int scene, const MapPoints& points, bool showsTasks, bool isEachMarkedOnce) {
  // The table's Type is used as an index into the patterns, so both lists must keep the same
  // order.
  enum { Foe, Name, Person, WayOut, Task };
  static constexpr const char* patterns[] = {"boss", "postion", "friendNpc", "gateway", "task"};
  if (auto rows = ConfigManager::Get<MapPositionICfgLoader>()->GetConfig(scene))
    for (auto& [id, row] : rows->Entries()) {
      // People are left out here because the loop below marks them; otherwise they would appear
      // twice.
      if (row.Type < 0 || row.Type >= int(std::size(patterns)) || row.Type == Person ||
          (row.Type == Task && !showsTasks))
        continue;
      Ref<Node> marker =
          Add(patterns[row.Type], points.WorldPosTranslateToMapPoint(Vec3(row.posX, row.posY, row.posZ)));
      if (row.Type != Name || !marker) continue;
      SetText({marker, "postionName"}, GameItemUtil::GetLanguage("name_" + std::to_string(row.npcID)));
      SetTextColor({marker, "postionName"}, GameItemUtil::SetNameColor(row.Color));
    }
  for (auto& person : GameItemUtil::FindNpcPos(scene, 0, "funcnpc")) {
    const Vec3 point = points.WorldPosTranslateToMapPoint(person.position);
    // A known mark is moved, so the last place wins. Without isEachMarkedOnce each place gets a
    // copy, but npcDic_ keeps only the latest, and later status changes reach that one alone.
    if (auto known = npcDic_.find(person.id); isEachMarkedOnce && known != npcDic_.end()) {
      known->second->SetLocalPosition(point);
    } else if (Ref<Node> marker = Add(patterns[Person], point)) {
      npcDic_[person.id] = marker;
      SetNpcStatus(person.id, 99);
    }
  }
}

void MapMarkers::Clear() {
  npcDic_.clear();
  // Takes the first child until none is left, which relies on Destroy detaching the node at once.
  // Marks that callers placed with Add go too.
  if (marks_)
    while (Ref<Node> marker = marks_->Child(0)) Scene::Destroy(marker);
}

void MapMarkers::SetNpcStatus(int npc, int status) {
  constexpr int Done = 1, Open = -2, Begun = 0, Nothing = 99;
  auto marker = npcDic_.find(npc);
  if (marker == npcDic_.end() || (status != Done && status != Open && status != Begun && status != Nothing)) return;
  // Status 1 shows task_access and -2 shows task_achieve; 0 and 99 hide both.
  SetActive({marker->second, "task_access"}, status == Done);
  SetActive({marker->second, "task_achieve"}, status == Open);
}
