#include "sandbox/world/containers.h"
#include "tests/sandbox/played.h"

struct WeaponsTest : PlayedTest {
  static constexpr int heronSword = 20000011, craneSword = 20000015, moonStaff = 20000012, lanternStaff = 20000017;
  static constexpr int kept = 29;
  void Wear(int weapon, int kind) {  // puts the weapon on from the bag, as the client does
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
  Wear(moonStaff, 3);
  EXPECT_EQ(inHand(), craneSword);
  EXPECT_TRUE(Bag(kept)->GetViewObjectByID(moonStaff));

  Command(CLIENT_CUSTOMMSG_MOVEITEM, {1, 1, 6, 20});
  Until([&] { return inHand() == moonStaff; });  // another weapon is taken at once, so that the player is never unarmed
  Wear(lanternStaff, 3);
  EXPECT_EQ(inHand(), lanternStaff);
  EXPECT_TRUE(Bag()->GetViewObjectByID(moonStaff)) << "of each kind there is one: this one is seen nowhere else";
}

TEST_F(WeaponsTest, WhatIsPutIntoTheBagIsNeverAnEqualPieceThatLayThere) {
  With([&](sandbox::Player& p) {
    const Ref<sandbox::Item> before = p.Bag().Put(craneSword), now = p.Bag().Put(craneSword);
    ASSERT_TRUE(before && now);
    EXPECT_NE(before, now);
  });
}

TEST_F(WeaponsTest, APieceIsWornInItsOwnPlaceAlone) {
  constexpr int beyondAll = 99;
  Say("set Level 30");
  Say("item " + std::to_string(craneSword));
  for (int place : {beyondAll, 5}) Command(CLIENT_CUSTOMMSG_MOVEITEM, {6, 1, 1, place});
  With([](sandbox::Player& p) { EXPECT_TRUE(p.Bag().At(1) && !p.Bag(sandbox::Worn).Find(craneSword)); });
}
