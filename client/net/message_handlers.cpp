/*
 * Turns engine events into changes of the client's objects, views, records and world. The
 * constructor fills a map from event to handler and registers Handle for each entry, and Handle
 * passes the event's message on to the handler found there. Most handlers first read a struct of
 * fixed fields and then the properties, rows or cells behind it, so the order of reading is part
 * of the format. The two tables of declarations must have arrived before that, because properties
 * and records are read with the names and columns they declare.
 */
#include "net/message_handlers.h"

#include "base/log.h"
#include "base/text.h"
#include "core/texts/language.h"
#include "net/cross_manager.h"
#include "net/held_messages.h"
#include "net/network_manager.h"

MessageHandlers::MessageHandlers() {
  using enum GameEventTypes;
  On(EngineDeclarePropertyTable, &MessageHandlers::HandleDeclarePropertyTable);
  On(EngineDeclareRecordTable, &MessageHandlers::HandleDeclareRecordTable);
  On(EngineEnterScene, &MessageHandlers::HandleEnterScene);
  On(EngineAddSceneObject, &MessageHandlers::HandleAddSceneObject);
  On(EngineAddMultiSceneObject, &MessageHandlers::HandleAddMultiSceneObject);
  On(EngineRemoveSceneObject, &MessageHandlers::HandleRemoveSceneObject);
  On(EngineRemoveMultiSceneObject, &MessageHandlers::HandleRemoveMultiSceneObject);
  On(EngineSetSceneProperty, &MessageHandlers::HandleSetSceneProperty);
  On(EngineSetObjectProperty, &MessageHandlers::HandleSetObjectProperty);
  On(EngineSetMultiObjectProp, &MessageHandlers::HandleSetMultiObjectProp);
  On(EngineCreateView, &MessageHandlers::HandleCreateView);
  On(EngineDeleteView, &MessageHandlers::HandleDeleteView);
  On(EngineSetViewPropery, &MessageHandlers::HandleSetViewPropery);
  On(EngineViewAdd, &MessageHandlers::HandleViewAdd);
  On(EngineViewRemove, &MessageHandlers::HandleViewRemove);
  On(EngineViewChange, &MessageHandlers::HandleViewChange);
  On(EngineRecordAddRow, &MessageHandlers::HandleRecordAddRow);
  On(EngineRecordRemoveRow, &MessageHandlers::HandleRecordRemoveRow);
  On(EngineRecordSetValue, &MessageHandlers::HandleRecordSetValue);
  On(EngineRecordClear, &MessageHandlers::HandleRecordClear);
  On(EngineServerErrorCode, &MessageHandlers::HandleErrorCode);
  On(EngineRoleTransfered, &MessageHandlers::HandleRoleTransfered);
  On(EngineSetLoginString, &MessageHandlers::HandleSetLoginString);
  // Must come after the calls of On, because it registers just the events that are in the map by
  // now. This is also why the lookup in Handle finds a handler for every event it gets.
  for (auto& [event, handler] : handlers_) GameEventManager::RegisterEvent(event, {this, &MessageHandlers::Handle});
}

void MessageHandlers::Handle(GameEventTypes event, QuickVarList& args) {
  if (const auto [message] = ArgumentsAs<Ref<NetReceiver>>(args); message) (this->*handlers_.at(event))(*message);
}

// ---- declarations of properties and records

void MessageHandlers::HandleDeclarePropertyTable(NetReceiver& message) {
  NetObjectManager::Instance()->names.DeclareProperties(ReadPropertyTable(message));
}
void MessageHandlers::HandleDeclareRecordTable(NetReceiver& message) {
  NetObjectManager::Instance()->names.DeclareRecords(ReadRecordTable(message));
}

// Reads the properties from the message's current position, so the caller must have read
// everything before them. Each value goes through SetProperty, which tells the callbacks of those
// that changed.
static void SetProperties(NetReceiver& message, NetObject& object) {
  ReadProperties(message, NetObjectManager::Instance()->names, [&](const std::string& name, Variant value) {
    auto& role = NetworkManager::Instance()->SelectRoleInfo;
    // Keeps the role's name up to date, because a new connection asks for the role by name.
    if (name == prop::Name && role && &object == MainPlayer().get()) role->RoleName = value.GetString();
    // Comes last because it moves the value away, which the role's name above still needs.
    object.SetProperty(name, std::move(value));
  });
}

// ---- the scene and its objects

