#pragma once
#include "core/assets/asset_load_manager.h"
#include "platform/scene/manager.h"

class NetObject;
class PlayerEntity;
struct SceneListCfg;

// Changes scenes: to the login, and to the scenes that the server names.
//
//   It raises ExitScene, ends everything in the old scene, and loads the level behind the loading panel, which shows
//   the progress. In the world it then waits for the main player, and attaches the camera. At the end it raises
//   EnterScene with the ID of the scene, or with 0 for the login.
//
// A change of scene always ends. If another one begins meanwhile, that one replaces it. If it fails, the game returns
// to the login and tells the player why.
class SceneManager : public ManagerTemplate<SceneManager> {
 public:
  static constexpr int LOGIN_SCENE_BGM = 16;

  static void ChangeScene(int scene);
  OPERATION(ChangeLoginScene);  // for the login, whose code can't include this header
  void ChangeLoginScene();
  static float progress() { return Instance()->progress_; }  // from 0 to 1
  static int enteredScene() { return Instance()->entered_; }  // 0 at the login, -1 during a change

  static void PlayBGM(int sound);
  static bool VerifySceneResExists(int scene);  // true if the level is on this device

 private:
  void InitManager() override;
  void Leave(Routine next);
  Routine Change(Routine steps);
  Routine ChangeSceneInternal(int scene);
  Routine ChangeLoginInternal();
  Routine LoadLevel(std::string level, bool isLogin = false);
  Routine WaitForMainPlayerLoading();
  void Advance(float speed, float limit);  // moves the progress bar while the real progress is unknown
  Routine PreloadEffects(Ref<PlayerEntity> player);
  void SetupMainPlayer(Ref<PlayerEntity> player);
  void TellChannel(NetObject& player);
  void Enter(int scene);
  void GiveUp(const std::string& reason);
  void ReturnToLogin();

  Ref<AssetBundleLoadLevelOperation> level_;
  float progress_ = 0;
  int entered_ = -1;
  bool hasGivenUp_ = false;  // the login then tells the player why
};
