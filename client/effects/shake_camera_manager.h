#pragma once
#include <map>

#include "core/assets/asset_handle.h"
#include "platform/anim/clip.h"
#include "platform/anim/clip_player.h"
#include "platform/draw/camera.h"

// Shakes a camera with short clips that are loaded when they are first asked for. The camera's node
// stays where it is; what it sees moves.
class ShakeCameraManager : public ManagerTemplate<ShakeCameraManager> {
 public:
  static void Play(const std::string& clip) { Play(Camera::Main(), clip); }
  // as soon as the clip is there, unless another is asked for
  static void Play(Ref<Camera> camera, const std::string& clip);
  static void Stop();

 private:
  void InitManager() override;
  void OnLateUpdate() override;
  void TakeClips();

  Ref<ClipPlayer> player_;  // on a node that the clips move
  Ref<Camera> target_;
  std::string wanted_;      // a clip that is still to be played
  bool playing_ = false;
  std::map<std::string, AssetHandle<AnimationClip>> clips_;
};

// Keeps a quad right in front of the main camera, as large as the view, for effects that splash over it.
class CameraSplashEffect : public Component {
  void OnLateUpdate() override;
};

// What a level says for the tools that draw what a camera sees. The game shows nothing of it.
class CameraView : public Component {
 public:
  FIELD(Ref<Camera>, theCamera);  // none: the main camera
  FIELD(float, upperDistance, 8.5f);
  FIELD(float, lowerDistance, 12.0f);
};
