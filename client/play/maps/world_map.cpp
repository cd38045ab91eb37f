/*
 * Shows which places of the world are closed, where the player is, and how a new place opens, and
 * travels to a chosen one. ShowLocks must run before Unlock, because it fills worldMapTrans_, the
 * table from quests to places. Unlock moves the image to the place, and OnFinish, called when that
 * tween ends, sends the clouds away and shows the hand.
 */
#include "play/maps/world_map.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/player_records.h"
#include "play/maps/map_widgets.h"
#include "play/state/travel.h"
#include "tables/tasks.h"

WorldMap::WorldMap(Ref<Node> image, Ref<Rect> range, Ref<Node> playerLocation, Ref<Node> handPoint)
    : image_(std::move(image)),
      PlayerLocation_(std::move(playerLocation)),
      HandPoint_(std::move(handPoint)) {
  if (image_ && image_->GetRect() && range) clampY_ = std::abs(range->Height() - image_->GetRect()->Height()) / 2;
}

// `place` is one of the world's places, such as "place_1001", or a button in it.
Row<SceneListCfg> WorldMap::SceneOf(const Ref<Node>& place) {
  return ConfigManager::Get<SceneListCfgLoader>()->GetConfig(KeyOf(place, "_"));
}

void WorldMap::ShowLocks() {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  if (!image_ || !player) return;
  for (auto& place : image_->Children()) {
    auto scene = SceneOf(place);
    if (!scene) continue;
    // A required level that is reached opens the place, and so does the completed quest. With
    // LevelTask 0 the quest alone decides.
    const bool isLevelMissing = scene->LevelTask == 0 || player->Get(prop::Level) < scene->LevelTask;
    SetActive({place, "lock_parent"}, isLevelMissing && !GameItemUtil::TaskIsComplete(scene->LockTask));
    worldMapTrans_[scene->LockTask] = place;
  }
}

void WorldMap::ShowPlayer() {
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  if (!image_ || !PlayerLocation_ || !player) return;
  // Hidden first, so the portrait doesn't stay at an old place if the current scene has none here.
  PlayerLocation_->SetActive(false);
  const std::string here = std::to_string(NetObjectManager::Scene()->ConfigID());
  for (auto& place : image_->Children()) {
    if (place->name.find(here) == std::string::npos) continue;
    PlayerLocation_->SetParent(place);
    PlayerLocation_->SetLocalPosition({-80, 0, 0});
    PlayerLocation_->SetActive(true);
    return SetActive({PlayerLocation_, "photo_" + std::to_string(player->Get(prop::Prof))}, true);
  }
}

// ---- opening a place

void WorldMap::Unlock(int lockTask) {
  auto place = worldMapTrans_.find(lockTask);
  auto tween = image_ ? image_->Get<SimpleTween>() : nullptr;
  if (place == worldMapTrans_.end() || !tween) return;
  tweenGo_ = place->second->FindChild("lock_parent");
  if (HandPoint_) {
    HandPoint_->SetParent(place->second);
    HandPoint_->SetLocalPosition({50, -50, 0});
  }
  // ShowLocks hides the clouds once the quest is complete, so they must be visible again before
  // they can move away.
  SetActive(tweenGo_, true);
  const Vec2 from = image_->LocalPosition();
  // Brings the place to the middle in height, as far as clampY_ allows. With a limit of 200, a
  // place at y 150 moves the image to -150, and one at 450 only to -200.
  tween->SetTweenPosition({from, {from.x, std::clamp(-place->second->LocalPosition().y, -clampY_, clampY_)}});
  tween->Play();
}

void WorldMap::OnFinish() {
  // Taking the node out means that another end of the tween doesn't send the clouds away twice.
  if (Ref<Node> clouds = std::exchange(tweenGo_, nullptr))
    for (auto& cloud : clouds->GetAllBelow<MoveYun>()) cloud->TweenPlay();
  SetActive(HandPoint_, true);
}

// ---- travelling

bool WorldMap::IsAllowed(const SceneListCfg& scene) {
  // A required level decides alone, and the quest counts only without one. A place with neither is
  // open.
  if (scene.LevelTask != 0) {
    if (NetObjectManager::MainPlayer()->Get(prop::Level) >= scene.LevelTask) return true;
    GameItemUtil::ShowSystemMessageByLanguage("map_name_24", {scene.LevelTask});
    return false;
  }
  if (scene.LockTask < 1 || GameItemUtil::TaskIsComplete(scene.LockTask)) return true;
  auto task = FindTask(scene.LockTask);
  // The message may name a related quest instead: quest 12 with Relation 7 uses "event_name_7",
  // and with Relation 0 "event_name_12".
  const int named = task && task->Relation >= 1 ? task->Relation : scene.LockTask;
  GameItemUtil::ShowSystemMessageByLanguage(
      "map_name_23", {GameItemUtil::GetLanguage("event_name_" + std::to_string(named))});
  return false;
}

void WorldMap::ChangeScene(const Ref<Node>& place) {
  auto scene = SceneOf(place);
  if (!scene || !IsAllowed(*scene)) return;
  // The ID is copied into the callback, because the local `scene` ends with this call.
  LeaveAreaThen({this, [id = scene->sceneID] { NetworkManager::SendSwitchScene(id); }});
}
