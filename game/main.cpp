// The game as a program: options, the run, and the way out.
#include <cstdio>
#include <exception>

#include "base/log.h"
#include "game/options.h"
#include "game/run.h"

int main(int count, char** words) {
  try {
    GameOptions options = ReadOptions({words + 1, words + count});
    return options.help ? (std::fputs(optionsHelp, stdout), 0) : RunGame(options);
  } catch (const std::exception& error) {
    LogError(error.what());
    return 2;
  }
}
