#include "sandbox/answers/answers.h"

namespace sandbox {

// Who goes with a player, and what people do for him.
ANSWERS {
  constexpr int Fox = 20301001;
  Word("pet [PET]: the fox or another pet follows the player; 0 for none", [](Player& p, Args a) { p.Set("CutePet", a.Int(0, Fox)); });

  // The event of the rules, the dialogue in it, who was asked: the ferryman takes the player to the next place.
  On(CLIENT_CUSTOMMSG_EVENT_RAISE, [](Player& p, Args a) {
    constexpr int Ferry = 502010, HeronMeadow = 1002;
    if (a.Int(0) == Ferry) p.Enter(HeronMeadow, "from_willow_ford");
  });
}

}  // namespace sandbox
