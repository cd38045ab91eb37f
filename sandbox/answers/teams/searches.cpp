/*
 * Brings players and teams together who want the same event. A lone player's search consists of
 * TeamAutoMatch, TeamAutoMatchTime and TeamSearch::event, while a team's search is
 * Team::searchingSince. The start time also identifies a search: delayed steps compare it and do
 * nothing if the search has ended or begun anew. When SearchTime has passed, a lone player founds
 * a team and a searching team starts to take wanderers. KeepApart records who has parted, and
 * SuitsNow reads that before anybody is matched.
 */
#include <map>
#include <set>

#include "core/config/system_cfg.h"
#include "records/team.h"
#include "sandbox/answers/teams/members.h"
#include "tables/rules.h"

// Searching a team: players who want the same event are brought together. If nobody comes in time, wanderers do.
namespace sandbox {
namespace {
constexpr int64_t WaitsFor = 300'000, StaysAwayFor = 600'000;  // milliseconds

struct TeamSearch {  // of a player without a team
  FIELD(int, event);
  int64_t goesOnUntil = 0;  // after a lost connection the search goes on until then
};
struct Parted {
  using EndsWithServer = void;
  // A set as key makes the order of the two guids irrelevant: {5, 9} and {9, 5} find the same
  // entry.
  std::map<std::set<int64_t>, int64_t> all;  // pairs of roles that have parted, and when
};
// In seconds, unlike the timestamps, so SearchSince divides by 1000 before it subtracts.
double SearchTime() { return ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")); }

bool SuitsNow(Player& p, const Team& team) {
  const auto& parted = p.world.State<Parted>().all;
  return Suits(p, team) && std::ranges::none_of(team.mates, [&](const Mate& mate) {
    const auto found = parted.find({p.guid, mate.guid});
    return found != parted.end() && p.world.Now() - found->second < StaysAwayFor;
  });
}
// True if the team waits for players, because searches only lead to those.
bool MayFind(Player& p, const Team& team) {
  const Ref<Player> leader = RoleOf(p.world, team.mates.front());
  const bool waits = leader && leader->client && !PlaysForTeam(*leader) &&
      (team.searchingSince || p.world.Now() - team.openedAt < WaitsFor);
  return waits && FindTeam(p) != &team && SuitsNow(p, team);
}
void ShowSearch(Player& p, int event, int64_t since) {  // `event` 0: the search is over
  // These values aren't just for display: SearchesSince and SearchedEvent read them back, so event
  // 0 ends a lone search. TeamSearch::event stays as it was, which lets SceneEntered resume the
  // search.
  p.Set({{"TeamTarget", event}, {"TeamAutoMatch", int(event > 0)}, {"TeamAutoMatchTime", since}});
}

bool IsOpenNow(Player& p, int event) {  // tells the player if the event is closed
  const Ref<RuleCfg> rule = FindRule(event);
  const bool isOpen = !rule || rule->Times().IsOpen(p.world.LocalTime());
  if (!isOpen) p.Notice("system_91000222");
  return isOpen;
}
// Brings a player who searches alone to a team that waits for the same event.
bool FindsTeam(Player& p, int event) {
  const int own = p.Get(prop::TeamID);
  // The IDs are copied first, so GivePlaces may change the map of teams without disturbing a loop
  // over it.
  std::vector<int> others;
  for (auto& [id, team] : p.world.State<Teams>().all)
    if (id != own && team.target == event) others.push_back(id);
  return std::ranges::any_of(others, [&](int id) {
    GivePlaces(p.world, id);
    // GivePlaces returns nothing, so success shows in a TeamID that differs from the one before.
    return p.Get(prop::TeamID) != own;
  });
}
void SearchSince(World& world, int id, int64_t since) {
  Team& team = *TeamWith(world, id);
  team.searchingSince = since;
  team.takesWanderers = false;
  ShowTeam(world, team);
  // A search that began earlier waits just for the rest. If SearchTime is 60 and the search began
  // 20 seconds ago, 40 remain; after 70 seconds the wait is 0, not negative.
  world.After(std::max(0.0, SearchTime() - double(world.Now() - since) / 1000), {&world, [&world, id, since] {
    Team* team = TeamWith(world, id);
    if (!team || team->searchingSince != since) return;
    team->takesWanderers = true;
    GivePlaces(world, id);
  }});
}
void Search(Player& p, int event) {
  // A search for another event replaces this one.
  if (FindTeam(p) || event == 0 || !ConfigManager::Get<GameTargetLoader>()->GetTagetData(event) ||
      SearchesSince(p, event))
    return;
  if (!IsReadyFor(p, event)) return p.Notice("Composite_3");
  if (!IsOpenNow(p, event)) return;
  const int64_t now = p.world.Now();
  p.State<TeamSearch>().event = event;
  ShowSearch(p, event, now);
  if (FindsTeam(p, event)) return;
  // No team has taken the player, so another lone searcher may found one. SuitsNow expects a team,
  // hence the temporary one with the other player as its single mate.
  for (const Ref<Player>& other : p.world.accounts.Playing())
    if (other.get() != &p && !FindTeam(*other) && SearchesSince(*other, event) &&
        SuitsNow(p, Team{.mates = {{other->guid}}}) && FoundTeam(*other, event))
      return;
  p.world.After(SearchTime(), {&p, [&p, event, now] {
    if (FindTeam(p) || p.Get(prop::TeamAutoMatchTime) != now || !FoundTeam(p, event)) return;
    if (Leads(p, *FindTeam(p))) TakeWanderers(p.world, p.Get(prop::TeamID));
  }});
}
void Pause(Player& p, int64_t at) {  // the player has gone offline at that time, and may come back soon
  if (FindTeam(p) || !p.Get(prop::TeamAutoMatch)) return;
  ShowSearch(p, 0, 0);
  // Players in a team don't get here, because OnAway keeps their places instead.
  p.State<TeamSearch>().goesOnUntil = at + TimeToComeBack;
}
}  // namespace

int64_t SearchesSince(Player& p, int event) {
  const Team* own = FindTeam(p);
  // A member of a searching team counts as a searcher too, as long as no other real member or
  // event binds him. So a leader with two wanderers can still move to another team.
  const bool searches = own ? !BindingTeam(p) && own->searchingSince && own->target == event && !IsAwaitedByOthers(p)
                            : p.Get(prop::TeamAutoMatch) && p.State<TeamSearch>().event == event;
  return searches ? p.Get(prop::TeamAutoMatchTime) : 0;
}
std::vector<Ref<Player>> SearchersFor(World& world, const Team& team) {
  std::vector<Ref<Player>> all;
  for (const Ref<Player>& who : world.accounts.Playing())
    if (SearchesSince(*who, team.target) && MayFind(*who, team)) all.push_back(who);
  return all;
}
void GoOnSearching(World& world, int id, int64_t since) {
  const Team& team = *TeamWith(world, id);
  // The longer wait wins: if the team has searched since 5000, a `since` of 3000 restarts it from
  // there, and 7000 changes nothing.
  const bool isLonger = !team.searchingSince || since < team.searchingSince;
  if (isLonger && team.mates.size() < FullTeam()) SearchSince(world, id, since);
}
void SearchAsTeam(Player& p, int event, int64_t since) {
  if (Team* team = FindTeam(p); team && team->target == 0) SetTarget(p, event);
  Team* team = FindTeam(p);
  if (!team || !Leads(p, *team) || event == 0 || team->target != event || team->mates.size() >= FullTeam() ||
      team->searchingSince || !IsOpenNow(p, event))
    return;
  const int id = p.Get(prop::TeamID);
  // The search has to begin first, because SearchesSince counts the leader as a searcher only once
  // searchingSince is set. If no other team takes him, his own gives its places.
  SearchSince(p.world, id, since);
  if (!FindsTeam(p, event)) GivePlaces(p.world, id);
}
void KeepApart(World& world, const Team& team, int64_t role) {
  if (role < 1) return;  // wanderers always come back
  auto& parted = world.State<Parted>().all;
  // SuitsNow checks the age itself, so this just keeps the map from growing.
  std::erase_if(parted, [&](auto& each) { return world.Now() - each.second >= StaysAwayFor; });
  for (const Mate& mate : team.mates)
    if (mate.guid > 0 && mate.guid != role) parted[{role, mate.guid}] = world.Now();
}
void StopLooking(World& world, Team& team) {
  team.searchingSince = 0;
  ShowTeam(world, team);
}
int SearchedEvent(Player& p) { return p.Get(prop::TeamAutoMatch) && !FindTeam(p) ? p.State<TeamSearch>().event : 0; }

ANSWERS {
  On<LookForMates>([](Player& p, const LookForMates& wish) { SearchAsTeam(p, wish.event, p.world.Now()); });
  On<StopLookingForMates>([](Player& p) {
    if (Team* team = FindTeam(p); team && Leads(p, *team)) StopLooking(p.world, *team);
  });
  On<LookForTeam>([](Player& p, const LookForTeam& wish) { Search(p, wish.event); });
  On<StopLookingForTeam>([](Player& p) {
    // In a team the same properties show the team's search, which StopLookingForMates ends.
    if (!FindTeam(p)) ShowSearch(p, 0, 0);
  });
  When(WentAway, [](Player& p) { Pause(p, p.world.Now()); });
  When(WasCutOff, Pause);
  When(SceneEntered, [](Player& p) {
    TeamSearch& search = p.State<TeamSearch>();
    // The deadline is cleared as it is read, so later changes of scene don't start the search
    // again.
    if (std::exchange(search.goesOnUntil, 0) > p.world.Now()) Search(p, search.event);
  });
}

}  // namespace sandbox
