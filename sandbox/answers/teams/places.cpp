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

struct TeamSearch {
  FIELD(int, event);
  int64_t goesOnUntil = 0;  // after a lost connection
};
double SearchTime() { return ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")); }
Row<GameTargetData> TargetOf(int event) { return ConfigManager::Get<GameTargetLoader>()->GetTagetData(event); }

bool IsReadyFor(const Player& p, int event) {
  const auto row = TargetOf(event);
  return !row || p.Int("Level") >= row->NeedLevel;
}
// Nobody is brought together with somebody whom he has blocked himself, either.
bool Suits(Player& p, const Team& team) {
  return IsReadyFor(p, team.target) && IsWelcome(p, team) && std::ranges::none_of(PlayersOf(p.world, team),
      [&](const Ref<Player>& mate) { return Blacklist::Has(p, mate->name); });
}

// ---- places

auto FindWanderer(Team& team) {
  return std::ranges::find_if(
      team.mates, [](const Mate& mate) { return mate.guid < 0 && mate.guid != GuestOfVillage; });
}
// Wanderers make room for whoever is invited, unless they have set out.
bool HasPlaceFor(Player& p, int id) {
  Team& team = *TeamWith(p.world, id);
  return team.mates.size() < FullTeam ||
      (TeamInvitations::Has(p, id) && FindWanderer(team) != team.mates.end() &&
          std::ranges::none_of(PlayersOf(p.world, team), [](const Ref<Player>& mate) { return PlaysForTeam(*mate); }));
}
bool HasPlaceForAnybody(World& world, int id) {
  const Team& team = *TeamWith(world, id);
  const auto kept = std::ranges::count_if(team.expected, [&](int64_t role) {
    const Ref<Player> who = world.accounts.WithGuid(role);
    return who && TeamInvitations::Has(who, id);
  });
  return team.mates.size() + size_t(kept) < FullTeam;
}

// However he has come to it, what he has asked others and they him is settled.
void TakePlace(Player& p, int id) {
  Team& team = *TeamWith(p.world, id);
  if (team.mates.size() >= FullTeam) team.mates.erase(FindWanderer(team));
  team.mates.push_back({p.guid});
  if (team.mates.size() >= FullTeam) team.searches = 0;
  ShowTeam(p.world, team);
  for (auto& [name, who] : p.world.accounts.AllRoles())
    TeamRequests::Of(who).Remove(TeamRequests::Of(who).IndexOf(&TeamRequests::name, p.name));
  TeamInvitations::Of(p).RemoveOf(id);
  EndInvitations(p, "team_has_one");
}

void TakeWanderers(World& world, int id) {
  Team& team = *TeamWith(world, id);
  const Ref<Player> leader = RoleOf(world, team.mates.front());
  for (int i = 0; leader && HasPlaceForAnybody(world, id); ++i)
    if (std::ranges::find(team.mates, int64_t(-1 - i), &Mate::guid) == team.mates.end())
      team.mates.push_back(MateLike(*leader, i));
  if (team.mates.size() >= FullTeam) team.searches = 0;
  ShowTeam(world, team);
}

// ---- searching

bool SearchesFor(Player& p, int event) {
  return p.Int("TeamAutoMatch") && !FindTeam(p) && p.State<TeamSearch>().event == event;
}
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
  team->searches = 0;
  ShowTeam(p.world, *team);
  for (auto& [name, who] : p.world.accounts.AllRoles()) {
    auto invitations = TeamInvitations::Of(who);
    invitations.Set(invitations.IndexOf(id), &TeamInvitations::event, event);
  }
  GivePlaces(p.world, id);
}
// Of two who have each founded one for the same, the later joins the earlier.
bool JoinsAnother(Player& p) {
  const Team own = *FindTeam(p);
  if (own.mates.size() > 1 || !own.expected.empty()) return false;
  for (auto& [id, team] : p.world.State<Teams>().all) {
    if (team.target != own.target || !team.searches || !HasPlaceForAnybody(p.world, id) || !Suits(p, team)) continue;
    const int earlier = id;
    LeaveTeam(p);
    return JoinTeam(p, earlier);
  }
  return false;
}
void SearchAsTeam(Player& p, int event) {
  if (Team* team = FindTeam(p); team && team->target == 0) SetTarget(p, event);
  Team* team = FindTeam(p);
  if (!team || !Leads(p, *team) || event == 0 || team->target != event || team->mates.size() >= FullTeam ||
      team->searches || !IsOpenNow(p, event) || JoinsAnother(p))
    return;
  const int64_t now = team->searches = p.world.Now();
  const int id = p.Int("TeamID");
  team->takesWanderers = false;
  ShowTeam(p.world, *team);
  GivePlaces(p.world, id);
  p.world.After(SearchTime(), {&p, [&p, id, now] {
    Team* team = TeamWith(p.world, id);
    if (!team || team->searches != now) return;
    team->takesWanderers = true;
    GivePlaces(p.world, id);
  }});
}
void Search(Player& p, int event) {
  // a search for another one takes the place of this
  if (FindTeam(p) || event == 0 || !TargetOf(event) || SearchesFor(p, event)) return;
  if (!IsReadyFor(p, event)) return p.Notice("Composite_3");
  if (!IsOpenNow(p, event)) return;
  const int64_t now = p.world.Now();
  p.State<TeamSearch>().event = event;
  p.Set("TeamAutoMatch", 1);
  p.Set("TeamAutoMatchTime", now);
  for (auto& [id, team] : p.world.State<Teams>().all) {
    if (team.target == event) GivePlaces(p.world, id);
    if (FindTeam(p)) return;
  }
  for (const Ref<Player>& other : p.world.accounts.Playing())
    if (other.get() != &p && SearchesFor(*other, event) && Suits(p, Team{.mates = {{other->guid}}}) &&
        FoundTeam(*other, event))
      return;
  p.world.After(SearchTime(), {&p, [&p, event, now] {
    if (FindTeam(p) || p.Long("TeamAutoMatchTime") != now || !FoundTeam(p, event)) return;
    if (Leads(p, *FindTeam(p))) TakeWanderers(p.world, p.Int("TeamID"));
  }});
}
}  // namespace

