#pragma once
#include <string>

// A journey without its player that ended when somebody killed his role.
struct OfflineExp {
  bool isValid = false;
  std::string bekillName;   // who that was
  int64_t getExp = 0;
  int passTime = 0;         // seconds
  int64_t GoldCoinValue = 0, sliverCoinValue = 0;
  int64_t beginTime = 0;    // milliseconds since 1970

  std::string BeginText() const;  // as this device writes times
};
