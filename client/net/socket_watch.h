#pragma once
#include <cstdint>

// How far the newest connection of the game has come, for SharedClock: it waits until what the server has sent is
// there.
struct SocketWatch {
  struct Said { int port = 0; int64_t bytes = 0; };  // the port of this end, 0 without a connection
  static Said AwaitSaid();                  // an attempt to connect first comes to its end
  // until so many have become events since its beginning; -1: until the server's end
  static void AwaitArrival(int64_t bytes);
};
