#include "core/config/system_cfg.h"
#include "records/contests.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/open_lists.h"
#include "sandbox/answers/role/growth.h"
#include "tables/event_prizes.h"
#include "tables/named.h"

// Contests in which all players fight for themselves: the battle around the bells, and the five fields. In those,
// players with enough points move up to the next field, with stronger opponents.
namespace sandbox {
namespace {
constexpr int LastField = 2017005, EachFall = 10;

void ShowPlaces(Scene& scene, const Standings& all) {
  ShowRows<SyzfRank>(
      scene, all, [](const Standing& each) { return SyzfRank{.name = each.name, .score = int(each.score)}; });
}

// ---- the five fields

struct Fields {  // of a player
  using EndsWithServer = void;
  int next = 0;   // the next field, from the moment that the player has earned it until the player is there
  int opens = 0;  // the field that the player may enter right now
};

void ShowField(Scene& scene, const Standings& all) {
  constexpr size_t best = 5;
  BestFive told;
  for (size_t i = 0; i < std::min(best, all.size()); ++i)
    told.best.push_back({int(i) + 1, all[i].name, int(all[i].score)});
  for (auto& player : scene.Players()) {
    if (player->IsLed()) continue;
    const int place = PlaceOf(scene, *player);
    if (place > 0) player->Set({{"EventRanking", place - 1}, {"EventScore", int(all[size_t(place - 1)].score)}});
    player->Send(told);
  }
}
// Returns the points that lead to the next field; 0 if there is none.
int64_t PointsFor(int field) { return SystemValueFor(field, "pvp_arena", "limit_score"); }
void GoUp(Player& p, const RuleCfg& field, int64_t score) {
  constexpr double moment = 2;
  const int next = field.ID + 1;
  if (next > LastField || PointsFor(field.ID) <= 0 || score < PointsFor(field.ID) || p.State<Fields>().next == next)
    return;
  p.State<Fields>().next = next;
  p.Notice("contest_field_up", {next % 10});
  p.scene->After(moment, {&p, [&p, next](Scene& here) {
    p.State<Fields>().next = 0;  // if the player can't enter now, the next victory tries again
    if (p.scene.Get().get() != &here || IsOver(here)) return;
    StandUp(p, 1);  // players who have died meanwhile move up, too
    p.State<Fields>().opens = next;
    EnterEvent(p, next);
    p.State<Fields>().opens = 0;
  }});
}
void ComeUp(Player& p, const RuleCfg& field) {
  if (field.ID > Named::FirstArena) EndEventFor(p, true);  // ends the field below
}
Amounts PrizesOfField(Scene& scene, Player& p, const RuleCfg& field, bool won) {
  const bool isEnd = IsOver(scene);  // false: the player only moves up
  Amounts prizes;
  auto add = [&](const Amounts& more) { prizes.insert(prizes.end(), more.begin(), more.end()); };
  if (isEnd) add(RuleUtils::GetArenaRankPrize(p.Get(prop::RuneSchedule)));
  if (isEnd || won) add(RuleUtils::GetArenaLevelPrize(field));
  return prizes;
}
// The result screen shows the currencies of the prize but not the amounts, so a notice tells them.
void TellMoney(Scene& scene, Player& p, const RuleCfg& field, bool won) {
  for (auto [thing, count] : PrizesOfField(scene, p, field, won))
    if (thing < 0) p.Notice("contest_field_money", {count, "capital_" + std::to_string(-thing)});
}
void BeginField(Scene& scene, const RuleCfg& field) {
  BeginContest(scene, field);
  const int64_t end = std::max(scene.world.Now(), scene.Get(prop::StartTime)) + field.Int("ExecuteTime") * 1000;
  scene.Set(prop::DateTime, Format("{0:F8}", {DaysOf(scene.world.Local(end))}));
}
}  // namespace

ANSWERS {
  Event(EventDefine::SheiYuPVP,
      {.way = Way::Waiting, .sides = Sides::Nobody, .began = BeginContest, .prizes = ForStaying});
  Contest(EventDefine::SheiYuPVP, {.points = EachFall, .show = ShowPlaces, .prize = RuleUtils::GetSyzfMailDrop});

  EventKind field{.way = Way::Waiting,
      .sides = Sides::Nobody,
      .entered = ComeUp,
      .began = BeginField,
      .prizes = PrizesOfField,
      .told = TellMoney};
  Event(Named::FirstArena, field);
  field.way = Way::Shared;
  field.mayCome = [](Player& p, const RuleCfg& event) {
    return p.State<Fields>().opens == event.ID || No(p, "contest_field_closed");
  };
  field.came = [](Player& p, const RuleCfg& event) {
    constexpr int others = 5;
    constexpr double stronger = 0.15;  // for each field
    FillUp(p, others, 1 + stronger * (event.ID - Named::FirstArena));
  };
  for (int event = Named::FirstArena + 1; event <= LastField; ++event) Event(event, field);
  Contest(EventDefine::PVP_ARENA, {.points = EachFall, .show = ShowField, .scored = GoUp});

  When(SceneEntered, [](Player& p) {
    if (p.scene->Get(prop::_PrepareScene)) ListChanged<SeeWaitingPlayers>(p.world);
  });
  When(SceneLeft, [](Player& p, Scene& scene) {
    if (scene.Get(prop::_PrepareScene)) ListChanged<SeeWaitingPlayers>(p.world);
  });
  OnList<SeeWaitingPlayers>([](Player& p, const SeeWaitingPlayers& wish) {  // the players who wait for the contest
    int there = 0;
    for (auto& scene : p.world.Scenes())
      if (scene->Get(prop::EventID) == wish.event && scene->Get(prop::_PrepareScene))
        there += int(scene->Players().size());
    p.Send(WaitingPlayers{wish.event, there});
  });
}

}  // namespace sandbox
