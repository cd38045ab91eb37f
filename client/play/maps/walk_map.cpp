/*
 * Shows a scene's picture, keeps the player's mark on it, and turns a tap into a walk with a
 * dotted path. Show decides through self_ whether the player can appear at all, and the mark, the
 * taps and the path depend on it. Update follows the player in each frame and removes the dots
 * when the walk ends.
 */
#include "play/maps/walk_map.h"

#include "base/log.h"
#include "base/text.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "records/player_records.h"
#include "scenes/scene_ground.h"
#include "tables/scenes.h"
#include "ui/widgets/shortcuts.h"

WalkMap::WalkMap(const Ref<Node>& map)
    : map_(map),
      picture_(map->Find("icon")),
      mark_(map->Find("parent/player")),
      path_(map->Find("parent/pathParent")),
      dot_(map->Find("parent/pathPoint")) {}

void WalkMap::Show(int scene) {
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  SetPhoto(picture_, row ? row->Map : "");
  points_ = MapPoints(scene);
  const bool isHere = points_.AreKnown() && scene == GameItemUtil::GetMainSceneId();
  self_ = isHere ? EntityManager::MainPlayer() : nullptr;
  mark_->SetActive(bool(self_));
  HidePath();
  if (!self_) return;
  MovePlayer();
  Center(at_);
}
void WalkMap::Center(Vec3 place) {
  // The map moves against the point: a place at point (35, 20) puts the map at (-35, -20), which
  // brings the place to the middle.
  map_->SetLocalPosition(points_.AreKnown() ? -points_.WorldPosTranslateToMapPoint(place) : Vec3(0));
}
void WalkMap::Update() {
  if (!self_) return;
  // Compared with the place of the last drawn mark, so slow steps add up until they pass half a
  // metre.
  if (glm::distance(self_->Position(), at_) > 0.5f) MovePlayer();
  if (showsPath_ && !self_->IsAutoMoving()) HidePath();
}

void WalkMap::OnTap(const PointerEvent& tap) {
  if (!self_ || !tap.under || !tap.camera || !tap.under->IsBelow(map_.get())) return;
  HidePath();
  const auto point = ScreenToLocal(*picture_, tap.position, *tap.camera);
  if (!point) return;
  LogInfo(Format("   点击位置：  {0},{1}", {point->x, point->y}));
  // A point on the map has no height, so a ray from 500 above looks straight down for the ground.
  // Without ground the player doesn't start to walk.
  const auto ground = SceneGround::SamplePositionByRay(
      self_->Position(), {points_.MapPointTranslateToWorldPos(*point) + Vec3(0, 500, 0), {0, -1, 0}});
  if (!ground) return;
  InputManager::IsMoveByClickScreen = false;
  self_->StartAutoMove(*ground);
  ShowPath();
}

void WalkMap::MovePlayer() {
  at_ = self_->Position();
  mark_->SetLocalPosition(points_.WorldPosTranslateToMapPoint(at_));
  mark_->SetLocalEuler({0, 0, glm::degrees(self_->Orient())});
}
void WalkMap::ShowPath() {
  constexpr float step = 15, lower = 5;
  if (!self_ || !self_->IsAutoMoving()) return;
  showsPath_ = true;
  Vec2 start = points_.WorldPosTranslateToMapPoint(self_->Position());
  int used = 0;
  for (Vec3 corner : self_->AutoMovePath()) {
    const Vec2 end = points_.WorldPosTranslateToMapPoint(corner);
    // A section of 50 gets 3 dots, at its thirds. One too short for a dot leaves `start` where it
    // is, so its length counts towards the next corner.
    const int dots = int(std::nearbyint(glm::distance(start, end) / step));
    for (int i = 1; i <= dots; ++i, ++used) {
      // Dots of earlier paths are used again, and copies are made only when they run out. Surplus
      // dots aren't hidden here, so HidePath has to come before a new path.
      Ref<Node> dot = used < path_->ChildCount() ? path_->Child(used) : Scene::Copy(dot_, path_);
      dot->SetActive(true);
      dot->SetLocalScale(Vec3(1));
      dot->SetLocalPosition(Vec3(glm::mix(start, end, float(i) / float(dots)) - Vec2(0, lower), 0));
    }
    if (dots > 0) start = end;
  }
}
void WalkMap::HidePath() {
  showsPath_ = false;
  for (auto& dot : path_->Children()) dot->SetActive(false);
}
