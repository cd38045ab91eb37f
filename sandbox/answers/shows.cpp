#include "sandbox/answers/shows.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"

namespace sandbox {
namespace {
constexpr double Settles = 1.5, Glance = 0.5, Longest = 30;  // seconds

void LookAgain(Player& p, Vec3 at, double left) {
  p.world.After(Glance, {&p, [&p, at, left] {
    const bool isStill = glm::distance(p.at, at) < 0.5f && !CastOf(p);
    if (left > 0 && p.IsShown() && isStill) {
      LookAgain(p, at, left - Glance);
    } else {
      p.Set("CantBeAttack", 0);
    }
  }});
}
}  // namespace

void Watches(Player& p) {
  p.Set("CantBeAttack", 1);
  p.world.After(Settles, {&p, [&p] { LookAgain(p, p.at, Longest - Settles); }});
}

// What is shown to players without their doing anything.
ANSWERS {
  // New roles begin with the opening, and have seen it when they were in the world for a while.
  constexpr int Opening = 2;
  When(NewRole, [](Player& p) { p.Set("StartClone", Opening); });
  When(SceneEntered, [](Player& p) {
    if (p.Int("StartClone") != Opening) return;
    p.scene->After(10, [role = Ref<Player>(&p)](Scene&) { role->Set("StartClone", 0); });
  });

  Word("show NAME: a cut-scene of content/cutscenes", [](Player& p, Args a) {
    Watches(p);
    p.Send(SERVER_CUSTOMMSG_CUT_SCENES, {a.Text(0)});
  });
}

}  // namespace sandbox
