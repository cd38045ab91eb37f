/*
 * Keeps the teams, and handles how members leave, lose their connection and come back. The Teams
 * state is decisive; the members' properties and TeamMembers rows are copies, so ShowTeam has to
 * follow a change to a team. The first mate leads, and passing the lead on means reordering the
 * mates. OnAway stamps the absence and plans two later steps, which OnThere cancels by clearing
 * the stamp. Leaving, being sent off, deletion and a long absence end in Drop, which removes the
 * team once no real member is left.
 */
#include "sandbox/answers/teams/members.h"

#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/talk/follow_names.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/world/callings.h"

namespace sandbox {
namespace {
// Seconds offline until another member leads, and until the place is lost.
constexpr double UntilSuccession = 60, UntilForgotten = 600;
enum Distance { Here = 1, Elsewhere, Away };

bool IsReal(const Mate& mate) { return mate.guid > 0; }

// ShowTeam writes the whole state at each change, so values that are still the same are left alone
// here.
void Change(Player& p, const char* property, const Variant& value) {
  if (p.Long(property) != value.GetInt64()) p.Set(property, value);
}

// The row depends on the viewer: the same mate can be Here for one member and Elsewhere for
// another. Without a role, a real mate is shown as Away from the stored data, and a fighter of the
// server as Here. A role without a client is Away as well.
TeamMembers RowOf(const Mate& mate, Player& viewer) {
  Ref<Player> who = RoleOf(viewer.world, mate);
  if (!who)
    return {.role = mate.guid,
        .name = mate.name,
        .roleKey = mate.roleKey,
        .level = mate.level,
        .distance = IsReal(mate) ? Away : Here,
        .profession = mate.profession};
  Ref<Scene> there = who->client ? who->scene.Get() : nullptr;
  const Distance distance = !there ? Away : there.get() == viewer.scene.Get().get() ? Here : Elsewhere;
  return {.role = mate.guid,
      .name = who->name,
      .roleKey = who->Get(prop::RoleKey),
      .level = who->Get(prop::Level),
      .distance = distance,
      .profession = who->Get(prop::Prof),
      .transferStage = who->Get(prop::TransferProfessionLevel)};
}

void TellFriendsOfTeam(Player& p) {
  // Friends see the binding team, so somebody who is alone with wanderers outside an event appears
  // to them as having none.
  const int team = BindingTeam(p);
  for (const Friends& each : Friends::Of(p))
    if (Ref<Player> who = p.world.accounts.WithGuid(each.role))
      if (const auto known = Friends::Find(who, p.name); known && known->team != team)
        Friends::Of(who).Set(Friends::Of(who).IndexOf(p.name), &Friends::team, team);
}

void EndRequests(Player& leader, const char* why) {
  // The names are copied because clearing the list removes the rows they come from.
  std::vector<std::string> names;
  for (const TeamRequests& each : TeamRequests::Of(leader)) names.push_back(each.name);
  if (!names.empty()) TeamRequests::Of(leader).Clear();
  for (const std::string& name : names)
    if (Ref<Player> who = leader.world.accounts.Role(name)) Inform(*who, why, {leader.name});
}

// The player must already be out of the team's mates, because TellFriendsOfTeam looks the team up
// there and would otherwise still announce it.
void BeAlone(Player& p) {
  for (const char* property :
      {"TeamID", "TeamTarget", "LeaderID", "TeamImmediately", "TeamAutoMatch", "TeamAutoMatchTime"})
    Change(p, property, 0);
  if (TeamMembers::Of(p).Count() > 0) TeamMembers::Of(p).Clear();
  EndRequests(p, "team_gone");
  TellFriendsOfTeam(p);
}

bool IsOnline(const Mate& mate) { return IsReal(mate) && mate.awaySince == 0; }

// Makes the next member leader if the leader has left or stays offline. Members who are online come first. Requests to
// join go to the new leader.
void PassLeadOn(World& world, int id, bool hasGone = false) {
  Team& team = world.State<Teams>().all.at(id);
  // With `hasGone` the search starts at the second mate, since the leader is still in the list
  // while he leaves. Without it, a leader who is online finds himself and nothing changes; the
  // same happens if nobody is online, because he is the first real mate.
  const auto first = team.mates.begin() + hasGone;
  auto next = std::find_if(first, team.mates.end(), IsOnline);
  if (next == team.mates.end()) next = std::find_if(first, team.mates.end(), IsReal);
  if (next == team.mates.end() || next == team.mates.begin()) return;
  std::vector<TeamRequests> waiting;
  // The requests are taken before the rotation, while front() is still the old leader.
  if (Ref<Player> before = RoleOf(world, team.mates.front())) {
    for (const TeamRequests& each : TeamRequests::Of(before)) waiting.push_back(each);
    TeamRequests::Of(before).Clear();
  }
  // Moves the next leader to the front and keeps the order of the others: if C follows in A, B, C,
  // the result is C, A, B.
  std::rotate(team.mates.begin(), next, next + 1);
  Ref<Player> leader = RoleOf(world, team.mates.front());
  if (!leader) return;
  for (const TeamRequests& each : waiting) TeamRequests::Of(leader).Add(each);
  leader->Notice("team_you_lead");
}

void Drop(World& world, int id, int64_t guid) {
  auto& teams = world.State<Teams>().all;
  Team& team = teams.at(id);
  auto gone = std::ranges::find(team.mates, guid, &Mate::guid);
  if (gone == team.mates.end()) return;
  Ref<Player> who = RoleOf(world, *gone);
  // Those who part after the event they entered together may meet again at once. Leaving before
  // it, or in the middle of it, keeps them apart for a while. The scene is only looked at if the
  // player is in the event.
  const bool hasFinished = gone->hasSetOut && (!who || !PlaysForTeam(*who) || IsOver(*who->scene.Get()));
  if (!hasFinished) KeepApart(world, team, guid);
  if (gone == team.mates.begin()) PassLeadOn(world, id, true);
  // `gone` can't be used here, because PassLeadOn may have rotated the mates. If A leaves A, B, C,
  // the list is B, A, C by now, and the old position holds B.
  team.mates.erase(std::ranges::find(team.mates, guid, &Mate::guid));
  EndVote(world, team);
  if (who) {
    BeAlone(*who);
    LeaveEvent(*who);
  }
  // Wanderers alone don't keep a team. Its ID also disappears from the invitations of all roles,
  // and the function returns at once because `team` no longer refers to anything.
  if (std::ranges::none_of(team.mates, IsReal)) {
    teams.erase(id);
    for (auto& [name, role] : world.accounts.AllRoles()) TeamInvitations::Of(role).RemoveOf(id);
    return ListChanged<SeeTeams>(world);
  }
  ShowTeam(world, team);
  if (who)
    for (auto& mate : PlayersOf(world, team)) mate->Notice("team_left", {who->name});
  GivePlaces(world, id);
}

// Looks into the mates rather than at the TeamID property, which follows later in ShowTeam.
int TeamIdOf(Player& p) {
  auto& teams = p.world.State<Teams>().all;
  for (auto& [id, team] : teams)
    if (std::ranges::find(team.mates, p.guid, &Mate::guid) != team.mates.end()) return id;
  return 0;
}

// Keeps the place of a player who has lost the connection. The role may be deleted meanwhile.
void OnAway(Player& p) {
  const int id = TeamIdOf(p);
  if (id == 0) return;
  Team& team = p.world.State<Teams>().all.at(id);
  const int64_t now = p.world.Now();
  std::ranges::find(team.mates, p.guid, &Mate::guid)->awaySince = now;
  if (team.vote)
    for (auto& mate : PlayersOf(p.world, team))
      if (mate->client) mate->Notice("team_away", {p.name});
  EndVote(p.world, team);
  ShowTeam(p.world, team);
  // The steps carry IDs instead of references, because the team or the role may be gone by then.
  // The stamp tells absences apart: if a player leaves at 1000, returns, and leaves again at
  // 30000, the steps planned at 1000 find another stamp and do nothing.
  auto later = [&world = p.world, id, now, guid = p.guid](
                   double seconds, void (*step)(World&, int team, int64_t guid)) {
    world.After(seconds, {&world, [&world, id, now, guid, step] {
      auto& teams = world.State<Teams>().all;
      if (!teams.contains(id)) return;
      auto mate = std::ranges::find(teams.at(id).mates, guid, &Mate::guid);
      if (mate != teams.at(id).mates.end() && mate->awaySince == now) step(world, id, guid);
    }});
  };
  later(UntilSuccession, [](World& world, int id, int64_t guid) {
    Team& team = world.State<Teams>().all.at(id);
    if (team.mates.front().guid == guid) {
      PassLeadOn(world, id);
      ShowTeam(world, team);
    }
  });
  later(UntilForgotten, [](World& world, int id, int64_t guid) {
    const Ref<Player> who = world.accounts.WithGuid(guid);
    const bool keepsPlace = who && PlaysForTeam(*who) && who->KeepsPlace();
    // This stamps the absence anew and so starts both waits again. It repeats every 600 seconds as
    // long as the place is kept.
    if (keepsPlace) OnAway(*who);  // the event waits longer, because the player has paid to enter
    else Drop(world, id, guid);
  });
}
void OnThere(Player& p) {
  if (p.IsLed()) return;  // fighters of the server join in another way
  Team* team = FindTeam(p);
  if (!team) {
    // The team may have dropped the player or ended during the absence, so what the properties
    // still show is cleared.
    if (p.Get(prop::TeamID) != 0) BeAlone(p);
    return;
  }
  std::ranges::find(team->mates, p.guid, &Mate::guid)->awaySince = 0;
  if (Leads(p, *team)) team->openedAt = 0;  // the leader does other things now
  ShowTeam(p.world, *team);
  GivePlaces(p.world, TeamIdOf(p));
}
}  // namespace

Team* FindTeam(Player& p) {
  const int id = TeamIdOf(p);
  return id ? &p.world.State<Teams>().all.at(id) : nullptr;
}
Team* TeamWith(World& world, int id) {
  auto& teams = world.State<Teams>().all;
  const auto found = teams.find(id);
  return found == teams.end() ? nullptr : &found->second;
}
Ref<Player> RoleOf(World& world, const Mate& mate) {
  if (IsReal(mate)) return world.accounts.WithGuid(mate.guid);
  return nullptr;
}
std::vector<Ref<Player>> PlayersOf(World& world, const Team& team) {
  std::vector<Ref<Player>> players;
  for (const Mate& mate : team.mates)
    if (Ref<Player> who = RoleOf(world, mate)) players.push_back(who);
  return players;
}
bool Leads(Player& p, const Team& team) { return team.mates.front().guid == p.guid; }
int BindingTeam(Player& p) {
  const int id = TeamIdOf(p);
  // Mates who are offline count as real too. One player with two wanderers gives 0 until he enters
  // an event with them; two players give the ID in any case.
  return id && (PlaysForTeam(p) || std::ranges::count_if(TeamWith(p.world, id)->mates, IsReal) > 1) ? id : 0;
}

// Sends the team's state first, and then its members. Wanderers have the leader's level.
void ShowTeam(World& world, Team& team) {
  ListChanged<SeeTeams>(world);
  if (const Ref<Player> leader = RoleOf(world, team.mates.front()))
    for (Mate& mate : team.mates)
      if (IsWanderer(mate)) mate.level = leader->Get(prop::Level);
  for (auto& p : PlayersOf(world, team)) {
    Change(*p, "TeamID", TeamIdOf(*p));
    Change(*p, "TeamTarget", team.target);
    Change(*p, "LeaderID", team.mates.front().guid);
    Change(*p, "TeamImmediately", team.takesAnybody);
    Change(*p, "TeamAutoMatch", int(team.searchingSince > 0));
    // SearchesSince returns this property for members, so it must follow searchingSince.
    Change(*p, "TeamAutoMatchTime", team.searchingSince);
    std::vector<TeamMembers> members;
    for (const Mate& mate : team.mates) members.push_back(RowOf(mate, *p));
    TeamMembers::Of(*p).Become(members);
    TellFriendsOfTeam(*p);
  }
}

void RefuseAll(Player& leader) { EndRequests(leader, "team_takes_nobody"); }
void LeaveTeam(Player& p) {
  if (const int id = TeamIdOf(p)) Drop(p.world, id, p.guid);
}

ANSWERS {
  On<CreateTeam>([](Player& p, const CreateTeam& wish) {
    Team* team = FindTeam(p);
    // A second tap must not create another team.
    if (!team || !Leads(p, *team) || team->target != wish.event) FoundTeam(p, wish.event);
  });
  On<QuitTeam>(LeaveTeam);
  On<SendOffMate>([](Player& p, const SendOffMate& mate) {
    Team* team = FindTeam(p);
    if (!team || !Leads(p, *team) || mate.role == p.guid) return;
    Ref<Player> who = RoleOf(p.world, {mate.role});
    // The wish may name any role, also one outside the team, so the refusal, the parting and the
    // message depend on this.
    const bool isIn = std::ranges::find(team->mates, mate.role, &Mate::guid) != team->mates.end();
    // the player has paid to enter this event
    if (who && isIn && PlaysForTeam(*who) && !IsOver(*who->scene.Get())) return p.Notice("team_not_now", {who->name});
    // Drop doesn't keep those apart who have finished their event, but somebody who was sent off
    // shouldn't be matched again at once even then.
    if (isIn) KeepApart(p.world, *team, mate.role);
    Drop(p.world, TeamIdOf(p), mate.role);
    if (who && isIn) Inform(*who, "team_sent_off");
  });
  On<OpenTeam>([](Player& p, const OpenTeam& wish) {
    Team* team = FindTeam(p);
    if (!team || !Leads(p, *team)) return;
    team->takesAnybody = int(wish.isOpen);
    team->openedAt = p.world.Now();
    ShowTeam(p.world, *team);
    GivePlaces(p.world, TeamIdOf(p));
  });
  On<UrgeLeader>([](Player& p) {
    Team* team = FindTeam(p);
    Ref<Player> leader = team && !Leads(p, *team) ? RoleOf(p.world, team->mates.front()) : nullptr;
    if (!leader) return;
    p.Notice(leader->client ? "team_told" : "team_away", {leader->name});
    leader->Notice("team_hurry", {p.name});
  });
  FollowNames<&TeamRequests::name>();
  FollowNames<&TeamInvitations::name>();
  When(Renamed, [](Player& p, const std::string&) {
    if (Team* team = FindTeam(p)) ShowTeam(p.world, *team);
  });
  When(Deleted, LeaveTeam);
  When(WentAway, OnAway);
  When(SceneEntered, OnThere);
  When(LevelReached, [](Player& p, int) {
    if (Team* team = FindTeam(p)) ShowTeam(p.world, *team);
  });
  When(CallingReached, [](Player& p) {
    if (Team* team = FindTeam(p)) ShowTeam(p.world, *team);
  });

  Word("team [EVENT]: creates a team for an event, with two computer players", [](Player& p, Args a) {
    LeaveTeam(p);
    if (!FoundTeam(p, a.Int(0))) return;
    Team& team = *FindTeam(p);
    // `i` just numbers the wanderers. The size ends the loop, so it also fits if the new team
    // already has more than one member.
    for (int i = 0; team.mates.size() < FullTeam(); ++i) team.mates.push_back(MateLike(p, i));
    ShowTeam(p.world, team);
  });
}

}  // namespace sandbox
