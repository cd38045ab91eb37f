#include "records/events.h"
#include "records/moving.h"
#include "records/scenes.h"
#include "sandbox/answers/answers.h"
#include "tables/named.h"

namespace sandbox {

// Who goes with a player, whom he means, and what people do for him.

ANSWERS {
  On<ComeUpTo>([](Player& p, const ComeUpTo& wish) {
    constexpr float Reach = 10;
    Ref<SceneObject> who = p.scene ? p.scene->Find(wish.who) : nullptr;
    if (who && glm::distance(who->at, p.at) <= Reach) CameUpTo(p, *who);
  });

  Word("pet [PET]: the fox or another pet follows the player; 0 for none",
      [](Player& p, Args a) { p.Set(prop::CutePet, a.Int(0, Named::FirstPet)); });

  When(SceneEntered, [](Player& p) {
    if (p.Get(prop::Target)) p.Set(prop::Target, int64_t(0));
  });  // who it was stays behind
  On<AimAt>([](Player& p, const AimAt& aim) {
    Ref<Scene> here = p.scene.Get();
    Ref<SceneObject> who = here ? here->Find(aim.who) : nullptr;
    p.Set(prop::Target, who ? who->id : int64_t(0));
  });

  Word("escort [WHO]: the player escorts object:ID, or nobody any more", [](Player& p, Args a) {
    SceneObject* cart = a.Count() ? &FindSomebody(p, a.Text(0)) : nullptr;
    p.Set({{"EscortID", cart ? cart->id : int64_t(0)}, {"EscortState", int(cart != nullptr)},
        {"EscortX", cart ? cart->at.x : 0.0}, {"EscortZ", cart ? cart->at.z : 0.0}});
  });

  Word("kill WHO: a player, npc:CONFIG or object:ID dies by the player's hand; `set WHO Dead 0` wakes it again",
      [](Player& p, Args a) { FindSomebody(p, a.Text(0)).Die(&p); });

  // The event of the rules, the dialogue in it, who was asked: the ferryman takes the player to the next place.
  constexpr int Ferry = 502010, HeronMeadow = 1002;
  On<RaiseEvent>(Ferry, [](Player& p) { p.Enter(HeronMeadow, "from_willow_ford"); });
}

}  // namespace sandbox
