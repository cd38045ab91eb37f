#include <set>

#include "core/config/system_cfg.h"
#include "properties/trials.h"
#include "records/instances.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/role/growth.h"

namespace sandbox {

// Defending a guild's statue and its two guards. Enemies come in waves, which stand in the rule of the event. They
// attack the nearest of the three, unless a player stops them.

namespace {
constexpr int OfPlayers = 1;  // a camp
bool IsDefended(const SceneObject& who) { return who.configId != 0 && who.Get(prop::Camp) == OfPlayers; }
bool IsSiege(Scene& scene) {
  const Ref<RuleCfg> event = EventOf(scene);
  return event && EventDefine(event->Int("EventDefine")) == EventDefine::GrardEntrance;
}

struct Siege {
  using EndsWithServer = void;
  std::vector<Ref<SceneObject>> defended;
};

void GoForTheStatue(Scene& scene, const Ref<SceneObject>& attacker) {
  Ref<SceneObject> nearest;
  for (auto& who : scene.State<Siege>().defended)
    if (!who->Get(prop::Dead) &&
        (!nearest || glm::distance(who->at, attacker->at) < glm::distance(nearest->at, attacker->at)))
      nearest = who;
  if (nearest && !attacker->Get(prop::Dead) && attacker->scene) Anger(*attacker, *nearest, 1);
}

void Begin(Scene& scene, const RuleCfg& event) {
  scene.awaits = true;  // the members have used an entry
  // The statue and its guards don't fight.
  for (auto& who : scene.State<Siege>().defended) FightsIn(scene).monsters.erase(who->id);
  std::set<int> waves;
  for (auto& create : event.FindChildByExecute("exe_create_npc"))
    if (const int at = create->Int("delay")) waves.insert(at);
  const int warning = ParseInt(SystemValue("HolyDefender", "AttackCountDown"));
  for (int number = 0; int at : waves) {
    scene.After(std::max(0, at - warning), [](Scene& now) { now.Set(prop::Temp3, 1); });
    scene.After(at, {&scene, [number = ++number](Scene& now) { now.Set({{"Temp3", 0}, {"Temp1", number}}); }});
  }
}
}  // namespace

ANSWERS {
  Event(EventDefine::GrardEntrance, {.way = Way::Shared, .isForGuilds = true, .whose = [](Player& p) {
    return GuildOf(p) ? p.Get(prop::GuildGuid) : 0;
  }, .began = Begin, .ended = [](Scene& scene, Player& p, const RuleCfg& event, bool) {
    if (p.IsAway() && !IsOver(scene)) CountEntry(p, event, -1);  // the statue has waited for the player in vain
  }});
  When(Appeared, [](SceneObject& who) {
    Ref<Scene> here = who.scene.Get();
    if (!here || !IsSiege(*here)) return;
    if (IsDefended(who)) return here->State<Siege>().defended.push_back(&who);
    here->After(0.5, {&who, [&who](Scene& now) { GoForTheStatue(now, &who); }});
  });
  When(Killed, [](SceneObject& who, SceneObject*) {  // the enemies go on to what is left
    Ref<Scene> here = who.scene.Get();
    if (!here || !IsSiege(*here) || !IsDefended(who)) return;
    here->After(0.5, [](Scene& now) {
      for (auto& [id, monster] : FightsIn(now).monsters)
        if (!monster.IsFighting()) GoForTheStatue(now, monster.who);
    });
  });
  When(Hurt, [](SceneObject& who, SceneObject& by, int64_t health) {
    Ref<Scene> here = who.scene.Get();
    auto* player = dynamic_cast<Player*>(&by);
    if (!here || !player || !IsSiege(*here) || IsDefended(who)) return;
    std::vector<GuardRank> all;
    GuardRank own{.name = player->name, .damage = health};
    for (const GuardRank& each : GuardRank::Of(*here)) {
      if (each.name == player->name) {
        own.damage += each.damage;
      } else {
        all.push_back(each);
      }
    }
    all.insert(std::ranges::find_if(all, [&](auto& each) { return each.damage < own.damage; }), own);
    ShowRows(*here, all);
  });
}

}  // namespace sandbox
