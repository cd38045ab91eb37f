/*
 * Keeps a score board for each scene and turns it into ranks and prizes. Fighters are listed when
 * they arrive or first score. Score changes a row, and ShowStandings then sorts the list and
 * passes it to the contest's own show function. BeginContest sets the timer for EndContest, which
 * settles who has won and ends the event. The letters go out on EventEnded or SceneEnded,
 * whichever comes first with the event over, and isPaid keeps the second from paying again.
 */
#include "sandbox/answers/contests/standings.h"

#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/talk/letters.h"
#include "tables/event_prizes.h"

namespace sandbox {
namespace {
// Built at the first call, so Contest can register a kind from any file, whatever the order in
// which files are initialized.
std::map<EventDefine, ContestKind>& ContestKinds() {
  static std::map<EventDefine, ContestKind> all;
  return all;
}

struct ScoreBoard {
  using EndsWithServer = void;
  Standings all;
  bool isPaid = false, isFull = false;
};

// Null without an event, for an event that was never passed to Contest, and while the course is
// still waiting. Callers take null as "don't count and don't show".
const ContestKind* KindIn(Scene& scene) {
  const Ref<RuleCfg> event = EventOf(scene);
  auto kind = event ? ContestKinds().find(EventDefine(event->Int("EventDefine"))) : ContestKinds().end();
  return kind == ContestKinds().end() || scene.State<Course>().isWaiting ? nullptr : &kind->second;
}

// Finds the row of this player or appends one with a score of 0. Name, level, power and camp are
// copied only at that moment. Don't keep the reference: a later append or sort moves the rows.
Standing& StandingOf(Scene& scene, Player& who) {
  Standings& all = scene.State<ScoreBoard>().all;
  auto own = std::ranges::find(all, who.guid, &Standing::guid);
  if (own != all.end()) return *own;
  return all.emplace_back(Standing{.guid = who.guid,
      .name = who.name,
      .level = who.Get(prop::Level),
      .power = who.Int(prop::FightPower),
      .camp = who.Get(prop::Camp)});
}
void ShowStandings(Scene& scene) {
  Standings& all = scene.State<ScoreBoard>().all;
  // A stable sort keeps the earlier order among equal scores. If A has 20 and B rises from 10 to
  // 20, A stays ahead because he got there first.
  std::ranges::stable_sort(all, std::greater(), &Standing::score);
  if (const ContestKind* kind = KindIn(scene); kind && kind->show) kind->show(scene, all);
}

// False for players who were offline at the start and have never been there.
bool HasCome(Scene& scene, const Player& p) {
  const Guest* guest = GuestOf(scene, p);
  return !guest || !guest->isOnHisWay;
}

// Sends prizes also to players who have left.
void SendPrizes(Scene& scene) {
  const ContestKind* kind = KindIn(scene);
  ScoreBoard& points = scene.State<ScoreBoard>();
  // The exchange stands last, so a contest without prizes is never marked as paid. The mark is set
  // before the first letter, so a second call can't send any again.
  if (!kind || !kind->prize || std::exchange(points.isPaid, true)) return;
  for (size_t i = 0; i < points.all.size(); ++i)
    Guarded([&] {
      // Fighters of the server have no account and get no letter, but they keep their place: a
      // player behind one of them in first place gets the prize for place 2.
      Ref<Player> p = points.all[i].guid > 0 ? scene.world.accounts.WithGuid(points.all[i].guid) : nullptr;
      const Amounts prize = p && HasCome(scene, *p)
          ? ForProfession(kind->prize(*EventOf(scene), int(i) + 1), p->Get(prop::Prof))
          : Amounts();
      if (!prize.empty())
        SendLetter(*p, "letter_place",
            "letter_place_text#" + EventOf(scene)->GetProp("Text") + "#" + std::to_string(i + 1), prize);
    });
}

// Counts the death first, then the kill. MasterOf is asked who stands behind the blow; if that is
// no player, or the fallen himself, nobody gets points.
void CountFall(Scene& scene, const ContestKind& kind, Player& fallen, SceneObject* by) {
  Score(scene, fallen, [](Standing& own) {
    ++own.deaths;
    own.inARow = 0;
  });
  auto* killer = by ? dynamic_cast<Player*>(&MasterOf(*by)) : nullptr;
  if (killer && killer != &fallen)
    Score(scene, *killer, [&](Standing& own) {
      own.score += kind.points;
      ++own.kills;
      // The increment happens inside max, so both values move together: with 2 in a row and a best
      // of 2, both become 3. After a death the row restarts at 0 while the best stays 3.
      own.mostInARow = std::max(own.mostInARow, ++own.inARow);
    });
}
}  // namespace

void Contest(EventDefine kind, ContestKind special) { ContestKinds()[kind] = special; }
const Standings& StandingsIn(Scene& scene) { return scene.State<ScoreBoard>().all; }
// The place is the index in the list plus 1, so it is a rank only because Score sorts after each
// change and new rows join at the end with 0 points.
int PlaceOf(Scene& scene, const Player& p) {
  const Standings& all = StandingsIn(scene);
  auto own = std::ranges::find(all, p.guid, &Standing::guid);
  return own == all.end() ? 0 : int(own - all.begin()) + 1;
}
void Score(Scene& scene, Player& who, const std::function<void(Standing&)>& change) {
  Standing& own = StandingOf(scene, who);
  const int64_t before = own.score;
  change(own);
  // Read before ShowStandings, because sorting moves the rows and "own" may then refer to the row
  // of someone else.
  const int64_t now = own.score;
  ShowStandings(scene);
  // A change that leaves the score alone, such as a death, doesn't call "scored".
  if (const ContestKind* kind = KindIn(scene); kind && kind->scored && now != before && !who.IsLed())
    kind->scored(who, *EventOf(scene), now);
}

void BeginContest(Scene& scene, const RuleCfg& event) {
  scene.goesOn = true;  // the ranks are those at the end, even if all players have left
  // StartTime is in milliseconds. If it lies 5 seconds ahead and ExecuteTime is 300, the contest
  // ends in 305 seconds. If it has already passed, the wait counts as 0 and the full 300 remain.
  const double wait = double(scene.Get(prop::StartTime) - scene.world.Now()) / 1000;
  const double length = std::max(0.0, wait) + event.Int("ExecuteTime", 300);
  EndsBy(scene, scene.world.Now() + int64_t(length * 1000));
  scene.After(length, EndContest);
}
void EndContest(Scene& scene) {
  constexpr int medals = 3;
  int64_t red = 0, blue = 0;
  for (const Standing& each : StandingsIn(scene)) (each.camp == BlueSide ? blue : red) += each.score;
  const Ref<RuleCfg> event = EventOf(scene);
  if (!event) return;
  if (KindOfEvent(*event).sides == Sides::Two) {
    const std::string winner = "fairy_camp_" + std::to_string(int(blue > red ? BlueSide : RedSide));
    for (auto& p : scene.Players())
      if (red == blue) p->Notice("contest_shores_even", {red});
      else p->Notice("contest_shores_won", {winner, std::max(red, blue), std::min(red, blue)});
    // With red 30 and blue 50, only players of BlueSide win. With equal points nobody does.
    EndEvent(scene, [&](Player& p) { return red != blue && (p.Get(prop::Camp) == BlueSide) == (blue > red); });
  } else {
    EndEvent(scene, [&](Player& p) {
      const int place = PlaceOf(scene, p);
      return place > 0 && place <= medals;
    });
  }
}
Amounts ForStaying(Scene&, Player& p, const RuleCfg& event, bool) { return PrizesOf(p, event); }

void FillUp(Player& first, int players, double strength) {
  Scene& scene = *first.scene.Get();
  // Marked as full before anyone is brought, so further calls for this scene do nothing.
  if (std::exchange(scene.State<ScoreBoard>().isFull, true)) return;
  const auto& spots = scene.place.spawns;
  // When everyone fights alone, the fighters are spread over the spawn points from the second one
  // on: with 4 points, the indexes are 1, 2, 3, 0. Otherwise they appear beside the first player.
  const bool isAgainst = KindOfEvent(*EventOf(scene)).sides == Sides::Nobody;
  for (int i = 0; i < players; ++i) {
    Wanderer who = WandererLike(first, i);
    for (auto& [property, value] : who.more) value = int64_t(value.GetDouble() * strength);
    Bring(scene, who, isAgainst ? spots[size_t(i + 1) % spots.size()].at : first.at);
  }
}

ANSWERS {
  When(SceneEntered, [](Player& p) {  // all players have a rank from the start
    Scene& here = *p.scene.Get();
    if (!KindIn(here) || IsOver(here)) return;
    constexpr double weakest = -0.45, step = 0.07;  // the server's fighters differ in strength, and some are easy
    for (auto& player : here.Players()) {
      // The player who is just entering is listed even if his guest entry still says that he is on
      // his way.
      if (player.get() != &p && !HasCome(here, *player)) continue;
      const double place = double(StandingsIn(here).size());
      // Must run before StandingOf, which gives the fighter a place. The number of rows so far
      // sets the strength: -0.45 for the first row, -0.38 for the second, and 0 from the eighth
      // on, where the sum would be above 0.
      if (player->IsLed() && PlaceOf(here, *player) == 0 && KindIn(here)->points > 0)
        player->Set(prop::TotalAtkMul, std::min(0.0, weakest + step * place));
      StandingOf(here, *player);
    }
    ShowStandings(here);
  });
  When(Killed, [](SceneObject& who, SceneObject* by) {
    Ref<Scene> here = who.scene.Get();
    const ContestKind* kind = here && !IsOver(*here) ? KindIn(*here) : nullptr;
    if (auto* fallen = dynamic_cast<Player*>(&who); fallen && kind && kind->points > 0)
      CountFall(*here, *kind, *fallen, by);
  });
  When(EventEnded, [](Player& p, int, bool) {
    if (Ref<Scene> here = p.scene.Get(); here && IsOver(*here)) SendPrizes(*here);
  });
  When(SceneEnded, [](Scene& scene) {
    // Covers contests that end with nobody left in the scene to receive EventEnded.
    if (EventOf(scene)) SendPrizes(scene);
  });
  When(StillUnderWay, [](World& world, bool& is) {  // players may have left before the end, and closed the game
    for (auto& scene : world.Scenes()) {
      const ContestKind* kind = KindIn(*scene);
      is |= kind && kind->prize && !scene->State<ScoreBoard>().isPaid;
    }
  });
}

}  // namespace sandbox
