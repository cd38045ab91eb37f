/*
 * Update decides in every frame which music the situation wants, and Play switches only when that
 * answer changes. In playing_, 0 stands for the scene's own music.
 */
#include "hud/fight/fight_music.h"

#include "effects/sounds/audio_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/draw/camera.h"
#include "tables/npcs.h"
#include "tables/scenes.h"

int FightMusic::Wanted() const {
  constexpr int fight = 20, boss = 23;
  Ref<BaseEntity> target = EntityManager::MainPlayer()->Target();
  auto kind = target && !target->IsDead() ? FindNpc(target->netObject->ConfigID()) : nullptr;
  // Once the boss music plays it stays until the fight is over, even if the boss dies or the
  // player turns to a lesser target.
  return playing_ == boss || (kind && kind->BossType != 0) ? boss : fight;
}

void FightMusic::Update() {
  constexpr double quiet = 4;  // seconds
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  const double now = FrameClock::Now();
  if (player->netObject->Get(prop::FightState) == 1) lastFight_ = now;
  // With the last fight at second 100, fight music lasts until just before 104.
  const int wanted = now - lastFight_ < quiet ? Wanted() : 0;
  if (wanted != playing_) Play(wanted);
}

void FightMusic::Play(int music) {
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  const int own = row ? row->BGM : 0, before = playing_ ? playing_ : own, next = music ? music : own;
  // Stored even if the sound stays the same; otherwise Update would call Play again in every
  // frame.
  playing_ = music;
  if (next == before) return;  // some places have the music of fights for their own
  if (Ref<AudioObject> ends = AudioManager::Find(before)) ends->Stop();
  if (Ref<Camera> camera = Camera::Main()) AudioManager::PlayAudio(next, camera->node);
}
