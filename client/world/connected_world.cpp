/*
 * Carries out what the connection asks of the world. Scene changes go to SceneManager, figures to
 * EntityManager, and default properties and records come from EntityDefaultPropManager. A figure
 * is made by CreateEntity and enters the world through PlaceEntity, which sets its position and
 * direction before it registers it.
 */
#include "base/text.h"
#include "core/panels.h"
#include "core/update/client_config.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "entity/registry/entity_manager.h"
#include "net/surroundings.h"
#include "tables/creation.h"
#include "tables/login.h"
#include "tables/roles.h"
#include "world/scene_manager.h"

// The functions of the world that the connection needs.
class ConnectedWorld : public NetWorld {
  bool ChangeScene(int scene) override {
    SceneManager::ChangeScene(scene);
    return true;
  }
  bool VerifySceneResExists(int scene) override {
    if (!SceneManager::VerifySceneResExists(scene)) {
      // A missing scene also opens the download panel, so this check has a visible effect.
      OpenPanel("ResourceDownloadPanel");
      return false;
    }
    return true;
  }

  // ---- figures of the server's objects

  Ref<Object> CreateEntity(Ref<NetObject> object) override { return EntityManager::CreateEntityFromNetObject(object); }
  void PlaceEntity(Ref<Object> figure, Ref<NetObject> object, Vec3 position, float orient) override {
    Ref<BaseEntity> entity = figure.As<BaseEntity>();
    position = EntityMovementController::SnapTerrain(position, 1);
    // events can place their characters higher
    const Creation creation =
        Creation::Of(*object, [](const RuleCfg& create) { return create.Int("use_sever_y", 1) != 0; });
    // Replaces the height found by SnapTerrain with "y" from the creation row. Rows that don't
    // have "use_sever_y" count as 1 and qualify; a 0 there keeps the figure on the terrain.
    if (creation.create) position.y = float(ParseDouble(creation.create->GetProp("y")));
    entity->SetPosition(position);
    entity->SetOrient(orient, true);
    EntityManager::AddEntity(entity);
  }
  void RemoveEntity(int64_t id) override { EntityManager::RemoveEntity(id); }
  int64_t GetObjectId(Ref<Object> entity) override {
    Ref<BaseEntity> found = entity.As<BaseEntity>();
    // 0 stands for no entity: the reference is empty or holds another kind of object.
    return found ? found->ID() : 0;
  }

  Variant GetDefaultProperty(int configId, std::string_view name) override {
    return EntityDefaultPropManager::GetDefaultProperty(configId, name);
  }
  std::span<const RecordRow> GetDefaultRecord(std::string_view record, int id) override {
    return EntityDefaultPropManager::GetDefaultRecord(record, id);
  }

  BirthPlace FindBirthPlace(int roleKey) override {
    if (!GameInfoManager::IsSmallClient()) return {};
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(roleKey);
    // The location table is keyed by text, so the number in BornName is converted first. If either
    // row is missing, the place stays empty.
    auto place = role ? ConfigManager::Get<LocationCfgLoader>()->GetConfig(std::to_string(role->BornName)) : nullptr;
    return place ? BirthPlace{place->Scene, place->Location} : BirthPlace{};
  }
};
REGISTER(ConnectedWorld);
