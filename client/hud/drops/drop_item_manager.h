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

// Which players may pick a drop up.
enum class E_DROP_OWNER_MODE : int { ALL = 0, KILL = 2, DAMAGE = 3, EVERYONE = 4, CLIENT = 5 };

struct DroppedItem : Object {
  int64_t key = 0;
  int itemConfigID = 0;
  int64_t owner = 0;             // a player's ID; below 1: no owner
  Ref<EffectObject> effects[2];  // shown on the ground
  Vec3 position{0};
  float lifetime = 0;            // seconds until it vanishes
  float lifetimeFixed = 12;      // seconds until it is asked for again
  bool autoPickup = false;
  float pickupRange = 0;
  E_DROP_OWNER_MODE pickupMode = E_DROP_OWNER_MODE::ALL;
  bool inRangePick = false;      // the client has asked for it since the player came near
  bool isNear = false;           // the player is in its range
  bool isRefused = false;        // the player has been told that it belongs to somebody else
};

// The drops on the ground. The player picks one up by walking there; the server puts it into the bag.
class DropItemManager : public ManagerTemplate<DropItemManager> {
 public:
  using Drop = Ref<DroppedItem>;
  static void DropItem(int64_t key, int64_t owner, Vec3 position, int item, bool autoPickup, E_DROP_OWNER_MODE mode) {
    Instance()->Add(key, owner, position, item, autoPickup, mode);
  }
  static void DestroyItem(int64_t key) { Instance()->gone_.push_back(key); }  // in the next frame
  static const std::vector<Drop>& Drops() { return Instance()->drops_; }      // in the order in which they appeared

  static bool CanPickUP(const DroppedItem& drop);
  // The first drop within `radius` that the player may take and wants.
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
  static bool MayTake(DroppedItem& drop);  // tells the player if not, but only once
  void Meet(DroppedItem& drop, Vec3 player);
  void GiveUp(const DroppedItem& drop, Vec3 player, int64_t playerId);

  void OnDrops(const ThingsOnGround& ground);
  void OnGone(const ThingGone& gone) { Destroy(gone.key); }
  void OnFreed(const ThingFreed& freed);
  void OnPickedUp(const FindsThing& found);
  void OnMainUIReady(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);

  struct Flight {  // a picked-up drop that flies to the player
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
