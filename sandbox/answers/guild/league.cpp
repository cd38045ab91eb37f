#include "base/date_time.h"
#include "records/events.h"
#include "records/instances.h"
#include "records/screens.h"
#include "records/sides.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/coins.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/look.h"
#include "tables/guild_league.h"

namespace sandbox {

// The league: once a week guilds meet in two rounds, and the one with most wins wears the crown. Guilds of other
// valleys, whom the server leads, fill it up, so that nobody is left without a rival.

namespace {
constexpr int Nobody = 3, Open = 2;
constexpr int Flag = 18031;  // of the npc table
constexpr const char* Rivals[] = {
    "Wild Geese", "Night Owls", "River Carps", "Old Oaks", "Lamplighters", "Stone Cats", "Mill Crows", "Rain Coats"};

// A match as it stands, also while nobody is there: the next who come go on with it, and its end decides it like that.
struct LeagueSide {
  FIELD(int, resources);
  FIELD(int, kills);
  FIELD(int, deaths);
  FIELD(int, flags);
};
struct LeagueScore {
  FIELD(LeagueSide, red);
  FIELD(LeagueSide, blue);
  FIELD(std::vector<int>, holders);  // of the places
  FIELD(int64_t, start);
  LeagueSide& Of(int camp) { return camp == BlueSide ? blue : red; }
};
// Who has gathered more, then who has felled more; when that is the same, too, the red ones, who stood higher before.
std::strong_ordering Compare(const LeagueScore& score) {
  return std::pair(score.red.resources, score.red.kills) <=> std::pair(score.blue.resources, score.blue.kills);
}
struct League {
  FIELD(int64_t, champion);  // below 0: of another valley
  FIELD(int, streak);
  FIELD(int, crowned);       // the day of it, since 30 December 1899
  FIELD(int, phase);         // as it was seen last, and the week of that
  FIELD(int64_t, week);
  // who meets, in the order of the first minute: whatever guilds do meanwhile, nobody gets another rival
  FIELD(std::vector<int64_t>, tonight);
  FIELD(std::vector<int64_t>, wins);     // whose, as often as they have won
  FIELD(std::vector<int64_t>, played);   // round * 100 + match: these are decided
  FIELD(std::vector<int>, results);
  FIELD(ById<LeagueScore>, scores);      // by the match
  bool isWatched = false;
};
enum Phase { Before, First, Rest, Second, After };

Ref<RuleCfg> Rule() { return FindRule(GuildLeagueCfgLoader::Event()); }

Phase PhaseOf(const World& world) {
  const auto& rounds = Rule()->Times().WeekTimes;
  const DateTime now = world.LocalTime();
  if (rounds.size() < 2 || now.DayOfWeek() != rounds[0].Week) return Before;
  const int64_t time = now.OfDay().milliseconds;
  int phase = Before;
  for (int64_t edge : {rounds[0].StartTime.milliseconds, rounds[0].FinishTime.milliseconds,
           rounds[1].StartTime.milliseconds, rounds[1].FinishTime.milliseconds})
    phase += time >= edge;
  return Phase(phase);
}

bool IsEvening(int phase) { return phase >= First && phase <= Second; }

std::string NameOf(World& world, int64_t guild) {  // "": it exists no more
  if (guild < 0) return Rivals[size_t(-guild - 1)];
  const GuildHouse* its = GuildOf(world, guild);
  return its ? its->name : "";
}
std::vector<int64_t> GuildsInOrder(World& world) {  // the champion first
  constexpr size_t least = 8, most = 20;
  const int64_t champion = world.State<League>().champion;
  std::vector<int64_t> all;
  if (!NameOf(world, champion).empty()) all.push_back(champion);
  for (int id : GuildsByRank(world)) if (id != champion && all.size() < most) all.push_back(id);
  for (int64_t rival = -1; rival >= -int64_t(std::size(Rivals)); --rival)
    if (rival != champion && (all.size() < least || all.size() % 4 != 0)) all.push_back(rival);
  return all;
}
struct Entrant { int64_t guild; std::string name; };
std::vector<Entrant> Entrants(World& world) {
  League& league = world.State<League>();
  if (league.tonight.empty() && IsEvening(PhaseOf(world))) league.tonight = GuildsInOrder(world);
  std::vector<Entrant> all;
  for (int64_t guild : league.tonight.empty() ? GuildsInOrder(world) : league.tonight)
    all.push_back({guild, NameOf(world, guild)});
  return all;
}

struct Match { Entrant a, b; int64_t key = 0; int result = Open; };
std::vector<Match> Matches(World& world, int round) {  // in the second round they change partners
  const League& league = world.State<League>();
  const auto all = Entrants(world);
  std::vector<Match> matches;
  for (size_t i = 0; i + 3 < all.size(); i += 4)
    for (auto [a, b] :
        round == 1 ? std::array{std::pair(0, 1), std::pair(2, 3)} : std::array{std::pair(0, 2), std::pair(1, 3)}) {
      Match match{all[i + size_t(a)], all[i + size_t(b)], round * 100 + int64_t(matches.size()), Open};
      auto known = std::ranges::find(league.played, match.key);
      if (known != league.played.end()) match.result = league.results[size_t(known - league.played.begin())];
      matches.push_back(match);
    }
  return matches;
}
std::vector<Match> Matches(World& world) { return Matches(world, PhaseOf(world) >= Second ? 2 : 1); }
std::optional<Match> MatchOf(Player& p) {
  for (const Match& match : Matches(p.world))
    if (GuildOf(p) && (match.a.guild == p.Long("GuildGuid") || match.b.guild == p.Long("GuildGuid"))) return match;
  return {};
}
void Decide(World& world, const Match& match, int result) {
  League& league = world.State<League>();
  if (std::ranges::count(league.played, match.key) > 0) return;
  league.played.push_back(match.key);
  league.results.push_back(result);
  league.wins.push_back(result == 0 ? match.a.guild : match.b.guild);
  for (auto& p : world.accounts.Playing())
    if (const int64_t his = p->Long("GuildGuid"); his == match.a.guild || his == match.b.guild) ShowEventsOfDay(*p);
}

// ---- what is told

void ShowState(Scene& scene) {  // whether one may go there
  const Phase phase = PhaseOf(scene.world);
  auto events = EventInfo::Of(scene);
  if (phase == First || phase == Second) events.Put({.rule = Rule()->ID, .status = 4, .start = scene.world.Now()});
  else events.RemoveOf(Rule()->ID);
}
void TellGuilds(Player& p) {
  constexpr int days = 6;
  const League& league = p.world.State<League>();
  std::vector<RecordRow> rows;
  for (const Entrant& each : Entrants(p.world)) {
    const bool isChampion = each.guild == league.champion;
    rows.push_back(LeagueGuilds{.guild = each.guild,
        .name = each.name,
        .streak = isChampion ? league.streak : 0,
        .winner = isChampion,
        .firstDay = isChampion ? league.crowned : 0,
        .lastDay = isChampion ? league.crowned + days : 0}
            .Cells());
  }
  p.SendVirtualRecord(LeagueGuilds::Record, rows);
}
void TellDay(Player& p) {
  if (p.scene) ShowState(*p.scene.Get());
  p.Send(LeagueDay{Rule()->Times().WeekTimes.at(0).Week});
}
void TellMatches(Player& p) {
  std::vector<RecordRow> rows;
  for (const Match& match : Matches(p.world))
    rows.push_back(LeagueMatches{.guildA = match.a.guild,
        .nameA = match.a.name,
        .guildB = match.b.guild,
        .nameB = match.b.name,
        .result = match.result}
            .Cells());
  p.SendVirtualRecord(LeagueMatches::Record, rows);
}

Amounts AmountsOf(const std::vector<ItemInfo>& things) {
  Amounts amounts;
  for (const ItemInfo& thing : things) amounts.push_back({InPurse(thing.configid), thing.number});
  return amounts;
}

// What the leader of the champions may give to one of them, once for each crown.
struct Given { FIELD(int, crowned); };  // the day of that crown
Amounts WinnersPrizeLeft(World& world) {
  const League& league = world.State<League>();
  auto prize = ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(league.streak);
  return prize && world.State<Given>().crowned != league.crowned ? AmountsOf(prize->priceItems) : Amounts();
}

void Crown(World& world) {
  League& league = world.State<League>();
  if (Ref<Player> leader = LeaderOf(world, league.champion))  // he has given it to nobody
    SendEarned(*leader, "league_champions", [&] {
      Give(*leader, WinnersPrizeLeft(world));
      world.State<Given>().crowned = league.crowned;
    });
  const auto all = Entrants(world);
  auto best = std::ranges::max_element(
      all, {}, [&](const Entrant& each) { return std::ranges::count(league.wins, each.guild); });
  if (!league.wins.empty() && best != all.end()) {
    const bool isOther = best->guild != league.champion;
    auto ended = isOther ? ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(league.streak) : nullptr;
    if (ended)
      for (auto& member : MembersOf(world, best->guild))
        SendLetter(*member, "letter_streak", Format("letter_streak_text#{0}", {league.streak}),
            AmountsOf(ended->killerPriceItems));
    league.streak = isOther ? 1 : league.streak + 1;
    league.champion = best->guild;
    league.crowned = world.Today();
    ListChanged<SeeGuildLevel>(world);  // with the grades of all
    if (Ref<Player> leader = LeaderOf(world, best->guild)) {
      Amounts things;
      const std::string shown = GuildLeagueCfgLoader::Setting("BestLeaderShow");
      for (std::string_view thing : SplitList(shown, ',')) things.push_back({ParseInt(thing), 1});
      SendLetter(*leader, "letter_crown", "letter_crown_text", things);
    }
  }
  league.tonight.clear();
  league.wins.clear();
  league.played.clear();
  league.results.clear();
  league.scores.clear();
}
void FinishFields(World& world, int round);
void EndRound(World& world, int round) {  // where no player was, somebody wins all the same
  FinishFields(world, round);
  const auto scores = world.State<League>().scores;
  for (const Match& match : Matches(world, round)) {
    if (match.result != Open) continue;
    int result = match.a.name.empty() ? 1 : match.b.name.empty() ? 0 : int((match.key + world.day) % 2);
    if (const auto score = scores.find(int(match.key)); score != scores.end() && Compare(score->second) != 0)
      result = Compare(score->second) < 0;
    Decide(world, match, result);
  }
}

// Rounds begin and end by the clock; what ended while the server was away is settled when it is back.
void Watch(World& world) {
  constexpr double every = 5;
  League& league = world.State<League>();
  const Phase phase = PhaseOf(world);
  const int before = std::exchange(league.phase, int(phase));
  const int64_t week = std::exchange(league.week, WeekNow(world));
  const bool isSameWeek = week == 0 || week == WeekNow(world);  // 0: the world is new
  if (before != phase || !isSameWeek) {
    if (IsEvening(before)) EndRound(world, 1);
    if (IsEvening(before) && (!IsEvening(phase) || !isSameWeek)) {
      EndRound(world, 2);
      Crown(world);
    }
    for (auto& p : world.accounts.Playing()) {
      TellGuilds(*p);
      TellDay(*p);
      ShowEventsOfDay(*p);  // the second round begins
    }
  }
  world.After(every, {&world, [&world] { Watch(world); }});
}
void Begin(World& world) { if (!std::exchange(world.State<League>().isWatched, true)) Watch(world); }

// ---- the fight: whoever holds more places gathers faster

struct LeagueField {  // ends with the server
  Match match;
  std::vector<Vec3> places;
  std::vector<Ref<SceneObject>> signs;  // that stand there
  std::vector<int> holds;  // seconds that the other side has stood there alone
  bool hasBegun = false;
  int64_t countedAt = 0;
  const Entrant& Of(int camp) const { return camp == BlueSide ? match.b : match.a; }
};
bool IsLeague(Scene& scene) { return !scene.State<LeagueField>().places.empty(); }
LeagueScore& ScoreIn(Scene& scene) {
  return scene.world.State<League>().scores[int(scene.State<LeagueField>().match.key)];
}
int Target() {
  const RuleList values = Rule()->RecursiveFindChildByExecute("condi_compare_value");
  return values.empty() ? 300 : ParseInt(values.front()->GetProp("compare_value2"));
}
bool IsRedAhead(Scene& scene) { return Compare(ScoreIn(scene)) >= 0; }
void ShowSides(Scene& scene) {
  LeagueField& field = scene.State<LeagueField>();
  auto info = LeagueInfo::Of(scene);
  for (int camp : {RedSide, BlueSide}) {
    const int players = int(std::ranges::count_if(scene.Players(), [&](auto& p) { return p->Int("Camp") == camp; }));
    int places = 0;
    for (const LeagueFlags& flag : LeagueFlags::Of(scene)) places += flag.holder == camp;
    info.Put({.camp = camp,
        .players = players,
        .places = places,
        .resources = ScoreIn(scene).Of(camp).resources,
        .guild = field.Of(camp).name});
  }
}
void Finish(Scene& scene) {
  const int winner = IsRedAhead(scene) ? RedSide : BlueSide;
  Decide(scene.world, scene.State<LeagueField>().match, winner == RedSide ? 0 : 1);
  EndEvent(scene, [winner](Player& p) { return p.Int("Camp") == winner; });
}
void FinishFields(World& world, int round) {
  for (const Ref<Scene>& scene : std::vector(world.Scenes()))
    if (IsLeague(*scene) && scene->State<LeagueField>().match.key / 100 == round && !IsOver(*scene)) Finish(*scene);
}
int64_t EndOf(Scene& scene) {  // of the round, at the latest
  return scene.Long("StartTime") + NumberIn(*EventOf(scene), "ExecuteTime") * int64_t(1000);
}
void Hold(Scene& scene) {
  constexpr float reach = 6;
  constexpr int patience = 3;
  if (IsOver(scene)) return;
  LeagueField& field = scene.State<LeagueField>();
  LeagueScore& score = ScoreIn(scene);
  auto flags = LeagueFlags::Of(scene);
  // whole ones; the rest counts next time
  const int seconds = field.countedAt ? int((scene.world.Now() - field.countedAt) / 1000) : 0;
  field.countedAt = field.countedAt ? field.countedAt + seconds * 1000 : scene.world.Now();
  for (size_t i = 0; i < field.places.size(); ++i) {
    int there = 0;  // the camp that stands there alone
    for (auto& p : scene.Players())
      if (p->IsShown() && !p->Int("Dead") && glm::distance(p->at, field.places[i]) < reach)
        there = there == 0 || there == p->Int("Camp") ? p->Int("Camp") : -1;
    const int holder = flags[int(i)].holder;
    field.holds[i] = there > 0 && there != holder ? field.holds[i] + 1 : 0;
    if (field.holds[i] >= patience) {
      flags.Set(int(i), &LeagueFlags::holder, there);
      field.signs[i]->Set("Camp", there);
      score.holders[i] = there;
      ++score.Of(there).flags;
    }
    if (flags[int(i)].holder != Nobody) score.Of(flags[int(i)].holder).resources += seconds;
  }
  ShowSides(scene);
  const bool isLate = scene.world.Now() > EndOf(scene);
  if (!isLate && score.red.resources < Target() && score.blue.resources < Target()) return scene.After(1, Hold);
  Finish(scene);
}

int SideOf(Player& p) {
  const auto match = MatchOf(p);
  return match && match->b.guild == p.Long("GuildGuid") ? BlueSide : RedSide;
}
// Nobody is felled where he wakes, nor strikes from there; and games know that there is nobody to strike.
void ShelterAtHome(Scene& scene) {
  constexpr double each = 0.25;
  constexpr float home = 9;
  for (auto& p : scene.Players()) {
    const Vec3 wakes = scene.place.Spawn(p->Int("Camp") == BlueSide ? "blue" : "red").at;
    const int isHome = glm::distance(p->at, wakes) < home;
    if (p->Int("PKArea") != isHome) p->Set("PKArea", isHome);
  }
  if (!IsOver(scene)) scene.After(each, ShelterAtHome);
}

constexpr double Introduction = 60;  // seconds; clients count them down
double Introduces(Scene& scene) {  // so long still
  return IsOver(scene) ? 0 : Introduction - double(scene.world.Now() - scene.Long("StartTime")) / 1000;
}
void BeginField(Scene& scene, const Match& match, const Player& first) {
  constexpr int places = 6;
  LeagueField& field = scene.State<LeagueField>();
  field.match = match;
  LeagueScore& score = ScoreIn(scene);
  score.holders.resize(places, Nobody);
  if (score.start == 0) score.start = scene.Long("StartTime");
  scene.Set("StartTime", score.start);
  EndsBy(scene, EndOf(scene));
  for (int i = 0; i < places; ++i) {
    const Vec3 at = scene.place.Spawn("flag_" + std::to_string(i + 1)).at;
    const int holder = score.holders[size_t(i)];
    field.places.push_back(at);
    field.holds.push_back(0);
    field.signs.push_back(scene.Add(Flag, at, 0, {{"Camp", holder}, {"CantBeAttack", 1}}));
    LeagueFlags::Of(scene).Add({.holder = holder, .x = at.x, .z = at.z});
  }
  for (int camp : {RedSide, BlueSide})  // rivals of other valleys stand at their places already
    if (field.Of(camp).guild < 0)
      for (int i = 0; i < 3; ++i) {
        const size_t place = size_t(camp == RedSide ? i : 5 - i);
        Ref<Player> rival = Bring(scene, WandererLike(first, i), field.places[place] + Vec3(1, 0, 1), camp);
        if (rival) rival->Set("GuildName", field.Of(camp).name);
      }
  ShowSides(scene);
  FightsIn(scene).isTruce = true;
  ShelterAtHome(scene);
  scene.After(std::max(0.0, Introduces(scene)), [](Scene& begun) {
    if (IsOver(begun)) return;
    FightsIn(begun).isTruce = false;
    Hold(begun);
  });
}
void Arrived(Player& p, const RuleCfg&) {
  constexpr double looksAround = 1;
  Scene& scene = *p.scene.Get();
  const auto match = MatchOf(p);
  if (match && !std::exchange(scene.State<LeagueField>().hasBegun, true)) BeginField(scene, *match, p);
  if (Introduces(scene) > 0)
    scene.After(looksAround, {&p, [&p, visit = p.cameAt](Scene& here) {
      if (!IsOver(here) && p.cameAt == visit) p.Send(ShowScreen{"LeagueLntroductionPanel"});
    }});
}
}  // namespace

// What the table has for his guild's group, the result and its place among the two.
static Amounts LeaguePrizes(Scene& scene, Player& p, const RuleCfg&, bool won) {
  const auto all = Entrants(p.world);
  const int place = int(std::ranges::find(all, p.Long("GuildGuid"), &Entrant::guild) - all.begin());
  const bool isFirst = IsRedAhead(scene) == (p.Int("Camp") == RedSide);
  auto prize = ConfigManager::Get<GuildLeaguePrizeCfgLoader>()->GetValue(place / 4, won, isFirst ? 1 : 2);
  std::vector<ItemInfo> coins;
  if (prize) Parse(prize->Prize, coins);
  return AmountsOf(coins);
}

// For some days whoever is in the guild that wears the crown gets something. False: not on that day, or he has it.
static bool FetchPrizeOf(Player& p, int day) {
  constexpr int days = 6;
  const League& league = p.world.State<League>();
  if (!GuildOf(p) || p.Long("GuildGuid") != league.champion || day < league.crowned || day >= league.crowned + days ||
      p.Int("KingPrizeDay") == day)
    return false;
  p.Set("KingPrizeDay", day);
  std::vector<ItemInfo> prize;
  Parse(GuildLeagueCfgLoader::Setting("BestMemberPrize"), prize);
  Reward(p, AmountsOf(prize));
  return true;
}

int GradeOf(World& world, int64_t guild) {
  constexpr int groupSize = 4;
  if (world.State<League>().crowned == 0) return guild_grade_unknow;
  const auto all = GuildsInOrder(world);
  return std::min<int>(guild_grade_a + int(std::ranges::find(all, guild) - all.begin()) / groupSize, guild_grade_d);
}

ANSWERS {
  On<SeeLeague>([](Player& p) {
    Begin(p.world);
    TellGuilds(p);
    TellDay(p);
  });
  On<SeeLeagueMatches>(TellMatches);
  On<SeeKing>([](Player& p) {
    const int64_t champion = p.world.State<League>().champion;
    Ref<Player> king = LeaderOf(p.world, champion);
    if (champion < 0) {  // somebody leads them, too
      const Wanderer who = WandererLike(p, int(-1 - champion));
      king = New<Player>(p.world, "", who.name, 0, champion, who.roleKey);
      GuildInfo info;
      info.card.m_guildName = NameOf(p.world, champion);
      info.card.m_guildCapName = who.name;
      info.card.m_guildGUID = champion;
      p.Send(info);
    }
    if (!king) return;
    p.Send(KingLooks{.profession = king->Int("Prof"),
        .roleKey = king->Int("RoleKey"),
        .weapon = SeenOn(*king, "Weapon"),
        .body = SeenOn(*king, "Body"),
        .wing = SeenOn(*king, "Wing"),
        .sex = king->Int("Sex"),
        .style = king->Int("Faction"),
        .head = king->Int("Head")});
  });
  On<FetchLeaguePrize>([](Player& p) { if (!FetchPrizeOf(p, p.world.Today())) p.Error(NotPossibleNow); });
  When(NewDay, [](Player& p) {
    SendEarned(p, "league_champions", [&] { FetchPrizeOf(p, p.world.Today() - 1); }, "letter_earned_yesterday");
  });
  On<GiveLeaguePrize>([](Player& p, const GiveLeaguePrize& wish) {  // once for each crown
    const League& league = p.world.State<League>();
    Ref<Player> who = p.world.accounts.WithGuid(wish.role);
    int& given = p.world.State<Given>().crowned;
    const bool may = GuildOf(p) && p.Long("GuildGuid") == league.champion && p.Int("GuildPosition") == guild_pos_leader;
    if (may && given == league.crowned) return p.Notice("guild_crown_given");
    const Amounts prize = WinnersPrizeLeft(p.world);
    if (!may || !who || who->Long("GuildGuid") != league.champion || prize.empty()) return p.Error(NotPossibleNow);
    given = league.crowned;
    Give(*who, prize);
    if (who->client) who->Notice("guild_crown_prize", {p.name});
  });

  When(SceneEnded, [](Scene& scene) {  // who comes then begins another match
    if (!IsLeague(scene) || !IsOver(scene)) return;
    scene.world.State<League>().scores.erase(int(scene.State<LeagueField>().match.key));
  });
  When(SceneLeft, [](Player& p, Scene& scene) {
    if (IsLeague(scene) && p.Int("PKArea") != 0) p.Set("PKArea", 0);
  });
  Event(EventDefine::GangsLeague,
      {.way = Way::Shared, .sides = Sides::Two, .isForGuilds = true, .mayCome = [](Player& p, const RuleCfg&) {
    const auto match = MatchOf(p);
    if (match && match->result == Open && p.world.LocalDate() - p.Real("GuildTime") >= 1) return true;
    p.Notice("guild_league_not_you");
    return false;
  }, .whose = [](Player& p) {
    return MatchOf(p) ? MatchOf(p)->key : 0;
  }, .came = Arrived, .prizes = LeaguePrizes, .ended = [](Scene& scene, Player& p, const RuleCfg&, bool) {
    const LeagueField& field = scene.State<LeagueField>();
    auto ranks = LeagueRanks::Of(p);
    ranks.Clear();
    const int first = IsRedAhead(scene) ? RedSide : BlueSide;
    for (int camp : {first, RedSide + BlueSide - first}) {
      const LeagueSide& side = ScoreIn(scene).Of(camp);
      ranks.Add({.kills = side.kills, .deaths = side.deaths, .guild = field.Of(camp).name, .flags = side.flags});
    }
  }, .side = SideOf});
  When(IsOverFor, [](Player& p, int event, bool& isOver) {
    if (event != Rule()->ID) return;
    const auto match = MatchOf(p);
    isOver |= match && match->result != Open;
  });
  When(Killed, [](SceneObject& who, SceneObject* by) {
    Ref<Scene> here = who.scene.Get();
    if (!here || who.configId != 0 || !IsLeague(*here) || IsOver(*here)) return;
    ++ScoreIn(*here).Of(who.Int("Camp")).deaths;
    if (by && MasterOf(*by).configId == 0) ++ScoreIn(*here).Of(MasterOf(*by).Int("Camp")).kills;
  });
  When(SceneEntered, [](Player& p) {
    Begin(p.world);
    ShowState(*p.scene.Get());
  });
  Word("league [ROUND]: it is the evening of the league, just after that round has begun", [](World& world, Args a) {
    const auto& rounds = Rule()->Times().WeekTimes;
    const auto& round = rounds.at(a.Int(0) == 2 ? 1 : 0);
    const DateTime now = world.LocalTime();
    const int64_t days = (round.Week - now.DayOfWeek() + 7) % 7,
                  wanted = days * LengthOfDay + round.StartTime.milliseconds - now.OfDay().milliseconds + 30'000;
    world.MoveClock(wanted < 0 ? wanted + 7 * LengthOfDay : wanted);
    for (double later : {2.0, 6.0, 12.0})  // clients hear of the new time by and by
      world.After(later, {&world, [&world] { for (auto& p : world.accounts.Playing()) TellDay(*p); }});
  });
}

}  // namespace sandbox
