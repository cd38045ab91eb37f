#pragma once
#include "core/game_event_manager.h"
#include "net/surroundings.h"

// Why a connection will be closed. The code that closes it sets this.
enum class DisconnectedType { None, ChangeAccount, KuaFu };

// Handles a lost connection. One strategy runs at a time and ends itself.
class IDisconnected : public Object {
 public:
  explicit IDisconnected(int priority = 0) : Priority(priority) {}
  const int Priority;                     // higher ones are checked first
  virtual bool Check() { return false; }  // true if this strategy fits the current situation
  virtual void Entry() {}
  virtual void Leave() {}
  virtual void Update() {}
};

// Starts the right strategy when the connection is lost. Keeps the server's address for reconnecting.
class DisconnectedManager : public ManagerTemplate<DisconnectedManager> {
 public:
  static void RecordServiceInfo(const std::string& host, int port);  // called by each Connect
  static void ReConnect();
  static void LeaveCurDisconnected();
  // While true, the strategy also chooses the role again.
  static bool IsRunning() { return Instance()->current_ != nullptr; }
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
