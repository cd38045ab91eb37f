#include "sandbox/answers/answers.h"

namespace sandbox {

// From scene to scene.
ANSWERS {
  On(CLIENT_CUSTOMMSG_SWITCH_SCENE, [](Player& p, Args a) { p.Enter(a.Int(0)); });
  On(CLIENT_CUSTOMMSG_SWITCH_BEFORE_SCENE, [](Player& p, Args) { p.Back(); });
  On(CLIENT_CUSTOMMSG_CLONE_QUIT, [](Player& p, Args) { p.Back(); });
  On(CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP, [](Player&, Args) {});  // nobody learns while away

  Word("scene ID [SPAWN]: to another scene of content/sandbox/scenes.tsv", [](Player& p, Args a) { p.Enter(a.Int(0), a.Text(1)); });
  Word("back: out of an instance, or home from the cross server", [](Player& p, Args) { p.Back(); });
}

}  // namespace sandbox
