#include "sandbox/answers/shop/orders.h"

#include <cmath>

#include "platform/device/secret.h"
#include "records/events.h"
#include "records/screens.h"
#include "records/shop.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/at_ease.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/player.h"
#include "tables/recharge.h"

namespace sandbox {

// Purchases with real money. The client names a product and gets an order. The channel reports when it is paid. Only
// the server knows contents and price.

static OrderedGoods GoodsOf(const RechargePropCfg& product) {
  return {.gold = product.IsPack() ? 0 : ParseInt(product.Gold),
      .firstGold = product.IsPack() ? 0 : ParseInt(product.FirstPayGold),
      .things = Things(product.ItemList).Text()};
}

static void WriteOrder(Player& p, const OrderProduct& wish) {
  // Orders of a player; a new one then replaces the oldest. Payments may come days later, so there is room for many.
  constexpr std::ptrdiff_t mostOpen = 1000;
  auto product = ConfigManager::Get<RechargePayCfgLoader>()->GetConfigByRechargeID(wish.product);
  if (!product || product->Type != wish.type) return p.Error(NotPossibleNow);
  for (const ItemInfo& item : product->ItemList)  // everything that costs real money must be of use at once
    if (!HasUseFor(p, item.configid, item.number)) return;
  PaymentOrderBook& book = p.world.State<PaymentOrderBook>();
  auto isHis = [&](auto& entry) { return entry.second.role == p.guid; };
  if (std::ranges::count_if(book.open, isHis) >= mostOpen) {
    const auto oldest = std::ranges::find_if(book.open, isHis);
    book.goods.erase(oldest->first);
    book.open.erase(oldest);
  }
  ++book.last;
  std::vector<int> extras;
  OrderWritten(p, product->ID, extras);
  const PaymentOrder& order = book.open[book.last] = {.name = std::to_string(book.last) + "-" + NewSecret(),
      .role = p.guid,
      .product = product->ID,
      .price = product->PayMoney,
      .extras = extras};
  book.goods[book.last] = GoodsOf(*product);
  if (!p.world.saveNow()) return p.Notice("not_saved");  // the player would pay at once
  p.Send(ProductOrdered{.order = order.name});
}

// Adds up payments in cents, so that two payments of 12.50 are 25.
struct PaidSoFar {
  FIELD(int64_t, cents);
};
static void CountPayment(Player& p, double price) {
  int64_t& cents = p.State<PaidSoFar>().cents;
  cents = std::max(cents, p.Get(prop::HasRecharge) * int64_t(100)) + std::llround(price * 100);
  p.Set(prop::HasRecharge, int(std::max<int64_t>(1, cents / 100)));
}

static void ShowFirstGift(Player& p) {  // lights a red point while the gift for the first payment waits
  constexpr int onTopUp = 22005;
  Light(p, onTopUp, p.Get(prop::HasRecharge) > 0 && FirstPaymentGift::Of(p)[0].taken != 1);
}

static void Credit(Player& p, int product, const OrderedGoods& goods, double price, std::vector<int> extras = {}) {
  if (extras.empty()) OrderWritten(p, product, extras);
  const bool isFirst = !BoughtProducts::Has(p, product);
  BoughtProducts::Of(p).Put({.product = product});
  for (const ThingCount& each : GameItemUtil::AnalyseItemString(goods.things)) Guarded([&] { Give(p, {each}); });
  Give(p, {{Gold, goods.gold + (isFirst ? goods.firstGold : 0)}});
  CountPayment(p, price);
  ShowFirstGift(p);
  OrderPaid(p, product, price);
  ExtrasPaid(p, extras);
}

bool CreditOrder(World& world, const std::string& name) {
  constexpr size_t mostPaid = 1000;
  auto& [open, goods, last, paid] = world.State<PaymentOrderBook>();
  auto found = std::ranges::find_if(open, [&](auto& entry) { return entry.second.name == name; });
  if (found == open.end()) return false;
  const auto product = ConfigManager::Get<RechargePayCfgLoader>()->GetConfigByRechargeID(found->second.product);
  const auto kept = goods.find(found->first);
  Ref<Player> role = world.accounts.WithGuid(found->second.role);
  // Otherwise the order stays, because the channel reports the payment again.
  if (!role || (!product && kept == goods.end())) return false;
  const PaymentOrder order = found->second;
  const OrderedGoods ordered = kept != goods.end() ? kept->second : GoodsOf(*product);
  goods.erase(found->first);
  open.erase(found);
  Credit(*role, order.product, ordered, order.price, order.extras);
  if (paid.size() >= mostPaid) paid.erase(paid.begin());
  paid.push_back(name);
  return true;
}
bool IsPaid(World& world, const std::string& name) {
  return std::ranges::count(world.State<PaymentOrderBook>().paid, name) > 0;
}

static void Invite(Player& p) {  // suggests a first purchase
  if (p.Get(prop::HasRecharge) < 1) p.Send(ShowScreen{"PromptInitialRechargeUIPanel"});
}

ANSWERS {
  On<OrderProduct>(WriteOrder);
  On<TakeFirstPaymentGift>([](Player& p) {
    auto gift = FirstPaymentGift::Of(p);
    if (p.Get(prop::HasRecharge) < 1 || gift[0].taken == 1) return p.Error(NotPossibleNow);
    if (gift.Count() == 0) gift.Add({.taken = 1});
    else gift.Set(0, &FirstPaymentGift::taken, 1);
    for (const ItemInfo& reward : ConfigManager::Get<RechargeCfgLoader>()->FirstRechargeRewards(p.Get(prop::Sex)))
      Give(p, {{reward.configid, reward.number}});
    ShowFirstGift(p);
  });
  When(SceneEntered, ShowFirstGift);
  When(LevelReached, [](Player& p, int level) {
    constexpr int invited = 16;
    if (level != invited || p.Get(prop::Level) != level) return;
    if (p.scene && p.scene->row.IsVisited()) WhenAtEase(p, Invite);
    else AfterHunt(p, Invite);
  });
  Word("buy PRODUCT: credits a product of buy_gold_cfg, as if it had been paid", [](Player& p, Args a) {
    auto product = ConfigManager::Get<RechargePayCfgLoader>()->GetConfigByRechargeID(a.Int(0));
    if (!product) throw std::runtime_error("there is no such product");
    Credit(p, product->ID, GoodsOf(*product), product->PayMoney);
  });
}

}  // namespace sandbox
