// The local game server as a program. It runs until a signal ends it.
#include <sys/prctl.h>

#include <csignal>
#include <cstdio>
#include <random>
#include <stdexcept>

#include "base/text.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/world.h"

constexpr int ParentHasEnded = SIGUSR1;

static const char help[] = R"(sandbox [OPTIONS]: the game server for this machine

  --port N            where clients sign in (7700); the next one is the cross server, the one after it
                      takes text commands, a line each; `help` lists them. 0: any three free ones
  --content FOLDER    the game's content (content)
  --traffic FILE      writes down everything that is said, - on standard output
  --with-parent       ends once the program that started it has ended and nobody plays any more
)";

using sandbox::SandboxServer;

// At three ports in a row, so that whoever knows one knows the others.
static std::unique_ptr<SandboxServer> Start(sandbox::Settings settings) {
  auto at = [&](int port) {
    settings.port = port, settings.crossPort = port + 1, settings.wordPort = port + 2;
    return std::make_unique<SandboxServer>(settings);
  };
  if (settings.port > 0) return at(settings.port);
  for (std::random_device chance;;) {
    try {
      return at(20'000 + int(chance() % 10'000));
    } catch (const sandbox::PortTaken&) {
    }
  }
}

static bool IsAnybodyPlaying(SandboxServer& server) {
  bool playing = false;
  server.With([&](sandbox::World& world) {
    for (auto& [name, role] : world.accounts.AllRoles()) playing |= role->client != nullptr;
  });
  return playing;
}

int main(int count, char** words) {
  try {
    sandbox::Settings settings{.port = 7700};
    for (int i = 1; i < count; ++i) {
      const std::string word = words[i];
      if (word == "--help") return std::fputs(help, stdout), 0;
      if (word == "--with-parent") {
        prctl(PR_SET_PDEATHSIG, ParentHasEnded);
        continue;
      }
      if (i + 1 == count) throw std::runtime_error(word + " needs a value; see --help");
      const std::string value = words[++i];
      if (word == "--port") settings.port = ParseInt(value);
      else if (word == "--content") settings.content = value;
      else if (word == "--traffic") settings.traffic = value;
      else throw std::runtime_error("there is no option " + word + "; see --help");
    }

    sigset_t ends;
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM, SIGHUP, ParentHasEnded}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before the server's thread begins
    const std::unique_ptr<SandboxServer> server = Start(settings);
    std::printf("%d\n", server->Port());
    std::fflush(stdout);
    int signal;
    sigwait(&ends, &signal);
    const timespec moment{.tv_sec = 2, .tv_nsec = 0};
    while (signal == ParentHasEnded && IsAnybodyPlaying(*server))
      if (const int next = sigtimedwait(&ends, nullptr, &moment); next > 0) signal = next;
    return 0;
  } catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
  }
}
