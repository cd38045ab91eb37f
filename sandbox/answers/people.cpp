#include "records/events.h"
#include "records/moving.h"
#include "records/scenes.h"
#include "records/screens.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/tables.h"
#include "tables/named.h"

namespace sandbox {

// Pets that follow a player, the player's target, and persons who offer something.

// ---- persons who open a screen

static std::string ScreenFor(const Player& p, const SceneObject& who) {
  for (auto& [name, row] : who.world.tables.npcs)
    if (row.configId == who.configId && p.Get(prop::Level) >= row.level && !row.opens.empty()) return row.opens;
  return {};
}
static bool HasTaskFor(Player& p, int npc) {
  const int here = p.scene->row.id;
  for (const AcceptedTasks& its : AcceptedTasks::Of(p))
    if (its.submitNpc == npc && its.submitScene == here) return true;
  for (const PreparedTasks& its : PreparedTasks::Of(p))
    if (Row<TaskMainCfg> task = FindTask(its.task); task && task->AcceptNPC == npc) return true;
  const auto marks = Quests(p).MarksOfPeople();
  const auto known = marks.find(npc);
  return known != marks.end() && !(known->second.gives.empty() && known->second.takes.empty());
}

struct Visit {  // counts the persons that a player has tapped
  using EndsWithServer = void;
  int64_t latest = 0;
};
// Opens the screen of a person once the player is near, unless they have a quest to talk about.
static void Receive(Player& p, int64_t who, int64_t visit, int patience = 200) {
  constexpr float near = 6.5f;
  constexpr double between = 0.3;
  const Ref<SceneObject> host = p.scene ? p.scene->Find(who) : nullptr;
  if (!host || p.Get(prop::Target) != who || p.State<Visit>().latest != visit) return;
  if (glm::distance(host->at, p.at) > near) {
    if (patience > 0) p.scene->After(between, {&p, [=, &p](Scene&) { Receive(p, who, visit, patience - 1); }});
  } else if (!HasTaskFor(p, host->configId)) {
    p.Send(ShowScreen{ScreenFor(p, *host)});
  }
}

struct OnTheShore {  // the place that all servers share
  FIELD(int, hasBeen);
};

ANSWERS {
  On<ComeUpTo>([](Player& p, const ComeUpTo& wish) {
    constexpr float Reach = 10;
    Ref<SceneObject> who = p.scene ? p.scene->Find(wish.who) : nullptr;
    if (who && glm::distance(who->at, p.at) <= Reach) CameUpTo(p, *who);
  });

  Word("pet [PET]: makes a pet follow the player, by default the fox; 0 for none",
      [](Player& p, Args a) { p.Set(prop::CutePet, a.Int(0, Named::FirstPet)); });

  When(SceneEntered, [](Player& p) {
    if (p.Get(prop::Target)) p.Set(prop::Target, int64_t(0));
  });  // the target stays behind in the old scene
  On<AimAt>([](Player& p, const AimAt& aim) {
    Ref<Scene> here = p.scene.Get();
    Ref<SceneObject> who = here ? here->Find(aim.who) : nullptr;
    p.Set(prop::Target, who ? who->id : int64_t(0));
    if (who && !ScreenFor(p, *who).empty()) Receive(p, who->id, ++p.State<Visit>().latest);
  });

  Word("escort [WHO]: makes the player escort object:ID; without a value, ends it", [](Player& p, Args a) {
    SceneObject* cart = a.Count() ? &FindSomebody(p, a.Text(0)) : nullptr;
    p.Set({{"EscortID", cart ? cart->id : int64_t(0)}, {"EscortState", int(cart != nullptr)},
        {"EscortX", cart ? cart->at.x : 0.0}, {"EscortZ", cart ? cart->at.z : 0.0}});
  });

  Word("kill WHO: kills a player, npc:CONFIG or object:ID, as if by the player; `set WHO Dead 0` revives it",
      [](Player& p, Args a) { FindSomebody(p, a.Text(0)).Die(&p); });

  // Madam Ru's event in the rules. She sends the player to the place that all servers share.
  constexpr int Ferry = 502010, OtherShore = 3001;
  On<RaiseEvent>(Ferry, [](Player& p) { p.Enter(OtherShore); });
  When(SceneEntered, [](Player& p) {
    if (p.scene->row.id == OtherShore && !std::exchange(p.State<OnTheShore>().hasBeen, 1))
      p.Send(ShowScreen{"CrossServerMessagePanel"});
  });
}

}  // namespace sandbox
