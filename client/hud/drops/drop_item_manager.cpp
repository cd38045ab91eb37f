/*
 * Keeps the drops that lie on the ground, asks the server for them and shows the flight of those
 * the player gets. Server messages add, free and remove drops. In each frame OnUpdate first
 * removes queued keys, then ages the drops, and last compares them with the player's position.
 * Sending PickUpThing is just a request: the drop stays in drops_ until the server reports it
 * gone, its time runs out, other code calls DestroyItem or the scene ends.
 */
#include "hud/drops/drop_item_manager.h"

#include "base/clock.h"
#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "effects/flights/trajectory_manager.h"
#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "entity/registry/entity_manager.h"
#include "hud/drops/dropped_item_panel.h"
#include "records/settings.h"
#include "records/team.h"
#include "scenes/ways/path_finding_manager.h"
#include "tables/scene_kind.h"
#include "things/things.h"
#include "ui/panels/panel_manager.h"

REGISTER(DropItemManager);

void DropItemManager::InitManager() {
  giveUpDistance_ = float(ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("PickupRange", "distance"), 10));
  subscriptions_.Listen<ThingsOnGround>({this, &DropItemManager::OnDrops});
  subscriptions_.Listen<ThingGone>({this, &DropItemManager::OnGone});
  subscriptions_.Listen<ThingFreed>({this, &DropItemManager::OnFreed});
  subscriptions_.Listen<FindsThing>({this, &DropItemManager::OnPickedUp});
  subscriptions_.Listen(GameEventTypes::MainUIReady, {this, &DropItemManager::OnMainUIReady});
  subscriptions_.Listen(GameEventTypes::ExitScene, {this, &DropItemManager::OnExitScene});
}

// ---- adding and removing drops

void DropItemManager::OnDrops(const ThingsOnGround& ground) {
  for (const LyingThing& lies : ground.things)
    Add(lies.key, lies.owner, Vec3(lies.at.x.value_or(0), lies.at.y.value_or(0), lies.at.z.value_or(0)), lies.thing,
        lies.automatic > 0, E_DROP_OWNER_MODE(lies.whose));
}

// The try covers the whole function, so an item that fails is logged and OnDrops goes on with the
// rest of the message.
void DropItemManager::Add(
    int64_t key, int64_t owner, Vec3 position, int item, bool autoPickup, E_DROP_OWNER_MODE mode) try {
  using Defaults = EntityDefaultPropManager;
  // In such a scene the drops of other players are left out altogether, so a later OnFreed finds
  // nothing to change for them. Drops with owner 0 are kept.
  if (owner != 0 && IsFBScene() && MainPlayer() && owner != MainPlayer()->Get(prop::RGuid)) return;
  // Keys must be unique, because Destroy removes just the first match.
  if (std::ranges::find(drops_, key, [](auto& drop) { return drop->key; }) != drops_.end())
    return LogWarning("Duplicated key in DropItemManager");
  Drop drop = New<DroppedItem>();
  drop->key = key;
  drop->itemConfigID = item;
  drop->owner = owner;
  drop->autoPickup = autoPickup;
  drop->pickupMode = mode;
  // Fills in drop->position, which the effects and the label below need.
  PathFindingManager::SamplePosition(position, drop->position, 3);
  // The table has milliseconds: 30000 gives 30 seconds.
  drop->lifetime = float(Defaults::GetDefaultIntProperty(item, "LifeTime")) / 1000;
  drop->pickupRange = Defaults::GetDefaultFloatProperty(item, "PickupRange");
  const char* effects[] = {"DropEffectID", "DropEffectID2"};
  for (int i = 0; i < 2; ++i)
    if (const int effect = Defaults::GetDefaultIntProperty(item, effects[i]); effect > 0)
      drop->effects[i] = EffectManager::Play(effect, nullptr, drop->position, Quat(1, 0, 0, 0));
  if (labels_) labels_->AddLabel(key, drop->position, GameItemUtil::GetItemName(item));
  drops_.push_back(drop);
} catch (const std::exception& error) { LogError(Format("Failed to drop item {0}.{1}", {item, error.what()})); }

