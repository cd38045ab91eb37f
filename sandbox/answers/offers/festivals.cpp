/*
 * Handles two kinds of festival entries: tasks that give things and points, and goods that cost
 * points. The number "t" is the gain of a task or the price of goods, and both change the player's
 * one balance for the activity.
 */
#include "records/festivals.h"

#include "sandbox/answers/activities/activities.h"
#include "sandbox/world/needs.h"

namespace sandbox {

// Festivals: players earn points and buy special goods with them.

static constexpr int festival = 17;

static bool IsGoods(const ActivityPart& part) { return part.Number("b") == 1; }
static int Points(const ActivityPart& part) {
  const auto mine = FestivalPoints::Find(part.player, part.Activity());
  return mine ? mine->points : 0;
}
static void SetPoints(const ActivityPart& part, int count) {
  FestivalPoints::Of(part.player).Put({.activity = part.Activity(), .points = count});
}

static int PriceOf(const ActivityPart& part) { return part.Number("t"); }
// For goods, the steps are the purchases so far, and the target is their limit.
static bool CanBuy(const ActivityPart& part) { return part.Steps() < part.Target() && Points(part) >= PriceOf(part); }
static void Buy(ActivityPart& part) {
  const int price = PriceOf(part);
  if (part.Steps() >= part.Target()) return part.player.Error(NotPossibleNow);
  // With 20 points and a price of 30, the player reads that 10 are missing.
  if (Points(part) < price) return part.player.Notice("festival_points", {price - Points(part)});
  SetPoints(part, Points(part) - price);
  part.Count(part.Steps() + 1);
  if (part.Steps() == part.Target()) part.SetStatus(ActivityPart::Claimed);
  Reward(part.player, part.Things("n"));
}

static void Claim(ActivityPart& part) {
  if (part.GetStatus() != ActivityPart::Reached) return;
  part.Claim("n");
  SetPoints(part, Points(part) + part.Number("t"));
}
// Buy also runs when the purchase isn't possible, because it tells the player the reason.
static void ClaimOrBuy(ActivityPart& part, const Picked&) {
  if (!IsGoods(part)) Claim(part);
  else if (!CanBuy(part) || HasUseForSome(part.player, part.Things("n"))) Buy(part);
}
static void TakeAll(ActivityPart& any) {  // also takes the last points, and then buys as many goods as possible
  std::vector<ActivityPart> goods;
  for (ActivityPart& part : PartsOfActivity(any.player, any.Activity()))
    if (IsGoods(part)) goods.push_back(part);
    else Claim(part);
  // Starts after the loop has claimed all points. CanBuy is asked before each purchase, since the
  // one before has lowered the balance.
  TradeRest(goods, PriceOf, [](ActivityPart& part) {
    const bool can = CanBuy(part);
    if (can) Buy(part);
    return can;
  });
}

ANSWERS {
  AddActivities({.type = festival, .target = "c", .place = 1, .kinds = 10000, .claim = ClaimOrBuy, .earned = TakeAll});
}

}  // namespace sandbox
