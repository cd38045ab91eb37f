/*
 * Passes the connection's scene requests on to SceneManager and looks up where a new role begins.
 * That lookup goes from the role's row to a location's row.
 */
#include "base/text.h"
#include "core/update/client_config.h"
#include "entity/looks/role_tables.h"
#include "login/login_tables.h"
#include "net/surroundings.h"
#include "world/scene/scene_manager.h"

// The world as the connection needs it.
class ConnectedWorld : public NetWorld {
  bool ChangeScene(int scene) override {
    SceneManager::ChangeScene(scene);
    return true;
  }
  bool VerifySceneResExists(int scene) override { return SceneManager::VerifySceneResExists(scene); }

  BirthPlace FindBirthPlace(int roleKey) override {
    // Other clients get an empty place, the same answer as for a missing row.
    if (!GameInfoManager::IsSmallClient()) return {};
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(roleKey);
    auto place = role ? ConfigManager::Get<LocationCfgLoader>()->GetConfig(std::to_string(role->BornName)) : nullptr;
    return place ? BirthPlace{place->Scene, place->Location} : BirthPlace{};
  }
};
REGISTER(ConnectedWorld);
