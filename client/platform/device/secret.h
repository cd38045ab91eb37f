#pragma once  // To make a name or password that nobody can guess: NewSecret
#include <random>

#include "base/text.h"

inline std::string NewSecret() {  // returns 40 digits
  std::random_device chance;  // the system's source, because the game's is predictable
  std::string secret;
  for (int i = 0; i < 4; ++i) secret += FormatNumber(int64_t(chance()), "D10");
  return secret;
}
