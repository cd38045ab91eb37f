#pragma once
#include <atomic>
#include <list>
#include <random>
#include <thread>

// Stands between a client and a server and makes the faults of networks. The same seed gives the same faults.
class Proxy {
 public:
  struct Faults {
    unsigned seed = 1;
    int longestPiece = 65536;  // most bytes that arrive at once
    int longestPause = 0;      // milliseconds, after about one piece in fifty
    int cutAfter = 0;          // the connection is lost after that many bytes to the client; 0: never
    int cuts = 1;              // how often
    bool halfClose = false;    // the client can still send for a while after a cut
  };
  Proxy(int serverPort, Faults faults);
  ~Proxy();
  int port = 0;
  std::atomic<int> connections = 0;

 private:
  void Accept();
  void Connect(int client, unsigned seed);
  void Pass(int from, int to, bool toClient, unsigned seed);

  const int serverPort_;
  const Faults faults_;
  int listener_;
  std::atomic<bool> ends_ = false;
  std::atomic<int> cutsLeft_;
  std::list<std::thread> threads_;
  std::thread accepting_;
};
