#pragma once
#include "core/assets/asset_load_manager.h"
#include "platform/draw/camera.h"

// Leads the game from one scene to the next: to the login, and to the scenes that the server names.
//
//   ExitScene is raised, everything of the old scene ends, and the level loads behind the loading
//   panel, which shows the progress. EnterScene is raised once all stands, with the scene's id or,
//   for the login, 0.
//
// A switch that begins while another is under way takes its place. When a level cannot be loaded, the
// game goes on without it.
class SceneManager : public ManagerTemplate<SceneManager> {
 public:
  static constexpr int LOGIN_SCENE_BGM = 16;

  static void ChangeScene(int scene);
  static void ChangeLoginScene();
  static float progress() { return Instance()->progress_; }  // 0 to 1

  static Ref<Camera> mainCamera();
  static void PlayBGM(int sound);
  static bool VerifySceneResExists(int scene);  // whether its level is on this device

 private:
  void Leave(Routine next);
  Routine ChangeSceneInternal(int scene);
  Routine ChangeLoginInternal();
  Routine LoadLevel(std::string level);

  Ref<AssetBundleLoadLevelOperation> level_;
  float progress_ = 0;
};
