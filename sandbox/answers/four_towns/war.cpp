#include "base/date_time.h"
#include "properties/four_towns.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/four_towns.h"
#include "records/scenes.h"
#include "records/screens.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/daily_activities.h"
#include "tables/event_rules.h"
#include "tables/event_shows.h"
#include "tables/territory.h"

namespace sandbox {

// The war over the four towns: once a week the four best guilds fight each other, masked, each with its own colour. A
// guild that destroys the keep of a town holds it until another guild does. At the end it owns the town for a week.
// Bands controlled by the server fill up the war.

namespace {
constexpr int Camps = 4, Fighters = 3;  // fighters of each camp, with those of the server
constexpr const char* Rivals[Camps] = {"Salt Hats", "Bell Ringers", "Mill Rats", "Lamp Moths"};

struct Band {
  FIELD(int64_t, guild);  // below 0: a band of the server
  FIELD(std::string, name);
};
struct Towns {
  FIELD(ById<Band>, holders);
  // Who holds the towns in the current war. It ends like that, even if nobody is there.
  FIELD(ById<Band>, left);
  FIELD(std::vector<Band>, bands);  // the four bands of the latest war, by camp, as the ranking was at its beginning
  FIELD(int, day);                  // the day of that war
  FIELD(int, open);                 // the same day until the war is decided
  int wasOn = -1;
};
struct Deeds {
  std::string name;
  int camp = 0, kills = 0, deaths = 0, strongholds = 0;
};
struct WarField {
  using EndsWithServer = void;
  std::map<int64_t, Deeds> deeds;  // by the fighter's object ID
  bool hasBands = false, hasNews = false;
};

std::string NameOf(World& world, const Band& band) {  // the guild may have a new name
  const GuildHouse* guild = GuildOf(world, band.guild);
  return guild ? guild->name : band.name;
}
Ref<RuleCfg> Rule() {
  return FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("TerritoryWarPanel")));
}
bool IsOn(const World& world) { return Rule()->Times().IsOpen(world.LocalTime()); }

std::vector<Band> Strongest(World& world) {
  std::vector<Band> bands;
  for (int id : GuildsByRank(world))
    if (bands.size() < Camps) bands.push_back({id, GuildOf(world, id)->name});
  for (int i = 0; bands.size() < Camps; ++i) bands.push_back({-1 - i, Rivals[i]});
  return bands;
}
void Decide(World& world);
std::vector<Band> Bands(World& world) {  // the bands of the current war, or those that would fight now
  Towns& towns = world.State<Towns>();
  if (!IsOn(world)) return Strongest(world);
  if (towns.day != world.Today()) {
    Decide(world);
    towns.left.clear();
    towns.bands = Strongest(world);
    towns.day = world.Today();
  }
  towns.open = towns.day;
  return towns.bands;
}
int CampOf(Player& p) {
  const auto bands = Bands(p.world);
  auto own = std::ranges::find(bands, p.Get(prop::GuildGuid), &Band::guild);
  return GuildOf(p) && own != bands.end() ? int(own - bands.begin()) + 1 : 0;
}

// ---- rewards for holding a town

void ShowHolders(Player& p) {
  constexpr double week = 7 * 86'400;
  for (auto& [town, row] : ConfigManager::Get<TerritoryCityCfgLoader>()->GetData()) {
    auto& holders = p.world.State<Towns>().holders;
    const bool isHis = GuildOf(p) && holders.contains(town) && holders[town].guild == p.Get(prop::GuildGuid);
    if (isHis && !Has(p, row.BuffID)) AddBuff(p, row.BuffID, week);
    else if (!isHis) EndBuff(p, row.BuffID);
  }
}
void Hand(World& world, int town, const Band& band) {
  world.State<Towns>().holders[town] = band;
  auto row = ConfigManager::Get<TerritoryCityCfgLoader>()->GetConfigByCityID(town);
  if (row && band.guild > 0)
    for (auto& member : MembersOf(world, band.guild)) Guarded([&] { SendLetter(*member, row->PrizeMailID); });
}
// Ends the war. Bands of the server get the towns that nobody has taken.
void Decide(World& world) {
  Towns& towns = world.State<Towns>();
  if (std::exchange(towns.open, 0) == 0) return;
  std::vector<Band> rivals;
  for (const Band& band : towns.bands)
    if (band.guild < 0) rivals.push_back(band);
  if (rivals.empty()) rivals.push_back({-1, Rivals[0]});
  for (auto& [town, row] : ConfigManager::Get<TerritoryCityCfgLoader>()->GetData())
    Hand(world, town, towns.left.contains(town) ? towns.left[town] : rivals[size_t(town + towns.day) % rivals.size()]);
}

