#include "core/config/system_cfg.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/errors.h"
#include "tables/items.h"
#include "tables/potential.h"

namespace sandbox {

// Points that players spend on themselves, and jades that keep experience for them.

static Parts PointsToSpend(Player& p) {
  const bool has = p.Int("PropPoint") > 0 && p.Int("Level") >= ParseInt(SystemValue("prop_point", "need_level"));
  return has ? Parts{1} : Parts{};
}

ANSWERS {
  constexpr int onHero = 13, onTab = 216, onButton = 217, unspent = 208;
  for (int point : {onHero, onTab, onButton, unspent}) LightFor(point, 0, PointsToSpend);
  When(LevelReached, [](Player& p, int) {
    constexpr int each = 5;
    p.Add("PropPoint", each + std::clamp(p.Int("TransferProfessionLevel"), 0, 2));
  });
  When(Growing, [](Player& p, Gains& gains) {
    for (auto& [id, gain] : ConfigManager::Get<RolePropertyConversionCfgLoader>()->GetData())
      if (gain.Prof == 0 || gain.Prof == p.Int("Prof"))
        gains.Add(gain.DesProp, gain.Mul * float(p.Int(gain.Base + "Add")));
  });

  // Pairs of a value and how many points go into it.
  On(CLIENT_CUSTOMMSG_PROP_POINT, [](Player& p, Args a) {
    static const std::set<std::string> values{"StrAdd", "AgiAdd", "PhyAdd", "WitAdd"};
    std::map<std::string, int64_t> more;
    int64_t sum = 0;
    for (int i = 0; i + 1 < a.Count(); i += 2) {
      if (!values.contains(a.Text(i))) throw std::runtime_error("no points go into " + a.Text(i));
      const int points = a.HowMany(i + 1);
      more[a.Text(i)] += points;
      sum += points;
    }
    if (sum > p.Int("PropPoint")) return p.Error(NotPossibleNow);
    p.Add("PropPoint", -sum);
    for (auto& [value, points] : more) p.Add(value, points);
    Grow(p);
  });

  // The place of a full jade in the bag, and which of the ways to use it.
  On(CLIENT_CUSTOMMSG_REQ_USE_EXPJADE, [](Player& p, Args a) {
    Ref<Item> jade = p.Bag().At(a.Int(0));
    auto row = jade ? GameItemUtil::GetItemMainCfg(jade->configId) : nullptr;
    if (!row || a.Int(1) < 0 || a.Int(1) >= int(row->ExpJadeInfoList.size()) ||
        jade->Long("CurExp") < jade->Long("MaxExp"))
      return p.Error(NotPossibleNow);
    const ExpJadeInfo& way = row->ExpJadeInfoList[size_t(a.Int(1))];
    const bool isFree = way.cost < 1 || (way.VIPLevel > 0 && p.Int("VIPLevel") >= way.VIPLevel);
    if (!isFree && !Pay(p, {{Gold, way.cost}})) return p.Error(NotPossibleNow);
    const int64_t experience = jade->Long("MaxExp") * way.several;
    if (!p.Bag().Take(a.Int(0))) return;
    GainExperience(p, experience);
    ThingUsed(p, jade->configId, 1);
  });
}

}  // namespace sandbox
