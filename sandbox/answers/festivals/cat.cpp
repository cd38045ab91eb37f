#include "properties/festivals.h"
#include "records/festivals.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/forge/luck.h"
#include "sandbox/world/keep_latest.h"

namespace sandbox {

// A lucky cat takes gold and gives it back, mostly with some more. The VIP level limits the turns a day. Each costs
// more than the one before.

static constexpr int cat = 102;

struct LuckyTurn {
  FIELD(std::string, name);
  FIELD(int, gold);
};
struct LuckyTurns {
  FIELD(std::vector<LuckyTurn>, latest);
};  // of the world

static void TellLucky(Player& p) {
  CatPayments latest;
  for (const LuckyTurn& turn : p.world.State<LuckyTurns>().latest) latest.payments.push_back({turn.name, turn.gold});
  p.Send(latest);
}

static void Turn(ActivityPart& first, const Picked&) {
  constexpr size_t listed = 20;
  Player& p = first.player;
  std::vector<ActivityPart> turns;
  for (const ActivityPart& turn : PartsOfActivity(p, first.Activity()))
    if (turn.Number("n") == p.Get(prop::VIPLevel)) turns.push_back(turn);
  const size_t next = size_t(p.Get(prop::LuckyCatCurCount));
  if (next >= turns.size() || !Pay(p, {{Gold, turns[next].Number("c")}})) return p.Error(NotPossibleNow);
  const int prize = Roll(turns[next].Number("c"), turns[next].Number("t"));
  p.Add(prop::LuckyCatCurCount, 1);
  p.Add(prop::LuckyCatIncGold, prize);
  Give(p, {{Gold, prize}});
  p.Send(CatPaid{.gold = prize});
  KeepLatest(p.world.State<LuckyTurns>().latest, {p.name, prize}, listed);
  TellLucky(p);
}

ANSWERS {
  AddActivities({.type = cat, .claim = Turn, .earned = NothingWaits, .list = [](Player& p, int) { TellLucky(p); }});
  When(NewDay, [](Player& p) { p.Set(prop::LuckyCatCurCount, 0); });
  LatestFollowNames<LuckyTurns, &LuckyTurns::latest, &LuckyTurn::name>();
}

}  // namespace sandbox
