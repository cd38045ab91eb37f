#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/shop/orders.h"
#include "sandbox/answers/talk/letters.h"

namespace sandbox {

// Rewards for gold that players spend, and for real money that they pay.

static constexpr int spending = 4, days = 8, deals = 14, sums = 15, stages = 16;

// Only whole units count. A payment of 12.50 leaves half a unit for the next one.
struct PaidOnTop {
  FIELD(int, cents);
};
static int WholeUnits(Player& p, double price) {
  int& rest = p.State<PaidOnTop>().cents;
  const int cents = rest + int(std::lround(price * 100));
  rest = cents % 100;
  return cents / 100;
}

// Rewards for days with large enough payments. The data of a row has what was paid today, and what is needed.
static void ShowToday(ActivityPart& part, int paid) {
  part.SetData(Format("{0},{1}", {std::min(paid, part.Number("r", 1)), part.Number("r", 1)}));
}

// The stages open one after the other. Rows of the current stage have the data 0. The next stage begins on the day
// after all rows were claimed. Daily rows begin again each day. The last stage stays open.
static void NextStage(Player& p) {
  std::vector<ActivityPart> parts = PartsOf(p, stages);
  auto isNow = [](const ActivityPart& part) { return part.Data() == "0"; };
  int stage = 0;
  for (const ActivityPart& part : parts)
    if (isNow(part)) stage = part.Number("b");
  const bool isDone = std::ranges::all_of(parts,
                          [&](auto& part) { return !isNow(part) || part.GetStatus() == ActivityPart::Claimed; }) &&
      std::ranges::any_of(parts, [&](auto& part) { return part.Number("b") == stage + 1; });
  for (ActivityPart& part : parts) {
    if (isDone) part.SetData(part.Number("b") == stage + 1 ? "0" : "1");
    if (part.Number("t") == 1 && part.GetStatus() == ActivityPart::NotReached) part.Step(0);
  }
}

struct OrderedDeals {
  FIELD(ById<std::string>, things);  // by the deal's key
};

ANSWERS {
  AddActivities({.type = spending, .target = "b", .rewards = "c"});
  When(MoneySpent, [](Player& p, CapitalType currency, int64_t amount) {
    if (currency == Gold)
      for (ActivityPart& part : PartsOf(p, spending))
        part.Step(int(std::min<int64_t>(part.Steps() + amount, part.Target())));
  });

  AddActivities({.type = days, .target = "b", .rewards = "c", .begin = [](ActivityPart& part) { ShowToday(part, 0); }});
  AddActivities({.type = deals, .rewards = "c"});
  // payments before the activity count, too
  AddActivities({.type = sums, .target = "b", .rewards = "n", .begin = [](ActivityPart& part) {
    part.Step(part.player.Get(prop::HasRecharge));
  }});
  AddActivities({.type = stages, .target = "r", .rewards = "c", .begin = [](ActivityPart& part) {
    part.SetData(part.Number("b") == 1 ? "0" : "1");
  }});
  When(OrderWritten, [](Player& p, int product, std::vector<int>& extras) {
    for (const ActivityPart& part : PartsOf(p, deals))
      if (part.Number("n") == product && part.GetStatus() == ActivityPart::NotReached &&
          p.Get(prop::VIPLevel) >= part.Number("t")) {
        extras.push_back(part.Key());
        p.State<OrderedDeals>().things[part.Key()] = part.Things("c").Text();
      }
  });
  When(ExtrasPaid, [](Player& p, const std::vector<int>& extras) {
    const auto parts = PartsOf(p, deals);
    for (int key : extras)  // an update may have removed the deal
      if (!std::ranges::count(parts, key, &ActivityPart::Key) && p.State<OrderedDeals>().things.contains(key))
        SendLetter(
            p, "letter_deal", "letter_deal_text", GameItemUtil::AnalyseItemString(p.State<OrderedDeals>().things[key]));
    for (ActivityPart& part : PartsOf(p, deals))
      if (!std::ranges::count(extras, part.Key())) continue;
      else if (part.GetStatus() == ActivityPart::NotReached) part.Step(1);
      else SendLetter(p, "letter_deal", "letter_deal_text", part.Things("c"));  // the player has paid for it twice
  });
  When(OrderPaid, [](Player& p, int, double price) {
    const int paid = WholeUnits(p, price);
    for (ActivityPart& part : PartsOf(p, days)) {
      const int before = ParseInt(Split(part.Data(), ',')[0]), enough = part.Number("r", 1);
      ShowToday(part, before + paid);
      if (before < enough && before + paid >= enough) part.Step(part.Steps() + 1);
    }
    for (ActivityPart& part : PartsOf(p, sums)) part.Step(part.Steps() + paid);
    for (ActivityPart& part : PartsOf(p, stages))
      if (part.Data() == "0") part.Step(part.Steps() + paid);
  });

  When(NewDay, [](Player& p) {
    for (ActivityPart& part : PartsOf(p, days)) ShowToday(part, 0);
    EndDay(p, deals);
    NextStage(p);
  });
}

}  // namespace sandbox
