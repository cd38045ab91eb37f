#include "sandbox/answers/answers.h"

namespace sandbox {

// What is shown to players without their doing anything.
ANSWERS {
  // New roles begin with the opening, and have seen it when they were in the world for a while.
  constexpr int Opening = 2;
  When(NewRole, [](Player& p) { p.Set("StartClone", Opening); });
  When(SceneEntered, [](Player& p) {
    if (p.Int("StartClone") != Opening) return;
    p.scene->After(10, [role = Ref<Player>(&p)](Scene&) { role->Set("StartClone", 0); });
  });

  Word("show NAME: a cut-scene of content/cutscenes", [](Player& p, Args a) { p.Send(SERVER_CUSTOMMSG_CUT_SCENES, {a.Text(0)}); });
}

}  // namespace sandbox
