#include <algorithm>
#include <cmath>

#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "tables/npcs.h"

// Monsters go for whoever hurt them most, until he is gone, or has led them too far from home. The table
// npc_attack_cfg says what they can, from how near they begin by themselves (SpringRange) and how far they follow (ChaseRange).
namespace sandbox {
namespace {
constexpr double Beat = 0.25;  // seconds between their thoughts

Row<NpcCfg> KindOf(const SceneObject& who) { return ConfigManager::Get<NpcCfgLoader>()->GetConfig(who.configId); }

Ref<SceneObject> AngriestWith(const Monster& monster, const Scene& scene) {
  Ref<SceneObject> target;
  int64_t most = -1;
  for (auto& [id, damage] : monster.anger) {
    Ref<SceneObject> who = scene.Find(id);
    if (who && CanBeHurt(*who) && damage > most) target = who, most = damage;
  }
  return target;
}

void Step(SceneObject& who, Vec3 to, float until) {
  const float left = std::hypot(to.x - who.at.x, to.z - who.at.z), reach = float(SpeedOf(who) * Beat);
  const Vec3 way = (to - who.at) * (std::min(reach, std::max(left - until, 0.0f)) / std::max(left, 0.01f));
  who.Walk(who.at + way, left - until <= reach);
}

// Bosses let everybody see who has hurt them most.
void ShowDamage(const Monster& monster, SceneObject& by) {
  auto* player = dynamic_cast<Player*>(&by);
  if (!player || !KindOf(*monster.who)->BossType) return;
  Records ranks = monster.who->Record("be_damage_rec");
  const int row = ranks.Find(0, player->guid);
  if (row < 0) ranks.Add({player->guid, player->name, monster.anger.at(by.id)});
  else ranks.Set(row, 2, monster.anger.at(by.id));
}

// Whole again, and back to its own place and its own life.
void CalmDown(Monster& monster) {
  monster.anger.clear(), monster.goesHome = true;
  monster.who->Record("be_damage_rec").Clear();
  Gain(*monster.who, int64_t(Total(*monster.who, "MaxHP")));
  monster.who->Set("Target", int64_t(0));
}
void GoHome(Monster& monster) {
  SceneObject& who = *monster.who;
  Step(who, monster.home, 0);
  if (glm::distance(who.at, monster.home) > 0.5f) return;
  monster.goesHome = false;
  who.Set({{"FightState", 0}, {"MoveSpeed", monster.walkSpeed}});
}

// The first of its skills that is ready; the bite of every day otherwise.
int ChooseSkill(const Monster& monster, int64_t now) {
  auto kind = KindOf(*monster.who);
  auto isReady = [&](int skill) { auto ready = monster.readyAt.find(skill); return ready == monster.readyAt.end() || ready->second <= now; };
  auto others = ConfigManager::Get<ComboSkillRecLoader>()->GetConfig(std::to_string(kind->REC_combo_skill_rec));
  if (others) for (auto& row : *others) if (const int skill = row.size() > 1 ? ParseInt(row[1].GetString()) : 0; skill && isReady(skill)) return skill;
  return kind->AttackID;
}

void Fight(Monster& monster, SceneObject& target) {
  SceneObject& who = *monster.who;
  const int64_t now = who.world.Now();
  const int choice = ChooseSkill(monster, now);
  auto skill = ConfigManager::Get<SkillMainCfgLoader>()->GetValue(choice);
  if (!skill) return;
  const float reach = skill->ShapeX + KindOf(who)->CollideRadius;
  if (glm::distance(who.at, target.at) > reach) return Step(who, target.at, reach * 0.8f);
  if (monster.readyAt[0] > now) return;
  who.orient = OrientTowards(who.at, target.at);
  if (!Cast::Begin(who, choice, {&target})) return;
  constexpr int Breath = 700;
  const int length = int(CastOf(who) ? CastOf(who)->Length() * 1000 : 0);
  monster.readyAt[choice] = now + length + skill->CoolDownTime, monster.readyAt[0] = now + length + Breath;
}

void Think(Monster& monster, Scene& scene) {
  SceneObject& who = *monster.who;
  auto kind = KindOf(who);
  if (!kind || who.Int("Dead") || !who.scene || IsStunned(who) || CastOf(who)) return;
  if (!monster.IsFighting()) {
    if (monster.goesHome) return GoHome(monster);
    if (kind->SpringRange > 0)
      for (auto& player : scene.Players())
        if (CanBeHurt(*player) && glm::distance(player->at, who.at) < kind->SpringRange && IsEnemy(who, *player)) Anger(who, *player, 1);
    return;
  }
  Ref<SceneObject> target = AngriestWith(monster, scene);
  const float farthest = kind->ChaseRange > 0 ? kind->ChaseRange : 25;
  if (!target || glm::distance(who.at, monster.home) > farthest) return CalmDown(monster);
  if (who.Long("Target") != target->id) who.Set("Target", target->id);
  Fight(monster, *target);
}

// Players who are left alone get better; everybody who is angry acts.
void Live(Scene& scene) {
  Fights& fights = FightsIn(scene);
  fights.isRunning = !scene.Players().empty();
  if (!fights.isRunning) return;
  std::vector<int64_t> ids;
  for (auto& [id, monster] : fights.monsters) ids.push_back(id);
  if (fights.isOn) for (int64_t id : ids) Guarded([&] { Think(fights.monsters.at(id), scene); });
  scene.After(Beat, Live);
}

void Recover(Scene& scene) {
  constexpr double Every = 2;
  if (scene.Players().empty()) return;
  for (auto& player : scene.Players()) {
    if (player->Int("Dead")) continue;
    const auto most = int64_t(Total(*player, "MaxMP"));
    if (player->Long("MP") < most) player->Set("MP", std::min(most, player->Long("MP") + most / 20 + 1));
    const bool isHunted = std::ranges::any_of(FightsIn(scene).monsters, [&](auto& entry) { return entry.second.anger.contains(player->id); });
    if (player->Int("FightState") != int(isHunted)) player->Set("FightState", int(isHunted));
    if (!isHunted) Gain(*player, int64_t(Total(*player, "MaxHP") / 20));
  }
  scene.After(Every, Recover);
}
}  // namespace

Fights& FightsIn(Scene& scene) { return scene.State<Fights>(); }

Ref<Cast> CastOf(SceneObject& who) {
  Ref<Scene> here = who.scene.Get();
  if (!here) return nullptr;
  auto& casts = FightsIn(*here).casts;
  auto cast = casts.find(who.id);
  return cast == casts.end() || cast->second->IsOver() ? nullptr : cast->second;
}

void Anger(SceneObject& who, SceneObject& by, int64_t damage) {
  auto& monsters = FightsIn(*who.scene.Get()).monsters;
  auto found = monsters.find(who.id);
  if (found == monsters.end()) return;
  Monster& monster = found->second;
  if (!monster.IsFighting()) who.Set({{"FightState", 1}, {"MoveSpeed", KindOf(who)->MoveSpeed}});
  monster.goesHome = false;
  monster.anger[by.id] += damage;
  ShowDamage(monster, by);
}

ANSWERS {
  When(Appeared, [](SceneObject& who) {
    auto kind = KindOf(who);
    if (!kind || kind->Script != "AttackNpc") return;
    Strengthen(who);
    Monster& monster = FightsIn(*who.scene.Get()).monsters[who.id];
    monster = {&who, who.at, who.orient, who.Real("MoveSpeed")};
  });
  When(SceneEntered, [](Player& p) {
    if (std::exchange(FightsIn(*p.scene.Get()).isRunning, true)) return;
    Live(*p.scene.Get()), Recover(*p.scene.Get());
  });
}

}  // namespace sandbox
