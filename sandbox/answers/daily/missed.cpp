/*
 * Records which daily activities a player left undone and sells their rewards back. KeepMissed
 * turns the rows of the day into numbers of times. The two requests check what is left, take the
 * payment, and then call BringBack, which updates the row and hands out the rewards. BringBack
 * checks nothing itself, so the limits and the payment must be settled before it is called.
 * Ordinary times count down in "times", while the extra ones for VIPs count up in "vipUsed".
 */
#include "records/daily.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/today.h"
#include "tables/event_entries.h"
#include "tables/events_of_day.h"
#include "tables/formula_parser.h"
#include "tables/task_steps.h"

namespace sandbox {

// Players can buy back the rewards that they missed yesterday, for silver or gold.

static Row<ResourceBack> MissedPrizes(int activity) {
  return ConfigManager::Get<ResourceBackCfgLoader>()->GetActivenName(std::to_string(activity));
}

void KeepMissed(Player& p) {
  auto missed = MissedActivities::Of(p);
  for (const DailyActivities& day : DailyActivities::Of(p)) {
    auto activity = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(day.activity);
    auto prizes = MissedPrizes(day.activity);
    if (!activity || !prizes) continue;
    // With a TotalCount of 5, 1 done and an UpperLimit of 3, the 4 missed times are cut to 3.
    // Locked activities give 0, and so do those without a limit, where the difference isn't above
    // 0.
    const int times = day.unlocked == 1 ? std::clamp(activity->TotalCount - day.done, 0, prizes->UpperLimit) : 0;
    // A row is put for 0 times as well, but not listed, and BringBackAllMissed passes over it.
    missed.Put({.activity = day.activity,
        .times = times,
        .listed = times > 0,
        .vipTimes = times > 0 ? prizes->VIPLimitAdd : 0});
  }
}

// Takes bound gold first, and the rest in gold.
static bool PayToBring(Player& p, bool withGold, int64_t price) {
  if (!withGold) return Pay(p, {{Silver, price}});
  // For a price of 100 and 30 bound gold, this asks for 30 bound and 70 gold. Both go into one Pay
  // call.
  const int64_t bound = std::min(price, p.Long(prop::BindGoldCoin));
  return Pay(p, {{BoundGold, bound}, {Gold, price - bound}});
}
// False if the reward is only experience and the player has reached the highest level.
static bool IsOfUse(const Player& p, const ResourceBack& prizes, bool forGold) {
  // At the highest level GiveFor leaves out experience, so only silver or items make the purchase
  // worthwhile. The silver comes only with payment in gold.
  return !HasLearnedAll(p) || (forGold && prizes.GoldCoin > 0) || !prizes.Items(forGold).empty();
}
static void GiveFor(Player& p, const ResourceBack& prizes, bool forGold, int64_t times) {
  // Read once, before any experience is added, so all the times bought together are worth what
  // they are at this level. The result of the formula is cut to a whole number before it is
  // multiplied: 10.7 for 3 times gives 30.
  const int level = p.Get(prop::Level);
  if (const int formula = forGold ? prizes.GoldEXP : prizes.CoinEXP; formula > 0 && !HasLearnedAll(p))
    GainExperience(p,
        times *
            int64_t(FormulaParserManager::CalcFormula(
                {{"Level", float(level)}}, ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(formula, level))));
  Amounts things;
  if (forGold && prizes.GoldCoin > 0) things.emplace_back(Silver, times * prizes.GoldCoin);
  for (const DropItem& item : prizes.Items(forGold)) things.emplace_back(item.ItemID, times * item.Count);
  Give(p, things);
}

struct TimesLeft {
  int64_t times = 0, vipTimes = 0;
};
// Players who aren't VIPs have no extra times, whatever the row says. With vipTimes 2 and vipUsed
// 1, a VIP has 1 left.
static TimesLeft LeftOf(Player& p, const MissedActivities& row) {
  return {row.times, IsVip(p) ? std::max(0, row.vipTimes - row.vipUsed) : 0};
}

// Works on a copy of the row and writes it back once, after the rewards and before the client is
// told. The caller must have made sure that the chosen times are still left.
static void BringBack(Player& p, int row, const ResourceBack& prizes, bool forGold, TimesLeft chosen) {
  auto missed = MissedActivities::Of(p);
  MissedActivities its = missed[row];
  its.times -= int(chosen.times);
  its.vipUsed += int(chosen.vipTimes);
  if (forGold && prizes.IsCopy > 0) {
    const int more = int(chosen.times + chosen.vipTimes);
    const auto events = EventsOf(*ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(its.activity));
    its.added += more;
    const Ref<RuleCfg> event = events.empty() ? nullptr : FindRule(events.front());
    // True if the event has no counter of its own and takes its added entries from this activity.
    // The "added" raised above then stands for them, and AddEntries would count them twice.
    const bool isCounted = event && RuleUtils::CounterOf(*event).empty() &&
        RuleUtils::AddedBy(EventDefine(event->Int("EventDefine"))) == its.activity;
    if (event && !isCounted) AddEntries(p, *event, more);
  }
  GiveFor(p, prizes, forGold, chosen.times + chosen.vipTimes);
  missed.Set(row, its);
  p.Send(MissedBroughtBack{row});
}

ANSWERS {
  On<BringBackMissed>([](Player& p, const BringBackMissed& wish) {
    if (HasAskedYesterday(p)) return;
    const int row = MissedActivities::Of(p).IndexOf(wish.activity), count = wish.times;
    auto prizes = MissedPrizes(wish.activity);
    if (row < 0 || !prizes) return p.Error(NotPossibleNow);
    // Asked before payment, so nobody pays for experience that he can't gain.
    if (!IsOfUse(p, *prizes, wish.forGold)) return p.Notice("experience_highest");
    const TimesLeft left = LeftOf(p, MissedActivities::Of(p)[row]);
    if (count > left.times + left.vipTimes) return p.Error(NotPossibleNow);
    // Ordinary times are used up first: with 2 of them and 1 extra, a wish for 3 becomes 2 and 1.
    // Price gets the two numbers separately.
    const int64_t own = std::min<int64_t>(count, left.times);
    if (PayToBring(p, wish.forGold, prizes->Price(wish.forGold, own, count - own)))
      BringBack(p, row, *prizes, wish.forGold, {own, count - own});
    else p.Error(NotPossibleNow);
  });
  On<BringBackAllMissed>([](Player& p, const BringBackAllMissed& wish) {
    if (HasAskedYesterday(p)) return;
    const bool forGold = wish.forGold;
    struct Choice {
      int row;
      Row<ResourceBack> prizes;
      TimesLeft left;
    };
    // Collects and prices all rows before anything is paid or given, so the player pays one sum
    // for everything or gets nothing. The row numbers stay valid, since BringBack only overwrites
    // rows.
    std::vector<Choice> all;
    int64_t price = 0;
    const auto missed = MissedActivities::Of(p);
    for (int row = 0; row < missed.Count(); ++row) {
      auto prizes = MissedPrizes(missed[row].activity);
      const TimesLeft left = LeftOf(p, missed[row]);
      if (!prizes || missed[row].listed != 1 || left.times + left.vipTimes == 0) continue;
      if (!IsOfUse(p, *prizes, forGold)) continue;
      price += prizes->Price(forGold, left.times, left.vipTimes);
      all.push_back({row, prizes, left});
    }
    // An empty list is refused here, before a payment of 0 is tried.
    if (all.empty() || !PayToBring(p, forGold, price)) return p.Error(NotPossibleNow);
    for (const Choice& each : all) BringBack(p, each.row, *each.prizes, forGold, each.left);
  });
}

}  // namespace sandbox
