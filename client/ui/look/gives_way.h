#pragma once  // To hide names below a part of the main screen: "+ CoversNames" on its background, GivesWay on the name
#include "ui/look/shown.h"

class CoversNames : public Shown<CoversNames> {
 public:
  static bool Any(const Box2& area);  // returns true if a CoversNames overlaps `area`, in the UI's world space
};

// On a label that follows a character through the world: hidden while any of its words would be below a CoversNames.
class GivesWay : public Component {
 protected:
  void OnLateUpdate() override;
};
