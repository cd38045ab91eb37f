#include <algorithm>
#include <cmath>

#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/world.h"
#include "tables/npcs.h"

// How monsters and allies fight: they walk up to the target and use a skill that is ready.
namespace sandbox {

bool IsBoss(const SceneObject& who) {
  auto row = FindNpc(who.configId);
  return row && row->BossType != 0;
}

void Step(SceneObject& who, Vec3 to, float until) {
  const float left = std::hypot(to.x - who.at.x, to.z - who.at.z), reach = float(SpeedOf(who) * Beat);
  const Vec3 way = (to - who.at) * (std::min(reach, std::max(left - until, 0.0f)) / std::max(left, 0.01f));
  who.Walk(who.at + way, left - until <= reach);
}

static int ChooseSkill(const Fighter& fighter, int everyDay, int others) {
  const int64_t now = fighter.who->world.Now();
  auto isReady = [&](int skill) {
    auto ready = fighter.readyAt.find(skill);
    return ready == fighter.readyAt.end() || ready->second <= now;
  };
  auto rows = ConfigManager::Get<ComboSkillRecLoader>()->GetConfig(std::to_string(others));
  if (rows)
    for (auto& row : *rows)
      if (const int skill = row.size() > 1 ? ParseInt(row[1].GetString()) : 0; skill && isReady(skill)) return skill;
  return everyDay;
}

// Returns the way out of other bodies that overlap. They are longer than wide. Returns 0 if it would be very short, and
// for bosses: players who all press from one side would drive a boss so far from home that it recovers.
static Vec3 WayOut(const SceneObject& who) {
  if (IsBoss(who)) return Vec3(0);
  constexpr float length = 1.4f;
  Vec3 way(0);
  for (auto& other : who.scene->Objects()) {
    if (other.get() == &who || !CanBeHurt(*other)) continue;
    const float x = who.at.x - other->at.x, z = who.at.z - other->at.z, distance = std::hypot(x, z),
                room = length * (RadiusOf(who) + RadiusOf(*other));
    if (distance >= room) continue;
    way +=
        (distance > 0.05f ? Vec3(x, 0, z) / distance : Vec3(std::cos(who.id), 0, std::sin(who.id))) * (room - distance);
  }
  return std::hypot(way.x, way.z) < 0.2f ? Vec3(0) : way;
}

void Fighter::Fight(SceneObject& target, int everyDay, int others) {
  const int64_t now = who->world.Now();
  const int choice = ChooseSkill(*this, everyDay, others);
  auto skill = FindSkill(choice);
  if (!skill) return;
  const float reach = skill->ShapeX + RadiusOf(*who);
  if (glm::distance(who->at, target.at) > reach) return Step(*who, target.at, reach * 0.8f);
  who->Stop();  // the target is in reach
  if (readyAt[0] > now) {  // a pause between two attacks, to make room for others
    if (const Vec3 way = WayOut(*who); way != Vec3(0)) Step(*who, who->at + way, 0);
    return;
  }
  who->orient = OrientTowards(who->at, target.at);
  if (!Cast::Begin(*who, choice, {&target})) return;
  constexpr int Breath = 700;
  const int length = int(CastOf(*who) ? CastOf(*who)->Length() * 1000 : 0);
  readyAt[choice] = now + length + skill->CoolDownTime;
  readyAt[0] = now + length + Breath;
}

}  // namespace sandbox
