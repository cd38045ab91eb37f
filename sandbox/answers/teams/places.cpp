/*
 * Brings players and teams together by request, invitation or search. A player alone searches
 * through his properties and TeamSearch, a team through its searches field, which holds the start
 * time in ms, or 0. Search and SearchAsTeam first try existing teams: FindsTeam calls GivePlaces
 * for them, which picks those who have asked and those who search. After SearchTime, timers let
 * wanderers fill the rest. Players get in through TakePlace, which needs an existing team with a
 * free place or a wanderer to replace.
 */
#include "core/config/system_cfg.h"
#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/rules.h"
#include "tables/teams.h"

// Who gets a place in a team. Whoever is invited comes first, and his place is kept for a while; then who has asked,
// then who looks for such a team. Wanderers come when nobody else has in time.
namespace sandbox {
namespace {
constexpr double KeptFor = 60;  // seconds
// MayFind uses both: 5 minutes in which a team that doesn't search can still be found, and 10
// minutes in which a search doesn't bring people together again after one has left the other.
constexpr int64_t WaitsFor = 300'000, StaysAwayFor = 600'000;  // ms

// Outlasts the search itself: StopSearch clears the player's properties but not event, so that the
// search can begin again after a lost connection. Whether a search is running is told by
// TeamAutoMatch, not by this.
struct TeamSearch {
  FIELD(int, event);
  int64_t goesOnUntil = 0;  // after a lost connection
};
double SearchTime() { return ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")); }
Row<GameTargetData> TargetOf(int event) { return ConfigManager::Get<GameTargetLoader>()->GetTagetData(event); }

// Nobody is brought together with somebody whom he has blocked himself, either.
bool Suits(Player& p, const Team& team) {
  return IsReadyFor(p, team.target) && IsWelcome(p, team) && std::ranges::none_of(PlayersOf(p.world, team),
      [&](const Ref<Player>& mate) { return Blacklist::Has(p, mate->name); });
}

// ---- places

bool IsWanderer(const Mate& mate) { return mate.guid < 0 && mate.guid != GuestOfVillage; }
size_t PeopleIn(World& world, const Team& team) {  // and wanderers who stay
  const bool hasSetOut = std::ranges::any_of(PlayersOf(world, team), [](auto& mate) { return PlaysForTeam(*mate); });
  return team.mates.size() - (hasSetOut ? 0 : size_t(std::ranges::count_if(team.mates, IsWanderer)));
}
size_t PlacesKept(World& world, int id) {
  return size_t(std::ranges::count_if(TeamWith(world, id)->expected, [&](int64_t role) {
    const Ref<Player> who = world.accounts.WithGuid(role);
    return who && TeamInvitations::Has(who, id);
  }));
}
// Else its leader decides, but he can't take in anybody beside two wanderers: who follows his call takes their places.
bool TakesWhoAsks(const Team& team) {
  return team.takesAnybody || team.searches || (team.calls && team.mates.size() >= FullTeam);
}
bool HasPlaceFor(Player& p, int id) {
  const Team& team = *TeamWith(p.world, id);
  // A free place is open to whoever passes the other checks. Replacing a wanderer in a full team
  // takes more: the team takes whoever asks, or has invited the player, or its leader has his
  // request. Even then HasRoom refuses if the team has set out or has no wanderer.
  if (team.mates.size() < FullTeam) return true;
  const Ref<Player> leader = RoleOf(p.world, team.mates.front());
  const bool isExpected = TakesWhoAsks(team) || TeamInvitations::Has(p, id) ||
      (leader && TeamRequests::Has(leader, &TeamRequests::name, p.name));
  return isExpected && HasRoom(p.world, team);
}

// However he has come to it, what he has asked others and they him is settled.
void TakePlace(Player& p, int id) {
  Team& team = *TeamWith(p.world, id);
  if (team.mates.size() >= FullTeam) team.mates.erase(std::ranges::find_if(team.mates, IsWanderer));
  team.mates.push_back({p.guid});
  // A full team stops searching, which also makes a pending timer of SearchSince do nothing.
  if (team.mates.size() >= FullTeam) team.searches = 0;
  ShowTeam(p.world, team);
  TeamInvitations::Of(p).RemoveOf(id);
  // Goes through all members, not just the new one, since a new member can change what TakenBy
  // says of the earlier ones.
  for (const Ref<Player>& mate : PlayersOf(p.world, team)) {
    for (auto& [name, who] : p.world.accounts.AllRoles())
      TeamRequests::Of(who).Remove(TeamRequests::Of(who).IndexOf(&TeamRequests::name, mate->name));
    if (TakenBy(*mate)) EndInvitations(*mate, "team_has_one");
  }
}

void TakeWanderers(World& world, int id) {
  Team& team = *TeamWith(world, id);
  const Ref<Player> leader = RoleOf(world, team.mates.front());
  for (int i = 0; leader && team.mates.size() + PlacesKept(world, id) < FullTeam; ++i)
    if (std::ranges::find(team.mates, int64_t(-1 - i), &Mate::guid) == team.mates.end())
      team.mates.push_back(MateLike(*leader, i));
  if (team.mates.size() >= FullTeam) team.searches = 0;
  ShowTeam(world, team);
}

// ---- searching

// Whom he has invited, or who has asked him: nobody takes him away from them.
bool IsAwaitedByOthers(Player& p) {
  bool isAsked = false;
  for (const TeamRequests& each : TeamRequests::Of(p))
    if (Ref<Player> who = p.world.accounts.Role(each.name); who && who->client) isAsked = true;
  return isAsked || PlacesKept(p.world, p.Int("TeamID")) > 0;
}
// Also with a team of his own, as long as he is alone there.
bool SearchesFor(Player& p, int event) {
  // Without a team, the player's own properties count; with one, the team's searches and target
  // do.
  const Team* own = FindTeam(p);
  if (!own) return p.Int("TeamAutoMatch") && p.State<TeamSearch>().event == event;
  return !TakenBy(p) && own->searches && own->target == event && !IsAwaitedByOthers(p);
}
// A search leads to those who want to set out, and nobody back to whom he has just left.
bool MayFind(Player& p, const Team& team) {
  const int64_t now = p.world.Now();
  const Ref<Player> leader = RoleOf(p.world, team.mates.front());
  if (!leader || !leader->client || PlaysForTeam(*leader)) return false;
  // Without a search, openedAt decides: set 4 minutes ago it gives 240'000, which passes; 6
  // minutes give 360'000, which is too long.
  if (!team.searches && now - team.openedAt > WaitsFor) return false;
  const auto hasJustLeft = [&](const Team& left, int64_t role) {
    const auto gone = left.gone.find(role);
    return gone != left.gone.end() && now - gone->second < StaysAwayFor;
  };
  const Team* own = FindTeam(p);
  // Looks both ways: the player may have left this team, or one of its members may have left the
  // player's own.
  return own != &team && !hasJustLeft(team, p.guid) &&
      (!own || std::ranges::none_of(team.mates, [&](const Mate& mate) { return hasJustLeft(*own, mate.guid); }));
}
// Setting the time to 0 also cancels the delayed step of Search, which compares it with its own
// start.
void StopSearch(Player& p) {
  p.Set("TeamAutoMatch", 0);
  p.Set("TeamAutoMatchTime", int64_t(0));
}

bool IsOpenNow(Player& p, int event) {  // else nobody is looked for
  const Ref<RuleCfg> rule = FindRule(event);
  const bool isOpen = !rule || rule->Times().IsOpen(p.world.LocalTime());
  if (!isOpen) p.Notice("system_91000222");
  return isOpen;
}
void SetTarget(Player& p, int event) {
  Team* team = FindTeam(p);
  if (!team || !Leads(p, *team) || !TargetOf(event)) return;
  for (auto& mate : PlayersOf(p.world, *team))
    if (!IsReadyFor(*mate, event)) return p.Notice("team_too_low", {mate->name});
  const int id = p.Int("TeamID");
  team->target = event;
  // This clears searches and calls, so GivePlaces at the end acts only for a team with
  // takesAnybody.
  StopLooking(p.world, *team);
  for (auto& [name, who] : p.world.accounts.AllRoles()) {
    auto invitations = TeamInvitations::Of(who);
    if (!TeamInvitations::Has(who, id)) continue;
    if (IsReadyFor(*who, event)) {
      invitations.Set(invitations.IndexOf(id), &TeamInvitations::event, event);
    } else {
      invitations.RemoveOf(id);
      p.Notice("team_too_low", {name});
    }
  }
  GivePlaces(p.world, id);
}
// Whoever searches alone, also with a team of his own, goes to those who wait for the same.
bool FindsTeam(Player& p, int event) {
  const int own = p.Int("TeamID");
  // The ids are copied first, since GivePlaces lets people change teams and so can change the map.
  // Success shows in a changed TeamID.
  std::vector<int> others;
  for (auto& [id, team] : p.world.State<Teams>().all) if (id != own && team.target == event) others.push_back(id);
  return std::ranges::any_of(others, [&](int id) {
    GivePlaces(p.world, id);
    return p.Int("TeamID") != own;
  });
}
void SearchSince(World& world, int id, int64_t since) {
  Team& team = *TeamWith(world, id);
  team.searches = since;
  team.takesWanderers = false;
  ShowTeam(world, team);
  // Waits only for what is left of SearchTime: if that were 60 s, a search begun 20 s ago would
  // wait 40 s, and one begun 90 s ago 0 s. The start time also identifies the search, so the timer
  // does nothing after a stop or a different start.
  world.After(std::max(0.0, SearchTime() - double(world.Now() - since) / 1000), {&world, [&world, id, since] {
    Team* team = TeamWith(world, id);
    if (!team || team->searches != since) return;
    team->takesWanderers = true;
    GivePlaces(world, id);
  }});
}
void SearchAsTeam(Player& p, int event, int64_t since) {
  if (Team* team = FindTeam(p); team && team->target == 0) SetTarget(p, event);
  Team* team = FindTeam(p);
  // IsOpenNow stands last, as it sends a notice that makes sense only when nothing else is in the
  // way.
  if (!team || !Leads(p, *team) || event == 0 || team->target != event || team->mates.size() >= FullTeam ||
      team->searches || !IsOpenNow(p, event))
    return;
  const int id = p.Int("TeamID");
  SearchSince(p.world, id, since);
  if (!FindsTeam(p, event)) GivePlaces(p.world, id);
}
void Search(Player& p, int event) {
  // a search for another one takes the place of this
  if (FindTeam(p) || event == 0 || !TargetOf(event) || SearchesFor(p, event)) return;
  if (!IsReadyFor(p, event)) return p.Notice("Composite_3");
  if (!IsOpenNow(p, event)) return;
  const int64_t now = p.world.Now();
  // Written before FindsTeam, because GivePlaces recognises the player as searching by these
  // values.
  p.State<TeamSearch>().event = event;
  p.Set("TeamAutoMatch", 1);
  p.Set("TeamAutoMatchTime", now);
  // Existing teams come first. After that the loop looks for another lone searcher and founds a
  // team for him; FoundTeam goes on with his search, which can bring this player in through
  // GivePlaces.
  if (FindsTeam(p, event)) return;
  for (const Ref<Player>& other : p.world.accounts.Playing())
    if (other.get() != &p && !FindTeam(*other) && SearchesFor(*other, event) &&
        Suits(p, Team{.mates = {{other->guid}}}) && FoundTeam(*other, event))
      return;
  // The start time tells this search from a later one. FoundTeam goes on searching and may bring
  // the player into somebody else's team, so wanderers are added only if he leads.
  p.world.After(SearchTime(), {&p, [&p, event, now] {
    if (FindTeam(p) || p.Long("TeamAutoMatchTime") != now || !FoundTeam(p, event)) return;
    if (Leads(p, *FindTeam(p))) TakeWanderers(p.world, p.Int("TeamID"));
  }});
}
}  // namespace

void GivePlaces(World& world, int id) {
  Team* team = TeamWith(world, id);
  if (!team || !TakesWhoAsks(*team)) return;
  const Ref<Player> leader = RoleOf(world, team->mates.front());
  if (!leader) return;
  // Requests are listed before searchers, so they are served first. The list is complete before
  // the first JoinTeam, which changes requests and teams.
  std::vector<Ref<Player>> next;
  for (const TeamRequests& each : TeamRequests::Of(leader))
    if (Ref<Player> who = world.accounts.Role(each.name); who && who->client) next.push_back(who);
  for (const Ref<Player>& who : world.accounts.Playing())
    if (SearchesFor(*who, team->target) && MayFind(*who, *team)) next.push_back(who);
  for (const Ref<Player>& who : next) {
    if (PeopleIn(world, *team) + PlacesKept(world, id) >= FullTeam || TakenBy(*who) || !Suits(*who, *team)) continue;
    // Read before JoinTeam, since afterwards SearchesFor judges the team's search instead of the
    // player's.
    const int64_t since = SearchesFor(*who, team->target) ? who->Long("TeamAutoMatchTime") : 0;
    const bool hasJoined = JoinTeam(*who, id), isLonger = !team->searches || since < team->searches;
    // The team takes over the earlier start: with searches at 5000 and since at 3000 it goes on
    // from 3000, so wanderers come sooner. With since at 8000 nothing changes.
    if (hasJoined && since && isLonger && team->mates.size() < FullTeam) SearchSince(world, id, since);  // it goes on
  }
  if (team->searches && team->takesWanderers) TakeWanderers(world, id);
}
void StopLooking(World& world, Team& team) {
  team.searches = 0;
  team.calls = false;
  ShowTeam(world, team);
}
void KeepPlace(Player& invited, int id) {
  World& world = invited.world;
  TeamWith(world, id)->expected.insert(invited.guid);
  // The timer holds ids only, so a team that is gone by then is simply not found. The invitation
  // itself stays; just its place is no longer kept.
  world.After(KeptFor, {&world, [&world, id, role = invited.guid] {
    if (Team* team = TeamWith(world, id)) team->expected.erase(role);
    GivePlaces(world, id);
  }});
}
void EndInvitations(Player& p, const char* why) {
  std::vector<int> teams;
  for (const TeamInvitations& each : TeamInvitations::Of(p)) {
    if (Ref<Player> who = p.world.accounts.Role(each.name); who && who->IsAwaited()) Inform(*who, why, {p.name});
    teams.push_back(each.invitation);
  }
  // Cleared before GivePlaces, which would otherwise still count these invitations as kept places.
  TeamInvitations::Of(p).Clear();
  for (int id : teams) GivePlaces(p.world, id);
}

int SearchedEvent(Player& p) {
  return p.Int("TeamAutoMatch") && !FindTeam(p) ? p.State<TeamSearch>().event : 0;
}
bool FoundTeam(Player& p, int target) {
  const bool isFree = !FindTeam(p);
  if (!isFree || !TargetOf(target) || !IsReadyFor(p, target)) {
    p.Notice(isFree ? "Composite_3" : "public_31");
    return false;
  }
  const int64_t searches = SearchesFor(p, target) ? p.Long("TeamAutoMatchTime") : 0;
  Teams& teams = p.world.State<Teams>();
  teams.all[++teams.last].target = target;
  TakePlace(p, teams.last);
  if (searches) SearchAsTeam(p, target, searches);  // he goes on with it
  return true;
}
bool IsReadyFor(const Player& p, int event) {
  // An event without a row has no minimum level; otherwise NeedLevel itself is enough.
  const auto row = TargetOf(event);
  return !row || p.Int("Level") >= row->NeedLevel;
}
bool HasRoom(World& world, const Team& team) { return PeopleIn(world, team) < FullTeam; }
bool IsWelcome(const Player& p, const Team& team) {
  return std::ranges::none_of(
      PlayersOf(p.world, team), [&](const Ref<Player>& mate) { return Blacklist::Has(mate, p.name); });
}
bool MayJoin(Player& p, int id) {
  const Team* team = TeamWith(p.world, id);
  // HasPlaceFor needs an existing team, so it must come after the check for a missing one.
  const char* obstacle = TakenBy(p) || (team && FindTeam(p) == team) ? "public_31"
      : !team                          ? "team_gone"
      : !IsReadyFor(p, team->target)   ? "Composite_3"
      : !HasPlaceFor(p, id)            ? "team_full"
                                       : nullptr;
  if (obstacle) p.Notice(obstacle);
  return !obstacle;
}
bool JoinTeam(Player& p, int id) {
  if (!MayJoin(p, id)) return false;
  Team& team = *TeamWith(p.world, id);
  LeaveTeam(p);
  // The notice and EndVote come before TakePlace, so they reach the earlier members only.
  for (auto& mate : PlayersOf(p.world, team)) mate->Notice("team_joined", {p.name});
  EndVote(p.world, team);  // nobody has asked him
  TakePlace(p, id);
  return true;
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_TEAM_CHANGE_TARGET, [](Player& p, Args a) { SetTarget(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, [](Player& p, Args a) { SearchAsTeam(p, a.Int(0), p.world.Now()); });
  On(CLIENT_CUSTOMMSG_TEAM_RECRUIT_FINISH, [](Player& p, Args) {
    if (Team* team = FindTeam(p); team && Leads(p, *team)) StopLooking(p.world, *team);
  });
  On(CLIENT_CUSTOMMSG_TEAM_MATCH_START, [](Player& p, Args a) { Search(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_MATCH_FINISH, [](Player& p, Args) { if (!FindTeam(p)) StopSearch(p); });
  When(WentAway, [](Player& p) {
    if (FindTeam(p) || !p.Int("TeamAutoMatch")) return;
    StopSearch(p);
    p.State<TeamSearch>().goesOnUntil = p.world.Now() + TimeToComeBack;
  });
  When(SceneEntered, [](Player& p) {
    TeamSearch& search = p.State<TeamSearch>();
    // The exchange lets an interrupted search resume once at most, and only in time; 0 means that
    // nothing was interrupted. Search then begins with a new start time, so the earlier waiting
    // doesn't count.
    if (std::exchange(search.goesOnUntil, 0) > p.world.Now()) Search(p, search.event);
  });
}

}  // namespace sandbox
