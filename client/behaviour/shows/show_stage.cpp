#include "behaviour/shows/show_stage.h"

#include "effects/sounds/audio_manager.h"
#include "platform/audio/audio_listener.h"
#include "ui/panels/panel_manager.h"

ShowStage::ShowStage(const std::string& name, Vec3 position, Quat rotation) : bundle_("cutscenes/" + LowerCase(name) + ".bundle") {
  if (!AssetLoadManager::AssetBundleFileExists(bundle_)) {
    LogError(Format("there is no show {0}", {name}));
    return;
  }
  Ref<NodeTemplate> pattern = AssetLoadManager::LoadAsset<NodeTemplate>(bundle_, name);
  isLoaded_ = true;
  if (!pattern) return;
  node = pattern->Copy();
  node->SetPosition(position);
  node->SetRotation(rotation);
  camera_ = node->GetBelow<Camera>();
  if (camera_) camera_->SetEnabled(false);
}

void ShowStage::Open() {
  isOpen_ = true;
  end_ = FrameClock::RealNow() + Patience;
  PanelManager::HideAllPanel();
  AudioManager::SetAudioLisState(false);
  control_ = FreeCamThirdPersonController::OfMainPlayer();
  if (control_) control_->SetEnabled(false);
}

bool ShowStage::WaitsForActor() const { return node && actor && !actor->Ready() && FrameClock::RealNow() < end_; }

void ShowStage::Roll() {
  if (!camera_) return;
  world_ = Camera::Main();
  if (world_) world_->SetEnabled(false);
  camera_->SetEnabled(true);
  camera_->node->GetOrAdd<AudioListener>();
}

void ShowStage::Strike() {
  if (Ref<BaseEntity> gone = std::exchange(actor, nullptr)) gone->RemoveNow();
  if (Ref<Node> gone = std::exchange(node, nullptr)) Scene::DestroyNow(gone);
  if (Ref<Camera> camera = std::exchange(world_, nullptr)) camera->SetEnabled(true);
  if (Ref<Component> control = std::exchange(control_, nullptr)) control->SetEnabled(true);
  if (std::exchange(isLoaded_, false) && AssetLoadManager::Existing()) AssetLoadManager::UnLoadAssetBundle(bundle_);
}

void ShowStage::Close() {
  Guarded([&] { Strike(); });
  if (!std::exchange(isOpen_, false)) return;
  if (PanelManager::Existing()) Guarded([] { PanelManager::ShowAllPanel(); });
  if (AudioManager::Existing()) Guarded([] { AudioManager::SetAudioLisState(true); });
}
