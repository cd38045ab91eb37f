#pragma once  // To make a name or a pass that nobody can guess: NewSecret
#include <random>

#include "base/text.h"

inline std::string NewSecret() {  // forty digits
  std::random_device chance;  // the system's own, not the game's
  std::string secret;
  for (int i = 0; i < 4; ++i) secret += FormatNumber(int64_t(chance()), "D10");
  return secret;
}