// Also sets the properties on the old scene, because one of them may name the scene to load.
void MessageHandlers::HandleEnterScene(NetReceiver& message) {
  // On a slow connection, the server may still lead the former role into another scene.
  if (HeldMessages::Instance()->hasLeftRole) return;
  auto entered = Read<EnterSceneMessage>(message);
  // Remembered because the properties are read twice, first into the old scene and then into the
  // new one.
  int properties = message.Position();
  Ref<NetObject> before = NetObjectManager::Scene();
  // Clears what an earlier message left, so that a MainID found below came with this one.
  before->Set(prop::MainID, 0);
  SetProperties(message, *before);
  // A MainID of at least 1 takes precedence over the scene in the message's head: with 12 in the
  // head and a MainID of 40, scene 40 is entered, and without a MainID scene 12.
  int scene = before->Get(prop::MainID) >= 1 ? before->Get(prop::MainID) : entered.scene;

  // If nothing has to be loaded, this handler raises ExitScene and reports ready itself. Otherwise
  // it does neither.
  bool loading = NetworkManager::World()->ChangeScene(scene);
  if (!loading) GameEventManager::RaiseEvent(GameEventTypes::ExitScene);

  // Goes back to the first property. The scene object is asked for again below instead of using
  // `before`, because the change may have put another in its place.
  message.Seek(properties);
  NetObjectManager::Scene()->SetConfigID(scene);
  SetProperties(message, *NetObjectManager::Scene());
  NetObjectManager::SetMainPlayerID(entered.mainPlayer);
  // Comes last, so that the scene's properties and the main player's ID are set before the server
  // hears that the client is ready.
  if (!loading) NetworkManager::SendReady();
}

static void AddSceneObject(NetReceiver& message) {
  // Nothing is read in this case, so for a message with several objects the loop merely counts
  // down.
  if (HeldMessages::Instance()->hasLeftRole) return;
  auto added = Read<AddSceneObjectMessage>(message);
  Ref<NetObject> object = New<NetObject>(added.object, added.configId);
  // Done outside the guard and before the figure is created. The world gets an object that already
  // has its properties, and the message stands at the next object even if creating this one fails.
  SetProperties(message, *object);
  Guarded([&] {  // an error must not stop the other objects of the message
    NetWorld* world = NetworkManager::World();
    Ref<Object> figure = world->CreateEntity(object);
    if (!figure) {
      return LogError(Format("Create entity failed. object id: {0} , config id: {1}", {added.object, added.configId}));
    }
    // The object is registered once it has a figure and before the figure is placed. Without a
    // figure it stays unknown, and later property changes for it find no object.
    NetObjectManager::AddSceneObject(object);
    world->PlaceEntity(figure, object, {added.x, added.y, added.z}, added.orient);
  });
}

static void RemoveSceneObject(int64_t object) {
  // The figure goes first, while its object can still be looked up. The guard makes sure that the
  // object is removed even if removing the figure throws.
  Guarded([&] { NetworkManager::World()->RemoveEntity(object); });
  NetObjectManager::RemoveSceneObject(object);
}

void MessageHandlers::HandleAddSceneObject(NetReceiver& message) { AddSceneObject(message); }
void MessageHandlers::HandleAddMultiSceneObject(NetReceiver& message) {
  // The count comes from the message, so the end of the message stops the loop too: a count of 5
  // with data for two objects adds two.
  for (int count = message.ReadUInt16(); count > 0 && !message.IsEnd(); --count) AddSceneObject(message);
}
void MessageHandlers::HandleRemoveSceneObject(NetReceiver& message) {
  RemoveSceneObject(Read<RemoveSceneObjectMessage>(message).object);
}
void MessageHandlers::HandleRemoveMultiSceneObject(NetReceiver& message) {
  for (int count = message.ReadUInt16(); count > 0 && !message.IsEnd(); --count) RemoveSceneObject(message.ReadInt64());
}

void MessageHandlers::HandleSetSceneProperty(NetReceiver& message) {
  SetProperties(message, *NetObjectManager::Scene());
}
void MessageHandlers::HandleSetObjectProperty(NetReceiver& message) {
  auto changed = Read<ObjectPropertyMessage>(message);
  // Properties of an unknown object can stay unread here, because nothing else follows them in
  // this message.
  if (Ref<NetObject> object = NetObjectManager::GetNetObject(changed.object)) SetProperties(message, *object);
}
void MessageHandlers::HandleSetMultiObjectProp(NetReceiver& message) {
  for (int count = message.ReadUInt16(); count > 0 && !message.IsEnd(); --count) {
    Ref<NetObject> object = NetObjectManager::GetSceneObject(message.ReadInt64());
    SetProperties(message, object ? *object : *New<NetObject>());  // must be read even if the object is unknown
  }
}

// ---- views

