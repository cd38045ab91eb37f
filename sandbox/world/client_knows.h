#pragma once  // To know what a player's client had heard of when it sent a request: KnownUntil, HasSeenPrice
#include <map>

#include "sandbox/world/player.h"
#include "sandbox/world/world.h"

namespace sandbox {

struct RoundTrip {
  using EndsWithServer = void;
  int64_t milliseconds = 0;
};  // of the player's connection, as measured last

// Returns a time by RealNow. Whatever happened later had not reached the player's client when it sent the current
// request.
inline int64_t KnownUntil(Player& player) { return player.world.KnownUntil() - player.State<RoundTrip>().milliseconds; }

struct PricesPaid {
  using EndsWithServer = void;
  struct Paid {
    int64_t price = 0, since = 0;
  };
  std::map<std::string, Paid, std::less<>> latest;  // by what was paid for
};
// The server ignores a second tap if the first one has taken something. This is for prices that change without that:
// the last purchase was free, or another player has paid. Call it before the player pays. Returns false if the request
// was sent before the client could show the new price. `whose` is the world for what several players pay for together,
// or else the player.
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
