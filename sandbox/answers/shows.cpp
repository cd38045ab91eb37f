#include "sandbox/answers/shows.h"

#include "records/events.h"
#include "records/scenes.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/event_rules.h"

namespace sandbox {
namespace {
constexpr double Glance = 0.5, Settles = 4, Longest = 30;  // seconds

bool IsStill(Player& p, Vec3 at) { return glm::distance(p.at, at) < 0.5f && !CastOf(p); }

void LookAgain(Player& p, Vec3 at, double left) {
  p.world.After(Glance, {&p, [&p, at, left] {
    if (left > 0 && p.IsShown() && IsStill(p, at)) LookAgain(p, at, left - Glance);
    else p.Set(prop::CantBeAttack, 0);
  }});
}
// Waits until the player stands still, because walking or fighting may go on for a moment.
void Settle(Player& p, Vec3 at, double left) {
  p.world.After(Glance, {&p, [&p, at, left] {
    if (left > 0 && !IsStill(p, at)) Settle(p, p.at, left - Glance);
    else LookAgain(p, p.at, Longest);
  }});
}
}  // namespace

void Watches(Player& p) {
  p.Set(prop::CantBeAttack, 1);
  p.world.After(1, {&p, [&p] { Settle(p, p.at, Settles); }});
}

// Films that begin by themselves.
ANSWERS {
  // New roles begin with the opening film. After some seconds in the world it counts as seen.
  constexpr int Opening = 2;
  When(NewRole, [](Player& p) { p.Set(prop::StartClone, Opening); });
  When(SceneEntered, [](Player& p) {
    if (p.Get(prop::StartClone) != Opening) return;
    p.scene->After(10, {&p, [&p](Scene&) { p.Set(prop::StartClone, 0); }});
  });

  // Some events open with a film. Clients start it by themselves.
  When(SceneEntered, [](Player& p) {
    const Ref<RuleCfg> event = p.IsLed() ? nullptr : FindRule(p.scene->Get(prop::EventID));
    if (event && !RuleUtils::GetCutScenes(*event).empty()) Watches(p);
  });
  On<FilmIsOver>([](Player&) {});  // nothing to do: Watches notices it

  Word("show NAME: plays a cut-scene of content/cutscenes", [](Player& p, Args a) {
    Watches(p);
    p.Send(CutsceneBegins{a.Text(0)});
  });
}

}  // namespace sandbox
