#pragma once
#include "core/game_event_manager.h"
#include "platform/device/host_bridge.h"

// The desktop in the part of every channel's host, so that all of them can be played here. It knows
// three players of its own, signs them in without asking, and takes every order as paid: it tells the game server so,
// as the channel would.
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
