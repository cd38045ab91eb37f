#pragma once
#include "core/game_event_manager.h"
#include "net/net_object_manager.h"

// Applies the server's messages to the client's copies of its objects, and to the world. Each handler reads one message
// from the start. If the message is too short, the values read so far are kept and the rest is dropped.
class MessageHandlers : public Object {
 public:
  MessageHandlers();

 private:
  using Handler = void (MessageHandlers::*)(NetReceiver& message);
  void On(GameEventTypes event, Handler handler) { handlers_[event] = handler; }
  void Handle(GameEventTypes event, QuickVarList& args);

  void HandleDeclarePropertyTable(NetReceiver& message);
  void HandleDeclareRecordTable(NetReceiver& message);
  void HandleEnterScene(NetReceiver& message);
  void HandleAddSceneObject(NetReceiver& message);
  void HandleAddMultiSceneObject(NetReceiver& message);
  void HandleRemoveSceneObject(NetReceiver& message);
  void HandleRemoveMultiSceneObject(NetReceiver& message);
  void HandleSetSceneProperty(NetReceiver& message);
  void HandleSetObjectProperty(NetReceiver& message);
  void HandleSetMultiObjectProp(NetReceiver& message);
  void HandleCreateView(NetReceiver& message);
  void HandleDeleteView(NetReceiver& message);
  void HandleSetViewPropery(NetReceiver& message);
  void HandleViewAdd(NetReceiver& message);
  void HandleViewRemove(NetReceiver& message);
  void HandleViewChange(NetReceiver& message);
  void HandleRecordAddRow(NetReceiver& message);
  void HandleRecordRemoveRow(NetReceiver& message);
  void HandleRecordSetValue(NetReceiver& message);
  void HandleRecordClear(NetReceiver& message);
  void HandleErrorCode(NetReceiver& message);
  void HandleRoleTransfered(NetReceiver& message);
  void HandleSetLoginString(NetReceiver& message);

  std::map<GameEventTypes, Handler> handlers_;
};
