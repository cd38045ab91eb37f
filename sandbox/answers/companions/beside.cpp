/*
 * Puts the chosen ally into the player's scene and steers her with a repeated beat. BringAlly adds
 * her and starts the beat; on each one Accompany finds the player, picks a foe, and lets her
 * either fight or walk back to the player's side. A Helper carries what must last between beats:
 * whose ally she is, her present foe and whether she is still walking. She leaves as soon as the
 * player is gone from the scene or has chosen another ally.
 */
#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/containers.h"
#include "tables/companions.h"

namespace sandbox {

// The ally who fights for a player. She walks beside the player and attacks the player's target and attackers. What she
// does counts as done by the player. She can't be hurt.

namespace {
struct Helper : Object, Fighter {
  int64_t master = 0, foe = 0;
  bool isOnHerWay = false;
};

Ref<Player> WhomSheHelps(const Helper& helper) {
  Ref<Scene> here = helper.who->scene.Get();
  if (here)
    for (auto& player : here->Players())
      if (player->guid == helper.master && player->IsShown()) return player;
  return nullptr;
}

Ref<SceneObject> FoeOf(const Helper& helper, Player& master) {
  constexpr float Far = 14;
  const Scene& here = *master.scene.Get();
  if (master.Get(prop::MountFacadeState) || master.Get(prop::Dead)) return nullptr;
  auto isFoe = [&](const Ref<SceneObject>& who) {
    return who && CanBeHurt(*who) && IsEnemy(master, *who) && glm::distance(who->at, master.at) < Far;
  };
  Ref<SceneObject> meant = here.Find(master.Get(prop::Target));
  const Ref<Cast> blow = CastOf(master);
  const bool isStruck = isFoe(meant) && blow && blow->IsAimedAt(*meant);
  // Merely selecting an enemy doesn't send her to attack. She must already be fighting it, the
  // player's current cast must aim at it, or it must be angry with the player. Otherwise the
  // nearest angry enemy is taken.
  if (isFoe(meant) && (meant->id == helper.foe || isStruck || IsAngryWith(*meant, master))) return meant;
  Ref<SceneObject> nearest;
  for (auto& who : here.Objects())
    if (IsAngryWith(*who, master) && isFoe(who) &&
        (!nearest || glm::distance(who->at, helper.who->at) < glm::distance(nearest->at, helper.who->at)))
      nearest = who;
  return nearest;
}

// Sets her strength: a share of the player's, which grows with her level.
void Arm(SceneObject& ally, Player& master) {
  Ref<Item> known = master.Bag(Fighting).Find(ally.configId);
  // A share of 0.32 at level 1 and 0.5 at level 10. An ally who isn't found in the bag counts as
  // level 1.
  const double share = 0.3 + 0.02 * (known ? known->Get(prop::Level) : 1);
  ally.Set({{"Level", master.Get(prop::Level)}, {"Atk", int64_t(Total(master, "Atk") * share)}});
}

// Walks to the player, a little aside, because the pet is on the other side. She stands still while the player is near.
void WalkBeside(Helper& helper, const Player& master) {
  constexpr float Near = 3, Beside = 1.2f, Lost = 25;
  const float aside = master.Get(prop::MountFacadeState) ? 2.2f : 1.4f;
  SceneObject& ally = *helper.who;
  const float distance = glm::distance(master.at, ally.at);
  if (distance > Lost) return ally.Relocate(master.scene->FreePlace(master.at), master.orient);
  // She sets out beyond 3 but then walks on until she reaches her place, so she doesn't start and
  // stop at the edge of that distance.
  if (!helper.isOnHerWay && distance <= Near) return;
  // Turns the direction by a right angle to get the side. From x = 0 to a player at x = 10, `way`
  // is (1, 0, 0) and the goal lies 1.4 further along z. The lower bound of 0.1 avoids dividing by
  // zero when both stand on one spot.
  const Vec3 way = (master.at - ally.at) / std::max(distance, 0.1f), to = master.at + Vec3(-way.z, 0, way.x) * aside;
  Step(ally, to, Beside);
  helper.isOnHerWay = std::hypot(to.x - ally.at.x, to.z - ally.at.z) > Beside + 0.1f;
}

bool Accompany(const Ref<Helper>& helper) {  // false once she has left
  SceneObject& ally = *helper->who;
  Ref<Scene> here = ally.scene.Get();
  if (!here) return false;
  Ref<Player> master = WhomSheHelps(*helper);
  if (!master || master->Get(prop::FightPet) != ally.configId) return here->Remove(&ally), false;
  constexpr double Walk = 5.5;
  // Small changes of speed are left out. At 6 the player gives her 6.9, up from 5.5; at 6.2 it
  // would be 7.13, which is too close to 6.9 to be sent.
  if (const double speed = std::max(Walk, SpeedOf(*master) * 1.15); std::abs(speed - ally.Real(prop::MoveSpeed)) > 0.5)
    ally.Set(prop::MoveSpeed, speed);
  auto model = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(ally.configId);
  if (!CastOf(ally)) {
    Ref<SceneObject> foe = FoeOf(*helper, *master);
    helper->foe = foe ? foe->id : 0;
    if (ally.Get(prop::FightState) != int(bool(foe))) ally.Set(prop::FightState, int(bool(foe)));
    if (foe) {
      // Makes her return to her place after the fight, even if she ends it within 3 of the player.
      helper->isOnHerWay = true;
      Arm(ally, *master);
      helper->Fight(*foe, model->AttackID, model->REC_combo_skill_rec);
    } else WalkBeside(*helper, *master);
  }
  return true;
}
}  // namespace

void BringAlly(Player& p) {
  Ref<Scene> here = p.scene.Get();
  const int id = p.Get(prop::FightPet);
  if (!here || id == 0) return;
  // Entering a scene and choosing an ally both lead here, so an ally who is already present must
  // not be added twice.
  for (auto& other : here->Objects())
    if (other->configId == id && other->Get(prop::Master) == p.name) return;
  Ref<Helper> helper = New<Helper>();
  helper->who = here->Add(id, here->FreePlace(p.at), p.orient,
      {{"Master", p.name}, {"MoveSpeed", 5.5f}, {"Camp", p.Get(prop::Camp)}, {"CantBeAttack", 1}});
  helper->master = p.guid;
  here->Every(Beat, {helper.get(), [helper](Scene&) { return Accompany(helper); }});
}

ANSWERS { When(SceneEntered, BringAlly); }

}  // namespace sandbox
