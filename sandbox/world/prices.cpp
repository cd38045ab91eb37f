#include "sandbox/world/prices.h"

#include <algorithm>
#include <stdexcept>

#include "base/log.h"
#include "base/text.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/player.h"
#include "sandbox/world/view.h"
#include "tables/equipment.h"
#include "tables/items.h"
#include "tables/runes.h"
#include "tables/souls.h"

namespace sandbox {

static const std::string& PurseOf(int currency) {  // the property that says how much there is
  auto row = ConfigManager::Get<CapitalCfgLoader>()->GetConfig(currency);
  if (!row) throw std::runtime_error("no currency has the number " + std::to_string(currency));
  return row->CapitalProp;
}

static void TakeThings(View& bag, int thing, int count) {
  while (count > 0) {
    auto found = std::ranges::find_if(bag.Items(), [&](auto& entry) { return entry.second->configId == thing; });
    const int taken = std::min(count, found->second->Amount());
    bag.Take(found->first, taken);
    count -= taken;
  }
}

static std::map<int, int64_t> SumsOf(const Amounts& price) {
  std::map<int, int64_t> sums;
  for (auto [thing, count] : price) sums[thing] += count;
  return sums;
}
bool CanPay(Player& p, const Amounts& price) {
  if (std::ranges::any_of(price, [](auto& entry) { return entry.second < 0; })) return false;
  return std::ranges::all_of(SumsOf(price), [&](auto& sum) { return (sum.first < 0 ? p.Long(PurseOf(-sum.first)) : p.HomeOf(sum.first).Count(sum.first)) >= sum.second; });
}
bool Pay(Player& p, const Amounts& price) {
  if (!CanPay(p, price)) return false;
  const std::map<int, int64_t> sums = SumsOf(price);
  for (auto [thing, count] : sums) thing < 0 ? p.Add(PurseOf(-thing), -count) : TakeThings(p.HomeOf(thing), thing, int(count));
  for (auto [thing, count] : sums) if (thing < 0 && count > 0) MoneySpent(p, -thing, count);
  return true;
}

static bool IsThing(int id) {
  const auto isIn = [id](auto table) { return bool(table->GetConfig(id)); };
  return isIn(ConfigManager::Get<ItemMainCfgLoader>()) || isIn(ConfigManager::Get<EquipMainCfgLoader>()) || isIn(ConfigManager::Get<SoulMainCfgLoader>()) ||
         isIn(ConfigManager::Get<RuneMainCfgLoader>());
}

bool PayGold(Player& player, int64_t price) {
  constexpr int gold = -1, boundGold = -2;
  return Pay(player, {{boundGold, price}}) || Pay(player, {{gold, price}});
}

void Give(Player& p, const Amounts& things) {
  constexpr int LeftOver = 12, Store = 26, OfCrossServer = 27;  // nothing is lost as long as one of them has room
  for (auto [thing, count] : things) {
    if (thing < 0) { p.Add(PurseOf(-thing), count); continue; }
    if (!IsThing(thing)) throw std::runtime_error("no table has the thing " + std::to_string(thing));
    if (p.client && p.client->IsOnCross()) count -= p.Bag(OfCrossServer).PutSome(thing, int(count));
    if (count > 0) count -= p.HomeOf(thing).PutSome(thing, int(count));
    if (count > 0) p.Error(WaitsBeside);
    for (int view : {LeftOver, Store}) if (count > 0) count -= p.Bag(view).PutSome(thing, int(count));
    if (count > 0) LogWarning(Format("sandbox: {0} has no room for {1} of {2}", {p.name, count, thing}));
  }
}

void Reward(Player& p, const Amounts& things) {
  Give(p, things);
  p.Send(SERVER_CUSTOMMSG_GET_ITEM, {0, TextOf(things)});
}

std::string TextOf(const Amounts& things) {
  std::string text;
  for (auto [thing, count] : things) text += Format("{0}{1},{2}", {text.empty() ? "" : ";", thing, count});
  return text;
}

}  // namespace sandbox
