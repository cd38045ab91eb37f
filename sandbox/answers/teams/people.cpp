/*
 * Answers clients who look for teams or mates, and passes on requests and invitations. A request
 * is written to the leader's TeamRequests, an invitation to the invited player's TeamInvitations;
 * GivePlaces or JoinTeam then turns it into a place. Invite becomes Ask if the other player
 * already has a team, and founds a team first if the inviting player has none.
 */
#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/events/matches.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/talk/chat.h"
#include "sandbox/answers/teams/members.h"

// Lists of teams and players, requests and invitations.
namespace sandbox {
namespace {
// ---- lists

void ListTeams(Player& p, int event) {
  std::vector<RecordRow> rows;
  for (auto& [id, team] : p.world.State<Teams>().all) {
    Ref<Player> leader = RoleOf(p.world, team.mates.front());
    const bool isOpen = leader && (leader->client || id == p.Get(prop::TeamID));  // members always see their own team
    if (!isOpen || (event != 0 && team.target != event)) continue;
    rows.push_back({id, 0, int(PeopleIn(p.world, team)), 0, leader->name, 0, 0, 0, 0, leader->Get(prop::Prof),
        leader->Get(prop::TransferProfessionLevel)});
  }
  // The event is part of the record's name: 5 gives vir_scene_team_rec_5, and 0, which lists the
  // teams of all events, gives vir_scene_team_rec_0.
  p.SendVirtualRecord("vir_scene_team_rec_" + std::to_string(event), rows);
}
// Needs a player who is in a scene, which the handler checks. Those who are bound to a team, below
// the level or have blocked this player are left out.
void ListPeople(Player& p, int level) {
  std::vector<RecordRow> rows;
  for (auto& who : p.scene->Players())
    if (who.get() != &p && who->client && !BindingTeam(*who) && who->Get(prop::Level) >= level &&
        !Blacklist::Has(who, p.name))
      rows.push_back(PlayersAround{.role = who->guid,
          .name = who->name,
          .roleKey = who->Get(prop::RoleKey),
          .level = who->Get(prop::Level),
          .profession = who->Get(prop::Prof),
          .transferStage = who->Get(prop::TransferProfessionLevel)}
              .Cells());
  p.SendVirtualRecord(PlayersAround::Record, rows);
}

// ---- requests and invitations

void Ask(Player& p, int id) {
  if (!MayJoin(p, id)) return;
  const Team& team = *TeamWith(p.world, id);
  Ref<Player> leader = RoleOf(p.world, team.mates.front());
  // A leader who is away can't answer, but a team that takes anybody needs no answer: GivePlaces
  // can let the player in without him.
  if (!leader || (!leader->client && !team.takesAnybody)) return p.Notice("team_leader_away");
  if (!IsWelcome(p, team)) return p.Notice("chat_refused", {leader->name});
  if (!TeamRequests::Has(leader, &TeamRequests::name, p.name))
    TeamRequests::Of(leader).Add({.name = p.name,
        .roleKey = p.Get(prop::RoleKey),
        .level = p.Get(prop::Level),
        .profession = p.Get(prop::Prof),
        .transferStage = p.Get(prop::TransferProfessionLevel)});
  // May let the player in at once; then the next line finds him in the team, and the notices about
  // an open request are skipped.
  GivePlaces(p.world, id);
  if (FindTeam(p) == &team) return;
  p.Notice("team_asked", {leader->name});
  leader->Notice("team_asks", {p.name});
}

void Invite(Player& p, Player& who) {
  if (&who == &p) return;
  if (!IsThere(who)) return p.Notice("team_away", {who.name});
  const Team* own = FindTeam(p);
  if (const int his = BindingTeam(who)) {  // the invited player has a team, so this player asks to join it
    const bool mayAsk = !BindingTeam(p) && HasRoom(p.world, *TeamWith(p.world, his));
    return mayAsk ? Ask(p, his) : p.Notice("team_has_one", {who.name});
  }
  if (Blacklist::Has(who, p.name)) return p.Notice("chat_refused", {who.name});
  // Without a team, the level is checked for the event that FoundTeam uses just below, so no team
  // is founded for somebody who couldn't play there.
  if (!IsOfVillage(who) && !IsReadyFor(who, own ? own->target : SearchedEvent(p)))
    return p.Notice("team_too_low", {who.name});
  if (!own && !FoundTeam(p, SearchedEvent(p))) return;
  Team& team = *FindTeam(p);
  if (!HasRoom(p.world, team)) return p.Notice("team_full");
  const int id = p.Get(prop::TeamID);
  if (IsOfVillage(who)) {  // villagers join at once
    if (std::ranges::count(team.mates, GuestOfVillage, &Mate::guid)) return;
    // HasRoom isn't enough here: it counts places held by wanderers as free, but a villager is
    // added without replacing one. If a full team were 3, one player and two wanderers would have
    // room for a player, yet none for a villager.
    if (team.mates.size() >= FullTeam()) return p.Notice("team_full");
    team.mates.push_back({GuestOfVillage, who.name, who.Get(prop::RoleKey), who.Get(prop::Level), who.Get(prop::Prof)});
    return ShowTeam(p.world, team);
  }
  // Both sides want it, so no invitation is needed. Only the leader can settle a request this way;
  // an invitation from another member has to be accepted.
  if (Leads(p, team) && TeamRequests::Has(p, &TeamRequests::name, who.name)) {
    JoinTeam(who, id);
    return;
  }
  // Inviting again while the first invitation stands doesn't keep the place any longer.
  if (!TeamInvitations::Has(who, id)) {
    TeamInvitations::Of(who).Put({.invitation = id,
        .event = team.target,
        .name = p.name,
        .level = p.Get(prop::Level),
        .profession = p.Get(prop::Prof),
        .transferStage = p.Get(prop::TransferProfessionLevel)});
    KeepPlace(who, id);
  }
  p.Notice("team_invited", {who.name});
}
Ref<Player> Named(Player& p, const Variant& who) {
  return who.type() == VariantType::STRING ? RoleOrWord(p, who.GetString()) : RoleOf(p.world, {who.GetInt64()});
}
}  // namespace

ANSWERS {
  OnList<SeeTeams>([](Player& p, const SeeTeams& wish) { ListTeams(p, wish.event); });
  On<SeePlayersAround>([](Player& p, const SeePlayersAround& wish) {
    if (p.scene) ListPeople(p, wish.level);
  });
  On<AskToJoinTeam>([](Player& p, const AskToJoinTeam& wish) { Ask(p, wish.team); });
  On<RefuseTeamRequests>(RefuseAll);
  On<InviteMate>([](Player& p, const InviteMate& wish) {
    if (Ref<Player> who = Named(p, wish.who)) Invite(p, *who);
  });
  On<AcceptTeamInvitation>([](Player& p, const AcceptTeamInvitation& his) {
    if (!TeamInvitations::Has(p, his.invitation)) {
      if (!FindTeam(p)) p.Notice("team_gone");
      return;
    }
    if (PlaysForTeam(p)) return p.Notice("leave_first");  // the invitation stays until the player is out of the event
    const Team* team = TeamWith(p.world, his.invitation);
    const bool isBlocked = team && !IsWelcome(p, *team);  // blocked after the invitation
    if (isBlocked) p.Notice("chat_refused", {RoleOf(p.world, team->mates.front())->name});
    const bool waits = team && HasSetOut(p.world, *team);  // the invitation stays until the team is back from its event
    // A blocked player doesn't get as far as JoinTeam. After a successful join, TakePlace has
    // already removed the invitation; after a failed one it is removed here, unless the team had
    // set out. If the team is gone, JoinTeam fails and the invitation goes, too.
    if (isBlocked || (!JoinTeam(p, his.invitation) && !waits)) TeamInvitations::Of(p).RemoveOf(his.invitation);
  });
  On<RefuseTeamInvitations>([](Player& p) { EndInvitations(p, "team_joins_not"); });
  On<CallForMates>([](Player& p, const CallForMates& call) {
    constexpr int Recruiting = 8;
    Team* team = FindTeam(p);
    if (!team || !Leads(p, *team)) return;
    if (!HasRoom(p.world, *team)) return p.Notice("team_full");
    // Only a call that was really said renews openedAt.
    if (!Say(p, Recruiting, call.text)) return;
    team->openedAt = p.world.Now();
    p.Notice("team_called");
  });
}

}  // namespace sandbox
