#pragma once
#include "core/assets/asset_handle.h"
#include "core/game_event_manager.h"
#include "net/net_object.h"
#include "platform/scene/manager.h"

class BaseEntity;

struct ClientModelAssetBundleInfo {  // an asset and its bundle
  std::string assetName, bundlePath;
  friend bool operator==(const ClientModelAssetBundleInfo&, const ClientModelAssetBundleInfo&) = default;
};

// The scene that a UIModel shows, high above the world: a camera with its light, and a figure, an item or both. It
// tells the widget when everything has loaded. It is only visible while the widget is.
class ClientModel : public Object {
 public:
  ClientModel(Ref<Node> target, Ref<Node> root, const ClientModelAssetBundleInfo& observer);
  const Ref<Node> targetTransform;  // the node of the widget

  // Does nothing if there is no `thing`, or the same one.
  void LoadNormalAsset(const std::optional<ClientModelAssetBundleInfo>& thing);
  // An object with the same config ID stays, unless `reload` is set.
  void LoadEntity(Ref<NetObject> object, bool reload);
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

// Makes the scenes of all UIModels. Each ends with its widget or with the game's scene.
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
