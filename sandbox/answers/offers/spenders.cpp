#include "sandbox/answers/activities/contests.h"

namespace sandbox {

// A ranking by spent gold. The prizes come by letter on the morning after the last day.

static constexpr int bigSpenders = 10301;

struct PaidSpenders {
  FIELD(double, end);
};  // of the world: the latest ranking whose prizes were sent

static int64_t Spent(Player& p) {
  const std::vector<ActivityPart> parts = PartsOfActivity(p, bigSpenders);
  return parts.empty() ? 0 : parts[0].Steps();
}
static void SendWhenOver(World& w) {
  for (auto& [name, player] : w.accounts.AllRoles()) {
    const auto times = ActivityTimes::Find(player, bigSpenders);
    const double end = times->end;
    if (!times || end > w.LocalDate() || end == w.State<PaidSpenders>().end) continue;
    w.State<PaidSpenders>().end = end;
    return SendPrizes(w, *FindActivity<activity_template_3Loader>(bigSpenders));
  }
}

ANSWERS {
  AddContest(bigSpenders, Spent);
  When(MoneySpent, [](Player& p, CapitalType currency, int64_t amount) {
    if (currency != Gold || !Runs(p, bigSpenders)) return;
    for (ActivityPart& part : PartsOfActivity(p, bigSpenders)) CountForPlace(part, amount);
    TellAll(p.world, bigSpenders);
  });
  When(Midnight, SendWhenOver);
}

}  // namespace sandbox
