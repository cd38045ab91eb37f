/*
 * Shakes a camera by letting a clip move a helper node and copying that node's local placement
 * into the view each frame. Play only records the request; OnLateUpdate collects loaded clips,
 * starts the wanted one and applies it. CameraSplashEffect is independent of this and fits its
 * node to the main camera's view.
 */
#include "effects/shake_camera_manager.h"

REGISTER(ShakeCameraManager);
REGISTER(CameraSplashEffect);
REGISTER(CameraView);

void ShakeCameraManager::InitManager() { player_ = Scene::Add("ShakeNode", node)->Add<ClipPlayer>(); }

void ShakeCameraManager::Play(Ref<Camera> camera, const std::string& clip) {
  if (!camera || clip.empty()) return;
  auto& self = *Instance();
  if (!self.clips_.contains(clip))
    self.clips_[clip] = {Format("animations/shaking/{0}.bundle", {LowerCase(clip)}), clip};
  // The previous camera would otherwise keep its last offset, since only the current target is
  // updated.
  if (self.target_) self.target_->ResetWorldToCamera();
  self.wanted_ = clip;
  self.target_ = camera;
}

void ShakeCameraManager::Stop() {
  auto& self = *Instance();
  self.player_->Stop();
  self.playing_ = false;
  // Without this, a clip that is still loading would start after the stop.
  self.wanted_.clear();
  if (self.target_) self.target_->ResetWorldToCamera();
}

// Clips that couldn't be loaded, for example because the scene changed, are loaded again at the next request.
void ShakeCameraManager::TakeClips() {
  // Erasing already yields the next entry, so only the other branches advance the iterator.
  for (auto it = clips_.begin(); it != clips_.end();) {
    auto& [name, clip] = *it;
    if (!clip.Arrives()) {
      ++it;
      continue;
    }
    if (Ref<AnimationClip> arrived = clip.Get()) {
      player_->AddClip(arrived);
      ++it;
    } else it = clips_.erase(it);
  }
}

void ShakeCameraManager::OnLateUpdate() {
  TakeClips();
  // The request stays until the player accepts it, so it can wait several frames for its clip; a
  // newer Play replaces it.
  if (!wanted_.empty() && player_->Play(wanted_)) {
    playing_ = true;
    wanted_.clear();
  }
  if (!playing_ || !target_) return;
  playing_ = player_->IsPlaying();
  // Runs once, in the frame in which the clip is found to have ended.
  if (!playing_) return target_->ResetWorldToCamera();
  const Node& shaken = *player_->node;
  target_->SetViewOffset(Placement(shaken.LocalPosition(), shaken.LocalRotation(), {1, 1, -1}));
}

void CameraSplashEffect::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  if (!camera) return;
  // Slightly beyond the near plane, so that the quad isn't clipped. The size below must be
  // measured at the same distance to fill the view.
  const float distance = camera->nearClip + 0.01f;
  const Mat4 toWorld = camera->CameraToWorld();
  node->SetPosition(Vec3(toWorld * Vec4(0, 0, -distance, 1)));
  node->LookAt(Vec3(toWorld[3]), Vec3(toWorld[1]));
  auto corners = camera->Corners(distance);
  node->SetLocalScale({glm::distance(corners[0], corners[3]), glm::distance(corners[0], corners[1]), 1});
}
