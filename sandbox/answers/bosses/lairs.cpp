/*
 * Two events feed the state here. When a boss leaves its things, Remember puts the kill in front
 * of the world's LairKills, from which TellKillersOf and TellFinds answer requests. When a boss is
 * killed, OnKilled writes its return time into the AwayBosses of its scene, tells everybody who is
 * playing and sets a timer that calls those who await it. Away gathers the return times of the
 * scenes for TellTimes and LivingOn. Kills name a boss by its configId, while return times and
 * wishes go by its rule.
 */
#include "properties/bosses.h"
#include "sandbox/answers/bosses/lairs.h"

#include "base/date_time.h"
#include "records/bosses.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/keep_latest.h"
#include "tables/equipment.h"
#include "tables/event_rules.h"
#include "tables/items.h"

// Bosses: when they return, who wants to be told, and who has defeated them.
namespace sandbox {
namespace {

// `when` is world time in milliseconds and becomes local time only in TimeOf. `drop` is the most
// valuable thing that was left, or 0 if there was nothing; TellFinds leaves out kills with 0.
struct LairKill {
  FIELD(int64_t, when);
  FIELD(std::string, killer);
  FIELD(int, scene);
  FIELD(int, boss);
  FIELD(int, drop);
};
struct LairKills {  // of the world
  FIELD(std::vector<LairKill>, latest);
};
struct AwayBosses {  // of a scene: when each boss returns, by its rule
  FIELD(ById<int64_t>, until);
};

// Keeps the latest kills of each boss, and the latest with a find, so that one player can't push out the news of all
// others.
constexpr int ToldOfEach = 10, ToldOfFinds = 20;
// The new kill goes in front before the counting, which runs from the newest to the oldest. A kill
// stays if either limit allows it: the eleventh latest of a boss goes if it had no find, but stays
// while it is among the latest twenty finds.
void Keep(std::vector<LairKill>& kills, LairKill latest) {
  kills.insert(kills.begin(), std::move(latest));
  std::map<int, int> ofBoss;
  int finds = 0;
  std::erase_if(kills, [&](const LairKill& kill) {
    const bool isOfEach = ++ofBoss[kill.boss] <= ToldOfEach, isFind = kill.drop != 0 && ++finds <= ToldOfFinds;
    return !isOfEach && !isFind;
  });
}

void Remember(Player& killer, SceneObject& boss, const Amounts& left) {
  if (RuleOfBoss(boss.configId) == 0) return;
  // Doubling the colour makes room for gear between two colours: gear of colour 3 is worth 7,
  // another item of colour 3 is worth 6 and one of colour 4 is worth 8.
  auto worth = [](const ThingCount& left) {  // gear counts more than other items of the same colour
    if (auto piece = FindPiece(left.thing)) return 2 * piece->Color + 1;
    auto item = ConfigManager::Get<ItemMainCfgLoader>()->GetValue(left.thing);
    return item ? 2 * item->Color : 0;
  };
  const int best = left.empty() ? 0 : std::ranges::max_element(left, {}, worth)->thing;
  Keep(killer.world.State<LairKills>().latest,
      {.when = killer.world.Now(),
          .killer = killer.name,
          .scene = killer.scene->row.id,
          .boss = boss.configId,
          .drop = best});
  const std::string name = "name_" + std::to_string(boss.configId);
  // The reason is only asked for if nothing was left, and without one the general words below are
  // used. The kill is already kept by now, so players who won nothing are listed as killers too.
  if (const char* why = left.empty() ? WhyNothingFor(killer, boss) : nullptr)
    return killer.Notice("lair_won_but", {name, why});
  const bool isAlone = killer.scene->row.kind == SceneRow::Instance;  // the prizes then come from the event
  const char* words = !left.empty() ? (left.size() == 1 ? "lair_won_one" : "lair_won")
      : isAlone                     ? "lair_won_alone"
                                    : "lair_won_nothing";
  killer.Notice(words, {name, "name_" + std::to_string(best), int(left.size())});
}
std::string TimeOf(const World& world, const LairKill& kill, std::string_view format) {
  return DateTime(world.Local(kill.when)).ToString(format);
}

void TellKillersOf(Player& p, int boss) {
  BossKillers told;
  // The latest kills come first, as Keep puts them in front. The limit is needed here as well,
  // because finds can keep more than ten kills of one boss in the list.
  for (const LairKill& kill : p.world.State<LairKills>().latest)
    if (kill.boss == boss && told.killers.size() < ToldOfEach)
      told.killers.push_back({.time = TimeOf(p.world, kill, "MM-dd HH:mm"), .name = kill.killer});
  p.Send(told);
}
void TellFinds(Player& p) {
  BossFinds told;
  for (const LairKill& kill : p.world.State<LairKills>().latest)
    if (kill.drop != 0 && told.finds.size() < ToldOfFinds)
      told.finds.push_back({.date = TimeOf(p.world, kill, "MM-dd"),
          .time = TimeOf(p.world, kill, "HH:mm"),
          .killer = kill.killer,
          .scene = kill.scene,
          .boss = kill.boss,
          .thing = kill.drop});
  p.Send(told);
}

std::map<int, int64_t> Away(World& world) {
  std::map<int, int64_t> away;
  // Times that have passed stay in the map until the next kill overwrites them, so they are
  // skipped here. If two scenes hold the same rule, the later scene counts.
  for (auto& scene : world.Scenes())
    for (auto [rule, until] : scene->State<AwayBosses>().until)
      if (until > world.Now()) away[rule] = until;
  return away;
}
void TellTimes(Player& p) {
  BossTimes told;
  for (auto [rule, until] : Away(p.world)) told.away.push_back({.event = rule, .until = until});
  if (!told.away.empty()) p.Send(told);
}
std::vector<int32_t> LivingOn(World& world, int page) {
  const auto away = Away(world);
  std::vector<int32_t> living;
  for (auto& row : ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(page))
    if (!away.contains(row->ID)) living.push_back(row->ID);
  return living;
}

// True if the player couldn't enter today, or would win nothing.
bool IsCalledInVain(Player& p, int rule) {
  constexpr int valley = 1, house = 2;
  const int page = ConfigManager::Get<BossCloneLoader>()->GetConfigByID(rule)->PageType;
  if (page == valley) return p.Get(prop::Fatigue) >= BossAreas::MostTired;
  if (page == house) return p.Get(prop::VIPLevel) < BossAreas::GuestsFrom;
  const BossArea* area = BossAreas::OfPage(page);
  const bool isInside = area && p.scene && area->Has(p.scene->row.id);
  // Players who are already inside need no further entry, so used up entries don't matter to them.
  // With a PlayCount of 2 and 1 more by VIP, the call is in vain from 3 entries on.
  return area && !isInside && p.Int(area->entries) >= area->Setting("PlayCount") + AllowedByVip(p, area->moreEntries);
}

void OnKilled(SceneObject& who, SceneObject*) {
  Ref<Scene> here = who.scene.Get();
  const int rule = RuleOfBoss(who.configId);
  if (rule == 0 || !here || !FightsIn(*here).comeBack) return;
  const double absence = AbsenceOf(who);
  const int64_t until = here->State<AwayBosses>().until[rule] = who.world.Now() + int64_t(absence * 1000);
  for (auto& player : who.world.accounts.Playing()) player->Send(BossTimes{{{.event = rule, .until = until}}});
  constexpr double ahead = 20;  // seconds, so that players have time to get there
  // For an absence of 300 seconds the call goes out after 280, and for one of 15 seconds without
  // delay. Wishes and entries are looked up when the timer fires, so changes made meanwhile count.
  here->After(std::max(0.0, absence - ahead), {here.get(), [rule](Scene& later) {
    for (auto& player : later.world.accounts.Playing())
      if (AwaitedBosses::Has(player, rule) && !IsCalledInVain(*player, rule)) player->Send(BossComes{rule});
  }});
}
}  // namespace

ANSWERS {
  When(ThingsLeft, Remember);
  When(Killed, OnKilled);
  LatestFollowNames<LairKills, &LairKills::latest, &LairKill::killer>();
  On<AskBossTimes>(TellTimes);
  On<HearOfBoss>([](Player& p, const HearOfBoss& wish) {
    // IsCalledInVain reads the row of a rule without a check, so no wish for an unknown rule may
    // get into the list.
    if (!ConfigManager::Get<BossCloneLoader>()->GetConfigByID(wish.event)) return;
    if (wish.isWanted) AwaitedBosses::Of(p).Put({.rule = wish.event});
    else AwaitedBosses::Of(p).RemoveOf(wish.event);
  });
  On<AskBossFinds>(TellFinds);
  On<AskBossKillers>([](Player& p, const AskBossKillers& wish) { TellKillersOf(p, wish.boss); });
  On<AskBossKillersOfAll>([](Player& p, const AskBossKillersOfAll& wish) { TellKillersOf(p, wish.boss); });
  constexpr int snow = 5, tower = 6;  // the pages with their bosses
  On<AskBossesOfSnow>([](Player& p) { p.Send(BossesOfSnow{LivingOn(p.world, snow)}); });
  On<AskBossesOfTower>([](Player& p) { p.Send(BossesOfTower{LivingOn(p.world, tower)}); });
}

}  // namespace sandbox
