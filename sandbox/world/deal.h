#pragma once  // To say what a player gets, if it is no item, level or row: Gets(p, "a way through the air")
// To take something from a player and give nothing for it, on purpose: GivesAway(p)
#include "sandbox/world/player.h"
#include "sandbox/world/prices.h"
#include "sandbox/world/today.h"

namespace sandbox {

// Checks that a request was fair once it is done. The player's ledger says what has changed.
// - If the request has failed, or Player::Error has refused it, the player gets everything back, in its old place.
// - The log has a warning if something was taken from any player for nothing. Times in Today count, too.
// - The log has a warning if a request goes on after a Pay that has failed. Players who can't pay get nothing.
// - The log has a warning if the price was given back but something else stays changed.
//
//   Deal deal(player);
//   answer(player, args);
//   deal.End("CLIENT_CUSTOMMSG_STORE_BUY");  // or Fail
class Deal {
 public:
  explicit Deal(Player& player);
  ~Deal();
  void End(std::string_view what);
  void Fail(std::string_view what);
  // Money counts as spent once the deal has ended well.
  void Spend(CapitalType currency, int64_t amount) { spent_.emplace_back(currency, amount); }
  void FailToPay(const std::string& price) { unpaid_ = price; }

  // If a request is refused with NotPossibleNow after a payment has failed, the player reads what was lacking. If
  // nothing was lacking, the log has a line and played scripts fail: a refusal needs a notice that says why.
  int lacks = 0;  // what was lacking: an item, or a currency below 0
  // The request was sent before midnight, with the prices of that day. No gold is taken. The player has read so, and
  // gets no other error.
  bool isOfYesterday = false;
  // The same request has just succeeded, which the client doesn't know yet. A refusal would be wrong.
  bool isSecondTap = false;
  bool IsSilent() const;  // true if the player must not read why the request is refused
  int ReasonOf(int error);

 private:
  std::string Lost() const;
  void TakeBack(std::string_view what);
  void Close(std::string_view what);

  Player& player_;
  const TimesToday today_;
  const int refusals_;
  std::vector<std::pair<CapitalType, int64_t>> spent_;
  std::string unpaid_;  // the latest price that the player couldn't pay
  bool isUnexplained_ = false;
};

// Checks in the same way what a timed step does to all players.
void WatchOver(World& world, std::string_view what, const std::function<void()>& step);

// False if the player's requests have caused too many lines in the log within a minute. They are only counted then.
bool MayLog(Player& player);

void Gets(Player& player, std::string_view what);
inline void GivesAway(Player& player) { Gets(player, "what he wants to give away"); }

}  // namespace sandbox
