#include "sandbox/answers/teams/teams.h"

#include "tables/teams.h"

namespace sandbox {
namespace {
constexpr double UntilSuccession = 60, UntilForgotten = 600;  // seconds that somebody is away
enum Distance { Here = 1, Elsewhere, Away };

bool IsReal(const Mate& mate) { return mate.guid > 0; }

void Change(Player& p, const char* property, const Variant& value) {
  if (p.Long(property) != value.GetInt64()) p.Set(property, value);
}

// The rows as they are now; only what has changed is told.
void ShowRows(Records record, const std::vector<RecordRow>& rows) {
  while (record.Count() > int(rows.size())) record.Remove(record.Count() - 1);
  for (int row = 0; row < int(rows.size()); ++row) {
    if (row == record.Count()) record.Add(rows[size_t(row)]);
    else
      for (int column = 0; column < int(rows[size_t(row)].size()); ++column)
        if (const Variant& value = rows[size_t(row)][size_t(column)]; record.Get(row, column).ToString() != value.ToString()) record.Set(row, column, value);
  }
}

RecordRow RowOf(const Mate& mate, Player& viewer) {
  Ref<Player> who = RoleOf(viewer.world, mate);
  if (!who) return {mate.guid, mate.name, mate.roleKey, mate.level, int(IsReal(mate) ? Away : Here), 0, mate.profession, 0, 0, 0};
  Ref<Scene> there = who->client ? who->scene.Get() : nullptr;
  const Distance distance = !there ? Away : there.get() == viewer.scene.Get().get() ? Here : Elsewhere;
  return {mate.guid, who->name, who->Int("RoleKey"), who->Int("Level"), int(distance), 0, who->Int("Prof"), who->Int("TransferProfessionLevel"), 0, there ? there->row.id : 0};
}

void TellFriendsOfTeam(Player& p) {
  constexpr int TeamColumn = 12;
  for (auto& [name, who] : p.world.accounts.AllRoles()) {
    Records friends = who->Record("friend_rec");
    const int row = friends.Find(0, p.name);
    if (row >= 0 && friends.Get(row, TeamColumn).GetInt() != p.Int("TeamID")) friends.Set(row, TeamColumn, p.Int("TeamID"));
  }
}

void BeAlone(Player& p) {
  for (const char* property : {"TeamID", "TeamTarget", "LeaderID", "TeamImmediately", "TeamAutoMatch", "TeamAutoMatchTime"}) Change(p, property, 0);
  for (const char* record : {"team_rec", "team_request_rec"}) if (p.Record(record).Count() > 0) p.Record(record).Clear();
  TellFriendsOfTeam(p);
}

bool IsThere(const Mate& mate) { return IsReal(mate) && mate.awaySince == 0; }

// Whoever leads and goes, or stays away, is followed by the first who is there.
void Succeed(World& world, int id) {
  Team& team = world.State<Teams>().all.at(id);
  auto next = std::ranges::find_if(team.mates, IsThere);
  if (next == team.mates.end()) next = std::ranges::find_if(team.mates, IsReal);
  if (next == team.mates.end() || next == team.mates.begin()) return;
  if (Ref<Player> before = RoleOf(world, team.mates.front())) before->Record("team_request_rec").Clear();
  std::rotate(team.mates.begin(), next, next + 1);
  if (Ref<Player> leader = RoleOf(world, team.mates.front())) leader->Notice("team_you_lead");
}

void Drop(World& world, int id, int64_t guid) {
  auto& teams = world.State<Teams>().all;
  Team& team = teams.at(id);
  auto gone = std::ranges::find(team.mates, guid, &Mate::guid);
  if (gone == team.mates.end()) return;
  Ref<Player> who = RoleOf(world, *gone);
  const bool hasLed = gone == team.mates.begin();
  team.mates.erase(gone);
  EndVote(world, team);
  if (who) BeAlone(*who), LeaveEvent(*who);
  if (std::ranges::none_of(team.mates, IsReal)) return void(teams.erase(id));
  if (hasLed) Succeed(world, id);
  ShowTeam(world, team);
  if (who) for (auto& mate : PlayersOf(world, team)) mate->Notice("team_left", {who->name});
}

int NumberOf(Player& p) {
  auto& teams = p.world.State<Teams>().all;
  for (auto& [id, team] : teams) if (std::ranges::find(team.mates, p.guid, &Mate::guid) != team.mates.end()) return id;
  return 0;
}

// A connection is lost, not the place. He may give up his role meanwhile.
void OnAway(Player& p) {
  const int id = NumberOf(p);
  if (id == 0) return;
  Team& team = p.world.State<Teams>().all.at(id);
  const int64_t now = p.world.Now();
  std::ranges::find(team.mates, p.guid, &Mate::guid)->awaySince = now;
  EndVote(p.world, team);
  ShowTeam(p.world, team);
  auto later = [&world = p.world, id, now, guid = p.guid](double seconds, void (*step)(World&, int team, int64_t guid)) {
    world.After(seconds, {&world, [&world, id, now, guid, step] {
      auto& teams = world.State<Teams>().all;
      if (!teams.contains(id)) return;
      auto mate = std::ranges::find(teams.at(id).mates, guid, &Mate::guid);
      if (mate != teams.at(id).mates.end() && mate->awaySince == now) step(world, id, guid);
    }});
  };
  later(UntilSuccession, [](World& world, int id, int64_t guid) {
    Team& team = world.State<Teams>().all.at(id);
    if (team.mates.front().guid == guid) Succeed(world, id), ShowTeam(world, team);
  });
  later(UntilForgotten, Drop);
}
void OnThere(Player& p) {
  Team* team = FindTeam(p);
  if (!team) return p.Int("TeamID") != 0 ? BeAlone(p) : void();
  std::ranges::find(team->mates, p.guid, &Mate::guid)->awaySince = 0;
  ShowTeam(p.world, *team);
}
}  // namespace

Team* FindTeam(Player& p) {
  const int id = NumberOf(p);
  return id ? &p.world.State<Teams>().all.at(id) : nullptr;
}
Ref<Player> RoleOf(World& world, const Mate& mate) {
  if (IsReal(mate)) for (auto& [name, who] : world.accounts.AllRoles()) if (who->guid == mate.guid) return who;
  return nullptr;
}
std::vector<Ref<Player>> PlayersOf(World& world, const Team& team) {
  std::vector<Ref<Player>> players;
  for (const Mate& mate : team.mates) if (Ref<Player> who = RoleOf(world, mate)) players.push_back(who);
  return players;
}
bool Leads(Player& p, const Team& team) { return team.mates.front().guid == p.guid; }

// State first, then the members.
void ShowTeam(World& world, const Team& team) {
  for (auto& p : PlayersOf(world, team)) {
    const bool isNew = p->Int("TeamID") != NumberOf(*p);
    Change(*p, "TeamID", NumberOf(*p)), Change(*p, "TeamTarget", team.target), Change(*p, "LeaderID", team.mates.front().guid);
    Change(*p, "TeamImmediately", team.takesAnybody);
    Change(*p, "TeamAutoMatch", int(team.searches > 0)), Change(*p, "TeamAutoMatchTime", team.searches);
    std::vector<RecordRow> rows;
    for (const Mate& mate : team.mates) rows.push_back(RowOf(mate, *p));
    ShowRows(p->Record("team_rec"), rows);
    if (isNew) TellFriendsOfTeam(*p);
  }
}

bool Found(Player& p, int target) {
  auto row = ConfigManager::Get<GameTargetLoader>()->GetTagetData(target);
  if (FindTeam(p)) return p.Notice("public_31"), false;
  if (!row || p.Int("Level") < row->NeedLevel) return p.Notice("Composite_3"), false;
  Teams& teams = p.world.State<Teams>();
  Team& team = teams.all[++teams.last];
  team.target = target, team.mates = {{p.guid}};
  p.Record("team_invite_rec").Clear();
  Change(p, "TeamAutoMatch", 0), Change(p, "TeamAutoMatchTime", 0);
  ShowTeam(p.world, team);
  return true;
}

bool Join(Player& p, int id) {
  auto& teams = p.world.State<Teams>().all;
  if (FindTeam(p)) return p.Notice("public_31"), false;
  if (!teams.contains(id)) return p.Notice("team_gone"), false;
  Team& team = teams.at(id);
  auto row = ConfigManager::Get<GameTargetLoader>()->GetTagetData(team.target);
  if (row && p.Int("Level") < row->NeedLevel) return p.Notice("Composite_3"), false;
  if (team.mates.size() >= FullTeam) return p.Notice("team_full"), false;
  for (auto& mate : PlayersOf(p.world, team)) mate->Notice("team_joined", {p.name});
  EndVote(p.world, team);  // nobody has asked him
  team.mates.push_back({p.guid});
  if (team.mates.size() >= FullTeam) team.searches = 0;
  for (auto& [name, who] : p.world.accounts.AllRoles()) {  // he needs no other any more
    Records requests = who->Record("team_request_rec");
    if (const int asked = requests.Find(1, p.name); asked >= 0) requests.Remove(asked);
  }
  p.Record("team_invite_rec").Clear();
  ShowTeam(p.world, team);
  return true;
}
void Leave(Player& p) {
  if (const int id = NumberOf(p)) Drop(p.world, id, p.guid);
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_TEAM_CREATE, [](Player& p, Args a) {
    Team* team = FindTeam(p);
    if (!team || !Leads(p, *team) || team->target != a.Int(0)) Found(p, a.Int(0));  // two quick taps found one
  });
  On(CLIENT_CUSTOMMSG_TEAM_LEAVE, [](Player& p, Args) { Leave(p); });
  On(CLIENT_CUSTOMMSG_TEAM_KICKOUT, [](Player& p, Args a) {
    Team* team = FindTeam(p);
    if (!team || !Leads(p, *team) || a.Long(0) == p.guid) return;
    Ref<Player> who = RoleOf(p.world, {a.Long(0)});
    const bool isIn = std::ranges::find(team->mates, a.Long(0), &Mate::guid) != team->mates.end();
    Drop(p.world, NumberOf(p), a.Long(0));
    if (who && isIn) who->Notice("team_sent_off");
  });
  On(CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, [](Player& p, Args a) {
    if (Team* team = FindTeam(p); team && Leads(p, *team)) team->takesAnybody = int(a.Int(0) == 1), ShowTeam(p.world, *team);
  });
  On(CLIENT_CUSTOMMSG_TEAM_CHANGE_TARGET, [](Player& p, Args a) {
    Team* team = FindTeam(p);
    auto row = ConfigManager::Get<GameTargetLoader>()->GetTagetData(a.Int(0));
    if (!team || !Leads(p, *team) || !row) return;
    for (auto& mate : PlayersOf(p.world, *team)) if (mate->Int("Level") < row->NeedLevel) return p.Notice("team_too_low", {mate->name});
    team->target = a.Int(0), team->searches = 0;
    ShowTeam(p.world, *team);
  });
  On(CLIENT_CUSTOMMSG_TEAM_HURRY_UP, [](Player& p, Args) {
    if (Team* team = FindTeam(p); team && !Leads(p, *team))
      if (Ref<Player> leader = RoleOf(p.world, team->mates.front())) leader->Notice("team_hurry", {p.name});
  });
  When(WentAway, OnAway);
  When(SceneEntered, OnThere);
  When(LevelReached, [](Player& p, int) { if (Team* team = FindTeam(p)) ShowTeam(p.world, *team); });

  Word("team [EVENT]: founds a team for it, with two wanderers", [](Player& p, Args a) {
    Leave(p);
    if (!Found(p, a.Int(0))) return;
    Team& team = *FindTeam(p);
    for (int i = 0; team.mates.size() < FullTeam; ++i) team.mates.push_back(MateLike(p, i));
    ShowTeam(p.world, team);
  });
}

}  // namespace sandbox
