/*
 * Keeps one TCP connection on a thread of its own, which Run drives: it resolves the host, tries
 * the addresses in turn until one connects, then receives until the connection ends. Callers and
 * that thread share the state, the handle and the unsent bytes under lock_. Methods that hold
 * lock_ call others that take it again, so it must be recursive. Send and Disconnect interrupt the
 * thread's poll through wake_. Progress is mirrored in Watched under a second lock, which may be
 * taken while lock_ is held, but not the other way round.
 */
#include "net/game_socket.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <condition_variable>
#include <cstring>
#include <ctime>
#include <future>

#include "base/log.h"
#include "base/text.h"
#include "core/game_event_manager.h"
#include "net/protocol_adapter.h"
#include "net/socket_watch.h"

using enum GameEventTypes;

namespace {
std::string LocalTime() {
  time_t now = time(nullptr);
  tm local{};
  char text[32];
  return std::string(text, strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", localtime_r(&now, &local)));
}

std::string ErrorText(int error) { return std::strerror(error); }

// The data of SocketWatch. Reports of older sockets are ignored.
struct Watched {
  std::mutex lock;
  std::condition_variable changed;
  const void* socket = nullptr;
  enum { Closed, Trying, Resting, Open } state = Closed;  // Resting: the pause after all addresses have failed
  int port = 0;
  int64_t said = 0, heard = 0;  // in bytes; `heard` counts those that have become events
  int64_t tries = 0;            // attempts to turn received bytes into events
  // The attempt that left bytes waiting for the main thread; 0: the last attempt left none.
  int64_t held = 0;
};
Watched& Watch() {
  static Watched& watched = *new Watched;  // never deleted, because threads may still report at the end
  return watched;
}
template <class Step>
void Tell(const void* socket, Step step) {
  // The step runs under this lock, which isn't recursive, so a step must not call Tell itself.
  std::scoped_lock hold(Watch().lock);
  if (Watch().socket != socket) return;
  step(Watch());
  Watch().changed.notify_all();
}
void Tell(const void* socket, decltype(Watched::state) state) {
  Tell(socket, [=](Watched& it) { it.state = state; });
}
}  // namespace

SocketWatch::Said SocketWatch::AwaitSaid() {
  std::unique_lock hold(Watch().lock);
  // Resting ends the wait as well; otherwise an unreachable server would block the caller for as
  // long as the attempts go on.
  Watch().changed.wait(hold, [] { return Watch().state != Watched::Trying; });
  return Watch().state == Watched::Open ? Said{Watch().port, Watch().said} : Said();
}
void SocketWatch::AwaitArrival(int64_t bytes) {
  std::unique_lock hold(Watch().lock);
  // The main thread has handled what those bytes waited for. The socket's thread tries again each millisecond.
  const int64_t before = Watch().tries;
  // An attempt counts as held only if it began after this call. With tries at 40, held must reach
  // 41, because attempt 40 may have stopped before the main thread's latest work. Negative bytes
  // switch off the last condition.
  Watch().changed.wait(hold, [&] {
    return Watch().state != Watched::Open || Watch().held > before || (bytes >= 0 && Watch().heard >= bytes);
  });
}

struct GameSocket::Address {
  sockaddr_storage place{};
  socklen_t size = 0;
  std::string Text() const {
    char text[NI_MAXHOST] = "";
    // The numeric form needs no reverse DNS lookup. If the call fails, the text stays empty.
    getnameinfo(reinterpret_cast<const sockaddr*>(&place), size, text, sizeof text, nullptr, 0, NI_NUMERICHOST);
    return text;
  }
};

GameSocket::~GameSocket() {
  if (!thread_.joinable()) return;
  // Without this, join could wait forever, because the thread may be in a poll without a time
  // limit.
  if (State() != GameSocketStates::Disconnected) Disconnect();
  thread_.join();
  // Only after the join, since the thread polls this descriptor until it ends.
  close(wake_);
}

GameSocketStates GameSocket::State() const {
  std::scoped_lock hold(lock_);
  return state_;
}
std::string GameSocket::ConnectedIPAddr() const {
  std::scoped_lock hold(lock_);
  return connectedIPAddr_;
}

void GameSocket::Connect(std::string host, int port) {
  // The thread stays joinable until the destructor, even when it has finished, so one object
  // connects at most once.
  if (thread_.joinable() || offline) return;
  host_ = std::move(host);
  port_ = port;
  state_ = GameSocketStates::Connecting;
  {
    std::scoped_lock hold(Watch().lock);
    // From here on, Tell drops what an older socket still reports.
    Watch().socket = this;
    Watch().state = Watched::Trying;
    Watch().said = Watch().heard = Watch().tries = Watch().held = 0;
  }
  // Must exist before the thread starts, because the thread's waits depend on it.
  wake_ = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  thread_ = std::thread([this] { Run(); });
}

void GameSocket::Disconnect() {
  std::scoped_lock hold(lock_);
  // Closing the handle here could let its number be reused while the other thread still works with
  // it.
  if (handle_ >= 0) shutdown(handle_, SHUT_RDWR);  // the socket's thread closes it
  LogInfo("Socket =====   disconnect  time:" + LocalTime());
  // The state changes before Wake, so that the woken thread finds it and stops.
  OnDisconnected();
  Wake();
}

void GameSocket::OnDisconnected() {
  std::scoped_lock hold(lock_);
  // Both threads can get here for the same loss. The first one changes the state, so the event is
  // raised once; a cancelled attempt raises none.
  if (state_ == GameSocketStates::Connected) GameEventManager::RaiseEventSocket(DisconnectedFromServer);
  state_ = GameSocketStates::Disconnected;
  Tell(this, Watched::Closed);
}

void GameSocket::Send(const NetSender& message) {
  std::scoped_lock hold(lock_);
  if (state_ != GameSocketStates::Connected) return;
  size_t before = waiting_.size();
  AppendFramed(message.Bytes(), waiting_);
  if (size_t size = waiting_.size() - before; size > MaxClientFrame) {
    // Removes just this frame; messages queued earlier stay whole.
    waiting_.resize(before);
    throw WireError(Format("message {0} is too long to be sent: {1}", {message.Bytes()[0], int(size)}));
  }
  // Counts the framed bytes when they are queued, not when the system has taken them.
  Tell(this, [bytes = int64_t(waiting_.size() - before)](Watched& it) { it.said += bytes; });
  SendWaiting();
  // The thread may be polling for input only. Once woken, it sees the remaining bytes and waits
  // for POLLOUT too.
  if (!waiting_.empty()) Wake();
}

void GameSocket::SendWaiting() {
  std::scoped_lock hold(lock_);
  while (!waiting_.empty()) {
    // MSG_NOSIGNAL turns a write to a closed connection into an error; otherwise SIGPIPE could end
    // the process. MSG_DONTWAIT keeps the caller from blocking while lock_ is held.
    ssize_t sent = send(handle_, waiting_.data(), waiting_.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (sent < 0 && (errno == EAGAIN || errno == EINTR)) return;
    if (sent < 0) {
      LogError(Format("Socket =====   on sent ({0})  time:{1}", {ErrorText(errno), LocalTime()}));
      waiting_.clear();
      return OnDisconnected();
    }
    // The system may take just a part; the loop offers the rest again.
    waiting_.erase(waiting_.begin(), waiting_.begin() + sent);
  }
}

// ---- the socket's thread

void GameSocket::Run() {
  std::vector<Address> addresses = FindAddresses();
  for (size_t tries = 0; !addresses.empty() && State() == GameSocketStates::Connecting; ++tries) {
    // With two addresses, the fourth attempt (tries 3) takes the second address and is logged with
    // count 1, the number of full rounds before it.
    const Address& address = addresses[tries % addresses.size()];
    std::string number = std::to_string(tries + 1);
    number.resize(std::max<size_t>(number.size(), 3), ' ');
    LogInfo(Format("{0}connect to {1}:{2} count:{3}", {number, address.Text(), port_, int(tries / addresses.size())}));
    if (ConnectTo(address, addresses.size() > 1)) {
      OnConnectSuccess();
      ReceiveAll();
    } else if ((tries + 1) % addresses.size() == 0 && State() == GameSocketStates::Connecting) {
      Tell(this, Watched::Resting);
      // Waits on wake_ alone, so Disconnect can cut the pause short.
      Wait(0, 1000);  // before trying all addresses again
      // After a cancellation the state must stay Closed, or AwaitSaid would wait for an attempt
      // that doesn't come.
      if (State() == GameSocketStates::Connecting) Tell(this, Watched::Trying);
    }
    std::scoped_lock hold(lock_);
    // Clears the handle under the lock, so Disconnect can't shut down a number that is already
    // closed.
    close(std::exchange(handle_, -1));
  }
}

std::vector<GameSocket::Address> GameSocket::FindAddresses() {
  struct Found {
    std::vector<Address> addresses;
    int error = 0;
  };
  // Uses a separate thread, because a DNS lookup can't be cancelled but can be ignored.
  std::packaged_task<Found()> lookUp([host = host_, port = std::to_string(port_)] {
    addrinfo wanted{}, *first = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    Found found{.error = getaddrinfo(host.c_str(), port.c_str(), &wanted, &first)};
    if (found.error) return found;
    for (addrinfo* at = first; at; at = at->ai_next) {
      std::memcpy(&found.addresses.emplace_back().place, at->ai_addr, at->ai_addrlen);
      found.addresses.back().size = at->ai_addrlen;
    }
    freeaddrinfo(first);
    return found;
  });
  std::future<Found> answer = lookUp.get_future();
  std::thread(std::move(lookUp)).detach();
  // Checks for a cancellation about every 5 milliseconds. Leaving early is possible because the
  // future of a packaged_task doesn't block when it is destroyed.
  while (answer.wait_for(std::chrono::milliseconds(5)) != std::future_status::ready)
    if (State() != GameSocketStates::Connecting) return {};

  Found found = answer.get();
  std::scoped_lock hold(lock_);
  // A cancelled lookup isn't a failure and raises no event.
  if (found.addresses.empty() && state_ == GameSocketStates::Connecting) {
    LogError(Format("Failed to resolve DNS : {0} ({1})", {host_, gai_strerror(found.error)}));
    state_ = GameSocketStates::Disconnected;
    GameEventManager::RaiseEventSocket(ConnectServerFailed);
    Tell(this, Watched::Closed);
  }
  return found.addresses;
}

bool GameSocket::ConnectTo(const Address& address, bool hasOthers) {
  int handle = socket(address.place.ss_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0), on = 1;
  {
    std::scoped_lock hold(lock_);
    // Published before connecting, so that Disconnect can shut down a pending attempt.
    handle_ = handle;
  }
  setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
  int error = connect(handle, reinterpret_cast<const sockaddr*>(&address.place), address.size) ? errno : 0;
  if (error == EINPROGRESS) {
    constexpr int patience = 5000;  // milliseconds; then tries the next address, because this one may never answer
    const bool isDecided = Wait(POLLOUT, hasOthers ? patience : -1);
    if (State() != GameSocketStates::Connecting) return false;
    socklen_t size = sizeof error;
    // POLLOUT only tells that the attempt has ended; SO_ERROR tells how, with 0 for success.
    if (isDecided) getsockopt(handle, SOL_SOCKET, SO_ERROR, &error, &size);
    else error = ETIMEDOUT;
  }
  if (error) LogError("Socket =====   connect: " + ErrorText(error));
  std::scoped_lock hold(lock_);
  connectedIPAddr_ = address.Text();
  return error == 0;
}

void GameSocket::OnConnectSuccess() {
  std::scoped_lock hold(lock_);
  if (state_ != GameSocketStates::Connecting) return;  // cancelled meanwhile
  state_ = GameSocketStates::Connected;
  unsigned patience = 20'000;  // milliseconds without an acknowledgement, after which the connection is dead
  setsockopt(handle_, IPPROTO_TCP, TCP_USER_TIMEOUT, &patience, sizeof patience);
  GameEventManager::RaiseEventSocket(ConnectedToServer, New<QuickVarList>(host_, port_));
  sockaddr_in own{};
  socklen_t size = sizeof own;
  // An IPv6 address is cut off to fit, but its port lies at the same offset as in sockaddr_in.
  getsockname(handle_, reinterpret_cast<sockaddr*>(&own), &size);
  Tell(this, [&](Watched& it) {
    it.state = Watched::Open;
    it.port = ntohs(own.sin_port);
  });
}

void GameSocket::ReceiveAll() {
  QXProtocolAdapter adapter;
  std::vector<uint8_t> buffer(16384);
  std::span<const uint8_t> received;
  int64_t all = 0;
  while (State() == GameSocketStates::Connected) {
    Tell(this, [](Watched& it) { ++it.tries; });
    adapter.FeedData(received);
    bool held = !received.empty();  // the adapter will take the remaining bytes later
    Tell(this, [&](Watched& it) {
      // Example: of 1000 bytes received so far, 300 are left in the span, so 700 have been heard.
      it.heard = all - int64_t(received.size());
      it.held = held ? it.tries : 0;
    });
    bool toSend = [&] {
      std::scoped_lock hold(lock_);
      return !waiting_.empty();
    }();
    // While bytes are held, input isn't polled: receiving would overwrite the buffer that they
    // still lie in. The wait of 1 millisecond paces the next attempt.
    int events = Wait((held ? 0 : POLLIN) | (toSend ? POLLOUT : 0), held ? 1 : -1);
    if (events & POLLOUT) SendWaiting();
    // Errors and hang-ups pass this check as well, so that Receive finds out the reason.
    if (held || !(events & ~POLLOUT)) continue;
    if (!Receive(buffer, received)) return OnDisconnected();
    all += int64_t(received.size());
  }
}

bool GameSocket::Receive(std::vector<uint8_t>& buffer, std::span<const uint8_t>& received) {
  ssize_t size = recv(handle_, buffer.data(), buffer.size(), 0);
  if (size > 0) received = std::span(buffer).first(size);
  // With EAGAIN or EINTR the span stays as it was, which is empty here, so the caller adds 0
  // bytes.
  if (size > 0 || (size < 0 && (errno == EAGAIN || errno == EINTR))) return true;
  if (State() != GameSocketStates::Connected) return false;  // this side has closed the connection
  if (size == 0) LogInfo("Socket =====   server disconnected  time:" + LocalTime());
  else LogError(Format("Socket =====   Receive failed ({0}) time:{1}", {ErrorText(errno), LocalTime()}));
  return false;
}

int GameSocket::Wait(short events, int milliseconds) {
  pollfd handles[] = {{wake_, POLLIN, 0}, {handle_, events, 0}};
  // Without events to wait for, a closed connection isn't reported either.
  if (poll(handles, events ? 2 : 1, milliseconds) <= 0) return 0;
  uint64_t count;
  // Reading resets the counter; otherwise each later poll would return at once.
  if (handles[0].revents && read(wake_, &count, sizeof count) < 0) {}
  return handles[1].revents;
}

void GameSocket::Wake() {
  uint64_t one = 1;
  // Several wakes before the next read add up in the counter and end one wait together.
  if (wake_ >= 0 && write(wake_, &one, sizeof one) < 0) {}
}
