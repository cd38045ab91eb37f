#include "sandbox/answers/vip/vip.h"

#include "records/vip.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/shop/limits.h"
#include "sandbox/world/look_again.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/player.h"

namespace sandbox {

// A player's VIP level: how long it lasts, what it allows, and how it changes day by day.

bool IsVip(const Player& p, int level) {
  return p.Get(prop::VIPLevel) >= level && p.Real(prop::VIPEndDate) > p.world.LocalDate();
}
static int LevelNow(const Player& p) { return IsVip(p) ? p.Get(prop::VIPLevel) : 0; }

int AllowedByVip(Player& p, ActionType what) { return VipLimits::Find(p, int(what))->most; }

// Counted privileges have the number of an ActionType. They are reset at midnight.
struct VipBenefits {
  FIELD(int, level);
};  // the level whose benefits the player has now
// The state when the player's VIP time ended, because the clock may only have been ahead.
struct VipBefore {
  FIELD(double, end);
  FIELD(int, level);
  FIELD(int, exp);
};
static void RiseAgain(Player& p) {
  VipBefore& before = p.State<VipBefore>();
  if (before.end != p.Real(prop::VIPEndDate) || before.end <= p.world.LocalDate()) return;
  p.Set({{"VIPLevel", std::max(p.Get(prop::VIPLevel), before.level)}, {"VIPExp", before.exp}});
  before = {};
}
static int64_t MomentOf(const World& w, double date) {
  return std::llround((date - DaysOf(0)) * double(LengthOfDay)) - w.zone * 1000;
}
static void Allow(Player& p) {
  RiseAgain(p);
  const int level = LevelNow(p);
  if (level > 0) LookAgain(p, MomentOf(p.world, p.Real(prop::VIPEndDate)) + 1000, Allow);
  for (const VipPrivilegeCfg& privilege : ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges()) {
    if (privilege.ID == 0 || NameOf(ActionType(privilege.ID)).empty()) continue;
    auto value = privilege.Privileges.find(level);
    const int allowed = value == privilege.Privileges.end() ? 0 : ParseInt(value->second);
    VipLimits limit = *VipLimits::Find(p, privilege.ID);
    limit.most = allowed;
    VipLimits::Of(p).Put(limit);
  }
  ShowShopLimits(p);
  if (std::exchange(p.State<VipBenefits>().level, level) != level) VipChanged(p);
}
// Privilege 0 adds attack. The table has its power.
static void Strengthen(Player& p, Gains& gains) {
  constexpr float each = 1000;
  const int level = p.State<VipBenefits>().level;
  for (const VipPrivilegeCfg& privilege : ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges()) {
    if (privilege.ID != 0 || !privilege.Privileges.contains(level)) continue;
    const int power = GameItemUtil::GetFightPowerByPropList(std::vector<PropInfo>{{NumberOf("Atk"), each}});
    if (power > 0) gains.Add(prop::Atk, each * float(ParseInt(privilege.Privileges.at(level))) / float(power));
  }
}

// Adds VIP experience for a day with VIP, and takes some for a day without.
static void PassDay(Player& p, int64_t day) {  // `day` since 1970
  constexpr int first = 25569;
  auto levels = ConfigManager::Get<VipCfgLoader>();
  int level = p.Get(prop::VIPLevel);
  auto row = levels->GetLevelInfo(level);
  if (!row) return;
  const bool isVip = level > 0 && p.Real(prop::VIPEndDate) > double(day + first);
  if (VipBefore& before = p.State<VipBefore>(); !isVip && level > 0 && before.end != p.Real(prop::VIPEndDate))
    before = {.end = p.Real(prop::VIPEndDate), .level = level, .exp = p.Get(prop::VIPExp)};
  if (!isVip) GivesAway(p);
  int has = p.Get(prop::VIPExp) + (isVip ? row->Grow : -row->Deduction);
  while (has >= row->EXP && levels->GetLevelInfo(level + 1)) {
    has -= row->EXP;
    row = levels->GetLevelInfo(++level);
  }
  while (has < 0 && level > 0) has = (row = levels->GetLevelInfo(--level)) ? has + row->EXP : 0;
  // A trial of a higher level ends by itself, and keeps what the player has earned meanwhile.
  if (VipTrial& trial = p.State<VipTrial>(); trial.isOn && level > p.Get(prop::VIPLevel))
    trial.levelBefore += level - p.Get(prop::VIPLevel);
  p.Set({{"VIPLevel", level}, {"VIPExp", has}});
}

// Shows a row for each level, so that the player can see all gifts.
static void ShowGifts(Player& p) {
  for (auto& [level, gift] : ConfigManager::Get<VipGiftCfgLoader>()->GetData()) {
    if (!VipGiftsBought::Has(p, level)) VipGiftsBought::Of(p).Put({.vipLevel = level});
    if (!VipGiftsTaken::Has(p, level)) VipGiftsTaken::Of(p).Put({.vipLevel = level});
  }
}
void LengthenVip(Player& p, int level, double days) {
  const double now = p.world.LocalDate();
  p.Set({{"VIPLevel", std::max(p.Get(prop::VIPLevel), level)},
      {"VIPEndDate", std::max(now, p.Real(prop::VIPEndDate)) + days}});
  Allow(p);
}

static void BuyCard(Player& p, const BuyVipCard& wish) {
  struct Card {
    int level, days;
  };
  constexpr Card cards[] = {{4, 30}, {5, 90}, {6, 365}};
  auto price = ConfigManager::Get<VipCfgLoader>()->GetCardInfo(wish.card);
  if (!price || wish.card < 1 || wish.card > 3 || !Pay(p, {{Gold, price->Vipspend}})) return p.Error(NotPossibleNow);
  p.Set(prop::VIPProbationTime, int64_t(0));
  p.State<VipTrial>().isOn = false;
  Gets(p, "days as a VIP");
  LengthenVip(p, cards[wish.card - 1].level, cards[wish.card - 1].days);
  p.Notice("vip_days", {p.Get(prop::VIPLevel), int(std::round(p.Real(prop::VIPEndDate) - p.world.LocalDate()))});
}
static void BuyGift(Player& p, const BuyVipGift& wish) {
  auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(wish.vipLevel);
  const int row = VipGiftsBought::Of(p).IndexOf(wish.vipLevel);
  if (!gift || row < 0 || VipGiftsBought::Of(p)[row].bought > 0 || p.Get(prop::VIPLevel) < wish.vipLevel)
    return p.Error(NotPossibleNow);
  const Amounts things = gift->OnceGiftItems;
  if (!PayFor(p, things, {{Gold, gift->PriceBuy}})) return;
  VipGiftsBought::Of(p).Set(row, &VipGiftsBought::bought, 1);
  Give(p, things);
}
static void TakeGift(Player& p, const TakeDailyVipGift& wish) {
  auto gift = ConfigManager::Get<VipGiftCfgLoader>()->GetConfig(wish.vipLevel);
  const int row = VipGiftsTaken::Of(p).IndexOf(wish.vipLevel);
  if (!gift || row < 0 || VipGiftsTaken::Of(p)[row].taken > 0 || p.Get(prop::VIPLevel) != wish.vipLevel)
    return p.Error(NotPossibleNow);
  // one gift a day, even if a card raises the level meanwhile
  for (int each = 0; each < VipGiftsTaken::Of(p).Count(); ++each)
    VipGiftsTaken::Of(p).Set(each, &VipGiftsTaken::taken, 1);
  Give(p, gift->DayGiftItems);
}
static void BuyEntry(Player& p, const BuyVipEntry& wish) {
  VipLimits limit = *VipLimits::Find(p, wish.kind);
  if (limit.done >= limit.most) return p.Error(NotPossibleNow);
  ++limit.done;
  VipLimits::Of(p).Put(limit);
  switch (ActionType(wish.kind)) {
    case ActionType::VIP_TYPE_CLONE_GENIE: p.Add(prop::StageTempleCount, 1); break;
    case ActionType::VIP_TYPE_CLONE_EXP: AddEntries(p, EventDefine::NanTian, 1); break;
    case ActionType::VIP_TYPE_CLONE_SOUL: AddEntries(p, EventDefine::PaoXiao, 1); break;
    case ActionType::VIP_TYPE_MERIDIAN: AddEntries(p, EventDefine::HeroChallenge, 1); break;
    default: break;
  }
}

ANSWERS {
  On<BuyVipCard>(BuyCard);
  On<BuyVipGift>(BuyGift);
  On<TakeDailyVipGift>(TakeGift);
  On<BuyVipEntry>(BuyEntry);
  When(VipChanged, Grow);
  When(Growing, Strengthen);
  When(NewRole, Allow);
  When(SceneEntered, Allow);
  When(DaysPassed, [](Player& p, int days) {
    for (int64_t day = p.world.day - days; day < p.world.day;) PassDay(p, ++day);
  });
  When(NewDay, [](Player& p) {
    for (int row = 0; row < VipLimits::Of(p).Count(); ++row) VipLimits::Of(p).Set(row, &VipLimits::done, 0);
    Allow(p);
  });
  When(SceneEntered, ShowGifts);
  When(NewDay, [](Player& p) {
    for (int row = 0; row < VipGiftsTaken::Of(p).Count(); ++row)
      VipGiftsTaken::Of(p).Set(row, &VipGiftsTaken::taken, 0);
  });

  Word("vip LEVEL [DAYS]: makes the player a VIP for 30 days, or for DAYS; 0 ends it", [](Player& p, Args a) {
    const int level = a.Int(0);
    if (level < 0 || level > 9) throw std::runtime_error("levels are 0 to 9");
    p.Set({{"VIPLevel", level}, {"VIPEndDate", level > 0 ? p.world.LocalDate() + a.Int(1, 30) : 0.0}});
    Allow(p);
  });
}

}  // namespace sandbox
