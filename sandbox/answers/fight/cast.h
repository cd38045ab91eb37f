#pragma once  // To let somebody use a skill: Cast::Begin; how skills are written, content/documents/README.md tells
#include <optional>

#include "sandbox/answers/role/skills.h"
#include "sandbox/world/scene.h"
#include "tables/rules.h"
#include "tables/skills.h"

namespace sandbox {

// A skill on its way. Its rule tells the stages, when they strike, and what happens then; clients hear of each
// step, and read in the same rule what to show. What the nodes do stands in content/documents/README.md.
class Cast : public Object {
 public:
  struct Aim {
    Ref<SceneObject> target;    // may be none
    std::optional<Vec3> point;  // chosen on the ground
  };
  // None for a skill without a rule. Whatever ran before ends.
  static Ref<Cast> Begin(SceneObject& host, int skill, const Aim& aim);
  Cast(SceneObject& host, Ref<RuleCfg> rule, const Aim& aim);

  void End();
  bool IsOver() const;
  bool CanBreak() const;
  bool IsAimedAt(const SceneObject& who) const { return target_.get() == &who; }
  double Length() const { return length_; }  // seconds

  const int skill;

 private:
  using Targets = std::vector<Ref<SceneObject>>;
  void PlayStage(size_t index);
  std::vector<Variant> StageValues(const RuleCfg& stage);
  void Later(double seconds, std::function<void()> step);  // unless it is over by then

  void Run(const RuleList& deeds, const Targets& to);
  void Run(const RuleCfg& parent, std::string_view children, size_t index = 0);
  void Shoot(const RuleCfg& bullet, const Ref<SceneObject>& at);
  void AddPlaced(const RuleCfg& shown, std::vector<RuleCode>& codes) const;
  Targets Reached(int sphere) const;
  SkillStrength PartOf(const RuleCfg& deed) const;
  void Say(SERVER_CUSTOM_MESSAGE_ENUM message, RuleMessage rule = {}) const;
  Vec3 Ahead(float distance) const;

  const Ref<SceneObject> host_;
  const Weak<Scene> scene_;
  const Ref<RuleCfg> rule_;
  const Ref<SceneObject> target_;
  const double pace_;        // his attack speed as it began
  std::vector<Vec3> spots_;  // where it was aimed when it began
  std::optional<Vec3> landing_;  // where a stage carries the host
  RuleList stages_;
  int64_t begun_ = 0;
  double length_ = 0;
  bool isOver_ = false;
};

}  // namespace sandbox
