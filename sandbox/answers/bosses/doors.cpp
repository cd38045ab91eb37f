#include "core/config/system_cfg.h"
#include "properties/bosses.h"
#include "records/bosses.h"
#include "sandbox/answers/bag/drops.h"
#include "sandbox/answers/bosses/lairs.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/look_again.h"
#include "sandbox/world/needs.h"
#include "tables/named.h"

// Who may enter a boss area, at what price, and for how long.
namespace sandbox {
namespace {

// ---- the VIP bosses, and bosses that a player meets alone

bool MayVisit(Player& p, const RuleCfg& event) {
  auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigByID(event.ID);
  if (row && p.Get(prop::Level) < row->Level) return No(p, "system_91000235", {row->Level});
  return p.Get(prop::VIPLevel) >= BossAreas::GuestsFrom || No(p, "text_ui_bosshome");
}
int FloorOf(const RuleCfg& event) { return event.Int("scene"); }
Amounts PriceOfVisit(Player& p, const RuleCfg& event) {
  auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigByID(event.ID);
  if (!row || row->NoVIPValue <= 0 || p.Get(prop::VIPLevel) >= row->VIPLevel) return {};
  if (p.Get(prop::PaidFloor) == FloorOf(event)) return {};
  return {GoldFor(p, row->NoVIPValue)};
}
// A tap on the map leads out of the house at once. So a paid floor stays open to the player for a while. Time offline
// doesn't count.
struct PaidVisit {
  FIELD(int64_t, leftAt);
  FIELD(int64_t, awaySince);  // 0: online
};
void BeginPaidVisit(Player& p, const RuleCfg& event) {
  if (!PriceOfVisit(p, event).empty()) p.Set(prop::PaidFloor, FloorOf(event));
}
void LeavePaidFloor(Player& p, Scene& scene) {
  if (scene.row.id == p.Get(prop::PaidFloor)) p.State<PaidVisit>().leftAt = p.world.Now();
}
void EndPaidVisit(Player& p) {
  if (p.IsAway()) return;
  PaidVisit& visit = p.State<PaidVisit>();
  const int64_t now = p.world.Now(), since = std::exchange(visit.awaySince, 0);
  if (since > 0) visit.leftAt += std::max<int64_t>(0, now - since);
  const int floor = p.Get(prop::PaidFloor);
  if (floor == 0 || (p.scene && p.scene->row.id == floor)) return;
  const int64_t until = visit.leftAt + TimeToKeepPlace;
  if (until > now) LookAgain(p, until, EndPaidVisit);
  else p.Set(prop::PaidFloor, 0);
}

int VisitsADay() { return ParseInt(SystemValue("singleboss", "singleBOSSMaxCount")); }

// ---- areas with a limited stay

bool IsInside(Player& p, const BossArea& area) { return p.scene && area.Has(p.scene->row.id); }

bool MayEnterArea(Player& p, const RuleCfg& event) {
  const BossArea& area = *BossAreas::Of(event);
  if (IsInside(p, area)) return true;
  if (p.Int(area.entries) >= area.Setting("PlayCount") + AllowedByVip(p, area.moreEntries))
    return No(p, "system_91000076");
  return !area.kills || p.Int(area.kills) < area.Setting("PlayBossCount") + AllowedByVip(p, area.moreKills) ||
      No(p, "richang_02");
}
Amounts PriceOfArea(Player& p, const RuleCfg& event) {
  const BossArea& area = *BossAreas::Of(event);
  const auto cost = BossAreas::CostOfNext(area, p.Int(area.entries));
  const bool isPaid = IsInside(p, area) || area.IsOpen(p.Int(area.anger));
  return isPaid || !cost ? Amounts() : Amounts{{cost->itemID, cost->itemCount}};
}
// Players who leave early, such as by a link in the chat, get the entry back and keep the anger. They can come back for
// the rest of the visit.
struct VisitedArea {
  FIELD(int, page);
};  // 0: none
void FollowVisit(Player& p, const BossArea* now) {
  const int page = now ? now->page : 0, before = std::exchange(p.State<VisitedArea>().page, page);
  const BossArea* left = before == page ? nullptr : BossAreas::OfPage(before);
  // after midnight this can be -1: the rest of yesterday's visit
  if (left && left->IsOpen(p.Int(left->anger))) p.Set(left->entries, p.Int(left->entries) - 1);
}

void BeginVisit(Player& p, const RuleCfg& event) {
  const BossArea& area = *BossAreas::Of(event);
  if (IsInside(p, area)) return;
  p.Add(area.entries, 1);
  if (!area.IsOpen(p.Int(area.anger))) p.Set(area.anger, 1);
  FollowVisit(p, &area);
}

void TellAnger(Player& p, const BossArea& area) {
  if (area.kind == EventDefine::FORBIDDEN_AREA) p.Send(ForbiddenAreaIsAngry{});
  else if (area.kind == EventDefine::LoseTower) p.Send(LostTowerIsAngry{});
  else p.Send(FrozenSnowIsAngry{});
}
bool IsFull(const Player& p, const BossArea& area) { return p.Int(area.anger) >= area.Setting("MaxAngerValue"); }
struct LastMoments {
  using EndsWithServer = void;
  int number = 0;
};  // of a player: only the latest countdown leads out
void HaveEnoughOf(Player& p) {  // also for players who return after a lost connection
  const BossArea* area = p.scene ? BossAreas::OfScene(p.scene->row.id) : nullptr;
  if (!area || !IsFull(p, *area)) return;
  TellAnger(p, *area);
  const int number = ++p.State<LastMoments>().number;
  p.scene->After(area->Setting("ExitCutDownTime"), {&p, [&p, area, number](Scene& here) {
    if (p.scene.Get().get() != &here || p.State<LastMoments>().number != number || !IsFull(p, *area)) return;
    StandUp(p, 0.5);
    p.Back();
  }});
}
bool Simmer(Scene& here) {
  const BossArea& area = *BossAreas::OfScene(here.row.id);
  for (auto& player : here.Players()) {
    if (player->IsLed() || !player->IsShown() || IsFull(*player, area)) continue;
    player->Add(area.anger, 1);
    HaveEnoughOf(*player);
  }
  return true;
}

// Each day a player can only win so much from bosses. Players who are too tired, or have defeated as many as the area
// allows, get nothing more.
std::optional<FindsADay> FindsFor(Player& p, const SceneObject& who) {
  auto finds = BossAreas::FindsOf(BossAreas::PageOf(who.configId));
  if (finds) finds->most += AllowedByVip(p, finds->more);
  return finds;
}

void MakeAngry(Player& p, const SceneObject& fallen) {
  const BossArea* area = p.scene ? BossAreas::OfScene(p.scene->row.id) : nullptr;
  const auto anger = area ? BossAreas::AngerOf(fallen.configId) : std::nullopt;
  if (!anger || IsFull(p, *area)) return;
  p.Set(area->anger, std::min(p.Int(area->anger) + *anger, area->Setting("MaxAngerValue")));
  HaveEnoughOf(p);
}

// Bosses that drop nothing for the player don't count.
void CountKill(Player& killer, SceneObject& who, Amounts& left) {
  MakeAngry(killer, who);
  const auto finds = FindsFor(killer, who);
  if (!finds || left.empty()) return;
  if (WhyNothingFor(killer, who)) left.clear();
  else killer.Add(finds->counted, 1);
}

// Lights a red point while the player can still meet bosses alone today.
void ShowVisits(Player& p) {
  constexpr int aloneIsNew = 1902;
  Light(p, aloneIsNew, p.Get(prop::VIPLevel) >= BossAreas::GuestsFrom && p.Get(prop::SingleBossCount) > 0);
}

// New players only know one boss of the valley and go to that one. Once they know several, they count as having made a
// choice.
void GoToChosen(Player& p) {
  const auto hearsOf = [&](const Row<BossCloneCfg>& row) {
    Ref<RuleCfg> event = FindRule(row->ID);
    return event && p.Get(prop::Level) >= BossAreas::LevelFor(event->Int("scene"));
  };
  constexpr int valley = 1;
  if (p.Get(prop::FirstWorldBoss) < 1 &&
      std::ranges::count_if(ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(valley), hearsOf) > 1)
    p.Set(prop::FirstWorldBoss, 1);
}

void BeginDay(Player& p) {
  p.Set({{"SingleBossCount", VisitsADay()}, {"Fatigue", 0}, {"ForbiddenAreaCount", 0}, {"LoseTowerCount", 0},
      {"LoseTowerBossCount", 0}, {"FrozenSnowCount", 0}, {"FrozenSnowBossCount", 0}, {"BossDefeatBuyDay", 0},
      {"DefeatBuyCounts", 0}});
  for (int page : {4, 5, 6})  // the rest of yesterday's visit takes no entry of today
    if (const BossArea& area = *BossAreas::OfPage(page);
        area.IsOpen(p.Int(area.anger)) && p.State<VisitedArea>().page != page)
      p.Set(area.entries, -1);
  ShowVisits(p);
}

// Bosses that a player meets alone are always there. But players who had no entries left waited for the new day, so it
// is announced to them.
constexpr int firstAlone = 20301, lastAlone = 20309;
void BeginNewDay(Player& p) {
  const bool waited = p.client && p.Get(prop::SingleBossCount) <= 0;
  BeginDay(p);
  for (int event = firstAlone; waited && event <= lastAlone; ++event)
    if (AwaitedBosses::Has(p, event)) p.Send(BossComes{event});
}
}  // namespace

const char* WhyNothingFor(Player& p, const SceneObject& beast) {
  const auto finds = FindsFor(p, beast);
  return finds && p.Int(finds->counted) >= finds->most ? finds->over : nullptr;
}

bool IsThrownOut(const Player& p) {
  constexpr int halfAMinute = 15;  // anger rises by one every two seconds
  const BossArea* area = p.scene ? BossAreas::OfScene(p.scene->row.id) : nullptr;
  return area && p.Int(area->anger) >= area->Setting("MaxAngerValue") - halfAMinute;
}

ANSWERS {
  Event(EventDefine::WorldBoss, {.way = Way::Ground});
  Event(EventDefine::BossHome,
      {.way = Way::Ground, .mayCome = MayVisit, .price = PriceOfVisit, .entered = BeginPaidVisit});
  When(SceneLeft, LeavePaidFloor);
  // The server may end before it moves the player out.
  When(WentAway, [](Player& p) {
    if (p.scene) LeavePaidFloor(p, *p.scene.Get());
    p.State<PaidVisit>().awaySince = p.world.Now();
  });
  When(WasCutOff, [](Player& p, int64_t at) { p.State<PaidVisit>() = {at, at}; });
  When(SceneEntered, EndPaidVisit);
  for (auto land : {EventDefine::FORBIDDEN_AREA, EventDefine::LoseTower, EventDefine::Frozen_Snow})
    Event(land, {.way = Way::Ground, .mayCome = MayEnterArea, .price = PriceOfArea, .entered = BeginVisit});
  for (int event = firstAlone; event <= lastAlone; ++event)
    Event(event, {.mayCome = [](Player& p, const RuleCfg& rule) {
      return MayVisit(p, rule) && (p.Get(prop::SingleBossCount) > 0 || No(p, "system_91000076"));
    }, .entered = [](Player& p, const RuleCfg&) {
      p.Add(prop::SingleBossCount, -1);
      ShowVisits(p);
    }});
  Event(Named::FirstLair, {.ended = [](Scene&, Player& p, const RuleCfg&, bool won) {
    if (won) p.Set(prop::FirstWorldBoss, 1);
  }});

  On<EnterBossHouse>([](Player& p, const EnterBossHouse& wish) { EnterEvent(p, wish.event); });
  When(SceneMade, [](Scene& scene) {
    if (BossAreas::OfScene(scene.row.id)) scene.Every(2, Simmer);
  });
  When(ThingsFound, CountKill);
  When(HasNothingFor,
      [](Player& p, SceneObject& who, bool& hasNothing) { hasNothing |= WhyNothingFor(p, who) != nullptr; });
  When(ThingOffered, [](Player&, int thing, Need& need) {  // lanterns, the price of the Unlit Wood
    constexpr int forbiddenLand = 4;
    const auto cost = BossAreas::CostOfNext(*BossAreas::OfPage(forbiddenLand), 0);
    if (cost && cost->itemID == thing) need.Takes(LairsFunction, Need::Always);
  });
  When(SceneEntered, ShowVisits);
  When(VipChanged, ShowVisits);
  When(SceneEntered, [](Player& p) { FollowVisit(p, BossAreas::OfScene(p.scene->row.id)); });
  When(SceneEntered, GoToChosen);
  When(SceneEntered, HaveEnoughOf);
  When(LevelReached, [](Player& p, int) { GoToChosen(p); });
  When(NewRole, BeginDay);
  When(NewDay, BeginNewDay);
}

}  // namespace sandbox