// ---- on the battlefield

void Take(World& world, int town, int camp) {  // `camp` 0: the keep was destroyed by nobody
  Towns& towns = world.State<Towns>();
  if (camp >= 1 && camp <= int(towns.bands.size())) towns.left[town] = towns.bands[size_t(camp - 1)];
  else towns.left.erase(town);
}
int CampThatHolds(World& world, int town) {  // 0 if nobody has taken it
  const Towns& towns = world.State<Towns>();
  const auto band = towns.left.find(town);
  if (band == towns.left.end()) return 0;
  const auto its = std::ranges::find(towns.bands, band->second.guild, &Band::guild);
  return its == towns.bands.end() ? 0 : int(its - towns.bands.begin()) + 1;
}

bool IsWar(Scene& scene) {
  const Ref<RuleCfg> event = EventOf(scene);
  return event && event == Rule();
}
SceneObject* KeepOf(Scene& scene, int config) {
  for (auto& [id, monster] : FightsIn(scene).monsters)
    if (monster.who->configId == config) return monster.who.get();
  return nullptr;
}

void Finish(Scene& scene) {
  std::set<int> holders;
  for (const StrongholdCamps& hold : StrongholdCamps::Of(scene)) holders.insert(hold.camp);
  Decide(scene.world);
  std::vector<Variant> towns;  // names of the towns and their new holders
  for (auto& [town, band] : scene.world.State<Towns>().holders)
    towns.insert(towns.end(), {"Territory_CityName_" + std::to_string(town), NameOf(scene.world, band)});
  for (auto& p : scene.Players()) p->Notice("four_towns_over", towns);
  EndEvent(scene, [holders](Player& p) { return holders.contains(p.Get(prop::Camp)); });
}

std::vector<Deeds> Ranked(Scene& scene) {
  std::vector<Deeds> all;
  for (auto& [id, deeds] : scene.State<WarField>().deeds) all.push_back(deeds);
  std::ranges::stable_sort(all, [](const Deeds& a, const Deeds& b) {
    return std::tuple(b.strongholds, b.kills, a.deaths) < std::tuple(a.strongholds, a.kills, b.deaths);
  });
  return all;
}
void TellDeeds(Scene& scene) {
  std::vector<RecordRow> rows;
  for (const Deeds& deeds : Ranked(scene))
    rows.push_back(
        TownFighters{.kills = deeds.kills, .deaths = deeds.deaths, .name = deeds.name, .strongholds = deeds.strongholds}
            .Cells());
  for (auto& p : scene.Players())
    if (p->client) p->SendVirtualRecord(TownFighters::Record, rows);
}

bool Watch(Scene& scene) {
  if (IsOver(scene)) return false;
  auto holds = StrongholdCamps::Of(scene);
  for (int i = 0; i < holds.Count(); ++i)
    if (SceneObject* keep = KeepOf(scene, holds[i].npc))
      holds.Set(i, &StrongholdCamps::health, keep->Get(prop::Dead) ? 0 : keep->Get(prop::HPRatio));
  if (std::exchange(scene.State<WarField>().hasNews, false)) TellDeeds(scene);
  return IsOn(scene.world) || (Finish(scene), false);
}

