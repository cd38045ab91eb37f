/*
 * Keeps the client's copies of server objects in one shared instance, reached through static
 * lookups. Scene objects sit in a map by ID, with a list of IDs beside it that changes in step and
 * gives the order of arrival. Messages with virtual rows write into the main player's client
 * records piece by piece, until the last one cuts off leftover rows and reports the refresh.
 */
#include "net/net_object_manager.h"

#include "net/hearing.h"

REGISTER(NetObjectManager);

void NetObjectManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &NetObjectManager::OnExitScene});
  GameEventManager::RegisterEvent(GameEventTypes::ConnectedToServer, {this, &NetObjectManager::OnConnectedToServer});
  Listen<VirtualRows>({this, &NetObjectManager::OnVirtualRows});
  Listen<LastVirtualRows>({this, &NetObjectManager::OnLastVirtualRows});
  Listen<NoVirtualRows>({this, &NetObjectManager::OnNoVirtualRows});
}

void NetObjectManager::OnExitScene(GameEventTypes, QuickVarList&) {
  scene_ = New<NetObject>();
  sceneObjects_.clear();
  sceneOrder_.clear();
  SetMainPlayerID(0);
}

void NetObjectManager::OnConnectedToServer(GameEventTypes, QuickVarList&) { views_.clear(); }

Ref<NetObject> NetObjectManager::Scene() { return Instance()->scene_; }
Ref<NetObject> NetObjectManager::Client() { return Instance()->client_; }

// ---- the main player

int64_t NetObjectManager::MainPlayerID() { return Instance()->mainPlayerId_; }
void NetObjectManager::SetMainPlayerID(int64_t id) {
  Instance()->mainPlayerId_ = id;
  // Without this, MainPlayer would return the previous player until an object with the new ID
  // arrives.
  Instance()->mainPlayer_ = nullptr;
}
Ref<NetObject> NetObjectManager::MainPlayer() {  // also works while the server has removed the player from the scene
  Ref<NetObject>& player = Instance()->mainPlayer_;
  // Looks in the scene first, so that an object added again under the same ID replaces the
  // remembered one. `player` refers to the member, so the assignment lasts.
  if (Ref<NetObject> here = GetSceneObject(MainPlayerID())) player = here;
  return player;
}
bool NetObjectManager::IsMainPlayer(const Ref<NetObject>& object) {
  // 0 means that no player is set. Scene() and Client() also have ID 0 and would match then.
  return object && object->ID() != 0 && object->ID() == MainPlayerID();
}

// ---- objects of the scene

int NetObjectManager::SceneObjectCount() { return int(Instance()->sceneObjects_.size()); }

Ref<NetObject> NetObjectManager::GetSceneObject(int64_t id) {
  auto& objects = Instance()->sceneObjects_;
  auto found = objects.find(id);
  return found == objects.end() ? nullptr : found->second;
}

Ref<NetObject> NetObjectManager::GetSceneObjectByRGuid(int64_t guid) {
  // Goes by sceneOrder_, because the unordered map has no arrival order to define the first match.
  // An object without an RGuid reads as 0, so a search for 0 can find it.
  for (int64_t id : Instance()->sceneOrder_)
    if (Ref<NetObject> object = GetSceneObject(id); object->GetPropLong("RGuid") == guid) return object;
  return nullptr;
}

void NetObjectManager::AddSceneObject(Ref<NetObject> object) {
  auto [place, isNew] = Instance()->sceneObjects_.insert_or_assign(object->ID(), object);
  // A replacement keeps the place of its predecessor, so each ID is listed once.
  if (isNew) Instance()->sceneOrder_.push_back(object->ID());
}

void NetObjectManager::RemoveSceneObject(int64_t id) {
  if (Instance()->sceneObjects_.erase(id)) std::erase(Instance()->sceneOrder_, id);
}

// ---- views

Ref<NetView> NetObjectManager::GetView(int64_t id) {
  auto& views = Instance()->views_;
  auto found = views.find(id);
  return found == views.end() ? nullptr : found->second;
}
void NetObjectManager::AddView(Ref<NetView> view) { Instance()->views_[view->ID()] = view; }
void NetObjectManager::RemoveView(int64_t id) { Instance()->views_.erase(id); }

Ref<NetObject> NetObjectManager::GetNetObject(ObjectReference reference) {
  switch (ObjectIDTypes(reference.kind)) {
    case ObjectIDTypes::SceneObject: return GetSceneObject(reference.id);
    case ObjectIDTypes::Scene: return Scene();
    case ObjectIDTypes::View: return GetView(reference.id);
    // The ID packs two numbers: the view in the low 32 bits, the slot in the high ones. 3 * 2^32 +
    // 2 means slot 3 of view 2.
    case ObjectIDTypes::ViewObject: return GetNetObject(E_VIEW_ID_DEF(reference.id), int(reference.id >> 32));
  }
  return nullptr;
}

Ref<NetObject> NetObjectManager::GetNetObject(E_VIEW_ID_DEF view, int slot) {
  Ref<NetView> found = GetView(view);
  return found ? found->GetViewObject(slot) : nullptr;
}

int NetObjectManager::GetViewObjectIndex(const Ref<NetObject>& thing) {
  Ref<NetView> view = GetView(thing->ID());
  return view ? view->IndexOf(thing) : -1;
}

Ref<NetObject> NetObjectManager::CreateClientObject(int configId) {
  // The first ID is -2147483647. Its low 32 bits are 0x80000001, so bit 31 is set, which
  // IsClientObject tests.
  return New<NetObject>(int64_t(++Instance()->clientObjects_) - 0x80000000, configId);
}

// ---- virtual records, which arrive in several messages and become client records of the main player

static int CountOf(const auto& rows) { return rows.columns > 0 ? int(rows.values.size()) / rows.columns : 0; }
// Overwrites rows that exist and appends the rest. With 4 rows present and 3 arriving from row 3
// on, row 3 is set and rows 4 and 5 are added. Appended rows get their announced numbers only if
// `first` isn't beyond the end.
static void ApplyRows(NetObject& player, const auto& rows) {
  const int before = player.GetRecordRowNum(rows.record);
  PooledList values;
  values->AddList(rows.values);
  for (int i = 0; i < CountOf(rows); ++i) {
    const int row = rows.first + i, at = i * rows.columns;
    if (row < before) player.SetRecordRow(rows.record, row, values, at, rows.columns);
    else player.AddRecordRow(rows.record, values, at, rows.columns);
  }
}

void NetObjectManager::OnVirtualRows(const VirtualRows& rows) {
  if (Ref<NetObject> player = MainPlayer()) ApplyRows(*player, rows);
}
void NetObjectManager::OnLastVirtualRows(const LastVirtualRows& rows) {
  Ref<NetObject> player = MainPlayer();
  if (!player) return;
  ApplyRows(*player, rows);
  // The last message also fixes the length. With 10 rows present, `first` 6 and 2 rows sent, `end`
  // is 8 and two rows are removed, both at index 8, which relies on later rows moving up. The
  // refresh is reported after that, so callbacks see the finished record.
  const int end = std::max(0, rows.first + CountOf(rows));
  for (int extra = player->GetRecordRowNum(rows.record) - end; extra > 0; --extra)
    player->RemoveRecordRow(rows.record, end);
  player->OnClientRecordRefreshed(rows.record);
}
void NetObjectManager::OnNoVirtualRows(const NoVirtualRows& none) {
  if (Ref<NetObject> player = MainPlayer()) player->ClearRecord(none.record);
}
