#pragma once
#include <random>

#include "base/text.h"

// Forty digits that nobody can guess.
inline std::string NewSecret() {
  std::random_device chance;  // the system's own, not the game's
  std::string secret;
  for (int i = 0; i < 4; ++i) secret += FormatNumber(int64_t(chance()), "D10");
  return secret;
}
