#include "sandbox/answers/activities/activities.h"
#include "sandbox/world/today.h"

namespace sandbox {

// Rewards for levels, and conditions to meet: the first number of a condition says what counts.
ANSWERS {
  static constexpr int forLevels = 57, forConditions = 7, paidInADay = 20;
  AddActivities({.type = forLevels, .target = "c", .rewards = "b", .begin = [](ActivityPart& part) { part.Step(part.player.Int("Level")); }});
  When(LevelReached, [](Player& p, int level) { for (ActivityPart& part : PartsOf(p, forLevels)) part.Step(level); });

  AddActivities({.type = forConditions, .target = "b", .place = 1, .rewards = "c", .begin = [](ActivityPart& part) {
    if (part.Number("b") == paidInADay) part.SetData("0"), part.SetTarget(1);
  }, .claim = [](ActivityPart& part, Args picked) {
    if (part.GetStatus() != ActivityPart::Reached) return;
    if (part.Number("b") == paidInADay) part.SetData("1");
    part.Claim("c", picked);
  }});
  When(OrderPaid, [](Player& p, int, double price) {
    int& paid = Today(p, "paid, in cents");
    paid += int(std::lround(price * 100));
    for (ActivityPart& part : PartsOf(p, forConditions)) if (part.Number("b") == paidInADay && paid >= part.Number("b", 1) * 100) part.Step(1);
  });
  When(Midnight, [](World& w) {
    for (auto& [name, player] : w.accounts.AllRoles())
      for (ActivityPart& part : PartsOf(*player, forConditions))
        if (part.Number("b") == paidInADay && part.GetStatus() == ActivityPart::Claimed) part.SetData("0"), part.Restart();
  });
}

}  // namespace sandbox
