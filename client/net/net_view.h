#pragma once
#include <map>

#include "net/net_object.h"

// Containers that features find by number.
enum E_VIEW_ID_DEF : int {
  VIEW_ID_EQUIP = 1,
  VIEW_ID_TOOL,
  VIEW_ID_RULE_CONTAINER,
  VIEW_ID_SKILL_CONTAINER,
  VIEW_ID_ATTACK_CONTAINER,
  VIEW_ID_EQUIP_BAG,
  VIEW_ID_JEWEL_BAG,
  VIEW_ID_RUNE_BAG,
  VIEW_ID_PASSIVE_CONTAINER,
  VIEW_ID_SOUL_BOX,
  VIEW_ID_SOUL_BAG,
  VIEW_ID_SURPLUS_BAG,
  VIEW_ID_STAMP_BOX,
  VIEW_ID_STAMP_BAG,
  VIEW_ID_MOUNT_BOX,
  VIEW_ID_PET_BOX,
  VIEW_ID_PET_BAG,
  VIEW_ID_GROWTH_BOX,
  VIEW_ID_TREASURE_BAG,
  VIEW_ID_PET_PASSIVE_CONTAINER,
  VIEW_ID_MOUNT_EQUIP_BOX,
  VIEW_ID_GODBEAST_EQUIP_BAG,
  VIEW_ID_GODBEAST_BAG,
  VIEW_ID_GODBEAST_EQUIP_BOX,
  VIEW_ID_PET_EQUIP_BOX,
  VIEW_ID_STORE,
  VIEW_ID_CROSS_BAG,
  VIEW_ID_QMSHT_BOX,
  VIEW_ID_WEAPON_BOX,
  VIEW_ID_MAX,
};

enum class NetViewChangeTypes { Add, Remove, Move };

// A copy of one of the server's containers, such as the bag, the player's gear or the skills. Its slots are numbered
// from 1. It has its own properties. It also knows how many items of each config ID it holds, by adding up their
// "Amount". All items in a view have the view's ID, so use the slot to tell them apart.
class NetView : public NetObject {
 public:
  // Add and Remove get the slot and the item, Move gets both slots.
  using ViewCallback =
      Callback<void(Ref<NetView> view, NetViewChangeTypes change, int slot, int otherSlot, Ref<NetObject> thing)>;

  NetView(int64_t id, int capacity) : NetObject(id), capacity_(capacity) {}

  int Capacity() const { return capacity_; }
  int ChildCount() const { return int(slots_.size()); }
  Ref<NetObject> GetViewObject(int slot) const;          // none if the slot is empty
  Ref<NetObject> GetViewObjectByID(int configId) const;  // the item in the lowest slot
  int IndexOf(const Ref<NetObject>& thing) const;        // its slot, or -1
  int CountViewObjectConfigID(int configId) const;       // the sum of all amounts

  // Call `visit` until it returns false. EnumerateAll also visits empty slots, with none as the item.
  template <class Visit>
  void EnumerateAll(Visit visit) const {
    for (int slot = 1; slot <= capacity_ && visit(slot, GetViewObject(slot)); ++slot) {}
  }
  template <class Visit>
  void EnumerateOcuppied(Visit visit) const {
    int slot = 0;  // remembered, because `visit` may change the view
    for (auto at = slots_.begin(); at != slots_.end(); at = slots_.upper_bound(slot)) {
      slot = at->first;
      if (!visit(slot, Ref(at->second))) return;
    }
  }

  // Slots outside the view are ignored.
  void AddViewObject(int slot, Ref<NetObject> thing);
  void RemoveViewObject(int slot);
  void MoveViewObject(int from, int to);  // swaps both slots

  void RegisterViewChange(ViewCallback callback) { viewChanges_.Add(std::move(callback)); }
  void UnregisterViewChange(const ViewCallback& callback) { viewChanges_.RemoveFirst(callback); }

  // Called after any change of the view's items: their number, properties, records or places. `configId` tells which
  // items have changed; 0: any.
  using ThingCallback = Callback<void(int configId)>;
  void RegisterThingChange(ThingCallback callback) { thingChanges_.Add(std::move(callback)); }
  void UnregisterThingChange(const ThingCallback& callback) { thingChanges_.RemoveFirst(callback); }

  // For checking screens: adds `more` to all counts.
  void Pretend(int more);

 private:
  Ref<NetObject> Take(int slot);
  void OnThingChanged(Ref<NetObject> thing, const std::string& name, const Variant& before, const Variant& now);
  void OnRecordChanged(Ref<NetObject> thing, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&);

  int capacity_, pretended_ = 0;
  std::map<int, Ref<NetObject>> slots_;  // without empty slots
  std::map<int, int> amounts_;  // by config ID
  CallbackList<Ref<NetView>, NetViewChangeTypes, int, int, Ref<NetObject>> viewChanges_;
  CallbackList<int> thingChanges_;
};
