#include "tests/sandbox/played.h"

struct WeaponsTest : PlayedTest {
  static constexpr int heronSword = 20000011, craneSword = 20000015, fan = 20000012, kept = 29;
  void Wear(int weapon, int kind) {  // as the game asks for it from the bag
    Say("give " + std::to_string(weapon) + " 1");
    Until([&] { return Bag()->GetViewObjectByID(weapon) != nullptr; });
    Command(CLIENT_CUSTOMMSG_MOVEITEM, {6, Bag()->IndexOf(Bag()->GetViewObjectByID(weapon)), kept, kind});
    Until([&] { return Bag()->GetViewObjectByID(weapon) == nullptr; });
  }
};

TEST_F(WeaponsTest, ABetterSwordTakesThePlaceOfTheOneInHandAndOtherWeaponsAreKept) {
  auto inHand = [] { return Bag(1)->GetViewObject(1) ? Bag(1)->GetViewObject(1)->ConfigID() : 0; };
  Say("set Level 30");
  Wear(heronSword, 1);
  EXPECT_EQ(inHand(), heronSword);
  Wear(craneSword, 1);
  EXPECT_EQ(inHand(), craneSword);
  EXPECT_TRUE(Bag()->GetViewObjectByID(heronSword));
  Wear(fan, 3);
  EXPECT_EQ(inHand(), craneSword);
  EXPECT_TRUE(Bag(kept)->GetViewObjectByID(fan));
}
