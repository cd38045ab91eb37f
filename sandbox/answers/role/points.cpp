/*
 * Hands out attribute points as players rise, lets them spend the points, and turns full jades
 * into experience. Unspent points are counted in PropPoint and spent ones in the values named by
 * allValues: rising in level or stage adds to the first, and SpendPoints moves points from there
 * to the others. The Growing handler turns spent points into gains through the conversion table.
 * It picks rows by the same profession test as ValuesFor, so a change to one test must be made to
 * the other too.
 */
#include "core/config/system_cfg.h"
#include "records/role.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/callings.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/needs.h"
#include "tables/items.h"
#include "tables/potential.h"
#include "tables/transfers.h"

namespace sandbox {

// Points that players spend on their attributes, and jades that store experience.

constexpr std::array allValues{"StrAdd", "AgiAdd", "PhyAdd", "WitAdd"};

static Parts PointsToSpend(Player& p) {
  const bool has =
      p.Get(prop::PropPoint) > 0 && p.Get(prop::Level) >= ParseInt(SystemValue("prop_point", "need_level"));
  return has ? Parts{1} : Parts{};
}

// Returns the attributes that are of use to the player's profession. Points can't go into others.
static std::set<std::string> ValuesFor(const Player& p) {
  // A row with Prof 0 counts for every profession. The table names an attribute without the
  // ending, so a Base of "Str" becomes "StrAdd".
  std::set<std::string> values;
  for (auto& [id, gain] : ConfigManager::Get<RolePropertyConversionCfgLoader>()->GetData())
    if (gain.Prof == 0 || gain.Prof == p.Get(prop::Prof)) values.insert(gain.Base + "Add");
  return values;
}
// Corrects roles from versions in which points could go into any attribute.
static void ReturnUselessPoints(Player& p) {
  const std::set<std::string> useful = ValuesFor(p);
  for (const char* value : allValues) {
    // A useful value counts as 0 here, so its points stay where they are.
    const int64_t points = useful.contains(value) ? 0 : p.Int(value);
    if (points < 1) continue;
    p.Set(value, 0);
    p.Add(prop::PropPoint, points);
  }
}

constexpr int RichStages = 2;  // stages of the profession that give one more point for each level
static void MakeUpForLevels(Player& p) {  // for the levels before this stage
  const int stage = p.Get(prop::TransferProfessionLevel);
  auto row = stage <= RichStages ? ConfigManager::Get<TransferProfessionCfgLoader>()->GetConfig(stage) : nullptr;
  // Levels above the stage's NeedLevel that were gained before the stage gave one point less each.
  // With NeedLevel 100 and a player who reaches the stage at level 104, this adds 4 points.
  if (row) p.Add(prop::PropPoint, std::max(0, p.Get(prop::Level) - row->NeedLevel));
}

ANSWERS {
  constexpr int onHero = 13, onTab = 216, onButton = 217, unspent = 208;
  LightFor({onHero, onTab, onButton, unspent}, 0, PointsToSpend);
  When(LevelReached, [](Player& p, int) {
    constexpr int each = 5;
    // Stage 0 gives 5 points, stage 1 gives 6, and stage 2 or any later one gives 7.
    p.Add(prop::PropPoint, each + std::clamp(p.Get(prop::TransferProfessionLevel), 0, RichStages));
  });
  When(CallingReached, MakeUpForLevels);
  When(Growing, [](Player& p, Gains& gains) {
    for (auto& [id, gain] : ConfigManager::Get<RolePropertyConversionCfgLoader>()->GetData())
      if (gain.Prof == 0 || gain.Prof == p.Get(prop::Prof))
        gains.Add(gain.DesProp, gain.Mul * float(p.Int(gain.Base + "Add")));
  });

  On<SpendPoints>([](Player& p, const SpendPoints& wish) {
    const std::set<std::string> useful = ValuesFor(p);
    std::map<std::string, int64_t> more;
    int64_t sum = 0;
    for (auto& [value, points] : wish.points) {
      if (!std::ranges::count(allValues, value)) throw std::runtime_error("no points go into " + value);
      if (!useful.contains(value)) return p.Notice("points_give_nothing");
      more[value] += points;
      sum += points;
    }
    // Compares the sum of the whole wish before anything changes, so a refused wish spends none of
    // its points.
    if (sum > p.Get(prop::PropPoint)) return p.Error(NotPossibleNow);
    p.Add(prop::PropPoint, -sum);
    for (auto& [value, points] : more) p.Add(value, points);
    Grow(p);
  });
  When(SceneEntered, ReturnUselessPoints);

  When(ThingOffered, [](Player& p, int thing, Need& need) {
    constexpr int jadesFrom = 55;  // level
    auto row = GameItemUtil::GetItemMainCfg(thing);
    if (!row || row->ExpJadeInfoList.empty()) return;
    if (p.Get(prop::Level) < jadesFrom) need.notYet = "system_92002101";
    // Comes second so that this reason replaces the one about the level if both apply.
    if (HasLearnedAll(p)) need.notYet = "experience_highest";
  });
  On<UseFullJade>([](Player& p, const UseFullJade& wish) {
    Ref<Item> jade = p.Bag().At(wish.jade);
    auto row = jade ? GameItemUtil::GetItemMainCfg(jade->configId) : nullptr;
    if (!row || wish.way < 0 || wish.way >= int(row->ExpJadeInfoList.size()) ||
        jade->Get(prop::CurExp) < jade->Get(prop::MaxExp))
      return p.Error(NotPossibleNow);
    if (HasLearnedAll(p)) return p.Notice("experience_highest");
    const ExpJadeInfo& way = row->ExpJadeInfoList[size_t(wish.way)];
    // A VIPLevel of 0 in the table means that no VIP level makes this way free. With cost 50 and
    // VIPLevel 4, a player of VIP level 3 pays 50 and one of level 4 pays nothing.
    const bool isFree = way.cost < 1 || (way.VIPLevel > 0 && p.Get(prop::VIPLevel) >= way.VIPLevel);
    if (!isFree && !Pay(p, {{Gold, way.cost}})) return p.Error(NotPossibleNow);
    // Counts from the jade's capacity: with MaxExp 1000 and `several` 2, the player gains 2000.
    const int64_t experience = jade->Get(prop::MaxExp) * way.several;
    if (!p.Bag().Take(wish.jade)) return;
    GainExperience(p, experience);
    ThingUsed(p, jade->configId, 1);
  });
}

}  // namespace sandbox
