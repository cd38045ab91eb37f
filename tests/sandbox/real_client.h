#pragma once
#include <map>

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/shared_clock.h"

// A player's client in this process, made of the connection and the core alone: it signs in, makes or
// chooses its role, says ready when a scene is entered, and reconnects when it is asked. One at a time.
class RealClient {
 public:
  RealClient(int port, const std::string& role, int clockPort = 0);  // of the server's clock, if it shares one
  ~RealClient();
  RealClient(const RealClient&) = delete;
  void Frame(double seconds = 0.005);  // 1/30 s with a clock that is shared

  std::string State() const;                           // all that it knows, as the server's word `state` tells it
  std::string Seen(int64_t object) const;              // its latest movement
  static void Walk(double x, double z);                // reports a walk that ends there

 private:
  struct Player;
  std::optional<SharedClock> clock_;
  Ref<Player> player_;
};
