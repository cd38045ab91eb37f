#pragma once
#include <set>

#include "core/assets/idle_pool.h"
#include "core/game_event_manager.h"
#include "effects/sounds/audio_object.h"

// Plays all sounds and music by their IDs in the table "audio_cfg". It owns the sounds and the listener, and sets the
// volumes from the preferences. All sounds end with their scene.
class AudioManager : public ManagerTemplate<AudioManager> {
 public:
  // Returns none if the ID has no row or bundle, or if the same sound has already started in this frame.
  static Ref<AudioObject> PlayAudio(int id, Vec3 position) { return Instance()->Play(id, position); }
  static Ref<AudioObject> PlayAudio(int id, Ref<Node> node) { return Instance()->Play(id, Anchor(std::move(node))); }
  static Ref<AudioObject> Find(int id);  // the first one that plays

  // The listener follows the node.
  static void SetListener(Ref<Node> node) { Instance()->listenerTarget_ = std::move(node); }
  static void SetAudioLisState(bool on) { Instance()->listener_->SetActive(on); }
  static void DestroyExistingListener();  // removes the main camera's listener, because there may only be one

  static void SetVolume(AudioGroupTypes group, float volume);  // from 0 to 1
  static void SetMusicVolume(float volume) { SetVolume(AudioGroupTypes::Music, volume); }
  static void SetAudioVolume(float volume);  // for everything except music
  static void RestoreSettings();             // reads the preferences; silent if sound is switched off
  static void RestoreMusicVolume();          // even if it is switched off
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