void GivePlaces(World& world, int id) {
  Team* team = TeamWith(world, id);
  if (!team || (!team->takesAnybody && !team->searches)) return;
  const Ref<Player> leader = RoleOf(world, team->mates.front());
  if (!leader) return;
  std::vector<Ref<Player>> next;
  for (const TeamRequests& each : TeamRequests::Of(leader))
    if (Ref<Player> who = world.accounts.Role(each.name); who && who->client) next.push_back(who);
  if (leader->client && !PlaysForTeam(*leader))
    for (const Ref<Player>& who : world.accounts.Playing())
      if (SearchesFor(*who, team->target)) next.push_back(who);
  for (const Ref<Player>& who : next)
    if (HasPlaceForAnybody(world, id) && !FindTeam(*who) && Suits(*who, *team)) JoinTeam(*who, id);
  if (team->searches && team->takesWanderers) TakeWanderers(world, id);
}
void KeepPlace(Player& invited, int id) {
  World& world = invited.world;
  TeamWith(world, id)->expected.insert(invited.guid);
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
  const bool searches = SearchesFor(p, target);
  Teams& teams = p.world.State<Teams>();
  teams.all[++teams.last].target = target;
  TakePlace(p, teams.last);
  if (searches) SearchAsTeam(p, target);  // he goes on with it
  return true;
}
bool IsWelcome(const Player& p, const Team& team) {
  return std::ranges::none_of(
      PlayersOf(p.world, team), [&](const Ref<Player>& mate) { return Blacklist::Has(mate, p.name); });
}
bool MayJoin(Player& p, int id) {
  const Team* team = TeamWith(p.world, id);
  const char* obstacle = FindTeam(p)   ? "public_31"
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
  for (auto& mate : PlayersOf(p.world, team)) mate->Notice("team_joined", {p.name});
  EndVote(p.world, team);  // nobody has asked him
  TakePlace(p, id);
  return true;
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_TEAM_CHANGE_TARGET, [](Player& p, Args a) { SetTarget(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, [](Player& p, Args a) { SearchAsTeam(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_RECRUIT_FINISH, [](Player& p, Args) {
    if (Team* team = FindTeam(p); team && Leads(p, *team)) {
      team->searches = 0;
      ShowTeam(p.world, *team);
    }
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
    if (std::exchange(search.goesOnUntil, 0) > p.world.Now()) Search(p, search.event);
  });
}

}  // namespace sandbox
