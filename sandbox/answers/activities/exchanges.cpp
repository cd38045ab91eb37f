#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/bag_moments.h"
#include "sandbox/world/needs.h"

namespace sandbox {

// Trading items for others, with limits for a day and in all, for each player and for everybody together.

static constexpr int exchange = 1;

struct Traded {
  FIELD(int, today);
  FIELD(int, all);
};
struct Exchanges {
  FIELD(ById<Traded>, rows);
};  // of a player, and of the world

static bool HasLeft(HasState& who, const ActivityPart& part, size_t place) {
  const Traded& traded = who.State<Exchanges>().rows[part.Key()];
  return traded.today < part.Number("n", place) && traded.all < part.Number("r", place);
}
static void Count(HasState& who, int key) {
  ++who.State<Exchanges>().rows[key].today;
  ++who.State<Exchanges>().rows[key].all;
}

static bool IsFor(const Player& p, const ActivityPart& part) {
  return p.Get(prop::Level) >= part.Number("t") && p.Get(prop::VIPLevel) >= part.Number("t", 1);
}

// A part can be claimed while the limits allow it and the player has the price.
static void Show(ActivityPart& part) {
  const Traded& traded = part.player.State<Exchanges>().rows[part.Key()];
  part.Count(traded.today);
  Player& p = part.player;
  const bool isLeft = HasLeft(p, part, 0) && HasLeft(p.world, part, 1) && IsFor(p, part);
  part.SetStatus(traded.all >= part.Number("r")   ? ActivityPart::Claimed
          : isLeft && CanPay(p, part.Things("c")) ? ActivityPart::Reached
                                                  : ActivityPart::NotReached);
}
static void ShowAll(Player& p) {
  for (ActivityPart& part : PartsOf(p, exchange)) Show(part);
}
struct NewPossessions {
  using EndsWithServer = void;
  bool areUnseen = false;
};
// After the request, because it may still lack something else that the player should read about.
static void ShowSoon(Player& p, int) {
  if (!p.client || std::exchange(p.State<NewPossessions>().areUnseen, true)) return;
  p.world.After(0, {&p, [&p] {
    p.State<NewPossessions>().areUnseen = false;
    ShowAll(p);
  }});
}

ANSWERS {
  AddActivities({.type = exchange, .target = "n", .begin = Show, .claim = [](ActivityPart& part, const Picked&) {
    Player& p = part.player;
    if (!IsFor(p, part)) return p.Notice("offer_needs", {part.Number("t"), part.Number("t", 1)});
    if (!HasLeft(p, part, 0) || !HasLeft(p.world, part, 1)) return p.Notice("offer_sold_out");
    if (!PayFor(p, part.Things("b"), part.Things("c"))) return;
    Reward(p, part.Things("b"));
    Count(p, part.Key());
    Count(p.world, part.Key());
    for (const Ref<Player>& each : p.world.accounts.Playing()) ShowAll(*each);  // less is left for everybody
  }, .earned = NothingWaits});
  When(SceneEntered, ShowAll);
  When(LevelReached, [](Player& p, int) { ShowAll(p); });
  When(VipChanged, ShowAll);
  When(ThingCame, ShowSoon);
  When(ThingLeft, ShowSoon);
  When(CountChanged, ShowSoon);
  When(Midnight, [](World& w) {
    for (auto& [key, traded] : w.State<Exchanges>().rows) traded.today = 0;
  });
  When(NewDay, [](Player& p) {
    for (auto& [key, traded] : p.State<Exchanges>().rows) traded.today = 0;
    ShowAll(p);
  });
}

}  // namespace sandbox
