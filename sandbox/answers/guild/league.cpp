/*
 * Runs the weekly league from the clock and the stored League state. Entrants fixes the evening's
 * list of guilds, Matches derives the pairs from that list anew at each question, and Decide files
 * a result under the key of its match, so results make sense only while the list stays the same.
 * Watch compares phase and week with its latest check, lets EndRound settle open matches and, once
 * the evening is over, calls Crown, which picks the champion and clears the evening's data. The
 * prizes then depend on the champion, the streak and the day of the crown. Watch is started by the
 * handlers at the end, when a player opens the league or enters a scene.
 */
#include "base/date_time.h"
#include "properties/guild.h"
#include "records/instances.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/guild/league.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/coins.h"
#include "sandbox/world/errors.h"
#include "sandbox/world/seen_on.h"
#include "sandbox/world/today.h"
#include "tables/guild_league.h"

namespace sandbox {

// The league: once a week guilds fight each other in two rounds, and the one with most victories gets the crown. Guilds
// controlled by the server fill it up, so that every guild has an opponent.

namespace {
// The server's guilds have negative IDs: -1 is the first name and -8 the last. League::champion
// can hold such an ID, so another order renames a reigning champion, and a shorter list can leave
// its ID without a name. All eight are needed to fill the league when there are no guilds of
// players.
constexpr const char* Rivals[] = {
    "Wild Geese", "Night Owls", "River Carps", "Old Oaks", "Lamplighters", "Stone Cats", "Mill Crows", "Rain Coats"};

struct League {
  FIELD(int64_t, champion);  // below 0 if the server plays the guild
  // Crowns in a row for this champion: 1 after the first, and back to 1 when another guild wins.
  FIELD(int, streak);
  FIELD(int, crowned);  // the day, since 30 December 1899
  FIELD(int, phase);  // the phase and week at the latest check
  FIELD(int64_t, week);
  // The guilds of this evening, fixed in the first minute, so that the matches stay the same.
  FIELD(std::vector<int64_t>, tonight);
  FIELD(std::vector<int64_t>, wins);  // a guild for each victory
  FIELD(std::vector<int64_t>, played);  // round * 100 + match, for each decided match
  // Runs parallel to played: results[i] belongs to the match played[i]. 0 means that guild a won,
  // 1 that guild b did.
  FIELD(std::vector<int>, results);
  FIELD(ById<LeagueScore>, scores);  // by match
};
// The order matters: PhaseOf counts its way up to a phase, and IsEvening and Matches compare
// phases by size.
enum Phase { Before, First, Rest, Second, After };

// Any day but that of the first round is Before, so the phase goes from After, or even from
// Second, to Before at midnight.
Phase PhaseOf(const World& world) {
  const auto& rounds = LeagueRule()->Times().WeekTimes;
  const DateTime now = world.LocalTime();
  if (rounds.size() < 2 || now.DayOfWeek() != rounds[0].Week) return Before;
  const int64_t time = now.OfDay().milliseconds;
  // Each edge already passed adds one. With rounds from 20:00 to 20:20 and from 20:30 to 20:50,
  // two edges are passed at 20:25, which gives Rest. This needs edges in ascending order.
  int phase = Before;
  for (int64_t edge : {rounds[0].StartTime.milliseconds, rounds[0].FinishTime.milliseconds,
           rounds[1].StartTime.milliseconds, rounds[1].FinishTime.milliseconds})
    phase += time >= edge;
  return Phase(phase);
}

bool IsEvening(int phase) { return phase >= First && phase <= Second; }

std::string NameOf(World& world, int64_t guild) {  // "" if it no longer exists
  if (guild < 0) return Rivals[size_t(-guild - 1)];
  const GuildHouse* its = GuildOf(world, guild);
  return its ? its->name : "";
}
// Lists up to 20 guilds, then adds rivals until there are at least 8 and the number is a multiple
// of 4, because Matches works in groups of four. 5 guilds get 3 rivals, 9 guilds also get 3, and
// 20 get none.
std::vector<int64_t> GuildsInOrder(World& world) {  // the champion first
  constexpr size_t least = 8, most = 20;
  const int64_t champion = world.State<League>().champion;
  std::vector<int64_t> all;
  // A champion that has ended is left out here, and the others move up.
  if (!NameOf(world, champion).empty()) all.push_back(champion);
  for (int id : GuildsByRank(world))
    if (id != champion && all.size() < most) all.push_back(id);
  for (int64_t rival = -1; rival >= -int64_t(std::size(Rivals)); --rival)
    if (rival != champion && (all.size() < least || all.size() % 4 != 0)) all.push_back(rival);
  return all;
}
// The first call in the evening fixes the list. Outside the evening the order is worked out anew
// each time, unless tonight is still waiting for Crown to clear it. Names are looked up at each
// call, so a guild that ends during the evening keeps its place but has an empty name.
std::vector<LeagueMatch::Guild> Entrants(World& world) {
  League& league = world.State<League>();
  if (league.tonight.empty() && IsEvening(PhaseOf(world))) league.tonight = GuildsInOrder(world);
  std::vector<LeagueMatch::Guild> all;
  for (int64_t guild : league.tonight.empty() ? GuildsInOrder(world) : league.tonight)
    all.push_back({guild, NameOf(world, guild)});
  return all;
}

// In each group of four, round 1 pairs 0 with 1 and 2 with 3, round 2 pairs 0 with 2 and 1 with 3.
std::vector<LeagueMatch> Matches(World& world, int round) {  // the second round has other opponents
  const League& league = world.State<League>();
  const auto all = Entrants(world);
  std::vector<LeagueMatch> matches;
  for (size_t i = 0; i + 3 < all.size(); i += 4)
    for (auto [a, b] :
        round == 1 ? std::array{std::pair(0, 1), std::pair(2, 3)} : std::array{std::pair(0, 2), std::pair(1, 3)}) {
      // The key is the round and the index of the match: with 8 guilds, the third match of round 2
      // is 202. 20 guilds make 10 matches at most, so the rounds never share a key.
      LeagueMatch match{all[i + size_t(a)], all[i + size_t(b)], round * 100 + int64_t(matches.size())};
      auto known = std::ranges::find(league.played, match.key);
      if (known != league.played.end()) match.result = league.results[size_t(known - league.played.begin())];
      matches.push_back(match);
    }
  return matches;
}
// During the break this still gives round 1, so that its results can be seen until round 2 starts.
std::vector<LeagueMatch> Matches(World& world) { return Matches(world, PhaseOf(world) >= Second ? 2 : 1); }

// ---- messages

void ShowState(Scene& scene) {  // shows whether the event is open
  const Phase phase = PhaseOf(scene.world);
  auto events = EventInfo::Of(scene);
  const int rule = LeagueRule()->ID;
  enum { Running = 4, Rewards = 5 };
  if (phase == First || phase == Second) events.Put({.rule = rule, .status = Running, .start = scene.world.Now()});
  else if (const int row = events.IndexOf(rule); row >= 0) events.Set(row, &EventInfo::status, Rewards);
}
void TellGuilds(Player& p) {
  constexpr int days = 6;
  const League& league = p.world.State<League>();
  std::vector<RecordRow> rows;
  for (const LeagueMatch::Guild& each : Entrants(p.world)) {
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
  p.Send(LeagueDay{LeagueRule()->Times().WeekTimes.at(0).Week});
}
void TellMatches(Player& p) {
  std::vector<RecordRow> rows;
  for (const LeagueMatch& match : Matches(p.world))
    rows.push_back(LeagueMatches{.guildA = match.a.guild,
        .nameA = match.a.name,
        .guildB = match.b.guild,
        .nameB = match.b.name,
        .result = match.result}
            .Cells());
  p.SendVirtualRecord(LeagueMatches::Record, rows);
}

// The prize that the champions' leader can give to one member, once for each crown.
struct Given {
  FIELD(int, crowned);
};  // the day of that crown
// Empty if the prize for this crown has been given, or if the table has nothing for this streak.
Amounts WinnersPrizeLeft(World& world) {
  const League& league = world.State<League>();
  auto prize = ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(league.streak);
  return prize && world.State<Given>().crowned != league.crowned ? InPurse(prize->priceItems) : Amounts();
}

// Needs both rounds to be decided. The order counts: the old champions' leftover prize and the
// reward for ending their streak depend on values that are overwritten further down.
void Crown(World& world) {
  League& league = world.State<League>();
  if (Ref<Player> leader = LeaderOf(world, league.champion))  // the leader hasn't given the prize to anybody
    SendEarned(*leader, "league_champions", [&] {
      Give(*leader, WinnersPrizeLeft(world));
      world.State<Given>().crowned = league.crowned;
    });
  const auto all = Entrants(world);
  // On equal victories the first in the list wins, which favours the reigning champion and then
  // the higher rank. An ended guild counts as -1 and so loses even to a guild without a victory.
  auto best = std::ranges::max_element(all, {}, [&](const LeagueMatch::Guild& each) {
    return each.name.empty() ? -1 : int(std::ranges::count(league.wins, each.guild));  // no name: the guild has ended
  });
  if (!league.wins.empty() && best != all.end()) {
    const bool isOther = best->guild != league.champion;
    // Looks up the streak that was just broken, so this must come before streak is set to 1.
    auto ended = isOther ? ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(league.streak) : nullptr;
    if (ended)
      for (auto& member : MembersOf(world, best->guild))
        Guarded([&] {
          SendLetter(*member, "letter_streak", Format("letter_streak_text#{0}", {league.streak}),
              InPurse(ended->killerPriceItems));
        });
    league.streak = isOther ? 1 : league.streak + 1;
    league.champion = best->guild;
    // The day on which Crown runs, which is later than the evening itself if the server was off.
    // The days with prizes count from here.
    league.crowned = world.Today();
    ListChanged<SeeGuildLevel>(world);  // the list shows the grades of all guilds
    if (Ref<Player> leader = LeaderOf(world, best->guild)) {
      Amounts things;
      const std::string shown = GuildLeagueCfgLoader::Setting("BestLeaderShow");
      for (std::string_view thing : SplitList(shown, ',')) things.push_back({ParseInt(thing), 1});
      SendLetter(*leader, "letter_crown", "letter_crown_text", things);
    }
  }
  // Keys such as 101 come back every week. Anything left in played would make next week's matches
  // look decided, and an old tonight would keep the old guilds.
  league.tonight.clear();
  league.wins.clear();
  league.played.clear();
  league.results.clear();
  league.scores.clear();
}
void EndRound(World& world, int round) {  // matches without players get a winner, too
  FinishLeagueFights(world, round);
  // Read after FinishLeagueFights, so that its effect on the scores is included.
  const auto scores = world.State<League>().scores;
  for (const LeagueMatch& match : Matches(world, round)) {
    if (match.result != LeagueMatch::Open) continue;
    // An ended guild loses. Otherwise key and day choose: key 101 on day 4 gives 105 % 2 = 1, so b
    // wins. The same match gets the same answer all day.
    int result = match.a.name.empty() ? 1 : match.b.name.empty() ? 0 : int((match.key + world.day) % 2);
    // A score that isn't level overrides the choice above. Red is guild a and blue guild b: below
    // 0 means that blue leads, which gives 1.
    if (const auto score = scores.find(int(match.key)); score != scores.end() && Compare(score->second) != 0)
      result = Compare(score->second) < 0;
    Decide(world, match, result);
  }
}

// Begins and ends the rounds by the clock. Rounds that ended while the server was off are decided after its start.
void Watch(World& world) {
  League& league = world.State<League>();
  const Phase phase = PhaseOf(world);
  const int before = std::exchange(league.phase, int(phase));
  const int64_t week = std::exchange(league.week, WeekNow(world));
  const bool isSameWeek = week == 0 || week == WeekNow(world);  // 0: a new world
  if (before != phase || !isSameWeek) {
    // Also runs when round 1 has long been settled, for example from Second to After. That does no
    // harm, because EndRound skips decided matches.
    if (IsEvening(before)) EndRound(world, 1);
    // Another week counts as the end even if the phase is the same: a server stopped in First and
    // started a week later in First must still finish the old evening.
    if (IsEvening(before) && (!IsEvening(phase) || !isSameWeek)) {
      EndRound(world, 2);
      Crown(world);
    }
    for (auto& p : world.accounts.Playing()) {
      TellGuilds(*p);
      TellDay(*p);
      ShowEventsOfDay(*p);  // for the second round
    }
  }
}

}  // namespace

Ref<RuleCfg> LeagueRule() { return FindRule(GuildLeagueCfgLoader::Event()); }
// None for a player without a guild, or for a guild that isn't among the entrants.
std::optional<LeagueMatch> LeagueMatchOf(Player& p) {
  for (const LeagueMatch& match : Matches(p.world))
    if (GuildOf(p) && (match.a.guild == p.Get(prop::GuildGuid) || match.b.guild == p.Get(prop::GuildGuid)))
      return match;
  return {};
}
// Counts from 0. A guild that isn't among the entrants gets their number, one past the last place.
int LeaguePlaceOf(World& world, int64_t guild) {
  const auto all = Entrants(world);
  return int(std::ranges::find(all, guild, &LeagueMatch::Guild::guild) - all.begin());
}
// Compares resources first and then kills. If both are equal, a fight that still runs goes to red, because it had the higher rank.
std::strong_ordering Compare(const LeagueScore& score) {
  return std::pair(score.red.resources, score.red.kills) <=> std::pair(score.blue.resources, score.blue.kills);
}
// Both functions use the match key, so a score belongs to one round of one evening.
LeagueScore& ScoreOf(World& world, const LeagueMatch& match) { return world.State<League>().scores[int(match.key)]; }
void ForgetScore(World& world, const LeagueMatch& match) { world.State<League>().scores.erase(int(match.key)); }
// The first result stands; later calls for the same match do nothing. That lets EndRound go over a
// round again without counting a victory twice. A victory of a server guild is counted, too, so it
// can become champion.
void Decide(World& world, const LeagueMatch& match, int result) {
  League& league = world.State<League>();
  if (std::ranges::count(league.played, match.key) > 0) return;
  league.played.push_back(match.key);
  league.results.push_back(result);
  league.wins.push_back(result == 0 ? match.a.guild : match.b.guild);
  for (auto& p : world.accounts.Playing())
    if (const int64_t his = p->Get(prop::GuildGuid); his == match.a.guild || his == match.b.guild) ShowEventsOfDay(*p);
}

// Gives a member of the champions the reward for a day. Returns false if there is none for that day or the player has
// it already.
static bool ClaimPrizeOf(Player& p, int day) {
  // The crown counts for six days including its own: crowned on day 45000, it pays for 45000 to
  // 45005. What matters is the guild the player is in now, not the one on that day.
  constexpr int days = 6;
  const League& league = p.world.State<League>();
  if (!GuildOf(p) || p.Get(prop::GuildGuid) != league.champion || day < league.crowned ||
      day >= league.crowned + days || p.Get(prop::KingPrizeDay) == day)
    return false;
  p.Set(prop::KingPrizeDay, day);
  Reward(p, InPurse(GameItemUtil::AnalyseItemString(GuildLeagueCfgLoader::Setting("BestMemberPrize"))));
  return true;
}

// Four guilds share a grade: places 0 to 3 get the best, place 5 gives 5 / 4 = 1, the next one.
// Lower groups, and guilds beyond the 20 listed, get guild_grade_d. This follows the current
// ranking, not the list fixed for the evening.
int GradeOf(World& world, int64_t guild) {
  constexpr int groupSize = 4;
  if (world.State<League>().crowned == 0) return guild_grade_unknow;
  const auto all = GuildsInOrder(world);
  return std::min<int>(guild_grade_a + int(std::ranges::find(all, guild) - all.begin()) / groupSize, guild_grade_d);
}

ANSWERS {
  On<SeeLeague>([](Player& p) {
    p.world.Every(5, Watch);
    TellGuilds(p);
    TellDay(p);
  });
  On<SeeLeagueMatches>(TellMatches);
  On<SeeKing>([](Player& p) {
    const int64_t champion = p.world.State<League>().champion;
    Ref<Player> king = LeaderOf(p.world, champion);
    if (champion < 0) {  // guilds of the server have a leader, too
      const Wanderer who = WandererLike(p, int(-1 - champion));
      king = New<Player>(p.world, "", who.name, 0, champion, who.roleKey);
      GuildInfo info;
      info.card.m_guildName = NameOf(p.world, champion);
      info.card.m_guildCapName = who.name;
      info.card.m_guildGUID = champion;
      p.Send(info);
    }
    if (!king) return;
    p.Send(KingLooks{.profession = king->Get(prop::Prof),
        .roleKey = king->Get(prop::RoleKey),
        .weapon = SeenOn(*king, "Weapon"),
        .body = SeenOn(*king, "Body"),
        .wing = SeenOn(*king, "Wing"),
        .sex = king->Get(prop::Sex),
        .style = king->Get(prop::Faction),
        .head = king->Get(prop::Head)});
  });
  On<ClaimLeaguePrize>([](Player& p) {
    if (!ClaimPrizeOf(p, p.world.Today())) p.Error(NotPossibleNow);
  });
  When(ClockSetBack, [](Player& p) { NotLater(p, {"KingPrizeDay"}); });
  When(DaysPassed, [](Player& p, int days) {
    SendEarned(p, "league_champions", [&] {
      const int today = p.world.Today();
      // Makes up for missed days but not today, which the player claims with ClaimLeaguePrize. If
      // today is 45010, three days have passed and the last claim was for 45007, it tries 45008
      // and 45009. ClaimPrizeOf turns down days outside the crown's six.
      for (int day = std::max(p.Get(prop::KingPrizeDay) + 1, today - days); day < today; ++day) ClaimPrizeOf(p, day);
    }, days > 1 ? "letter_earned_text" : "letter_earned_yesterday");
  });
  On<GiveLeaguePrize>([](Player& p, const GiveLeaguePrize& wish) {  // once for each crown
    const League& league = p.world.State<League>();
    Ref<Player> who = p.world.accounts.WithGuid(wish.role);
    int& given = p.world.State<Given>().crowned;
    const bool may =
        GuildOf(p) && p.Get(prop::GuildGuid) == league.champion && p.Get(prop::GuildPosition) == guild_pos_leader;
    if (may && given == league.crowned) return p.Notice("guild_crown_given");
    if (may && (!who || who->Get(prop::GuildGuid) != league.champion)) return p.Notice("guild_member_gone");
    // Must be read before given is set, since nothing is left after that.
    const Amounts prize = WinnersPrizeLeft(p.world);
    const auto first = ConfigManager::Get<LeaguePriceCfgLoader>()->GetConfig(1);
    if (!may || !first) return p.Error(NotPossibleNow);
    // The prize hasn't been given yet, so empty means that the streak earns none. The notice names
    // the victories needed for the first prize.
    if (prize.empty()) return p.Notice("guild_crown_wins", {first->WinNum});
    given = league.crowned;
    Give(*who, prize);
    Inform(*who, "guild_crown_prize", {p.name});
  });

  When(IsOverFor, [](Player& p, int event, bool& isOver) {
    if (event != LeagueRule()->ID) return;
    const auto match = LeagueMatchOf(p);
    // Only ever adds a reason for being over, so an answer from another handler stays. Without a
    // match the event isn't over.
    isOver |= match && match->result != LeagueMatch::Open;
  });
  When(SceneEntered, [](Player& p) {
    p.world.Every(5, Watch);
    ShowState(*p.scene.Get());
  });
  Word("league [ROUND]: moves the clock to the beginning of that round of the league", [](World& world, Args a) {
    const auto& rounds = LeagueRule()->Times().WeekTimes;
    const auto& round = rounds.at(a.Int(0) == 2 ? 1 : 0);
    const DateTime now = world.LocalTime();
    // Aims at 30 seconds after the start, so that the round is surely running. If that moment has
    // passed today, wanted is negative and a week is added: the clock only moves forward.
    const int64_t days = (round.Week - now.DayOfWeek() + 7) % 7,
                  wanted = days * LengthOfDay + round.StartTime.milliseconds - now.OfDay().milliseconds + 30'000;
    world.MoveClock(wanted < 0 ? wanted + 7 * LengthOfDay : wanted);
    for (double later : {2.0, 6.0, 12.0})  // clients learn the new time a little later
      world.After(later, {&world, [&world] {
        for (auto& p : world.accounts.Playing()) TellDay(*p);
      }});
  });
}

}  // namespace sandbox
