#include "sandbox/server/sandbox_server.h"

#include <arpa/inet.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <future>
#include <mutex>
#include <optional>
#include <thread>

#include "base/log.h"
#include "base/text.h"
#include "sandbox/answers/table.h"
#include "sandbox/server/session.h"
#include "sandbox/server/web_line.h"
#include "sandbox/server/word_line.h"
#include "sandbox/world/game_tables.h"
#include "sandbox/world/saves.h"

namespace sandbox {

// A port of this machine, for programs on this machine.
class Door {
 public:
  explicit Door(int wanted) : handle(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
    const int yes = 1;
    setsockopt(handle, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(uint16_t(wanted)), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    if (bind(handle, address, size) < 0 || listen(handle, SOMAXCONN) < 0 || getsockname(handle, address, &size) < 0) {
      close(handle);
      throw PortTaken("port " + std::to_string(wanted) + " is taken");
    }
    port = ntohs(place.sin_port);
  }
  ~Door() { close(handle); }
  Door(const Door&) = delete;

  const int handle;
  int port = 0;
};

// The one thread that everything happens on.
class SandboxServer::Loop {
 public:
  explicit Loop(const Settings& settings)
      : game(settings.port), cross(settings.crossPort), words(settings.wordPort), voices(settings.voicePort), content_(settings.content),
        world_(New<World>(content_)), traffic_(world_->tables.names, settings.traffic) {
    world_->crossPort = cross.port;
    said_.port = voices.port;
    if (!settings.data.empty()) saves_.emplace(*world_, settings.data);
    thread_ = std::thread([this] { Run(); });
  }
  ~Loop() {
    Post([this] { running_ = false; });
    thread_.join();
    close(wake_);
  }

  void Post(std::function<void()> step) {
    std::lock_guard lock(lock_);
    posted_.push_back(std::move(step));
    eventfd_write(wake_, 1);
  }
  World& TheWorld() { return *world_; }

  const Door game, cross, words, voices;

 private:
  void Run() {
    const OwnTables tables(GameTables(content_));
    while (running_) {
      Wait();
      Guarded([&] { RunPosted(); });
      Guarded([&] { world_->RunSteps(); });
      const int64_t now = RealNow();
      for (auto& line : lines_) Guarded([&] { line->Flush(now); });
      std::erase_if(lines_, [](const std::unique_ptr<Line>& line) { return line->HasEnded(); });
    }
    lines_.clear();
  }

  // Until somebody has something to say, or the next step is due.
  void Wait() {
    const int64_t now = RealNow();
    int64_t wait = std::min<int64_t>(world_->UntilNextStep(), 60'000);
    std::vector<pollfd> events{{wake_, POLLIN, 0}, {game.handle, POLLIN, 0}, {cross.handle, POLLIN, 0}, {words.handle, POLLIN, 0}, {voices.handle, POLLIN, 0}};
    const size_t doors = events.size();
    for (auto& line : lines_) {
      if (!line->WantsToWrite(now)) wait = std::min(wait, line->NextWrite() - now);
      if (line->IsClosing()) wait = std::min<int64_t>(wait, 1000);
      events.push_back({line->handle, short(POLLIN | (line->WantsToWrite(now) ? POLLOUT : 0)), 0});
    }
    if (poll(events.data(), events.size(), int(wait)) <= 0) return;

    for (size_t i = doors; i < events.size(); ++i)
      if (events[i].revents & ~POLLOUT) Guarded([&] { lines_[i - doors]->Receive(); });
    if (events[1].revents) Accept(game, [&](int handle) { return std::make_unique<Session>(handle, *world_, traffic_, false); });
    if (events[2].revents) Accept(cross, [&](int handle) { return std::make_unique<Session>(handle, *world_, traffic_, true); });
    if (events[3].revents) Accept(words, [&](int handle) { return std::make_unique<WordLine>(handle, *world_); });
    if (events[4].revents) Accept(voices, [&](int handle) { return std::make_unique<WebLine>(handle, *world_, said_); });
  }

  template <class Make> void Accept(const Door& door, Make make) {
    constexpr size_t MostLines = 500;
    for (int handle; (handle = accept4(door.handle, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK)) >= 0;) {
      if (lines_.size() < MostLines) lines_.push_back(make(handle));
      else close(handle);
    }
  }

  void RunPosted() {
    eventfd_t count;
    eventfd_read(wake_, &count);
    std::vector<std::function<void()>> posted;
    {
      std::lock_guard lock(lock_);
      posted.swap(posted_);
    }
    for (auto& step : posted) step();
  }

  const std::string content_;
  Ref<World> world_;
  std::optional<Saves> saves_;
  Traffic traffic_;
  Voices said_;
  std::vector<std::unique_ptr<Line>> lines_;
  bool running_ = true;

  int wake_ = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  std::mutex lock_;  // of what other threads have posted
  std::vector<std::function<void()>> posted_;
  std::thread thread_;
};

SandboxServer::SandboxServer(Settings settings) {
  if (const std::string& doubles = AnswerTable::Instance().doubles; !doubles.empty()) throw std::runtime_error(doubles);
  loop_ = std::make_unique<Loop>(settings);
}
SandboxServer::~SandboxServer() = default;
int SandboxServer::Port() const { return loop_->game.port; }
int SandboxServer::CrossPort() const { return loop_->cross.port; }
int SandboxServer::WordPort() const { return loop_->words.port; }
int SandboxServer::VoicePort() const { return loop_->voices.port; }

void SandboxServer::With(const std::function<void(World&)>& step) {
  std::packaged_task<void()> task([&] { step(loop_->TheWorld()); });
  std::future<void> done = task.get_future();
  loop_->Post([&] { task(); });
  done.get();  // throws what the step has thrown
}

std::string SandboxServer::Say(const std::string& words) {
  std::string answer;
  With([&](World& world) { answer = SayAsLatest(world, words); });
  return answer;
}

}  // namespace sandbox
