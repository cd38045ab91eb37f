/*
 * Keeps a player's containers: a View maps places to items, and each Item points weakly back to
 * its container and knows its place. Lay and Swap keep both sides in step and tell the client; the
 * methods around Lay call hooks such as ThingCame, ThingLeft and CountChanged once the move is
 * done. Lay, Swap and Join also note times. KnownAmount and SeenAt compare these with KnownUntil,
 * so that a request reaches only what its sender could have seen. BeforeChange has to come before
 * a change of the map.
 */
#include "sandbox/world/view.h"

#include <algorithm>
#include <array>
#include <climits>

#include "sandbox/world/bag_moments.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/ledger.h"
#include "sandbox/world/player.h"
#include "sandbox/world/world.h"
#include "tables/equipment.h"
#include "tables/named.h"
#include "tables/runes.h"
#include "tables/souls.h"

namespace sandbox {

ObjectReference Item::Reference() const { return view ? ObjectReference::InView(view->id, slot) : ObjectReference(); }
void Item::Tell(const NetSender& message, bool) {
  if (Ref<View> held = view.Get()) held->Tell(message, false);  // before that no client knows the item
}

bool Item::IsHeard() const {
  const Ref<View> held = view.Get();
  return held && held->IsHeard();
}

bool Item::IsKnown(int64_t since) const {
  const Ref<View> held = view.Get();
  // No client has to catch up with an item outside any container, so all moments up to now count
  // as known.
  return since <= (held ? KnownUntil(held->player_) : RealNow());
}
// If 3 of 8 potions joined after the request was sent, this gives 8 - 3 = 5. An item that was laid
// down later gives 0. Taking 6 of those 8 would lead to 2 - 3, hence the max.
int Item::KnownAmount() const {
  return IsKnown(laidAt_) ? std::max(0, Amount() - (IsKnown(joinedAt_) ? 0 : joined_)) : 0;
}
void Item::Join(int amount) {
  // Joins that the client hasn't heard of add up: 2 and then 3 give 5. Once the last one is known,
  // the sum begins again with `amount`. The old joinedAt_ decides this, so it must be replaced
  // afterwards.
  joined_ = amount + (IsKnown(joinedAt_) ? 0 : joined_);
  joinedAt_ = RealNow();
  Add(prop::Amount, amount);
}
bool Item::HasGem() const {
  return std::ranges::any_of(
      std::array{"Jewel0", "Jewel1", "Jewel2", "Jewel3"}, [this](const char* groove) { return Int(groove) > 0; });
}

Player* Item::Holder() {
  Ref<View> held = view.Get();
  return held ? held->Holder() : nullptr;
}

View::View(Player& player, int id, int capacity)
    : ServerObject(player.world),
      id(id),
      capacity(capacity),
      player_(player) {}
NetSender View::PropertyMessage(const PropertyList& properties) const {
  return world.write.ViewProperty(id, properties);
}
void View::Tell(const NetSender& message, bool) { player_.Send(message); }
bool View::IsHeard() const { return player_.client != nullptr; }
void View::BeforeChange() { player_.BeforeChange(); }
void Item::BeforeChange() {
  if (Ref<View> held = view.Get()) held->BeforeChange();
}
Player* View::Holder() {  // the other containers hold what the player owns; these hold effects on the player
  return id == OfBuffs || id == OfAttacks ? nullptr : &player_;
}

Ref<Item> View::At(int slot) const {
  auto found = items_.find(slot);
  return found == items_.end() ? nullptr : found->second;
}
Ref<Item> View::SeenAt(int slot) const {
  Ref<Item> item = At(slot);
  return item && item->IsKnown(item->laidAt_) ? item : nullptr;
}
Ref<Item> View::Find(int configId) const {
  for (auto& [slot, item] : items_)
    if (item->configId == configId) return item;
  return nullptr;
}
int View::Count(int configId) const {
  int count = 0;
  for (auto& [slot, item] : items_)
    if (item->configId == configId) count += item->Amount();
  return count;
}
int View::FreeSlot() const {
  for (int slot = 1; slot <= capacity; ++slot)
    if (!items_.contains(slot)) return slot;
  return 0;
}

// A limit in the item table comes first. Without one, powder stacks up to INT_MAX; souls, runes,
// pieces and IDs without an item row take a place each.
static int StackOf(int configId) {
  auto item = GameItemUtil::GetItemMainCfg(configId);
  if (item && item->MaxAmount > 0) return item->MaxAmount;
  auto soul = ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(configId);
  auto rune = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(configId);
  const bool isPowder = (soul && soul->Type == Named::Powder) || (rune && rune->Type == Named::Powder);
  if (isPowder) return INT_MAX;
  return !item || soul || rune || FindPiece(configId) ? 1 : INT_MAX;  // what no table has may be gear, too
}
int View::Room(int configId) const {
  // 64 bits, because free places times INT_MAX would overflow an int. With stacks of 99, 2 free
  // places and one stack of 90 there is room for 2 * 99 + 9 = 207.
  const int64_t most = StackOf(configId);
  int64_t room = (capacity - int64_t(items_.size())) * most;
  for (auto& [slot, item] : items_)
    if (item->configId == configId) room += std::max<int64_t>(0, most - item->Amount());
  return int(std::min<int64_t>(room, INT_MAX));
}

// Fills open stacks in the order of their places, then lays new ones until nothing is left or
// FreeSlot gives 0, which LayNew refuses. With stacks of 100 and one that holds 70, putting 250
// joins 30 and lays 100, 100 and 20. In the bag, ThingCame is called for each new stack, and once
// for all that joined.
int View::PutSome(int configId, int amount, Ref<Item>* made) {
  const int most = StackOf(configId);
  int left = amount;
  for (auto& [slot, item] : items_)
    if (const int more = item->configId == configId ? std::min(left, most - item->Amount()) : 0; more > 0) {
      item->Join(more);
      left -= more;
    }
  const bool hasJoined = left < amount;
  while (left > 0) {
    const int part = std::min(left, most);
    Ref<Item> item = LayNew(FreeSlot(), configId, part);
    if (!item) break;
    if (made && !*made) *made = item;
    left -= part;
    ThingMade(player_, *item);  // the item is complete before anybody hears of it
    if (id == Bag) ThingCame(player_, configId);
  }
  if (id == Bag && hasJoined) ThingCame(player_, configId);
  if (left < amount) CountChanged(player_, configId);
  return amount - left;
}
Ref<Item> View::Put(int configId, int amount, const PropertyList& properties) {
  if (amount < 1 || Room(configId) < amount) return nullptr;
  // This needs a free place even if open stacks had room: otherwise FreeSlot gives 0, and PutAt
  // returns none.
  if (!properties.empty()) return PutAt(FreeSlot(), configId, amount, properties);
  Ref<Item> made;
  PutSome(configId, amount, &made);
  // Hooks have run since the item was laid, so it is returned only if it still lies here.
  return made && made->view.Get().get() == this ? made : Find(configId);  // everything was added to existing stacks
}

Ref<Item> View::PutAt(int slot, int configId, int amount, const PropertyList& properties) {
  if (!IsPlace(slot) || amount < 1) return nullptr;
  Ref<Item> item = New<Item>(world, configId);
  // Amount and properties are set while the item has no container, so the client gets them
  // together in one ViewAdd.
  item->Join(amount);
  item->Set(properties);
  Place(slot, item);
  return item;
}

Ref<Item> View::Restore(int slot, int configId) {
  if (!IsPlace(slot) || At(slot)) slot = FreeSlot();
  // The capacity grows before LayNew checks the place, so an item that finds the container full
  // isn't lost.
  return LayNew(slot > 0 ? slot : ++capacity, configId, 1);
}

Ref<Item> View::LayNew(int slot, int configId, int amount) {
  if (!IsPlace(slot)) return nullptr;
  Ref<Item> item = New<Item>(world, configId);
  item->Set(prop::Amount, amount);
  Lay(slot, item);
  return item;
}

// The item must have left its former place already, as Lay clears only the place it fills. What
// lay here loses its slot and view. The slot is set before Send, which reads it, and laidAt_ hides
// the item from requests that were sent earlier.
void View::Lay(int slot, const Ref<Item>& item) {  // without an item, the place is empty afterwards
  BeforeChange();
  if (Ref<Item> before = At(slot)) {
    NoteThing(*before, false);
    before->slot = 0;
    before->view = nullptr;
    items_.erase(slot);
    player_.Send(world.write.ViewRemove(id, slot));
  }
  if (!item) return;
  item->slot = slot;
  item->view = this;
  item->laidAt_ = RealNow();
  items_[slot] = item;
  NoteThing(*item, true);
  Send(*item);
}
void View::Place(int slot, const Ref<Item>& item) {
  // Lay alone would also replace the old item, but without ThingLeft and CountChanged for it.
  Remove(slot);
  Lay(slot, item);
  if (id == Bag) ThingCame(player_, item->configId);
  CountChanged(player_, item->configId);
}

void View::Send(const Item& item) const {
  player_.Send(world.write.ViewAdd(id, item.slot, item.configId, item.Properties(Owner)));
  item.TellRecords(Owner, [&](const NetSender& message) { player_.Send(message); });
}

bool View::Take(int slot, int amount) {
  Ref<Item> item = At(slot);
  if (!item || amount < 1 || item->Amount() < amount) return false;
  if (item->Amount() == amount) {
    Remove(slot);
    ThingEnded(player_, *item);
  } else {
    // joined_ stays as it is. If TakeSeen takes 5 of 8 because 3 are unseen, a second request from
    // the same moment finds 3 - 3 = 0 and takes nothing.
    item->Add(prop::Amount, -amount);
    CountChanged(player_, item->configId);
  }
  return true;
}
int View::TakeSeen(int slot) {
  Ref<Item> item = At(slot);
  const int known = item ? item->KnownAmount() : 0;
  // Take refuses 0, so an empty place or an unseen item changes nothing.
  return Take(slot, known) ? known : 0;
}

void View::Remove(int slot) {
  Ref<Item> item = At(slot);
  if (!item) return;
  Lay(slot, nullptr);
  if (id == Bag) ThingLeft(player_, item->configId);
  CountChanged(player_, item->configId);
}

void View::PutBack(const Ref<Item>& item, int slot) {
  // If the place is occupied and no other is free, FreeSlot gives 0 and the item stays outside.
  if (const int place = At(slot) ? FreeSlot() : slot) Place(place, item);
}

void View::Swap(int slot, int other) {
  if (slot == other || !IsPlace(slot) || !IsPlace(other)) return;
  Ref<Item> first = At(slot), second = At(other);
  BeforeChange();
  // Both places are emptied before either is filled; otherwise an item that moves to an empty
  // place would also remain in its old one. The new laidAt_ keeps requests that still mean the old
  // order from getting the wrong item through SeenAt.
  items_.erase(slot);
  items_.erase(other);
  if (first) {
    first->slot = other;
    first->laidAt_ = RealNow();
    items_[other] = first;
  }
  if (second) {
    second->slot = slot;
    second->laidAt_ = RealNow();
    items_[slot] = second;
  }
  player_.Send(world.write.ViewChange(id, slot, other));
}

void View::Exchange(int slot, View& with, int other) {
  if (&with == this) return Swap(slot, other);
  if (!IsPlace(slot) || !with.IsPlace(other)) return;
  Ref<Item> mine = At(slot), theirs = with.At(other);
  // This place is emptied first. If the last Lay had to displace `mine`, it would clear the slot
  // and view that `mine` has just got in the other container.
  Lay(slot, nullptr);
  with.Lay(other, mine);
  Lay(slot, theirs);
  auto tell = [&](const Ref<Item>& moved, const View& from, const View& to) {
    if (moved && from.id == Bag) ThingLeft(player_, moved->configId);
    if (moved && to.id == Bag) ThingCame(player_, moved->configId);
  };
  // Hooks come after both moves, so they find the exchange complete.
  tell(mine, *this, with);
  tell(theirs, with, *this);
}

void View::Join() {
  std::map<int, Ref<Item>> open;  // the first stack of each kind that isn't full
  // Walks over a copy, because Remove erases from items_. With stacks of 10, the amounts 7, 6 and
  // 4 become 10, 3 and 4, then 10 and 7. An item that fills the open stack and keeps a rest
  // becomes the open stack itself.
  for (auto& [slot, item] : std::map(items_)) {
    const int most = StackOf(item->configId);
    Ref<Item>& first = open[item->configId];
    if (first && first->Amount() < most) {
      const int moved = std::min(item->Amount(), most - first->Amount());
      first->Join(moved);
      if (moved == item->Amount()) {
        Remove(slot);
        continue;
      }
      item->Add(prop::Amount, -moved);
    }
    if (!first || first->Amount() >= most) first = item;
  }
}
void View::Sort() {
  Join();
  std::vector<Ref<Item>> order;
  for (auto& [slot, item] : items_) order.push_back(item);
  std::ranges::stable_sort(order, {}, &Item::configId);
  // Swap updates the slots, so each is read just before its own move. Items 30, 10 and 20 in
  // places 1, 3 and 4: swapping 3 with 1 brings 10 to the front and 30 to place 3, swapping 4 with
  // 2 brings 20 to place 2, and 30 is already right.
  for (size_t i = 0; i < order.size(); ++i) Swap(order[i]->slot, int(i) + 1);
}

void View::Send() const {
  player_.Send(world.write.CreateView(id, capacity, Properties(Owner)));
  TellRecords(Owner, [&](const NetSender& message) { player_.Send(message); });
  for (auto& [slot, item] : items_) Send(*item);
}

}  // namespace sandbox
