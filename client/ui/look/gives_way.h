#pragma once  // To hide names below a part of the main screen: "+ CoversNames" on its background, GivesWay on the name
#include "platform/scene/rect.h"

class CoversNames : public Component {
 public:
  static bool Any(const Box2& area);  // returns true if a CoversNames overlaps `area`, in the UI's world space

 protected:
  void OnEnable() override { shown_.push_back(this); }
  void OnDisable() override { std::erase(shown_, this); }

 private:
  static inline std::vector<const CoversNames*> shown_;
};

// On a label that follows a character through the world: hidden while any of its words would be below a CoversNames.
class GivesWay : public Component {
 protected:
  void OnLateUpdate() override;
};
