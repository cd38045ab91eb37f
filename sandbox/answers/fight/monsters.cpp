#include <algorithm>
#include <cmath>

#include "records/bosses.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/fight/at_ease.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "tables/npcs.h"

// Monsters attack the player who has done most damage, until that player has left or has led them too far from home. If
// the player has died there or lost the connection, they wait, because the fight may go on. The table npc_attack_cfg
// has their skills, the distance at which they attack (SpringRange), and how far they follow (ChaseRange).
namespace sandbox {
namespace {
Row<NpcCfg> KindOf(const SceneObject& who) { return FindNpc(who.configId); }

Ref<SceneObject> AngriestWith(const Monster& monster, const Scene& scene) {
  Ref<SceneObject> target;
  int64_t most = -1;
  for (auto& [id, damage] : monster.anger) {
    Ref<SceneObject> who = scene.Find(id);
    if (who && CanBeHurt(*who) && damage > most) {
      target = who;
      most = damage;
    }
  }
  return target;
}

bool WaitsForFallen(const Monster& monster, const Scene& scene) {
  for (auto& [id, damage] : monster.anger)
    if (Ref<Player> player = scene.Find(id).As<Player>();
        player && (player->IsAway() ? player->CountsAsOnline() : !player->IsShown() || MayGoOn(*player)))
      return true;
  return false;
}

// Bosses show a ranking of the damage, unless a contest has a ranking of its own.
void ShowDamage(const Monster& monster, SceneObject& by) {
  auto* player = dynamic_cast<Player*>(&by);
  if (!player || !KindOf(*monster.who)->BossType || !StandingsIn(*monster.who->scene.Get()).empty()) return;
  BossDamage::Of(monster.who).Put({.role = player->guid, .name = player->name, .damage = monster.anger.at(by.id)});
}

void MatchOnWatch(Monster& monster, SceneObject& by) {
  constexpr int fromLevel = 30, below = 2;
  const Player* p = WhoseBlow(*monster.who, &by);
  if (p && p->Get(prop::Level) >= fromLevel && !KindOf(*monster.who)->BossType && IsWatched(*monster.who->scene.Get()))
    TakeLevel(monster, std::max(monster.level, p->Get(prop::Level) - below));
}

// Restores the monster's health and level, and sends it home.
void CalmDown(Monster& monster) {
  TakeLevel(monster, monster.level);
  monster.anger.clear();
  monster.goesHome = true;
  BossDamage::Of(monster.who).Clear();
  Gain(*monster.who, int64_t(Total(*monster.who, "MaxHP")));
  monster.who->Set(prop::Target, int64_t(0));
}
void GoHome(Monster& monster) {
  SceneObject& who = *monster.who;
  Step(who, monster.home, 0);
  if (glm::distance(who.at, monster.home) > 0.5f) return;
  monster.goesHome = false;
  who.Set({{"FightState", 0}, {"MoveSpeed", monster.walkSpeed}});
}

// Near the lanterns at spawns, monsters don't attack first, unless they live there.
constexpr float Light = 7;
bool IsAtLantern(const SceneObject& who, const Monster& monster, const Scene& scene) {
  if (scene.row.IsVisited()) return false;
  return std::ranges::any_of(scene.place.spawns, [&](const Place::Spot& lantern) {
    return glm::distance(lantern.at, who.at) < Light && glm::distance(lantern.at, monster.home) > Light;
  });
}
bool MayBegin(Monster& monster, Player& player, float reach, Scene& scene) {
  SceneObject& who = *monster.who;
  return CanBeHurt(player) && glm::distance(player.at, who.at) < reach && IsEnemy(who, player) &&
      !FightsIn(scene).newcomers.contains(player.id) && !IsAtLantern(player, monster, scene);
}

void LookAround(Monster& monster, float reach, Scene& scene) {
  if (reach <= 0) return;
  for (auto& player : scene.Players())
    if (MayBegin(monster, *player, reach, scene)) Anger(*monster.who, *player, 1);
}

void Think(Monster& monster, Scene& scene) {
  SceneObject& who = *monster.who;
  auto kind = KindOf(who);
  if (!kind || who.Get(prop::Dead) || !who.scene || IsStunned(who) || CastOf(who)) return;
  if (!monster.IsFighting()) {
    if (monster.goesHome) return GoHome(monster);
    return LookAround(monster, kind->SpringRange, scene);
  }
  Ref<SceneObject> target = AngriestWith(monster, scene);
  if (!target && WaitsForFallen(monster, scene)) {
    if (who.Get(prop::Target)) who.Set(prop::Target, int64_t(0));
    return LookAround(monster, kind->SpringRange, scene);
  }
  const float farthest = kind->ChaseRange > 0 ? kind->ChaseRange : 25;
  if (!target || glm::distance(who.at, monster.home) > farthest) return CalmDown(monster);
  if (who.Get(prop::Target) != target->id) who.Set(prop::Target, target->id);
  monster.Fight(*target, kind->AttackID, kind->REC_combo_skill_rec);
}

// True once a player who has returned to the open world has moved. Before that no monster attacks, because the player
// may still read the result of an event.
bool HasGoneOn(const SceneObject& who, Vec3 came, Scene& scene) {
  const auto& monsters = FightsIn(scene).monsters;
  // True for lanterns without monsters that live in their light.
  const auto keepsOff = [&](const Place::Spot& lantern) {
    return std::ranges::none_of(
        monsters, [&](auto& each) { return glm::distance(lantern.at, each.second.home) < Light; });
  };
  const bool isInTheWild = scene.Get(prop::EventID) == 0 &&
      std::ranges::none_of(scene.place.spawns,
          [&](const Place::Spot& lantern) { return glm::distance(lantern.at, came) < Light && keepsOff(lantern); });
  return !isInTheWild || who.Get(prop::FightState) || glm::distance(who.at, came) > 1;
}
void LookAround(Scene& scene, int64_t id) {
  constexpr double each = 0.5;
  auto& newcomers = FightsIn(scene).newcomers;
  auto newcomer = newcomers.find(id);
  if (newcomer == newcomers.end()) return;
  const Ref<SceneObject> who = scene.Find(id);
  if (!who || HasGoneOn(*who, newcomer->second, scene)) newcomers.erase(newcomer);
  else scene.After(each, {&scene, [id](Scene& here) { LookAround(here, id); }});
}

void LookAroundFirst(Scene& scene, const Player& p, double atLeast) {
  FightsIn(scene).newcomers[p.id] = p.at;
  scene.After(atLeast, {&scene, [id = p.id](Scene& here) { LookAround(here, id); }});
}

// Players who attack each other count as fighting, until a moment after the last attack.
struct Strife {
  using EndsWithServer = void;
  int64_t until = 0;
};
void Strive(Player& p) {
  constexpr int64_t pause = 6'000;
  p.State<Strife>().until = p.world.Now() + pause;
  if (!p.Get(prop::FightState)) p.Set(prop::FightState, 1);
}

void Recover(Scene& scene) {
  for (auto& player : scene.Players()) {
    if (player->Get(prop::Dead)) continue;
    const auto most = int64_t(Total(*player, "MaxMP"));
    if (player->Get(prop::MP) < most) player->Set(prop::MP, std::min(most, player->Get(prop::MP) + most / 20 + 1));
    const int ratio = int(std::clamp<int64_t>(player->Get(prop::MP) * 100 / std::max<int64_t>(1, most), 1, 100));
    // Clients drink potions automatically by this value.
    if (player->Get(prop::MPRatio) != ratio) player->Set(prop::MPRatio, ratio);
    const bool isStruck = !FightsIn(scene).isTruce && player->State<Strife>().until > scene.world.Now();
    // A player who has died and woken that far away is no longer hunted, but keeps the share of the reward.
    constexpr float out = 30;
    const bool isHunted = isStruck || std::ranges::any_of(FightsIn(scene).monsters, [&](auto& entry) {
      const Monster& monster = entry.second;
      return monster.anger.contains(player->id) && glm::distance(monster.who->at, player->at) < out;
    });
    if (player->Get(prop::FightState) != int(isHunted)) player->Set(prop::FightState, int(isHunted));
    if (isHunted) NoteHunted(*player);
    if (!isHunted && FightsIn(scene).mends) Gain(*player, int64_t(Total(*player, "MaxHP") / 20));
  }
}

// A beat of the scene: players recover while nobody attacks them, and angry monsters act.
bool Live(Scene& scene) {
  constexpr int recovers = int(2 / Beat);
  Fights& fights = FightsIn(scene);
  fights.isRunning = std::ranges::any_of(scene.Players(), [](auto& player) { return !player->IsAway(); });
  if (!fights.isRunning) return false;
  if (++fights.beats % recovers == 0) Recover(scene);
  std::vector<int64_t> ids;
  for (auto& [id, monster] : fights.monsters) ids.push_back(id);
  if (fights.isOn && !fights.isTruce)
    for (int64_t id : ids)
      if (auto monster = fights.monsters.find(id); monster != fights.monsters.end())
        Guarded([&] { Think(monster->second, scene); });
  return true;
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
  if (found == monsters.end()) {
    auto *struck = dynamic_cast<Player*>(&who), *striker = dynamic_cast<Player*>(&by);
    if (struck && striker && struck != striker)
      for (Player* each : {struck, striker}) Strive(*each);
    return;
  }
  Monster& monster = found->second;
  if (!monster.IsFighting()) {
    RiseTo(who, by);
    MatchOnWatch(monster, by);
    who.Set({{"FightState", 1}, {"MoveSpeed", KindOf(who)->MoveSpeed}});
  }
  monster.goesHome = false;
  monster.anger[by.id] += damage;
  if (auto* player = dynamic_cast<Player*>(&by); player && !player->Get(prop::FightState))
    player->Set(prop::FightState, 1);
  ShowDamage(monster, by);
}

void LetBeWhoRests(Scene& scene) {
  for (auto& player : scene.Players())
    if (!player->Get(prop::FightState)) LookAroundFirst(scene, *player, 0);
}

void LetGoOf(const SceneObject& who) {
  for (auto& [id, monster] : FightsIn(*who.scene.Get()).monsters)
    if (monster.anger.erase(who.id) > 0 && !monster.IsFighting()) CalmDown(monster);
}

void TakeLevel(Monster& monster, int level) {
  if (monster.who->Get(prop::Level) == level) return;
  monster.who->Set(prop::Level, level);
  Strengthen(*monster.who);
}

bool IsAngryWith(SceneObject& who, const SceneObject& with) {
  auto& monsters = FightsIn(*who.scene.Get()).monsters;
  auto found = monsters.find(who.id);
  return found != monsters.end() && found->second.anger.contains(with.id);
}

ANSWERS {
  When(Appeared, [](SceneObject& who) {
    auto kind = KindOf(who);
    if (!kind || kind->Script != "AttackNpc") return;
    Strengthen(who);
    Monster& monster = FightsIn(*who.scene.Get()).monsters[who.id];
    monster = {{&who}, who.at, who.orient, who.Real(prop::MoveSpeed), who.Get(prop::Level)};
  });
  When(SceneEntered, [](Player& p) {
    LookAroundFirst(*p.scene.Get(), p, 5);
    if (!std::exchange(FightsIn(*p.scene.Get()).isRunning, true)) p.scene->Every(Beat, Live);
  });
}

}  // namespace sandbox
