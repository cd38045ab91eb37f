#pragma once
#include <cstdint>

// The progress of the game's newest connection. SharedClock uses it to wait until everything that the server has sent
// has arrived.
struct SocketWatch {
  struct Said {
    int port = 0;
    int64_t bytes = 0;
  };  // the port of this side; 0 without a connection
  static Said AwaitSaid();  // first waits for an attempt to connect to end
  // Waits until `bytes` bytes of the connection have become events. -1: until the server has closed it.
  static void AwaitArrival(int64_t bytes);
};
