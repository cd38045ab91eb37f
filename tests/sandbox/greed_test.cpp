// Requests that clients must not succeed with, and that would harm other players.
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/shop/orders.h"
#include "tables/equipment.h"
#include "tables/recharge.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

struct GreedTest : PlayersTest {
  GreedTest() {
    for (const char* name : {"Li", "Mei"}) Connect(name);
  }
};

TEST_F(GreedTest, PointsAreWhatHeHas) {
  With("Li", [](Player& p) { p.Set(prop::PropPoint, 10); });
  const int before = Value("Li", "AgiAdd");
  const std::vector<Variant> tries[] = {
      {"StrAdd", 1, "AgiAdd", INT32_MAX, "PhyAdd", INT32_MAX, "WitAdd", 2},  // their sum overflows
      {"AgiAdd", 11}, {"AgiAdd", 12, "StrAdd", -11}, {"AgiAdd", 0}, {"GoldCoin", 1}};
  for (auto& points : tries) Does("Li", CLIENT_CUSTOMMSG_PROP_POINT, points);
  EXPECT_EQ(Value("Li", "PropPoint"), 10);
  EXPECT_EQ(Value("Li", "AgiAdd"), before);
  Does("Li", CLIENT_CUSTOMMSG_PROP_POINT, {"AgiAdd", 4, "AgiAdd", 5});
  EXPECT_EQ(Value("Li", "PropPoint"), 1);
  EXPECT_EQ(Value("Li", "AgiAdd"), before + 9);
}

// Both pay for their first order. Li has begun many others since.
TEST_F(GreedTest, NoOrderIsPushedOutBeforeItIsPaid) {
  constexpr int type = 0, product = 1;
  const std::string order = Order("Mei", type, product), oldest = Order("Li", type, product);
  for (int times = 0; times < 600; ++times) Does("Li", CLIENT_CUSTOMMSG_GET_RECHARGE_BILL, {type, product});
  server.With([&](World& world) { EXPECT_TRUE(CreditOrder(world, oldest)); });
  const int before = Value("Mei", "HasRecharge");
  Lose("Mei");
  server.With([&](World& world) {  // the channel reports the payment again, even while its role can't be found
    const Ref<Player> mei = world.accounts.Role("Mei");
    ASSERT_EQ(world.accounts.Delete("Mei", "Mei"), NoError);
    EXPECT_FALSE(CreditOrder(world, order));
    world.accounts.Restore(mei);
    EXPECT_TRUE(CreditOrder(world, order));
    EXPECT_FALSE(CreditOrder(world, order)) << "paid once, credited once";
  });
  EXPECT_GT(Value("Mei", "HasRecharge"), before);
}

// An update removes the product after the order, and the payment is reported later.
TEST_F(GreedTest, WhatWasPaidComesAlsoWithoutItsRow) {
  constexpr int type = 0, product = 1, removed = 29'999'991;
  const std::string order = Order("Li", type, product);
  const int before = Value("Li", "GoldCoin");
  server.With([&](World& world) {
    for (auto& [number, open] : world.State<PaymentOrderBook>().open) open.product = removed;
    EXPECT_TRUE(CreditOrder(world, order));
  });
  EXPECT_GT(Value("Li", "GoldCoin"), before);
}

// Mei has bid, too, and her role can't be changed.
TEST_F(GreedTest, AtMidnightEachLotIsHandedOverByItself) {
  constexpr int stone = 20300012;
  for (const char* name : {"Mei", "Li"}) {
    Say(name, "set GoldCoin 100");
    Say(name, Format("lot {0} 1 50", {stone}));
    Does(name, CLIENT_CUSTOMMSG_AUCTION_BIDDING, {name == std::string("Mei") ? 1 : 2, 50});
    ASSERT_EQ(Value(name, "GoldCoin"), 50);
  }
  const int letters = Rows("Li", "RecvLetterRec");
  server.With([](World& world) {
    const auto saveFirst = std::exchange(world.saveFirst, [](Player& p) {
      p.awaitsSave = true;
      throw std::runtime_error(p.name + " can't be saved");
    });
    const Ref<Player> mei = world.accounts.Role("Mei");
    mei->awaitsSave = true;
    Midnight(world);
    mei->awaitsSave = false;
    world.saveFirst = saveFirst;
  });
  EXPECT_EQ(Rows("Li", "RecvLetterRec"), letters + 1);
}

