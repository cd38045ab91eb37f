#pragma once
#include "core/assets/asset_handle.h"
#include "entity/base/base_entity.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "ui/panels/out_of_sight.h"

// A show in the world: a template from its own bundle, with its own camera. Panels are hidden, and the player can't
// act. However the show ends, everything is then as before.
//
//   ShowStage stage("movie08");
//   while (stage.Loads()) co_await NextFrame();
//   if (!stage.node) co_return;
//   stage.Open();
//   while (stage.WaitsForActor()) co_await NextFrame();
//   stage.Roll();
//   while (...) co_await NextFrame();
class ShowStage {
 public:
  explicit ShowStage(const std::string& name, Vec3 position = Vec3(0), Quat rotation = {1, 0, 0, 0});
  bool Loads();  // call it every frame until it returns false; then `node` is set, or the template is missing
  ~ShowStage() { Close(); }
  ShowStage(const ShowStage&) = delete;

  Ref<Node> node;  // none if there is no such template, and after the show
  Ref<BaseEntity> actor;  // a copy of a character; it ends with the stage

  void Open();  // hides the panels and turns the sound listener off; the player's camera stays active
  bool IsOpen() const { return isOpen_; }
  // True while the actor is loading. False after some seconds at the latest.
  bool WaitsForActor() const;
  void Roll();  // makes the show's camera the main camera
  void Strike();  // removes the scenery, the actor and the camera
  void Close();   // ends everything that is left

 private:
  void SetUp();
  static constexpr double Patience = 8;  // in seconds
  AssetHandle<NodeTemplate> pattern_;
  const Vec3 position_;
  const Quat rotation_;
  bool isOpen_ = false;
  OutOfSight panels_;
  double waitsUntil_ = 0;  // the real time until which it waits for the actor
  Ref<Camera> camera_, mainCamera_;
  Ref<FreeCamThirdPersonController> control_;
};
