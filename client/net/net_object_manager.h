#pragma once
#include "core/game_event_manager.h"
#include "net/net_view.h"
#include "net/server_talk.h"
#include "platform/scene/manager.h"

// Knows all copies of server objects: the scene, the objects in it, the views, and which object is the player's own.
// The message handlers fill it. Scene objects are removed with their scene. Views stay until the next connection.
class NetObjectManager : public ManagerTemplate<NetObjectManager> {
 public:
  static Ref<NetObject> Scene();   // always exists; its config ID is the scene's, or 0 outside of scenes
  static Ref<NetObject> Client();  // holds state of the client itself

  static Ref<NetObject> MainPlayer();  // none until the server has added it
  static int64_t MainPlayerID();
  static void SetMainPlayerID(int64_t id);
  static bool IsMainPlayer(const Ref<NetObject>& object);

  static int SceneObjectCount();
  static Ref<NetObject> GetSceneObject(int64_t id);
  static Ref<NetObject> GetSceneObjectByRGuid(int64_t guid);  // the first object with that value
  static void AddSceneObject(Ref<NetObject> object);          // replaces an object with the same ID
  static void RemoveSceneObject(int64_t id);

  static Ref<NetView> GetView(int64_t id);  // also takes an E_VIEW_ID_DEF
  static void AddView(Ref<NetView> view);
  static void RemoveView(int64_t id);

  static Ref<NetObject> GetNetObject(ObjectReference reference);
  static Ref<NetObject> GetNetObject(ObjectIDTypes type, int64_t id) { return GetNetObject({int8_t(type), id}); }
  static Ref<NetObject> GetNetObject(E_VIEW_ID_DEF view, int slot);
  static int GetViewObjectIndex(const Ref<NetObject>& thing);  // the item's slot in its view, or -1

  // Creates an object that the server doesn't know, for previews. It isn't stored here.
  static Ref<NetObject> CreateClientObject(int configId);
  static bool IsClientObject(int64_t id) { return id & 0x80000000; }

  Declarations names;  // the latest declarations of the server

 private:
  void InitManager() override;
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnConnectedToServer(GameEventTypes, QuickVarList&);
  void OnVirtualRows(const VirtualRows& rows);
  void OnLastVirtualRows(const LastVirtualRows& rows);
  void OnNoVirtualRows(const NoVirtualRows& none);

  Ref<NetObject> scene_ = New<NetObject>(), client_ = New<NetObject>();
  std::unordered_map<int64_t, Ref<NetObject>> sceneObjects_;
  std::vector<int64_t> sceneOrder_;  // IDs in the order of arrival
  std::unordered_map<int64_t, Ref<NetView>> views_;
  int64_t mainPlayerId_ = 0;
  Ref<NetObject> mainPlayer_;
  int clientObjects_ = 0;
};

inline Ref<NetObject> MainPlayer() { return NetObjectManager::MainPlayer(); }
