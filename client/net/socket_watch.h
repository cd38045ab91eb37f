#pragma once
#include <cstdint>

// How far the newest connection of the game has come, for SharedClock: it waits until what the server has sent is
// there.
struct SocketWatch {
  struct Said {
    int port = 0;
    int64_t bytes = 0;
  };  // the port of this end, 0 without a connection
  static Said AwaitSaid();                  // an attempt to connect first comes to its end
  // Waits until so many bytes since its beginning have become events; -1: until the server has closed it.
  static void AwaitArrival(int64_t bytes);
};
