#include "login/stage/login_stage.h"

#include "core/helpers/convert.h"
#include "entity/looks/role_tables.h"
#include "login/stage/login_debut_controller.h"
#include "net/net_object_manager.h"

REGISTER(LoginStage);

void LoginStage::PreLoadLoginEntitys() {
  ClearPreLoadLoginEntity();
  for (auto& [key, role] : ConfigManager::Get<RoleKeyCfgLoader>()->GetData()) {
    Ref<NetObject> object = NetObjectManager::CreateClientObject(0);
    object->SetPropInt("RoleKey", key);
    object->SetPropInt("Weapon", GameConvert::IntConvert(role.ShowWeapon));
    object->SetPropInt("Body", GameConvert::IntConvert(role.ShowBody));
    object->SetPropInt("Head", ParseInt(Split(role.ShowHead, ',')[0]));
    object->SetPropInt("Sex", role.Sex);
    object->SetPropBool("ShowWeaponMaxEffect", true);
    if (LoginDebutController::FindDebutController(role.DebutCamera)) object->SetPropString("Controller", role.Controller + "_login");

    Ref<LoginFigure> figure = LoginFigure::Make(role, object, nullptr);
    if (!figure) continue;
    figure->node->SetPosition(figure->home = {0, -2.17f, 15.36f});
    figure->SetOrient(Vec3(0, 0, -1), true);
    figure->AvatarRoot->SetActive(false);
    Instance()->m_loginEntitys.push_back(figure);
  }
}

void LoginStage::ClearPreLoadLoginEntity() {
  for (auto& figure : std::exchange(Instance()->m_loginEntitys, {})) if (figure) Scene::DestroyNow(figure->node);
}

Ref<LoginFigure> LoginStage::GetPreLoadEntity(int roleKey) {
  for (auto& figure : Instance()->m_loginEntitys) if (figure && figure->netObject->GetPropInt("RoleKey") == roleKey) return figure;
  return nullptr;
}
Ref<LoginFigure> LoginStage::GetPreLoadEntityByController(std::string_view controller) {
  for (auto& figure : Instance()->m_loginEntitys)
    if (figure && figure->netObject->GetPropString("Controller") == controller) return figure;
  return nullptr;
}
