/*
 * Runs the game world on one thread. Loop waits in poll for bytes, connections or the next due
 * step, then runs posted steps and the world's steps, and sends what has become due. Other threads
 * reach the world through Post, which With and Say use while they wait for the result. If games
 * share the clock, KeepTime moves the time on by frames once they have all ended theirs, and
 * Advance reads and writes their players' connections instead of the usual pass. Lines are erased
 * in Flush or, when there are too many, in Accept.
 */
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
#include "sandbox/server/clock_line.h"
#include "sandbox/server/session.h"
#include "sandbox/server/web_line.h"
#include "sandbox/server/word_line.h"
#include "sandbox/world/game_tables.h"
#include "sandbox/world/given_time.h"
#include "sandbox/world/saves.h"

namespace sandbox {

// Listens on a port of this machine, for programs on this machine.
class Entrance {
 public:
  explicit Entrance(int wanted) : handle(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {
    const int yes = 1;
    setsockopt(handle, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in place{.sin_family = AF_INET,
        .sin_port = htons(uint16_t(wanted)),
        .sin_addr = {htonl(INADDR_LOOPBACK)},
        .sin_zero = {}};
    socklen_t size = sizeof place;
    auto* address = reinterpret_cast<sockaddr*>(&place);
    // getsockname replaces a wanted port of 0 by the one the system chose. The destructor doesn't
    // run after a throw here, so the handle is closed by hand.
    if (bind(handle, address, size) < 0 || listen(handle, SOMAXCONN) < 0 || getsockname(handle, address, &size) < 0) {
      close(handle);
      throw PortTaken("port " + std::to_string(wanted) + " is taken");
    }
    port = ntohs(place.sin_port);
  }
  ~Entrance() { close(handle); }
  Entrance(const Entrance&) = delete;

  const int handle;
  int port = 0;
};

// The server's thread: everything happens here.
class SandboxServer::Loop {
 public:
  explicit Loop(const Settings& settings)
      : game(settings.port),
        cross(settings.crossPort),
        words(settings.wordPort),
        voices(settings.voicePort),
        content_(settings.content),
        games_(settings.games),
        world_(MakeWorld(settings.zone)),
        traffic_(world_->tables.names, settings.traffic) {
    if (games_ > 0) clock.emplace(settings.clockPort);
    beside_->areWaited = games_ > 0;
    world_->crossPort = cross.port;
    world_->notesRequests = !settings.traffic.empty();
    said_.port = voices.port;
    if (!settings.data.empty()) {
      saves_.emplace(*world_, settings.data);
      Guarded([&] { said_.Restore(settings.data); });
    }
    thread_ = std::thread([this] { Run(); });
  }
  ~Loop() {
    // Posting the change runs it on the server's thread and also wakes poll, which might otherwise
    // sleep for up to a minute.
    Post([this] { running_ = false; });
    thread_.join();
    // Before wake_ is closed, because a worker that is still busy ends with a Post, which writes
    // to it.
    beside_.reset();
    close(wake_);
    SetRealNow(0);
  }

  void Post(std::function<void()> step) {
    std::lock_guard lock(lock_);
    posted_.push_back(std::move(step));
    eventfd_write(wake_, 1);
  }
  World& TheWorld() { return *world_; }

  const Entrance game, cross, words, voices;
  std::optional<Entrance> clock;

 private:
  using Lines = std::vector<std::unique_ptr<Line>>;

  Ref<World> MakeWorld(int zone) {
    SetRealNow(games_ > 0 ? FirstMoment : 0);
    return New<World>(content_, zone);
  }

  void Run() {
    const OwnTables tables(GameTables(content_));
    Guarded([&] { world_->RunSteps(); });  // begins the days that have passed without a server
    while (running_) {
      Wait();
      Guarded([&] { RunPosted(); });
      Guarded([&] { world_->RunSteps(); });
      Flush(lines_);
      Flush(players_);
      if (clock) Guarded([&] { KeepTime(); });
    }
    // Cleared on this thread while the world still exists, because a Session takes its player out
    // of the world when it is destroyed.
    lines_.clear();
    players_.clear();
  }

  static void Flush(Lines& lines, bool keepTime = false) {
    const int64_t now = RealNow();
    for (auto& line : lines)
      if (line->keepsTime == keepTime) Guarded([&] { line->Flush(now); });
    std::erase_if(
        lines, [&](const std::unique_ptr<Line>& line) { return line->keepsTime == keepTime && line->HasEnded(); });
  }

  // Waits until bytes or connections come, or the next step is due.
  void Wait() {
    const int64_t now = RealNow();
    int64_t wait = clock ? 60'000 : std::min<int64_t>(world_->UntilNextStep(), 60'000);
    // The order counts: events[3] to events[5] are asked for below by number. poll ignores the
    // handle -1 if there is no clock.
    std::vector<pollfd> events{{wake_, POLLIN, 0}, {game.handle, POLLIN, 0}, {cross.handle, POLLIN, 0},
        {words.handle, POLLIN, 0}, {voices.handle, POLLIN, 0}, {clock ? clock->handle : -1, POLLIN, 0}};
    const size_t doors = events.size();
    std::vector<Line*> heard;
    for (Lines* lines : {&lines_, &players_})
      for (auto& line : *lines)
        if (!line->keepsTime) heard.push_back(line.get());
    for (Line* line : heard) {
      if (!line->WantsToWrite(now)) wait = std::min(wait, line->NextWrite() - now);
      // A closing line whose other end takes nothing causes no event, so Flush must look at its
      // time limit about once a second.
      if (line->IsClosing()) wait = std::min<int64_t>(wait, 1000);
      events.push_back({line->handle, short(POLLIN | (line->WantsToWrite(now) ? POLLOUT : 0)), 0});
    }
    if (poll(events.data(), events.size(), int(wait)) <= 0) return;
    Guarded([&] { world_->LeaveOutSleep(); });

    // Ends and errors count as readable, too, so that Receive notices them. Lines are erased in
    // Accept and Flush, after this loop, so the pointers in heard stay good.
    for (size_t i = doors; i < events.size(); ++i)
      if (events[i].revents & ~POLLOUT) Guarded([&] { heard[i - doors]->Receive(); });
    AcceptPlayers();
    if (events[3].revents)
      Accept(words, lines_, [&](int handle) { return std::make_unique<WordLine>(handle, *world_); });
    if (events[4].revents)
      Accept(voices, lines_, [&](int handle) { return std::make_unique<WebLine>(handle, *world_, said_); });
    if (events[5].revents) Accept(*clock, lines_, [&](int handle) { return std::make_unique<ClockLine>(handle); });
  }

  void AcceptPlayers() {
    Accept(game, players_,
        [&](int handle) { return std::make_unique<Session>(handle, *world_, traffic_, *beside_, false); });
    Accept(cross, players_,
        [&](int handle) { return std::make_unique<Session>(handle, *world_, traffic_, *beside_, true); });
  }

  template <class Make>
  void Accept(const Entrance& door, Lines& lines, Make make) {
    constexpr size_t MostLines = 500;
    // At 500 lines the first stranger goes, which is the oldest because new lines are added at the
    // end. If there is none, the new connection is closed instead.
    for (int handle; (handle = accept4(door.handle, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK)) >= 0;) {
      if (lines.size() >= MostLines)
        if (auto oldest = std::ranges::find_if(lines, &Line::IsStranger, [](auto& line) -> Line& { return *line; });
            oldest != lines.end())
          lines.erase(oldest);
      if (lines.size() < MostLines) lines.push_back(make(handle));
      else close(handle);
    }
  }

  // ---- the shared clock of games

  static int64_t TimeOf(int64_t frame) { return FirstMoment + frame * 1000 / 30; }

  // Games and hands take turns. When all games rest, Advance runs a frame and the hands begin;
  // when all hands rest, the games begin. Without hands both halves run in one call, because an
  // empty list counts as resting.
  void KeepTime() {
    std::vector<ClockLine*> games, hands;
    for (auto& line : lines_)
      if (auto* one = dynamic_cast<ClockLine*>(line.get())) {
        if (!one->HasSpoken()) return;
        (one->IsHand() ? hands : games).push_back(one);
      }
    // no game is left, so the players' connections, which end soon, no longer wait for frames
    if (games.empty())
      for (auto& player : players_) player->keepsTime = false;
    if (int(games.size()) < games_) return;
    games_ = 0;
    while (games.size() + hands.size() > 0 && std::ranges::all_of(handsTurn_ ? hands : games, &ClockLine::Rests)) {
      if (!handsTurn_) Advance(games);
      for (ClockLine* one : handsTurn_ ? games : hands) {
        // A hand that said 5 is passed over while this gives 4, 3, 2 and 1, and begins at 0.
        // Meanwhile it rests, so nobody waits for it.
        if (one->IsHand() && --one->frames > 0) continue;
        const Line* player = PlayerAt(one->gamePort);
        // Silent frames are granted just to a game that is alone, since another game or a hand
        // could cause something to be sent in them.
        one->Begin(Format("{0} {1} {2}\n",
            {RealNow(), player ? player->Sent() : -1, games.size() == 1 && hands.empty() ? SilentFrames() : 0}));
      }
      handsTurn_ = !handsTurn_;
    }
    Flush(lines_);
  }

  // Returns for how many frames nothing is due. The number is small, because a server command may come at any time.
  int SilentFrames() const {
    // Right after frame 0 with 100 ms left, the next frames end after 33, 66 and 100 ms. The last
    // isn't less than 100, so the result is 2.
    int64_t until = world_->UntilNextStep();
    for (auto& player : players_) until = std::min(until, player->NextWrite() - RealNow());
    int frames = 0;
    // only frames that are silent wherever they begin, because their times are rounded
    while (frames < 6 && TimeOf(frames_ + frames + 1) - TimeOf(frames_) < until) ++frames;
    return frames;
  }

  // Moves the time on by a frame: reads what the games sent in theirs, runs what is due, and answers.
  void Advance(const std::vector<ClockLine*>& games) {
    // the clients pass frames in which they had nothing to send without asking: count them, too
    for (ClockLine* one : games) frames_ += std::exchange(one->frames, 1) - 1;
    // If frames_ was 10 and the game counts 4, three silent frames make it 13, the time at which
    // its bytes are read. The world's steps then run at 14.
    SetRealNow(TimeOf(frames_));
    for (ClockLine* one : games) HearUntil(one->gamePort, one->gameBytes);
    for (auto& player : players_)
      if (player->keepsTime && IsReadable(player->handle, 0)) Guarded([&] { player->Receive(); });  // ended connections
    SetRealNow(TimeOf(++frames_));
    Guarded([&] { world_->RunSteps(); });
    // Before the games are answered, because their answers tell how many bytes were sent to them.
    Flush(players_, true);
  }
  void HearUntil(int port, int64_t bytes) {
    if (port == 0) return;
    if (!PlayerAt(port) && (IsReadable(game.handle, 100) || IsReadable(cross.handle, 100))) AcceptPlayers();
    Line* player = PlayerAt(port);
    if (player) player->keepsTime = true;
    // Waits for the bytes that the game says it has sent, so that a frame doesn't depend on how
    // fast they travel. After 5 seconds without any it goes on.
    while (player && !player->HasEnded() && player->Received() < bytes && IsReadable(player->handle, 5000))
      Guarded([&] { player->Receive(); });
  }
  Line* PlayerAt(int port) {
    auto found = std::ranges::find(players_, port, [](auto& line) { return line->port; });
    return found == players_.end() ? nullptr : found->get();
  }
  static bool IsReadable(int handle, int milliseconds) {
    pollfd waiting{handle, POLLIN, 0};
    return poll(&waiting, 1, milliseconds) == 1;
  }

  void RunPosted() {
    eventfd_t count;
    eventfd_read(wake_, &count);
    std::vector<std::function<void()>> posted;
    {
      // The lock is held just for the swap, so that Post can be called while the steps run. What
      // is posted then runs in the next pass.
      std::lock_guard lock(lock_);
      posted.swap(posted_);
    }
    for (auto& step : posted) step();
  }

  // Stands before world_, like games_, because MakeWorld reads both while the members are
  // initialized in this order.
  const std::string content_;
  int games_;  // number of games that must connect before time begins
  Ref<World> world_;
  std::optional<Saves> saves_;
  Traffic traffic_;
  Voices said_;
  Lines players_, lines_;
  int64_t frames_ = 0;
  bool handsTurn_ = false, running_ = true;

  int wake_ = eventfd(0, EFD_CLOEXEC | EFD_NONBLOCK);
  std::mutex lock_;  // guards posted_
  std::vector<std::function<void()>> posted_;
  std::optional<Beside> beside_{std::in_place, [this](std::function<void()> step) { Post(std::move(step)); }};
  std::thread thread_;
};

SandboxServer::SandboxServer(Settings settings) {
  for (const std::string& doubles : {said::Doubles(), AnswerTable::Instance().doubles})
    if (!doubles.empty()) throw std::runtime_error(doubles);
  loop_ = std::make_unique<Loop>(settings);
}
SandboxServer::~SandboxServer() = default;
int SandboxServer::Port() const { return loop_->game.port; }
int SandboxServer::CrossPort() const { return loop_->cross.port; }
int SandboxServer::WordPort() const { return loop_->words.port; }
int SandboxServer::VoicePort() const { return loop_->voices.port; }
int SandboxServer::ClockPort() const { return loop_->clock ? loop_->clock->port : 0; }

// Don't call it on the server's thread, which would wait for itself. The captured references stay
// valid because done.get() returns only after the step has run.
void SandboxServer::With(const std::function<void(World&)>& step) {
  std::packaged_task<void()> task([&] { step(loop_->TheWorld()); });
  std::future<void> done = task.get_future();
  loop_->Post([&] { task(); });
  done.get();  // also throws the exceptions of `step`
}

std::string SandboxServer::Say(const std::string& words) {
  std::string answer;
  With([&](World& world) { answer = SayAsLatest(world, words); });
  return answer;
}

}  // namespace sandbox
