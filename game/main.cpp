// The game as a program: reads the options, runs the game and returns its exit code.
#include <cstdio>
#include <exception>

#include "base/log.h"
#include "game/options.h"
#include "game/run.h"
#include "platform/device/launch.h"

int main(int count, char** words) {
  Launch::NeedNoReaders();
  try {
    GameOptions options = ReadOptions({words + 1, words + count});
    return options.help ? (std::fputs(optionsHelp, stdout), 0) : RunGame(options);
  } catch (const std::exception& error) {
    LogError(error.what());
    return 2;
  }
}
