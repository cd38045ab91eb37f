/*
 * Runs a boss fight that players share during one fixed slot of the day, from entry to ranking.
 * When the scene begins, a timer is set to the end of the event's first slot; hits on the enemy
 * then add to the players' scores, which feed the list of ranks. Meanwhile players can buy courage
 * with gold, and the scene keeps how often each has bought. IsAgainstOne keeps purchases and
 * scores out of other scenes and out of a fight that is over.
 */
#include "base/date_time.h"
#include "core/config/system_cfg.h"
#include "records/challenges.h"
#include "records/daily.h"
#include "records/events.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/events/courage.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/sides.h"
#include "tables/challenges.h"
#include "tables/event_prizes.h"

// All players fight the same enemy at a fixed hour. Their ranks depend on the damage that they do.
namespace sandbox {
namespace {
constexpr int OfTheDay = 8001057;

bool IsAgainstOne(Scene& scene) {
  const Ref<RuleCfg> event = EventOf(scene);
  return event && !IsOver(scene) && EventDefine(event->Int("EventDefine")) == EventDefine::WorldChallenge;
}

void BeginAgainstOne(Scene& scene, const RuleCfg& event) {
  scene.goesOn = true;  // the ranks are those at the end of the hour, even if all players have left
  const auto& hours = event.Times().FixTimes;
  if (hours.empty()) return;
  const TimeSpan now = scene.world.LocalTime().OfDay();
  // A scene that begins after the slot has ended gets 0 instead of a negative time, so its end is
  // due at once.
  const int64_t left = std::max<int64_t>(0, hours[0].FinishTime.milliseconds - now.milliseconds);
  EndsBy(scene, scene.world.Now() + left);
  scene.After(double(left) / 1000, [](Scene& later) { EndEvent(later, false); });
}

void ShowDamage(Scene& scene, const Standings& all) {
  ShowRows<WorldChallengeRank>(scene, all, [](const Standing& each) {
    return WorldChallengeRank{.damage = each.score,
        .name = each.name,
        .level = each.level,
        .fightPower = each.power,
        .lastBlow = each.hasLastBlow};
  });
}

void TakeHeart(Player& p) {
  if (!p.scene || !IsAgainstOne(*p.scene.Get())) return;
  Scene& here = *p.scene.Get();
  WorldChallengeCourage own = *WorldChallengeCourage::Find(here, p.guid);
  auto row = ConfigManager::Get<InspireWorldChallengeCfgLoader>()->GetValue(own.count);
  const Amounts cost = row ? MoneyIn(row->Cost) : Amounts();
  // A count without a row leaves the cost empty and is refused here, so `row` can be used below
  // without another check.
  if (cost.empty() || own.count >= ParseInt(SystemValue("WorldChallenge", "InspireMaxCount")))
    return p.Notice("system_91000017");
  if (!SellForFight(p, {GoldFor(p, cost.front().count)}, "courage")) return;
  ++own.count;
  WorldChallengeCourage::Of(here).Put(own);
  // Passes the whole bonus, not the step. With an AddBuff of 0.1, the third purchase reads the row
  // for count 2, raises the count to 3 and passes 0.3.
  TakeCourage(p, row->AddBuff * float(own.count));
}
}  // namespace

ANSWERS {
  Event(EventDefine::WorldChallenge,
      {
          .way = Way::Shared,
          .mayCome = [](Player& p, auto&) { return EventsToday::Has(p, OfTheDay) || No(p, "system_91000222"); },
          .began = BeginAgainstOne,
          .came =
              [](Player& p, const RuleCfg&) {
    constexpr int helpers = 5;
    FillUp(p, helpers);
  },
          .prizes = [](Scene&, Player&, const RuleCfg&,
                        bool) { return Amounts(); },  // the prize for the rank comes by letter
      });
  Contest(EventDefine::WorldChallenge, {.show = ShowDamage, .prize = RuleUtils::GetRankPrize});
  On<BuyCourageAgainstOne>(TakeHeart);

  When(Hurt, [](SceneObject& who, SceneObject& by, int64_t health) {
    Ref<Scene> here = who.scene.Get();
    auto* player = dynamic_cast<Player*>(&MasterOf(by));
    if (who.configId == 0 || !here || !player || !IsAgainstOne(*here)) return;
    // Compares the blow with the HP that the target has at this moment. The flag is written anew
    // with each hit, so it describes the player's latest one.
    const bool isLast = health >= who.Get(prop::HP);
    Score(*here, *player, [&](Standing& own) {
      own.score += health;
      own.hasLastBlow = isLast;
    });
  });
}

}  // namespace sandbox