TEST_F(GreedTest, NobodyFindsACodeByTryingAllOfThem) {
  constexpr int stone = 20300012, triesADay = 20;
  Say("Li", "set VIPLevel 4");
  const int slot = Ask("Li", [](Player& p) { return p.Bag().Put(stone)->slot; });
  Does("Li", CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, 1, 50, "000021", "Stone"});
  Say("Mei", "set Level 40");
  Say("Mei", "set GoldCoin 100");
  for (int code = 0; code <= triesADay + 1; ++code)
    Does("Mei", CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(1), 50, Format(code < 10 ? "00000{0}" : "0000{0}", {code})});
  EXPECT_EQ(Value("Mei", "GoldCoin"), 100);
  server.Say("clock 86400");
  Does("Mei", CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(1), 50, "000021"});
  EXPECT_EQ(Value("Mei", "GoldCoin"), 50) << "who knows it";
}

// Li is new and has all these items. None of them can be moved to a place that isn't for it.
TEST_F(GreedTest, ThingsGoWhereTheyBelong) {
  constexpr int Skills = 4, Passive = 9, Fighting = 16;
  int good = 0;
  With("Li", [&](Player& p) {
    for (auto& [id, piece] : ConfigManager::Get<EquipMainCfgLoader>()->GetData())
      if (piece.NeedLevel > 40) good = id;
    p.Bag().Put(good);
    p.Bag().Put(20210001);
    for (int thing : {good, 20210001})
      for (int view : {Skills, Passive, Fighting, OfAllies, OfMount, Worn, Weapons, SoulBox, LeftOver, OfCrossServer}) {
        const Variant move[] = {int(sandbox::Bag), p.Bag().Find(thing)->slot, view, p.Bag(view).FreeSlot()};
        Answer(p, CLIENT_CUSTOMMSG_MOVEITEM, Args(move));
        EXPECT_TRUE(p.Bag().Find(thing)) << thing << " went to " << view;
      }
    const Variant skill[] = {Skills, p.Bag(Skills).Items().begin()->first, int(sandbox::Bag), p.Bag().FreeSlot()};
    const size_t skills = p.Bag(Skills).Items().size();
    Answer(p, CLIENT_CUSTOMMSG_MOVEITEM, Args(skill));
    EXPECT_EQ(p.Bag(Skills).Items().size(), skills);
    const Variant store[] = {int(sandbox::Bag), p.Bag().Find(20210001)->slot, int(Store), 1};
    Answer(p, CLIENT_CUSTOMMSG_MOVEITEM, Args(store));
    EXPECT_TRUE(p.Bag(Store).At(1));
    constexpr int ofHats = 3;
    p.Bag(Worn).PutAt(ofHats, 20000102);
    const Variant tidy[] = {int(Worn)};
    Answer(p, CLIENT_CUSTOMMSG_ARANGEITEM, Args(tidy));
    EXPECT_TRUE(p.Bag(Worn).At(ofHats)) << "worn gear isn't tidied";
  });
}

TEST_F(GreedTest, EachLockedChestCostsGold) {
  constexpr int chest = 20220004, each = 20;
  Say("Li", "set GoldCoin 100");
  const int slot = Ask("Li", [](Player& p) { return p.Bag().Put(chest, 4)->slot; });
  Does("Li", CLIENT_CUSTOMMSG_USEITEM_AMOUNT, {int(sandbox::Bag), slot, 3, 0});
  EXPECT_EQ(Value("Li", "GoldCoin"), 100 - 3 * each);
}

