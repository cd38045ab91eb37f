#pragma once  // To take something from a player and bring him nothing for it, as it is meant: GivesAway(p)
#include "sandbox/world/player.h"
#include "sandbox/world/prices.h"
#include "sandbox/world/today.h"

namespace sandbox {

// What a player has: money and points by their properties, and things by their config ids.
struct Holdings {
  std::map<std::string_view, int64_t> purses;
  std::map<int, int64_t> things;
  explicit Holdings(const Player& player);
  std::string LostSince(const Holdings& before) const;  // "20 of GoldCoin, 1 of 20210001"
  bool HasMoreThan(const Holdings& before) const;       // of anything
  static bool IsSpent(std::string_view property);
};

// Nothing is taken for nothing. Whatever a player asks for is looked at from before to after: what has failed, or was
// refused by Player::Error, costs him nothing, and the very things come back to their places. If something of his has
// left otherwise, or an entry of today, and nothing else has changed, the log has a warning.
//
//   Deal deal(player);
//   answer(player, args);
//   deal.End("CLIENT_CUSTOMMSG_STORE_BUY");  // or TakeBack
class Deal {
 public:
  explicit Deal(Player& player);
  ~Deal();
  void End(std::string_view what);
  void TakeBack();
  // money counts as spent when the deal ends well, not before
  void Spend(CapitalType currency, int64_t amount) { spent_.emplace_back(currency, amount); }

 private:
  struct Stack { View& bag; int slot; Ref<Item> thing; int amount; };
  void Close();
  bool HasGained(const Holdings& now) const;
  std::string EntriesUsed() const;
  HasState::Marks States() const;  // of whatever features keep for themselves

  Player& player_;
  Deal* const outer_;
  const Holdings had_;
  std::vector<Stack> stacks_;
  const TimesToday today_;
  const int refusals_, gifts_;
  const int64_t changes_;
  const HasState::Marks states_;
  std::vector<std::pair<CapitalType, int64_t>> spent_;
};

// The same look at what happens by itself, to everybody: money and things go only where others come, or a letter.
void WatchOver(const std::vector<Ref<Player>>& players, std::string_view what, const std::function<void()>& step);

inline void GivesAway(Player& player) { ++player.gifts; }

}  // namespace sandbox