void DropItemManager::Destroy(int64_t key) {
  auto found = std::ranges::find(drops_, key, [](auto& drop) { return drop->key; });
  if (found == drops_.end()) return;
  // This reference keeps the drop alive after erase, so that its effects can still be stopped.
  // Keys that are not in the list are ignored, so a drop may be reported gone after it has
  // expired.
  const Drop drop = *found;
  drops_.erase(found);
  for (auto& effect : drop->effects)
    if (effect) effect->Stop();
  if (labels_) labels_->RemoveLabel(key);
}
// With these values CanPickUP lets everybody take the drop. If the player is already standing near
// it, Meet asks for it in the next frame, since a refusal leaves inRangePick as it was.
void DropItemManager::OnFreed(const ThingFreed& freed) {
  for (auto& drop : drops_)
    if (drop->key == freed.key) {
      drop->owner = 0;
      drop->pickupMode = E_DROP_OWNER_MODE::ALL;
    }
}
void DropItemManager::OnMainUIReady(GameEventTypes, QuickVarList&) {
  labels_ = PanelManager::GetPanel<DroppedItemPanel>("DroppedItemPanel");
}
void DropItemManager::OnExitScene(GameEventTypes, QuickVarList&) {
  for (auto& drop : drops_)
    for (auto& effect : drop->effects)
      if (effect) effect->StopImmediate();
  drops_.clear();
  // Keys still waiting belong to the old scene and must not remove drops of the next one.
  gone_.clear();
  for (auto& picked : std::exchange(flights_, {})) picked.End();
  if (labels_) labels_->ClearLabels();
}

// ---- picking up

void DropItemManager::OnUpdate() {
  // The list is emptied before the loop, so keys queued meanwhile wait for the next frame.
  for (int64_t key : std::exchange(gone_, {})) Destroy(key);
  // End stops the flight and its light and returns true, so one pass both ends and erases the
  // finished flights.
  std::erase_if(flights_, [](auto& picked) { return picked.way->Finished() && picked.End(); });
  for (size_t i = 0; i < drops_.size(); ++i) {
    drops_[i]->lifetime -= FrameClock::FrameTime();
    if (drops_[i]->lifetime < 0) {  // other expired drops wait for the next frame
      DestroyItem(drops_[i]->key);
      break;
    }
    Age(*drops_[i]);
  }
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  // Works on a copy, so that a change to drops_ during the loop cannot invalidate it.
  for (auto& drop : std::vector(drops_)) {
    Meet(*drop, player->Position());
    GiveUp(*drop, player->Position(), player->ID());
  }
}

bool DropItemManager::MayTake(DroppedItem& drop) {
  // Stores the new answer and fetches the previous one. The message appears just when the answer
  // turns to no, although this is called in many frames.
  const bool may = CanPickUP(drop), wasRefused = std::exchange(drop.isRefused, !may);
  if (!may && !wasRefused) GameItemUtil::ShowSystemMessageByLanguage("You can not pick up this item");
  return may;
}

// Asks for a drop again every ten seconds. Automatic drops are asked for after six seconds already, and in each frame
// of their last six seconds.
void DropItemManager::Age(DroppedItem& drop) {
  if (drop.autoPickup && drop.lifetime < 6) {
    if (!MayTake(drop)) return;
    Send(PickUpThing{drop.key});
  }
  drop.lifetimeFixed -= FrameClock::FrameTime();
  // The countdown starts at 12. A manual drop is asked for after 12, 22 and 32 seconds. An
  // automatic one is asked for below 6 and then set to 16, which gives 6, 16 and 26 seconds. While
  // the player may not take it, the countdown runs on, and the request goes out as soon as it is
  // allowed.
  const bool isDue = drop.lifetimeFixed < 0, isAutomatic = drop.autoPickup && drop.lifetimeFixed < 6;
  if ((!isDue && !isAutomatic) || !MayTake(drop)) return;
  drop.lifetimeFixed = isDue ? 10 : 16;
  // Lets Meet ask again too if the player is in range.
  drop.inRangePick = false;
  Send(PickUpThing{drop.key});
}

