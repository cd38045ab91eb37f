#include "records/activities.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/talk/inform.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/needs.h"

namespace sandbox {

// Costumes that are on sale for some days, with a limited stock for all players; and items for a deposit in gold.

static constexpr int sales = 6, loans = 58;

struct Sold {
  FIELD(ById<int>, rows);
};  // of the world

// The stock is unlimited if the cell has no second number.
static bool HasStock(const ActivityPart& part) {
  return part.Number("t", 1) < 1 || part.player.world.State<Sold>().rows[part.Key()] < part.Number("t", 1);
}
static bool IsAllowed(const ActivityPart& part) {
  return part.player.Get(prop::Level) >= part.Number("c") || part.player.Get(prop::VIPLevel) >= part.Number("c", 1);
}
static void ShowSale(ActivityPart& part) {
  part.SetData(part.Number("t", 1) < 1
          ? ""
          : Format("1:{0},{1}", {part.player.world.State<Sold>().rows[part.Key()], part.Number("t", 1)}));
  const bool isBought = part.Steps() >= part.Target();
  part.SetStatus(isBought                     ? ActivityPart::Claimed
          : IsAllowed(part) && HasStock(part) ? ActivityPart::Reached
                                              : ActivityPart::NotReached);
}
static void ShowSales(Player& p) {
  for (ActivityPart& part : PartsOf(p, sales)) ShowSale(part);
}

// The deposit is paid back even if the activity has closed.
struct Loan {
  FIELD(int, day);
  FIELD(int, gold);
};  // `day` since 30 December 1899
struct Loans {
  FIELD(ById<Loan>, rows);
};
static void PayBack(Player& p) {
  std::erase_if(p.State<Loans>().rows, [&](auto& entry) {
    auto& [key, loan] = entry;
    if (loan.day > p.world.Today()) return false;
    for (ActivityPart& part : PartsOf(p, loans))
      if (part.Key() == key) part.SetStatus(ActivityPart::Claimed);
    Give(p, {{Gold, loan.gold}});
    Inform(p, "loan_back", {loan.gold});
    return true;
  });
}

ANSWERS {
  AddActivities({.type = sales, .target = "t", .begin = ShowSale, .claim = [](ActivityPart& part, const Picked&) {
    Player& p = part.player;
    if (HasEnded(p, part.Activity())) return;
    if (!IsAllowed(part)) return p.Error(NotPossibleNow);
    if (part.Steps() >= part.Target() || !HasStock(part)) return p.Notice("offer_sold_out");
    if (!PayFor(p, part.Things("b"), {{Gold, part.Number("n")}})) return;
    ++p.world.State<Sold>().rows[part.Key()];
    part.Count(part.Steps() + 1);
    Reward(p, part.Things("b"));
    for (const Ref<Player>& each : p.world.accounts.Playing()) ShowSales(*each);  // less is left for everybody
  }, .earned = NothingWaits});

  When(SceneEntered, ShowSales);
  When(LevelReached, [](Player& p, int) { ShowSales(p); });
  When(VipChanged, ShowSales);

  // After a purchase, `steps` is the day, and `target` the number of days until the gold is paid back.
  AddActivities({.type = loans});
  On<BuyOnLoan>([](Player& p, const BuyOnLoan& wish) {
    if (HasEnded(p, wish.activity)) return;
    for (ActivityPart& part : PartsOfActivity(p, wish.activity)) {
      if (part.Type() != loans || part.Key() != wish.part) continue;
      if (part.GetStatus() != ActivityPart::NotReached || p.Get(prop::Level) < part.Number("b") ||
          !CanPay(p, {{Gold, part.Number("n")}}))
        return p.Error(NotPossibleNow);
      if (!HasUseForSome(p, part.Things("r"))) return;
      p.Add(prop::GoldCoin, -part.Number("n"));  // a deposit isn't spent, so MoneySpent must not count it
      const int today = p.world.Today();
      Loan& loan = p.State<Loans>().rows[part.Key()];  // may hold an older deposit, if the activity has begun anew
      loan = {today + part.Number("c"), loan.gold + part.Number("t")};
      part.Count(today);
      part.SetTarget(part.Number("c"));
      part.SetStatus(ActivityPart::Reached);
      return Give(p, part.Things("r"));
    }
  });
  When(ClockSetBack, [](Player& p) {
    for (ActivityPart& part : PartsOf(p, loans))
      if (const int early = part.Steps() - p.world.Today(); part.GetStatus() == ActivityPart::Reached && early > 0) {
        p.State<Loans>().rows[part.Key()].day -= early;
        part.Count(p.world.Today());
      }
  });
  When(SceneEntered, PayBack);
  When(NewDay, PayBack);
}

}  // namespace sandbox