void Began(Scene& scene, const RuleCfg& event) {
  const DateTime now = scene.world.LocalTime();
  if (const auto end = event.Times().OpenUntil(now)) EndsBy(scene, scene.world.Now() + (*end - now).milliseconds);
  if (auto& bands = scene.world.State<Towns>().bands; bands.empty()) bands = Bands(scene.world);
  for (int one = 1; one <= Camps; ++one)
    for (int other = 1; other <= Camps; ++other)
      if (one != other) CampRelations::Of(scene).Add({.camp = one, .otherCamp = other});
  for (auto& create : event.RecursiveFindChildByExecute("exe_create_npc")) {
    const int config = RuleUtils::ConfigOf(*create);
    const auto town = ConfigManager::Get<TerritoryCityCfgLoader>()->GetConfigByTowerID(config);
    const bool isKeep = bool(town);
    const int camp = isKeep ? CampThatHolds(scene.world, town->CityID) : 0;
    PropertyList more{{"HPRatio", 100}, {"MoveSpeed", isKeep ? 0 : 1.6f}};
    if (isKeep) {
      more.emplace_back("StrongholdState", 1);
      StrongholdCamps::Of(scene).Add({.npc = config, .camp = camp, .health = 100});
    }
    if (camp) more.emplace_back("Camp", camp);
    scene.Add(config, RuleUtils::PlaceOf(*create), 0, more);
  }
  const RuleList timers = event.FindChildByExecute("op_timer");  // the walls around the camps
  FightsIn(scene).isTruce = true;
  scene.After(timers.empty() ? 0 : timers.front()->Int("interval") / 1000.0, [](Scene& later) {
    if (!IsOver(later)) FightsIn(later).isTruce = false;
  });
  scene.After(1, [](Scene& later) { later.Every(1, Watch); });
}

void Came(Player& p, const RuleCfg& event) {
  Scene& scene = *p.scene.Get();
  WarField& field = scene.State<WarField>();
  p.Set(prop::Anonymous, 1);
  constexpr double looksAround = 1;
  if (FightsIn(scene).isTruce && !IsOver(scene))
    scene.After(looksAround, {&p, [&p, visit = p.loginNumber](Scene& here) {
      if (!IsOver(here) && p.loginNumber == visit) p.Send(ShowScreen{"PlayIntroducePanel"});
    }});
  auto join = [&](Player& who) {
    field.deeds.try_emplace(who.id, Deeds{.name = who.name, .camp = who.Get(prop::Camp)});
  };
  join(p);
  field.hasNews = true;
  if (std::exchange(field.hasBands, true)) return;
  // the keeps get the level of the first player
  for (auto& [id, monster] : FightsIn(scene).monsters) {
    monster.who->Set(prop::Level, p.Get(prop::Level));
    Strengthen(*monster.who);
  }
  int number = 0;
  for (auto& born : event.FindChildByExecute("op_born")) {
    const int camp = born->Int("camp");
    const auto there =
        std::ranges::count_if(scene.Players(), [&](auto& other) { return other->Get(prop::Camp) == camp; });
    for (auto i = there; i < Fighters; ++i) {
      Ref<Player> who = Bring(scene, WandererLike(p, number++), RuleUtils::PlaceOf(*born), camp);
      who->Set({{"GuildName", scene.world.State<Towns>().bands[size_t(camp - 1)].name}, {"Anonymous", 1}});
      join(*who);
    }
  }
}

void Falls(Scene& scene, SceneObject& who, SceneObject* by) {
  constexpr double ruins = 4.5;  // seconds until the ruins disappear, see Bury
  WarField& field = scene.State<WarField>();
  SceneObject* doer = by ? &MasterOf(*by) : nullptr;
  const int camp = doer && doer->configId == 0 ? doer->Get(prop::Camp) : 0;
  field.hasNews = true;
  if (who.configId == 0) {
    ++field.deeds[who.id].deaths;
    if (camp) ++field.deeds[doer->id].kills;
    return;
  }
  auto holds = StrongholdCamps::Of(scene);
  if (const int row = holds.IndexOf(&StrongholdCamps::npc, who.configId); row >= 0) {
    holds.Set(row, &StrongholdCamps::camp, camp);
    holds.Set(row, &StrongholdCamps::taken, int(camp > 0));
    if (auto town = ConfigManager::Get<TerritoryCityCfgLoader>()->GetConfigByTowerID(who.configId))
      Take(scene.world, town->CityID, camp);
    if (camp) ++field.deeds[doer->id].strongholds;
    scene.After(ruins, {&who, [&who, camp](Scene& later) {
      constexpr double seen = 0.7;  // seconds until clients have created the keep, so that they change its colour
      if (IsOver(later)) return;
      AwaitBeasts(later, who.configId);
      later.After(seen, {&who, [&who, camp](Scene&) { who.Set(prop::Camp, camp); }});
    }});
  } else {
    int delay = 0;
    for (auto& create : EventOf(scene)->RecursiveFindChildByExecute("exe_create_npc"))
      if (RuleUtils::ConfigOf(*create) == who.configId) delay = create->Int("delay");
    scene.Set(prop::Temp64, scene.world.Now());
    scene.After(std::max(ruins, delay / 1000.0), {&scene, [config = who.configId](Scene& later) {
      later.Set(prop::Temp64, int64_t(0));
      AwaitBeasts(later, config);
    }});
  }
}

