#pragma once
#include "sandbox/world/thing.h"

namespace sandbox {
class Player;
class View;

// A thing in a view: a potion, a piece of equipment, a skill. Its amount is the property "Amount".
class Item : public Thing {
 public:
  Item(World& world, int configId) : Thing(world), configId(configId) {}
  const int configId;
  Weak<View> view;  // where it is, if anywhere
  int slot = 0;
  int Amount() const { return Get(prop::Amount); }
  // Without what has joined it unseen. Players name the place of a thing, not how many they mean: this is what goes.
  int KnownAmount() const;
  void Join(int amount);
  bool HasGem() const;
  Player* Holder() override;

 protected:
  void MayChange() override;
  ObjectReference Reference() const override;
  bool IsHeard() const override;
  void Tell(const NetSender& message, bool toOthers) override;

 private:
  friend class View;
  bool IsKnown(int64_t since) const;
  int joined_ = 0;
  int64_t joinedAt_ = 0, laidAt_ = 0;
};

// One of a player's containers, with places from 1 to its capacity. Only the player knows it.
class View : public Thing {
 public:
  View(Player& player, int id, int capacity);
  const int id, capacity;
  Player* Holder() override;

  Ref<Item> At(int slot) const;  // none when the place is empty
  Ref<Item> SeenAt(int slot) const;  // what a player means by that place: none when it has come there unseen
  Ref<Item> Find(int configId) const;
  int Count(int configId) const;  // the amounts of all with that config id
  int FreeSlot() const;  // 0 when the view is full
  const std::map<int, Ref<Item>>& Items() const { return items_; }

  // Onto stacks that are not full, then into free places; how high stacks become says the game's table. None, and
  // nothing changes, when there is no room for all. With properties it is a thing by itself.
  Ref<Item> Put(int configId, int amount = 1, const PropertyList& properties = {});
  // As many as there is room for; how many those were, and the first that has come into a free place.
  int PutSome(int configId, int amount, Ref<Item>* made = nullptr);
  int Room(int configId) const;
  Ref<Item> PutAt(int slot, int configId, int amount = 1, const PropertyList& properties = {});  // replaces
  Ref<Item> Restore(int slot, int configId);  // as it was saved, which is no moment; elsewhere if that place is gone
  // For good, see ThingEnded: false, and nothing changes, when there are fewer.
  bool Take(int slot, int amount = 1);
  int TakeSeen(int slot);  // all that the player knows of there; how many
  void Remove(int slot);   // it goes on elsewhere, or somebody keeps what is in it
  void PutBack(const Ref<Item>& item, int slot);  // after Remove, there or where a place is free
  void Swap(int slot, int other);  // either may be empty
  void Exchange(int slot, View& with, int other);  // the same between two containers
  void Sort();                     // by config id, from the first place on, with stacks joined

  void Send() const;  // to a client that does not know it

 protected:
  void MayChange() override;
  ObjectReference Reference() const override { return ObjectReference::View(id); }
  NetSender PropertyMessage(const PropertyList& properties) const override;
  bool IsHeard() const override;
  void Tell(const NetSender& message, bool toOthers) override;

 private:
  friend class Item;
  bool IsPlace(int slot) const { return slot >= 1 && slot <= capacity; }
  void Place(int slot, const Ref<Item>& item);
  void Lay(int slot, const Ref<Item>& item);  // and tells nobody but the client
  Ref<Item> LayNew(int slot, int configId, int amount);
  void Join();
  void Send(const Item& item) const;
  Player& player_;  // owns the view
  std::map<int, Ref<Item>> items_;
};

}  // namespace sandbox