void DropItemManager::Meet(DroppedItem& drop, Vec3 player) {
  const Vec2 way(drop.position.x - player.x, drop.position.z - player.z);
  // Height is ignored, and squares are compared to save the root. With a range of 3, a drop 2 away
  // along both axes is near, as 8 <= 9.
  const bool wasNear = std::exchange(drop.isNear, glm::dot(way, way) <= drop.pickupRange * drop.pickupRange);
  if (!drop.isNear) return;
  if (!wasNear) drop.isRefused = false;  // a player who comes back gets the message again
  // MayTake must come first: a refused drop then keeps inRangePick false and can be asked for once
  // it is free. Walking away does not clear the flag; Age does.
  if (MayTake(drop) && !std::exchange(drop.inRangePick, true)) Send(PickUpThing{drop.key});
}

// Gives up the player's own manual drops when the player is too far away, here with height
// included. It sends in each such frame until OnFreed clears the owner, the drop goes or the
// player comes back.
void DropItemManager::GiveUp(const DroppedItem& drop, Vec3 player, int64_t playerId) {
  if (!drop.autoPickup && drop.owner == playerId && glm::distance(drop.position, player) > giveUpDistance_)
    Send(GiveUpThing{drop.key});
}

bool DropItemManager::CanPickUP(const DroppedItem& drop) {
  Ref<NetObject> player = MainPlayer();
  if (!player) return false;
  // Ownership counts in the modes KILL and DAMAGE alone. With KILL just the owner may take the
  // drop. With DAMAGE the owner's team may as well, but a player without a team must be the owner.
  if (drop.owner < 1 || (drop.pickupMode != E_DROP_OWNER_MODE::KILL && drop.pickupMode != E_DROP_OWNER_MODE::DAMAGE))
    return true;
  if (drop.pickupMode == E_DROP_OWNER_MODE::KILL || player->Get(prop::TeamID) < 1)
    return player->Get(prop::RGuid) == drop.owner;
  return TeamMembers::Has(player, drop.owner);
}

// ---- which drops the player wants

DropItemManager::Drop DropItemManager::FindNearbyDropItem(const Ref<BaseEntity>& owner, float radius) {
  // Takes the first match in order of appearance, not the nearest. With radius 6, an older drop 5
  // away wins over a newer one 2 away.
  for (auto& drop : Drops())
    if (CanPickUP(*drop) && CheckAutoPickup(owner, *drop) && glm::distance(drop->position, owner->Position()) <= radius)
      return drop;
  return nullptr;
}

bool DropItemManager::CheckAutoPickup(const Ref<BaseEntity>& owner, const DroppedItem& drop) {
  const auto kind = PickupKindOf(drop.itemConfigID);
  // Things without a pickup kind are wanted by default, and so are kinds for which the player has
  // no stored choice.
  return !kind || CheckOfflinePickupRec(owner->netObject, *kind);
}
bool DropItemManager::CheckOfflinePickupRec(const Ref<NetObject>& object, OFFLINE_PICKUP_ENUM kind) {
  const auto choice = PickUpChoices::Find(object, int(kind));
  return !choice || choice->on == 1;
}

// ---- the player has got a drop

void DropItemManager::OnPickedUp(const FindsThing& found) {
  constexpr int sound = 20000136, flight = 2000005, light = 8200008;
  AudioManager::PlayAudio(sound, PanelManager::Instance()->node);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || !player->AvatarRoot()) return;
  const Vec3 from(found.x, found.y, found.z);
  auto way = TrajectoryManager::Play(flight, from, player->AvatarRoot());
  if (way) flights_.push_back({way, EffectManager::Play(light, nullptr, way->Transform())});
}
