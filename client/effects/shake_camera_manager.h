#pragma once
#include <map>

#include "core/assets/asset_handle.h"
#include "platform/anim/clip.h"
#include "platform/anim/clip_player.h"
#include "platform/draw/camera.h"

// Shakes a camera with short clips. They are loaded at the first request. Only the view moves, not the node of the
// camera.
class ShakeCameraManager : public ManagerTemplate<ShakeCameraManager> {
 public:
  static void Play(const std::string& clip) { Play(Camera::Main(), clip); }
  // plays it when the clip has loaded, unless another one is requested before
  static void Play(Ref<Camera> camera, const std::string& clip);
  static void Stop();

 private:
  void InitManager() override;
  void OnLateUpdate() override;
  void TakeClips();

  Ref<ClipPlayer> player_;  // on the node that the clips move
  Ref<Camera> target_;
  std::string wanted_;      // the clip to play next
  bool playing_ = false;
  std::map<std::string, AssetHandle<AnimationClip>> clips_;
};

// Keeps a quad directly in front of the main camera, as large as the view, for effects that cover the screen.
class CameraSplashEffect : public Component {
  void OnLateUpdate() override;
};

// Data of a level for tools that draw the camera's view. The game doesn't use it.
class CameraView : public Component {
 public:
  FIELD(Ref<Camera>, theCamera);  // none: the main camera
  FIELD(float, upperDistance, 8.5f);
  FIELD(float, lowerDistance, 12.0f);
};
