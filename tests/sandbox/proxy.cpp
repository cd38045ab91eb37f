#include "tests/sandbox/proxy.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdint>

static sockaddr_in AddressOf(int port) {
  return {
      .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
}
static void Pause(int milliseconds) { std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds)); }
static bool HasInput(int socket) {
  pollfd waiting{socket, POLLIN, 0};
  return poll(&waiting, 1, 50) == 1;
}

Proxy::Proxy(int serverPort, Faults faults)
    : serverPort_(serverPort),
      faults_(faults),
      listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)),
      cutsLeft_(faults.cuts) {
  sockaddr_in place = AddressOf(0);
  socklen_t size = sizeof place;
  bind(listener_, reinterpret_cast<sockaddr*>(&place), size);
  listen(listener_, 5);
  getsockname(listener_, reinterpret_cast<sockaddr*>(&place), &size);
  port = ntohs(place.sin_port);
  accepting_ = std::thread([this] { Accept(); });
}

Proxy::~Proxy() {
  ends_ = true;
  accepting_.join();
  for (std::thread& thread : threads_) thread.join();
  close(listener_);
}

void Proxy::Accept() {
  while (!ends_) {
    if (!HasInput(listener_)) continue;
    const int client = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
    threads_.emplace_back([this, client, seed = faults_.seed + 2 * unsigned(++connections)] { Connect(client, seed); });
  }
}

void Proxy::Connect(int client, unsigned seed) {
  const int server = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
  const sockaddr_in place = AddressOf(serverPort_);
  for (int socket : {client, server}) setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  if (connect(server, reinterpret_cast<const sockaddr*>(&place), sizeof place) == 0) {
    std::thread toServer([&] { Pass(client, server, false, seed); });
    Pass(server, client, true, seed + 1);
    toServer.join();
  }
  close(server);
  close(client);
}

// Passes bytes on in one direction, until one end closes or the connection is cut.
void Proxy::Pass(int from, int to, bool toClient, unsigned seed) {
  std::minstd_rand dice(seed);
  auto upTo = [&](int most) { return std::uniform_int_distribution(1, std::max(1, most))(dice); };
  char buffer[65536];
  int64_t passed = 0;
  while (!ends_) {
    if (!HasInput(from)) continue;
    ssize_t size = recv(from, buffer, sizeof buffer, 0);
    if (size <= 0) break;
    const bool cut = toClient && faults_.cutAfter > 0 && passed + size > faults_.cutAfter && cutsLeft_-- > 0;
    if (cut) size = std::max<int64_t>(0, faults_.cutAfter - passed);
    for (ssize_t at = 0; at < size;) {
      const ssize_t piece = std::min<ssize_t>(upTo(faults_.longestPiece), size - at);
      if (send(to, buffer + at, piece, MSG_NOSIGNAL) <= 0) break;
      at += piece;
      if (faults_.longestPause > 0 && upTo(50) == 1) Pause(upTo(faults_.longestPause));
    }
    passed += size;
    if (cut) {
      shutdown(to, faults_.halfClose ? SHUT_WR : SHUT_RDWR);
      if (faults_.halfClose) Pause(100);
      break;
    }
  }
  shutdown(from, SHUT_RDWR);
  shutdown(to, SHUT_RDWR);
}
