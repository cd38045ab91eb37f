#include "records/vip.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/at_ease.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/world/player.h"
#include "sandbox/world/today.h"

namespace sandbox {

// Three cards to try VIP for an hour: ten minutes after the first login, after forty minutes, and on the next day.
// Clients show a countdown, and use the first card automatically.

namespace {
constexpr int Waits = 0, Ready = 1, Taken = 2;
struct TrialCard {
  const char* state;
  int after;
};  // after: seconds; 0: from midnight on
constexpr TrialCard cards[] = {{"FirstGiveVipCard", 600}, {"GiveVipCard", 2400}, {"SecondGiveVipCard", 0}};

bool IsDue(const Player& p, const TrialCard& card) {
  const int64_t midnight = p.world.StartOfToday() / 1000, first = p.Get(prop::FirstLoginTime) / 1000;
  return card.after > 0 ? first + card.after <= p.world.Now() / 1000 : first < midnight;
}
// Makes cards ready when it is their time. Clients show the first one in a window.
void BringCards(Player& p) {
  p.Set(prop::ZeroTimeRefresh, p.world.StartOfToday() / 1000);
  for (const TrialCard& card : cards) {
    if (p.Int(card.state) != Waits) continue;
    if (IsDue(p, card)) p.Set(card.state, Ready);
    else if (card.after > 0)
      p.world.After(double(p.Get(prop::FirstLoginTime) / 1000 + card.after - p.world.Now() / 1000),
          {&p, [&p] { WhenAtEase(p, BringCards); }});
  }
}

// Ends the trial when its time is over. Players who haven't paid meanwhile get their old level back.
void EndTrial(Player& p) {
  VipTrial& trial = p.State<VipTrial>();
  if (!trial.isOn) return;
  if (const int64_t left = p.Get(prop::VIPProbationTime) - p.world.Now(); left > 0)
    return p.world.After(double(left) / 1000 + 1, {&p, [&p] { EndTrial(p); }});
  trial.isOn = false;
  if (IsVip(p)) return;
  GivesAway(p);
  if (p.Get(prop::VIPLevel) > 1) p.Notice("vip_trial_over");  // for lower levels clients say so by themselves
  p.Set(prop::VIPLevel, trial.levelBefore);
  LengthenVip(p, 0, 0);
}

void BeginTrial(Player& p, const BeginVipTrial& wish) {
  constexpr double hour = 3600;
  const int level = wish.card;
  if (level < 1 || level > int(std::size(cards))) return p.Error(NotPossibleNow);
  const int state = p.Int(cards[level - 1].state);
  if (state == Taken) return;  // clients ask again until they have the answer
  if (state != Ready && !IsDue(p, cards[level - 1])) return p.Error(NotPossibleNow);
  VipTrial& trial = p.State<VipTrial>();
  p.Set(cards[level - 1].state, Taken);
  const bool hasPaid = IsVip(p) && !trial.isOn;
  if (!hasPaid && !std::exchange(trial.isOn, true)) trial.levelBefore = p.Get(prop::VIPLevel);
  LengthenVip(p, level, hour / 86400);
  if (hasPaid) return;
  const double left = std::max(0.0, double(p.Get(prop::VIPProbationTime) - p.world.Now()) / 1000) + hour;
  p.Set(prop::VIPProbationTime, p.world.Now() + int64_t(left * 1000));
  EndTrial(p);
}
}  // namespace

ANSWERS {
  On<BeginVipTrial>(BeginTrial);
  When(NewRole, [](Player& p) { p.Set(prop::FirstLoginTime, p.world.Now()); });
  When(SceneEntered, [](Player& p) {
    EndTrial(p);
    BringCards(p);
  });
  When(NewDay, BringCards);
  When(ClockSetBack, [](Player& p) { NotLater(p, {"FirstLoginTime"}); });
}

}  // namespace sandbox
