#pragma once
#include <map>

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/shared_clock.h"

// A player's client in this process, with only the connection and the core. It signs in, makes or chooses its role,
// reports when it has entered a scene, and reconnects when the server asks. There can be only one at a time.
class RealClient {
 public:
  // `clockPort`: of the server's shared clock, if it has one.
  RealClient(int port, const std::string& role, int clockPort = 0);
  ~RealClient();
  RealClient(const RealClient&) = delete;
  void Frame(double seconds = 0.005);  // 1/30 s with a shared clock

  // Everything that it knows, in the form of the server command `state`.
  std::string State() const;
  std::string Seen(int64_t object) const;              // the latest movement of that object
  static void Walk(double x, double z);                // reports a walk that ends there

 private:
  struct Player;
  std::optional<SharedClock> clock_;
  Ref<Player> player_;
};
