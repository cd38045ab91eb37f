/*
 * Gives a widget's node its own small scene and fills it over several frames. GetClientModel finds
 * or makes the scene for the node and starts the loading. OnUpdate then polls it: three Set steps
 * each wait for their part, put it under the scene's root and set a done flag. Once all three
 * flags are set, the widget is told, and later updates just copy the widget's visibility to the
 * root. Loading another entity or item clears its flag until it has arrived, which starts the
 * polling again. A scene is destroyed when its node is gone or at ExitScene.
 */
#include "figures/client_model_manager.h"

#include "entity/base/base_entity.h"
#include "entity/registry/entity_manager.h"
#include "figures/ui_model.h"
#include "records/skills.h"
#include "ui/panels/panel_manager.h"

REGISTER(ClientModelManager);

// ---- the scene of one widget

ClientModel::ClientModel(Ref<Node> target, Ref<Node> root, const ClientModelAssetBundleInfo& observer)
    : targetTransform(std::move(target)),
      root_(std::move(root)),
      observer_(observer.bundlePath, observer.assetName) {}

void ClientModel::LoadNormalAsset(const std::optional<ClientModelAssetBundleInfo>& thing) {
  if (!thing || thing == normalInfo_) return;
  normalInfo_ = thing;
  isNormalDone_ = false;
  // Must come before the new handle is stored, because DestroyNormal releases whatever normal_
  // holds.
  DestroyNormal();
  normal_ = {thing->bundlePath, thing->assetName};
}

void ClientModel::LoadEntity(Ref<NetObject> object, bool reload) {
  // Two different objects that both have config ID 0 also count as the same one here, so such
  // figures need `reload`.
  if (!object || (object_ && object_->ConfigID() == object->ConfigID() && !reload)) return;
  object_ = object;
  DestroyEntity();
  needsSkills_ = SkillBar::Of(object).Count() > 0;
  entity_ = EntityManager::CreateClientEntityFromNetObject(object);
  isEntityDone_ = !entity_;  // there is nothing to show for such an object
}

void ClientModel::Update() {
  if (isDone()) return root_->SetActive(targetTransform->IsActive());
  SetEntity();
  SetNormalObject();
  SetObserverObject();
  // Reached only when a part was still missing at the start of this call, so LoadedAsset comes
  // once per loading, in the update that sets the last flag.
  Ref<UIModel> widget = isDone() ? targetTransform->Get<UIModel>() : nullptr;
  if (widget) widget->LoadedAsset();
}

void ClientModel::SetEntity() {
  if (isEntityDone_) return;
  isEntityDone_ = !entity_ || (entity_->Ready() && (!needsSkills_ || entity_->SkillActionLoaded()));
  if (!isEntityDone_ || !entity_) return;
  entity_->node->SetParent(root_);
  entity_->node->SetLocalPosition({0, 0, 0});
  entity_->SetOrient(Vec3(0, 0, -1), true);
  entity_->ShadowMode(EntityShadowMode::None);  // there is no ground for a shadow
}
void ClientModel::SetNormalObject() {
  if (isNormalDone_ || !normal_.Arrives()) return;
  // Set before the template is tested: a failed load counts as done too, and the widget is told
  // without the item.
  isNormalDone_ = true;
  Ref<NodeTemplate> pattern = normal_.Get();
  if (!pattern) return;
  normalNode_ = pattern->Copy(root_);
  normalNode_->SetLocalPosition({0, 0, 0});
  normalNode_->SetLocalScale({1, 1, 1});
}
void ClientModel::SetObserverObject() {
  if (isObserverDone_ || !observer_.Arrives() || !observer_.Get()) return;  // without a camera there is no picture
  isObserverDone_ = true;
  observerNode_ = observer_.Get()->Copy(root_);
  // the camera stays off until it has a picture to draw into
  if (Ref<Camera> camera = observerNode_->GetBelow<Camera>()) camera->SetEnabled(false);
}

void ClientModel::DestroyEntity() {
  if (Ref<BaseEntity> gone = std::exchange(entity_, nullptr)) gone->RemoveNow();
}
void ClientModel::DestroyNormal() {
  normal_.Release();
  if (Ref<Node> gone = std::exchange(normalNode_, nullptr)) Scene::Destroy(gone);
}
void ClientModel::Destroy() {
  observer_.Release();
  DestroyNormal();
  DestroyEntity();
  if (root_) Scene::Destroy(root_);
}

// ---- all scenes

void ClientModelManager::InitManager() {
  constexpr float away = -2000;  // far from all places, and from the mountains around them
  node->SetPosition({away, 0, away});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &ClientModelManager::OnExitScene});
}

Ref<ClientModel> ClientModelManager::GetClientModel(Ref<Node> target, const ClientModelAssetBundleInfo& observer,
    Ref<NetObject> object, const std::optional<ClientModelAssetBundleInfo>& thing, bool reload) {
  auto& list = Instance()->clientModelList_;
  auto known = std::ranges::find(list, target, [](auto& model) { return model->targetTransform; });
  Ref<ClientModel> model;
  if (known != list.end()) {
    model = *known;
  } else {
    // With scenes at 110 and 130 the loop stops at 120, so the height of a destroyed scene is used
    // again.
    Vec3 place{0, 110, 0};  // each scene is above the others, at the lowest free height
    auto stands = [&](auto& child) { return child && child->LocalPosition() == place; };
    while (std::ranges::any_of(Instance()->node->Children(), stands)) place.y += 10;
    Ref<Node> root = Scene::Add("", Ref<Node>(Instance()->node));
    root->SetLocalPosition(place);
    list.push_back(model = New<ClientModel>(target, root, observer));
  }
  model->LoadEntity(object, reload);
  model->LoadNormalAsset(thing);
  // Camera "Cam", config ID 5001 and item "Sword" give "Cam_5001_Sword".
  std::string name = observer.assetName;
  if (object) name += "_" + std::to_string(object->ConfigID());
  if (thing) name += "_" + thing->assetName;
  model->clientModelName(name);
  return model;
}

void ClientModelManager::OnUpdate() {
  // A copy, because ended scenes are erased from the list inside the loop.
  for (auto& model : std::vector(clientModelList_)) {
    if (model->targetTransform) Guarded([&] { model->Update(); });
    else {
      model->Destroy();
      std::erase(clientModelList_, model);
    }
  }
}
void ClientModelManager::OnExitScene(GameEventTypes, QuickVarList&) {
  for (auto& model : std::exchange(clientModelList_, {})) model->Destroy();
}
