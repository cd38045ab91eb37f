/*
 * Judges whether a request or a timed step has taken something from a player for nothing. While a
 * Deal lives, the player's ledger tells what has changed; End or Fail weighs losses against gains,
 * and either leaves the changes or has TakeBack undo them. Both ways finish in Close, which checks
 * the other changed players and reports the money spent. The destructor then clears the ledgers
 * for the next request. WatchOver makes the same check for timed steps, but only logs and gives
 * nothing back.
 */
#include "sandbox/world/deal.h"

#include <ranges>

#include "base/log.h"
#include "base/watched_step.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/world.h"

namespace sandbox {

static void Complain(Player& player, const std::string& complaint) {
  player.world.unfair.push_back(complaint);
  LogWarning("sandbox: unfair: " + complaint);
}
// Logs each player who has lost something and got nothing for it.
static void LookAtAll(World& world, std::string_view what, const Player* except = nullptr) {
  for (auto& player : world.changed) {
    const std::string lost = player->ledger.Lost();
    if (player.get() != except && !player->account.empty() && !lost.empty() && !player->ledger.HasGained())
      Complain(*player, Format("{0} has taken {1} from {2} for nothing", {std::string(what), lost, player->name}));
  }
}
static void EndWatch(World& world) {
  world.isWatched = false;
  for (auto& player : std::exchange(world.changed, {})) player->ledger = {};
}
void WatchOver(World& world, std::string_view what, const std::function<void()>& step) {
  const WatchedStep watched(what);
  world.isWatched = true;
  step();
  LookAtAll(world, what);
  EndWatch(world);
}

struct LogLines {
  using EndsWithServer = void;
  int64_t minute = 0;
  int count = 0;
};
bool MayLog(Player& player) {
  constexpr int most = 60;
  LogLines& lines = player.State<LogLines>();
  const int64_t now = RealNow() / 60'000;
  // Stores the current minute and is true if it is a new one. After 75 calls within a minute, 60
  // were allowed, and the first call in a later minute logs that 15 lines were left out.
  if (std::exchange(lines.minute, now) != now) {
    if (lines.count > most)
      LogWarning(Format("sandbox: {0} more lines about {1} were left out", {lines.count - most, player.name}));
    lines.count = 0;
  }
  return ++lines.count <= most;
}

// ---- checks after a request

Deal::Deal(Player& player) : player_(player), today_(player.State<TimesToday>()), refusals_(player.refusals) {
  player.deal = this;
  player.world.isWatched = true;
}
// Also runs when an exception leaves the request, so the player keeps no pointer to a deal that is
// gone.
Deal::~Deal() {
  player_.deal = nullptr;
  player_.ledger = {};
  EndWatch(player_.world);
}

bool Deal::IsSilent() const {
  // What comes after a change is no refusal.
  return isOfYesterday || (isSecondTap && player_.ledger.entries.empty() && player_.ledger.others.empty());
}
// Only NotPossibleNow is replaced by something clearer. If nothing was lacking it stays, and Close
// logs that.
int Deal::ReasonOf(int error) {
  if (error != NotPossibleNow) return error;
  isUnexplained_ = lacks == 0;
  return lacks == 0 ? error : lacks < 0 ? TooLittleMoney : TooFewThings;
}

std::string Deal::Lost() const {
  std::string lost = player_.ledger.Lost();
  if (!lost.empty()) return lost;
  for (const TimesOf& entry : player_.State<TimesToday>().all) {
    auto before = std::ranges::find(today_.all, entry.what, &TimesOf::what);
    // More times than at the start are a loss: 3 against 2, or 1 against no entry.
    if (entry.times > (before == today_.all.end() ? 0 : before->times)) return "today's " + entry.what;
  }
  return "";
}

void Deal::End(std::string_view what) {
  if (const std::string lost = Lost(); !lost.empty() && !player_.ledger.HasGained()) {
    // refusals_ is the count from the start of the deal, so a higher one means a refusal during
    // this request. Without one the loss stays and is only logged.
    if (player_.refusals > refusals_) return TakeBack(what);
    std::string changed;  // perhaps one of these is what the player has paid for
    for (auto& [other, now] : player_.ledger.others) changed += (changed.empty() ? "" : " or ") + other;
    Complain(player_,
        Format(changed.empty() ? "{0} has taken {1} from {2} for nothing"
                               : "{0} has taken {1} from {2} for nothing; if {3} is what he gets, Gets(p, ...) says so "
                                 "there, or a + in content/sandbox: long+ of a property, made+ of a column",
            {std::string(what), lost, player_.name, changed}));
  }
  if (!unpaid_.empty() && Lost().empty() && player_.ledger.HasGained())
    Complain(player_,
        Format("{0} has given {1} to {2}, who could not pay {3}: if (!Pay(...)) return",
            {std::string(what), player_.ledger.Gained(), player_.name, unpaid_}));
  Close(what);
}
void Deal::Fail(std::string_view what) {
  if (Lost().empty() || player_.ledger.HasGained(true)) Close(what);
  else TakeBack(what);
}

void Deal::TakeBack(std::string_view what) {
  // Has to be read before the way back, after which the loss should no longer show.
  const std::string lost = Lost();
  // Goes backwards, because a later change may build on an earlier one.
  for (auto& step : std::exchange(player_.ledger.wayBack, {}) | std::views::reverse) step();
  player_.State<TimesToday>() = today_;
  spent_.clear();
  if (const std::string kept = player_.ledger.Kept(); !lost.empty() && !kept.empty())
    Complain(player_,
        Format(
            "{0} has given {1} back to {2}, and left him changed: {3}", {std::string(what), lost, player_.name, kept}));
  Close(what);
}

void Deal::Close(std::string_view what) {
  LookAtAll(player_.world, what, &player_);
  if (isUnexplained_ && MayLog(player_))
    LogInfo(Format("sandbox: refused without a reason: {0}. Tell the player why with Notice", {std::string(what)}));
  // Cleared before MoneySpent, so that code acting on it finds no finished deal at the player.
  player_.deal = nullptr;
  std::map<CapitalType, int64_t> sums;
  for (auto [currency, amount] : std::exchange(spent_, {})) sums[currency] += amount;
  for (auto [currency, amount] : sums) {
    auto row = ConfigManager::Get<CapitalCfgLoader>()->GetConfig(int(currency));
    auto purse = player_.ledger.entries.find(row ? row->CapitalProp : "");
    const int64_t gone = purse == player_.ledger.entries.end() ? 0 : -purse->second.sum;  // the rest was given back
    // Reports the net loss at most: of 100 spent with 30 given back, 70 count. If the player ends
    // with as much as before or more, nothing is reported.
    if (std::min(amount, gone) > 0) MoneySpent(player_, currency, std::min(amount, gone));
  }
}

}  // namespace sandbox
