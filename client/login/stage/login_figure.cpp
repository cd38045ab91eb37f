/*
 * Builds a character from a skeleton, skins and a weapon, and keeps it in step with its NetObject.
 * Make applies the current head and weapon through OnPropertyChange, which then also receives
 * later changes. The body is put on once, from the role's entry in the table. SetOrient sets a
 * goal for the direction, and OnUpdate turns the figure towards it.
 */
#include "login/stage/login_figure.h"

#include "core/assets/asset_load_manager.h"
#include "entity/looks/role_tables.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/draw/renderer.h"

REGISTER(LoginFigure);

// What is made of an asset lives on when its bundle has been given back.
template <class T> static Ref<T> Load(const std::string& name, const std::string& asset) {
  const std::string bundle = LowerCase(name) + ".bundle";
  Ref<T> loaded = AssetLoadManager::LoadAsset<T>(bundle, asset);
  if (loaded) AssetLoadManager::UnLoadAssetBundle(bundle);
  return loaded;
}

static Quat Facing(float orient) { return LookRotation({std::cos(orient), 0, std::sin(orient)}); }

Ref<LoginFigure> LoginFigure::Make(const RoleKeyCfg& role, Ref<NetObject> object, Ref<Node> stage) {
  auto skeleton = Load<NodeTemplate>("models/skeleton_" + role.ShowBone, role.ShowBone + "_skeleton");
  // Checked before anything is added to the stage, so a missing skeleton leaves no empty node
  // behind.
  if (!skeleton) return nullptr;
  Ref<LoginFigure> figure = Scene::Add(role.ShowBone, stage)->Add<LoginFigure>();
  figure->netObject = object;
  figure->AvatarRoot = skeleton->Copy(figure->node);
  figure->AvatarRoot->Add<BlobShadow>();
  figure->animator = figure->AvatarRoot->Get<Animator>();
  // The object's own controller takes precedence over the role's.
  const std::string controller = object->GetPropString("Controller", role.Controller);
  if (auto moves = Load<AnimatorController>("controllers/" + controller, controller)) figure->animator->SetController(moves);
  figure->PutOn(figure->body_, role.BornBody);
  for (const char* worn : {"Head", "Weapon"}) figure->OnPropertyChange(object, worn, {}, object->GetPropInt(worn));
  object->RegisterPropertyChange({figure.get(), &LoginFigure::OnPropertyChange});
  return figure;
}

void LoginFigure::OnPropertyChange(Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
  if (name == "Weapon") TakeInHand(now.GetInt());
  if (name != "Head") return;
  if (auto head = ConfigManager::Get<ChangeHeadCfgLoader>()->GetChangeHeadCfgById(now.GetInt())) ChangeHead(head->MeshRes);
}

void LoginFigure::ChangeHead(const std::string& model) { PutOn(head_, model); }

void LoginFigure::PutOn(Ref<SkinnedRenderer>& place, const std::string& part) {
  auto skin = Load<SkinnedMeshData>("models/skin_" + part, "skin_" + part);
  // If the new part cannot be loaded, the old one stays on.
  if (!skin) return;
  if (place) Scene::DestroyNow(place->node);
  place = Scene::Add(part, AvatarRoot)->Add<SkinnedRenderer>();
  place->mesh = skin->mesh;
  place->materials = skin->materials;
  // A skinned mesh refers to its bones by their position in this list, so the order must be kept.
  // They are looked up in this figure's own skeleton, which makes the part move with it.
  for (const std::string& bone : skin->bones) place->bones.push_back(AvatarRoot->Find(bone));
}

void LoginFigure::TakeInHand(int weapon) {
  if (weapon_) Scene::DestroyNow(weapon_);
  if (weapon == 0) return;
  const std::string id = std::to_string(weapon);
  auto pattern = Load<NodeTemplate>("effects/fx_" + id, id);
  if (pattern) weapon_ = pattern->Copy(AvatarRoot->FindBelow("weapon_R_01"));
}

void LoginFigure::SetOrient(float radians, bool immediate) {
  orient_ = radians;
  if (immediate) node->SetLocalRotation(Facing(orient_));
}

void LoginFigure::OnUpdate() {
  constexpr float TurnsPerSecond = 12;
  // At 60 frames per second the step is 12 / 60 = 0.2, a fifth of the remaining turn. The limit of
  // 1 keeps a frame longer than 1/12 second from turning past the goal.
  const float step = std::min(1.0f, TurnsPerSecond * FrameClock::FrameTime());
  node->SetLocalRotation(glm::slerp(node->LocalRotation(), Facing(orient_), step));
}
