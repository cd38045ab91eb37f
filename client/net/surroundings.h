#pragma once
#include "base/math.h"
#include "base/registry.h"
#include "net/net_object.h"

// What the connection needs of the rooms above it. Each of these classes answers for a client that
// has no such room, so net and core alone can log in and follow a scene. The room that knows better
// derives a class and registers it; the connection then uses that one.

class NetWorld : public Object {
 public:
  using Family = NetWorld;

  // Raises ExitScene, and stops the firing of events, before it returns; ready is sent once the new
  // scene and the main player stand. False: there is no world at all, and the connection does both.
  virtual bool ChangeScene(int) { return false; }
  virtual bool VerifySceneResExists(int) { return true; }  // if not, offers to download it

  // The figure of an object, or whatever stands for it. None: the object is dropped.
  virtual Ref<Object> CreateEntity(Ref<NetObject> object) { return object; }
  // Then it is put on the ground, or at the height that the scene's rules give to what they have made
  // (its property "ExeCreator"), turned to its orientation, and shown.
  virtual void PlaceEntity(Ref<Object> /*figure*/, Ref<NetObject>, Vec3, float) {}
  virtual void RemoveEntity(int64_t) {}
  virtual int64_t GetObjectId(Ref<Object>) { return 0; }  // of an entity

  // Where a new role of that role key starts, as the columns of its tables have it.
  struct BirthPlace {
    std::string scene, location;
  };
  virtual BirthPlace FindBirthPlace(int) { return {}; }

  // What an object has when the server has sent nothing: by config id, and rows by the record's id.
  virtual Variant GetDefaultProperty(int, std::string_view) { return {}; }
  virtual std::span<const RecordRow> GetDefaultRecord(std::string_view, int) { return {}; }
};

// The player's account at the channel the game came from, and the server that was chosen.
struct ChannelInfo {
  std::string platformId, regionId;
  std::string serverId, serverHost, serverPort;  // of the chosen row of the server list
  bool iosAccount = false;
  int hurnLogin = 0;    // 1 QQ, 2 WeChat
  int koreanLogin = 0;  // 1 Google, 2 Naver
};

class NetAccount : public Object {
 public:
  using Family = NetAccount;
  virtual ChannelInfo Info() { return {}; }
  virtual void Logout() {}
  virtual void LoginVoice(const RoleInfo&) {}
  virtual void LogoutVoice() {}
};

// Where the game stands: at the check of its version, at the login, or in the world.
enum class GameStage { Elsewhere, Version, Login, World };

class GameStages : public Object {
 public:
  using Family = GameStages;
  virtual GameStage Current() { return GameStage::Elsewhere; }
  virtual void ReturnToLogin() {}
  virtual void Quit() {}
};

// The registered class of a family, or the family itself.
template <class T>
Ref<T> MakeFound() {
  auto found = ClassesOf(typeid(T));
  return found.empty() ? New<T>() : found.front()->Make().template As<T>();
}
