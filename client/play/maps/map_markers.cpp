#include "play/maps/map_markers.h"

#include "core/config/system_cfg.h"
#include "net/net_object_manager.h"
#include "platform/widgets/canvas_drawing.h"
#include "play/maps/map_widgets.h"
#include "records/player_records.h"
#include "records/tasks.h"
#include "tables/event_rules.h"
#include "tables/maps.h"
#include "tables/tasks.h"

Ref<Node> MapMarkers::Add(std::string_view pattern, Vec3 point) {
  Ref<Node> original = patterns_ ? patterns_->FindChild(pattern) : nullptr;
  if (!original || !info_) return nullptr;
  Ref<Node> marker = Scene::Copy(original, info_);
  marker->SetActive(true);
  marker->SetLocalPosition(point);
  return marker;
}

namespace {
enum { Foe = 0, Name = 1, Person = 2, WayOut = 3, Task = 4 };

// The gate that the name of a place belongs to.
std::optional<Vec3> GateOf(const MapPositionICfg& name, const MapPositionICfgLoader::Rows& all) {
  constexpr float near = 10;  // metres
  for (auto& [id, row] : all.Entries())
    if (row.Type == WayOut && glm::distance(Vec2(row.posX, row.posZ), Vec2(name.posX, name.posZ)) < near)
      return Vec3(row.posX, row.posY, row.posZ);
  return std::nullopt;
}

// Some foes of the story live elsewhere after a task, unless another one sends him to them again.
bool HasGoneHome(int foe) {
  const int last = ParseInt(SystemValue("GoneHome", std::to_string(foe)));
  if (last <= 0 || !GameItemUtil::TaskIsComplete(last)) return false;
  for (const TaskSteps& step : TaskSteps::Of(MainPlayer()))
    if (step.step == int(TaskType::TASKTYPE_HUNT) && step.count < step.required && ParseInt(step.target) == foe)
      return false;
  return true;
}
}  // namespace

void MapMarkers::Make(int scene, const MapPoints& points, bool showsTasks) {
  static constexpr const char* patterns[] = {"boss", "postion", "friendNpc", "gateway", "task"};
  if (auto rows = ConfigManager::Get<MapPositionICfgLoader>()->GetConfig(scene))
    for (auto& [id, row] : rows->Entries()) {
      if (row.Type < 0 || row.Type >= int(std::size(patterns)) || row.Type == Person ||
          (row.Type == Task && !showsTasks))
        continue;
      const auto gate = row.Type == Name ? GateOf(row, *rows) : std::nullopt;
      Ref<Node> marker = Add(
          patterns[row.Type], points.WorldPosTranslateToMapPoint(gate.value_or(Vec3(row.posX, row.posY, row.posZ))));
      if (row.Type == Foe && marker) foes_[row.npcID] = marker;
      if (row.Type != Name || !marker) continue;
      if (gate) places_.push_back(marker);
      SetText({marker, "postionName"}, GameItemUtil::GetLanguage("name_" + std::to_string(row.npcID)));
      SetTextColor({marker, "postionName"}, GameItemUtil::SetNameColor(row.Color));
    }
  for (auto& person : GameItemUtil::FindNpcPos(scene, 0, "funcnpc"))
    if (Ref<Node> marker = Add(patterns[Person], points.WorldPosTranslateToMapPoint(person.position))) {
      SetText({marker, "name"}, GameItemUtil::GetLanguage("name_" + std::to_string(person.id)));
      npcDic_[person.id] = marker;
      SetNpcStatus(person.id, 99);
    }
  ShowFoes();
}

void MapMarkers::ShowFoes() {
  for (auto& [foe, marker] : foes_) marker->SetActive(!HasGoneHome(foe));
}

static Ref<Text> WordsOf(const Ref<Node>& mark, const char* part) {
  const Ref<Node> words = mark->FindChild(part);
  return words ? words->Get<Text>() : nullptr;
}

static constexpr float line = 36;  // of a name, high

