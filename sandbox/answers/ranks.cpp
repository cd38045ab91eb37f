#include "sandbox/answers/answers.h"

namespace sandbox {

// Rankings: this server keeps none yet, and says so of each.
ANSWERS {
  On(CLIENT_CUSTOMMSG_GET_NO_RANK_TOP, [](Player& p, Args) {
    p.Send(SERVER_CUSTOMMSG_SEND_NO_RANK_TOP, {"FightPowerTopRec", "LevelTopRec", "BeautyTopRec", "CutePetTopRec", "MountTopRec", "RunePagodaTopRec", "MoBaScoreRec", "LadderScoreRec"});
  });
}

}  // namespace sandbox
