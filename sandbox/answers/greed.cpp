#include "sandbox/answers/greed.h"

#include "base/log.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

// Asks again for what he was given for nothing, until nothing comes, or more often than any day allows.
static std::string AskAgain(Player& p) {
  constexpr int mostADay = 50;
  std::string endless;
  ForNothing& gains = p.State<ForNothing>();
  gains.isCounted = true;
  for (const ForNothing::Gain& gain : gains.all) {
    int asked = 0;
    gains.count = 0;
    while (gains.count == asked && asked <= mostADay) {
      Answer(p, gain.command, Args(gain.values));
      ++asked;
    }
    if (gains.count > mostADay)
      endless += Format("\n  {0} gives {1} for nothing, as often as he asks", {gain.answer, gain.what});
  }
  gains = {};
  return endless;
}

ANSWERS {
  Word("greed: everybody asks again and again for what he was given for nothing; fails where that never ends",
      [](World& w, Args) {
    LogInfo("sandbox: greed begins");  // what is refused until it ends is meant, see tests/play/run
    std::string endless;
    for (const Ref<Player>& player : w.accounts.Playing()) endless += AskAgain(*player);
    LogInfo("sandbox: greed ends");
    if (!endless.empty()) throw std::runtime_error(endless);
  });
}

}  // namespace sandbox
