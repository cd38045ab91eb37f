#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <string>
#include <thread>
#include <vector>

// A web server on this machine, for the length of a test. For each connection it reads the head of the request. Then
// the test writes the answer, byte for byte, and the connection is closed.
class WebServer {
 public:
  struct Connection {
    std::string request;
    int socket;
    void Send(std::string_view text) { (void)!send(socket, text.data(), text.size(), MSG_NOSIGNAL); }
    void WaitForEnd() {
      char byte;
      while (recv(socket, &byte, 1, 0) > 0) {}
    }  // until the client hangs up
    bool Asks(std::string_view text) const { return request.find(text) != std::string::npos; }
  };
  using Answer = std::function<void(Connection&)>;

  enum class Head { Read, Ignore };  // a secure connection has no readable head

  explicit WebServer(Answer answer, Head head = Head::Read) : answer_(std::move(answer)), head_(head) {
    sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof place;
    if (bind(socket_, reinterpret_cast<sockaddr*>(&place), size) || listen(socket_, 16) ||
        getsockname(socket_, reinterpret_cast<sockaddr*>(&place), &size))
      throw std::runtime_error("no server for the test");
    host = "127.0.0.1:" + std::to_string(ntohs(place.sin_port));
    accepting_ = std::thread([this] { Accept(); });
  }
  ~WebServer() {
    shutdown(socket_, SHUT_RDWR);
    accepting_.join();
    for (std::thread& talk : talks_) talk.join();
    close(socket_);
  }
  std::string Address(const std::string& path) const { return "http://" + host + path; }
  std::string host;

 private:
  void Accept() {
    for (int client; (client = accept(socket_, nullptr, nullptr)) >= 0;)
      talks_.emplace_back([this, client] {
        Connection connection{"", client};
        char byte;
        while (head_ == Head::Read && !connection.Asks("\r\n\r\n") && recv(client, &byte, 1, 0) == 1)
          connection.request += byte;
        answer_(connection);
        shutdown(client, SHUT_WR);
        connection.WaitForEnd();
        close(client);
      });
  }
  Answer answer_;
  Head head_;
  int socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  std::vector<std::thread> talks_;
  std::thread accepting_;
};
