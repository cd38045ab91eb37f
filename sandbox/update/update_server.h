#pragma once
#include <atomic>
#include <list>
#include <string>
#include <thread>

// The update server: sends the files of a folder, whole or from a given byte on. It can also make the mistakes that
// servers and networks make, for tests.
class UpdateServer {
 public:
  struct Faults {  // in answers with archives
    std::atomic<int64_t> cutAfter = 0;  // the connection is lost after that many bytes of an answer; 0: never
    std::atomic<int> cuts = 1 << 30;    // how many answers are cut
    std::atomic<bool> ignoresRanges = false;  // always sends the whole file
    std::atomic<int> damages = 0;       // how many answers have a wrong byte
  };

  UpdateServer(std::string folder, int port = 0);  // 0: any free port. Throws if it can't listen
  ~UpdateServer();
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }

  Faults faults;
  std::atomic<int> patience = 20;  // seconds until a silent connection is closed
  std::atomic<int> requests = 0;
  std::atomic<int64_t> sent = 0;  // bytes of files

 private:
  struct Talk {
    std::thread thread;
    std::atomic<int> socket;
    std::atomic<bool> ended = false;
  };
  void Accept();
  void Answer(int socket, const std::string& request);
  void SendFile(int socket, const std::string& path, int64_t from);

  const std::string folder_;
  int socket_, port_ = 0;
  std::atomic<bool> ends_ = false;
  std::list<Talk> talks_;
  std::thread accepting_;
};
