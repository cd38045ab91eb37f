#pragma once
#include "core/game_event_manager.h"
#include "net/net_view.h"
#include "net/server_talk.h"
#include "platform/scene/manager.h"

// Every replicated object that the client knows: the scene, the objects in it, the views, and which
// object is the player's own. The handlers of the server's messages fill it. Scene objects go with
// their scene; views stay until there is a new connection.
class NetObjectManager : public ManagerTemplate<NetObjectManager> {
 public:
  static Ref<NetObject> Scene();   // never none; its config id is the scene's, 0 outside one
  static Ref<NetObject> Client();  // for state of the client itself

  static Ref<NetObject> MainPlayer();  // none until the server has added it
  static int64_t MainPlayerID();
  static void SetMainPlayerID(int64_t id);
  static bool IsMainPlayer(const Ref<NetObject>& object);

  static int SceneObjectCount();
  static Ref<NetObject> GetSceneObject(int64_t id);
  static Ref<NetObject> GetSceneObjectByRGuid(int64_t guid);  // the first that has it
  static void AddSceneObject(Ref<NetObject> object);          // in place of one with the same id
  static void RemoveSceneObject(int64_t id);

  static Ref<NetView> GetView(int64_t id);  // E_VIEW_ID_DEF too
  static void AddView(Ref<NetView> view);
  static void RemoveView(int64_t id);

  static Ref<NetObject> GetNetObject(ObjectReference reference);
  static Ref<NetObject> GetNetObject(ObjectIDTypes type, int64_t id) { return GetNetObject({int8_t(type), id}); }
  static Ref<NetObject> GetNetObject(E_VIEW_ID_DEF view, int slot);
  static int GetViewObjectIndex(const Ref<NetObject>& thing);  // its slot in its view, or -1

  // An object that only the client knows, for previews. It is not kept here.
  static Ref<NetObject> CreateClientObject(int configId);
  static bool IsClientObject(int64_t id) { return id & 0x80000000; }

  Declarations names;  // as the server has declared them last

 private:
  void InitManager() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnConnectedToServer(GameEventTypes, QuickVarList&);
  void OnVirtualRows(const VirtualRows& rows);
  void OnLastVirtualRows(const LastVirtualRows& rows);
  void OnNoVirtualRows(const NoVirtualRows& none);

  Ref<NetObject> scene_ = New<NetObject>(), client_ = New<NetObject>();
  std::unordered_map<int64_t, Ref<NetObject>> sceneObjects_;
  std::vector<int64_t> sceneOrder_;  // the ids as they came
  std::unordered_map<int64_t, Ref<NetView>> views_;
  int64_t mainPlayerId_ = 0;
  Ref<NetObject> mainPlayer_;
  int clientObjects_ = 0;
};

inline Ref<NetObject> MainPlayer() { return NetObjectManager::MainPlayer(); }
