#pragma once
#include <vector>

#include "effects/effect_manager.h"
#include "effects/flights/trajectory_object.h"
#include "entity/base/base_entity.h"
#include "net/subscriptions.h"
#include "records/gains.h"
#include "records/things.h"
#include "tables/picked_up.h"

class DroppedItemPanel;

// Who may pick a drop up.
enum class E_DROP_OWNER_MODE : int { ALL = 0, KILL = 2, DAMAGE = 3, EVERYONE = 4, CLIENT = 5 };

struct DroppedItem : Object {
  int64_t key = 0;
  int itemConfigID = 0;
  int64_t owner = 0;             // below 1: nobody
  Ref<EffectObject> effects[2];  // on the ground
  Vec3 position{0};
  float lifetime = 0;            // seconds until it goes by itself
  float lifetimeFixed = 12;      // until it is asked for again
  bool autoPickup = false;
  float pickupRange = 0;
  E_DROP_OWNER_MODE pickupMode = E_DROP_OWNER_MODE::ALL;
  bool inRangePick = false;      // was asked for since the player came near
  bool isNear = false;           // the player stands in its range
  bool isRefused = false;        // he was told that it is not his, and that hasn't changed since
};

// What lies on the ground. The player picks it up by walking there; the server gives it to him.
class DropItemManager : public ManagerTemplate<DropItemManager> {
 public:
  using Drop = Ref<DroppedItem>;
  static void DropItem(int64_t key, int64_t owner, Vec3 position, int item, bool autoPickup, E_DROP_OWNER_MODE mode) {
    Instance()->Add(key, owner, position, item, autoPickup, mode);
  }
  static void DestroyItem(int64_t key) { Instance()->gone_.push_back(key); }  // with the next frame
  static const std::vector<Drop>& Drops() { return Instance()->drops_; }      // as they came

  static bool CanPickUP(const DroppedItem& drop);
  // The first one near him that he may take, and wants to have.
  static Drop FindNearbyDropItem(const Ref<BaseEntity>& owner, float radius);
  static bool CheckAutoPickup(const Ref<BaseEntity>& owner, const DroppedItem& drop);
  static bool CheckOfflinePickupRec(const Ref<NetObject>& object, OFFLINE_PICKUP_ENUM kind);

 private:
  OPERATION(FindNearbyDropItem);
  void InitManager() override;
  void OnUpdate() override;

  void Add(int64_t key, int64_t owner, Vec3 position, int item, bool autoPickup, E_DROP_OWNER_MODE mode);
  void Destroy(int64_t key);
  void Age(DroppedItem& drop);
  static bool MayTake(DroppedItem& drop);  // tells him if not
  void Meet(DroppedItem& drop, Vec3 player);
  void GiveUp(const DroppedItem& drop, Vec3 player, int64_t playerId);

  void OnDrops(const ThingsOnGround& ground);
  void OnGone(const ThingGone& gone) { Destroy(gone.key); }
  void OnFreed(const ThingFreed& freed);
  void OnPickedUp(const FindsThing& found);
  void OnMainUIReady(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);

  struct Flight {  // of what was picked up, to the player
    Ref<TrajectoryObject> way;
    Ref<EffectObject> light;
    bool End() const {
      way->Stop();
      if (light) light->StopImmediate();
      return true;
    }
  };
  std::vector<Drop> drops_;
  std::vector<Flight> flights_;
  std::vector<int64_t> gone_;
  Ref<DroppedItemPanel> labels_;
  float giveUpDistance_ = 10;
  Subscriptions subscriptions_;
};
