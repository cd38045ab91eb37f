/*
 * Sells prayers through activity parts whose steps are the prayers counted today. ShowMost sets
 * the limit from the table and the VIP level, PriceOf derives the price from the steps, and Pray
 * checks, takes payment, counts and rewards, in this order. Status Claimed means that the limit is
 * used up; ShowMost can lift it again when the VIP level changes.
 */
#include "core/config/system_cfg.h"
#include "properties/opening_days.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/festivals/festivals.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/client_knows.h"
#include "sandbox/world/today.h"
#include "tables/formula_parser.h"
#include "tables/properties.h"
#include "tables/task_steps.h"

namespace sandbox {

// Prayers for silver and for experience, with a daily limit. Every 8 hours one for silver is free and doesn't count.

static constexpr int prayers = 56, forCoins = 1;

// Returns the price of the next prayer. With "5,10;10,20" each of the first five prayers raises the price by 10, and
// the next ones by 20.
static int PriceOf(const ActivityPart& part) {
  int price = part.Number("r");
  if (part.Number("t") == forCoins) return price;
  const Amounts steps = AmountsOf(SystemValue("ExpActivity", "AddValue"));
  // At a base price of 10 and 6 steps, the example above gives 10 + 5 * 10 + 20 = 80. The first
  // entry that reaches i counts, so entries must be in ascending order; past the last one the
  // price stops rising.
  for (int i = 1; i <= part.Steps(); ++i)
    if (auto step = std::ranges::find_if(steps, [&](auto& one) { return one.thing >= i; }); step != steps.end())
      price += int(step->count);
  return price;
}

static void ShowMost(ActivityPart& part) {  // VIPs can pray more often
  const bool isForCoins = part.Number("t") == forCoins;
  part.SetTarget(part.Number("n") +
      AllowedByVip(
          part.player, isForCoins ? ActionType::VIP_TYPE_PRAY_WELFARE_GOLD : ActionType::VIP_TYPE_PRAY_WELFARE_EXP));
  part.SetStatus(part.Steps() >= part.Target() ? ActivityPart::Claimed : ActivityPart::NotReached);
}

static void Pray(ActivityPart& part, const Picked&) {
  // 8 hours less one second, in milliseconds.
  constexpr int64_t pause = 28'799'000;
  Player& p = part.player;
  const bool isForCoins = part.Number("t") == forCoins,
             isFree = isForCoins && p.world.Now() - p.Get(prop::PrayWelfareLastFreeTime) >= pause;
  if (!isForCoins && HasLearnedAll(p)) return p.Notice("experience_highest");
  if (!HasSeenPrice(p, "prayer " + std::to_string(part.Number("t")), isFree ? 0 : PriceOf(part))) return;
  // A free prayer passes even when the limit is used up. Pay is the last check, so nothing is
  // taken for a prayer that is refused.
  if (!isFree && (part.GetStatus() == ActivityPart::Claimed || !Pay(p, {{Gold, PriceOf(part)}})))
    return p.Error(NotPossibleNow);
  // A free prayer only restarts the pause. A paid one adds a step, which can raise the next price,
  // so this must come after Pay.
  if (isFree) p.Set(prop::PrayWelfareLastFreeTime, p.world.Now());
  else part.Count(part.Steps() + 1);
  if (part.Steps() >= part.Target()) part.SetStatus(ActivityPart::Claimed);
  CountAtFestival(p, FestivalTask::Prayer);
  if (isForCoins) return Reward(p, {{Silver, part.Number("b")}});
  const std::string formula =
      ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(part.Number("b"), p.Get(prop::Level));
  GainExperience(p, int64_t(FormulaParserManager::CalcFormula({{"Level", p.Get(prop::Level)}}, formula)));
}

ANSWERS {
  AddActivities({.type = prayers, .target = "n", .begin = ShowMost, .claim = Pray, .earned = NothingWaits});
  When(VipChanged, [](Player& p) {
    for (ActivityPart& part : PartsOf(p, prayers)) ShowMost(part);
  });
  When(ClockSetBack, [](Player& p) { NotLater(p, {"PrayWelfareLastFreeTime"}); });
  When(NewDay, [](Player& p) { EndDay(p, prayers); });
}

}  // namespace sandbox
