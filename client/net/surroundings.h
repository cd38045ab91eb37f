#pragma once
#include "base/math.h"
#include "base/registry.h"
#include "net/net_object.h"

// Interfaces to code that net can't include: the world, the player's account and the stages of the game. Other folders
// implement them by registering a derived class. The classes here are simple substitutes. With them, a program made
// only of core and net can log in and keep track of a scene.

class NetWorld : public Object {
 public:
  using Family = NetWorld;

  // Loads a scene. Raises ExitScene and pauses events before it returns, and sends "ready" when the scene and the
  // main player exist. Returns false if there is no world. The connection then raises ExitScene and sends "ready"
  // itself.
  virtual bool ChangeScene(int) { return false; }
  // If the scene's files are missing, offers to download them and returns false.
  virtual bool VerifySceneResExists(int) { return true; }

  // Returns the figure of an object, or something that replaces it. None: the object is ignored.
  virtual Ref<Object> CreateEntity(Ref<NetObject> object) { return object; }
  // Places the figure on the ground, turns it and shows it. Figures created by scene rules (property "ExeCreator")
  // keep the height that the rules give.
  virtual void PlaceEntity(Ref<Object> /*figure*/, Ref<NetObject>, Vec3, float) {}
  virtual void RemoveEntity(int64_t) {}
  virtual int64_t GetObjectId(Ref<Object>) { return 0; }  // the ID of a figure's object

  // The scene and place where a new role starts, by role key. The values have the format of the table's columns.
  struct BirthPlace {
    std::string scene, location;
  };
  virtual BirthPlace FindBirthPlace(int) { return {}; }

  // Defaults for values that the server hasn't sent: properties by config ID, and rows by the record's ID.
  virtual Variant GetDefaultProperty(int, std::string_view) { return {}; }
  virtual std::span<const RecordRow> GetDefaultRecord(std::string_view, int) { return {}; }
};

// The player's account with the store that distributes the game, and the chosen server.
struct ChannelInfo {
  std::string platformId, regionId;
  std::string serverId, serverHost, serverPort;  // from the chosen entry of the server list
  bool iosAccount = false;
  int hurnLogin = 0;    // 1: QQ, 2: WeChat
  int koreanLogin = 0;  // 1: Google, 2: Naver
};

class NetAccount : public Object {
 public:
  using Family = NetAccount;
  virtual ChannelInfo Info() { return {}; }
  virtual void Logout() {}
  virtual void LoginVoice(const RoleInfo&) {}
  virtual void LogoutVoice() {}
};

// The current stage of the game: version check, login or world.
enum class GameStage { Elsewhere, Version, Login, World };

class GameStages : public Object {
 public:
  using Family = GameStages;
  virtual GameStage Current() { return GameStage::Elsewhere; }
  virtual void ReturnToLogin() {}
  virtual void Quit() {}
};

// Creates the registered class derived from T, or else T itself.
template <class T>
Ref<T> MakeFound() {
  auto found = ClassesOf(typeid(T));
  return found.empty() ? New<T>() : found.front()->Make().template As<T>();
}
