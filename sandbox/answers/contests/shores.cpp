#include "properties/contests.h"
#include "records/contests.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/fight/strength.h"
#include "tables/contests.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"

// The two shores: a battle between two camps. Points give prizes during the battle, and ranks at its end.
namespace sandbox {
namespace {
void ShowFighters(Scene& scene, const Standings& all) {
  ShowRows<XianmoRank>(scene, all, [](const Standing& each) {
    return XianmoRank{.name = each.name,
        .kills = each.kills,
        .deaths = each.deaths,
        .score = int(each.score),
        .mostInARow = each.mostInARow,
        .fightPower = each.power,
        .camp = each.camp};
  });
}

// Gives each prize that the player's points have reached, once.
void ClaimTiers(Scene& shores, Player& p) {
  const int place = PlaceOf(shores, p);
  const int64_t score = place > 0 ? StandingsIn(shores)[size_t(place - 1)].score : 0;
  auto prizes = ConfigManager::Get<XianmoPrizeCfgLoader>();
  for (auto tier = prizes->NextAfter(p.Get(prop::FairyAutoScore), p.Get(prop::RuneSchedule));
      tier && tier->Score <= score; tier = prizes->NextAfter(tier->Score, p.Get(prop::RuneSchedule))) {
    p.Set(prop::FairyAutoScore, tier->Score);
    Reward(p, ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(tier->CommonDropID));
    if (const int64_t experience = ExperienceOf(*tier, p.Get(prop::Level)); experience > 0)
      GainExperience(p, experience);
  }
}
}  // namespace

ANSWERS {
  Event(EventDefine::FairyMagicBattlefield,
      {.way = Way::Waiting, .sides = Sides::Two, .entered = [](Player& p, const RuleCfg&) {
    p.Set(prop::FairyAutoScore, 0);
  }, .began = BeginContest, .prizes = ForStaying, .ended = [](Scene& shores, Player& p, const RuleCfg&, bool) {
    ClaimTiers(shores, p);  // for the last points, and for players who had lost their connection
  }});
  constexpr int each = 10;
  Contest(EventDefine::FairyMagicBattlefield,
      {.points = each, .show = ShowFighters, .prize = [](const RuleCfg&, int place) {
    return RuleUtils::GetFairyMailRankPrize(place);
  }});
  On<ClaimShorePrize>([](Player& p) {
    Ref<Scene> here = p.scene.Get();
    const Ref<RuleCfg> event = here && !IsOver(*here) ? EventOf(*here) : nullptr;
    if (event && EventDefine(event->Int("EventDefine")) == EventDefine::FairyMagicBattlefield) ClaimTiers(*here, p);
  });
}

}  // namespace sandbox
