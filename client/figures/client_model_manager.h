#pragma once
#include "core/assets/asset_handle.h"
#include "core/game_event_manager.h"
#include "net/net_object.h"
#include "platform/scene/manager.h"

class BaseEntity;

struct ClientModelAssetBundleInfo {  // where a template is
  std::string assetName, bundlePath;
  friend bool operator==(const ClientModelAssetBundleInfo&, const ClientModelAssetBundleInfo&) = default;
};

// The scene that one UIModel shows, high above the world: a camera with its light, a figure, a thing, or
// both. It tells its widget once all of it stands, and is seen while the widget is.
class ClientModel : public Object {
 public:
  ClientModel(Ref<Node> target, Ref<Node> root, const ClientModelAssetBundleInfo& observer);
  const Ref<Node> targetTransform;  // the widget's node

  void LoadNormalAsset(const std::optional<ClientModelAssetBundleInfo>& thing);  // none, or the same: it stays as it is
  void LoadEntity(Ref<NetObject> object, bool reload);  // one of the same config id stays, unless it is to load again
  void clientModelName(const std::string& name) { root_->name = name; }
  const std::string& clientModelName() const { return root_->name; }

  bool isDone() const { return isObserverDone_ && isEntityDone_ && isNormalDone_; }
  Ref<Node> observerNode() const { return observerNode_; }
  Ref<Node> normalNode() const { return normalNode_; }
  Ref<BaseEntity> entity() const { return entity_; }

  void Update();
  void Destroy();

 private:
  void SetEntity();
  void SetNormalObject();
  void SetObserverObject();
  void DestroyEntity();
  void DestroyNormal();

  Ref<Node> root_, observerNode_, normalNode_;
  AssetHandle<NodeTemplate> observer_, normal_;
  std::optional<ClientModelAssetBundleInfo> normalInfo_;
  Ref<NetObject> object_;
  Ref<BaseEntity> entity_;
  bool needsSkills_ = false;
  bool isObserverDone_ = false, isEntityDone_ = true, isNormalDone_ = true;
};

// Makes the scenes of all UIModels, and ends them with their widgets or with the scene.
class ClientModelManager : public ManagerTemplate<ClientModelManager> {
 public:
  static Ref<ClientModel> GetClientModel(Ref<Node> target, const ClientModelAssetBundleInfo& observer,
      Ref<NetObject> object, const std::optional<ClientModelAssetBundleInfo>& thing, bool reload);

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
  std::vector<Ref<ClientModel>> clientModelList_;
};
