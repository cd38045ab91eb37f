#include <algorithm>
#include <cmath>

#include "records/fights.h"
#include "records/gains.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/cast.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/skills.h"
#include "sandbox/world/world.h"
#include "tables/flights.h"

// What the nodes of a skill's rule do to its targets.
namespace sandbox {
namespace {
// Returns the code for a message. Other codes mean nodes of the rule.
int Custom(SERVER_CUSTOM_MESSAGE_ENUM message) { return 0x8000 | int(message); }

void Push(SceneObject& who, Vec3 from, float distance) {
  if (IsBoss(who)) return;
  const float direction = OrientTowards(from, who.at),
              most = distance < 0 ? glm::distance(from, who.at) - 1.2f : distance;
  const Vec3 towards(std::cos(direction), 0, std::sin(direction));
  float way = distance < 0 ? -std::clamp(-distance, 0.0f, std::max(most, 0.0f)) : distance;
  constexpr int Speed = 120;
  constexpr float Step = 0.5f;  // tries shorter ways, because a target that ends behind a wall couldn't get out again
  for (; !who.scene->place.paths.IsFree(who.at, who.at + towards * way); way -= std::copysign(Step, way))
    if (std::abs(way) <= Step) return;
  who.Carry(distance < 0 ? ServerActionType::Pull : ServerActionType::Hitback, who.at + towards * way,
      std::vector<Variant>{Speed});
}
}  // namespace

// Returns the strength of one effect. For players, the skill's level gives the strength of the whole skill, and the
// shares in the rule divide it among its effects. For all others, shares are percentages of the attack.
SkillStrength Cast::PartOf(const RuleCfg& deed) const {
  auto shareOf = [](const RuleCfg& each) { return each.Int("share", 100) / 100.0; };
  const SkillStrength raised = FromSkill(*host_, skill);
  if (raised.share == 0) return {shareOf(deed)};
  double all = 0;
  for (auto& each : rule_->RecursiveFindChildByExecute(deed.NodeName)) all += shareOf(*each);
  return {raised.share * shareOf(deed) / all, raised.more * shareOf(deed) / all};
}

// Returns the least damage that marked ground does to a player who stays in it. Without it, strong players could ignore
// the warnings. Monsters that are much weaker than the player have no such limit.
double Cast::LeastFor(const SceneObject& who) const {
  constexpr double shareOfHealth = 0.12;
  constexpr int weaker = 10;  // levels
  auto* player = dynamic_cast<const Player*>(&who);
  const bool isHarmless = !player || player->IsLed() || host_->Get(prop::Level) + weaker < who.Get(prop::Level) ||
      rule_->RecursiveFindChildByExecute("exe_effect_alert").empty();
  return isHarmless ? 0 : Total(who, "MaxHP") * shareOfHealth;
}

void Cast::Run(const RuleCfg& parent, std::string_view children, size_t index) {
  const RuleList found = parent.FindChildByExecute(children);
  if (index < found.size()) Run(found[index]->Childs(), {host_});
}

void Cast::Run(const RuleList& deeds, const Targets& to) {
  RuleMessage told, missed{.codesOfTargets = {Custom(SERVER_CUSTOMMSG_SKILL_MISS)}};
  std::vector<std::pair<Ref<SceneObject>, int64_t>> hurt;
  bool strikes = false;
  for (auto& deed : deeds) {
    const bool isPlaced = deed->NodeName == "exe_effect_position" || deed->NodeName == "exe_audio_position" ||
        deed->NodeName == "exe_effect_alert";
    if (isPlaced) AddPlaced(*deed, told.codes);
    else if (deed->NodeName.starts_with("exe_")) told.codesOfTargets.push_back(deed->ID);
    if (deed->NodeName != "op_hurt") continue;
    strikes = true;
    const SkillStrength part = PartOf(*deed);
    for (auto& who : to) {
      if (!CanBeHurt(*who)) continue;
      const Blow blow = Measure(*host_, *who, part.share, part.more, LeastFor(*who));
      if (!blow.isMissed) hurt.emplace_back(who, blow.damage);
      RuleTarget target{.id = who->id};
      if (!blow.isMissed) target.hurt = {.damage = int(blow.damage), .isPar = blow.isParried, .isCir = blow.isCritical};
      (blow.isMissed ? missed : told).targets.push_back(target);
    }
  }
  if (!strikes && !told.codesOfTargets.empty())
    for (auto& who : to) told.targets.push_back({.id = who->id});
  if (!told.codes.empty() || !told.targets.empty()) Say(SERVER_CUSTOMMSG_RULE_SEND, told);
  if (!missed.targets.empty()) Say(SERVER_CUSTOMMSG_RULE_SEND, missed);

  SceneObject& doer = MasterOf(*host_);
  for (auto& [who, damage] : hurt) {
    Anger(*who, doer, damage);
    Lose(*who, damage, &doer);
  }
  for (auto& deed : deeds) {
    if (deed->NodeName == "op_reach") Run(deed->Childs(), Reached(deed->Int("sphere")));
    if (deed->NodeName == "op_wait") Later(deed->Int("time") / 1000.0, [=, this] { Run(deed->Childs(), to); });
    for (auto& who : to) {
      if (who->Get(prop::Dead)) continue;
      if (deed->NodeName == "op_heal") {
        const SkillStrength part = PartOf(*deed), cures = FromSkill(*host_, Moonlight);
        const auto health = int64_t((Total(*host_, "Atk") * part.share + part.more) * (1 + cures.share) + cures.more);
        // sent first, because clients show nothing once health is full
        if (auto* player = dynamic_cast<Player*>(who.get())) player->Send(GainsHealth{health});
        Gain(*who, health);
      }
      if (deed->NodeName == "op_buff" && !(IsBoss(*who) && IsStunning(deed->Int("buff"))))
        AddBuff(*who, deed->Int("buff"), deed->Int("time") / 1000.0, FromSkill(*host_, skill).share);
      if (deed->NodeName == "op_push") Push(*who, host_->at, float(ParseDouble(deed->GetProp("distance"))));
      if (deed->NodeName == "op_bullet") Shoot(*deed, who);
    }
  }
}

// Adds what is shown at the places that the skill was aimed at. A strip points from the host towards them.
void Cast::AddPlaced(const RuleCfg& shown, std::vector<RuleCode>& codes) const {
  constexpr size_t CodesWithValues = 8;
  auto number = [&](std::string_view attribute) { return ParseDouble(shown.GetProp(attribute)); };
  const std::vector<Vec3> own{host_->at};
  for (Vec3 at : shown.GetProp("at") == "host" ? own : spots_) {
    if (codes.size() == CodesWithValues) break;
    const MivoPoint point{.x = at.x, .y = at.y, .z = at.z, .o = std::remainder(host_->orient, 6.2831853f)};
    std::vector<Variant> values;
    if (shown.NodeName == "exe_audio_position") values = {point};
    else if (shown.NodeName == "exe_effect_position")
      values = {int(number("effect_id")), point, int(number("destory_type"))};
    else {
      constexpr int Strip = 0, Circle = 1, AtPlace = 1;
      const bool isStrip = number("length") > 0;
      values = {int(number("effect_id")), number("red"), number("green"), number("blue"), number("alpha"),
          int(number("time")), int(number("fade")), int(number("destory_type")), isStrip ? Strip : Circle,
          number("width")};
      if (isStrip) values.push_back(number("length"));
      const Vec3 from = isStrip ? host_->at : at;
      const float turn = isStrip ? 90 - glm::degrees(OrientTowards(host_->at, at)) : 0;
      for (const Variant& value : {Variant(AtPlace), Variant(from.x), Variant(from.y), Variant(from.z), Variant(turn)})
        values.push_back(value);
    }
    codes.push_back({shown.ID, values});
  }
}

// Returns the targets in an area of the table skill_sphere: the aimed one first, then the nearest.
Cast::Targets Cast::Reached(int sphere) const {
  auto area = ConfigManager::Get<SkillSphereLoader>()->GetValue(sphere);
  if (!area) return {};
  const Vec3 forward(std::cos(host_->orient), 0, std::sin(host_->orient)), right(forward.z, 0, -forward.x);
  const std::vector<Vec3> own{host_->at};
  auto covers = [&](const SceneObject& who, Vec3 centre) {
    const Vec3 way = who.at - centre - forward * area->delta_z;
    const float radius = RadiusOf(who), distance = std::hypot(way.x, way.z);
    if (SPHERE_SHAPE(area->shape) == SPHERE_SHAPE::SPHERE_SHAPE_BOX)
      return std::abs(glm::dot(way, right)) <= area->shape_x + radius &&
          std::abs(glm::dot(way, forward)) <= area->shape_z + radius;
    if (distance > area->shape_x + radius || distance < area->shape_min) return false;
    if (SPHERE_SHAPE(area->shape) != SPHERE_SHAPE::SPHERE_SHAPE_FAN || distance < radius + 0.5f) return true;
    return glm::dot(way, forward) / distance >= std::cos(glm::radians(area->shape_z / 2));
  };
  // outside events, an attack on a monster doesn't hit other players
  auto isPlayers = [](SceneObject& who) { return MasterOf(who).configId == 0; };  // true for players and their allies
  const bool sparesPlayers = scene_->Get(prop::EventID) == 0 && target_ && !isPlayers(*target_) && isPlayers(*host_);
  Targets found;
  for (auto& who : scene_->Objects()) {
    constexpr int Friends = 1;
    const bool isMeant = who == host_ ? area->self
        : area->obj_type == Friends   ? IsFriend(*host_, *who)
                                      : IsEnemy(*host_, *who) && !(sparesPlayers && isPlayers(*who));
    if (!isMeant || !CanBeHurt(*who) || (area->target && who != target_)) continue;
    if (std::ranges::any_of(area->center ? spots_ : own, [&](Vec3 centre) { return covers(*who, centre); }))
      found.push_back(who);
  }
  std::ranges::sort(
      found, {}, [&](const Ref<SceneObject>& who) { return who == target_ ? -1 : glm::distance(who->at, host_->at); });
  if (area->count > 0 && int(found.size()) > area->count) found.resize(size_t(area->count));
  return found;
}

// Shoots at a target. The bullet arrives even if the skill has ended, and hits only this target.
void Cast::Shoot(const RuleCfg& bullet, const Ref<SceneObject>& at) {
  const int flight = bullet.Int("flight"), effect = bullet.Int("effect_id");
  const Vec3 hand = Ahead(0.6f) + Vec3(0, 1.2f, 0);
  const int64_t id = scene_->world.NewId();
  const RuleCode flies{Custom(SERVER_CUSTOMMSG_BUTTLE_TARGET),
      {flight, effect, at->id, MivoPoint{.x = hand.x, .y = hand.y, .z = hand.z}}};
  Say(SERVER_CUSTOMMSG_RULE_SEND, {.targets = {{.id = id, .codes = {flies}}}});
  auto way = ConfigManager::Get<TrajectoryCfgLoader>()->GetConfig(flight);
  const double time = glm::distance(hand, at->at) / (way ? way->params.Speed : 10);
  scene_->After(time, {this, [self = Ref<Cast>(this), deeds = bullet.Childs(), at, id](Scene& scene) {
    scene.Send(BulletGone{id});
    if (self->host_->scene.Get() == &scene && at->scene.Get() == &scene) self->Run(deeds, {at});
  }});
}

}  // namespace sandbox