void MessageHandlers::HandleCreateView(NetReceiver& message) {
  auto created = Read<CreateViewMessage>(message);
  Ref<NetView> view = New<NetView>(created.view, created.capacity);
  // The view is filled before it is added and announced, so listeners of NetViewAdd find its
  // properties in place.
  SetProperties(message, *view);
  NetObjectManager::AddView(view);
  GameEventManager::RaiseEvent(GameEventTypes::NetViewAdd);
}
void MessageHandlers::HandleDeleteView(NetReceiver& message) {
  NetObjectManager::RemoveView(Read<DeleteViewMessage>(message).view);
}
void MessageHandlers::HandleSetViewPropery(NetReceiver& message) {
  auto changed = Read<ViewPropertyMessage>(message);
  if (Ref<NetView> view = NetObjectManager::GetView(changed.view)) SetProperties(message, *view);
}
void MessageHandlers::HandleViewAdd(NetReceiver& message) {
  auto added = Read<ViewAddMessage>(message);
  Ref<NetView> view = NetObjectManager::GetView(added.view);
  if (!view) return;
  // Takes the view's number as its object ID. What tells the things of a view apart is the slot
  // they are added to.
  Ref<NetObject> thing = New<NetObject>(added.view, added.configId);
  SetProperties(message, *thing);
  view->AddViewObject(added.slot, thing);
}
void MessageHandlers::HandleViewRemove(NetReceiver& message) {
  auto removed = Read<ViewRemoveMessage>(message);
  if (Ref<NetView> view = NetObjectManager::GetView(removed.view)) view->RemoveViewObject(removed.slot);
}
void MessageHandlers::HandleViewChange(NetReceiver& message) {
  auto moved = Read<ViewChangeMessage>(message);
  if (Ref<NetView> view = NetObjectManager::GetView(moved.view)) view->MoveViewObject(moved.from, moved.to);
}

// ---- records; messages about undeclared ones are ignored

static const QXRecordTableEntry* Declared(int record) { return NetObjectManager::Instance()->names.Record(record); }

// Call this before rows are read or added, with the number of rows that the record would then
// have. A record of 32 columns may have 32,768 rows (1,048,576 cells), and one row more throws.
// The count has 64 bits, so neither the caller's sum nor the product overflows.
static void CheckRoom(const QXRecordTableEntry& record, int64_t rows) {
  constexpr int64_t MostCells = 1 << 20;  // limits memory, because each cell takes far more here than in the message
  if (rows * record.ColumnCount() > MostCells) throw WireError("too many cells for " + record.RecordName);
}

void MessageHandlers::HandleRecordAddRow(NetReceiver& message) {
  auto added = Read<RecordAddRowMessage>(message);
  Ref<NetObject> object = NetObjectManager::GetNetObject(added.object);
  const QXRecordTableEntry* record = Declared(added.record);
  // The rows can't be read without the declaration, which gives their columns.
  if (!object || !record) return;
  // Checked before ReadRows, which would otherwise already take the memory for the announced rows.
  CheckRoom(*record, int64_t(object->GetRecordRowNum(record->RecordName)) + added.rowCount);
  object->AddServerRows(record->RecordName, added.row, ReadRows(message, *record, added.rowCount));
}
void MessageHandlers::HandleRecordRemoveRow(NetReceiver& message) {
  auto removed = Read<RecordRemoveRowMessage>(message);
  Ref<NetObject> object = NetObjectManager::GetNetObject(removed.object);
  const QXRecordTableEntry* record = Declared(removed.record);
  if (object && record) object->RemoveServerRow(record->RecordName, removed.row);
}
void MessageHandlers::HandleRecordSetValue(NetReceiver& message) {
  auto changed = Read<RecordSetValueMessage>(message);
  Ref<NetObject> object = NetObjectManager::GetNetObject(changed.object);
  const QXRecordTableEntry* record = Declared(changed.record);
  if (!object || !record) return;
  // Each cell comes as two bytes for the row, one for the column, and then its value. Cells set
  // before an error or the end of the message stay set.
  for (int i = 0; i < changed.cellCount && !message.IsEnd(); ++i) {
    int row = message.ReadUInt16(), column = message.ReadByte();
    // Setting a cell beyond the last row makes the record grow up to it, so row 9 needs room for
    // ten rows.
    CheckRoom(*record, row + 1);
    object->SetServerValue(*record, row, column, ReadCell(message, *record, column));
  }
}
void MessageHandlers::HandleRecordClear(NetReceiver& message) {
  auto cleared = Read<RecordClearMessage>(message);
  Ref<NetObject> object = NetObjectManager::GetNetObject(cleared.object);
  const QXRecordTableEntry* record = Declared(cleared.record);
  // An undeclared record has no name here, and callbacks follow records by name.
  if (object && record) object->ClearServerRecord(record->RecordName);
}

// ---- errors and the connection

void MessageHandlers::HandleErrorCode(NetReceiver& message) {
  NetworkManager::Instance()->userType = NetworkUserType::None;
  const int code = Read<ErrorCodeMessage>(message).code;
  // Code 7 looks for the text "error_7". If there is none, the general text is shown with the 7
  // filled in.
  std::string text = GameItemUtil::GetLanguage("error_" + std::to_string(code));
  if (text.empty()) text = GameItemUtil::GetLanguageThenFormat("error_other", {code});
  GameItemUtil::ShowSystemMessage(text);
}
void MessageHandlers::HandleRoleTransfered(NetReceiver& message) {
  auto transfer = Read<RoleTransferedMessage>(message);
  CrossManager::BeginTransfer(transfer.host, transfer.port, transfer.loginString);
}
void MessageHandlers::HandleSetLoginString(NetReceiver& message) {
  NetworkManager::Instance()->loginString = Read<LoginStringMessage>(message).loginString;
}
