#pragma once  // To use a skill: Cast::Begin
// content/documents/README.md explains how skills are written.
#include <optional>

#include "sandbox/answers/role/skills.h"
#include "sandbox/world/scene.h"
#include "tables/rules.h"
#include "tables/skills.h"

namespace sandbox {

// A running skill. Its rule has the stages, the times of its effects, and the effects themselves. Clients get each
// step, and read in the same rule what to show. The nodes are explained in content/documents/README.md.
class Cast : public Object {
 public:
  struct Aim {
    Ref<SceneObject> target;    // may be none
    std::optional<Vec3> point;  // a place on the ground that the player has chosen
  };
  // Ends the host's current skill and begins this one. Returns none if the skill has no rule.
  static Ref<Cast> Begin(SceneObject& host, int skill, const Aim& aim);
  Cast(SceneObject& host, Ref<RuleCfg> rule, const Aim& aim);

  void End();
  bool IsOver() const;
  bool CanBreak() const;
  bool IsAimedAt(const SceneObject& who) const { return target_.get() == &who; }
  double Length() const { return length_; }  // in seconds

  const int skill;

 private:
  using Targets = std::vector<Ref<SceneObject>>;
  void PlayStage(size_t index);
  std::vector<Variant> StageValues(const RuleCfg& stage);
  void Later(double seconds, std::function<void()> step);  // skipped if the skill is over by then

  void Run(const RuleList& deeds, const Targets& to);
  void Run(const RuleCfg& parent, std::string_view children, size_t index = 0);
  void Shoot(const RuleCfg& bullet, const Ref<SceneObject>& at);
  void AddPlaced(const RuleCfg& shown, std::vector<RuleCode>& codes) const;
  Targets Reached(int sphere) const;
  SkillStrength PartOf(const RuleCfg& deed) const;
  double LeastFor(const SceneObject& who) const;
  void Say(SERVER_CUSTOM_MESSAGE_ENUM message, RuleMessage rule = {}) const;
  Vec3 Ahead(float distance) const;

  const Ref<SceneObject> host_;
  const Weak<Scene> scene_;
  const Ref<RuleCfg> rule_;
  const Ref<SceneObject> target_;
  const double pace_;        // the host's attack speed at the beginning
  std::vector<Vec3> spots_;  // the places that the skill was aimed at
  std::optional<Vec3> landing_;  // where the current stage takes the host
  RuleList stages_;
  int64_t begun_ = 0;
  double length_ = 0;
  bool isOver_ = false;
};

}  // namespace sandbox
