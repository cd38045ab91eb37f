#pragma once
#include "core/assets/asset_load_manager.h"
#include "platform/scene/manager.h"

class NetObject;
class PlayerEntity;
struct SceneListCfg;

// Leads the game from one scene to the next: to the login, and to the scenes that the server names.
//
//   ExitScene is raised, everything of the old scene ends, and the level loads behind the loading
//   panel, which shows the progress. In the world it then waits for the main player, and gives him the
//   camera. EnterScene is raised once all stands, with the scene's id or, for the login, 0.
//
// A switch always ends. One that begins while another is under way takes its place; one that cannot
// be finished leads back to the login and tells the player why.
class SceneManager : public ManagerTemplate<SceneManager> {
 public:
  static constexpr int LOGIN_SCENE_BGM = 16;

  static void ChangeScene(int scene);
  OPERATION(ChangeLoginScene);  // for the login, which is below this room
  void ChangeLoginScene();
  static float progress() { return Instance()->progress_; }  // 0 to 1
  static int enteredScene() { return Instance()->entered_; }  // 0 at the login, -1 on the way

  static void PlayBGM(int sound);
  static bool VerifySceneResExists(int scene);  // whether its level is on this device

 private:
  void InitManager() override;
  void Leave(Routine next);
  Routine Change(Routine steps);
  Routine ChangeSceneInternal(int scene);
  Routine ChangeLoginInternal();
  Routine LoadLevel(std::string level, bool isLogin = false);
  Routine WaitForMainPlayerLoading();
  void Advance(float speed, float limit);  // the progress, while nobody knows how far it is
  Routine PreloadEffects(Ref<PlayerEntity> player);
  void SetupMainPlayer(Ref<PlayerEntity> player);
  void TellChannel(NetObject& player);
  void Enter(int scene);
  void GiveUp(const std::string& reason);
  void ReturnToLogin();

  Ref<AssetBundleLoadLevelOperation> level_;
  float progress_ = 0;
  int entered_ = -1;
  bool hasGivenUp_ = false;  // the login then tells the player
};
