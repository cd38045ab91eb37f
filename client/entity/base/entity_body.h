#pragma once
#include <map>

#include "core/assets/asset_load_manager.h"
#include "core/assets/heavy_job.h"
#include "effects/effect_sender.h"
#include "net/net_object_manager.h"
#include "platform/anim/animator.h"
#include "platform/draw/renderer.h"

// What every entity is made of: the replicated object that it shows, and the nodes of its figure.
//
//   "5001 - 17"    the entity's own node, which moves: config id and object id
//     avatar       carries the figure, and can be carried away from the node for a while
//       MODEL      with the animator
class EntityBody : public EffectSender {
 public:
  static constexpr float Radius = 0.4f, Height = 2;  // metres, of everybody

  Ref<NetObject> netObject;  // from the first moment to the last
  int64_t ID() const { return netObject->ID(); }
  int ConfigID() const { return netObject->ConfigID(); }
  const std::string& Script() const { return script_; }  // what its table calls it: "AttackNpc", "funcnpc", "Pet"
  bool IsDead() const { return netObject->GetPropByte("Dead") != 0; }

  bool AvatarReady() const { return avatarReady_; }  // the figure stands
  bool Ready() const { return ready_; }              // all of it does: from now on it moves and lives
  Ref<Node> AvatarRoot() const { return avatarRoot_; }
  Ref<Node> AvatarModel() const { return avatarModel_; }
  const std::vector<Ref<Renderer>>& Renderers() const { return renderers_; }
  bool visibleCam() const { return !renderers_.empty() && renderers_.front() && renderers_.front()->WasSeen(); }

  // An orientation is the angle of the facing in radians, from +x towards +z.
  Vec3 Position() const { return node->Position(); }
  Quat Rotation() const { return node->Rotation(); }
  Vec3 Forward() const { return node->Forward(); }
  float Orient() const;
  virtual Vec3 CameraAimPosition() const { return avatarRoot_ ? avatarRoot_->Position() : Position(); }

  // A node of the figure by its name, to hang things on; the avatar root when there is none.
  Ref<Node> FindBindPoint(std::string_view name) override;
  Ref<Node> FindBindPointTransform(std::string_view name);  // the same, or none

 protected:
  void Bind(Ref<NetObject> object);

  // Loads something that stays for as long as the entity does.
  template <class T>
  Ref<AssetBundleLoadAssetOperation> Load(const std::string& bundle, const std::string& asset) {
    return loads_.emplace_back(AssetLoadManager::LoadAssetAsync<T>(bundle, asset));
  }
  // Putting figures together is expensive, see HeavyJob.
  Routine Turn();  // until it is this one's turn
  Routine Arrival(Ref<AssetBundleLoadAssetOperation> load);  // until it has come, and it is this one's turn
  Ref<Node> CopyFigure(const Ref<AssetBundleLoadAssetOperation>& load);  // that has come; none when it is missing
  void UnloadAssets();

  std::string script_;
  bool avatarReady_ = false, ready_ = false;
  Ref<Node> avatarRoot_, avatarModel_;
  std::vector<Ref<Renderer>> renderers_;

 private:
  float Remoteness() const;
  std::map<std::string, Ref<Node>, std::less<>> bpoints_;  // those that were asked for, found or not
  std::vector<Ref<AssetBundleLoadAssetOperation>> loads_;
};
