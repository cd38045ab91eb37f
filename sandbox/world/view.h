#pragma once
#include "sandbox/world/server_object.h"

namespace sandbox {
class Player;
class View;

// An item in a container: a potion, a piece of gear, a skill. Its amount is the property "Amount".
class Item : public ServerObject {
 public:
  Item(World& world, int configId) : ServerObject(world), configId(configId) {}
  const int configId;
  Weak<View> view;  // the container, or none
  int slot = 0;
  int Amount() const { return Get(prop::Amount); }
  // The amount that the player's client knew of when it sent the current request. Requests name only the place of an
  // item, so this is the amount they mean.
  int KnownAmount() const;
  void Join(int amount);
  bool HasGem() const;
  Player* Holder() override;

 protected:
  void BeforeChange() override;
  ObjectReference Reference() const override;
  bool IsHeard() const override;
  void Tell(const NetSender& message, bool toOthers) override;

 private:
  friend class View;
  bool IsKnown(int64_t since) const;
  int joined_ = 0;
  int64_t joinedAt_ = 0, laidAt_ = 0;
};

// A container of a player, with places from 1 to its capacity. Only the player knows it.
class View : public ServerObject {
 public:
  View(Player& player, int id, int capacity);
  const int id;
  int capacity;
  Player* Holder() override;

  Ref<Item> At(int slot) const;  // none if the place is empty
  // The item that a request means; none if it came there after the player had sent the request.
  Ref<Item> SeenAt(int slot) const;
  Ref<Item> Find(int configId) const;
  int Count(int configId) const;  // all amounts with that config ID together
  int FreeSlot() const;  // 0 if the container is full
  const std::map<int, Ref<Item>>& Items() const { return items_; }

  // Adds to stacks that aren't full, then uses free places. The game's table has the size of stacks. If there isn't
  // room for all, returns none and changes nothing. With properties the item gets a place of its own.
  Ref<Item> Put(int configId, int amount = 1, const PropertyList& properties = {});
  // Puts in as many as fit, and returns how many those were. `made` is the first item that came into a free place.
  int PutSome(int configId, int amount, Ref<Item>* made = nullptr);
  int Room(int configId) const;
  // Replaces what is there.
  Ref<Item> PutAt(int slot, int configId, int amount = 1, const PropertyList& properties = {});
  // For saved items: calls no event hooks; uses another place if that one no longer exists. If an update has made the
  // container too small, it has an additional place for each item that is left, until the server ends.
  Ref<Item> Restore(int slot, int configId);
  // Removes items for good, see ThingEnded. If there are fewer than `amount`, returns false and changes nothing.
  bool Take(int slot, int amount = 1);
  int TakeSeen(int slot);  // takes all that the player knows of in that place, and returns how many
  void Remove(int slot);  // the item still exists, and can be put elsewhere
  void PutBack(const Ref<Item>& item, int slot);  // after Remove, into that place or a free one
  void Swap(int slot, int other);  // either may be empty
  void Exchange(int slot, View& with, int other);  // the same between two containers
  void Sort();  // by config ID, from the first place on; joins stacks

  void Send() const;  // the whole container, to a client that doesn't know it

 protected:
  void BeforeChange() override;
  ObjectReference Reference() const override { return ObjectReference::View(id); }
  NetSender PropertyMessage(const PropertyList& properties) const override;
  bool IsHeard() const override;
  void Tell(const NetSender& message, bool toOthers) override;

 private:
  friend class Item;
  bool IsPlace(int slot) const { return slot >= 1 && slot <= capacity; }
  void Place(int slot, const Ref<Item>& item);
  void Lay(int slot, const Ref<Item>& item);  // tells only the client; no event hooks
  Ref<Item> LayNew(int slot, int configId, int amount);
  void Join();
  void Send(const Item& item) const;
  Player& player_;  // the owner
  std::map<int, Ref<Item>> items_;
};

}  // namespace sandbox
