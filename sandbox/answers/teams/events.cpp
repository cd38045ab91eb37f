#include "records/team.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/teams/teams.h"

// A team enters an event once all members have agreed. Players who leave the team leave the event, too.
namespace sandbox {
namespace {
constexpr int VoteTime = 30;                   // seconds; then clients without an answer agree automatically

bool IsBusy(const Player& p) { return !p.scene || p.scene->row.IsVisited() || p.Get(prop::marri_state) == OnRoad; }
// If a member has begun something else, ends the vote and tells the others.
bool IsAnybodyBusy(World& world, Team& team) {
  const auto players = PlayersOf(world, team);
  for (auto& player : players) {
    if (!IsBusy(*player)) continue;
    EndVote(world, team);
    for (auto& other : players)
      if (other != player) other->Notice("team_busy", {player->name});
    return true;
  }
  return false;
}

void Go(Player& p, int event) {
  Team* team = FindTeam(p);
  if (!team || team->vote != event || event == 0) return;
  for (const TeamAnswers& mate : TeamAnswers::Of(p))
    if (!mate.confirmed) return;
  if (IsAnybodyBusy(p.world, *team)) return;
  const auto players = PlayersOf(p.world, *team);
  EndVote(p.world, *team);
  EnterTogether(players, event, team->mates);
}
void Vote(Player& p, int event, bool comes) {
  Team* team = FindTeam(p);
  if (!team || team->vote != event || event == 0) return;
  const int row = int(std::ranges::find(team->mates, p.guid, &Mate::guid) - team->mates.begin());
  const auto players = PlayersOf(p.world, *team);
  if (!comes) {  // even if the player has asked for the vote, or agreed before
    EndVote(p.world, *team);
    for (auto& player : players) player->Notice("team_refused", {p.name});
    return;
  }
  if (TeamAnswers::Of(p)[row].confirmed) return;
  for (auto& player : players) TeamAnswers::Of(player).Set(row, &TeamAnswers::confirmed, 1);
  for (auto& player : players) player->Send(MateComes{p.guid, event});
  // Seconds; clients report when all have agreed, but not those whose question has run out.
  constexpr double patience = 1;
  p.world.After(patience, {&p, [&p, event] { Go(p, event); }});
}
}  // namespace

Mate MateLike(const Player& p, int number) {
  const Wanderer who = WandererLike(p, number);
  return {-1 - number, who.name, who.roleKey, who.level, who.roleKey % 4 == 2 ? 2 : 1, 0};
}

bool BeginVote(Player& p, Team& team, int event) {
  auto players = PlayersOf(p.world, team);
  for (auto& player : players) {
    if (!player->client || !player->scene) {
      p.Notice("team_away", {player->name});
      return false;
    }
    if (IsBusy(*player)) {
      if (player.get() == &p) {
        p.Notice("team_leave_first");
      } else {
        p.Notice("team_busy", {player->name});
      }
      return false;
    }
  }
  team.vote = event;
  const int64_t began = team.voteBegan = p.world.Now();
  for (auto& player : players) {
    auto answers = TeamAnswers::Of(player);
    answers.Clear();
    for (const Mate& mate : team.mates) answers.Add({.confirmed = mate.guid == p.guid || mate.guid < 1});
  }
  const TeamVote vote{
      TeamVote::Asks, event, TeamVote::Leader{VoteTime, p.Get(prop::RoleKey), p.name, p.Get(prop::Level)}};
  for (auto& player : players) player->Send(vote);
  constexpr double Grace = 10;
  p.world.After(VoteTime + Grace, {&p, [&p, began] {
    if (Team* late = FindTeam(p); late && late->voteBegan == began) EndVote(p.world, *late);
  }});
  return true;
}
void EndVote(World& world, Team& team) {
  const int event = std::exchange(team.vote, 0);
  if (event == 0) return;
  const auto players = PlayersOf(world, team);
  for (auto& player : players) player->Send(TeamVote{TeamVote::IsDecided, event});
  if (players.empty()) return;
  // players who have come meanwhile have waited for the end of the vote
  world.After(0, {&world, [&world, id = players.front()->Get(prop::TeamID)] { GivePlaces(world, id); }});
}
void LookForNobodyElse(const std::vector<Ref<Player>>& players) {
  for (auto& player : players) {
    Team* team = FindTeam(*player);
    if (!team) continue;
    std::ranges::find(team->mates, player->guid, &Mate::guid)->hasSetOut = true;
    if (team->searchingSince) StopLooking(player->world, *team);
  }
}
bool IsForTeam(const Scene& scene) { return scene.Get(prop::TeamID) > 0; }
bool PlaysForTeam(const Player& p) { return p.scene && IsForTeam(*p.scene.Get()); }
void LeaveEvent(Player& p) {
  if (!PlaysForTeam(p)) return;
  const auto home = [&p] {
    StandUp(p, 0.5);
    p.Back();
  };
  if (p.IsAway()) home();  // the event has waited long enough
  else GoElsewhere(p, home);
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    if (Team* team = FindTeam(p); team && team->vote) IsAnybodyBusy(p.world, *team);
  });
  On<AnswerTeamVote>([](Player& p, const AnswerTeamVote& vote) { Vote(p, vote.event, vote.comes); });
  On<SetOutTogether>([](Player& p, const SetOutTogether& wish) { Go(p, wish.event); });
}

}  // namespace sandbox
