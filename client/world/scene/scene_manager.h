#pragma once
#include "core/assets/asset_load_manager.h"
#include "platform/draw/camera.h"
#include "world/cameras/free_cam_third_person_controller.h"
#include "world/scene/triangle_octree.h"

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
  static void ChangeLoginScene();
  static float progress() { return Instance()->progress_; }  // 0 to 1
  static int enteredScene() { return Instance()->entered_; }  // 0 at the login, -1 on the way

  static Ref<Camera> mainCamera();
  static void PlayBGM(int sound);
  static Ref<FreeCamThirdPersonController> fixedThirdController() { return Instance()->fixedThirdController_; }  // of the main player
  static bool VerifySceneResExists(int scene);  // whether its level is on this device

  // Where a ray meets the ground that can be walked on. The second answers for rays that pass beside it
  // too: with the nearest ground to where they reach the height of `reference`.
  static std::optional<Vec3> Raycast(const Ray& ray);
  static std::optional<Vec3> SamplePositionByRay(Vec3 reference, const Ray& ray);

 private:
  void InitManager() override;
  void Leave(Routine next);
  Routine Change(Routine steps);
  Routine ChangeSceneInternal(int scene);
  Routine ChangeLoginInternal();
  Routine LoadLevel(std::string level);
  Routine WaitForMainPlayerLoading();
  void Advance(float speed, float limit);  // the progress, while nobody knows how far it is
  Routine PreloadEffects(Ref<PlayerEntity> player);
  void SetupMainPlayer(Ref<PlayerEntity> player);
  void TellChannel(NetObject& player);
  void Enter(int scene);
  void InitRaycastContext();
  void GiveUp(const std::string& reason);
  void ReturnToLogin();

  Ref<FreeCamThirdPersonController> fixedThirdController_;
  Ref<AssetBundleLoadLevelOperation> level_;
  float progress_ = 0;
  int entered_ = -1;
  bool hasGivenUp_ = false;  // the login then tells the player
  std::unique_ptr<TriangleOctree> octree_;  // the ground of this scene; none without any
};
