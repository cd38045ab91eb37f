#pragma once
#include "net/wire/client_messages.h"
#include "net/wire/said.h"
#include "sandbox/server/beside.h"
#include "sandbox/server/line.h"
#include "sandbox/server/traffic.h"
#include "sandbox/world/world.h"

namespace sandbox {

// The connection of one client: it signs in, chooses a role, and from then on its commands go to the
// answers. A client that says what cannot be read is dropped.
class Session : public Line, public Client {
 public:
  Session(int handle, World& world, Traffic& traffic, Beside& beside, bool isOnCross);
  ~Session() override;

  void Send(const NetSender& message) override;
  template <IsMessage Message>
  void Send(const Message& message) {
    Send(world_.write.Custom(message));
  }
  void Disconnect() override { Line::Disconnect(); }
  bool IsOnCross() const override { return isOnCross_; }

  bool IsStranger() const override { return account_.empty(); }
  const std::string& Account() const { return account_; }
  Ref<Player> CurrentPlayer() const { return player_; }

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  void Handle(NetReceiver& message);
  void SignIn(const LoginRequest& request);
  void Prove(const std::string& account, const std::string& password);
  void Welcome(const std::string& account);
  void SendOthersAway();  // whoever plays a role of the account on another connection
  void SendRoles();
  void Choose(const ChooseRoleRequest& request);
  void Command(NetReceiver& message);
  void LeaveWorld();
  void Refuse(ServerError error);

  World& world_;
  Traffic& traffic_;
  Beside& beside_;
  const bool isOnCross_;
  MessageCutter cutter_;
  bool isProving_ = false;        // his password; what he says meanwhile is heard afterwards
  std::vector<uint8_t> unheard_;
  const Ref<Object> self_ = New<Object>();  // owns what comes later, and goes with the connection
  std::string account_;  // "" until the client has signed in
  Ref<Player> player_;
};

}  // namespace sandbox
