#include "tables/vessels.h"

#include "records/vessels.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/treasures/treasures.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/items.h"

namespace sandbox {

// Charms: players unlock them one after the other, raise them with coins of their own, and give more with each
// inscription.

constexpr int firstCoin = 20, lastCoin = 23;
static bool IsShard(int thing) {
  auto row = GameItemUtil::GetItemMainCfg(thing);
  return row && row->DecomposeCapitalType >= firstCoin && row->DecomposeCapitalType <= lastCoin;
}

// Returns the price to unlock a charm, which may be free, or to raise an unlocked one. None if neither is possible.
static std::optional<Amounts> NextPrice(Player& p, const HorcruxCfg& vessel) {
  const int level = Vessels::Find(p, vessel.ID)->level;
  if (level > 0) {
    auto row = ConfigManager::Get<HorcruxPropCfgLoader>()->GetConfig(vessel.PropID);
    if (!row || level >= vessel.MaxLevel) return {};
    return Amounts{{CapitalType(row->CapitalType), row->Cost(level)}};
  }
  const HorcruxUnlock unlock(vessel);
  const auto other = Vessels::Find(p, unlock.what);
  if (unlock.kind == HorcruxUnlock::Gift) return Amounts{{unlock.what, unlock.count}};
  return unlock.kind == HorcruxUnlock::Vessel && other && other->level >= unlock.count ? std::optional(Amounts())
                                                                                       : std::nullopt;
}

// Returns the new progress of a line, in thousandths. Each inscription adds at least one point to what the line gives.
static int Written(int64_t whole, int before, int more) {
  const int points = GameItemUtil::GetPropertyValue(whole);
  if (points < 1) return before + more;
  const int next = points * before / 1000 + 1;
  return std::max(before + more, (next * 1000 + points - 1) / points);
}

static int MostOf(const HorcruxCfg& vessel, size_t line) { return line == 0 ? vessel.RProp1 : 1000; }
static std::vector<size_t> UnwrittenLines(const HorcruxCfg& vessel, const Vessels& own) {
  std::vector<size_t> lines;
  for (size_t line = 0; line < own.value.size(); ++line)
    if (own.value[line] < MostOf(vessel, line)) lines.push_back(line);
  return lines;
}

ANSWERS {
  constexpr int onPage = 16002, onMenu = 16012, function = 16;
  LightFor({onPage, onMenu}, function, [](Player& p) {
    Parts vessels;
    for (auto& [id, vessel] : ConfigManager::Get<HorcruxCfgLoader>()->GetData())
      if (auto price = NextPrice(p, vessel); price && CanPay(p, *price)) vessels.push_back(id);
    return vessels;
  });
  When(ThingOffered, [](Player& p, int thing, Need& need) {
    for (auto& [id, vessel] : ConfigManager::Get<HorcruxCfgLoader>()->GetData())
      if (const HorcruxUnlock unlock(vessel); unlock.kind == HorcruxUnlock::Gift && unlock.what == thing)
        need.Takes(function, Vessels::Find(p, id)->level > 0 ? 0 : unlock.count);
    if (IsShard(thing)) need.Takes(function, Need::Always);
    for (auto& [id, vessel] : ConfigManager::Get<HorcruxCfgLoader>()->GetData()) {
      const Vessels own = *Vessels::Find(p, id);
      if (std::ranges::count(vessel.EnchantmentItems, thing, &EnchantmentItem::ItemID))
        need.Takes(function, UnwrittenLines(vessel, own).empty() ? 0 : Need::Always);
    }
  });
  // Also locked charms, because clients only notice changes to existing rows.
  When(SceneEntered, [](Player& p) {
    for (auto& [id, vessel] : ConfigManager::Get<HorcruxCfgLoader>()->GetData())
      if (!Vessels::Has(p, id)) Vessels::Of(p).Put({.horcrux = id});
  });
  When(Growing, [](Player& p, Gains& gains) {
    for (const Vessels& own : Vessels::Of(p))
      if (auto vessel = ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(own.horcrux))
        gains.Add(HorcruxGains(*vessel, own.level, own.value));
  });

  On<WakeVessel>([](Player& p, const WakeVessel& wish) {
    auto vessel = ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(wish.vessel);
    const Vessels own = *Vessels::Find(p, wish.vessel);
    const auto price = vessel && own.level < 1 ? NextPrice(p, *vessel) : std::nullopt;
    if (!price || !Pay(p, *price)) return p.Error(NotPossibleNow);
    Vessels::Of(p).Put({.horcrux = vessel->ID, .level = 1});
    Grow(p);
  });
  On<RaiseVessel>([](Player& p, const RaiseVessel& wish) {
    auto vessel = ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(wish.vessel);
    Vessels own = *Vessels::Find(p, wish.vessel);
    const auto price = vessel && own.level > 0 ? NextPrice(p, *vessel) : std::nullopt;
    if (!price || !Pay(p, *price)) return p.Error(NotPossibleNow);
    ++own.level;
    Vessels::Of(p).Put(own);
    Grow(p);
  });
  On<WriteOnVessel>([](Player& p, const WriteOnVessel& wish) {
    auto vessel = ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(wish.vessel);
    Vessels own = *Vessels::Find(p, wish.vessel);
    if (!vessel || own.level < 1 || vessel->RandomAddRates.empty()) return p.Error(NotPossibleNow);
    const std::vector<size_t> lines = UnwrittenLines(*vessel, own);
    if (lines.empty() || !Pay(p, vessel->EnchantmentItems)) return p.Error(NotPossibleNow);
    const size_t line = OneOf(lines);
    const int64_t whole[] = {0, vessel->RProp2, vessel->RProp3, vessel->RProp4};
    const int more = OneOf(vessel->RandomAddRates);
    own.value[line] = std::min(MostOf(*vessel, line), Written(whole[line], own.value[line], more));
    Vessels::Of(p).Put(own);
    p.Send(VesselWritten{vessel->ID});
    Grow(p);
  });
  On<ResolveShards>([](Player& p, const ResolveShards& wish) {
    for (int place : std::set<int>(wish.things.begin(), wish.things.end())) {
      Ref<Item> shard = p.Bag().SeenAt(place);
      if (!shard || !IsShard(shard->configId)) return p.Error(NotPossibleNow);
      auto row = GameItemUtil::GetItemMainCfg(shard->configId);
      const int count = shard->KnownAmount();
      if (p.Bag().Take(place, count))
        Give(p, {{CapitalType(row->DecomposeCapitalType), int64_t(row->DecomposeCapitalNum) * count}});
    }
  });
}

}  // namespace sandbox
