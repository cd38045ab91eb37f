#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"

namespace sandbox {

// Who goes with a player, whom he means, and what people do for him.

// Somebody who was tapped speaks as soon as the player stands before him.
static void Greet(Ref<Player> p, Ref<SceneObject> who, int patience) {
  constexpr float near = 6.5f;
  constexpr int floats = 2;
  Ref<Scene> here = p->scene.Get();
  if (!here || patience == 0 || p->Long("Target") != who->id || here != who->scene.Get()) return;
  if (glm::distance(p->at, who->at) > near) return here->After(0.5, [=](Scene&) { Greet(p, who, patience - 1); });
  const std::string config = std::to_string(who->configId);
  p->Send(SERVER_CUSTOMMSG_SYSINFO, {floats, "npc_says", "name_" + config, "talk_" + config});
}
static bool Greets(Player& p, int config) {  // the ferryman has a question instead, others a task
  constexpr int Ferryman = 5001, LastPerson = 5999;
  const auto marks = Quests(p).MarksOfPeople();
  auto its = marks.find(config);
  const bool isBusy = its != marks.end() && !(its->second.gives.empty() && its->second.takes.empty());
  return config > Ferryman && config <= LastPerson && !isBusy;
}

ANSWERS {
  constexpr int Fox = 20301001;
  Word("pet [PET]: the fox or another pet follows the player; 0 for none", [](Player& p, Args a) { p.Set("CutePet", a.Int(0, Fox)); });

  When(SceneEntered, [](Player& p) { if (p.Long("Target")) p.Set("Target", int64_t(0)); });  // who it was stays behind
  On(CLIENT_CUSTOMMSG_SELECT_TARGET, [](Player& p, Args a) {
    Ref<Scene> here = p.scene.Get();
    Ref<SceneObject> who = here ? here->Find(a.Long(0)) : nullptr;
    p.Set("Target", who ? who->id : int64_t(0));
    if (who && Greets(p, who->configId)) Greet(&p, who, 60);
  });

  Word("escort [WHO]: the player escorts object:ID, or nobody any more", [](Player& p, Args a) {
    SceneObject* cart = a.Count() ? &FindSomebody(p, a.Text(0)) : nullptr;
    p.Set({{"EscortID", cart ? cart->id : int64_t(0)}, {"EscortState", int(cart != nullptr)},
           {"EscortX", cart ? cart->at.x : 0.0}, {"EscortZ", cart ? cart->at.z : 0.0}});
  });

  Word("kill WHO: a player, npc:CONFIG or object:ID dies by the player's hand; `set WHO Dead 0` wakes it again", [](Player& p, Args a) {
    FindSomebody(p, a.Text(0)).Die(&p);
  });

  // The event of the rules, the dialogue in it, who was asked: the ferryman takes the player to the next place.
  constexpr int Ferry = 502010, HeronMeadow = 1002;
  On(CLIENT_CUSTOMMSG_EVENT_RAISE, Ferry, [](Player& p, Args) { p.Enter(HeronMeadow, "from_willow_ford"); });
}

}  // namespace sandbox
