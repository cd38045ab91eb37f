#pragma once
#include "game/options.h"

int RunGame(const GameOptions& options);  // the exit code
