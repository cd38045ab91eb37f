#pragma once  // To say what a player gets for his money, where that is no thing, level or entry: Gets(p, "a way through the air"); to take something and bring him nothing, as it is meant: GivesAway(p)
#include "sandbox/world/player.h"
#include "sandbox/world/prices.h"
#include "sandbox/world/today.h"

namespace sandbox {

// Nothing is taken for nothing, and nobody keeps what he has got his money back for. Whatever a player asks for is
// looked at when it is done, by his ledger: what has failed, or was refused by Player::Error, costs him nothing, and
// the very things come back to their places. Who can't pay gets nothing: an answer that goes on after a Pay that has
// failed is told in the log. If something has left him or others otherwise, or an entry of today, and
// nothing has come, the log has a warning; the same when the price comes back and something else stays changed.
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
  // money counts as spent when the deal ends well, not before
  void Spend(CapitalType currency, int64_t amount) { spent_.emplace_back(currency, amount); }
  void FailToPay(const std::string& price) { unpaid_ = price; }

  // What couldn't be paid last is the reason for a "not possible" that follows. One without any reason is logged, and
  // played scripts fail: who refuses something says why, with a notice of his own.
  int lacks = 0;  // a thing, or a currency below 0
  // It was asked for before midnight, by prices of then: no gold is taken, he has read why, and hears nothing else.
  bool isOfYesterday = false;
  int ReasonOf(int error);

 private:
  std::string Lost() const;
  void TakeBack(std::string_view what);
  void Close(std::string_view what);

  Player& player_;
  const TimesToday today_;
  const int refusals_;
  std::vector<std::pair<CapitalType, int64_t>> spent_;
  std::string unpaid_;  // the price that he couldn't pay last
  bool isUnexplained_ = false;
};

// The same look at what happens by itself, to everybody.
void WatchOver(World& world, std::string_view what, const std::function<void()>& step);

void Gets(Player& player, std::string_view what);
inline void GivesAway(Player& player) { Gets(player, "what he wants to give away"); }

}  // namespace sandbox
