#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// Festivals: what players do there brings points, and points buy what there is only then.

static constexpr int festival = 17;

static bool IsGoods(const ActivityPart& part) { return part.Number("b") == 1; }
static int Points(const ActivityPart& part) {
  Records points = part.player.Record("HolidayPointRec");
  const int row = points.Find(0, part.Activity());
  return row < 0 ? 0 : points.Get(row, 1).GetInt();
}
static void SetPoints(const ActivityPart& part, int count) {
  Records points = part.player.Record("HolidayPointRec");
  if (const int row = points.Find(0, part.Activity()); row >= 0) points.Set(row, 1, count);
  else points.Add({part.Activity(), count});
}

static void Buy(ActivityPart& part) {
  const int price = part.Number("t");
  if (part.Steps() >= part.Target()) return part.player.Error(NotPossibleNow);
  if (Points(part) < price) return part.player.Notice("festival_points", {price - Points(part)});
  SetPoints(part, Points(part) - price);
  part.Count(part.Steps() + 1);
  if (part.Steps() == part.Target()) part.SetStatus(ActivityPart::Claimed);
  Give(part.player, part.Things("n"));
}

ANSWERS {
  AddActivities({.type = festival, .target = "c", .place = 1, .kinds = 10000, .claim = [](ActivityPart& part, Args) {
    if (IsGoods(part)) return Buy(part);
    if (part.GetStatus() != ActivityPart::Reached) return;
    part.Claim("n");
    SetPoints(part, Points(part) + part.Number("t"));
  }});
}

}  // namespace sandbox
