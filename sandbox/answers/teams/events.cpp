#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/event_rules.h"
#include "tables/npcs.h"
#include "tables/teams.h"

// A team sets out for an event: all of them say whether they come, and find themselves in a place of their own. It ends when
// its beast has fallen, when the time is up, and for whoever leaves the team.
namespace sandbox {
namespace {
constexpr int VoteTime = 30;                   // seconds; the clients of those who say nothing say yes then
constexpr double LookAround = 15, Longest = 900;
enum Result { Asks = 2, IsOver = 3 };
enum AnswerColumn { Comes = 2 };

const SceneRow* SceneOfEvent(World& world, int event) {
  for (auto& [id, row] : world.tables.scenes)
    for (auto& [name, value] : row.properties)
      if (row.kind == SceneRow::Instance && name == "EventID" && ParseInt(value) == event) return &row;
  return nullptr;
}
Ref<RuleCfg> RuleOfEvent(int event) { return ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(event); }
bool IsOfTeams(const Scene& scene) {
  return scene.row.kind == SceneRow::Instance && scene.Int("EventID") > 0 && ConfigManager::Get<GameTargetLoader>()->GetTagetData(scene.Int("EventID"));
}

void SendHome(Scene& scene) {
  Ref<Scene> kept = &scene;  // it ends with its last player
  for (auto& player : scene.Players()) player->client ? LeaveEvent(*player) : kept->Leave(player);
}

void SetOut(World& world, const std::vector<Ref<Player>>& players, int event, const std::vector<Mate>& mates = {}) {
  const SceneRow& row = *SceneOfEvent(world, event);
  Ref<Scene> there = world.SceneFor(row.id);
  for (auto& create : RuleOfEvent(event)->FindChildByExecute("exe_create_npc"))
    if (auto kind = ConfigManager::Get<NpcCfgLoader>()->GetConfig(RuleUtils::ConfigOf(*create)))
      there->Add(kind->ID, RuleUtils::PlaceOf(*create), float(ParseDouble(create->GetProp("o"))), {{"Level", kind->Level}, {"HPRatio", 100}, {"MoveSpeed", 1.6f}});
  there->After(Longest, SendHome);
  const Place::Spot& spot = there->place.Spawn(row.spawn);
  for (auto& player : players) player->Enter(*there, there->FreePlace(spot.at), ToOrient(spot.turn));
  for (const Mate& mate : mates) if (mate.guid < 1) BringWanderer(*there, mate, players.front()->Int("TeamID"), spot.at);
}

void BeginVote(Player& p, Team& team, int event) {
  auto players = PlayersOf(p.world, team);
  for (auto& player : players) {
    if (!player->client || !player->scene) return p.Notice("team_away", {player->name});
    if (player->scene->row.kind != SceneRow::World) return p.Notice("team_busy", {player->name});
  }
  team.vote = event;
  const int64_t began = team.voteBegan = p.world.Now();
  for (auto& player : players) {
    Records answers = player->Record("event_team_check_rec");
    answers.Clear();
    for (const Mate& mate : team.mates) answers.Add({0, 0, int(mate.guid == p.guid || mate.guid < 1)});
  }
  for (auto& player : players) player->Send(SERVER_CUSTOMMSG_CLONE_TEAM_RESULT, {int(Asks), event, VoteTime, p.Int("RoleKey"), p.name, p.Int("Level")});
  constexpr double Grace = 10;
  p.world.After(VoteTime + Grace, {&p, [&p, began] {
    if (Team* late = FindTeam(p); late && late->voteBegan == began) EndVote(p.world, *late);
  }});
}

void AcceptEvent(Player& p, int event) {
  if (!SceneOfEvent(p.world, event) || !RuleOfEvent(event)) return LogWarning("nobody knows the event " + std::to_string(event));
  auto target = ConfigManager::Get<GameTargetLoader>()->GetTagetData(event);
  Team* team = FindTeam(p);
  if (!p.scene || p.scene->row.kind != SceneRow::World || (team && team->vote)) return;
  if (target && p.Int("Level") < target->NeedLevel) return p.Notice("Composite_3");
  if (team && !Leads(p, *team)) return p.Notice("public_35");
  if (team && team->mates.size() > 1) BeginVote(p, *team, event);
  else SetOut(p.world, {&p}, event);
}

void Vote(Player& p, int event, bool comes) {
  Team* team = FindTeam(p);
  if (!team || team->vote != event || event == 0) return;
  const int row = int(std::ranges::find(team->mates, p.guid, &Mate::guid) - team->mates.begin());
  if (p.Record("event_team_check_rec").Get(row, Comes).GetInt()) return;  // the first answer counts
  const auto players = PlayersOf(p.world, *team);
  if (!comes) {
    EndVote(p.world, *team);
    for (auto& player : players) player->Notice("team_refused", {p.name});
    return;
  }
  for (auto& player : players) player->Record("event_team_check_rec").Set(row, Comes, 1);
  for (auto& player : players) player->Send(SERVER_CUSTOMMSG_CLONE_TEAM_CONFIRM_INFO, {p.guid, event});
}
void Go(Player& p, int event) {
  Team* team = FindTeam(p);
  if (!team || team->vote != event || event == 0) return;
  Records answers = p.Record("event_team_check_rec");
  for (int row = 0; row < answers.Count(); ++row) if (!answers.Get(row, Comes).GetInt()) return;
  const auto players = PlayersOf(p.world, *team);
  EndVote(p.world, *team);
  SetOut(p.world, players, event, team->mates);
}
}  // namespace

void EndVote(World& world, Team& team) {
  if (const int event = std::exchange(team.vote, 0))
    for (auto& player : PlayersOf(world, team)) player->Send(SERVER_CUSTOMMSG_CLONE_TEAM_RESULT, {int(IsOver), event});
}
void LeaveEvent(Player& p) {
  Ref<Scene> here = p.scene.Get();
  if (!here || !IsOfTeams(*here) || !p.client) return;
  StandUp(p, 0.5);
  p.Back();
}

ANSWERS {
  On(CLIENT_CUSTOMMSG_EVENT_ACCEPT, [](Player& p, Args a) { AcceptEvent(p, a.Int(0)); });
  On(CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, [](Player& p, Args a) { Vote(p, a.Int(0), a.Int(1) == 1); });
  On(CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, [](Player& p, Args a) { Go(p, a.Int(0)); });
  When(Killed, [](SceneObject& who, SceneObject*) {
    Ref<Scene> here = who.scene.Get();
    if (!here || !IsOfTeams(*here) || who.configId != RuleUtils::GetCloneBossConfigID(RuleOfEvent(here->Int("EventID")))) return;
    for (auto& player : here->Players()) player->Notice("team_won", {std::to_string(int(LookAround))});
    here->Send(SERVER_CUSTOMMSG_CLONE_FINISH_TIME, {here->world.Now() + int64_t(LookAround * 1000)});
    here->After(LookAround, SendHome);
  });
}

}  // namespace sandbox
