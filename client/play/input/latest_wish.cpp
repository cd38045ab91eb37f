#include "play/input/latest_wish.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "entity/movement/movement_observer.h"
#include "entity/players/own_fight.h"
#include "entity/registry/entity_manager.h"
#include "platform/widgets/tap_under_way.h"
#include "play/input/input_manager.h"
#include "play/input/led_way.h"
#include "play/input/npc_talk.h"
#include "records/weddings.h"
#include "services/wish.h"

void LatestWish::Begin(Alone alone) {
  Wish::Begin();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  BehaviorBufferManager::ClearCurrentBehavior();
  InputManager::IsMoveByClickScreen = false;
  player->StopMove();
  if (alone == Alone::Rests) return;
  player->StopSmart();
  if (TapUnderWay() == 0) return;
  OwnFight::Forget();  // whoever he fights where he is led is another one
  if (IsOnWeddingRoad(player->netObject)) TakeHere(TakePose::Stands);  // nobody walks while he sits in the carriage
}

static void Walk(Vec3 place, LatestWish::Alone alone, EntityMovement::WalkCallback callback) {
  LatestWish::Begin(alone);
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->WalkAsWished(place, std::move(callback));
}
void LatestWish::WalkTo(Vec3 place, Alone alone, EntityMovement::WalkCallback callback) {
  if (alone == Alone::Rests) return Walk(place, alone, std::move(callback));
  auto setOut = [place](LedWay::Ended walked) { Walk(place, Alone::Ends, std::move(walked)); };
  LedWay::Begin({LedWay::Instance().get(), setOut}, std::move(callback));
}

void LatestWish::Steer() {
  Wish::Change();
  BehaviorBufferManager::GiveWay();
}

bool LatestWish::KeepsHimBusy() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return (player && player->WalksAsWished()) || NpcTalk::IsSpeaking();
}
