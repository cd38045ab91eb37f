// The local game server as a program. It runs until a signal ends it.
#include <csignal>
#include <cstdio>
#include <stdexcept>

#include "base/text.h"
#include "sandbox/server/sandbox_server.h"

static const char help[] = R"(sandbox [OPTIONS]: the game server for this machine

  --port N            where clients sign in (7700); the next one is the cross server, the one after it
                      takes text commands, a line each; `help` lists them
  --content FOLDER    the game's content (content)
  --traffic FILE      writes down everything that is said, - on standard output
)";

int main(int count, char** words) {
  try {
    sandbox::Settings settings{.port = 7700};
    for (int i = 1; i < count; ++i) {
      const std::string word = words[i];
      if (word == "--help") return std::fputs(help, stdout), 0;
      if (i + 1 == count) throw std::runtime_error(word + " needs a value; see --help");
      const std::string value = words[++i];
      if (word == "--port") settings.port = ParseInt(value);
      else if (word == "--content") settings.content = value;
      else if (word == "--traffic") settings.traffic = value;
      else throw std::runtime_error("there is no option " + word + "; see --help");
    }
    if (settings.port > 0) settings.crossPort = settings.port + 1, settings.wordPort = settings.port + 2;

    sigset_t ends;
    sigemptyset(&ends);
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&ends, signal);
    pthread_sigmask(SIG_BLOCK, &ends, nullptr);  // before the server's thread begins
    sandbox::SandboxServer server(settings);
    std::printf("ports %d %d %d\n", server.Port(), server.CrossPort(), server.WordPort());
    std::fflush(stdout);
    int signal;
    sigwait(&ends, &signal);
    return 0;
  } catch (const std::exception& error) {
    return std::fprintf(stderr, "%s\n", error.what()), 1;
  }
}
