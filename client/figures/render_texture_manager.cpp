/*
 * Draws figures and items into textures that widgets show. A stage has a root and a camera and
 * displays one object at a time; the npcRender and playerRender stages share one map of objects,
 * while the RenderMulti functions make extra stages with maps of their own. Requests end in
 * RenderStage::Show, which hides the stage's previous object and reuses or makes the one with the
 * given key. OnUpdate then sweeps the maps: it updates the objects, disposes of expired ones and
 * draws the cameras that an active object uses. Leaving the scene disposes of the objects and the
 * extra stages.
 */
#include "figures/render_texture_manager.h"

#include "platform/draw/light.h"
#include "ui/panels/panel_manager.h"

REGISTER(RenderTextureManager);

Ref<RenderTexture> PictureOfFigure(int width, int height) {
  constexpr int smooth = 2;
  return RenderTexture::Make(width, height, std::min(smooth, GraphicsDevice::Current().samples));
}

// ---- a single stage

RenderStage RenderStage::At(const Ref<Node>& root) {
  RenderStage stage{.root = root, .camera = root->GetBelow<Camera>(), .modelCamera = root->GetBelow<UIModelCamera>()};
  const int size = GraphicsDevice::Current().hasCard ? 1024 : 512;
  // A target that is already set stays, which is how the extra stages keep the picture size chosen
  // for them. A stage added as an empty node has no camera, and its objects load without being
  // drawn.
  if (stage.camera && !stage.camera->target) stage.camera->target = PictureOfFigure(size, size);
  return stage;
}

Ref<RenderObject> RenderStage::Show(
    RenderObjects& objects, const std::string& key, Vec3 offsetPos, Vec3 rotation, bool isOffset, const Maker& make) {
  if (current && current->key != key) current->Hide();
  auto known = objects.find(key);
  // A disposed object can still be in the map. The exchange hands its iterator to erase and sets
  // `known` to the end, so the code below makes a new object.
  if (known != objects.end() && known->second->IsDisposed) objects.erase(std::exchange(known, objects.end()));
  if (known != objects.end()) {
    current = known->second;
    current->Show(offsetPos, isOffset);
  } else {
    current = objects[key] = make();
    // Early enough, although it follows the construction: the objects read it when they have
    // loaded, in a later Update. A known object keeps the rotation it was made with.
    current->rotation = rotation;
  }
  current->renderCamera = camera;
  current->uiModelCam = modelCamera;
  return current;
}

RenderRootObject::RenderRootObject(
    const Ref<Node>& pattern, Vec3 position, std::string uiName, bool highTex, float xAngle)
    : uiName(std::move(uiName)) {
  Ref<Node> root = Scene::Copy(pattern, pattern->Parent());
  root->SetActive(true);
  root->SetPosition(position);
  const int size = highTex ? 512 : 256;
  if (Ref<Camera> camera = root->GetBelow<Camera>()) {
    camera->target = PictureOfFigure(size, size);
    camera->node->SetEuler({xAngle, 0, 0});
  }
  stage = RenderStage::At(root);
}
void RenderRootObject::Dispose() {
  for (auto& [key, object] : std::exchange(objects, {})) object->Dispose();
  stage.current = nullptr;
  if (stage.root) Scene::Destroy(stage.root);
}

// ---- the two shared stages

void RenderTextureManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &RenderTextureManager::OnExitScene});
  GameEventManager::RegisterEvent(GameEventTypes::DestroyPanelEvent, {this, &RenderTextureManager::OnDestroyPanel});
  LoadRenderRoot();
}
void RenderTextureManager::OnDestroyPanel(GameEventTypes, QuickVarList& args) {
  const auto [panel] = ArgumentsAs<std::string>(args);
  // An empty name would make ClearMultiRender remove the stages of all panels.
  if (!panel.empty()) ClearMultiRender(panel);
}

void RenderTextureManager::LoadRenderRoot() {
  constexpr const char* bundle = "rt/renderroot.bundle";
  Ref<NodeTemplate> pattern = AssetLoadManager::LoadAsset<NodeTemplate>(bundle, "RenderRoot");
  // without it, panels show no figures
  root_ = pattern ? pattern->Copy(node) : Scene::Add("RenderRoot", Ref<Node>(node));
  root_->name = "RenderRoot";
  root_->SetPosition({0, 0, 0});
  auto stage = [&](const char* name) {
    // A node that the template lacks is added empty, so each stage has a root even if it has no
    // camera.
    Ref<Node> found = root_->FindChild(name);
    return found ? found : Scene::Add(name, root_);
  };
  npcs_ = RenderStage::At(stage("npcRender"));
  players_ = RenderStage::At(stage("playerRender"));
  pattern_ = stage("tempRender");
  if (Ref<Light> light = root_->GetBelow<Light>()) {
    renderColor_ = light->color;
    lightForward_ = -light->node->Forward();
  }
}

