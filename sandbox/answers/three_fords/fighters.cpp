#include "properties/three_fords.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/three_fords/battle.h"
#include "tables/team_battle.h"

// How fighters of the server decide: each follows a way with the marchers, attacks when it has a chance, leaves towers
// to the marchers, retreats with low health, and follows the signals of its side.
namespace sandbox {
namespace {
constexpr float Sight = 10, Light = TowerLight + 0.5f;

double HealthOf(const SceneObject& who) { return who.Real(prop::HP) / std::max(1.0, Total(who, "MaxHP")); }

// True if an enemy tower would attack a fighter there. Towers attack marchers first.
bool IsLit(Battle& battle, int camp, Vec3 at) {
  for (auto& [id, tower] : battle.units) {
    if (tower.kind != Unit::Tower || tower.camp == camp || glm::distance(tower.Who().at, at) > Light) continue;
    const bool isBusy = std::ranges::any_of(battle.units, [&](auto& other) {
      return other.second.kind == Unit::Marcher && other.second.camp == camp &&
          glm::distance(other.second.Who().at, tower.Who().at) < Light - 1;
    });
    if (!isBusy) return true;
  }
  return false;
}

// Returns the strength of a side near a place. Two fighters are stronger than one.
double StrengthNear(Battle& battle, int camp, Vec3 at) {
  double strength = 0;
  for (const Warrior& each : battle.warriors)
    if (each.camp == camp && !each.who->Get(prop::Dead) && glm::distance(each.who->at, at) < Sight)
      strength += 0.4 + 0.6 * HealthOf(*each.who);
  return strength;
}

Ref<SceneObject> FoeOf(Scene& scene, Battle& battle, Warrior& self) {
  Ref<SceneObject> best;
  double most = 0;
  const Vec3 at = self.who->at;
  const double own = StrengthNear(battle, self.camp, at);
  for (const Warrior& other : battle.warriors) {
    if (other.camp == self.camp || !CanBeHurt(*other.who) || glm::distance(other.who->at, at) > Sight) continue;
    const bool isWeak = HealthOf(*other.who) < 0.3;
    if (IsLit(battle, self.camp, other.who->at) && !isWeak) continue;
    if (StrengthNear(battle, other.camp, other.who->at) > own * 1.35 && !isWeak) continue;
    const double worth = 3 - HealthOf(*other.who) * 1.5 - glm::distance(other.who->at, at) * 0.08;
    if (worth > most) {
      best = other.who;
      most = worth;
    }
  }
  for (auto& [id, unit] : battle.units) {
    if (unit.camp == self.camp || !CanBeHurt(unit.Who()) || glm::distance(unit.Who().at, at) > Sight + 2) continue;
    if (unit.kind != Unit::Marcher && IsLit(battle, self.camp, unit.Who().at)) continue;
    const double worth = (unit.kind == Unit::Heart          ? 4
                                 : unit.kind == Unit::Tower ? 1.6
                                                            : 1.3) -
        glm::distance(unit.Who().at, at) * 0.05;
    if (worth > most) {
      best = &unit.Who();
      most = worth;
    }
  }
  if (best) return best;
  for (auto& [id, beast] : FightsIn(scene).monsters)  // monsters that attack this fighter
    if (beast.anger.contains(self.who->id) && CanBeHurt(*beast.who)) return beast.who;
  return nullptr;
}

// Returns the way to follow. After some minutes all go together where the enemy has lost most towers.
int WayNow(Scene& scene, Battle& battle, const Warrior& self) {
  constexpr int64_t together = 300'000;
  if (scene.world.Now() - scene.Get(prop::StartTime) < together) return self.way;
  int best = self.way, least = 3;
  for (int way = 0; way < Ways; ++way) {
    int towers = 0;
    for (auto& [id, unit] : battle.units)
      towers += unit.kind == Unit::Tower && unit.camp != self.camp && unit.way == way;
    if (towers < least) {
      best = way;
      least = towers;
    }
  }
  return self.way == 1 && least > 0 ? self.way : best;  // the middle way is never left open
}
}  // namespace

Aim AimOf(Player& player) {
  Scene& scene = *player.scene.Get();
  Battle& battle = BattleOf(scene);
  Warrior* self = battle.Of(player);
  if (!self) return {nullptr, player.at};
  if (!self->standsInFor) RaiseMerit(*self);  // a replaced player raises the own level after returning
  const Vec3 seat = SeatOf(scene, self->camp).at;
  const double health = HealthOf(player);
  self->rests = health < (self->rests ? 0.92 : 0.28);
  if (self->rests) return {nullptr, seat};

  if (Ref<SceneObject> foe = FoeOf(scene, battle, *self)) return {foe};
  Unit* heart = HeartOf(battle, self->camp);
  for (const Warrior& other : battle.warriors)  // an enemy attacks the own heart
    if (heart && other.camp != self->camp && !other.who->Get(prop::Dead) &&
        glm::distance(other.who->at, heart->Who().at) < 14)
      return {nullptr, heart->Who().at};
  if (self->calledUntil > scene.world.Now()) return {nullptr, self->calledTo};

  const int way = WayNow(scene, battle, *self);
  const Vec3 beside(float(player.id % 5) * 0.7f - 1.4f, 0, float(player.id % 3) * 0.7f - 0.7f);
  if (Unit* front = FrontOf(battle, self->camp, way)) return {nullptr, front->Who().at + beside};
  if (Unit* tower = OutmostTower(battle, self->camp, way))
    return {nullptr, tower->Who().at + (seat - tower->Who().at) * 0.1f + beside};
  return {nullptr, heart ? heart->Who().at + beside * 2.0f : seat};
}

void Call(Scene& scene, const Warrior& by, int signal) {
  constexpr int64_t listens = 20'000;
  constexpr int defend = 2;
  Battle& battle = BattleOf(scene);
  Unit* heart = HeartOf(battle, by.camp);
  for (Warrior& each : battle.warriors)
    if (each.camp == by.camp && each.guid == 0) {
      each.calledUntil = scene.world.Now() + listens;
      each.calledTo = signal == defend && heart ? heart->Who().at : by.who->at;
    }
}

void GainMerit(Scene&, Warrior& warrior, int merit) { warrior.who->Add(prop::XP, merit); }
void RaiseMerit(Warrior& warrior) {
  Player& p = *warrior.who;
  const int needs = ConfigManager::Get<MoBaMeritLoader>()->GetMeritValue(p.Get(prop::MeritLevel));
  if (needs < 0 || p.Get(prop::XP) < needs) return;
  p.Set({{"XP", p.Get(prop::XP) - needs}, {"MeritLevel", p.Get(prop::MeritLevel) + 1}});
  Scene& scene = *p.scene.Get();
  BattleRanks::Of(scene).Set(
      int(&warrior - BattleOf(scene).warriors.data()), &BattleRanks::merit, p.Get(prop::MeritLevel));
}

}  // namespace sandbox
