#include "records/vip.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/shop/limits.h"
#include "sandbox/world/player.h"
#include "tables/vip.h"

namespace sandbox {

// A player's VIP level: how long it is valid, and what it lets him do.

static double Today(const World& world) { return double(world.Now() + world.zone * 1000) / LengthOfDay + 25569; }  // since 30 December 1899

// Privileges that are counted have the number of an ActionType. What was done counts until midnight.
static void Allow(Player& p) {
  const int level = p.Real("VIPEndDate") > Today(p.world) ? p.Int("VIPLevel") : 0;
  Records limits = p.Record("VIPLimitRec");
  for (const VipPrivilegeCfg& privilege : ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges()) {
    if (privilege.ID == 0 || NameOf(ActionType(privilege.ID)).empty()) continue;
    auto value = privilege.Privileges.find(level);
    const int allowed = value == privilege.Privileges.end() ? 0 : ParseInt(value->second);
    const int row = limits.Find(0, privilege.ID);
    row < 0 ? void(limits.Add({privilege.ID, 0, allowed})) : limits.Set(row, 2, allowed);
  }
  ShowShopLimits(p);
}

// A row for each level, so that the player sees what he may take.
static void ShowGifts(Player& p) {
  for (auto& [level, gift] : ConfigManager::Get<VipGiftCfgLoader>()->GetData()) {
    if (!VipGiftsBought::Has(p, level)) VipGiftsBought::Of(p).Add({.vipLevel = level});
    if (!VipGiftsTaken::Has(p, level)) VipGiftsTaken::Of(p).Add({.vipLevel = level});
  }
}
static void GiveGifts(Player& p, const std::vector<VipGiftCfg::AwardItem>& gifts) {
  for (const auto& gift : gifts) Give(p, {{gift.ItemID, gift.ItemCount}});
}
static void Lengthen(Player& p, int level, double days) {
  const double now = Today(p.world);
  p.Set({{"VIPLevel", std::max(p.Int("VIPLevel"), level)}, {"VIPEndDate", std::max(now, p.Real("VIPEndDate")) + days}});
  Allow(p);
}

static void BuyCard(Player& p, Args a) {
  struct Card { int level, days; };
  constexpr Card cards[] = {{4, 30}, {5, 90}, {6, 365}};
  auto price = ConfigManager::Get<VipCfgLoader>()->GetCardInfo(a.Int(0));
  if (!price || a.Int(0) < 1 || a.Int(0) > 3 || !Pay(p, {{-1, price->Vipspend}})) return p.Error(NotPossibleNow);
  Lengthen(p, cards[a.Int(0) - 1].level, cards[a.Int(0) - 1].days);
}
static void BeginTrial(Player& p, Args a) {
  constexpr const char* states[] = {"FirstGiveVipCard", "GiveVipCard", "SecondGiveVipCard"};
  constexpr int ready = 1, taken = 2;
  const int trial = a.Int(0);
  if (trial < 1 || trial > 3 || p.Int(states[trial - 1]) != ready) return p.Error(NotPossibleNow);
  constexpr double hour = 1.0 / 24;
  p.Set(states[trial - 1], taken);
  Lengthen(p, trial, hour);
  p.Set("VIPProbationTime", p.world.Now() + LengthOfDay / 24);
}
static void BuyGift(Player& p, Args a) {
  auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(a.Int(0));
  const int row = VipGiftsBought::Of(p).IndexOf(a.Int(0));
  if (!gift || row < 0 || VipGiftsBought::Of(p)[row].bought > 0 || p.Int("VIPLevel") < a.Int(0) || !Pay(p, {{-1, gift->PriceBuy}})) return p.Error(NotPossibleNow);
  VipGiftsBought::Of(p).Set(row, &VipGiftsBought::bought, 1);
  GiveGifts(p, gift->OnceGiftItems);
}
static void TakeGift(Player& p, Args a) {
  auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(a.Int(0));
  const int row = VipGiftsTaken::Of(p).IndexOf(a.Int(0));
  if (!gift || row < 0 || VipGiftsTaken::Of(p)[row].taken > 0 || p.Int("VIPLevel") != a.Int(0)) return p.Error(NotPossibleNow);
  VipGiftsTaken::Of(p).Set(row, &VipGiftsTaken::taken, 1);
  GiveGifts(p, gift->DayGiftItems);
}
static void BuyEntry(Player& p, Args a) {
  Records limits = p.Record("VIPLimitRec");
  const int row = limits.Find(0, a.Int(0)), done = limits.Get(row, 1).GetInt();
  if (row < 0 || done >= limits.Get(row, 2).GetInt()) return p.Error(NotPossibleNow);
  limits.Set(row, 1, done + 1);
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_VIP_CARD_BUY, BuyCard);
  On(CLIENT_CUSTOMMSG_VIP_PROBATION, BeginTrial);
  On(CLIENT_CUSTOMMSG_VIP_EXCLUSIVE_GIFT_BAG_BUY, BuyGift);
  On(CLIENT_CUSTOMMSG_VIP_DAY_GIFT_BAG_GET, TakeGift);
  On(CLIENT_CUSTOMMSG_VIP_BUY_EVENT, BuyEntry);
  When(NewRole, [](Player& p) {
    constexpr int taken = 2;  // nobody has cards to give to newcomers
    p.Set({{"FirstGiveVipCard", taken}, {"GiveVipCard", taken}, {"SecondGiveVipCard", taken}});
    Allow(p);
  });
  When(SceneEntered, Allow);
  When(NewDay, [](Player& p) {
    Records limits = p.Record("VIPLimitRec");
    for (int row = 0; row < limits.Count(); ++row) if (limits.Get(row, 1).GetInt() != 0) limits.Set(row, 1, 0);
    Allow(p);
  });
  When(SceneEntered, ShowGifts);
  When(NewDay, [](Player& p) { for (int row = 0; row < VipGiftsTaken::Of(p).Count(); ++row) VipGiftsTaken::Of(p).Set(row, &VipGiftsTaken::taken, 0); });

  Word("vip LEVEL [DAYS]: for 30 days, or so many from now on; 0 ends it", [](Player& p, Args a) {
    const int level = a.Int(0);
    if (level < 0 || level > 9) throw std::runtime_error("levels are 0 to 9");
    p.Set({{"VIPLevel", level}, {"VIPEndDate", level > 0 ? Today(p.world) + a.Int(1, 30) : 0.0}});
    Allow(p);
  });
}

}  // namespace sandbox