Ref<RenderObject> RenderTextureManager::RenderTemplate(const std::string& bundlePath, const std::string& assetName,
    Vec3 offsetPos, Vec3 rotation, bool isOffset, bool cfgRotation) {
  Ref<RenderTextureManager> self = Instance();
  // The asset name alone is the key, so an asset of that name from another bundle finds the object
  // that exists already. The lambda runs inside Show, while the captured references are still
  // valid.
  return self->npcs_.Show(self->shared_, assetName, offsetPos, rotation, isOffset, [&] {
    return New<TemplateRenderObject>(assetName, bundlePath, self->npcs_.root, offsetPos, isOffset, cfgRotation);
  });
}
static Ref<RenderObject> ShowEntity(RenderStage& stage, RenderObjects& objects, const Ref<NetObject>& object,
    Vec3 offsetPos, Vec3 rotation, bool isOffset) {
  // `object` must not be null, because KeyOf reads it before anything is checked.
  return stage.Show(objects, NetObjectRenderObject::KeyOf(*object), offsetPos, rotation, isOffset,
      [&] { return New<NetObjectRenderObject>(object, stage.root, offsetPos, isOffset); });
}
Ref<RenderObject> RenderTextureManager::RenderNpcEntity(
    Ref<NetObject> object, Vec3 offsetPos, Vec3 rotation, bool isOffset) {
  return ShowEntity(Instance()->npcs_, Instance()->shared_, object, offsetPos, rotation, isOffset);
}
Ref<RenderObject> RenderTextureManager::RenderPlayerEntity(
    Ref<NetObject> object, Vec3 offsetPos, Vec3 rotation, bool isOffset) {
  return ShowEntity(Instance()->players_, Instance()->shared_, object, offsetPos, rotation, isOffset);
}

// ---- stages for several figures at once

RenderRootObject& RenderTextureManager::StageFor(
    const std::string& key, const std::string& uiName, bool highTex, float xAngle) {
  // A panel gets the same stage again for the same key; without a panel name each call makes a new
  // one.
  for (auto& root : roots_)
    if (!uiName.empty() && root->uiName == uiName && root->objects.contains(key)) return *root;
  // With stages at heights 60 and 120 the new one gets 90.
  Vec3 place{30, 60, 1000};  // each stage is above the others, at the lowest free height
  auto stands = [&](auto& root) { return root->stage.root && root->stage.root->Position() == place; };
  while (std::ranges::any_of(roots_, stands)) place.y += 30;
  // roots_ holds references, so the returned object stays in place when the vector grows. The
  // callers add an object to it at once; OnUpdate would delete an empty stage.
  return *roots_.emplace_back(New<RenderRootObject>(pattern_, place, uiName, highTex, xAngle));
}

Ref<RenderObject> RenderTextureManager::RenderMultiTemplate(const std::string& bundlePath, const std::string& assetName,
    Vec3 offsetPos, Vec3 rotation, const std::string& uiName, bool isOffset, bool cfgRotation, bool highTex,
    float xAngle) {
  RenderRootObject& root = Instance()->StageFor(assetName, uiName, highTex, xAngle);
  return root.stage.Show(root.objects, assetName, offsetPos, rotation, isOffset, [&] {
    return New<TemplateRenderObject>(assetName, bundlePath, root.stage.root, offsetPos, isOffset, cfgRotation);
  });
}
Ref<RenderObject> RenderTextureManager::RenderMultiEntity(Ref<NetObject> object, Vec3 offsetPos, Vec3 rotation,
    const std::string& uiName, bool isOffset, bool highTex, float xAngle) {
  RenderRootObject& root = Instance()->StageFor(NetObjectRenderObject::KeyOf(*object), uiName, highTex, xAngle);
  return ShowEntity(root.stage, root.objects, object, offsetPos, rotation, isOffset);
}

void RenderTextureManager::ClearMultiRender(const std::string& uiName) {
  Ref<RenderTextureManager> self = Instance();
  std::erase_if(self->roots_, [&](auto& root) {
    const bool goes = uiName.empty() || root->uiName == uiName;
    if (goes) root->Dispose();
    return goes;
  });
}

// ---- every frame: draws visible stages once for each camera, and deletes figures that have been hidden for long

void RenderTextureManager::Sweep(RenderObjects& objects, std::initializer_list<RenderStage*> stages) {
  for (auto& [key, object] : objects) Guarded([&] { object->Update(); });
  std::erase_if(objects, [&](auto& entry) {
    auto& [key, object] = entry;
    if (!object->IsExpired()) return false;
    // shared_ serves two stages. A stage that kept an expired object as current would call Hide on
    // it after its disposal.
    for (RenderStage* stage : stages)
      if (stage->current == object) stage->current = nullptr;
    if (!object->IsDisposed) object->Dispose();
    return true;
  });
  for (RenderStage* stage : stages) {
    // One active object is enough, and the camera draws once however many use it.
    auto isSeen = [&](auto& entry) { return entry.second->active && entry.second->renderCamera == stage->camera; };
    if (stage->modelCamera && stage->modelCamera->node->IsActive() && std::ranges::any_of(objects, isSeen))
      stage->modelCamera->Draw();
  }
}

void RenderTextureManager::OnUpdate() {
  Sweep(shared_, {&npcs_, &players_});
  for (auto& root : std::vector(roots_)) Sweep(root->objects, {&root->stage});
  std::erase_if(roots_, [](auto& root) {
    if (root->objects.empty()) root->Dispose();
    return root->objects.empty();
  });
}

void RenderTextureManager::OnExitScene(GameEventTypes, QuickVarList&) {
  for (auto& [key, object] : std::exchange(shared_, {})) object->Dispose();
  // The two shared stages stay when the scene ends, so they must let go of the disposed objects.
  npcs_.current = players_.current = nullptr;
  for (auto& root : std::exchange(roots_, {})) root->Dispose();
}
