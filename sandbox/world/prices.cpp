/*
 * Checks and takes prices and gives out rewards, both as lists of amounts in which a number below
 * 0 is a currency and any other an item. CanPay adds up equal entries and compares the sums with
 * purses and containers; HandOver takes them only after that check, and Pay also reports the money
 * as spent. Give fills purses up to the limit of their type, tries containers one after the other
 * and passes the rest to NoRoomFor. While Collect runs, Give only adds to the player's
 * `collected`.
 */
#include "sandbox/world/prices.h"

#include <algorithm>
#include <stdexcept>

#include "base/log.h"
#include "base/text.h"
#include "core/config/system_cfg.h"
#include "records/equipment.h"
#include "records/gains.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/deal.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/full_bags.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/player.h"
#include "sandbox/world/today.h"
#include "sandbox/world/view.h"
#include "sandbox/world/world.h"
#include "tables/homes.h"
#include "tables/item_kinds.h"
#include "tables/items.h"

namespace sandbox {

// CanPay has called this for each currency of a price before HandOver takes the first part, so a
// currency missing from the tables throws while the player still has everything.
static const std::string& PurseOf(const World& world, int currency) {  // returns the property that holds this money
  auto row = ConfigManager::Get<CapitalCfgLoader>()->GetConfig(currency);
  if (!row) throw std::runtime_error("no currency has the number " + std::to_string(currency));
  if (!world.tables.owned.contains(row->CapitalProp))
    throw std::runtime_error(row->CapitalProp + " is money, and needs a + in content/sandbox/properties.tsv");
  return row->CapitalProp;
}

// Returns how much was invested in an item: gems, rerolls, levels. Random differences between new items don't count.
static std::tuple<bool, int64_t, int64_t, int> WorkIn(Item& thing) {
  constexpr std::string_view byItself[] = {"Grade", "FightPower", PieceLuck::Record, WingLuck::Record};
  const auto isWork = [&](std::string_view name) { return std::ranges::count(byItself, name) == 0; };
  int64_t marks = 0;
  // One mark for each property that is neither 0 nor empty, and below one for each row of a
  // record: 3 such properties and a record of 2 rows make 5.
  for (auto& [name, value] : thing.Properties(ServerObject::Owner))
    marks += isWork(name) && value != Variant(0) && value != Variant("");
  for (auto& [name, rows] : thing.AllRecords())
    if (isWork(name)) marks += std::ssize(rows);
  // Tuples compare from left to right, so an item with 9 marks but no gem is taken before one with
  // a gem and a single mark.
  return {thing.HasGem(), marks, thing.Long(prop::Level) + thing.Get(prop::Exp) + thing.Long(prop::UpgradeCoin),
      thing.Get(prop::Grade)};
}
void TakePlainest(View& bag, int thing, int count) {
  // The items are gathered first, because Take may change the container while a loop still walks
  // through it. If there are fewer than `count`, all are taken and nobody is told, so the amount
  // has to be checked before.
  std::vector<Ref<Item>> found;
  for (auto& [slot, item] : bag.Items())
    if (item->configId == thing) found.push_back(item);
  std::ranges::stable_sort(found, {}, [](auto& item) { return WorkIn(*item); });
  for (auto& item : found) {
    // For 5 pieces from stacks of 3 and 4, this takes 3 and then 2; later stacks give 0.
    const int taken = std::min(count, item->Amount());
    if (taken > 0) bag.Take(item->slot, taken);
    count -= taken;
  }
}

static std::map<int, int64_t> SumsOf(const Amounts& price) {
  // Without the sums, a player with 5 pieces could pass a check for 3 and 4 of the same thing. The
  // map is sorted, so currencies, being below 0, come before items.
  std::map<int, int64_t> sums;
  for (auto [thing, count] : price) sums[thing] += count;
  return sums;
}
// True if the price is in gold and the player read it before midnight. Today it may be free, sold out or different.
static bool IsOfYesterday(Player& p, const Amounts& price) {
  const auto isGold = [](const ThingCount& part) {
    return part.count > 0 && (part.thing == ThingOf(Gold) || part.thing == ThingOf(BoundGold));
  };
  if (!p.deal || std::ranges::none_of(price, isGold)) return false;
  if (!p.deal->isOfYesterday) p.deal->isOfYesterday = HasAskedYesterday(p);
  return p.deal->isOfYesterday;
}
bool CanPay(Player& p, const Amounts& price) {
  // An amount below 0 would turn into a gain in HandOver, which adds `-count`.
  if (std::ranges::any_of(price, [](auto& part) { return part.count < 0; }) || IsOfYesterday(p, price)) return false;
  const std::map<int, int64_t> sums = SumsOf(price);
  const auto lacking = std::ranges::find_if_not(sums, [&](auto& sum) {
    return (sum.first < 0 ? p.Long(PurseOf(p.world, CurrencyOf(sum.first))) : p.HomeOf(sum.first).Count(sum.first)) >=
        sum.second;
  });
  // The lacking thing with the lowest number, so a currency is named before an item.
  if (p.deal) p.deal->lacks = lacking == sums.end() ? 0 : lacking->first;
  return lacking == sums.end();
}
bool HandOver(Player& p, const Amounts& price) {
  if (!CanPay(p, price)) {
    if (p.deal) p.deal->FailToPay(price.Text());
    return false;
  }
  for (auto [thing, count] : SumsOf(price)) {
    if (thing < 0) {
      p.Add(PurseOf(p.world, CurrencyOf(thing)), -count);
    } else {
      TakePlainest(p.HomeOf(thing), thing, int(count));
    }
  }
  return true;
}
bool Pay(Player& p, const Amounts& price) {
  if (!HandOver(p, price)) return false;
  for (auto [thing, count] : SumsOf(price))
    if (thing < 0 && count > 0) {
      if (p.deal) {
        p.deal->Spend(CapitalType(CurrencyOf(thing)), count);
      } else {
        MoneySpent(p, CapitalType(CurrencyOf(thing)), count);
      }
    }
  return true;
}

void PayAtOnce(Player& p, const Amounts& price) {
  if (!Pay(p, price)) throw std::runtime_error(p.name + " can't pay " + price.Text());
}

std::string PriceNamed(std::string_view domain, std::string_view key) {
  std::string price = SystemValue(domain, key);
  if (price.empty()) price = ConfigManager::Get<GlobalCfgLoader>()->GetValue(domain, key);
  if (price.empty())
    throw std::runtime_error(Format("no table has the price {0} of {1}", {std::string(key), std::string(domain)}));
  return price;
}

ThingCount GoldFor(const Player& p, int64_t price) {
  // The two kinds are never mixed: with 99 bound gold and 50 gold, a price of 100 is asked in
  // gold, and CanPay refuses it.
  return {p.Long(prop::BindGoldCoin) >= price ? BoundGold : Gold, price};
}

static std::vector<View*> PlacesFor(Player& p, int thing) {  // the containers to try, in this order
  std::vector<View*> places{&p.HomeOf(thing), &p.Bag(LeftOver)};
  // Rewards may go there, but prices are never taken from there.
  if (places[0]->id == Bag) places.push_back(&p.Bag(Store));
  // On the cross server, rewards go into a container of their own. Items that players pay for go to their usual place.
  const bool isBought = p.deal && !p.ledger.Lost().empty();
  // Something already lost in this deal is taken as the sign of a purchase.
  if (p.client && p.client->IsOnCross() && !isBought) places.insert(places.begin(), &p.Bag(OfCrossServer));
  return places;
}
static int64_t RoomInPurse(const Player& p, int currency) {
  const std::string& purse = PurseOf(p.world, currency);
  const auto& names = p.world.tables.names;
  const bool isLong = names.Property(names.PropertyIndex(purse))->PropType == SC_TYPE_QWORD;
  const int64_t most = isLong ? INT64_MAX : INT32_MAX, has = p.Long(purse);
  // A purse of the smaller type with 2,147,483,000 has room for 647. Below 0, the subtraction
  // could overflow, so the full range is returned.
  return has > 0 ? most - has : most;
}
bool HasRoomForSome(Player& p, const Amounts& things) {
  return std::ranges::any_of(things, [&](const ThingCount& each) {
    if (each.thing < 0) return RoomInPurse(p, CurrencyOf(each.thing)) > 0;
    return std::ranges::any_of(PlacesFor(p, each.thing), [&](View* place) { return place->Room(each.thing) > 0; });
  });
}

void TellFull(Player& p, int thing, bool waits) {
  const int home = p.HomeOf(thing).id;
  if (home == Bag) return p.Error(waits ? WaitsBeside : BagFull);
  if (!waits) ++p.refusals;
  // this notice makes clients open the container, so that the player can make room; that would disturb in a fight
  p.Notice(home == RuneBag && !p.Get(prop::FightState) ? "system_92001053" : Format("bag_full_{0}", {home}));
}

void TellWaiting(Player& p, int thing) {
  // Looks again after the running step, because the thing may have left this place by then.
  p.world.After(0, {&p, [&p, thing] {
    if (p.Bag(LeftOver).Find(thing)) TellFull(p, thing, true);
  }});
}

void Give(Player& p, const Amounts& prizes) {
  Amounts things = p.collected ? prizes : WithUse(p, prizes);
  // An update may have removed an item that was promised earlier. The player still gets the others.
  std::string unknown;
  std::erase_if(things, [&](const ThingCount& each) {
    const bool isGone = each.thing >= 0 && !IsThing(each.thing);
    if (isGone) unknown += (unknown.empty() ? "" : ", ") + std::to_string(each.thing);
    return isGone;
  });
  // Throws only if nothing is left to give; otherwise the loss is just logged.
  if (!unknown.empty() && things.empty() && !p.collected) throw std::runtime_error("no table has the thing " + unknown);
  if (!unknown.empty()) LogWarning(Format("{0} goes without {1}, which no table has", {p.name, unknown}));
  if (p.collected) {
    p.collected->Add(things);
    return;
  }
  for (auto [thing, count] : things) {
    if (thing < 0) {
      // If 1000 are given and 647 fit, 353 go on to NoRoomFor.
      const int64_t fits = std::min(count, RoomInPurse(p, CurrencyOf(thing)));
      p.Add(PurseOf(p.world, CurrencyOf(thing)), fits);
      count -= fits;
    } else {
      for (View* place : PlacesFor(p, thing)) {
        if (count < 1) break;
        const int put = place->PutSome(thing, int(std::min<int64_t>(count, INT32_MAX)));
        count -= put;
        if (put > 0 && place->id == LeftOver) TellWaiting(p, thing);
        if (put > 0 && place->id == Store) p.Notice("waits_in_store");
      }
    }
    if (count > 0) NoRoomFor(p, {{thing, count}});
  }
}

Amounts Collect(Player& p, const std::function<void()>& step) {
  Amounts collected;
  // Calls can be nested: the inner one gets its own list, and the outer one continues afterwards.
  // The pointer must be put back before `collected` goes out of scope.
  Amounts* outer = std::exchange(p.collected, &collected);
  Guarded(step);
  p.collected = outer;
  return collected;
}

// True for titles and for boxes with a choice. Clients open their window as soon as they lie in the bag. Another
// message would open it twice.
static bool OffersItself(const ThingCount& each) {
  constexpr int opensWindow = 3;  // and all higher values
  const auto row = ConfigManager::Get<ItemMainCfgLoader>()->GetConfig(each.thing);
  return row && row->Popup >= opensWindow && (row->Type == ItemKinds::Batch || row->Type == ItemKinds::Title);
}

void Reward(Player& p, const Amounts& prizes) {
  Amounts things = WithUse(p, prizes);
  Give(p, things);
  // Only the message leaves these out; Give has already handled them.
  std::erase_if(things, OffersItself);
  if (!p.collected && !things.empty()) p.Send(GainsThings{.things = things.Text()});
}

}  // namespace sandbox
