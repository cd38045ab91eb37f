// The program of the local game server. It runs until a signal ends it.
#include <algorithm>
#include <csignal>
#include <cstdio>
#include <filesystem>
#include <optional>
#include <random>
#include <stdexcept>

#include "base/text.h"
#include "base/watched_step.h"
#include "platform/device/frame_time.h"
#include "platform/device/launch.h"
#include "platform/device/wall_clock.h"
#include "sandbox/server/only_one.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/world.h"

constexpr int ParentHasEnded = SIGUSR1;

static const char help[] = R"(sandbox [OPTIONS]: the game server for this machine

  --port N            where clients sign in (7700); the next one is the cross server, the one after it
                      takes text commands, a line each; `help` lists them; the fourth keeps voice messages.
                      0: any free ones
  --data FOLDER       keeps the world there, and the ports: any free ones at first, later the same again. While
                      another server uses the folder, this one tells the other's port, and follows it at its end
  --content FOLDER    the game's content (content)
  --traffic FILE      writes down everything that is said, - on standard output
  --games N           time begins when so many games share this server's clock, the fifth port, and goes on by their
                      frames; every run is on the same day and has the same chances
  --with-parent       ends once the program that started it has ended and nobody is connected any more; with --data also
                      nobody may be about to come back to what he has begun
)";

using sandbox::SandboxServer;

// Listens on ports in a row, so that the first one tells the others.
static std::unique_ptr<SandboxServer> Start(sandbox::Settings settings, int usual) {
  auto at = [&](int port) {
    settings.port = port;
    settings.crossPort = port + 1;
    settings.wordPort = port + 2;
    settings.voicePort = port + 3;
    settings.clockPort = port + 4;
    return std::make_unique<SandboxServer>(settings);
  };
  if (settings.port > 0) return at(settings.port);
  for (std::random_device chance;; usual = 0) {
    try {
      return at(usual > 0 ? usual : 20'000 + int(chance() % 10'000));
    } catch (const sandbox::PortTaken&) {}
  }
}

static void Tell(int port) {
  std::printf("%d\n", port);
  std::fflush(stdout);
}

static bool IsNeeded(SandboxServer& server, bool waits) {
  bool is = false;
  server.With([&](sandbox::World& world) {
    // On a full disk it waits until there is room.
    is = !world.clients.empty() || (waits && (world.IsAwaitingSomebody() || !world.saveNow()));
  });
  return is;
}

// Returns a text that changes when the program or the content has changed.
static std::string BuildWith(const std::string& content) {
  namespace fs = std::filesystem;
  auto latest = fs::last_write_time("/proc/self/exe");
  for (auto& file : fs::recursive_directory_iterator(content)) {
    std::error_code error;  // broken links, such as editors make for files with unsaved changes
    if (const auto written = file.last_write_time(error); !error) latest = std::max(latest, written);
  }
  return std::to_string(latest.time_since_epoch().count());
}

// Returns when nobody needs the server any more.
static void WaitForEnd(SandboxServer& server, const sigset_t& ends, bool hasParent, sandbox::OnlyOne* only) {
  const timespec moment{.tv_sec = 2, .tv_nsec = 0};
  const bool endsWithParent = hasParent;
  bool waits = only != nullptr;
  while (hasParent || !endsWithParent || IsNeeded(server, waits)) {
    const int signal = sigtimedwait(&ends, nullptr, &moment);
    if (signal == ParentHasEnded) {
      hasParent = false;
      WatchedStep::turns = 1;  // stop a request that never ends, so that the server can end
    } else if (signal == sandbox::OnlyOne::OtherBuild) waits = false;
    // A signal from the terminal is meant for the game.
    else if (signal > 0 && !(waits && endsWithParent && signal != SIGTERM)) return;
    if (only && !only->IsThere()) std::_Exit(0);  // the folder was deleted to begin a new world, so don't save this one
    if (only) only->SetPort(server.Port());
  }
}

int main(int count, char** words) {
  Launch::NeedNoReaders();
  try {
    bool hasParent = false;
    sandbox::Settings settings{.port = -1};
    for (int i = 1; i < count; ++i) {
      const std::string word = words[i];
      if (word == "--help") {
        std::fputs(help, stdout);
        return 0;
      }
      if (word == "--with-parent") {
        hasParent = true;
        continue;
      }
      if (i + 1 == count) throw std::runtime_error(word + " needs a value; see --help");
      const std::string value = words[++i];
      if (word == "--port") settings.port = ParseInt(value);
      else if (word == "--data") settings.data = value;
      else if (word == "--content") settings.content = value;
      else if (word == "--traffic") settings.traffic = value;
      else if (word == "--games") {
        settings.games = ParseInt(value);
        FrameTime::stands = settings.games > 0;
      } else throw std::runtime_error("there is no option " + word + "; see --help");
    }

    if (settings.port < 0) settings.port = settings.data.empty() ? 7700 : 0;
    if (hasParent) Launch::EndWithStarter(ParentHasEnded);
    std::optional<sandbox::OnlyOne> only;
    if (!settings.data.empty()) only.emplace(settings.data, BuildWith(settings.content), Tell);

    sigset_t ends;
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM, SIGHUP, ParentHasEnded, sandbox::OnlyOne::OtherBuild}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before the server's thread begins
    if (settings.games == 0) settings.zone = WallClock::OffsetSeconds();
    const std::unique_ptr<SandboxServer> server = Start(settings, only ? only->UsualPort() : 0);
    if (only) only->SetPort(server->Port());
    Tell(server->Port());
    WaitForEnd(*server, ends, hasParent, only ? &*only : nullptr);
    if (only) only->Close();
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
