#pragma once
#include "core/assets/asset_handle.h"
#include "entity/base/base_entity.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "ui/panels/out_of_sight.h"

// A show in the world: a template from a bundle of its own, seen through its own camera, without panels and
// without the player's hand on anything. Whatever ends it, at its end all is as it was.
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
  bool Loads();  // asked every frame; then the node stands, or is missing
  ~ShowStage() { Close(); }
  ShowStage(const ShowStage&) = delete;

  Ref<Node> node;  // none when there is no such show, and once the scene has gone
  Ref<BaseEntity> actor;  // a copy of somebody, which goes with the stage

  void Open();  // panels and ears off; the picture is still the player's
  bool IsOpen() const { return isOpen_; }
  // Whether the actor is still on his way; no longer than somebody may have to wait.
  bool WaitsForActor() const;
  void Roll();  // from now on the show's camera is the main camera
  void Strike();  // the scenery, the actor and the camera go
  void Close();   // all that is left

 private:
  void SetUp();
  static constexpr double Patience = 8;  // seconds
  AssetHandle<NodeTemplate> pattern_;
  const Vec3 position_;
  const Quat rotation_;
  bool isOpen_ = false;
  OutOfSight panels_;
  double end_ = 0;  // of the patience, in real time
  Ref<Camera> camera_, world_;
  Ref<FreeCamThirdPersonController> control_;
};
