#pragma once
#include <map>
#include <unordered_map>

#include "entity/base/base_entity.h"
#include "platform/draw/visibility_group.h"
#include "records/moving.h"

class PetEntity;
class PlayerEntity;

// All entities of the world: one for each object of the scene, in the order of their coming, and those
// that only this client knows. It makes and removes them, finds them, hides those that are far away, and
// hands them what the server says of their movement. Everything ends with the scene.
class EntityManager : public ManagerTemplate<EntityManager> {
 public:
  // ---- made and removed by the connection; none, when nobody can see such an object
  static Ref<BaseEntity> CreateEntityFromNetObject(Ref<NetObject> object);  // not found by anybody yet
  static void AddEntity(Ref<BaseEntity> entity);  // in place of one with the same id
  static void RemoveEntity(int64_t id);

  // For displays: their owners remove them. They have objects of NetObjectManager::CreateClientObject.
  static Ref<BaseEntity> CreateClientEntityFromNetObject(Ref<NetObject> object);
  static Ref<BaseEntity> GetClientEntity(int64_t id);
  static bool CheckClientEntity(int64_t id) { return Instance()->clientEntityMap_.contains(id); }

  // ---- look-ups. `T` is a kind of entity; "first" is the one that came first.
  static Ref<BaseEntity> GetEntity(int64_t id);
  template <class T>
  static Ref<T> GetEntity(int64_t id) {
    return GetEntity(id).template As<T>();
  }
  static Ref<PlayerEntity> MainPlayer();  // none before it is there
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
  static Ref<BaseEntity> FindMixDisEntityByConfigID(int configId);  // the nearest to the main player
  static Ref<BaseEntity> GetEntityByName(std::string_view name);
  // Who stands under a point of the screen, as pixels from the lower left corner; the main player, his
  // mount and his pet are never meant. `kind` may name a class.
  static Ref<BaseEntity> PickEntity(Vec2 point, std::string_view kind = {});
  static bool isOhterBeauty(const BaseEntity& entity);  // a companion of another player

  // ---- how far one sees others, in metres: 30 at most
  static int VISUAL_RANGE() { return Instance()->visualRange_; }
  static void VISUAL_RANGE(int range) { Instance()->visualRange_ = std::min(30, range); }

  // ---- shadows of their own shape: only so many may have one
  static bool CanSetRealShadow();
  static void RefreshShadowSettings();  // each as the device and the player's settings allow
  static void SetEntityShadowSettingsToLow();  // lasting

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnDestroy() override { group_->Release(); }
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnQualityChanged();
  void OnMoves(const SomebodyMoves& moves);
  void ShowAndHide(BaseEntity& entity, Vec3 mainPlayer);
  void PlaceSpheres();

  EntityMap entityMap_;
  std::unordered_map<int64_t, Ref<BaseEntity>> byId_;
  std::map<int64_t, Ref<BaseEntity>> clientEntityMap_;

  int visualRange_ = 30;
  float checkVisiblityTimer_ = 0;
  static constexpr int spheres = 100;  // of those that can be picked
  Ref<VisibilityGroup> group_ = New<VisibilityGroup>();
  std::array<Ref<BaseEntity>, spheres> sphereOwners_;
};
