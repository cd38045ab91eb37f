#include "features/three_fords/fords_map.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/three_fords/faces.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "scenes/scene_ground.h"
#include "tables/scenes.h"
#include "tables/team_battle.h"

REGISTER(FordsMap);

void FordsMap::OnCreate() {
  scene_ = NetObjectManager::Scene();
  field_ = node->FindBelow("battlefield");
  signs_ = node->FindBelow("signs");
  pattern_ = node->FindBelow("sign");
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene_->ConfigID());
  SetPhoto(field_, row ? row->Map : "");
  points_ = MapPoints(scene_->ConfigID());
  field_->SetLocalScale(Vec3(0.256f));
  ownName_ = MainPlayer()->Get(prop::Name);
  ownCamp_ = MainPlayer()->Get(prop::Camp);
}

void FordsMap::OnUpdate() {
  constexpr int atOnce = 8;
  const int count = scene_->GetRecordRowNum(BattleObjects::Record);
  for (int i = 0; i < std::min(atOnce, count); ++i) {
    if (next_ >= count) LookAround();
    Show(BattleObjects::Of(scene_)[next_++]);
  }
}

// A new round begins: who sees what, and who has gone.
void FordsMap::LookAround() {
  next_ = 0;
  ++round_;
  eyes_.clear();
  for (const BattleObjects& object : BattleObjects::Of(scene_))
    if (object.camp == ownCamp_ && object.status && object.health > 0 && !object.name.starts_with("barracks"))
      eyes_.emplace_back(object.x, object.z);
  std::erase_if(shown_, [&](auto& entry) {
    if (entry.second.round + 1 >= round_) return false;
    ::Scene::Destroy(entry.second.node);
    return true;
  });
}

bool FordsMap::IsSeen(const BattleObjects& object) const {
  constexpr float sight = 15;
  if (object.camp == ownCamp_) return true;
  const Vec2 at(object.x, object.z);
  return std::ranges::any_of(eyes_, [&](Vec2 eye) { return glm::dot(eye - at, eye - at) < sight * sight; });
}

int FordsMap::KindOf(const BattleObjects& object) const {
  constexpr int players = 9;
  const bool isOurs = object.camp == ownCamp_, isRed = object.camp == RedSide;
  if (object.name == ownName_) return Self;
  if (object.config <= players) return isOurs ? Friend : Enemy;
  if (object.name.starts_with("tower")) return isRed ? RedTower : BlueTower;
  if (object.name.starts_with("barracks")) return isRed ? RedHeart : BlueHeart;
  if (object.name.starts_with("batman")) return isOurs ? Marchers : TheirMarchers;
  return object.name.starts_with("boss") ? 0 : Beast;  // great ones have a picture beside the map
}

void FordsMap::Show(const BattleObjects& object) {
  const int kind = KindOf(object);
  if (!kind) return;
  const bool isStill = kind >= RedTower && kind <= Beast,
             isThere = object.status && object.health > 0 && (isStill || IsSeen(object));
  auto known = shown_.find(object.object);
  if (known == shown_.end()) {
    if (!isThere) return;
    known = shown_.emplace(object.object, Sign{Make(object)}).first;
  }
  Sign& sign = known->second;
  sign.round = round_;
  sign.node->SetActive(isThere);
  if (isThere) sign.node->SetLocalPosition(points_.WorldPosTranslateToMapPoint({object.x, 0, object.z}));
}

Ref<Node> FordsMap::Make(const BattleObjects& object) {
  Ref<Node> sign = ::Scene::Copy(pattern_, signs_);
  auto row = ConfigManager::Get<MoBaMapCfgLoader>()->GetMaPhoto(KindOf(object));
  for (int i = 0; row && i < sign->ChildCount(); ++i) {
    const Ref<Node>& look = sign->Child(i);
    look->SetActive(row->PicSize == i + 1);
    SetPhoto(look, Format(row->Pic, {object.camp == RedSide ? "red" : "blue"}));
    if (i == 0) SetPhoto({look, "face"}, FaceOfRole(object.config));
  }
  return sign;
}

void FordsMap::OnPointer(PointerKind, PointerEvent& event) {
  Ref<PlayerEntity> self = EntityManager::MainPlayer();
  const auto point =
      self && event.camera && points_.AreKnown() ? ScreenToLocal(*field_, event.position, *event.camera) : std::nullopt;
  if (!point) return;
  if (const auto ground = SceneGround::SamplePositionByRay(
          self->Position(), {points_.MapPointTranslateToWorldPos(*point) + Vec3(0, 500, 0), {0, -1, 0}})) {
    InputManager::IsMoveByClickScreen = false;
    self->StartAutoMove(*ground);
  }
}
