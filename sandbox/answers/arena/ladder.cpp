#include "properties/arena.h"
#include "properties/rankings.h"
#include "records/instances.h"
#include "records/ladder.h"

#include "records/screens.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/matches.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/red_points.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/ladder.h"

// Duels between players of all servers. Two players who search at the same time meet on the cross server. The first to
// win two rounds wins. If nobody else searches, the player meets one of the server's own fighters.
namespace sandbox {
namespace {
constexpr int HomeServer = 1, RoundsToWin = 2;
enum TaskKind { Fights_ = 1, Victories_ = 2, InARow = 3 };

struct Climber {
  FIELD(int, streak);    // victories in a row
  FIELD(int, today);     // victories in a row today, for daily quests
  FIELD(int, hasLost);   // the player has lost, and reads at home what it has cost
  FIELD(int, coins);     // from the latest duel
  int64_t seeksUntil = 0;  // the connection was lost during the search; it goes on if the player is back by then
  int camp = RedSide;  // the player's side in the match
  int64_t regular = 0;  // guid of the server's fighter that the player meets, or 0
};
struct Match {
  LadderMatch told;
  std::vector<Ref<Player>> players;
  std::vector<int64_t> agreed;
  std::optional<Wanderer> rival;
  int64_t regular = 0, id = 0;  // regular: guid of the server's fighter, or 0
};
struct Hall {
  using EndsWithServer = void;
  std::vector<int64_t> seekers;
  std::vector<Match> matches;
};

int LadderEvent() { return ParseInt(ConfigManager::Get<LadderPublicCfgLoader>()->GetCfgValue("EventID")); }

LadderRival CardOf(const Player& p) {
  return {p.guid, p.name, p.Get(prop::RoleKey), p.Get(prop::Level), p.Get(prop::LadderWins),
      int(p.Real(prop::LadderTotalWins)), p.Get(prop::LadderPlayCount), std::max(HomeServer, p.Get(prop::ServerID))};
}
void TellStatus(Player& p, C1V1_STATUS status) { p.Send(LadderMatch{status}); }

// ---- finding an opponent

void GiveUp(World& world, int64_t id) {  // ends a match that not both players have accepted
  std::erase_if(world.State<Hall>().matches, [&](Match& match) {
    if (match.id != id) return false;
    for (auto& each : match.players) {
      TellStatus(*each, C1V1S_REMOVE_MATCH);
      if (std::ranges::count(match.agreed, each->guid)) each->Notice("ladder_rival_gone");
      if (each->IsAway()) each->State<Climber>().seeksUntil = world.Now() + TimeToComeBack;
    }
    return true;
  });
}

void Announce(World& world, Match match, const LadderRival& other) {
  constexpr double patience = 10;  // seconds until both must have accepted
  match.told = {C1V1S_CONFIRM, {CardOf(*match.players.front()), other}};
  for (auto& p : match.players) p->Send(match.told);
  const int64_t id = match.id = world.NewId();
  world.State<Hall>().matches.push_back(std::move(match));
  world.After(patience, {&world, [&world, id] { GiveUp(world, id); }});
}

// Returns one of the five fighters with the most similar power, a different one each time.
Ref<Player> RegularFor(Player& p) {
  std::vector<Ref<Player>> all = Regulars(p.world);
  auto distance = [&](const Ref<Player>& who) {
    return std::abs(who->Int(prop::FightPower) - p.Int(prop::FightPower));
  };
  std::ranges::stable_sort(all, {}, distance);
  return all[size_t(p.Get(prop::LadderPlayCount)) % 5];
}

void Seek(Player& p) {
  constexpr double alone = 6;  // seconds until one of the server's fighters takes part
  Hall& hall = p.world.State<Hall>();
  // The client has opened the screen again.
  if (std::ranges::count(hall.seekers, p.guid)) return TellStatus(p, C1V1S_MATCHING);
  if (!IsFree(p)) return p.Notice("leave_first");
  if (!MayEnterEvent(p, LadderEvent())) return;
  TellStatus(p, C1V1S_MATCHING);
  std::erase_if(hall.seekers, [&](int64_t guid) {
    Ref<Player> other = p.world.accounts.WithGuid(guid);
    if (other && IsFree(*other)) return false;
    if (other) TellStatus(*other, C1V1S_REMOVE_MATCH);
    return true;
  });
  if (!hall.seekers.empty()) {
    Ref<Player> other = p.world.accounts.WithGuid(hall.seekers.front());
    hall.seekers.erase(hall.seekers.begin());
    return Announce(p.world, {.players = {other, &p}}, CardOf(p));
  }
  hall.seekers.push_back(p.guid);
  p.world.After(alone, {&p, [&p] {
    if (std::erase(p.world.State<Hall>().seekers, p.guid) == 0) return;
    if (!IsFree(p)) return TellStatus(p, C1V1S_REMOVE_MATCH);  // the player has entered an instance meanwhile
    Ref<Player> rival = RegularFor(p);
    Announce(p.world, {.players = {&p}, .rival = DoubleOf(*rival), .regular = rival->guid}, CardOf(*rival));
  }});
}

void Agree(Player& p) {
  constexpr double look = 4;  // seconds to look at the opponent
  for (Match& match : p.world.State<Hall>().matches) {
    if (std::ranges::find(match.players, &p, [](auto& each) { return each.get(); }) == match.players.end() ||
        std::ranges::count(match.agreed, p.guid))
      continue;
    match.agreed.push_back(p.guid);
    if (match.agreed.size() < match.players.size()) return;
    const Match ready = match;
    std::erase_if(p.world.State<Hall>().matches, [&](Match& each) { return each.id == ready.id; });
    p.world.After(look, {&p, [ready] {
      const bool areThere = std::ranges::all_of(ready.players, [](auto& each) { return IsFree(*each); });
      for (size_t i = 0; i < ready.players.size(); ++i) {
        Climber& climber = ready.players[i]->State<Climber>();
        climber.camp = i == 0 ? RedSide : BlueSide;
        climber.regular = ready.regular;
      }
      if (!areThere || !BeginDuel(ready.players, LadderEvent(), ready.rival))
        for (auto& each : ready.players) {
          TellStatus(*each, C1V1S_REMOVE_MATCH);
          if (IsFree(*each)) each->Notice("ladder_rival_gone");
        }
    }});
    return;
  }
}

// ---- the duel

// Ends the duel if one player has left for good, or doesn't arrive. The other one wins.
void AwaitBoth(Scene& scene, int missed) {
  constexpr double each = 10;  // seconds
  constexpr int patience = 3;
  scene.After(each, {&scene, [missed](Scene& later) {
    if (IsOver(later)) return;
    auto isThere = [&](Player& p) { return p.IsAway() ? p.CountsAsOnline() : p.scene.Get().get() == &later; };
    int now = 0;
    for (const Guest& guest : later.State<Course>().guests)
      if (Ref<Player> p = later.world.accounts.WithGuid(guest.guid); !p || !isThere(*p))
        now = !p || p->IsAway() ? patience : missed + 1;
    if (now >= patience) return EndEvent(later, isThere);
    AwaitBoth(later, now);
  }});
}

// Puts both players back to their sides, with full health, and starts the round after a moment.
void BeginRound(Scene& scene) {
  constexpr double wait = 3;
  for (auto& player : scene.Players()) {
    const Place::Spot spot = ArrivalOf(*player);
    StandUp(*player, 1);
    Gain(*player, int64_t(Total(*player, "MaxHP")));
    player->Relocate(spot.at, ToOrient(spot.turn));
  }
  scene.Send(EventBegins{});
  scene.After(wait, [](Scene& later) {
    if (!IsOver(later)) FightsIn(later).isTruce = false;
  });
}
bool OnFallen(Scene& scene, Player& who) {
  constexpr double pause = 3;
  if (FightsIn(scene).isTruce) return false;  // both players have died at once; the first death counts
  const char* round = who.Get(prop::Camp) == RedSide ? "Temp2" : "Temp1";
  scene.Set(round, scene.Int(round) + 1);
  if (scene.Int(round) >= RoundsToWin) return true;
  FightsIn(scene).isTruce = true;
  for (auto& between : EventOf(scene)->FindChildByExecute("op_property_listener"))
    for (auto& timer : between->FindChildByExecute("op_timer"))
      Timers::Of(scene).Add({.execute = timer->ID, .start = scene.world.Now()});
  scene.After(pause, [](Scene& later) {
    if (!IsOver(later)) BeginRound(later);
  });
  return false;
}

void ShowWaitingTasks(Player& p) {
  bool waits = false;
  for (const LadderTasks& task : LadderTasks::Of(p)) waits |= task.claimed == 0 && task.progress >= task.target;
  constexpr int onIcon = 21001, onTab = 21002;
  for (int point : {onIcon, onTab}) Light(p, point, waits);
}
void CountTask(Player& p, TaskKind kind, int progress, bool isSum) {
  auto tasks = LadderTasks::Of(p);
  for (int row = 0; row < tasks.Count(); ++row) {
    const LadderTasks task = tasks[row];
    if (task.text == kind)
      tasks.Set(row, &LadderTasks::progress,
          std::min(task.target, isSum ? task.progress + progress : std::max(task.progress, progress)));
  }
}
int CoinsFor(Scene& scene, const Player& p, bool won) {
  const Guest* guest = GuestOf(scene, p);
  return won ? 30 : guest && guest->hasLeft ? 0 : 12;
}
void Climb(Player& p, bool won) {
  constexpr int up = 25, down = 12;
  const int before = p.Get(prop::LadderScore);
  p.State<Climber>().hasLost = !won;
  int& streak = p.State<Climber>().streak;
  for (int* row : {&streak, &p.State<Climber>().today}) *row = won ? *row + 1 : 0;
  p.Set({{"LadderPlayCount", p.Get(prop::LadderPlayCount) + 1},
      {"LadderTotalWins", float(p.Real(prop::LadderTotalWins) + won)},
      {"LadderWins", std::max(p.Get(prop::LadderWins), streak)},
      {"LadderScore", std::max(0, p.Get(prop::LadderScore) + (won ? up : -down))}});
  if (won) p.Notice("ladder_up", {p.Get(prop::LadderScore) - before, p.State<Climber>().coins});
}
void FinishDuel(Scene& scene, Player& p, bool won) {
  p.State<Climber>().coins = CoinsFor(scene, p, won);
  Climb(p, won);
  const bool wasTimeOver =  // a victory without two won rounds means that the opponent has left
      IsOver(scene) && !won && std::max(scene.Get(prop::Temp1), scene.Get(prop::Temp2)) < RoundsToWin;
  if (wasTimeOver) p.Notice("ladder_time_over");
  if (Ref<Player> regular = SomebodyWith(p.world, std::exchange(p.State<Climber>().regular, 0))) {
    Climb(*regular, !won && !wasTimeOver);
    KeepStanding(*regular);
  }
  CountTask(p, Fights_, 1, true);
  if (won) {
    CountTask(p, Victories_, 1, true);
    CountTask(p, InARow, p.State<Climber>().today, false);
  }
  ShowWaitingTasks(p);
}

// ---- daily quests

void TakeTask(Player& p, int id) {
  auto tasks = LadderTasks::Of(p);
  const int row = tasks.IndexOf(id);
  auto prize = ConfigManager::Get<LadderTaskCfgLoader>()->GetValue(id);
  if (row < 0 || !prize || tasks[row].claimed > 0 || tasks[row].progress < tasks[row].target) return;
  tasks.Set(row, &LadderTasks::claimed, 1);
  ShowWaitingTasks(p);
  Reward(p, {{LadderCoin, prize->LadderCoin}});
}
void BeginTasks(Player& p) {
  auto tasks = LadderTasks::Of(p);
  SendEarned(p, "ladder_duel", [&] {
    for (int row = 0; row < tasks.Count(); ++row) TakeTask(p, tasks[row].task);
  });
  tasks.Clear();
  p.State<Climber>().today = 0;
  for (auto& [id, task] : ConfigManager::Get<LadderTaskCfgLoader>()->GetData())
    tasks.Add({.task = id, .text = task.Type, .target = task.Arg});
  ShowWaitingTasks(p);
}
}  // namespace

ANSWERS {
  Event(EventDefine::CrossServer,
      {
          .way = Way::Duel,
          .sides = Sides::Two,
          .fallen = OnFallen,
          .began = [](Scene& scene, const RuleCfg&) { AwaitBoth(scene, 0); },
          .prizes =
              [](Scene& scene, Player& p, const RuleCfg&, bool won) {
    const int coins = CoinsFor(scene, p, won);
    return coins > 0 ? Amounts{{LadderCoin, coins}} : Amounts();
  },
          .ended = [](Scene& scene, Player& p, const RuleCfg&, bool won) { FinishDuel(scene, p, won); },
          .told =
              [](Scene&, Player& p, const RuleCfg&, bool won) {
    if (won) p.Send(ShowScreen{"CrossServerWinPanel"});
  },
          .side = [](Player& p) { return p.State<Climber>().camp; },
      });
  OnMatch(EventDefine::CrossServer, {.seek = [](Player& p, int, bool) { Seek(p); }, .stop = [](Player& p) {
    if (std::erase(p.world.State<Hall>().seekers, p.guid) == 0) return false;
    TellStatus(p, C1V1S_REMOVE_MATCH);
    return true;
  }});
  On<AgreeToDuel>([](Player& p) { Agree(p); });
  On<ClaimLadderTask>([](Player& p, const ClaimLadderTask& wish) { TakeTask(p, wish.task); });
  When(NewRole, BeginTasks);
  When(NewDay, BeginTasks);
  When(WentAway, [](Player& p) {
    if (std::erase(p.world.State<Hall>().seekers, p.guid) > 0)
      p.State<Climber>().seeksUntil = p.world.Now() + TimeToComeBack;
  });
  When(SceneEntered, [](Player& p) {
    if (p.Get(prop::ServerID) == 0) p.Set(prop::ServerID, HomeServer);
    if (LadderTasks::Of(p).Count() == 0) BeginTasks(p);  // a role from before there were duels
    if (std::exchange(p.State<Climber>().seeksUntil, 0) > p.world.Now()) Seek(p);
    for (const Match& match : p.world.State<Hall>().matches)  // matches that were found while the connection was lost
      if (std::ranges::count(match.players, &p, &Ref<Player>::get) && !std::ranges::count(match.agreed, p.guid))
        p.Send(match.told);
    // the loser leaves the duel too soon to read it there
    constexpr double looksAround = 2;
    if (!p.scene->row.IsVisited() && std::exchange(p.State<Climber>().hasLost, 0))
      p.world.After(looksAround, {&p, [&p] {
        if (p.client) p.Notice("ladder_down", {p.Get(prop::LadderScore), p.State<Climber>().coins});
      }});
  });
}

}  // namespace sandbox
