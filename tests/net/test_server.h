#pragma once
#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <vector>

#include "net/wire/net_sender.h"

// The server's end of a connection, only on this machine. The test controls each step.
class TestServer {
 public:
  TestServer() {
    sockaddr_in place{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof place;
    listener_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    bind(listener_, reinterpret_cast<sockaddr*>(&place), size);
    listen(listener_, 5);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&place), &size);
    port = ntohs(place.sin_port);
  }
  ~TestServer() {
    Close();
    close(listener_);
  }
  TestServer(const TestServer&) = delete;

  int port = 0;

  bool Accept() {  // waits for up to a minute
    pollfd waiting{listener_, POLLIN, 0};
    Close();
    if (poll(&waiting, 1, 60'000) == 1) client_ = accept(listener_, nullptr, nullptr);
    cutter_ = {};
    return client_ >= 0;
  }
  void Close() {
    if (client_ >= 0) close(client_);
    client_ = -1;
  }
  void SendBytes(std::span<const uint8_t> bytes) {
    while (!bytes.empty()) {
      ssize_t sent = send(client_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
      if (sent <= 0) return;  // the client has closed the connection
      bytes = bytes.subspan(sent);
    }
  }
  void Send(const NetSender& message) {
    std::vector<uint8_t> framed;
    AppendFramed(message.Bytes(), framed);
    SendBytes(framed);
  }
  // Returns the client's next message. None after a minute of silence, or if the connection is closed.
  Ref<NetReceiver> Read() {
    while (!cutter_.Next(rest_)) {
      pollfd waiting{client_, POLLIN, 0};
      ssize_t size = poll(&waiting, 1, 60'000) == 1 ? recv(client_, buffer_, sizeof buffer_, 0) : 0;
      if (size <= 0) return nullptr;
      rest_ = {buffer_, size_t(size)};
    }
    return New<NetReceiver>(cutter_.Message());
  }

 private:
  int listener_ = -1, client_ = -1;
  MessageCutter cutter_;
  uint8_t buffer_[4096];
  std::span<const uint8_t> rest_;
};
