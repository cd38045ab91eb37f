/*
 * Fills teams: players found or join them, and those who wait are let in as places become free.
 * FoundTeam and JoinTeam both end in TakePlace, which settles the members' open requests and
 * invitations. GivePlaces serves those who wait, and runs again after changes that may free a
 * place, such as a new target or a refused invitation. Teams are kept in the world's state under
 * an id, and delayed calls look them up again by it.
 */
#include "sandbox/answers/teams/members.h"

#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/talk/inform.h"

// Places in a team go first to invited players, whose place is kept for a while, then to those who have asked, then to
// those who search for such a team. If nobody comes in time, wanderers fill the team.
namespace sandbox {
namespace {
constexpr double KeptFor = 60;  // seconds

Row<GameTargetData> TargetOf(int event) { return ConfigManager::Get<GameTargetLoader>()->GetTagetData(event); }

// Counts those in expected whose invitation still stands, so a refused or withdrawn invitation
// frees its place at once, before KeepPlace's timer has run. The team must exist.
size_t PlacesKept(World& world, int id) {
  return size_t(std::ranges::count_if(TeamWith(world, id)->expected, [&](int64_t role) {
    const Ref<Player> who = world.accounts.WithGuid(role);
    return who && TeamInvitations::Has(who, id);
  }));
}

// Adds a player to a team, and ends the open requests and invitations of all members.
void TakePlace(Player& p, int id) {
  Team& team = *TeamWith(p.world, id);
  // A full team gives up a wanderer for the new member. One must be there: HasRoom, asked by
  // MayJoin, lets a full team pass only if it has a wanderer and hasn't set out.
  if (team.mates.size() >= FullTeam()) team.mates.erase(std::ranges::find_if(team.mates, IsWanderer));
  team.mates.push_back({p.guid});
  if (team.mates.size() >= FullTeam()) team.searchingSince = 0;
  ShowTeam(p.world, team);
  // Goes before the loop, so that EndInvitations doesn't send team_has_one to the player whose
  // invitation was accepted.
  TeamInvitations::Of(p).RemoveOf(id);
  for (const Ref<Player>& mate : PlayersOf(p.world, team)) {
    for (auto& [name, who] : p.world.accounts.AllRoles())
      TeamRequests::Of(who).Remove(TeamRequests::Of(who).IndexOf(&TeamRequests::name, mate->name));
    if (BindingTeam(*mate)) EndInvitations(*mate, "team_has_one");
  }
}
}  // namespace

// True if the player fits the team, and nobody there has blocked the player or was blocked by the player.
bool Suits(Player& p, const Team& team) {
  return IsReadyFor(p, team.target) && IsWelcome(p, team) &&
      std::ranges::none_of(
          PlayersOf(p.world, team), [&](const Ref<Player>& mate) { return Blacklist::Has(p, mate->name); });
}
bool IsAwaitedByOthers(Player& p) {
  bool isAsked = false;
  for (const TeamRequests& each : TeamRequests::Of(p))
    if (Ref<Player> who = p.world.accounts.Role(each.name); who && who->client) isAsked = true;
  return isAsked || PlacesKept(p.world, p.Get(prop::TeamID)) > 0;
}

void TakeWanderers(World& world, int id) {
  Team& team = *TeamWith(world, id);
  const Ref<Player> leader = RoleOf(world, team.mates.front());
  // Tries the guids -1, -2, -3 in turn and skips those in use: with -2 in the team, the new ones
  // are -1 and then -3. Kept places stay empty, and without a leader to resemble nobody is added.
  for (int i = 0; leader && team.mates.size() + PlacesKept(world, id) < FullTeam(); ++i)
    if (std::ranges::find(team.mates, int64_t(-1 - i), &Mate::guid) == team.mates.end())
      team.mates.push_back(MateLike(*leader, i));
  if (team.mates.size() >= FullTeam()) team.searchingSince = 0;
  ShowTeam(world, team);
}

void SetTarget(Player& p, int event) {
  Team* team = FindTeam(p);
  if (!team || !Leads(p, *team) || !TargetOf(event)) return;
  for (auto& mate : PlayersOf(p.world, *team))
    if (!IsReadyFor(*mate, event)) return p.Notice("team_too_low", {mate->name});
  const int id = p.Get(prop::TeamID);
  team->target = event;
  StopLooking(p.world, *team);
  for (auto& [name, who] : p.world.accounts.AllRoles()) {
    auto invitations = TeamInvitations::Of(who);
    if (!TeamInvitations::Has(who, id)) continue;
    // Open invitations follow the new target. Players whose level is too low lose theirs, and as
    // PlacesKept no longer counts them, GivePlaces can give the place to others.
    if (IsReadyFor(*who, event)) {
      invitations.Set(invitations.IndexOf(id), &TeamInvitations::event, event);
    } else {
      invitations.RemoveOf(id);
      p.Notice("team_too_low", {name});
    }
  }
  GivePlaces(p.world, id);
}

void GivePlaces(World& world, int id) {
  Team* team = TeamWith(world, id);
  if (!team || (!team->takesAnybody && !team->searchingSince)) return;  // the leader decides
  // Those who wait aren't forgotten: EndVote schedules another GivePlaces as long as a member is
  // there.
  if (team->vote) return;  // nobody joins during a vote
  const Ref<Player> leader = RoleOf(world, team->mates.front());
  if (!leader) return;
  std::vector<Ref<Player>> next;
  for (const TeamRequests& each : TeamRequests::Of(leader))
    if (Ref<Player> who = world.accounts.Role(each.name); who && who->client) next.push_back(who);
  std::ranges::copy(SearchersFor(world, *team), std::back_inserter(next));
  for (const Ref<Player>& who : next) {
    // Asked anew for each one, since every join uses up a place. If a full team were 3, then 1
    // person and 1 kept place would leave room for one player, and the next in the list would be
    // passed over.
    if (PeopleIn(world, *team) + PlacesKept(world, id) >= FullTeam() || BindingTeam(*who) || !Suits(*who, *team))
      continue;
    const int64_t since = SearchesSince(*who, team->target);
    if (JoinTeam(*who, id) && since) GoOnSearching(world, id, since);
  }
  if (team->searchingSince && team->takesWanderers) TakeWanderers(world, id);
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
  // The ids are noted first, because the places are free only once Clear has removed the
  // invitations that PlacesKept looks for.
  std::vector<int> teams;
  for (const TeamInvitations& each : TeamInvitations::Of(p)) {
    if (Ref<Player> who = p.world.accounts.Role(each.name); who && who->CountsAsOnline()) Inform(*who, why, {p.name});
    teams.push_back(each.invitation);
  }
  TeamInvitations::Of(p).Clear();
  for (int id : teams) GivePlaces(p.world, id);
}

bool FoundTeam(Player& p, int target) {
  const bool isFree = !FindTeam(p);
  if (!isFree || !TargetOf(target) || !IsReadyFor(p, target)) {
    p.Notice(isFree ? "Composite_3" : "public_31");
    return false;
  }
  // 0 if the player isn't searching. A search for another event counts, too.
  const int64_t since = p.Get(prop::TeamAutoMatch) ? p.Get(prop::TeamAutoMatchTime) : 0;
  Teams& teams = p.world.State<Teams>();
  // The id is counted up before use: with last at 4, the new team is 5. It has no members yet, so
  // TakePlace puts the founder first, where the leader is looked up.
  teams.all[++teams.last].target = target;
  TakePlace(p, teams.last);
  if (since) SearchAsTeam(p, target, since);  // the search for members goes on
  return true;
}
bool IsReadyFor(const Player& p, int event) {
  const auto row = TargetOf(event);
  return !row || p.Get(prop::Level) >= row->NeedLevel;
}
bool HasSetOut(World& world, const Team& team) {
  return std::ranges::any_of(PlayersOf(world, team), [](auto& mate) { return PlaysForTeam(*mate); });
}
size_t PeopleIn(World& world, const Team& team) {
  // One player with two wanderers counts as 3 - 2 = 1 before setting out, and as 3 once a member
  // is in the event, when the wanderers can't be replaced.
  return team.mates.size() - (HasSetOut(world, team) ? 0 : size_t(std::ranges::count_if(team.mates, IsWanderer)));
}
bool HasRoom(World& world, const Team& team) { return PeopleIn(world, team) < FullTeam(); }
bool IsWelcome(const Player& p, const Team& team) {
  return std::ranges::none_of(
      PlayersOf(p.world, team), [&](const Ref<Player>& mate) { return Blacklist::Has(mate, p.name); });
}
bool MayJoin(Player& p, int id) {
  const Team* team = TeamWith(p.world, id);
  // The first obstacle found is the one told, and a missing team must be ruled out before its
  // target is read.
  const char* obstacle = BindingTeam(p) || (team && FindTeam(p) == team) ? "public_31"
      : !team                                                            ? "team_gone"
      : !IsReadyFor(p, team->target)                                     ? "Composite_3"
      : HasRoom(p.world, *team)                                          ? nullptr
      : HasSetOut(p.world, *team)                                        ? "team_set_out"
                                                                         : "team_full";
  if (obstacle) p.Notice(obstacle);
  return !obstacle;
}
bool JoinTeam(Player& p, int id) {
  if (!MayJoin(p, id)) return false;
  Team& team = *TeamWith(p.world, id);
  LeaveTeam(p);
  for (auto& mate : PlayersOf(p.world, team)) mate->Notice("team_joined", {p.name});
  EndVote(p.world, team);  // the new member hasn't voted
  TakePlace(p, id);
  Inform(p, "team_is_in", {RoleOf(p.world, team.mates.front())->name});
  return true;
}

ANSWERS {
  On<ChangeTeamTarget>([](Player& p, const ChangeTeamTarget& wish) { SetTarget(p, wish.event); });
}

}  // namespace sandbox
