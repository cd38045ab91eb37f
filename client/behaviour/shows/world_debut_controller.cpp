/*
 * Runs a camera flight through an animator, with sounds and subtitles at set times. Play saves the
 * field of view, hides the player and starts the animator; OnUpdate then fires the entries whose
 * time has come, and OnLateUpdate carries the camera along. Stop undoes this, whether the flight
 * has ended, a caller asks or the component is destroyed. The music is muted by a separate routine
 * with its own timing.
 */
#include "behaviour/shows/world_debut_controller.h"

#include "behaviour/shows/cut_scene_subtitle_panel.h"
#include "effects/sounds/audio_manager.h"
#include "entity/registry/entity_manager.h"
#include "platform/device/preferences.h"
#include "platform/draw/light.h"

REGISTER(WorldDebutController);

static constexpr unsigned HiddenLayers = 1u << 9 | 1u << 10 | 1u << 11 | 1u << 12 | 1u << 14 | 1u << 15;

void WorldDebutController::OnCreate() {
  node->tag = Tag;
  // OnUpdate stores each sound under its index in audioIds, so both lists need the same length.
  audioObjs_.resize(audioIds.size());
  if (mainCameraAnimator) mainCameraAnimator->SetEnabled(false);
}

void WorldDebutController::Play(Ref<Camera> camera) {
  // A second Play during a flight would save the already changed field of view as the one to
  // restore.
  if (isPlaying_ || !camera || !mainCameraAnimator) return;
  subTitlePanel_ = PanelManager::OpenPanel<CutSceneSubtitlePanel>("CutSceneSubtitlePanel");
  constexpr int OpeningSound = 17;
  openAudio_ = AudioManager::PlayAudio(OpeningSound, camera->node);
  StartRoutine(MuteMusicDuringOpening());

  if ((player_ = EntityManager::MainPlayer())) player_->Hide();
  if ((control_ = FreeCamThirdPersonController::OfMainPlayer())) control_->SetEnabled(false);
  Surroundings::showFog = false;
  animatingCamera_ = camera;
  baseFOV_ = camera->fieldOfView;
  camera->fieldOfView = cameraFieldOfView;
  camera->cullingMask.mask &= ~HiddenLayers;
  mainCameraAnimator->SetEnabled(true);
  mainCameraAnimator->Play("Begin", 0, 0);
  // Cleared so that a repeated flight has its sounds and subtitles again.
  for (auto& entry : audioIds) entry.triggered = false;
  for (auto& entry : subTitleIds) entry.triggered = false;
  isPlaying_ = true;
  subTitleTime_ = 0;
}

void WorldDebutController::OnUpdate() {
  if (!isPlaying_) return;
  // The flight is over when the time of its state reaches 1. A lost animator ends it too, or the
  // player would stay hidden.
  if (!mainCameraAnimator || mainCameraAnimator->Current().time >= 1) return Stop();
  // The clock starts at 0 and advances after both loops, so entries at 0 fire in the first update.
  // With frames of 0.04 seconds, an entry at 0.1 fires in the fourth update, at 0.12.
  for (auto& entry : subTitleIds)
    if (!entry.triggered && entry.time <= subTitleTime_) {
      entry.triggered = true;
      if (subTitlePanel_) subTitlePanel_->InitText(entry.language, titledeltatime);
    }
  for (size_t i = 0; i < audioIds.size(); ++i)
    if (auto& entry = audioIds[i]; !entry.triggered && entry.time <= subTitleTime_) {
      entry.triggered = true;
      if (animatingCamera_) audioObjs_[i] = AudioManager::PlayAudio(entry.id, animatingCamera_->node);
    }
  subTitleTime_ += FrameClock::FrameTime();
}

// Moves the camera along the flight, unless the camera is part of it.
void WorldDebutController::OnLateUpdate() {
  if (!isPlaying_ || !animatingCamera_ || !mainCameraAnimator) return;
  const Ref<Node> flight = mainCameraAnimator->node;
  if (animatingCamera_->node->IsBelow(flight.get())) return;
  animatingCamera_->node->SetPosition(flight->Position());
  animatingCamera_->node->SetRotation(flight->Rotation());
}

void WorldDebutController::Stop() {
  // Only the first call after a Play restores anything; OnDestroy calls Stop again after a flight
  // that has ended normally.
  if (!std::exchange(isPlaying_, false)) return;
  for (auto& sound : audioObjs_)
    if (Ref<AudioObject> playing = std::exchange(sound, nullptr)) playing->StopImmediate();
  if (animatingCamera_) {
    animatingCamera_->fieldOfView = baseFOV_;
    animatingCamera_->cullingMask.mask |= HiddenLayers;
    if (Ref<Node> first = animatingCamera_->node->Child(0)) first->SetActive(false);
  }
  if (mainCameraAnimator) mainCameraAnimator->SetEnabled(false);
  Surroundings::showFog = true;
  if (std::exchange(subTitlePanel_, nullptr)) DestroyPanel("CutSceneSubtitlePanel");
  if (Ref<PlayerEntity> player = std::exchange(player_, nullptr)) player->Show();
  // the player's own camera is active again
  if (Ref<FreeCamThirdPersonController> control = std::exchange(control_, nullptr)) {
    control->SetEnabled(true);
    control->IsHeightChange = true;
  }
}

// The music of the place begins after the opening sound.
Routine WorldDebutController::MuteMusicDuringOpening() {
  // Leaves before Silence exists, because its destructor would set the volume from the preference
  // although sound or music is switched off.
  if (Preferences::GetInt("AudioOn", 1) < 1 || Preferences::GetInt("MusicOn", 1) < 1) co_return;
  struct Silence {  // also runs when the level ends, because that stops the routine
    Silence() { AudioManager::SetMusicVolume(0); }
    ~Silence() {
      if (AudioManager::Existing()) AudioManager::SetMusicVolume(Preferences::GetFloat("MusicVolume", 1));
    }
  } silence;
  constexpr float First = 5;
  co_await Seconds(First);
  // A reading of 12 after the first 5 seconds adds 7 more, while a reading of 3 is raised to a
  // wait of 0.
  if (openAudio_) co_await Seconds(std::max(0.0f, openAudio_->CurrentAudioTime() - First));
}
