/*
 * Keeps one search per World and carries it from the first player who seeks a battle to the moment
 * when both sides enter. Seek puts a player or a team on the emptier side and starts Fill, which
 * plans its own next run until the list is complete and then leaves SetOut to run after the
 * countdown. SetOut puts the final list in leaving, where TakeEntrants and IsMatched read it.
 * Waiting players see changes as rows of BattleMatch, and Disband empties the search if the start
 * fails.
 */
#include "sandbox/answers/events/matches.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/answers/three_fords/battle.h"
#include "tables/rules.h"

// Players who want to fight wait for others. After a while the server adds its own fighters until both sides are
// complete.
namespace sandbox {
namespace {
constexpr double Patience = 8, Pause = 0.4, Countdown = 5;  // seconds

// runs stays true from the first Seek until a reset, so that only one chain of Fill exists. isFull
// is true during the countdown, when Seek and Stop leave the list as it is.
struct Search {
  using EndsWithServer = void;
  std::vector<Entrant> all;      // in the order in which they came
  std::vector<Entrant> leaving;  // for the battle that begins now
  int64_t lastCame = 0;
  bool runs = false, isFull = false;
};
Search& SearchIn(World& world) { return world.State<Search>(); }

// Leaves out fighters of the server and players who don't count as online, but keeps the order, so
// the front is whoever has waited longest.
std::vector<Ref<Player>> PlayersIn(World& world, const std::vector<Entrant>& all) {
  std::vector<Ref<Player>> players;
  for (const Entrant& each : all)
    if (Ref<Player> p = each.guid ? world.accounts.WithGuid(each.guid) : nullptr; p && p->CountsAsOnline())
      players.push_back(p);
  return players;
}
BattleMatch RowOf(const Entrant& each) {
  const int red = each.camp == RedSide;
  return {.side = red, .name = each.name, .roleKey = each.roleKey, .level = each.level, .sideAtFirst = red};
}
// Stop removes rows by name, so a fighter of the server must not get a name that is already in the
// list.
bool IsTaken(const Search& search, const std::string& name) {
  return std::ranges::count(search.all, name, &Entrant::name) > 0;
}
int CountOf(const Search& search, int camp) { return int(std::ranges::count(search.all, camp, &Entrant::camp)); }

void Add(World& world, const Entrant& who) {
  Search& search = SearchIn(world);
  search.all.push_back(who);
  for (auto& p : PlayersIn(world, search.all))
    if (p->guid != who.guid) BattleMatch::Of(*p).Add(RowOf(who));
}

void ShowSearch(Player& p) {
  auto rows = BattleMatch::Of(p);
  rows.Clear();
  p.Send(MatchSearch{true, Named::ThreeFords});
  for (const Entrant& each : SearchIn(p.world).all) rows.Add(RowOf(each));
}

void Disband(World& world) {  // the battle can't begin
  Search& search = SearchIn(world);
  for (auto& p : PlayersIn(world, std::exchange(search.all, {}))) {
    BattleMatch::Of(*p).Clear();
    p->Send(MatchEnds());
  }
  search.leaving.clear();
  search.isFull = search.runs = false;
}

void SetOut(World& world) {
  Search& search = SearchIn(world);
  search.leaving = search.all;
  auto players = PlayersIn(world, search.all);
  // Checked again because the countdown has passed since the list was complete. Those who can't go
  // are told here that their search is over.
  std::erase_if(players, [](auto& p) {
    if (IsFree(*p) && MayEnterEvent(*p, Named::ThreeFords)) return false;
    BattleMatch::Of(*p).Clear();
    p->Send(MatchEnds());
    return true;
  });
  // The entry keeps its name, side and level, so both sides stay complete; only the guid becomes
  // 0.
  for (Entrant& each : search.leaving)  // fighters of the server replace players who have left or can't enter
    if (each.guid && std::ranges::none_of(players, [&](auto& p) { return p->guid == each.guid; })) each.guid = 0;
  // leaving must be set before this call and cleared only after it, because TakeEntrants hands out
  // that list.
  if (players.empty() || !EnterTogether(players, Named::ThreeFords, {})) return Disband(world);
  search.all.clear();
  search.leaving.clear();
  search.isFull = search.runs = false;
  for (auto& p : players) BattleMatch::Of(*p).Clear();
}

void Fill(World& world) {
  Search& search = SearchIn(world);
  const auto players = PlayersIn(world, search.all);
  if (players.empty()) {
    // Resets runs too, so that the next Seek starts Fill again.
    search = {};
    return;
  }
  if (search.all.size() == 2 * SideSize) {
    search.isFull = true;
    return world.After(Countdown, {&world, [&world] {
      try {
        SetOut(world);
      } catch (const std::exception&) {
        Disband(world);  // otherwise nobody could fight until the server starts anew
        throw;
      }
    }});
  }
  world.After(Pause, {&world, [&world] { Fill(world); }});
  // lastCame changes only when players come, so after 8 quiet seconds each run adds one fighter. A
  // player who waits alone gets seven, one about every 0.4 seconds; the run after the last finds 8
  // entrants and starts the countdown.
  if (double(world.Now() - search.lastCame) / 1000 > Patience) {
    int number = 0;
    Wanderer who = WandererLike(*players.front(), number);
    while (IsTaken(search, who.name)) who = WandererLike(*players.front(), ++number);
    Add(world,
        {.name = who.name,
            .roleKey = who.roleKey,
            .level = who.level,
            .camp = CountOf(search, BlueSide) < CountOf(search, RedSide) ? BlueSide : RedSide});
  }
}

bool MayFight(Player& p) {
  const Ref<RuleCfg> event = FindRule(Named::ThreeFords);
  if (!p.scene || p.scene->row.IsVisited()) {
    p.Notice("leave_first");
    return false;
  }
  if (!event->Times().IsOpen(p.world.LocalTime())) {
    p.Notice("system_91000222");
    return false;
  }
  if (p.Get(prop::Level) < event->Int(prop::Level)) {
    p.Notice("Composite_3");
    return false;
  }
  return EventsLeft(p, *event) > 0 || No(p, "system_91000082");
}

// Checks all comers before adding the first, so one refusal keeps the whole team out.
void Seek(Player& p, int, bool asTeam) {
  Search& search = SearchIn(p.world);
  Team* team = asTeam ? FindTeam(p) : nullptr;
  if (team && !Leads(p, *team)) return p.Notice("public_35");
  std::vector<Ref<Player>> comers{&p};
  if (team) {
    comers.clear();
    for (auto& mate : PlayersOf(p.world, *team))
      if (mate->client) comers.push_back(mate);
  }
  if (search.isFull) return p.Notice("fords_full");
  for (auto& each : comers) {
    if (std::ranges::count(search.all, each->guid, &Entrant::guid)) {
      if (!std::ranges::count(search.all, p.guid, &Entrant::guid)) p.Notice("team_busy", {each->name});
      return;  // otherwise it was a second tap
    }
    if (MayFight(*each)) continue;
    for (auto& other : comers)
      if (other != each) other->Notice("team_cannot", {each->name});
    return;
  }
  const int red = CountOf(search, RedSide), blue = CountOf(search, BlueSide), camp = blue < red ? BlueSide : RedSide;
  // The whole team goes to one side. With 3 red and 2 blue, a team of two joins blue (2 + 2 = 4),
  // and a team of three is refused. Wanderers count too, because they are added below.
  if (std::min(red, blue) + int(team ? team->mates.size() : 1) > SideSize) return p.Notice("fords_full");
  for (auto& each : comers) {
    Add(p.world,
        {.guid = each->guid,
            .name = each->name,
            .roleKey = each->Get(prop::RoleKey),
            .level = each->Get(prop::Level),
            .camp = camp,
            .calledBy = team ? p.guid : 0});
    ShowSearch(*each);
  }
  if (team) {
    StopLooking(p.world, *team);  // new members couldn't join this battle
    for (const Mate& mate : team->mates)  // wanderers of the team come along
      if (mate.guid < 1 && !IsTaken(search, mate.name))
        Add(p.world,
            {.name = mate.name, .roleKey = mate.roleKey, .level = mate.level, .camp = camp, .calledBy = p.guid});
  }
  // Set before Fill starts, which would otherwise compare with an old time and add fighters at
  // once.
  search.lastCame = p.world.Now();
  if (!std::exchange(search.runs, true)) Fill(p.world);
}

bool Stop(Player& p) {  // also withdraws the player's team
  Search& search = SearchIn(p.world);
  if (search.isFull || !std::ranges::count(search.all, p.guid, &Entrant::guid)) return false;
  // The player who entered a team takes out everyone whose calledBy holds that guid, wanderers
  // included; a mate who stops leaves alone.
  auto goes = [&](const Entrant& each) { return each.guid == p.guid || each.calledBy == p.guid; };
  std::vector<Entrant> gone;
  std::ranges::copy_if(search.all, std::back_inserter(gone), goes);
  std::erase_if(search.all, goes);
  for (auto& other : PlayersIn(p.world, search.all)) {
    auto rows = BattleMatch::Of(*other);
    for (const Entrant& each : gone) rows.Remove(rows.IndexOf(&BattleMatch::name, each.name));
  }
  for (auto& each : PlayersIn(p.world, gone)) {
    BattleMatch::Of(*each).Clear();
    each->Send(MatchSearch{false, Named::ThreeFords});
    if (each != &p) each->Notice("team_refused", {p.name});
  }
  return true;
}
}  // namespace

std::vector<Entrant> TakeEntrants(World& world) { return SearchIn(world).leaving; }
bool IsMatched(Player& p) { return std::ranges::count(SearchIn(p.world).leaving, p.guid, &Entrant::guid) > 0; }

ANSWERS {
  OnMatch(EventDefine::MakinoBattle, {.seek = Seek, .stop = Stop});
  On<SeeSideSize>([](Player& p) { p.Send(BattleSideSize{SideSize}); });
  When(SceneEntered, [](Player& p) {  // the player may have lost the connection meanwhile
    if (std::ranges::count(SearchIn(p.world).all, p.guid, &Entrant::guid)) ShowSearch(p);
  });
}

}  // namespace sandbox
