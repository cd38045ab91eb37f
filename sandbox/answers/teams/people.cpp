#include "core/config/system_cfg.h"
#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/events/matches.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/teams.h"

// How players and teams find each other: lists, requests, invitations, and a search that ends with whoever is on the
// road.
namespace sandbox {
namespace {
struct TeamSearch {
  FIELD(int, event);
  int64_t goesOnUntil = 0;  // after a lost connection
};
double SearchTime() { return ParseInt(SystemValue("TeamAddClonePlayer", "AddTime")); }
Teams& AllTeams(World& world) { return world.State<Teams>(); }

// ---- lists

void ListTeams(Player& p, int event) {
  std::vector<RecordRow> rows;
  for (auto& [id, team] : AllTeams(p.world).all) {
    Ref<Player> leader = RoleOf(p.world, team.mates.front());
    if (!leader || !leader->client || (event != 0 && team.target != event)) continue;
    rows.push_back({id, 0, int(team.mates.size()), 0, leader->name, 0, 0, 0, 0, leader->Int("Prof"),
        leader->Int("TransferProfessionLevel")});
  }
  p.SendVirtualRecord("vir_scene_team_rec_" + std::to_string(event), rows);
}
void ListPeople(Player& p, int level) {
  std::vector<RecordRow> rows;
  for (auto& who : p.scene->Players())
    if (who.get() != &p && who->client && !FindTeam(*who) && who->Int("Level") >= level && !Blacklist::Has(who, p.name))
      rows.push_back({who->guid, who->name, who->Int("RoleKey"), who->Int("Level"), 0, who->Int("Prof"),
          who->Int("TransferProfessionLevel")});
  p.SendVirtualRecord("around_players_rec", rows);
}

// ---- asking and being asked

// A search brings nobody together with somebody whom he has blocked himself, either.
bool Fits(Player& p, const Team& team) {
  return team.mates.size() < FullTeam && IsWelcome(p, team) &&
      std::ranges::none_of(
          PlayersOf(p.world, team), [&](const Ref<Player>& mate) { return Blacklist::Has(p, mate->name); });
}
void Ask(Player& p, int id) {
  auto found = AllTeams(p.world).all.find(id);
  if (FindTeam(p)) return p.Notice("public_31");
  if (found == AllTeams(p.world).all.end()) return p.Notice("team_gone");
  Team& team = found->second;
  if (!IsWelcome(p, team)) return p.Notice("chat_refused", {RoleOf(p.world, team.mates.front())->name});
  if (team.takesAnybody || team.mates.size() >= FullTeam) {
    JoinTeam(p, id);
    return;
  }
  Ref<Player> leader = RoleOf(p.world, team.mates.front());
  if (!leader || !leader->client) return p.Notice("team_leader_away");
  if (!TeamRequests::Has(leader, &TeamRequests::name, p.name))
    TeamRequests::Of(leader).Add({.name = p.name,
        .roleKey = p.Int("RoleKey"),
        .level = p.Int("Level"),
        .profession = p.Int("Prof"),
        .transferStage = p.Int("TransferProfessionLevel")});
  p.Notice("team_asked", {leader->name});
  leader->Notice("team_asks", {p.name});
}

void Invite(Player& p, Player& who) {
  if (&who == &p) return;
  if (!IsThere(who)) return p.Notice("team_away", {who.name});
  if (FindTeam(who)) return p.Notice("team_has_one", {who.name});
  if (Blacklist::Has(who, p.name)) return p.Notice("chat_refused", {who.name});
  if (!FindTeam(p) && !FoundTeam(p, 0)) return;
  Team& team = *FindTeam(p);
  if (team.mates.size() >= FullTeam) return p.Notice("team_full");
  const int id = p.Int("TeamID");
  if (IsOfVillage(who)) {  // he comes along at once
    constexpr int villager = -100;
    if (std::ranges::count(team.mates, villager, &Mate::guid)) return;
    team.mates.push_back({villager, who.name, who.Int("RoleKey"), who.Int("Level"), who.Int("Prof")});
    return ShowTeam(p.world, team);
  }
  if (Leads(p, team) && TeamRequests::Has(p, &TeamRequests::name, who.name)) {
    if (!JoinTeam(who, id)) p.Notice("team_too_low", {who.name});
    return;
  }
  if (!TeamInvitations::Has(who, id))
    TeamInvitations::Of(who).Add({.invitation = id,
        .event = team.target,
        .name = p.name,
        .level = p.Int("Level"),
        .profession = p.Int("Prof"),
        .transferStage = p.Int("TransferProfessionLevel")});
  p.Notice("team_invited", {who.name});
}
Ref<Player> Named(Player& p, const Variant& who) {
  return who.type() == VariantType::STRING ? RoleOrWord(p, who.GetString()) : RoleOf(p.world, {who.GetInt64()});
}

// ---- searching

void StopSearch(Player& p) {
  p.Set("TeamAutoMatch", 0);
  p.Set("TeamAutoMatchTime", int64_t(0));
}

void FillUp(World& world, Team& team) {
  Ref<Player> leader = RoleOf(world, team.mates.front());
  for (int i = 0; leader && team.mates.size() < FullTeam; ++i)
    if (std::ranges::find(team.mates, int64_t(-1 - i), &Mate::guid) == team.mates.end())
      team.mates.push_back(MateLike(*leader, i));
  team.searches = 0;
  ShowTeam(world, team);
}
void SearchAsTeam(Player& p) {
  Team* team = FindTeam(p);
  if (!team || !Leads(p, *team) || team->target == 0 || team->mates.size() >= FullTeam || team->searches) return;
  const int64_t now = team->searches = p.world.Now();
  const int id = p.Int("TeamID");
  ShowTeam(p.world, *team);
  JoinSearchers(p.world, id);
  p.world.After(SearchTime(), {&p, [&p, id, now] {
    auto found = AllTeams(p.world).all.find(id);
    if (found != AllTeams(p.world).all.end() && found->second.searches == now) FillUp(p.world, found->second);
  }});
}
void Search(Player& p, int event) {
  auto row = ConfigManager::Get<GameTargetLoader>()->GetTagetData(event);
  // a search for another one takes the place of this
  const bool isAskedAgain = p.Int("TeamAutoMatch") && p.State<TeamSearch>().event == event;
  if (FindTeam(p) || event == 0 || !row || isAskedAgain) return;
  if (p.Int("Level") < row->NeedLevel) return p.Notice("Composite_3");
  for (auto& [id, team] : AllTeams(p.world).all)
    if (team.target == event && team.searches && Fits(p, team)) {
      JoinTeam(p, id);
      return;
    }
  for (const Ref<Player>& other : p.world.accounts.Playing())
    if (other.get() != &p && other->Int("TeamAutoMatch") && !FindTeam(*other) &&
        other->State<TeamSearch>().event == event && Fits(p, Team{.mates = {{other->guid}}}) &&
        FoundTeam(*other, event)) {
      JoinTeam(p, other->Int("TeamID"));
      return SearchAsTeam(*other);
    }
  const int64_t now = p.world.Now();
  p.State<TeamSearch>().event = event;
  p.Set("TeamAutoMatch", 1);
  p.Set("TeamAutoMatchTime", now);
  p.world.After(SearchTime(), {&p, [&p, event, now] {
    if (!FindTeam(p) && p.Long("TeamAutoMatchTime") == now && FoundTeam(p, event)) FillUp(p.world, *FindTeam(p));
  }});
}
}  // namespace

void JoinSearchers(World& world, int id) {
  const int event = AllTeams(world).all.at(id).target;
  for (const Ref<Player>& who : world.accounts.Playing())
    if (who->Int("TeamAutoMatch") && !FindTeam(*who) && who->State<TeamSearch>().event == event &&
        Fits(*who, AllTeams(world).all.at(id)))
      JoinTeam(*who, id);
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_TEAM_REFRESH_SCENE, [](Player& p, Args a) { ListTeams(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_AROUND_PLAYERS, [](Player& p, Args a) { if (p.scene) ListPeople(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_REQUEST, [](Player& p, Args a) { Ask(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_REQUEST_CLEAR, [](Player& p, Args) {
    for (const TeamRequests& each : TeamRequests::Of(p))
      if (Ref<Player> who = p.world.accounts.Role(each.name)) Inform(*who, "team_takes_nobody", {p.name});
    TeamRequests::Of(p).Clear();
  });
  On(CLIENT_CUSTOMMSG_TEAM_INVITE, [](Player& p, Args a) { if (Ref<Player> who = Named(p, a[0])) Invite(p, *who); });
  On(CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, [](Player& p, Args a) {
    if (!TeamInvitations::Has(p, a.Int(0))) return;
    const auto team = AllTeams(p.world).all.find(a.Int(0));
    const bool isBlocked = team != AllTeams(p.world).all.end() && !IsWelcome(p, team->second);  // since he was invited
    if (isBlocked) p.Notice("chat_refused", {RoleOf(p.world, team->second.mates.front())->name});
    if (isBlocked || !JoinTeam(p, a.Int(0))) TeamInvitations::Of(p).RemoveOf(a.Int(0));
  });
  On(CLIENT_CUSTOMMSG_TEAM_INVITE_CLEAR, [](Player& p, Args) { EndInvitations(p, "team_joins_not"); });
  On(CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, [](Player& p, Args) { SearchAsTeam(p); });
  On(CLIENT_CUSTOMMSG_TEAM_RECRUIT_FINISH, [](Player& p, Args) {
    if (Team* team = FindTeam(p); team && Leads(p, *team)) {
      team->searches = 0;
      ShowTeam(p.world, *team);
    }
  });
  On(CLIENT_CUSTOMMSG_TEAM_MATCH_START, [](Player& p, Args a) { Search(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_TEAM_MATCH_FINISH, [](Player& p, Args) { if (!FindTeam(p)) StopSearch(p); });
  On(CLIENT_CUSTOMMSG_TEAM_INVITE_WORLD, [](Player& p, Args a) {
    constexpr int Recruiting = 8;
    const Variant line[] = {Recruiting, 0, a.Text(1), std::string()};
    if (Team* team = FindTeam(p); team && Leads(p, *team)) Answer(p, CLIENT_CUSTOMMSG_CHAT, Args(line));
  });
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
