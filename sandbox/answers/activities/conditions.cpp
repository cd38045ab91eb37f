/*
 * Counts what players do toward activities that reward conditions (template 7) or levels (template
 * 57), and handles their claims. Game events either call Count, which adds to the progress, or
 * Look, which compares it with the player's current state from HasNow. Both go through Raise,
 * which never lowers progress and holds back parts that wait for another one. ClaimCondition and
 * ClaimForLevel check their limits before ActivityPart::Claim gives anything. Payments are summed
 * up for each day, and the stock of limited level rewards is shared by the whole world.
 */
#include "sandbox/answers/activities/conditions.h"

#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/fight/felled.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/today.h"
#include "tables/equipment.h"

namespace sandbox {

static constexpr int forLevels = 57, forConditions = 7, forFestivals = 17;

// The third number of "b" goes before the first if it is above 0: "9,5,3" is condition 3, "2,5" is
// condition 2. The second number is the target.
static Condition KindOf(const ActivityPart& part) {
  const int inPart = part.Number("b", 2);
  return Condition(inPart > 0 ? inPart : part.Number("b"));
}

// Place 0 stands for all places. Items for which FindPiece has no entry don't count.
static int CountWorn(Player& p, int place, int quality) {
  return int(std::ranges::count_if(p.Bag(Worn).Items(), [&](auto& worn) {
    auto piece = FindPiece(worn.second->configId);
    return piece && (place == 0 || worn.first == place) && piece->Color >= quality;
  }));
}
// Parts that count claims themselves are left out, so they don't count each other. If the fourth
// number of "b" is 0, all other claimed parts count, otherwise only those whose first number is
// the same.
static int CountClaimed(const ActivityPart& sum) {
  const int inPart = sum.Number("b", 3);
  const std::vector<ActivityPart> parts = PartsOfActivity(sum.player, sum.Activity());
  return int(std::ranges::count_if(parts, [&](const ActivityPart& part) {
    return part.GetStatus() == ActivityPart::Claimed && KindOf(part) != Condition::Claimed &&
        (inPart == 0 || part.Number("b") == inPart);
  }));
}

// Returns the progress for conditions that only depend on the player's current state.
static std::optional<int64_t> HasNow(const ActivityPart& part) {
  Player& p = part.player;
  switch (KindOf(part)) {
    case Condition::Level: return p.Get(prop::Level);
    case Condition::Power: return p.Get(prop::FightPower);
    case Condition::Claimed: return CountClaimed(part);
    case Condition::Worn: return CountWorn(p, part.Number("b", 3), part.Number("b", 4));
    case Condition::Souls: return int64_t(p.Bag(SoulBox).Items().size());
    // No value, unlike 0, means that the condition is counted by events and can't be looked up.
    default: return std::nullopt;
  }
}
// True unless the part waits for another one that isn't done.
static bool IsOpen(const ActivityPart& part) {
  // "f" has the key of the part that must be done first. Done means that its steps are at the
  // target; it needn't be claimed. If no part has that key, this one is open.
  const int before = part.Number("f");
  if (before > 0)
    for (const ActivityPart& other : PartsOfActivity(part.player, part.Activity()))
      if (other.Key() == before) return other.Steps() >= other.Target();
  return true;
}
static void Raise(ActivityPart& part, int64_t steps) {
  // Cut to the target while still in 64 bits, so a power or amount beyond the int range can't
  // overflow. While a part waits, its progress stays as it is.
  if (steps > part.Steps() && IsOpen(part)) part.Step(int(std::min<int64_t>(steps, part.Target())));
}
static void Look(Player& p, Condition what) {
  for (ActivityPart& part : PartsOf(p, forConditions))
    if (KindOf(part) == what) Raise(part, HasNow(part).value_or(0));
}
void Count(Player& p, Condition what, int64_t by) {
  Counted(p, what, by);
  for (ActivityPart& part : PartsOf(p, forConditions))
    if (KindOf(part) == what) Raise(part, part.Steps() + by);
  for (ActivityPart& part : PartsOf(p, forFestivals))
    if (Condition(part.Number("c")) == what) Raise(part, part.Steps() + by);
}

// For Paid, the second number of "b" is a sum of money and not a number of steps, so the target
// becomes 1 and the OrderPaid event compares the sum.
static void BeginCondition(ActivityPart& part) {
  if (KindOf(part) == Condition::Paid) {
    part.SetData("0");
    part.SetTarget(1);
  }
  // If Come has already counted today, the part starts with 1, because that event won't come again
  // today. Otherwise it starts with 0 and Come adds the day.
  if (KindOf(part) == Condition::Days) part.Step(Today(part.player, "came"));
  if (auto steps = HasNow(part)) Raise(part, *steps);
}
static void ClaimCondition(ActivityPart& part, const Picked& picked) {
  constexpr int aboveAllDays = 99;
  const int day = part.Number("g");
  if (part.GetStatus() != ActivityPart::Reached) return;
  // "g" is the first server day on which the part can be claimed: 5 is refused on day 3. 99 turns
  // this check off.
  if (day != aboveAllDays && day > part.player.world.DaysOpen()) return part.player.Error(NotPossibleNow);
  if (KindOf(part) == Condition::Paid) part.SetData("1");
  Picked few = picked;  // if only some rewards may be chosen, players who don't choose get the first ones
  // "e" limits how many rewards are given: with 2 and no choice, a row of three gives its first
  // two. 0 means no limit.
  if (const size_t most = size_t(std::max(0, part.Number("e"))); most > 0) {
    few.clear();
    for (auto& [thing, count] : part.Things("c", picked))
      if (few.size() < most) few.push_back(int(thing));
    // Claim takes an empty choice to mean everything, so it must not be called with one here.
    if (few.empty()) return part.player.Error(NotPossibleNow);
  }
  part.Claim("c", few);
  // After the claim, because parts that count claimed ones look at the status that it sets.
  for (ActivityPart& other : PartsOfActivity(part.player, part.Activity()))
    if (auto steps = HasNow(other)) Raise(other, *steps);
}

static void Come(Player& p) {
  // Runs on entering a scene and on a new day, so players who stay past midnight get their day,
  // too. The mark is set first and lets each day count once.
  if (int& today = Today(p, "came"); p.client && today == 0) {
    today = 1;
    Count(p, Condition::Days);
  }
}

// Some rewards for levels are limited for all players together. Clients read "1:3,10;0" as: three of ten are gone.
struct GivenForLevels {
  FIELD(ById<int>, rows);
};  // of the world
static int& GivenOf(ActivityPart& part) { return part.player.world.State<GivenForLevels>().rows[part.Key()]; }
// Here "f" is the number of rewards for all players, not a key as in IsOpen. 0 means no limit, and
// the data stays as it is.
static void ShowStock(ActivityPart& part) {
  if (const int most = part.Number("f"); most > 0) part.SetData(Format("1:{0},{1};0", {GivenOf(part), most}));
}
static void ClaimForLevel(ActivityPart& part, const Picked&) {
  const int most = part.Number("f");
  if (part.GetStatus() != ActivityPart::Reached) return;
  // With a limit of 10, the eleventh claim gets only the notice, and the part stays reached.
  if (most > 0 && GivenOf(part) >= most) return part.player.Notice("guild_store_gone");
  ++GivenOf(part);
  part.Claim("b");
  // The count has changed for everybody, so all who are playing get the new stock.
  for (const Ref<Player>& each : part.player.world.accounts.Playing())
    for (ActivityPart& its : PartsOf(*each, forLevels)) ShowStock(its);
}

// Rewards for levels (template 57), and rewards for conditions (template 7).
ANSWERS {
  AddActivities({.type = forLevels, .target = "c", .begin = [](ActivityPart& part) {
    part.Step(part.player.Get(prop::Level));
    ShowStock(part);
  }, .claim = ClaimForLevel});
  When(LevelReached, [](Player& p, int level) {
    for (ActivityPart& part : PartsOf(p, forLevels)) part.Step(level);
  });
  When(SceneEntered, [](Player& p) {
    // Others may have claimed while this player was away, so the stock is written again.
    for (ActivityPart& part : PartsOf(p, forLevels)) ShowStock(part);
  });

  AddActivities({.type = forConditions,
      .target = "b",
      .place = 1,
      .rewards = "c",
      .kinds = 10000,
      .begin = BeginCondition,
      .claim = ClaimCondition});
  When(SceneEntered, Come);
  When(NewDay, Come);
  When(LevelReached, [](Player& p, int) { Look(p, Condition::Level); });
  When(PowerChanged, [](Player& p) { Look(p, Condition::Power); });
  When(ClothesChanged, [](Player& p) {
    Look(p, Condition::Worn);
    Look(p, Condition::Souls);
  });
  When(TaskFinished, [](Player& p, int) { Count(p, Condition::Tasks); });
  When(EventEnded, [](Player& p, int, bool won) {
    if (won) Count(p, Condition::Victories);
  });
  When(BroughtDown, [](Player& p, SceneObject&, double) { Count(p, Condition::Beasts); });
  When(MoneySpent, [](Player& p, CapitalType currency, int64_t amount) {
    if (currency == Gold || currency == Silver)
      Count(p, currency == Gold ? Condition::Gold : Condition::Silver, amount);
  });

  When(OrderPaid, [](Player& p, int, double price) {
    int& paid = Today(p, "paid, in cents");
    // Rounded, because 19.99 * 100 is slightly less than 1999 as a double and would be cut to
    // 1998. The sum covers all orders of the day: a part for 6 is reached at 600 cents.
    paid += int(std::lround(price * 100));
    for (ActivityPart& part : PartsOf(p, forConditions))
      if (KindOf(part) == Condition::Paid && paid >= part.Number("b", 1) * 100) part.Step(1);
  });
  When(NewDay, [](Player& p) {
    auto isOfToday = [](const ActivityPart& part) { return KindOf(part) == Condition::Paid; };
    // Must come before the data is set to "0", because sending the rewards of the old day goes
    // through ClaimCondition, which sets it to "1".
    EndDay(p, forConditions, isOfToday);
    for (ActivityPart& part : PartsOf(p, forConditions))
      if (isOfToday(part)) part.SetData("0");
  });
}

}  // namespace sandbox
