#pragma once
#include <map>
#include <unordered_map>

#include "entity/base/base_entity.h"
#include "records/moving.h"

class PetEntity;
class PlayerEntity;

// All entities of the world: one for each of the server's objects, in the order in which they appeared, and those that
// only this client has. It creates, removes and finds them, hides distant ones, and passes on the server's movement
// messages. All entities are removed with the scene.
class EntityManager : public ManagerTemplate<EntityManager> {
 public:
  // ---- for the connection
  // Returns none if such an object has no entity; AddEntity makes the entity findable.
  static Ref<BaseEntity> CreateEntityFromNetObject(Ref<NetObject> object);
  static void AddEntity(Ref<BaseEntity> entity);  // replaces an entity with the same ID
  static void RemoveEntity(int64_t id);

  // For panels, which must remove them. They need an object from NetObjectManager::CreateClientObject.
  static Ref<BaseEntity> CreateClientEntityFromNetObject(Ref<NetObject> object);
  static Ref<BaseEntity> GetClientEntity(int64_t id);
  static bool CheckClientEntity(int64_t id) { return Instance()->clientEntityMap_.contains(id); }

  // ---- finding entities. `T` is a class of entity; "first" means the one that appeared first.
  static Ref<BaseEntity> GetEntity(int64_t id);
  template <class T>
  static Ref<T> GetEntity(int64_t id) {
    return GetEntity(id).template As<T>();
  }
  static Ref<PlayerEntity> MainPlayer();  // none until it has appeared
  static bool IsMainPlayer(const BaseEntity& entity);
  static bool IsMainPlayer(const Ref<Node>& node);
  static int EntityCount() { return int(Instance()->entityMap_.size()); }
  using EntityMap = std::vector<std::pair<int64_t, Ref<BaseEntity>>>;
  static const EntityMap& Entities() { return Instance()->entityMap_; }

  template <class T>
  static Ref<T> FindEntity(const auto& fits) {
    for (auto& [id, entity] : Entities())
      if (Ref<T> found = entity.template As<T>(); found && fits(*found)) return found;
    return nullptr;
  }
  template <class T>
  static std::vector<Ref<T>> FindEntities(const auto& fits) {
    std::vector<Ref<T>> all;
    for (auto& [id, entity] : Entities())
      if (Ref<T> found = entity.template As<T>(); found && fits(*found)) all.push_back(found);
    return all;
  }
  template <class T = BaseEntity>
  static Ref<T> FindEntityByConfigID(int configId) {
    return FindEntity<T>([&](T& entity) { return entity.ConfigID() == configId; });
  }
  template <class T = BaseEntity>
  static std::vector<Ref<T>> FindEntitiesByConfigID(int configId) {
    return FindEntities<T>([&](T& entity) { return entity.ConfigID() == configId; });
  }
  static Ref<BaseEntity> FindMixDisEntityByConfigID(int configId);  // the one nearest to the main player
  static Ref<BaseEntity> GetEntityByName(std::string_view name);
  // Returns the entity at a point on the screen, in pixels from the lower left corner. Ignores the main player with
  // mount and pet. `kind` may name a class.
  static Ref<BaseEntity> PickEntity(Vec2 point, std::string_view kind = {});
  static bool isOhterBeauty(const BaseEntity& entity);  // true for a companion of another player

  // ---- how far other entities are visible, in metres: at most 30
  static int VISUAL_RANGE() { return Instance()->visualRange_; }
  static void VISUAL_RANGE(int range) { Instance()->visualRange_ = std::min(30, range); }

  // ---- real shadows, which only a limited number of entities may have
  static bool CanSetRealShadow();
  static void RefreshShadowSettings();  // applies the device's and the player's settings to all entities
  static void SetEntityShadowSettingsToLow();  // lasting

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnQualityChanged();
  void OnMoves(const SomebodyMoves& moves);
  void ShowAndHide(BaseEntity& entity, Vec3 mainPlayer);

  EntityMap entityMap_;
  std::unordered_map<int64_t, Ref<BaseEntity>> byId_;
  std::map<int64_t, Ref<BaseEntity>> clientEntityMap_;

  int visualRange_ = 30;
  float checkVisiblityTimer_ = 0;
};
