/*
 * Lets objects outlive a new login by comparing two states. SetAside copies an object's state into
 * before_ and moves its callbacks there, so updates that arrive meanwhile don't reach them.
 * SameAsBefore moves newly told data into the old object, which keeps references to it valid.
 * TellChanges then calls the stored callbacks for each difference and puts them back. The manager
 * does this for the player, the views and the scene, and needs GoOnAsBefore to be called before
 * SetAside.
 */
#include <set>

#include "net/net_object_manager.h"

// After a lost line the server tells everything again, as if to somebody new. Objects that are the same as before go
// on, and whoever holds them or listens to them hears only what has changed meanwhile, once all has come.

template <class List> static void AddAll(List& list, List& others) {
  // Adds to the list instead of replacing it, because callbacks may have been registered there
  // since the object was set aside.
  others.ForEach([&](const typename List::Item& callback) { list.Add(callback); });
}

// ---- one object

struct NetObject::Before {
  // SetAside fills these fields by position, so their order must match its arguments.
  ByName<Variant> properties;
  ByName<Record> serverRecords, clientRecords;
  PropCallbacks propertyChanges;
  ByName<RecordCallbacks> recordChanges;
};

NetObject::NetObject(int64_t id, int configId) : id_(id), configId_(configId) {}
NetObject::~NetObject() = default;

// While the object is set aside, a callback may be in either list. If it stayed in the second one,
// TellChanges would still call it and then register it again.
void NetObject::UnregisterPropertyChange(const PropCallback& callback) {
  propertyChanges_.RemoveFirst(callback);
  if (before_) before_->propertyChanges.RemoveFirst(callback);
}
void NetObject::UnregisterRecordChange(const std::string& record, const RecordCallback& callback) {
  auto remove = [&](ByName<RecordCallbacks>& all) {
    if (const auto changes = all.find(record); changes != all.end()) changes->second.RemoveFirst(callback);
  };
  remove(recordChanges_);
  if (before_) remove(before_->recordChanges);
}

void NetObject::SetAside() {
  // A second call must keep the first snapshot. The callbacks are in it, and a new one would hold
  // only those registered since.
  if (before_) return;
  before_ = std::make_unique<Before>(properties_, serverRecords_, clientRecords_,
      std::exchange(propertyChanges_, {}), std::exchange(recordChanges_, {}));
}

// Moves only the identity and the data. The callbacks and before_ stay as they are, so TellChanges
// can still compare and tell. `told` is not usable as an object of its own afterwards.
void NetObject::TakeOver(NetObject& told) {
  id_ = told.id_;
  configId_ = told.configId_;
  properties_ = std::move(told.properties_);
  serverRecords_ = std::move(told.serverRecords_);
  clientRecords_ = std::move(told.clientRecords_);
}

// What has no value reads like 0 or an empty text.
static bool IsSame(const Variant& a, const Variant& b) {
  // So a property that was 0 and is now left out causes no call, while one that was 5 does.
  const auto isNothing = [](const Variant& value) {
    return value.IsEmpty() || (value.IsNumber() && value.GetDouble() == 0) ||
        (value.type() == VariantType::STRING && value.GetString().empty());
  };
  return a == b || (isNothing(a) && isNothing(b));
}

void NetObject::TellChanges() {
  if (!before_) return;
  // nobody tells again what he had asked for
  for (auto& [record, rows] : before_->clientRecords) clientRecords_.try_emplace(record, rows);
  // Collects the names of both states, so a property that exists only before or only now is
  // compared too.
  std::set<std::string> names;
  for (auto* all : {&before_->properties, &properties_}) for (auto& [name, value] : *all) names.insert(name);
  for (const std::string& name : names) {
    const auto held = before_->properties.find(name);
    const Variant was = held == before_->properties.end() ? Variant() : held->second, now = GetProp(name);
    if (!IsSame(was, now)) before_->propertyChanges.CallPresent(this, name, was, now);
  }
  std::set<std::string> records;
  for (auto& [record, changes] : before_->recordChanges) records.insert(record);
  for (const std::string& record : records) {
    TellRows(record);
  }
  AddAll(propertyChanges_, before_->propertyChanges);
  for (auto& [record, changes] : before_->recordChanges) AddAll(recordChanges_[record], changes);
  // Reset only at the end, so that a callback that unregisters itself or another during the calls
  // above is still found in the snapshot.
  before_ = nullptr;
}

