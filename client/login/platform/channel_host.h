#pragma once
#include "core/game_event_manager.h"
#include "platform/device/host_bridge.h"

// Simulates the host of every channel on the desktop, to test them all. It has three players, and signs them in without
// a question. It accepts every payment, and reports it to the game server like the channel would.
class ChannelHost : public DesktopHost {
 public:
  bool Call(const std::string& method, const HostArguments& arguments) override;

 private:
  void SignIn(const std::string& method);
  void AnswerPurchase(const HostArguments& arguments);
  void OnEnterScene(GameEventTypes, QuickVarList& args);
  std::string Account() const;
  int player_ = 1;
};
