#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// Clothes for some days, of which there are only so many for all; and things for gold that is lent.

static constexpr int sales = 6, loans = 58;

struct Sold { FIELD(ById<int>, rows); };  // of the whole world

static void ShowStock(ActivityPart& part) { part.SetData(Format("1:{0},{1}", {part.player.world.State<Sold>().rows[part.Key()], part.Number("t", 1)})); }

// The gold comes back, whether the activity is still open or not.
struct Loan { FIELD(int, day); FIELD(int, gold); };  // since 30 December 1899
struct Loans { FIELD(ById<Loan>, rows); };
static void PayBack(Player& p) {
  std::erase_if(p.State<Loans>().rows, [&](auto& entry) {
    auto& [key, loan] = entry;
    if (loan.day > int(DaysOf(p.world.Now()))) return false;
    for (ActivityPart& part : PartsOf(p, loans)) if (part.Key() == key) part.SetStatus(ActivityPart::Claimed);
    Give(p, {{-1, loan.gold}});
    return true;
  });
}

ANSWERS {
  AddActivities({.type = sales, .target = "t", .begin = ShowStock, .claim = [](ActivityPart& part, Args) {
    Player& p = part.player;
    int& sold = p.world.State<Sold>().rows[part.Key()];
    const bool isAllowed = p.Int("Level") >= part.Number("c") || p.Int("VIPLevel") >= part.Number("c", 1);
    if (!isAllowed || part.Steps() >= part.Target() || sold >= part.Number("t", 1) || !Pay(p, {{-1, part.Number("n")}})) return p.Error(NotPossibleNow);
    ++sold;
    part.Count(part.Steps() + 1);
    if (part.Steps() == part.Target()) part.SetStatus(ActivityPart::Claimed);
    ShowStock(part);
    Give(p, part.Things("b"));
  }});

  // Of what was bought, the steps are the day, the target how many later the gold comes back.
  AddActivities({.type = loans});
  On(CLIENT_CUSTOMMSG_NEW_ACTIVITY_ZERO_BUY, [](Player& p, Args a) {
    for (ActivityPart& part : PartsOfActivity(p, a.Int(0))) {
      if (part.Type() != loans || part.Key() != a.Int(1)) continue;
      if (part.GetStatus() != ActivityPart::NotReached || p.Int("Level") < part.Number("b") || !Pay(p, {{-1, part.Number("n")}})) return p.Error(NotPossibleNow);
      const int today = int(DaysOf(p.world.Now()));
      p.State<Loans>().rows[part.Key()] = {today + part.Number("c"), part.Number("t")};
      part.Count(today), part.SetTarget(part.Number("c"));
      part.SetStatus(ActivityPart::Reached);
      return Give(p, part.Things("r"));
    }
  });
  When(SceneEntered, PayBack);
  When(Midnight, [](World& w) { for (auto& [name, player] : w.accounts.AllRoles()) PayBack(*player); });
}

}  // namespace sandbox