Vec2 MapMarkers::MarkNamedAt(Vec2 point) const {
  auto isNamed = [&](const Ref<Node>& mark, const char* part) {
    const Ref<Text> name = WordsOf(mark, part);
    if (!name) return false;
    const Vec2 size(name->PreferredWidth(), line), at(mark->LocalPosition() + name->node->LocalPosition());
    return Box2{at.x - size.x / 2, at.y - size.y / 2, size.x, size.y}.Contains(point);
  };
  for (auto& [id, mark] : npcDic_)
    if (isNamed(mark, "name")) return mark->LocalPosition();
  for (auto& mark : places_)
    if (isNamed(mark, "postionName")) return mark->LocalPosition();
  return point;
}

void MapMarkers::PlaceNames(const Box2& seen, const Ref<Node>& player) {
  constexpr float disc = 24, sign = 48, edge = 6;
  static constexpr Vec2 ways[] = {{0, -1}, {0, 1}, {1, 0}, {-1, 0}, {1, -1}, {-1, -1}, {1, 1}, {-1, 1}};
  auto isTold = [](const Ref<Node>& mark, const char* part) {
    const Ref<Node> shown = mark->FindChild(part);
    return shown && shown->IsActiveSelf();
  };
  auto sizeOf = [&](const Ref<Node>& mark) {
    if (!WordsOf(mark, "name")) return mark->GetRect()->Size();
    return Vec2(isTold(mark, "task_access") || isTold(mark, "task_achieve") ? sign : disc);
  };
  auto boxAt = [](Vec2 middle, Vec2 size) {
    return Box2{middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
  };
  std::vector<Box2> taken;
  for (auto& mark : info_->Children())
    if (!WordsOf(mark, "postionName")) taken.push_back(boxAt(Vec2(mark->LocalPosition()), sizeOf(mark)));
  if (player && player->IsActive()) taken.push_back(boxAt(Vec2(player->LocalPosition()), player->GetRect()->Size()));

  auto place = [&](const Ref<Node>& mark, const char* part, Vec2 markSize) {
    const Ref<Text> name = WordsOf(mark, part);
    const Ref<NameOnMap> onMap = name ? name->node->Get<NameOnMap>() : nullptr;
    const Vec2 at(mark->LocalPosition());
    if (!onMap || !seen.Contains(at)) return;
    const Vec2 size(name->PreferredWidth(), line), apart = (markSize + size) / 2.0f;
    auto placeOn = [&](Vec2 way) {
      Box2 there = boxAt(at + way * apart, size);
      there.x = std::clamp(there.x, seen.x + edge, std::max(seen.x + edge, seen.Right() - edge - size.x));
      return there;
    };
    auto coveredOn = [&](Vec2 way) {
      const Box2 there = placeOn(way), inside = Common(there, seen);
      float covered = size.x * size.y - inside.width * inside.height;  // what would be cut off counts as well
      for (const Box2& box : taken) {
        const Box2 common = Common(box, there);
        covered += common.width * common.height;
      }
      return covered;
    };
    Vec2& side = sides_.try_emplace(mark.get(), ways[0]).first->second;
    float least = coveredOn(side);
    for (Vec2 way : ways) {
      if (least <= 0) break;
      const float covered = coveredOn(way);
      if (covered >= least) continue;
      least = covered;
      side = way;
    }
    const Box2 there = placeOn(side);
    onMap->aside = there.x + size.x / 2 - at.x;
    name->node->SetLocalPosition({onMap->aside, side.y * apart.y, 0});
    taken.push_back(there);
  };
  for (auto& mark : places_) place(mark, "postionName", Vec2(sign));
  for (auto& [id, mark] : npcDic_) place(mark, "name", sizeOf(mark));
}

void MapMarkers::Clear() {
  npcDic_.clear();
  foes_.clear();
  places_.clear();
  sides_.clear();
  if (info_)
    while (Ref<Node> marker = info_->Child(0)) Scene::Destroy(marker);
}

void MapMarkers::SetNpcStatus(int npc, int status) {
  constexpr int Done = 1, Open = -2, Begun = 0, Nothing = 99;
  auto marker = npcDic_.find(npc);
  if (marker == npcDic_.end() || (status != Done && status != Open && status != Begun && status != Nothing)) return;
  SetActive({marker->second, "task_access"}, status == Done);
  SetActive({marker->second, "task_achieve"}, status == Open);
}
