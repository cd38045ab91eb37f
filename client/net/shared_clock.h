#pragma once
#include <cstdint>

// A clock that several games share with their local server. Tests that play together then always give the same result,
// however busy the machine is.
//
// Each frame lasts 1/30 s for all games. The next frame begins when all games have finished the current one. By then,
// files have loaded, and messages and their answers have arrived. While neither side sends anything, the game doesn't
// ask the server. Each run starts on the same day with the same random numbers. If the connection to the clock closes,
// the clock has ended.
class SharedClock {
 public:
  explicit SharedClock(int port);  // `port` is the clock's port on the server; throws if there is no clock
  ~SharedClock();
  SharedClock(const SharedClock&) = delete;

  void Await();  // ends this frame and waits for the next one
  // To be called after a message from elsewhere, because the server may answer in this frame.
  static void EndSilence() { silent_ = 0; }

 private:
  int handle_;
  int port_ = 0;          // the port of the game's connection
  int64_t bytes_ = 0;     // bytes that the game had sent when it last asked the server
  int64_t answered_ = 0;  // bytes that the server had sent by then; -1: it has closed the connection
  int made_ = 0;          // frames since then
  static inline int silent_ = 0;  // frames in which the server won't send anything unless the game does
  bool ended_ = false;
};
