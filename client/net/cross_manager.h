#pragma once
#include "core/game_event_manager.h"
#include "net/server_talk.h"

enum class CrossStatus {
  None,             // on the home server
  BeginTransfer,    // moving to a server that several home servers share
  CrossConnectSuc,  // on such a server
  TransferBack,
};

// Follows the server's orders to move the player to a shared server, or home again, and reconnects there. Also tells
// on which of them the player is. The home server is the one chosen at login.
class CrossManager : public ManagerTemplate<CrossManager> {
 public:
  static CrossStatus Status() { return Instance()->crossStatus_; }
  static bool isCross() { return Status() == CrossStatus::CrossConnectSuc; }
  static bool IsMoving() { return Status() == CrossStatus::BeginTransfer || Status() == CrossStatus::TransferBack; }
  static void BeginTransfer(const std::string& host, int port, const std::string& loginString);

 private:
  void InitManager() override;
  void OnTransfer(const GoToCrossServer& server);
  void OnTransferBack();
  void OnConnected(GameEventTypes, QuickVarList& args);

  CrossStatus crossStatus_ = CrossStatus::None;
};
