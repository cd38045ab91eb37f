#pragma once
#include <map>

#include "platform/scene/node.h"

// The banner that crosses the screen when the player uses one of the great skills: a band that fills, signs, and the
// skill's name, part by part. It lasts five seconds. Players can switch it off in the settings ("FinalSkill").
class SkillBanner {
 public:
  // `names` are nodes, each named after its skill.
  void SetUp(Ref<Node> band, Refs<Node> signs, const Refs<Node>& names);
  void Begin(int skill);  // does nothing for other skills
  void Update();          // to be called every frame

 private:
  void Reveal();
  void End();

  Ref<Node> band_;
  Refs<Node> signs_;
  std::map<int, Ref<Node>> names_;
  Ref<Node> name_;          // none: the banner isn't shown
  float time_ = 0;          // seconds since the beginning
  int revealed_ = 0;        // the number of visible parts of the name
  bool leaves_ = false;
};