// Rows at both ends that are as they were have stayed. Of those between them some are others, some have come or gone.
void NetObject::TellRows(const std::string& record) {
  // Rows set by the client hide the server's record of the same name, even if there are none. A
  // record missing on both sides counts as empty.
  const auto rowsIn = [&](const ByName<Record>& client, const ByName<Record>& server) {
    if (const auto own = client.find(record); own != client.end()) return own->second;
    const auto told = server.find(record);
    return told == server.end() ? Record() : told->second;
  };
  const Record before = rowsIn(before_->clientRecords, before_->serverRecords),
               now = rowsIn(clientRecords_, serverRecords_);
  const auto isSame = [](const RecordRow& a, const RecordRow& b) { return std::ranges::equal(a, b, IsSame); };
  const auto tell = [&](Changes change, size_t row, int column, const Variant& was) {
    before_->recordChanges[record].CallPresent(this, record, change, int(row), column, was);
  };
  // Example: A B C D becomes A X D. Then least is 3, first is 1 (A) and last is 1 (D), so end is
  // 2. Row 1 is told as changed from B to X, and row 2 (C) as removed. The limit least - first
  // keeps a row from being counted at both ends, as when A A becomes A.
  const size_t least = std::min(before.size(), now.size());
  size_t first = 0, last = 0;
  while (first < least && isSame(before[first], now[first])) ++first;
  while (last < least - first && isSame(before[before.size() - 1 - last], now[now.size() - 1 - last])) ++last;
  const size_t end = least - last;
  // These rows are compared cell by cell. Where one row is shorter than the other, its missing
  // cells count as empty.
  for (size_t row = first; row < end; ++row)
    for (size_t column = 0; column < std::max(before[row].size(), now[row].size()); ++column) {
      const Variant was = column < before[row].size() ? before[row][column] : Variant();
      if (!IsSame(was, column < now[row].size() ? now[row][column] : Variant()))
        tell(Changes::SetValue, row, int(column), was);
    }
  // Goes from the last row to the first, so the numbers stay right for a listener that deletes its
  // own rows one by one. The old row is passed along because the record no longer holds it.
  for (size_t row = before.size() - last; row-- > end;)
    tell(Changes::RemoveRow, row, -1, New<Box<RecordRow>>(before[row]));
  for (size_t row = end; row + last < now.size(); ++row) tell(Changes::AddRow, row, -1, {});
}

// ---- a container

struct NetView::Before {
  // The references keep the old things alive after the view is emptied, for SameAsBefore to reuse
  // or TellChanges to report. Here too, the order of the fields must match SetAside.
  std::map<int, Ref<NetObject>> slots;
  std::map<int, int> amounts;
  decltype(viewChanges_) viewChanges;
  decltype(countChanges_) countChanges;
};

NetView::NetView(int64_t id, int capacity) : NetObject(id), capacity_(capacity) {}
NetView::~NetView() = default;

void NetView::UnregisterViewChange(const ViewCallback& callback) {
  viewChanges_.RemoveFirst(callback);
  if (before_) before_->viewChanges.RemoveFirst(callback);
}
void NetView::UnregisterCountChange(const CountCallback& callback) {
  countChanges_.RemoveFirst(callback);
  if (before_) before_->countChanges.RemoveFirst(callback);
}

void NetView::SetAside() {
  if (before_) return;
  NetObject::SetAside();
  before_ = std::make_unique<Before>(
      slots_, amounts_, std::exchange(viewChanges_, {}), std::exchange(countChanges_, {}));
  // The view's own callback is taken off first and registered again afterwards. Otherwise it would
  // go into the snapshot with the others and miss changes until TellChanges.
  for (auto& [slot, thing] : slots_) {
    thing->UnregisterPropertyChange({this, &NetView::OnThingChanged});  // it goes on counting
    thing->SetAside();
    thing->RegisterPropertyChange({this, &NetView::OnThingChanged});
  }
}

