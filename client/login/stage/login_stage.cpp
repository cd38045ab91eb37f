/*
 * Prepares a character for each role and hands them out by role or controller. PreLoadLoginEntitys
 * creates them, PreLoadisDone is asked until it returns true, and then Show and Hide switch what
 * GetPreLoadEntity returns. They share loginEntitys_, which leaves out roles whose entity could
 * not be created.
 */
#include "login/stage/login_stage.h"

#include "core/helpers/convert.h"
#include "entity/registry/entity_manager.h"
#include "login/stage/login_debut_controller.h"
#include "tables/roles.h"

REGISTER(LoginStage);

void LoginStage::PreLoadLoginEntitys() {
  // Removes the characters of an earlier call, so that a repeated one does not double them.
  ClearPreLoadLoginEntity();
  for (auto& [key, role] : ConfigManager::Get<RoleKeyCfgLoader>()->GetData()) {
    Ref<NetObject> object = NetObjectManager::CreateClientObject(0);
    object->Set(prop::RoleKey, key);
    object->Set(prop::Weapon, GameConvert::IntConvert(role.ShowWeapon));
    object->Set(prop::Body, GameConvert::IntConvert(role.ShowBody));
    // ShowHead can list several heads, and the first is worn: "101,102" gives 101.
    object->Set(prop::Head, ParseInt(Split(role.ShowHead, ',')[0]));
    object->Set(prop::Sex, role.Sex);
    object->SetPropBool(prop::ShowWeaponMaxEffect, true);
    // The scene must already contain the controllers' nodes, because a role whose node is not
    // found gets no login controller here.
    if (LoginDebutController::FindDebutController(role.DebutCamera))
      object->Set(prop::Controller, role.Controller + "_login");

    Ref<PlayerEntity> entity = EntityManager::CreateClientEntityFromNetObject(object).As<PlayerEntity>();
    if (!entity) continue;
    entity->SetOrient(ToCamera, true);
    entity->SetPosition(Front);
    Instance()->loginEntitys_.push_back(entity);
  }
}

// Stops at the first character that is not ready, so those after it are hidden by a later call. A
// call after Show would hide the shown one again.
bool LoginStage::PreLoadisDone() {
  for (auto& entity : Instance()->loginEntitys_) {
    if (!entity) continue;
    if (!entity->Ready()) return false;
    Hide(entity);
  }
  return true;
}

void LoginStage::ClearPreLoadLoginEntity() {
  for (auto& entity : std::exchange(Instance()->loginEntitys_, {}))
    if (entity) entity->RemoveNow();
}

Ref<PlayerEntity> LoginStage::Find(const auto& fits) {
  for (auto& entity : Instance()->loginEntitys_)
    if (entity && fits(*entity->netObject)) return entity;
  return nullptr;
}
Ref<PlayerEntity> LoginStage::GetPreLoadEntity(int roleKey) {
  return Find([=](NetObject& object) { return object.Get(prop::RoleKey) == roleKey; });
}
Ref<PlayerEntity> LoginStage::GetPreLoadEntityByController(std::string_view controller) {
  return Find([=](NetObject& object) { return object.Get(prop::Controller) == controller; });
}

// Unlike Hide, this needs an entity, so the result of a search must be checked first.
void LoginStage::Show(const Ref<PlayerEntity>& entity) {
  entity->AvatarRoot()->SetActive(true);
  entity->RefreshShadowSettings();
}
void LoginStage::Hide(const Ref<PlayerEntity>& entity) {
  if (!entity) return;
  entity->SetOrient(ToCamera, false);
  entity->AvatarRoot()->SetActive(false);
  entity->ShadowMode(EntityShadowMode::None);
}