TEST_F(GreedTest, AFullStoreHasRoomInItsStacks) {
  constexpr int herbs = 20210011, bracers = 20000101, most = 999;
  With("Li", [&](Player& p) {
    p.Bag(Store).Put(herbs, most - 10);
    while (p.Bag(Store).FreeSlot() > 0) p.Bag(Store).Put(bracers);
    const Variant move[] = {int(sandbox::Bag), p.Bag().Put(herbs, 30)->slot, int(Store), 0};
    Answer(p, CLIENT_CUSTOMMSG_MOVEITEM, Args(move));
    EXPECT_EQ(p.Bag(Store).Count(herbs), most);
    EXPECT_EQ(p.Bag().Count(herbs), 20);
  });
}

// Such a lantern is used up as soon as it comes, and the fox stays three more days.
TEST_F(GreedTest, WhatIsUsedUpAtOnceIsPickedUpOnce) {
  constexpr int lantern = 20287059, snowFox = 20301005, days = 86'400'000;
  Say("Li", Format("loot {0} 1 2 mine", {lantern}));
  With("Li", [](Player& p) {
    const Variant key[] = {p.scene->Record("npc_drop_rec").Get(0, 0)};
    for (int times = 0; times < 3; ++times) Answer(p, CLIENT_CUSTOMMSG_PICKUP_DROP_ITEM, Args(key));
    EXPECT_EQ(p.scene->Record("npc_drop_rec").Count(), 0);
    const Ref<Item> fox = p.Bag(Pets).Find(snowFox);
    ASSERT_TRUE(fox);
    EXPECT_NEAR(double(fox->Get(prop::EnableTime) - p.world.Now()) / days, 3, 0.1);
  });
}

TEST_F(GreedTest, ALinkOpensNoDoor) {
  const int before = SceneOf("Li");
  With("Li", [](Player& p) {
    for (int lair : {505, 510, 2205, 28011, 28041}) {  // they need a level or a price
      const Variant there[] = {lair};
      Answer(p, CLIENT_CUSTOMMSG_CLONE_HYPERLINK, Args(there));
    }
  });
  EXPECT_EQ(SceneOf("Li"), before);
}

TEST_F(GreedTest, OneShareOfARedPacketUnderAnyName) {
  for (const char* name : {"Li", "Mei"}) Say(name, "guild Herons");
  Say("Mei", "redpacket 100 3");
  auto open = [&](const char* name) {
    const int64_t before = Value(name, "BindGoldCoin");
    Does(name, CLIENT_CUSTOMMSG_REQ_GET_REDBAG, {1});
    return Value(name, "BindGoldCoin") - before;
  };
  EXPECT_GT(open("Li"), 0);
  Does("Li", CLIENT_CUSTOMMSG_CHANGE_NAME, {0, 0, "Lan", 1});
  EXPECT_EQ(open("Lan"), 0);
}

TEST_F(GreedTest, WhatNobodyTakesOfARedPacketComesBackAfterTwoNights) {
  Say("Li", "guild Herons");
  With("Li", [](Player& p) { p.Set({{"VIPLevel", 4}, {"GoldCoin", 300}}); });
  Does("Li", CLIENT_CUSTOMMSG_REQ_SEND_REDBAG, {300, 5});
  Does("Li", CLIENT_CUSTOMMSG_REQ_GET_REDBAG, {1});
  EXPECT_LT(Value("Li", "GoldCoin"), 300);
  Say("Mei", "guild Herons");
  Say("Mei", "redpacket 60 2");
  Does("Mei", CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  for (int packets : {2, 0}) {
    server.Say("clock 86400");
    EXPECT_EQ(Rows("Li", "redbag_list"), packets);
  }
  int64_t earned = 0;
  for (const char* name : {"Li", "Mei"}) {
    const int64_t before = Value(name, "BindGoldCoin");
    Does(name, CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {1});
    earned += Value(name, "BindGoldCoin") - before;
  }
  EXPECT_EQ(Value("Li", "GoldCoin"), 300);
  EXPECT_EQ(earned, 60) << "what the guild has earned is theirs, though one was away and one has left";
}
}  // namespace
