/*
 * Draws the objects of a battle as icons on a map picture, and turns a tap on that picture into a
 * walk. UPdateMap goes through the object records a few per frame. Each round starts with
 * LookAround, which rebuilds the eyes_ that IsInView reads until the next round.
 * SetObjectShowOrHide then fetches, moves or gives back one icon, while icons_ and seenUp_ carry
 * its state from round to round.
 */
#include "features/three_fords/fords_map.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "features/three_fords/battle_panel.h"
#include "platform/widgets/canvas.h"
#include "play/input/input_manager.h"
#include "scenes/scene_ground.h"
#include "tables/roles.h"

REGISTER(MakinoBattleMapClick);
REGISTER(MobaImageCell);

// ---- converting places

namespace {
// Entries with the same index mark the same place. The points in onMap have their axes swapped: x
// runs up the picture and y across it.
constexpr Vec2 onMap[] = {{13, 13.35f}, {248, 258.4f}}, inField[] = {{-36.1f, 19.5f}, {57, 111.6f}};
const Vec2 scale = (onMap[1] - onMap[0]) / (inField[1] - inField[0]);
}  // namespace

// A greater x in the field goes up the picture, a greater z goes left. For x 57 and z 19.5 the
// result is 13.35 + 92.1 * scale.y = 258.4 across and 13 + 93.1 * scale.x = 248 up.
Vec3 MakinoBattleMapClick::WorldPosTranslateToMapPoint(Vec3 place) {
  return {onMap[0].y + (inField[1].y - place.z) * scale.y, onMap[0].x + (place.x - inField[0].x) * scale.x, 0};
}
// The exact inverse of the method above. Both must change together, or taps lead to other places
// than the icons show.
Vec3 MakinoBattleMapClick::MapPointTranslateToWorldPos(Vec2 point) {
  return {(point.y - onMap[0].x) / scale.x + inField[0].x, 0, inField[1].y - (point.x - onMap[0].y) / scale.y};
}
void MakinoBattleMapClick::OnPointer(PointerKind, PointerEvent& event) {
  Ref<PlayerEntity> self = EntityManager::MainPlayer();
  const auto point = self && event.camera ? ScreenToLocal(*node, event.position, *event.camera) : std::nullopt;
  if (!point) return;
  // The converted point has no height, so a ray from 500 above looks down for the ground. If it
  // finds none, no walk starts.
  if (const auto ground = SceneGround::SamplePositionByRay(
          self->Position(), {MapPointTranslateToWorldPos(*point) + Vec3(0, 500, 0), {0, -1, 0}})) {
    InputManager::IsMoveByClickScreen = false;
    self->StartAutoMove(*ground);
  }
}

// ---- icons

void MobaImageCell::SetIcon(const MoBaMapCfg& look, int role) {
  // PicSize counts from 1 and the children from 0: PicSize 2 shows child 1 and hides the others.
  for (int i = 0; i < node->ChildCount(); ++i) {
    const Ref<Node>& child = node->Child(i);
    child->SetActive(look.PicSize == i + 1);
    if (look.PicSize != i + 1) continue;
    if (i > 0) SetPhoto(child, look.Pic);
    else {
      SetPhoto(ui.role_bg, look.Pic);
      SetPhoto(ui.role_icon, Format("icon_role_{0}", {role}));
    }
  }
}

// Updates the icons of the map. It shows all objects of the player's side, enemy buildings, and enemies that the
// player's side can see. Each frame handles only a few objects, so the costs stay the same.
void MakinoBattlePanel::UPdateMap() {
  constexpr int atOnce = 8;
  const int count = scene_->GetRecordRowNum(BattleObjects::Record);
  // With 20 objects, the third frame handles the last 4 and then the first 4 of a new round. The
  // minimum keeps a short list from being handled twice in one frame.
  for (int i = 0; i < std::min(atOnce, count); ++i) {
    if (next_ >= count) LookAround();
    SetObjectShowOrHide(BattleObjects::Of(scene_)[next_++]);
  }
}

