#include "play/maps/map_markers.h"

#include "platform/widgets/canvas_drawing.h"
#include "play/maps/map_widgets.h"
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

namespace {
enum { Name = 1, Person = 2, WayOut = 3, Task = 4 };

// The name of where a way leads to is as far from its gate on a small map as on a large one.
Vec3 PlaceOf(const MapPositionICfg& row, const MapPositionICfgLoader::Rows& all, const MapPoints& points) {
  constexpr float near = 10;  // metres
  const Vec3 place{row.posX, row.posY, row.posZ}, at = points.WorldPosTranslateToMapPoint(place);
  for (auto& [id, other] : all.Entries()) {
    const Vec3 gate{other.posX, place.y, other.posZ}, gateAt = points.WorldPosTranslateToMapPoint(gate);
    if (row.Type == Name && other.Type == WayOut && glm::distance(gate, place) < near)
      return gateAt + (at - gateAt) / points.Scale();
  }
  return at;
}
}  // namespace

void MapMarkers::Make(int scene, const MapPoints& points, bool showsTasks) {
  static constexpr const char* patterns[] = {"boss", "postion", "friendNpc", "gateway", "task"};
  if (auto rows = ConfigManager::Get<MapPositionICfgLoader>()->GetConfig(scene))
    for (auto& [id, row] : rows->Entries()) {
      if (row.Type < 0 || row.Type >= int(std::size(patterns)) || row.Type == Person ||
          (row.Type == Task && !showsTasks))
        continue;
      Ref<Node> marker = Add(patterns[row.Type], PlaceOf(row, *rows, points));
      if (row.Type != Name || !marker) continue;
      SetText({marker, "postionName"}, GameItemUtil::GetLanguage("name_" + std::to_string(row.npcID)));
      SetTextColor({marker, "postionName"}, GameItemUtil::SetNameColor(row.Color));
    }
  for (auto& person : GameItemUtil::FindNpcPos(scene, 0, "funcnpc"))
    if (Ref<Node> marker = Add(patterns[Person], points.WorldPosTranslateToMapPoint(person.position))) {
      SetText({marker, "name"}, GameItemUtil::GetLanguage("name_" + std::to_string(person.id)));
      npcDic_[person.id] = marker;
      SetNpcStatus(person.id, 99);
    }
}

static Ref<Text> WordsOf(const Ref<Node>& mark, const char* part) {
  const Ref<Node> words = mark->FindChild(part);
  return words ? words->Get<Text>() : nullptr;
}

void MapMarkers::PlaceNames(const Box2& seen) {
  constexpr float line = 36, disc = 24, sign = 48, edge = 6;
  static constexpr Vec2 ways[] = {{0, -1}, {0, 1}, {1, 0}, {-1, 0}, {1, -1}, {-1, -1}, {1, 1}, {-1, 1}};
  auto isTold = [](const Ref<Node>& mark, const char* part) {
    const Ref<Node> shown = mark->FindChild(part);
    return shown && shown->IsActiveSelf();
  };
  auto sizeOf = [&](const Ref<Node>& mark) {
    if (const Ref<Text> place = WordsOf(mark, "postionName")) return Vec2(place->PreferredWidth(), line);
    if (!WordsOf(mark, "name")) return mark->GetRect()->Size();
    return Vec2(isTold(mark, "task_access") || isTold(mark, "task_achieve") ? sign : disc);
  };
  auto boxAt = [](Vec2 middle, Vec2 size) {
    return Box2{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
  };
  std::vector<Box2> taken;
  for (auto& mark : info_->Children()) taken.push_back(boxAt(Vec2(mark->LocalPosition()), sizeOf(mark)));
  for (auto& [id, mark] : npcDic_) {
    const Ref<Text> name = WordsOf(mark, "name");
    const Ref<NameOnMap> onMap = name ? name->node->Get<NameOnMap>() : nullptr;
    const Vec2 at(mark->LocalPosition());
    if (!onMap || !seen.Contains(at)) continue;
    const Vec2 size(name->PreferredWidth(), line), apart = (sizeOf(mark) + size) / 2.0f;
    auto placeOn = [&](Vec2 way) {
      Box2 there = boxAt(at + way * apart, size);
      there.x = std::clamp(there.x, seen.x + edge, std::max(seen.x + edge, seen.Right() - edge - size.x));
      return there;
    };
    Vec2 best = sides_.try_emplace(id, ways[0]).first->second;
    auto coveredOn = [&](Vec2 way) {
      float covered = 0;
      for (const Box2& box : taken) {
        const Box2 common = Common(box, placeOn(way));
        covered += common.width * common.height;
      }
      return covered;
    };
    float least = coveredOn(best);
    for (Vec2 way : ways) {
      if (least <= 0) break;
      const float covered = coveredOn(way);
      if (covered >= least) continue;
      least = covered;
      best = way;
    }
    sides_[id] = best;
    const Box2 there = placeOn(best);
    onMap->aside = there.x + size.x / 2 - at.x;
    name->node->SetLocalPosition({onMap->aside, best.y * apart.y, 0});
    taken.push_back(there);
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
