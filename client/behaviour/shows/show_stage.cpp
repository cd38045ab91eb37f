/*
 * Puts a copy of a template into the world, hands the view to the camera inside it and later gives
 * everything back. Loads is polled until the copy is in `node`, Open takes the controls away and
 * sets the deadline for the actor, and Roll switches cameras. Strike undoes Roll and the change of
 * controls. Close, which the destructor runs too, calls Strike and then undoes the rest of Open.
 */
#include "behaviour/shows/show_stage.h"

#include "effects/sounds/audio_manager.h"
#include "platform/audio/audio_listener.h"
#include "platform/engine/engine.h"
#include "ui/panels/panel_manager.h"

ShowStage::ShowStage(const std::string& name, Vec3 position, Quat rotation) : position_(position), rotation_(rotation) {
  const std::string bundle = "cutscenes/" + LowerCase(name) + ".bundle";
  if (AssetLoadManager::IsPartOfGame(bundle)) pattern_ = {bundle, name};
  else LogError(Format("there is no show {0}", {name}));
}

bool ShowStage::Loads() {
  if (pattern_.Arrives() && pattern_.Get()) SetUp();
  return pattern_.IsLoading();
}

void ShowStage::SetUp() {
  node = pattern_.Get()->Copy();
  node->SetPosition(position_);
  node->SetRotation(rotation_);
  camera_ = node->GetBelow<Camera>();
  // Stays off until Roll, so the player's view remains while the actor is awaited.
  if (camera_) camera_->SetEnabled(false);
}

void ShowStage::Open() {
  isOpen_ = true;
  waitsUntil_ = FrameClock::RealNow() + Patience;
  panels_.HideAllBut({});
  AudioManager::SetAudioLisState(false);
  control_ = FreeCamThirdPersonController::OfMainPlayer();
  if (control_) control_->SetEnabled(false);
}

bool ShowStage::WaitsForActor() const {
  return node && actor && !actor->Ready() && FrameClock::RealNow() < waitsUntil_;
}

void ShowStage::Roll() {
  if (!camera_) return;
  mainCamera_ = Camera::Main();
  if (mainCamera_) mainCamera_->SetEnabled(false);
  camera_->SetEnabled(true);
  camera_->node->GetOrAdd<AudioListener>();
}

void ShowStage::Strike() {
  // Each reference is emptied before use, so a second Strike, such as the one from Close, finds
  // nothing to remove or switch on again.
  if (Ref<BaseEntity> gone = std::exchange(actor, nullptr)) gone->RemoveNow();
  if (Ref<Node> gone = std::exchange(node, nullptr)) Scene::DestroyNow(gone);
  if (Ref<Camera> camera = std::exchange(mainCamera_, nullptr)) camera->SetEnabled(true);
  if (Ref<Component> control = std::exchange(control_, nullptr)) control->SetEnabled(true);
  if (AssetLoadManager::Existing()) pattern_.Release();
}

void ShowStage::Close() {
  Guarded([&] { Strike(); });
  // Without an Open the panels and the listener were not touched, so there is nothing more to
  // undo.
  if (!std::exchange(isOpen_, false)) return;
  if (PanelManager::Existing() && !Engine::HasQuit()) Guarded([&] { panels_.End(); });
  if (AudioManager::Existing()) Guarded([] { AudioManager::SetAudioLisState(true); });
}
