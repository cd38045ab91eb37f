#include "sandbox/answers/answers.h"

namespace sandbox {

// What is shown to players without their doing anything.
ANSWERS {
  Word("show NAME: a cut-scene of content/cutscenes", [](Player& p, Args a) { p.Send(SERVER_CUSTOMMSG_CUT_SCENES, {a.Text(0)}); });
}

}  // namespace sandbox
