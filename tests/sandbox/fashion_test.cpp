#include "properties/wardrobe.h"
#include "properties/wings.h"
#include "records/wardrobe.h"
#include "sandbox/answers/bag/worn.h"
#include "tests/sandbox/played.h"

struct FashionTest : PlayedTest {
  static constexpr int robe = 20016007, sword = 20016101, fan = 20016103, silk = 20016401;
  int Times(int fashion) { return Fashions::Find(MainPlayer(), fashion)->times; }
  void Resolve(std::initializer_list<Variant> places) { Command(CLIENT_CUSTOMMSG_REQ_RESOLVE_FASHION, places); }
};

TEST_F(FashionTest, APieceMakesStrongerThreeTimesAndTurnsIntoTasteThen) {
  const auto power = [] { return MainPlayer()->Get(prop::FightPower); };
  int64_t before = power();
  Say("give 20016007 5");
  Say("give 20016401 1");
  Until([&] { return Bag()->GetViewObjectByID(silk) != nullptr; });
  const int silkAt = Bag()->IndexOf(Bag()->GetViewObjectByID(silk)),
            robeAt = Bag()->IndexOf(Bag()->GetViewObjectByID(robe));
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {robe});      // not in the wardrobe yet
  Resolve({silkAt, robeAt});  // the wardrobe can still use the robe, so nothing is taken
  for (int times = 1; times <= 3; ++times) {
    Command(CLIENT_CUSTOMMSG_REQ_ACTIVE_FASHION, {robe});
    Until([&] { return Times(robe) == times && power() > before; });
    before = power();
  }
  EXPECT_EQ(MainPlayer()->Get(prop::FashionCloth), 0);
  EXPECT_TRUE(Bag()->GetViewObjectByID(silk));
  Command(CLIENT_CUSTOMMSG_REQ_ACTIVE_FASHION, {robe});  // the wardrobe can't use a fourth one
  const int leftAt = Bag()->IndexOf(Bag()->GetViewObjectByID(robe));
  Resolve({silkAt, silkAt});  // the same item twice
  Resolve({silkAt, leftAt});
  Until([&] { return MainPlayer()->Get(prop::FashionLevel) == 1; });
  EXPECT_EQ(MainPlayer()->Get(prop::FashionExp), 0);  // 20 and 40 make 60
  EXPECT_EQ(Times(robe), 3);
  EXPECT_TRUE(Bag()->GetViewObjectByID(robe)) << "the fifth";
}

TEST_F(FashionTest, EachStyleShowsItsOwnWeapon) {
  Say("style 1001");
  Say("fashion 20016101");
  Say("fashion 20016103");
  auto held = [] { return MainPlayer()->Get(prop::FashionWeapon); };
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {fan});  // for another fighting style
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

TEST_F(FashionTest, WingsLearnTenTimesAndOthersTakeTheirPlace) {
  constexpr int fans = 20000043, dragonfly = 20000044, grown = 20303001, back = 11;
  auto worn = [] { return Bag(1)->GetViewObject(back); };
  auto seen = [] { return MainPlayer()->Get(prop::Wing); };
  auto putOn = [&](int wings) {
    Say("give " + std::to_string(wings) + " 1");
    Until([&] { return Bag()->GetViewObjectByID(wings) != nullptr; });
    Command(CLIENT_CUSTOMMSG_MOVEITEM, {6, Bag()->IndexOf(Bag()->GetViewObjectByID(wings)), 1, back});
    Until([&] { return worn() && worn()->ConfigID() == wings; });
  };
  Say("set Level 30");
  Say("give 20210065 100");
  Say("give 20210024 20");
  putOn(fans);
  const int luck = worn()->GetRecordValue("WingPropRec", 0, 1).GetInt();
  for (int time = 0; time < 12; ++time) Command(CLIENT_CUSTOMMSG_WING_REFINE);
  Until([&] { return worn()->Get(prop::WingTalent) >= 1; });
  EXPECT_GE(worn()->GetRecordValue("WingPropRec", 0, 1).GetInt(), luck + 10 * 2);
  With([](sandbox::Player& p) { EXPECT_EQ(p.Bag().Count(20210024), 10) << "the last two were refused"; });

  Say("raise 20303001 5");
  Ref<NetView> box = Bag(18);
  Until([&] { return box->GetViewObjectByID(grown)->Get(prop::Level) == 5; });
  auto wearOrNot = [&] { Command(CLIENT_CUSTOMMSG_GROWTH_BATTLE, {box->IndexOf(box->GetViewObjectByID(grown))}); };
  auto moreHealth = [&] {
    double share = 0;
    With([&](sandbox::Player& p) { share = p.Real(prop::MaxHPMul); });
    return share;
  };
  const double before = moreHealth();
  wearOrNot();
  Until([&] { return seen() == grown; });
  EXPECT_NEAR(moreHealth(), before + 0.03, 1e-6) << "what they can do counts at once";
  wearOrNot();
  Until([&] { return seen() == fans; });
  EXPECT_NEAR(moreHealth(), before, 1e-6);
  wearOrNot();
  Until([&] { return seen() == grown; });
  // After taking the wings off and on again, the worn ones are shown.
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {1, back, 6, 40});
  Until([&] { return !worn(); });
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {6, 40, 1, back});
  Until([&] { return worn() != nullptr; });
  Say("state");
  EXPECT_EQ(seen(), grown);
  putOn(dragonfly);
  Until([&] { return seen() == dragonfly; });
  EXPECT_NEAR(moreHealth(), before + 0.03, 1e-6) << "the grown ones still help";
}

TEST_F(FashionTest, WhoPutsOnAPieceSeesAllAgain) {
  Say("style 1001");
  for (const char* fashion : {"fashion 20016007", "fashion 20016101"}) Say(fashion);
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {sword});
  Command(CLIENT_CUSTOMMSG_REQ_HIDE_OR_SHOW_FASHION, {0});
  Until([&] { return MainPlayer()->Get(prop::FashionWeapon) == 0; });
  Command(CLIENT_CUSTOMMSG_REQ_WEAR_FASHION, {robe});
  With([](sandbox::Player& p) {
    sandbox::ShowClothes(p);
    EXPECT_EQ(p.Get(prop::FashionCloth), robe);
    EXPECT_EQ(p.Get(prop::FashionWeapon), sword);
    EXPECT_EQ(p.Get(prop::IsShowFashion), 1);
  });
}

// Hides the costume during the wedding and shows it afterwards: the player must wear everyday clothes.
TEST_F(FashionTest, WeddingClothesAreNotKeptWithHisOwn) {
  constexpr int wedding = 20180004;
  With([](sandbox::Player& p) { p.Set(prop::FashionCloth, wedding); });
  Command(CLIENT_CUSTOMMSG_REQ_HIDE_OR_SHOW_FASHION, {0});
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::FashionCloth), wedding);
    p.Set(prop::FashionCloth, 0);  // the feast is over
  });
  Command(CLIENT_CUSTOMMSG_REQ_HIDE_OR_SHOW_FASHION, {1});
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::FashionCloth), 0); });
}
