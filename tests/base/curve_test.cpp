#include <gtest/gtest.h>

#include "base/curve.h"
#include "base/property.h"

TEST(Curve, GoesThroughItsKeysAndKeepsTheEndValues) {
  Curve curve;
  Parse("0 0; 1 10; 3 10 0 0; 4 0 0 0", curve);
  for (auto [time, value] : {std::pair{-1.0f, 0.0f}, {0.5f, 5.0f}, {1, 10}, {3, 10}, {3.5f, 5.0f}, {4, 0}, {9, 0}})
    EXPECT_NEAR(curve.At(time), value, 1e-5) << "at " << time;
  EXPECT_FLOAT_EQ(Curve::EaseOut().At(0.5f), 0.875f);  // 1 - 0.5 cubed
  EXPECT_EQ(Curve().At(1), 0);
  Parse("1 5; 1 7", curve);  // two keys at the same time make a jump
  EXPECT_EQ(curve.At(0.9f), 5);
  EXPECT_EQ(curve.At(1), 7);
}

struct Lamp : Object {
  int changes = 0;
  void Repaint() { ++changes; }
  void SetPower(float wanted) { power.SetSilently(std::min(wanted, 1.0f)); }
  using Tint = Property<std::string, &Lamp::Repaint>;
  using Power = Property<float, &Lamp::SetPower>;
  FIELD(Tint, tint, this, "red");
  FIELD(Power, power, this, 0.5f);
};

TEST(Property, TellsItsOwnerOfChangesOnly) {
  Lamp lamp, other;
  lamp.tint = "red";
  EXPECT_EQ(lamp.changes, 0);
  lamp.tint = "blue";
  EXPECT_EQ(lamp.changes, 1);
  other.tint = lamp.tint;
  EXPECT_TRUE(other.tint == "blue");
  EXPECT_EQ(other.changes, 1);
  lamp.power += 7;
  EXPECT_EQ(lamp.power, 1);
}
