#pragma once
#include <string>

// Offline auto-fight that ended because another player killed the character.
struct OfflineExp {
  bool isValid = false;
  std::string bekillName;   // the killer's name
  int64_t getExp = 0;
  int passTime = 0;         // in seconds
  int64_t GoldCoinValue = 0, sliverCoinValue = 0;
  int64_t beginTime = 0;    // in milliseconds since 1970

  std::string BeginText() const;  // in the time zone of this device
};
