#pragma once
#include "net/wire/client_messages.h"
#include "net/wire/said.h"
#include "sandbox/server/beside.h"
#include "sandbox/server/line.h"
#include "sandbox/server/traffic.h"
#include "sandbox/world/world.h"

namespace sandbox {

// The connection of a client. The client signs in and chooses a role; then its requests go to the request handlers. A
// client that sends something unreadable is disconnected.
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
  bool HasAnswer() const override { return Confirmed() >= answered_; }

  bool IsStranger() const override { return account_.empty(); }
  const std::string& Account() const { return account_; }
  Ref<Player> CurrentPlayer() const { return player_; }

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  void Handle(NetReceiver& message);
  void SignIn(const LoginRequest& request);
  void Prove(const std::string& account, const std::string& password);
  void Welcome(const std::string& account);
  void SendOthersAway();  // disconnects other clients that play a role of the account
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
  bool isProving_ = false;        // while the password is checked; later messages wait in unheard_
  std::vector<uint8_t> unheard_;
  const Ref<Object> self_ = New<Object>();  // owner of callbacks, which end with the connection
  std::string account_;  // "" until the client has signed in
  Ref<Player> player_;
  int64_t answered_ = 0;  // Queued() after the latest request
};

}  // namespace sandbox