// Takes over the ID, properties, records and capacity of `told`, but not its things. The view is
// empty afterwards and has to be filled again.
void NetView::BeginAnew(NetView& told) {
  while (!slots_.empty()) Take(slots_.begin()->first);
  amounts_.clear();
  capacity_ = told.capacity_;
  TakeOver(told);
}

Ref<NetObject> NetView::SameAsBefore(int slot, const Ref<NetObject>& told) const {
  const auto held = before_ ? before_->slots.find(slot) : std::map<int, Ref<NetObject>>::const_iterator();
  if (!before_ || held == before_->slots.end()) return told;
  const Ref<NetObject> thing = held->second;
  // A thing counts as the same if its slot and config ID are the same; its ID may differ, and
  // TakeOver then sets the new one. A thing that is already in the view is not used again, since
  // it would then be in two slots.
  if (thing == told || thing->ConfigID() != told->ConfigID() || IndexOf(thing) >= 0) return told;
  thing->TakeOver(*told);
  return thing;
}

void NetView::TellChanges() {
  if (!before_) return;
  NetObject::TellChanges();
  // Works on copies, so callbacks may change the view during the loops. A slot with another thing
  // than before is told as a removal and, in the second loop, as an addition.
  const std::map<int, Ref<NetObject>> was = before_->slots, now = slots_;
  for (auto& [slot, thing] : was) {
    const auto there = now.find(slot);
    if (there == now.end() || there->second != thing)
      before_->viewChanges.CallPresent(this, NetViewChangeTypes::Remove, slot, -1, thing);
    // Also done for things that are gone, since their callbacks have to come back from the
    // snapshot as well.
    thing->TellChanges();
  }
  for (auto& [slot, thing] : now)
    if (const auto there = was.find(slot); there == was.end() || there->second != thing)
      before_->viewChanges.CallPresent(this, NetViewChangeTypes::Add, slot, -1, thing);
  // Includes kinds from both states, so a kind that went from 5 to 0 is told too.
  std::set<int> kinds;
  for (auto* amounts : {&before_->amounts, &amounts_}) for (auto [kind, amount] : *amounts) kinds.insert(kind);
  for (int kind : kinds)
    if (const auto held = before_->amounts.find(kind);
        (held == before_->amounts.end() ? 0 : held->second) != CountViewObjectConfigID(kind))
      before_->countChanges.CallPresent(kind);
  AddAll(viewChanges_, before_->viewChanges);
  AddAll(countChanges_, before_->countChanges);
  before_ = nullptr;
}

// ---- all of them

void NetObjectManager::GoOnAsBefore() { Instance()->goesOn_ = true; }

void NetObjectManager::SetAside() {
  // If own_ is filled, an earlier loss hasn't been told yet, and its older snapshot stays the one
  // to compare with.
  if (!goesOn_ || !own_.empty()) return;
  // The player has to come first, because SameAsBefore takes the front entry for him.
  if (const Ref<NetObject> player = MainPlayer()) own_.push_back(player);
  for (auto& [id, view] : views_) own_.push_back(view);
  own_.push_back(scene_);
  for (const Ref<NetObject>& each : own_) each->SetAside();
}

Ref<NetObject> NetObjectManager::SameAsBefore(const Ref<NetObject>& told) {
  const Ref<NetObject> player = Instance()->own_.empty() ? nullptr : Instance()->own_.front();
  // Compares "RGuid" and not the ID, so `told` must already have this property when it is passed
  // in.
  if (!player || !IsMainPlayer(told) || told->GetProperty("RGuid") != player->GetProperty("RGuid")) return told;
  player->TakeOver(*told);
  return player;
}

void NetObjectManager::TellChanges() {
  auto& self = *Instance();
  // Another SetAside does nothing until GoOnAsBefore is called again. own_ is emptied before the
  // first callback runs.
  self.goesOn_ = false;
  for (const Ref<NetObject>& each : std::exchange(self.own_, {})) each->TellChanges();
}
