/*
 * Sells the goods of the shops and of the pedlar, and keeps the daily and weekly counts of limited
 * offers. ShowShopLimits creates or renews a player's rows; Buy then checks a row, takes the
 * payment, raises the count and gives the goods. A limited offer without a row can't be bought, so
 * the rows must be shown before the first purchase. Daily counts are reset for each player on a
 * new day, weekly ones for all roles at once when the week changes.
 */
#include "sandbox/answers/shop/limits.h"

#include "records/shop.h"
#include "sandbox/answers/activities/conditions.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/full_bags.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/player.h"
#include "tables/shops.h"

namespace sandbox {

// The shops. Limited goods count from midnight or from Monday on. The travelling merchant has no limits.

static bool IsFor(const Player& p, const StoreCfg& offer) { return offer.VIPLevel < 1 || IsVip(p, offer.VIPLevel); }

// The highest limit wins, so a VIP limit can raise the normal one but never lower it. A daily
// limit hides the weekly one: with 5 a day, 20 a week and 8 for the VIP level, the result is 8.
static int MostOf(const Player& p, const StoreCfg& offer) {
  const int forVip = offer.VIPType > 0
      ? ConfigManager::Get<VipLimitCfgLoader>()->GetLimitCount(offer.VIPType, p.Get(prop::VIPLevel))
      : 0;
  return std::max({int(offer.DayLimit), offer.DayLimit > 0 ? 0 : int(offer.WeekLimit), forVip});
}

// Shows a row for each limited offer: how many the player has bought, and the limit.
template <class Limits>
static void ShowLimits(Player& p, int StoreCfg::* limit) {
  for (auto& [id, offer] : ConfigManager::Get<StoreCfgLoader>()->GetData()) {
    // An offer with both limits gets only a daily row. MayBuy and Buy choose in the same way, and
    // the three must agree.
    if (offer.*limit < 1 || (std::is_same_v<Limits, StoreWeekLimits> && offer.DayLimit > 0)) continue;
    const auto row = Limits::Find(p, id);
    Limits::Of(p).Put({.row = id, .bought = row ? row->bought : 0, .most = MostOf(p, offer)});
  }
}
// Changes nothing and returns false if the offer has no row or the limit would be passed.
template <class Limits>
static bool Count(Player& p, int offer, int count) {
  const int index = Limits::Of(p).IndexOf(offer);
  if (index < 0) return false;
  const Limits row = Limits::Of(p)[index];
  if (row.bought + count > row.most) return false;
  Limits::Of(p).Set(index, &Limits::bought, row.bought + count);
  return true;
}
// Resets weekly limits on Monday, or at the next start if the server was off.
struct ShopWeek {
  FIELD(int64_t, number);
};
static void FollowWeek(World& world) {
  constexpr int firstMonday = 4;  // days since 1 January 1970
  const int64_t week = (world.day - firstMonday) / 7;
  // Stores the new week and compares it with the old one. Day 10 is still week 0 and day 11 is
  // week 1. As the number is kept in the world's state, a change while the server was off is
  // noticed at the next call.
  if (std::exchange(world.State<ShopWeek>().number, week) == week) return;
  for (auto& [name, role] : world.accounts.AllRoles())
    for (int row = 0; row < StoreWeekLimits::Of(*role).Count(); ++row)
      StoreWeekLimits::Of(*role).Set(row, &StoreWeekLimits::bought, 0);
}

void ShowShopLimits(Player& p) {
  // Comes before the rows are shown, so they don't carry counts from a past week.
  FollowWeek(p.world);
  ShowLimits<StoreDayLimits>(p, &StoreCfg::DayLimit);
  ShowLimits<StoreWeekLimits>(p, &StoreCfg::WeekLimit);
}

static bool MayBuy(Player& p, const StoreCfg& offer, int count) {
  // With 3 of 5 bought, 2 more are allowed and 3 are not. A missing row means no.
  auto left = [&](auto row) { return row && row->bought + count <= row->most; };
  if (offer.DayLimit > 0) return left(StoreDayLimits::Find(p, offer.ID));
  return offer.WeekLimit < 1 || left(StoreWeekLimits::Find(p, offer.ID));
}

// False if the items would only wait next to the bag. The player couldn't use them there, and might buy more.
static bool HasRoom(Player& p, int thing, int count) {
  return p.HomeOf(thing).Room(thing) >= count || (TellFull(p, thing), false);
}

static void Buy(Player& p, const BuyFromStore& wish) {
  auto offer = ConfigManager::Get<StoreCfgLoader>()->GetConfig(wish.offer);
  const int count = wish.count;
  const bool isLimited = offer && (offer->DayLimit > 0 || offer->WeekLimit > 0);
  // MaxNum bounds a single purchase of unlimited offers only; for the others the row decides.
  if (!offer || (!isLimited && count > offer->MaxNum) || !IsFor(p, *offer)) return p.Error(NotPossibleNow);
  if (!MayBuy(p, *offer, count)) return p.Notice("system_91000026");
  // Room is checked before payment, so a player with a full bag keeps the money.
  if (!HasRoom(p, offer->ItemID, count) ||
      !PayFor(p, {{offer->ItemID, count}}, {{CapitalType(offer->CapitalType), int64_t(offer->SellValue) * count}}))
    return;
  if (offer->DayLimit > 0) {
    Count<StoreDayLimits>(p, offer->ID, count);
  } else {
    // Unlimited offers come here too. Without a row for them, Count does nothing.
    Count<StoreWeekLimits>(p, offer->ID, count);
  }
  Give(p, {{offer->ItemID, count}});
  Count(p, Condition::Bought, count);
  p.Send(BoughtFromStore{.thing = offer->ItemID, .count = count});
}

static void BuyOnTheWay(Player& p, const BuyFromPedlar& wish) {
  auto offer = ConfigManager::Get<BackShopCfgLoader>()->GetConfig(wish.offer);
  const int count = wish.count;
  if (!offer || count > 999) return p.Error(NotPossibleNow);
  // Offers that name no currency cost gold.
  const CapitalType currency = offer->CapitalType > 0 ? CapitalType(offer->CapitalType) : Gold;
  const Amounts price{{currency, int64_t(offer->SellValue) * count}};
  // Asked ahead of PayFor so that the notice can name both the currency and the item.
  if (!CanPay(p, price)) {
    return p.Notice(
        "purse_lacks", {"capital_" + std::to_string(int(currency)), "name_" + std::to_string(offer->ItemID)});
  }
  if (!HasRoom(p, offer->ItemID, count) || !PayFor(p, {{offer->ItemID, count}}, price)) return;
  Give(p, {{offer->ItemID, count}});
  Count(p, Condition::Bought, count);
  p.Send(BoughtFromPedlar{.thing = offer->ItemID, .count = count});
}

ANSWERS {
  On<BuyFromStore>(Buy);
  On<BuyFromPedlar>(BuyOnTheWay);
  When(SceneEntered, ShowShopLimits);
  When(Midnight, FollowWeek);
  When(NewDay, [](Player& p) {
    // Resets only what was bought; the limit itself is renewed by ShowShopLimits.
    for (int row = 0; row < StoreDayLimits::Of(p).Count(); ++row)
      StoreDayLimits::Of(p).Set(row, &StoreDayLimits::bought, 0);
  });
}

}  // namespace sandbox
