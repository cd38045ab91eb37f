/*
 * Starts sounds by ID and drives them once per frame until they expire. Play combines a table row
 * with a body, which holds the node, source and clip, and puts the sound into the active list.
 * OnUpdate moves the bodies of expired sounds to the pool, where Fetch finds them for the next
 * sound with the same ID. Leaving a scene drops the active sounds and the pool.
 */
#include "effects/sounds/audio_manager.h"

#include "platform/audio/audio_listener.h"
#include "platform/audio/audio_mixer.h"
#include "platform/device/preferences.h"
#include "platform/draw/camera.h"

REGISTER(AudioCfgLoader);
REGISTER(AudioManager);

void AudioManager::InitManager() {
  DestroyExistingListener();
  listener_ = Scene::Add("Listener", node);
  listener_->Add<AudioListener>();
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &AudioManager::OnExitScene});
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &AudioManager::OnEnterScene});
}


Ref<AudioObject> AudioManager::Play(int id, Anchor anchor) {
  // The set is emptied in each OnUpdate. An ID enters it only once a body is found, so a failed
  // attempt doesn't block another in the same frame.
  if (playedThisFrame_.contains(id)) return nullptr;
  Row<AudioCfg> config = ConfigManager::Get<AudioCfgLoader>()->GetConfig(id);
  if (!config) return LogError(Format("Failed to find config of audio {0}", {id})), nullptr;
  Ref<AudioObject::Body> body = Fetch(*config);
  if (!body) return nullptr;
  playedThisFrame_.insert(id);
  Ref<AudioObject> sound = Adopt(new AudioObject(config, body, anchor));
  if (sound->IsNpcTalk()) {
    // Only one NPC talks at a time: a new talk cuts off the previous one without fading.
    if (npcTalk_) npcTalk_->StopImmediate();
    npcTalk_ = sound;
  }
  active_.push_back(sound);
  return sound;
}

Ref<AudioObject::Body> AudioManager::Fetch(const AudioCfg& config) {
  // The ID must match because a body is set up for one row: its clip, loop flag and group aren't
  // changed on reuse.
  if (auto idle = pool_.Take([&](const AudioObject::Body& body) { return body.id == config.ID; })) return idle;
  const std::string bundle = Format("audio/audio_{0}.bundle", {LowerCase(config.AssetName)});
  if (AssetLoadManager::AssetBundleFileExists(bundle)) return New<AudioObject::Body>(Ref<Node>(node), config);
  LogError(Format("{0} 不存在此bundle", {bundle}));
  return nullptr;
}

Ref<AudioObject> AudioManager::Find(int id) {
  for (auto& sound : Instance()->active_)
    if (sound->AudioID() == id) return sound;
  return nullptr;
}

void AudioManager::OnUpdate() {
  playedThisFrame_.clear();
  if (listenerTarget_) listener_->SetPosition(listenerTarget_->Position());
  // The place comes from the listener's target but the direction from the camera, so left and
  // right match the picture.
  if (Ref<Camera> camera = active_.empty() ? nullptr : Camera::Main()) listener_->SetRotation(camera->node->Rotation());
  // Indexes and a fixed count stay valid if the list grows during the loop; an added sound would
  // get its first update in the next frame.
  for (size_t i = 0, count = active_.size(); i < count; ++i) {
    active_[i]->Update();
    // Taking the body away keeps a finished sound from touching one that is reused, and marks it
    // for removal below.
    if (active_[i]->Expired()) pool_.Put(std::exchange(active_[i]->body_, nullptr));
  }
  std::erase_if(active_, [](auto& sound) { return !sound->body_; });
}

// ---- listener and volumes

void AudioManager::DestroyExistingListener() {
  if (Ref<Camera> camera = Camera::Main())
    if (Ref<AudioListener> ears = camera->node->Get<AudioListener>()) Scene::DestroyNow(ears);
}

void AudioManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  // The camera of the new scene may bring its own listener beside the manager's.
  DestroyExistingListener();
  RestoreSettings();
}

void AudioManager::OnExitScene(GameEventTypes, QuickVarList&) {
  for (auto& sound : active_) {
    // Handles kept elsewhere then report the sound as expired. The bodies are released instead of
    // pooled, and their destructor destroys the nodes.
    sound->StopImmediate();
    sound->body_ = nullptr;
  }
  active_.clear();
  pool_.Clear();
  playedThisFrame_.clear();
  npcTalk_ = nullptr;
}

void AudioManager::SetVolume(AudioGroupTypes group, float volume) {
  // The mixer's range runs from -80 to 0: volume 0.5 gives -40, and values outside 0 to 1 are
  // clamped.
  AudioMixer::SetFloat(std::string(NameOf(group)) + ":Volume", glm::mix(-80.0f, 0.0f, std::clamp(volume, 0.0f, 1.0f)));
}
void AudioManager::SetAudioVolume(float volume) {
  using enum AudioGroupTypes;
  for (AudioGroupTypes group : {Environment, Fight, Voice, Default}) SetVolume(group, volume);
}
void AudioManager::RestoreMusicVolume() { SetMusicVolume(Preferences::GetFloat("MusicVolume", 1)); }
void AudioManager::RestoreAudioVolume() { SetAudioVolume(Preferences::GetFloat("AudioVolume", 1)); }
void AudioManager::RestoreSettings() {
  // The switch wins over the stored volume, and without any preferences sound is on at full
  // volume.
  SetAudioVolume(Preferences::GetInt("AudioOn", 1) < 1 ? 0 : Preferences::GetFloat("AudioVolume", 1));
  SetMusicVolume(Preferences::GetInt("MusicOn", 1) < 1 ? 0 : Preferences::GetFloat("MusicVolume", 1));
}
