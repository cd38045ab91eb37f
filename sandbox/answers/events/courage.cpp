/*
 * Sells boosts in two kinds of event and applies them to damage. Both purchases check the event
 * and the limits, take the price through SellForFight, store the new count in a record of the
 * scene and end in TakeCourage. That replaces the player's bonus in the state of the scene and
 * makes Encouraged the factor that its fights use.
 */
#include "sandbox/answers/events/courage.h"

#include "core/config/system_cfg.h"
#include "records/instances.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "tables/inspirations.h"

// Attack boosts: players buy them in an event and do more damage until they leave.
namespace sandbox {
namespace {
struct Courage {
  using EndsWithServer = void;
  std::map<int64_t, float> more;
};  // of a scene: by the player's guid

// The factor is 1, which changes nothing, if no player stands behind the fighter or the player has
// no bonus.
double Encouraged(SceneObject& from, SceneObject&) {  // also for allies of the player
  auto* player = dynamic_cast<Player*>(&MasterOf(from));
  if (!player) return 1;
  auto& all = from.scene->State<Courage>().more;
  auto own = all.find(player->guid);
  return own == all.end() ? 1 : 1 + own->second;
}

// False outside events and after the end, so nobody pays for a boost that can't help any more.
bool IsKind(Player& p, EventDefine kind) {
  const Ref<RuleCfg> event = p.scene ? EventOf(*p.scene.Get()) : nullptr;
  return event && !IsOver(*p.scene.Get()) && EventDefine(event->Int("EventDefine")) == kind;
}

void Encourage(Player& p, int currency) {
  auto row = ConfigManager::Get<BuyBuffLoader>()->GetConfig(currency);
  // The currency also serves as an index into paidWith, hence the strict range.
  if (!row || currency < 0 || currency > 1 || !IsKind(p, EventDefine::NanTian)) return;
  CloneProps own = *CloneProps::Find(*p.scene.Get(), p.guid);
  if (own.inspired >= row->NumLimit) return p.Send(CourageBought{.result = CourageBought::TooMuch});
  // A Num of 0 means no separate limit for this currency; NumLimit applies to both together.
  if (row->Num > 0 && own.paidWith[size_t(currency)] >= row->Num)
    return p.Send(CourageBought{.result = CourageBought::TooMuchOfThis, .currency = currency});
  const ThingCount price = currency == 0 ? ThingCount(Silver, row->CapitalValue) : GoldFor(p, row->CapitalValue);
  if (!SellForFight(p, {price}, "courage")) return;
  ++own.inspired;
  ++own.paidWith[size_t(currency)];
  CloneProps::Of(*p.scene.Get()).Put(own);
  p.Send(CourageBought{.result = CourageBought::Bought});
  // Computed from the total, as TakeCourage overwrites: three boosts of 10 give 0.3.
  TakeCourage(p, float(own.inspired * row->AddBuff) / 100);
}

void EncourageForTrial(Player& p) {
  if (!IsKind(p, EventDefine::Trial)) return;
  CloneInspirations own = *CloneInspirations::Find(*p.scene.Get(), p.guid);
  // The number already bought selects the row with the next price.
  auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(own.count);
  const Amounts cost = row ? MoneyIn(row->Cost) : Amounts();
  if (cost.empty() || own.count >= ParseInt(SystemValue("InspireForTestBoss", "InspireMaxCount")))
    return p.Notice("system_91000017");
  if (!SellForFight(p, {GoldFor(p, cost.front().count)}, "courage")) return;
  ++own.count;
  constexpr float each = 0.1f;
  own.bonus = each * float(own.count);
  CloneInspirations::Of(*p.scene.Get()).Put(own);
  TakeCourage(p, own.bonus);
}
}  // namespace

void TakeCourage(Player& p, float more) {
  p.scene->State<Courage>().more[p.guid] = more;
  FightsIn(*p.scene.Get()).edge = Encouraged;
}

ANSWERS {
  On<BuyCourage>([](Player& p, const BuyCourage& wish) { Encourage(p, wish.currency); });
  On<BuyCourageForTrial>(EncourageForTrial);
}

}  // namespace sandbox
