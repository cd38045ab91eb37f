/*
 * Moves bytes over one TCP socket without blocking the server's loop. SendBytes only queues them
 * with the time they are due, and Flush later writes what is due, as far as the system takes it.
 * Receive hands incoming bytes to the derived class. Errors just set ended_, and the server's loop
 * erases the line afterwards.
 */
#include "sandbox/server/line.h"

#include <linux/sockios.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/ioctl.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>

#include "base/log.h"

namespace sandbox {

constexpr size_t MostWaiting = 16 << 20;
constexpr int64_t PatienceAtEnd = 5000;

static int PortOf(int handle) {
  sockaddr_in other{};
  socklen_t size = sizeof other;
  getpeername(handle, reinterpret_cast<sockaddr*>(&other), &size);
  return ntohs(other.sin_port);
}

Line::Line(int handle) : handle(handle), port(PortOf(handle)) {
  const int yes = 1;
  setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
}
Line::~Line() { close(handle); }

int64_t Line::RoundTripTime() const {
  tcp_info told{};
  socklen_t size = sizeof told;
  if (keepsTime || getsockopt(handle, IPPROTO_TCP, TCP_INFO, &told, &size) != 0) return 0;
  // A little less than the average, because many trips are faster.
  return std::max<int64_t>(0, int64_t(told.tcpi_rtt) - told.tcpi_rttvar) / 1000;
}

int64_t Line::Confirmed() const {
  int onTheWay = 0;
  // SIOCOUTQ tells how many bytes the other end hasn't acknowledged: of 1000 sent with 200
  // outstanding, 800 are confirmed.
  return ioctl(handle, SIOCOUTQ, &onTheWay) == 0 ? allSent_ - onTheWay : 0;
}

void Line::Receive() {
  uint8_t buffer[16384];
  const ssize_t size = recv(handle, buffer, sizeof buffer, MSG_DONTWAIT);
  if (size < 0 && (errno == EAGAIN || errno == EINTR)) return;
  received_ += std::max<ssize_t>(size, 0);
  // A size of 0 means that the other end has closed. A closing line still reads, but drops the
  // bytes.
  if (size <= 0) ended_ = true;
  else if (!closing_) OnReceived({buffer, size_t(size)});
}

void Line::SendBytes(std::vector<uint8_t> bytes, int64_t due) {
  if (closing_ || ended_ || bytes.empty()) return;
  bytesWaiting_ += bytes.size();
  if (bytesWaiting_ > MostWaiting) {
    LogWarning("sandbox: a client that takes nothing is dropped");
    ended_ = true;
    return;
  }
  // Bytes due at 80 that come after some due at 100 join these and leave at 100, too.
  if (waiting_.empty() || waiting_.back().due < due) waiting_.push_back({due, std::move(bytes)});
  // In order: later bytes never overtake earlier ones.
  else waiting_.back().bytes.insert(waiting_.back().bytes.end(), bytes.begin(), bytes.end());
}

void Line::Flush(int64_t now) {
  // The time limit starts at the first Flush after Disconnect; 0 means that it hasn't started.
  if (closing_ && closesAt_ == 0) closesAt_ = now + PatienceAtEnd;
  if (closing_ && now > closesAt_) ended_ = true;
  while (WantsToWrite(now)) {
    const std::vector<uint8_t>& bytes = waiting_.front().bytes;
    const ssize_t size = send(handle, bytes.data() + sent_, bytes.size() - sent_, MSG_DONTWAIT | MSG_NOSIGNAL);
    if (size < 0 && (errno == EAGAIN || errno == EINTR)) return;
    if (size < 0) {
      ended_ = true;
      return;
    }
    sent_ += size;
    allSent_ += size;
    bytesWaiting_ -= size;
    if (sent_ < bytes.size()) return;
    waiting_.pop_front();
    sent_ = 0;
  }
}

}  // namespace sandbox
