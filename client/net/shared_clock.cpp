/*
 * Lets a local server set the pace and the time of the game over a loopback connection. At the end
 * of a frame Await sends a line with the game's port, its bytes sent and the frames made. The
 * reply holds the new time, the server's bytes sent and the number of frames that may pass without
 * asking. WallClock reads the time from `now`.
 */
#include "net/shared_clock.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <stdexcept>
#include <string>
#include <utility>

#include "base/log.h"
#include "net/socket_watch.h"
#include "platform/device/frame_time.h"
#include "platform/device/wall_clock.h"

// 0 means that no time has come yet. Await then sets WallClock's source along with the first one.
static std::atomic<int64_t> now = 0;  // in milliseconds since 1970

SharedClock::SharedClock(int port) : handle_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  const sockaddr_in place{
      .sin_family = AF_INET, .sin_port = htons(uint16_t(port)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  if (connect(handle_, reinterpret_cast<const sockaddr*>(&place), sizeof place) < 0) {
    // The destructor doesn't run when the constructor throws, so the socket is closed here.
    close(handle_);
    throw std::runtime_error("no local game server shares its clock at port " + std::to_string(port));
  }
  const int yes = 1;
  // Each frame waits for the reply to one short line, so the system must not hold the line back to
  // join it with later data.
  setsockopt(handle_, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  FrameTime::stands = true;
}

SharedClock::~SharedClock() {
  close(handle_);
  FrameTime::stands = false;
  FrameTime::AwaitWorkers();
  // The source goes before `now` is reset, or WallClock would read 1970 for a moment.
  WallClock::SetSource(nullptr);
  now = 0;
  silent_ = 0;
}

void SharedClock::Await() {
  FrameTime::AwaitWorkers();
  const SocketWatch::Said said = SocketWatch::AwaitSaid();
  ++made_;
  // With silent_ at 3 and nothing sent, three frames pass here, and the fourth asks the server and
  // reports 4 frames made.
  if (silent_ > 0 && said.port == port_ && said.bytes == bytes_) {
    --silent_;
    // The integer division gives 33 ms.
    now += 1000 / 30;
    if (port_ > 0) SocketWatch::AwaitArrival(answered_);  // some of the answer may have waited for this frame
    return;
  }
  port_ = said.port;
  bytes_ = said.bytes;
  char line[96];
  int size =
      std::snprintf(line, sizeof line, "%d %lld %d\n", port_, static_cast<long long>(bytes_), std::exchange(made_, 0));
  // Once ended_ is set, the socket isn't used again, and later calls return without another
  // warning.
  if (ended_ || send(handle_, line, size_t(size), MSG_NOSIGNAL) != size ||
      (size = int(recv(handle_, line, sizeof line - 1, 0))) <= 0) {
    if (!std::exchange(ended_, true)) LogWarning("the server has ended, and the clock that it shared");
    return;
  }
  line[size] = 0;
  long long time = 0, answered = 0;
  std::sscanf(line, "%lld %lld %d", &time, &answered, &silent_);
  answered_ = answered;
  if (now.exchange(time) == 0) WallClock::SetSource([] { return now.load(); });
  if (port_ > 0) SocketWatch::AwaitArrival(answered_);
}
