#pragma once
#include <cstdint>

// A clock that games share with their local server, so that whatever they play together comes out the same however
// busy the machine is. A frame lasts 1/30 s for all of them, and nobody begins the next one before all have ended
// theirs: what a game loads is there, and what it has said has arrived, as well as what the server answers.
// While neither has anything to say, the game goes on without asking.
// Every run begins on the same day with the same chances. The end of the clock is the end of its line.
class SharedClock {
 public:
  explicit SharedClock(int port);  // of the server's clock; throws when nobody keeps time there
  ~SharedClock();
  SharedClock(const SharedClock&) = delete;

  void Await();  // ends this frame; returns when the next one begins
  static void EndSilence() { silent_ = 0; }  // somebody has told the server something: it may answer in this frame

 private:
  int handle_;
  int port_ = 0;              // of the game's connection, and what it had said there
  int64_t bytes_ = 0;         // when the server was asked last
  int64_t answered_ = 0;      // bytes of the server until then; -1: it has ended the connection
  int made_ = 0;              // frames since then
  static inline int silent_ = 0;  // so many more in which the server will say nothing, unless the game does
  bool ended_ = false;
};
