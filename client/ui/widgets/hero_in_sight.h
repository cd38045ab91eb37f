#pragma once  // To leave the player's own figure in sight: HeroInSight::Place
#include <optional>

#include "net/surroundings.h"

// Whoever sees the world knows where his figure is: that room derives a class and registers it.
class HeroInSight : public Object {
 public:
  using Family = HeroInSight;
  // In pixels from the lower left corner; none while no camera follows him.
  static std::optional<Box2> Place() { return MakeFound<HeroInSight>()->Find(); }
  // His name over it, also where it gives way to something; none while nobody reads it.
  static std::optional<Box2> Name() { return MakeFound<HeroInSight>()->FindName(); }

 protected:
  virtual std::optional<Box2> Find() const { return {}; }
  virtual std::optional<Box2> FindName() const { return {}; }
};