// Starts a new round through the objects: finds out from where the player's side can see, and removes icons of missing
// objects. Players, towers and the foremost soldier can see.
void MakinoBattlePanel::LookAround() {
  next_ = 0;
  eyes_.clear();
  std::optional<Vec2> front;
  const int camp = self_->Get(prop::Camp);
  for (const BattleObjects& object : BattleObjects::Of(scene_)) {
    if (object.camp != camp) continue;
    const Vec2 at(object.x, object.z);
    const OBJECT_TYPE type = TypeOf(object);
    if (type == OUR_BATMAN) {
      // The red side advances towards smaller x: of its soldiers at 10 and 4, the one at 4 is
      // foremost. For the other side the greater x wins.
      if (!front || (camp == RedSide ? at.x < front->x : at.x > front->x)) front = at;
    } else if (type == SELF_PLAYER || type == FRIEND_PLAYER || type == RED_TOWER || type == BLUE_TOWER) {
      eyes_.push_back(at);
    }
  }
  if (front) eyes_.push_back(*front);
  std::erase_if(seenUp_, [&](int64_t id) { return !BattleObjects::Find(scene_, id); });
  std::erase_if(icons_, [&](auto& icon) {
    if (BattleObjects::Find(scene_, icon.first)) return false;
    ui.m_iconPool->PutItem(icon.second->node);
    return true;
  });
}

bool MakinoBattlePanel::IsInView(const BattleObjects& object) const {
  // Squared distances are compared. An object 9 and 12 away along the axes gives 225, which is not
  // below 15 * 15, so it is out of sight.
  constexpr float sight = 15;
  const Vec2 at(object.x, object.z);
  return std::ranges::any_of(eyes_, [&](Vec2 eye) { return glm::dot(eye - at, eye - at) < sight * sight; });
}

OBJECT_TYPE MakinoBattlePanel::TypeOf(const BattleObjects& object) const {
  constexpr int players = 9;
  const bool isOurs = object.camp == self_->Get(prop::Camp), isRed = object.camp == RedSide;
  auto is = [&](std::initializer_list<std::string_view> names) { return std::ranges::count(names, object.name) > 0; };
  // Must come before the check for players, which would take the player's own object for a friend.
  if (object.name == self_->Get(prop::Name)) return SELF_PLAYER;
  if (object.config <= players) return isOurs ? FRIEND_PLAYER : ENEMY_PLAYER;
  if (is({"tower_red1", "tower_red2", "tower_blue1", "tower_blue2"})) return isRed ? RED_TOWER : BLUE_TOWER;
  if (is({"barracks_red3", "barracks_blue3"})) return isRed ? RED_BARRACKS : BLUE_BARRACKS;
  if (is({"batman_red1", "batman_blue1"})) return isOurs ? OUR_BATMAN : ENEMY_BATMAN;
  return is({"boss1"}) ? BIG_BOSS : is({"boss2"}) ? SMALL_BOSS : CREEPS;
}

void MakinoBattlePanel::SetObjectShowOrHide(const BattleObjects& object) {
  const OBJECT_TYPE type = TypeOf(object);
  if (type == BIG_BOSS || type == SMALL_BOSS) return;  // these have pictures beside the map
  // Relies on the three player types being neighbours in OBJECT_TYPE.
  const bool isPlayer = type >= ENEMY_PLAYER && type <= SELF_PLAYER,
             hides = type == ENEMY_PLAYER || type == ENEMY_BATMAN;
  if (object.status != 0) seenUp_.insert(object.object);
  auto icon = icons_.find(object.object);
  // Status 0 means down, but for a player only after another status has been seen. Until then the
  // player counts as up.
  const bool isDown = object.status == 0 && (!isPlayer || seenUp_.contains(object.object));
  if (isDown || (hides && !IsInView(object))) {
    if (icon == icons_.end()) return;
    ui.m_iconPool->PutItem(icon->second->node);
    icons_.erase(icon);
    return;
  }
  if (icon == icons_.end()) {
    if (isPlayer && !RankOf(object.name)) return;
    Ref<MobaImageCell> made = ui.m_iconPool->FetchItem<MobaImageCell>();
    made->node->SetParent(ui.m_content->node);
    made->node->SetActive(true);
    if (auto look = ConfigManager::Get<MoBaMapCfgLoader>()->GetMaPhoto(type))
      made->SetIcon(*look, ConfigManager::Get<RoleKeyCfgLoader>()->GetSexByRoleKey(object.config) + 1);
    // A new icon goes on to the positioning below, whatever its type. Without that, buildings
    // would never get a place.
    icon = icons_.emplace(object.object, made).first;
  } else if (!isPlayer && type != OUR_BATMAN && type != ENEMY_BATMAN) {
    return;  // buildings and beasts don't move
  }
  icon->second->node->SetLocalPosition(MakinoBattleMapClick::WorldPosTranslateToMapPoint({object.x, 0, object.z}));
}
