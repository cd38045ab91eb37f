#pragma once  // To keep names over heads off a part of the main screen: "+ CoversNames" on its ground, GivesWay on the name
#include "platform/scene/rect.h"

class CoversNames : public Component {
 public:
  static bool Any(const Box2& area);  // in the world of the interface

 protected:
  void OnEnable() override { shown_.push_back(this); }
  void OnDisable() override { std::erase(shown_, this); }

 private:
  static inline std::vector<const CoversNames*> shown_;
};

// On what follows somebody through the world: gone while any of its words would lie below such a ground.
class GivesWay : public Component {
 protected:
  void OnLateUpdate() override;
};
