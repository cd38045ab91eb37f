// The local game server as a program. It runs until a signal ends it.
#include <sys/prctl.h>

#include <csignal>
#include <cstdio>
#include <optional>
#include <random>
#include <stdexcept>

#include "base/text.h"
#include "platform/device/frame_time.h"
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
  --with-parent       ends once the program that started it has ended and nobody is connected any more
)";

using sandbox::SandboxServer;

// At ports in a row, so that whoever knows one knows the others.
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
    } catch (const sandbox::PortTaken&) {
    }
  }
}

static void Tell(int port) {
  std::printf("%d\n", port);
  std::fflush(stdout);
}

static bool IsAnybodyThere(SandboxServer& server) {
  bool there = false;
  server.With([&](sandbox::World& world) { there = !world.clients.empty(); });
  return there;
}

int main(int count, char** words) {
  try {
    sandbox::Settings settings{.port = -1};
    for (int i = 1; i < count; ++i) {
      const std::string word = words[i];
      if (word == "--help") {
        std::fputs(help, stdout);
        return 0;
      }
      if (word == "--with-parent") {
        prctl(PR_SET_PDEATHSIG, ParentHasEnded);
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
    std::optional<sandbox::OnlyOne> only;
    if (!settings.data.empty()) only.emplace(settings.data, Tell);

    sigset_t ends;
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM, SIGHUP, ParentHasEnded}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before the server's thread begins
    if (settings.games == 0) settings.zone = WallClock::OffsetSeconds();
    const std::unique_ptr<SandboxServer> server = Start(settings, only ? only->UsualPort() : 0);
    if (only) only->SetPort(server->Port());
    Tell(server->Port());
    int signal;
    sigwait(&ends, &signal);
    const timespec moment{.tv_sec = 2, .tv_nsec = 0};
    while (signal == ParentHasEnded && IsAnybodyThere(*server))
      if (const int next = sigtimedwait(&ends, nullptr, &moment); next > 0) signal = next;
    return 0;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
