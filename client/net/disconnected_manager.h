#pragma once
#include "core/game_event_manager.h"
#include "net/surroundings.h"

// Why a connection is about to be closed; set by whoever closes it.
enum class DisconnectedType { None, ChangeAccount, KuaFu };

// What the game does about a lost connection. One strategy runs at a time, until it ends itself.
class IDisconnected : public Object {
 public:
  explicit IDisconnected(int priority = 0) : Priority(priority) {}
  const int Priority;                      // the higher is asked first
  virtual bool Check() { return false; }   // whether it is the one for now
  virtual void Entry() {}
  virtual void Leave() {}
  virtual void Update() {}
};

// Chooses the strategy when the connection is lost, and remembers the server for the way back.
class DisconnectedManager : public ManagerTemplate<DisconnectedManager> {
 public:
  static void RecordServiceInfo(const std::string& host, int port);  // by each Connect
  static void ReConnect();
  static void LeaveCurDisconnected();
  static bool IsRunning() { return Instance()->current_ != nullptr; }  // it then chooses the role again, too
  static void Quit() { Instance()->stages->Quit(); }

  DisconnectedType DisconnectType = DisconnectedType::None;
  double DisconnectedTime = 0;  // when the running strategy began; see FrameClock::RealNow

  Ref<GameStages> stages;

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnDisconnected(GameEventTypes, QuickVarList&);

  std::string serviceIP_;
  int serviceProt_ = 0;
  std::vector<Ref<IDisconnected>> disconnectedList_;
  Ref<IDisconnected> current_;
};
