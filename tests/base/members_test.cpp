#include "base/members.h"

#include <gtest/gtest.h>

#include "base/math.h"

struct Base {
  FIELD(int, Inherited);
};
struct Sample : Base {
  FIELD(int, ID);
  FIELD(std::string, Icon);
  FIELD(std::string, Name);
  FIELD(std::vector<float>, aValue);
  FIELD(int, Level_2, 5);
  FIELD(int, Level2);
  int plain = 0;
};

ENUM(Layering, LOW = 0, NORMAL, HIGH = 7);

TEST(Members, AreListedByNameWithoutCase) {
  std::string order;
  for (auto& field : Members::Of<Sample>().fields) order += std::string(field.name) + " ";
  EXPECT_EQ(order, "aValue Icon ID Level_2 Level2 Name ");
}

TEST(Members, AreSetByNameAndTravelAsRecords) {
  Sample sample, copy;
  EXPECT_TRUE(SetField(sample, "Icon", "lamp"));
  EXPECT_TRUE(SetField(sample, "aValue", "1.5; -2"));
  EXPECT_FALSE(SetField(sample, "icon", "x"));
  EXPECT_FALSE(SetField(sample, "plain", "1"));
  MsgWriter out;
  Write(out, sample);
  MsgReader in(out.data);
  Read(in, copy);
  EXPECT_EQ(copy.Icon, "lamp");
  EXPECT_EQ(copy.aValue, (std::vector<float>{1.5f, -2}));
  EXPECT_EQ(copy.Level_2, 5);
  EXPECT_TRUE(in.AtEnd());
}

TEST(Names, OfEnumerationsAreKnown) {
  EXPECT_EQ(NameOf(Layering::HIGH), "HIGH");
  EXPECT_EQ(ValueOf<Layering>("NORMAL"), Layering::NORMAL);
  EXPECT_FALSE(ValueOf<Layering>("low"));
}

TEST(Texts, CountCharactersAsTheServersDo) {
  EXPECT_EQ(CharCount("红包😀a"), 5);
  EXPECT_EQ(SubText("红包😀a", 1, 3), "包😀");
  EXPECT_EQ(SubText("\xE7"
                    "a",
                1, 1),
      "a");  // a damaged character takes no bytes from the next one
}

TEST(Turns, GoFromDegreesAndBack) {
  Vec3 ahead = FromEuler({0, 90, 0}) * Vec3(0, 0, 1);
  EXPECT_NEAR(ahead.x, 1, 1e-6);
  for (Vec3 degrees : {Vec3(10, 20, 30), Vec3(350, 181, 5), Vec3(0, 0, 270), Vec3(90, 40, 0)}) {
    Vec3 back = ToEuler(FromEuler(degrees));
    for (int i = 0; i < 3; ++i)
      EXPECT_NEAR(back[i], degrees[i], 0.1) << degrees.x << " " << degrees.y << " " << degrees.z;
  }
  EXPECT_EQ(LookRotation(Vec3(0)), Quat(1, 0, 0, 0));
  Vec3 down = LookRotation({0, -1, 0}) * Vec3(0, 0, 1);
  EXPECT_NEAR(down.y, -1, 1e-5);
}
