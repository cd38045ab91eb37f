#pragma once
#include <set>

#include "core/assets/idle_pool.h"
#include "core/game_event_manager.h"
#include "effects/sounds/audio_object.h"

// Plays every sound of the game by its id in the table "audio_cfg", music too. It owns all sounds and
// the ears of the player, and applies the volumes from the preferences. All sounds end with their scene.
class AudioManager : public ManagerTemplate<AudioManager> {
 public:
  // None for an id without a row or bundle, and for one that has begun in this frame already.
  static Ref<AudioObject> PlayAudio(int id, Vec3 position) { return Instance()->Play(id, position); }
  static Ref<AudioObject> PlayAudio(int id, Ref<Node> node) { return Instance()->Play(id, Anchor(std::move(node))); }
  static Ref<AudioObject> Find(int id);  // the first that plays

  static void SetListener(Ref<Node> node) { Instance()->listenerTarget_ = std::move(node); }  // the ears follow it
  static void SetAudioLisState(bool on) { Instance()->listener_->SetActive(on); }
  static void DestroyExistingListener();  // of the main camera: there are only one player's ears

  static void SetVolume(AudioGroupTypes group, float volume);  // 0 to 1
  static void SetMusicVolume(float volume) { SetVolume(AudioGroupTypes::Music, volume); }
  static void SetAudioVolume(float volume);  // of all but the music
  static void RestoreSettings();             // from the preferences; silent where sound is switched off
  static void RestoreMusicVolume();          // whether or not it is switched off
  static void RestoreAudioVolume();  // lasting

 private:
  Ref<AudioObject> Play(int id, Anchor anchor);
  Ref<AudioObject::Body> Fetch(const AudioCfg& config);
  void InitManager() override;
  void OnUpdate() override;
  void OnEnterScene(GameEventTypes event, QuickVarList& args);
  void OnExitScene(GameEventTypes event, QuickVarList& args);

  std::vector<Ref<AudioObject>> active_;  // in the order of their start
  IdlePool<AudioObject::Body> pool_{30};
  std::set<int> playedThisFrame_;
  Ref<AudioObject> npcTalk_;
  Ref<Node> listener_, listenerTarget_;
};
