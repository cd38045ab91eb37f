#pragma once
#include <map>

#include "core/assets/asset_load_manager.h"
#include "core/assets/heavy_job.h"
#include "effects/effect_sender.h"
#include "net/net_object_manager.h"
#include "platform/anim/animator.h"
#include "platform/draw/renderer.h"

// The parts of every entity: the server's object that it shows, and the nodes of its model.
//
//   "5001 - 17"    the entity's own node, which moves: config ID and object ID
//     avatar       carries the model, and can be attached elsewhere for a while
//       MODEL      with the animator
class EntityBody : public EffectSender {
 public:
  static constexpr float Radius = 0.4f, Height = 2;  // in metres, for all entities

  Ref<NetObject> netObject;  // set as long as the entity exists
  int64_t ID() const { return netObject->ID(); }
  int ConfigID() const { return netObject->ConfigID(); }
  const std::string& Script() const { return script_; }  // its kind in the table: "AttackNpc", "funcnpc", "Pet"
  bool IsDead() const { return netObject->GetPropByte("Dead") != 0; }

  bool AvatarReady() const { return avatarReady_; }  // the model is loaded
  bool Ready() const { return ready_; }              // the set-up is complete; from now on it moves and fights
  Ref<Node> AvatarRoot() const { return avatarRoot_; }
  Ref<Node> AvatarModel() const { return avatarModel_; }
  const std::vector<Ref<Renderer>>& Renderers() const { return renderers_; }
  bool visibleCam() const { return !renderers_.empty() && renderers_.front() && renderers_.front()->WasSeen(); }

  // An orientation is an angle in radians, from +x towards +z.
  Vec3 Position() const { return node->Position(); }
  Quat Rotation() const { return node->Rotation(); }
  Vec3 Forward() const { return node->Forward(); }
  float Orient() const;
  virtual Vec3 CameraAimPosition() const { return avatarRoot_ ? avatarRoot_->Position() : Position(); }

  // Returns a node of the model by its name, to attach things to. If there is none, returns the avatar root.
  Ref<Node> FindBindPoint(std::string_view name) override;
  Ref<Node> FindBindPointTransform(std::string_view name);  // the same, but returns none

 protected:
  void Bind(Ref<NetObject> object);

  // Loads an asset that stays loaded as long as the entity exists.
  template <class T>
  Ref<AssetBundleLoadAssetOperation> Load(const std::string& bundle, const std::string& asset) {
    return loads_.emplace_back(AssetLoadManager::LoadAssetAsync<T>(bundle, asset));
  }
  // Setting up models is expensive, so only a few are done per frame, see HeavyJob.
  Routine WaitForTurn();  // waits until this entity may work
  Routine Arrival(Ref<AssetBundleLoadAssetOperation> load);  // waits until the asset is loaded and this entity may work
  // Call it when `load` is complete; returns none if the asset is missing.
  Ref<Node> CopyFigure(const Ref<AssetBundleLoadAssetOperation>& load);
  void UnloadAssets();

  std::string script_;
  bool avatarReady_ = false, ready_ = false;
  Ref<Node> avatarRoot_, avatarModel_;
  std::vector<Ref<Renderer>> renderers_;

 private:
  float Remoteness() const;
  std::map<std::string, Ref<Node>, std::less<>> bpoints_;  // the nodes that were asked for, found or not
  std::vector<Ref<AssetBundleLoadAssetOperation>> loads_;
};
