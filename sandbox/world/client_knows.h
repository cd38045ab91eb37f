#pragma once  // To know what a player's client had heard of when it asked: KnownUntil, HasSeenPrice
#include <map>

#include "sandbox/world/player.h"
#include "sandbox/world/world.h"

namespace sandbox {

struct RoundTrip {
  using EndsWithServer = void;
  int64_t milliseconds = 0;
};  // of a player's line, as it was last

// By RealNow. What has happened later was on its way to the player's client when that said what is answered now.
inline int64_t KnownUntil(Player& player) { return player.world.KnownUntil() - player.State<RoundTrip>().milliseconds; }

struct PricesPaid {
  using EndsWithServer = void;
  struct Paid {
    int64_t price = 0, since = 0;
  };
  std::map<std::string, Paid, std::less<>> latest;  // by what it was paid for
};
// Of what is dearer each time, before he pays: false when he has asked for it before he could see the new price. What
// several pay for together has its price in the world.
inline bool HasSeenPrice(Player& player, HasState& whose, const std::string& what, int64_t price) {
  auto& [paid, since] = whose.State<PricesPaid>().latest[what];
  if (since > KnownUntil(player) && paid != price) return false;
  paid = price;
  since = RealNow();
  return true;
}
inline bool HasSeenPrice(Player& player, const std::string& what, int64_t price) {
  return HasSeenPrice(player, player, what, price);
}

}  // namespace sandbox
