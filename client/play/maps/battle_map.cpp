#include "play/maps/battle_map.h"

#include "entity/registry/entity_manager.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "scenes/scene_ground.h"
#include "tables/scenes.h"

void BattleMap::Init() {
  moved_ = GetTargetNode("worldmap/Image/map_1");
  map_ = moved_->Find("icon");
  patterns_ = moved_->Find("parent");
  player_ = patterns_->Find("player");
  pathParent_ = patterns_->Find("pathParent");
  pathPoint_ = patterns_->Find("pathPoint");
}
void BattleMap::OnStart() {
  const int scene = NetObjectManager::Scene()->ConfigID();
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  SetPhoto(map_, row ? row->Map : "");
  points_ = MapPoints(scene);
  self_ = EntityManager::MainPlayer();
  player_->SetActive(points_.AreKnown() && self_);
  HidePath();
  if (!points_.AreKnown() || !self_) return;
  MovePlayer();
  moved_->SetLocalPosition(-player_->LocalPosition());  // keeps the player in the middle
  ShowPath();
  ShowMarks();
}
void BattleMap::OnUpdate() {
  if (!self_ || !points_.AreKnown()) return;
  if (glm::distance(self_->Position(), at_) > 0.5f) MovePlayer();
  if (showsPath_ && !self_->IsAutoMoving()) HidePath();
}

void BattleMap::OnPointer(PointerKind, PointerEvent& event) {
  if (!event.under || !event.camera || !self_ || !points_.AreKnown() || !event.under->IsBelow(moved_->Parent().get()))
    return;
  HidePath();
  const auto point = ScreenToLocal(*map_, event.position, *event.camera);
  if (!point) return;
  const auto ground = SceneGround::SamplePositionByRay(
      self_->Position(), {points_.MapPointTranslateToWorldPos(*point) + Vec3(0, 500, 0), {0, -1, 0}});
  if (!ground) return;
  InputManager::IsMoveByClickScreen = false;
  self_->StartAutoMove(*ground);
  ShowPath();
}

Ref<Node> BattleMap::Mark(std::string_view pattern, Vec3 place) {
  const Ref<Node> like = patterns_->Find(pattern);
  return like ? ShowAt(marks_.emplace_back(Scene::Copy(like, map_)), place) : nullptr;
}
Ref<Node> BattleMap::Place(std::string_view mark, Vec3 place) {
  const Ref<Node> only = patterns_->Find(mark);
  if (!only) return nullptr;
  only->SetSiblingIndex(0);  // behind the player's mark
  return ShowAt(only, place);
}
Ref<Node> BattleMap::ShowAt(const Ref<Node>& mark, Vec3 place) const {
  mark->SetActive(true);
  mark->SetLocalScale(Vec3(1));
  mark->SetLocalPosition(points_.WorldPosTranslateToMapPoint(place));
  return mark;
}
void BattleMap::ClearMarks() {
  for (auto& mark : std::exchange(marks_, {})) Scene::Destroy(mark);
}

void BattleMap::MovePlayer() {
  at_ = self_->Position();
  player_->SetLocalPosition(points_.WorldPosTranslateToMapPoint(at_));
  player_->SetLocalEuler({0, 0, glm::degrees(self_->Orient())});
}
void BattleMap::ShowPath() {
  constexpr float step = 15, lower = 5;
  if (!self_->IsAutoMoving()) return;
  showsPath_ = true;
  Vec2 start = points_.WorldPosTranslateToMapPoint(self_->Position());
  int used = 0;
  for (Vec3 corner : self_->AutoMovePath()) {
    const Vec2 end = points_.WorldPosTranslateToMapPoint(corner);
    const int dots = int(std::nearbyint(glm::distance(start, end) / step));
    for (int i = 1; i <= dots; ++i, ++used) {
      Ref<Node> dot =
          used < pathParent_->ChildCount() ? pathParent_->Child(used) : Scene::Copy(pathPoint_, pathParent_);
      dot->SetActive(true);
      dot->SetLocalScale(Vec3(1));
      dot->SetLocalPosition(Vec3(glm::mix(start, end, float(i) / float(dots)) - Vec2(0, lower), 0));
    }
    if (dots > 0) start = end;
  }
}
void BattleMap::HidePath() {
  showsPath_ = false;
  for (auto& dot : pathParent_->Children()) dot->SetActive(false);
}
