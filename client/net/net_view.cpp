/*
 * Holds items by slot and keeps a running total of their amounts per config ID. An item is watched
 * from entering a slot until Take removes it, so that changes to it update the totals and reach
 * the view's own callbacks. Slots and totals are brought up to date before those callbacks run.
 */
#include "net/net_view.h"

#include <algorithm>

Ref<NetObject> NetView::GetViewObject(int slot) const {
  auto found = slots_.find(slot);
  return found == slots_.end() ? nullptr : found->second;
}

Ref<NetObject> NetView::GetViewObjectByID(int configId) const {
  for (auto& [slot, thing] : slots_)
    if (thing->ConfigID() == configId) return thing;
  return nullptr;
}

int NetView::IndexOf(const Ref<NetObject>& thing) const {
  for (auto& [slot, held] : slots_)
    if (held == thing) return slot;
  return -1;
}

int NetView::CountViewObjectConfigID(int configId) const {
  auto found = amounts_.find(configId);
  // The extra also applies to config IDs that the view doesn't hold: after Pretend(5) their count
  // is 5.
  return pretended_ + (found == amounts_.end() ? 0 : found->second);
}
void NetView::Pretend(int more) {
  pretended_ = more;
  thingChanges_.CallPresent(0);
}

void NetView::AddViewObject(int slot, Ref<NetObject> thing) {
  if (slot < 1 || slot > capacity_) return;
  // Taking out the old item first stops watching it and subtracts its amount. View callbacks then
  // get only an Add, without a Remove for the old item.
  Ref<NetObject> before = Take(slot);
  thing->RegisterPropertyChange({this, &NetView::OnThingChanged});
  thing->RegisterRecordChange(NetObject::AnyRecord, {this, &NetView::OnRecordChanged});
  slots_[slot] = thing;
  // An item without an amount counts as 1.
  amounts_[thing->ConfigID()] += thing->Get(prop::Amount, 1);
  viewChanges_.CallPresent(this, NetViewChangeTypes::Add, slot, -1, thing);
  if (before && before->ConfigID() != thing->ConfigID()) thingChanges_.CallPresent(before->ConfigID());
  thingChanges_.CallPresent(thing->ConfigID());
}

void NetView::RemoveViewObject(int slot) {
  Ref<NetObject> thing = Take(slot);
  if (!thing) return;
  viewChanges_.CallPresent(this, NetViewChangeTypes::Remove, slot, -1, thing);
  thingChanges_.CallPresent(thing->ConfigID());
}

// Removes the item from the slot and updates the counts, without calling callbacks.
Ref<NetObject> NetView::Take(int slot) {
  auto found = slots_.find(slot);
  if (found == slots_.end()) return nullptr;
  Ref<NetObject> thing = found->second;
  slots_.erase(found);
  thing->UnregisterPropertyChange({this, &NetView::OnThingChanged});
  thing->UnregisterRecordChange(NetObject::AnyRecord, {this, &NetView::OnRecordChanged});
  int& amount = amounts_[thing->ConfigID()];
  amount = std::max(0, amount - thing->Get(prop::Amount, 1));
  return thing;
}

void NetView::MoveViewObject(int from, int to) {
  if (from < 1 || to < 1 || from == to || from > capacity_ || to > capacity_) return;
  // Both nodes must be out before either goes in, because the map refuses a key that is taken. If
  // one slot is empty, its node is too, and the other item just moves.
  auto first = slots_.extract(from), second = slots_.extract(to);
  if (first) {
    first.key() = to;
    slots_.insert(std::move(first));
  }
  if (second) {
    second.key() = from;
    slots_.insert(std::move(second));
  }
  viewChanges_.CallPresent(this, NetViewChangeTypes::Move, from, to, nullptr);
  thingChanges_.CallPresent(0);
}

void NetView::OnThingChanged(Ref<NetObject> thing, const std::string& name, const Variant& before, const Variant& now) {
  // Adds the difference: from 10 to 7, the total drops by 3. Totals go by config ID, so that must
  // not change while the item is in the view.
  if (name == prop::Amount) amounts_[thing->ConfigID()] += now.GetInt() - before.GetInt();
  thingChanges_.CallPresent(thing->ConfigID());
}
void NetView::OnRecordChanged(
    Ref<NetObject> thing, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) {
  thingChanges_.CallPresent(thing->ConfigID());
}
