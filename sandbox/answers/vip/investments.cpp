#include "properties/vip.h"
#include "records/vip.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/player.h"
#include "sandbox/world/today.h"
#include "tables/vip.h"

namespace sandbox {

// Investments: players pay once and get money back each day. Today's part can be claimed until midnight. What is left
// after the last day comes by letter.

constexpr int week = 7;
constexpr int untold = int(InvestAwardState::Init), ready = int(InvestAwardState::CanGet),
              had = int(InvestAwardState::HasGet);

// Returns the prices, in gold. Screens show them from the row of the first day.
static Row<VIPInvest> Prices() { return ConfigManager::Get<InvestCfgLoader>()->GetConfig(0); }

static int DaysSince(const Player& p, const char* property) {
  return p.Real(property) == 0 ? 1000 : p.world.Today() - int(p.Real(property));
}

template <class Rows>
static void Show(Player& p, int first, int last) {  // shows what each day would bring, before the player buys
  if (Rows::Of(p).Count() > 0) return;
  for (int day = first; day <= last; ++day) Rows::Of(p).Put({.day = day, .state = untold});
}
template <class Rows>
static void Begin(Player& p, int first, int last) {
  Rows::Of(p).Clear();
  for (int day = first; day <= last; ++day) Rows::Of(p).Put({.day = day, .state = day == first ? ready : untold});
}
template <class Rows>
static bool Claim(Player& p, int day) {
  const int row = Rows::Of(p).IndexOf(day);
  if (row < 0 || Rows::Of(p)[row].state != ready) {
    p.Error(NotPossibleNow);
    return false;
  }
  Rows::Of(p).Set(row, &Rows::state, had);
  return true;
}
template <class Rows>
static void Next(Player& p, int day) {
  for (int row = 0; row < Rows::Of(p).Count(); ++row) {
    const Rows now = Rows::Of(p)[row];
    if (now.state == ready && now.day != 0) Rows::Of(p).Set(row, &Rows::state, untold);
    if (now.day == day && now.state != had) Rows::Of(p).Set(row, &Rows::state, ready);
  }
}

static void PayMonthGold(Player& p, int day) {
  auto row = ConfigManager::Get<InvestCfgLoader>()->GetConfig(day);
  if (row && Claim<MonthGold>(p, day)) Give(p, {{Gold, row->Card_reward}});
}
static void PayVipGold(Player& p, int day) {
  auto row = ConfigManager::Get<InvestCfgLoader>()->GetConfig(day + (p.Get(prop::VIPGoldCycle) - 1) * week);
  if (row && Claim<VipGold>(p, day))
    for (const VIPInvestAward& award : row->VipAwards) Give(p, {{award.rewardID, award.rewardNum}});
}
template <class Rows>
static void TakeAll(Player& p, void (*take)(Player&, int)) {
  for (int row = 0; row < Rows::Of(p).Count(); ++row)
    if (Rows::Of(p)[row].state == ready) take(p, Rows::Of(p)[row].day);
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    Show<MonthGold>(p, 0, BuyMonthGold::days);
    Show<VipGold>(p, 1, week);
  });
  On<BuyMonthGold>([](Player& p) {
    if (DaysSince(p, "MonthGoldDate") < BuyMonthGold::days || !Pay(p, {{Gold, Prices()->Card_spend}}))
      return p.Error(NotPossibleNow);
    TakeAll<MonthGold>(p, PayMonthGold);
    Begin<MonthGold>(p, 0, BuyMonthGold::days);
    Gets(p, "gold for a month");
    p.Set(prop::MonthGoldDate, p.world.LocalDate());
  });
  On<TakeMonthGold>([](Player& p, const TakeMonthGold& wish) { PayMonthGold(p, wish.day); });
  On<BuyVipGold>([](Player& p) {
    const bool mayBuy =
        p.Get(prop::VIPLevel) >= BuyVipGold::fromLevel && DaysSince(p, "VIPGoldDate") >= BuyVipGold::days;
    if (!mayBuy || !Pay(p, {{Gold, Prices()->VIP_spend}})) return p.Error(NotPossibleNow);
    TakeAll<VipGold>(p, PayVipGold);
    Begin<VipGold>(p, 1, week);
    Gets(p, "gold for weeks");
    p.Set(prop::VIPGoldCycle, 1);
    p.Set(prop::VIPGoldDate, p.world.LocalDate());
  });
  On<TakeVipGold>([](Player& p, const TakeVipGold& wish) { PayVipGold(p, wish.day); });
  When(ClockSetBack, [](Player& p) { NotLater(p, {"MonthGoldDate", "VIPGoldDate"}); });
  When(NewDay, [](Player& p) {
    if (const int day = DaysSince(p, "MonthGoldDate"); day <= BuyMonthGold::days) Next<MonthGold>(p, day);
    else SendEarned(p, "month_over", [&] { TakeAll<MonthGold>(p, PayMonthGold); });
    const int day = DaysSince(p, "VIPGoldDate");
    if (day >= BuyVipGold::days) return SendEarned(p, "savings_over", [&] { TakeAll<VipGold>(p, PayVipGold); });
    // a purchase just before midnight has had no day to claim yet
    if (day == 1) SendEarned(p, "savings_over", [&] { TakeAll<VipGold>(p, PayVipGold); }, "letter_earned_yesterday");
    if (const int cycle = day / week + 1; cycle != p.Get(prop::VIPGoldCycle)) {
      Begin<VipGold>(p, 1, week);
      p.Set(prop::VIPGoldCycle, cycle);
    }
    Next<VipGold>(p, day % week + 1);
  });
}

}  // namespace sandbox
