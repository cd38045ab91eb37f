#include "records/wardrobe.h"
#include "tests/sandbox/played.h"

struct FashionTest : PlayedTest {
  static constexpr int robe = 20016007, sword = 20016101, fan = 20016103, silk = 20016401;
  int Times(int fashion) { return Fashions::Find(MainPlayer(), fashion).value_or(Fashions()).times; }
  void Resolve(std::initializer_list<Variant> places) { Command(CLIENT_CUSTOMMSG_REQ_RESOLVE_FASHION, places); }
};

TEST_F(FashionTest, APieceMakesStrongerThreeTimesAndTurnsIntoTasteThen) {
  const auto power = [] { return MainPlayer()->GetPropLong("FightPower"); };
  int64_t before = power();
  Say("give 20016007 5"), Say("give 20016401 1");
  Until([&] { return Bag()->GetViewObjectByID(silk) != nullptr; });
  const int silkAt = Bag()->IndexOf(Bag()->GetViewObjectByID(silk)), robeAt = Bag()->IndexOf(Bag()->GetViewObjectByID(robe));
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {robe});      // not his yet
  Resolve({silkAt, robeAt});                                // his wardrobe needs the robe: nothing goes
  for (int times = 1; times <= 3; ++times) {
    Command(CLIENT_CUSTOMMSG_REQ_ACTIVE_FASHION, {robe});
    Until([&] { return Times(robe) == times && power() > before; });
    before = power();
  }
  EXPECT_EQ(MainPlayer()->GetPropInt("FashionCloth"), 0);
  EXPECT_TRUE(Bag()->GetViewObjectByID(silk));
  Command(CLIENT_CUSTOMMSG_REQ_ACTIVE_FASHION, {robe});     // it can give no more
  const int leftAt = Bag()->IndexOf(Bag()->GetViewObjectByID(robe));
  Resolve({silkAt, silkAt});                                // no piece counts twice
  Resolve({silkAt, leftAt});
  Until([&] { return MainPlayer()->GetPropInt("FashionLevel") == 1; });
  EXPECT_EQ(MainPlayer()->GetPropInt("FashionExp"), 0);     // 20 and 40 of 60
  EXPECT_EQ(Times(robe), 3);
  EXPECT_TRUE(Bag()->GetViewObjectByID(robe)) << "the fifth";
}

TEST_F(FashionTest, EachStyleShowsItsOwnWeapon) {
  Say("style 1001"), Say("fashion 20016101"), Say("fashion 20016103");
  auto held = [] { return MainPlayer()->GetPropInt("FashionWeapon"); };
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {fan});        // of another style
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {sword});
  Until([&] { return held() == sword; });
  Say("style 1002");
  Until([&] { return held() == 0; });
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {fan});
  Until([&] { return held() == fan; });
  Say("style 1001");
  Until([&] { return held() == sword; });
  Command(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_FASHION, {sword});
  Until([&] { return held() == 0; });
}
