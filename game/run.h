#pragma once
#include "game/options.h"

int RunGame(const GameOptions& options);  // returns the exit code
