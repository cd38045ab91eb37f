#pragma once
#include <map>

#include "platform/scene/node.h"

// What crosses the screen when the player begins one of his great skills: a band that fills, signs, and the name of
// the skill, a part after the other. It lasts five seconds. Players switch it off in the settings ("FinalSkill").
class SkillBanner {
 public:
  // `names` are nodes, each named by the skill that it belongs to.
  void SetUp(Ref<Node> band, Refs<Node> signs, const Refs<Node>& names);
  void Begin(int skill);  // nothing for other skills
  void Update();          // every frame

 private:
  void Reveal();
  void End();

  Ref<Node> band_;
  Refs<Node> signs_;
  std::map<int, Ref<Node>> names_;
  Ref<Node> name_;          // none: it does not run
  float time_ = 0;          // since the beginning
  int revealed_ = 0;        // parts of the name
  bool leaves_ = false;
};
