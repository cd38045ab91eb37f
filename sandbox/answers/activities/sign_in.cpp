/*
 * Keeps a row for each day and rows for totals of claimed days. NextDay works out the current day
 * from the start of the activity, opens that day's row and writes the number into the data of all
 * day rows, where Claim reads it. Each claimed day then moves the totals forward.
 */
#include "properties/activities.h"
#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// Signing in: a gift for each day, and more for many days together. A missed day can be made up for, once the day
// before it is claimed. After the last day it begins again.

static constexpr int signIn = 53;
// The other rows are totals, with the number of days they need in "t".
static bool IsDay(const ActivityPart& part) { return part.Number("t") < 1; }

static void Begin(ActivityPart& part) {
  part.SetData(IsDay(part) ? "1" : "extra total");
  if (IsDay(part) && part.Number("b") == 1) part.SetStatus(ActivityPart::Reached);
}

static void TakeTotal(ActivityPart& part) {
  // The first time through the days, the reward is in column "f", later in "n".
  if (!IsDay(part) && part.GetStatus() == ActivityPart::Reached)
    part.Claim(part.player.Get(prop::SignInLoopCount) < 1 ? "f" : "n");
}
static void Claim(ActivityPart& part, const Picked&) {
  Player& p = part.player;
  std::vector<ActivityPart> parts = PartsOfActivity(p, part.Activity());
  if (!IsDay(part)) return TakeTotal(part);
  const int day = part.Number("b"), today = ParseInt(part.Data());
  // Looks for an unclaimed day before this one. Day 1 has none, so it always passes.
  const bool isNext = std::ranges::none_of(parts, [&](auto& other) {
    return IsDay(other) && other.Number("b") == day - 1 && other.GetStatus() != ActivityPart::Claimed;
  });
  const bool isMissed = part.GetStatus() == ActivityPart::NotReached && day <= today && isNext;
  // Pay runs only for a missed day: a day that is Reached is free, and in other cases nothing is
  // taken.
  if (part.GetStatus() != ActivityPart::Reached && !(isMissed && Pay(p, {{Gold, part.Number("r")}}))) return;

  const int vip = part.Number("c"), times = std::max(1, part.Number("c", 1));
  // From the VIP level in "c" on, the gift is multiplied by the second number there, which counts
  // as at least 1.
  part.Claim("n", {}, vip > 0 && p.Get(prop::VIPLevel) >= vip ? times : 1);
  const auto signedIn = std::ranges::count_if(
      parts, [](auto& other) { return IsDay(other) && other.GetStatus() == ActivityPart::Claimed; });
  for (ActivityPart& total : parts)
    if (!IsDay(total)) total.Step(int(signedIn));
}

// Also runs whenever a scene is entered, so repeating it on the same day must change nothing.
// Claimed days keep their status.
static void NextDay(Player& p) {
  std::vector<ActivityPart> parts = PartsOf(p, signIn);
  if (parts.empty()) return;
  const int activity = parts[0].Activity();
  ActivityTimes times = *ActivityTimes::Find(p, activity);
  // The day of the start is day 1: with a start of 100, day 102 gives 3.
  const int today = 1 + p.world.Today() - int(times.start);
  // With seven day rows, day 8 starts the next loop, and today becomes its day 1.
  if (today > std::ranges::count_if(parts, IsDay)) {
    EndDay(p, signIn);
    p.Add(prop::SignInLoopCount, 1);
    times.start = p.world.Today();
    ActivityTimes::Of(p).Put(times);
    for (ActivityPart& part : parts) Begin(part);
    return;
  }
  for (ActivityPart& part : parts) {
    if (!IsDay(part)) continue;
    const int day = part.Number("b");
    // An unclaimed day is closed when it has passed, and from then on Claim treats it as missed
    // and asks for gold.
    if (part.GetStatus() == ActivityPart::Reached && day < today) part.SetStatus(ActivityPart::NotReached);
    if (part.GetStatus() == ActivityPart::NotReached && day == today) part.SetStatus(ActivityPart::Reached);
    part.SetData(std::to_string(today));
  }
}

ANSWERS {
  AddActivities({.type = signIn, .target = "t", .begin = Begin, .claim = Claim, .earned = TakeTotal});
  When(SceneEntered, NextDay);
  When(NewDay, NextDay);
}

}  // namespace sandbox
