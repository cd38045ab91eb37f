#pragma once
#include <atomic>
#include <list>
#include <string>
#include <thread>

// The update server: gives the files of a folder to whoever asks, whole or from a byte on. Tests and
// curious people can have it make the mistakes that servers and networks make.
class UpdateServer {
 public:
  struct Faults {  // of archives
    std::atomic<int64_t> cutAfter = 0;  // bytes of an answer, then the connection is lost; 0: never
    std::atomic<int> cuts = 1 << 30;    // how often
    std::atomic<bool> ignoresRanges = false;  // always sends the whole file
    std::atomic<int> damages = 0;       // so many answers have a wrong byte
  };

  UpdateServer(std::string folder, int port = 0);  // 0: any free one. Throws when there is no place
  ~UpdateServer();
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }

  Faults faults;
  std::atomic<int> patience = 20;  // seconds until a connection that says nothing is closed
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
