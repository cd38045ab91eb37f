#include "play/input/latest_wish.h"

#include "combat/requests/behavior_buffer_manager.h"
#include "entity/registry/entity_manager.h"
#include "play/input/input_manager.h"
#include "play/input/led_way.h"
#include "play/input/npc_talk.h"
#include "services/tasks/task_flow.h"

static int count = 0;
int LatestWish::Count() { return count; }

void LatestWish::Begin(Alone alone) {
  ++count;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  BehaviorBufferManager::ClearCurrentBehavior();
  InputManager::IsMoveByClickScreen = false;
  player->StopMove();
  if (alone == Alone::Ends) player->StopSmart();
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

void LatestWish::FollowMap(Vec3 place) {
  ++TaskFlow::State().takeovers;
  WalkTo(place, Alone::Ends);
}
void LatestWish::Steer() {
  ++TaskFlow::State().takeovers;
  BehaviorBufferManager::GiveWay();
}

bool LatestWish::KeepsHimBusy() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  return (player && player->WalksAsWished()) || NpcTalk::IsSpeaking();
}
