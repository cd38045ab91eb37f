#include "play/maps/map_markers.h"

#include "tables/event_rules.h"
#include "tables/maps.h"

Ref<Node> MapMarkers::Add(std::string_view pattern, Vec3 point) {
  Ref<Node> original = patterns_ ? patterns_->FindChild(pattern) : nullptr;
  if (!original || !info_) return nullptr;
  Ref<Node> marker = Scene::Copy(original, info_);
  marker->SetActive(true);
  marker->SetLocalPosition(point);
  return marker;
}

void MapMarkers::Make(int scene, const MapPoints& points, bool showsTasks) {
  enum { Name = 1, Person = 2, Task = 4 };
  static constexpr const char* patterns[] = {"boss", "postion", "friendNpc", "gateway", "task"};
  if (auto rows = ConfigManager::Get<MapPositionICfgLoader>()->GetConfig(scene))
    for (auto& [id, row] : rows->Entries()) {
      if (row.Type < 0 || row.Type >= int(std::size(patterns)) || row.Type == Person ||
          (row.Type == Task && !showsTasks))
        continue;
      Ref<Node> marker = Add(patterns[row.Type], points.WorldPosTranslateToMapPoint({row.posX, row.posY, row.posZ}));
      if (row.Type != Name || !marker) continue;
      SetText({marker, "postionName"}, GameItemUtil::GetLanguage("name_" + std::to_string(row.npcID)));
      SetTextColor({marker, "postionName"}, GameItemUtil::SetNameColor(row.Color));
    }
  for (auto& person : GameItemUtil::FindNpcPos(scene, 0, "funcnpc"))
    if (Ref<Node> marker = Add(patterns[Person], points.WorldPosTranslateToMapPoint(person.position))) {
      ShowName(marker, person.id);
      npcDic_[person.id] = marker;
      SetNpcStatus(person.id, 99);
    }
}

// Below its mark, or above it where a lower neighbour has his.
void MapMarkers::ShowName(const Ref<Node>& marker, int npc) {
  constexpr float Height = 60;
  auto nameOf = [](const Ref<Node>& person) {
    const Ref<Node> name = person->FindChild("name");
    return name ? name->Get<Text>() : nullptr;
  };
  const Ref<Text> name = nameOf(marker);
  if (!name) return;
  name->SetText(GameItemUtil::GetLanguage("name_" + std::to_string(npc)));
  const float above = -name->node->LocalPosition().y;
  for (auto& [id, other] : npcDic_) {
    const Vec2 apart = other->LocalPosition() - marker->LocalPosition();
    if (std::abs(apart.y) > Height ||
        std::abs(apart.x) > (name->PreferredWidth() + nameOf(other)->PreferredWidth()) / 2)
      continue;
    (apart.y > 0 ? nameOf(other) : name)->node->SetLocalPosition({0, above, 0});
  }
}

void MapMarkers::Clear() {
  npcDic_.clear();
  if (info_) while (Ref<Node> marker = info_->Child(0)) Scene::Destroy(marker);
}

void MapMarkers::SetNpcStatus(int npc, int status) {
  constexpr int Done = 1, Open = -2, Begun = 0, Nothing = 99;
  auto marker = npcDic_.find(npc);
  if (marker == npcDic_.end() || (status != Done && status != Open && status != Begun && status != Nothing)) return;
  SetActive({marker->second, "task_access"}, status == Done);
  SetActive({marker->second, "task_achieve"}, status == Open);
}
