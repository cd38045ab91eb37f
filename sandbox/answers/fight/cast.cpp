/*
 * Plays a skill stage by stage on the scene's clock and tells the clients about each step. Begin
 * ends the host's earlier cast, registers the new one and plays stage 0. PlayStage schedules the
 * effects of its stage and then the next stage through Later, which ends the cast instead once
 * IsOver holds. The rule's times are milliseconds; here they become seconds and are stretched by
 * pace_, which stays as it was at the beginning.
 */
#include "sandbox/answers/fight/cast.h"

#include <cmath>

#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/world.h"

namespace sandbox {
namespace {
double Seconds(const RuleCfg& node, std::string_view attribute) { return node.Int(attribute) / 1000.0; }
std::vector<double> Times(const RuleCfg& stage) {
  std::vector<double> times;
  for (int time : stage.GetPropInts("times", ';')) times.push_back(time / 1000.0);
  return times;
}

// A flow_hit lasts at least until its last listed time: action_time 500 with times 300;800 gives
// 0.8 seconds. Only the last entry is looked at, so the times must ascend. For other stages,
// `time` goes before action_time.
double LengthOf(const RuleCfg& stage) {
  if (stage.NodeName == "flow_hit") {
    const std::vector<double> times = Times(stage);
    return std::max(Seconds(stage, "action_time"), times.empty() ? 0 : times.back());
  }
  return Seconds(stage, "time") > 0 ? Seconds(stage, "time") : Seconds(stage, "action_time");
}

SERVER_CUSTOM_MESSAGE_ENUM MessageOf(const RuleCfg& stage) {
  if (stage.NodeName == "flow_hit") return SERVER_CUSTOMMSG_FLOW_HIT;
  if (stage.NodeName == "flow_lead") return SERVER_CUSTOMMSG_FLOW_LEAD;
  if (stage.NodeName == "flow_rush") return SERVER_CUSTOMMSG_FLOW_RUSH;
  return stage.NodeName == "flow_time" ? SERVER_CUSTOMMSG_FLOW_TIME : SERVER_CUSTOMMSG_FLOW_ACTION;
}
}  // namespace

Ref<Cast> Cast::Begin(SceneObject& host, int skill, const Aim& aim) {
  Ref<RuleCfg> rule = FindRule(skill);
  if (!rule || !host.scene) return nullptr;
  // Must come before the new cast is registered, because End erases the entry by the host's ID and
  // would remove the new one.
  if (Ref<Cast> before = CastOf(host)) before->End();
  Ref<Cast> cast = New<Cast>(host, rule, aim);
  FightsIn(*host.scene.Get()).casts[host.id] = cast;
  // Brings the angle into the range from -pi to pi: 4 becomes about -2.28.
  const MivoPoint facing{.o = std::remainder(host.orient, 6.2831853f)};
  constexpr int TurnsAtOnce = 0;
  cast->Say(SERVER_CUSTOMMSG_SKILL_BEGIN, {.values = {int(cast->length_ * 1000), facing, TurnsAtOnce}});
  // Follows the message above, so clients hear of the skill before its first stage. A skill
  // without stages ends in this call, and the returned cast is already over.
  cast->PlayStage(0);
  return cast;
}

Cast::Cast(SceneObject& host, Ref<RuleCfg> rule, const Aim& aim)
    : skill(rule->ID),
      host_(&host),
      scene_(host.scene),
      rule_(rule),
      target_(aim.target),
      pace_(PaceOf(host)),
      begun_(host.world.Now()) {
  for (auto& raise : rule->FindChildByExecute("raise"))
    for (auto& stage : raise->Childs()) {
      stages_.push_back(stage);
      // The pace multiplies times, so a smaller one is faster: 1.5 seconds at 0.8 take 1.2.
      length_ += pace_ * LengthOf(*stage);
    }
  // These are copied places, not objects: a target that walks away leaves the spot behind.
  if (aim.point) spots_ = {*aim.point};
  else if (target_) spots_ = {target_->at};
  else spots_ = {Ahead(3)};
  if (rule->GetProp("spots") != "enemies") return;
  constexpr float Seen = 20;
  std::vector<Vec3> enemies;
  for (auto& object : scene_->Objects())
    if (CanBeHurt(*object) && glm::distance(object->at, host.at) < Seen && IsEnemy(host, *object))
      enemies.push_back(object->at);
  // With no enemy in sight, the spots chosen above remain.
  if (!enemies.empty()) spots_ = enemies;
}

// Also true once the host has died, is hidden or has changed the scene. It only looks; End does
// the cleaning up.
bool Cast::IsOver() const {
  return isOver_ || !scene_ || host_->scene.Get() != scene_.Get() || !host_->IsShown() || host_->Get(prop::Dead);
}

bool Cast::CanBreak() const {
  constexpr double Hurry = 0.1;  // seconds that the client may be ahead
  auto row = FindSkill(skill);
  const double lock = row && row->LockTime > 0 ? row->LockTime : 1;
  // LockTime is a share of the length: 0.6 of 2 seconds locks for 1.2, so breaking is allowed from
  // 1.1 on. Without a usable value the whole length is locked.
  return double(host_->world.Now() - begun_) / 1000 + Hurry >= lock * length_;
}

void Cast::End() {
  // Several steps may find the cast over, but only the first call erases the entry and tells the
  // clients.
  if (std::exchange(isOver_, true) || !scene_) return;
  FightsIn(*scene_.Get()).casts.erase(host_->id);
  Say(SERVER_CUSTOMMSG_SKILL_END);
}

void Cast::Later(double seconds, std::function<void()> step) {
  // The step holds a reference to the cast, which keeps it alive after it has left the list of
  // casts.
  scene_->After(seconds, {this, [self = Ref<Cast>(this), step = std::move(step)](Scene&) {
    if (self->IsOver()) {
      self->End();
    } else {
      step();
    }
  }});
}

void Cast::Say(SERVER_CUSTOM_MESSAGE_ENUM message, RuleMessage rule) const {
  rule.host = host_->id;
  rule.rule = skill;
  scene_->Send(message, rule);
}

// ---- stages

void Cast::PlayStage(size_t index) {
  if (index >= stages_.size()) return End();
  const Ref<RuleCfg> stage = stages_[index];
  // StageValues moves the host, so the start effects below already happen at the new place.
  Say(MessageOf(*stage), {.values = StageValues(*stage)});
  Run(*stage, "start");
  const std::vector<double> times = Times(*stage);
  // The index pairs each time with an output node: the second time runs the second node.
  for (size_t i = 0; i < times.size(); ++i) Later(pace_ * times[i], [=, this] { Run(*stage, "output", i); });
  if (const double every = Seconds(*stage, "raise_time"); every > 0)
    for (double time = every; time < LengthOf(*stage) + 0.01; time += every)
      Later(pace_ * time, [=, this] { Run(*stage, "raise"); });
  Later(pace_ * LengthOf(*stage), [=, this] {
    // Emptied on use, so that a later stage without a way doesn't pull the host back here.
    if (landing_) host_->at = *std::exchange(landing_, {});  // the client may still show the way there
    Run(*stage, "finish");
    PlayStage(index + 1);
  });
}

// Returns the values for a stage: its node, and the way if the host moves meanwhile. The host goes up to the target or
// past it. It stops before a target that it can't pass, such as a boss, and never inside one.
std::vector<Variant> Cast::StageValues(const RuleCfg& stage) {
  const auto way = float(ParseDouble(stage.GetProp("way")));
  if (way <= 0) return {stage.ID};
  float distance = way;
  if (target_) {
    constexpr float great = 1;
    const float gap = RadiusOf(*target_) + 0.9f, past = float(ParseDouble(stage.GetProp("past")));
    const float there = glm::distance(host_->at, target_->at), beyond = there + gap + past;
    host_->orient = OrientTowards(host_->at, target_->at);
    const bool passes = past > 0 && beyond <= way && RadiusOf(*target_) < great;
    // For a target 5 away with radius 0.5 and `past` 2, gap is 1.4 and beyond 8.4. A way of 10
    // passes it; a way of 8 is too short, so the host stops after 3.6. If it already stands closer
    // than the gap, it stays.
    distance = std::clamp(passes ? beyond : there - gap, 0.0f, way);
  }
  // Needs the orientation set above, since Ahead follows it. The host counts as being there from
  // now on, while clients still show the way.
  const Vec3 to = host_->at = *(landing_ = Ahead(distance));
  constexpr int StretchedToThere = 2;
  std::vector<Variant> values{stage.ID, stage.Int("action")};
  // The order of the values matters: this one stands before the stretch for all stages but
  // flow_hit, which has none.
  if (stage.NodeName != "flow_hit") values.push_back(ParseBool(stage.GetProp("hide_entity")));
  for (const Variant& value : {Variant(StretchedToThere), Variant(ParseDouble(stage.GetProp("clip_way"))),
           Variant(double(distance)), Variant(MivoPoint{.x = to.x, .y = to.y, .z = to.z})})
    values.push_back(value);
  return values;
}

Vec3 Cast::Ahead(float distance) const {
  return host_->at + Vec3(std::cos(host_->orient), 0, std::sin(host_->orient)) * distance;
}

}  // namespace sandbox