// ---- the week

// Shows the event of the day as open during the war.
void Offer(Player& p) {
  if (!p.scene) return;
  auto activity = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(21);
  auto all = DailyEvents::Of(p);
  const int row = activity ? all.IndexOf(activity->ID) : -1;
  const bool isOpen =
      activity && IsOn(p.world) && CampOf(p) > 0 && p.Get(prop::Level) >= activity->NeedLevel && !IsWar(*p.scene.Get());
  if (row >= 0 && (all[row].flag == ToDo) != isOpen) all.Set(row, &DailyEvents::flag, isOpen ? ToDo : NotNow);
}
void WatchWeek(World& world) {
  const int isOn = IsOn(world), before = std::exchange(world.State<Towns>().wasOn, isOn);
  if (isOn) Bands(world);
  else Decide(world);  // also a war that ended while the server was off
  for (auto& p : world.accounts.Playing()) {
    if (before != isOn) Offer(*p);
    ShowHolders(*p);  // the player may have left or joined a guild
  }
}
}  // namespace

ANSWERS {
  On<SeeTownHolders>([](Player& p) {
    TownHolders told;
    for (auto& [town, band] : p.world.State<Towns>().holders) told.holders.push_back({town, NameOf(p.world, band)});
    p.Send(told);
  });
  On<SeeWarGuilds>([](Player& p) {
    WarGuilds told;
    for (const Band& band : Bands(p.world)) told.guilds.push_back({int(band.guild), NameOf(p.world, band)});
    p.Send(told);
  });
  On<SeeWarResults>([](Player& p) {
    if (!p.scene || !IsWar(*p.scene.Get())) return;
    WarResults told;
    for (const Deeds& deeds : Ranked(*p.scene.Get()))
      told.fighters.push_back({deeds.kills, deeds.deaths, deeds.name, deeds.strongholds, deeds.camp});
    p.Send(told);
  });
  Event(EventDefine::FourCityWar,
      {.way = Way::Shared, .sides = Sides::Two, .isForGuilds = true, .mayCome = [](Player& p, const RuleCfg&) {
    return CampOf(p) > 0 || No(p, "four_towns_not_yours");
  }, .whose = [](Player& p) {  // players who leave their guild also leave the war
    return int64_t(GuildOf(p) != nullptr);
  }, .began = Began, .came = Came, .side = CampOf});
  When(Killed, [](SceneObject& who, SceneObject* by) {
    Ref<Scene> here = who.scene.Get();
    if (here && IsWar(*here) && !IsOver(*here)) Falls(*here, who, by);
  });
  When(GuildChanged, ShowHolders);
  When(SceneLeft, [](Player& p, Scene& scene) {
    if (IsWar(scene)) p.Set(prop::Anonymous, 0);
  });
  When(SceneEntered, [](Player& p) {
    p.world.Every(5, WatchWeek);
    Offer(p);
    ShowHolders(p);
  });
  Word("towns: moves the clock to the beginning of the war over the four towns", [](World& world, Args) {
    const auto& war = Rule()->Times().WeekTimes.at(0);
    const DateTime now = world.LocalTime();
    const int64_t days = (war.Week - now.DayOfWeek() + 7) % 7,
                  wanted = days * LengthOfDay + war.StartTime.milliseconds - now.OfDay().milliseconds + 30'000;
    world.MoveClock(wanted < 0 ? wanted + 7 * LengthOfDay : wanted);
  });
}

}  // namespace sandbox
