#include "tables/souls.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/role/gains.h"
#include "sandbox/world/errors.h"

namespace sandbox {

// Souls join whoever has come far enough, a plain one every few levels. Better ones are made of them.

static Row<SoulMainCfg> SoulOf(const Item& thing) { return ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(thing.configId); }

ANSWERS {
  When(ThingMade, [](Player&, Item& thing) {
    auto soul = SoulOf(thing);
    if (!soul || thing.Record("AddPropRec").Count() > 0) return;
    thing.Set("Level", std::max(1, soul->Level));
    SetGains(thing, Unpack({soul->AddProp0, soul->AddProp1, soul->AddProp2, soul->AddProp3}));
  });
  When(LevelReached, [](Player& p, int level) {
    constexpr int from = 12, each = 3;
    constexpr std::array plain{20320001, 20320002};
    if (level < from || level % each != 0) return;
    const int soul = plain[size_t(level / each) % plain.size()];
    if (p.Bag(SoulBag).Put(soul)) p.Notice("soul_joins", {"name_" + std::to_string(soul)});
  });
  On(CLIENT_CUSTOMMSG_RESOLVE_SOUL, [](Player& p, Args a) {  // the soul bag, and a place in it
    Ref<Item> thing = a.Int(0) == SoulBag ? p.Bag(SoulBag).At(a.Int(1)) : nullptr;
    auto soul = thing ? SoulOf(*thing) : nullptr;
    if (!soul || soul->DecomposeCapitalType < 1) return p.Error(NotPossibleNow);
    const int worth = soul->DecomposeValue * std::max(1, thing->Amount());
    p.Bag(SoulBag).Remove(a.Int(1));
    Give(p, {{-soul->DecomposeCapitalType, worth}});
  });
}

}  // namespace sandbox
