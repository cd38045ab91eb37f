#include "properties/finds.h"
#include "records/finds.h"
#include "records/market.h"
#include "sandbox/world/needs.h"
#include "tests/sandbox/played.h"

// Gold and goods of players: no request can create something out of nothing.
struct MarketTest : PlayedTest {
  static constexpr int stone = 20300012, key = 20222001;
  MarketTest() {
    Say("set GoldCoin 1000");
    Say("set VIPLevel 4");
    Say("item 20300012 5");
    Until([] { return Bag()->CountViewObjectConfigID(stone) == 5; });
  }
  std::string Has() {
    std::string has;
    With([&](sandbox::Player& p) {
      has = std::to_string(p.Get(prop::GoldCoin)) + " gold, " + std::to_string(p.Bag().Count(stone)) + " stones, " +
          std::to_string(p.Bag(19).Items().size()) + " finds";
    });
    return has;
  }
};

TEST_F(MarketTest, WhatIsNotAllowedChangesNothing) {
  Say("listings 20300012 1 300");  // offer 1
  Say("lot 20300014 1 100");       // lot 1
  Say("item 20222001 7");          // one too few for ten draws
  Say("listings 20285023 1 10");   // offer 2: beads for places that the player has already
  Say("lot 20285023 1 40");        // lot 2: the same
  Say("set FactionCombinationNum 3");
  Say("lot 20290001 1 50");        // lot 3: a plaque that is needed only once; the player bids for it
  Say("lot 20290001 1 60");
  Say("listings 20290001 1 20");
  Command(CLIENT_CUSTOMMSG_AUCTION_BIDDING, {3, 50});
  Say("mail Prize Plaque 20290003 1");
  Say("listings 20290003 1 30");
  Say("listings 20310010 1 30");   // offer 5: a basket for couples
  Say("listings 20220022 1 30");   // offer 6: a seal for leaders of guilds
  const int slot = Bag()->IndexOf(Bag()->GetViewObjectByID(stone));
  const std::string before = Has();
  EXPECT_EQ(before, "950 gold, 5 stones, 0 finds");
  struct {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    std::vector<Variant> args;
  } table[] = {
      {CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, 5, 0, "", "Stone"}},           // for nothing
      {CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, 5, -100, "", "Stone"}},
      {CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, 6, 100, "", "Stone"}},         // more than there are
      {CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, -1, 100, "", "Stone"}},
      {CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, 5, 100, "12345x", "Stone"}},   // no valid code
      {CLIENT_CUSTOMMSG_TRADE_SELL, {1, 1, 1, 100, "", "Sword"}},            // a worn item
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(1), 2, ""}},                     // at another price
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(77), 300, ""}},
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(2), 10, ""}},                    // of no use to the player
      {CLIENT_CUSTOMMSG_AUCTION_BIDDING, {2, 40}}, {CLIENT_CUSTOMMSG_AUCTION_BUY, {2}},
      {CLIENT_CUSTOMMSG_AUCTION_BIDDING, {3, 80}},                           // the player leads already
      {CLIENT_CUSTOMMSG_AUCTION_BIDDING, {4, 60}},                           // the player's bid may bring the same
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(3), 20, ""}},
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(4), 30, ""}},                    // the same item lies in a letter
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(5), 30, ""}},                    // the player can't use it yet
      {CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(6), 30, ""}},
      {CLIENT_CUSTOMMSG_TRADE_UNSELL, {int64_t(1)}},                         // another player's offer
      {CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 99}},                           // too low
      {CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, -500}},
      {CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 5000}},                         // above the price of buying it at once
      {CLIENT_CUSTOMMSG_STORE_BUY, {22001, 3}},                              // only two a day
      {CLIENT_CUSTOMMSG_AUCTION_BUY, {77}}, {CLIENT_CUSTOMMSG_ITEM_TREASURE_BUY, {10}},
      {CLIENT_CUSTOMMSG_ITEM_TREASURE_BUY, {-1}}, {CLIENT_CUSTOMMSG_ITEM_TREASURE_BUY, {0}},
      {CLIENT_CUSTOMMSG_SHOP_TREASURE_BUY, {2204021}},                       // without coins
  };
  for (auto& row : table) {
    PooledList args;
    args->AddList(row.args);
    NetworkManager::SendCustom(row.command, args);
    client.Frame();
    EXPECT_EQ(Has(), before) << int(row.command) << " " << (row.args.empty() ? "" : row.args.back().ToString());
  }
}

// Offers a helmet, and takes it back when the bag is full at first.
TEST_F(MarketTest, APieceStaysThereUntilThereIsRoomAndComesBackAsItWas) {
  constexpr int helmet = 20000501, sash = 20000124, gem = 20300013, place = 30, worked = 777;
  const auto helmets = [&] {
    int count = 0;
    With([&](sandbox::Player& p) { count = p.Bag().Count(helmet); });
    return count;
  };
  for (int inIt : {gem, 0}) {
    With([&](sandbox::Player& p) { p.Bag().PutAt(place, helmet, 1, {{"Grade", worked}, {"Jewel0", inIt}}); });
    Command(CLIENT_CUSTOMMSG_TRADE_SELL, {6, place, 1, 100, "", "Helmet"});
    EXPECT_EQ(helmets(), inIt ? 1 : 0) << "a gem isn't sold with it";
  }
  With([](sandbox::Player& p) { p.Bag().PutSome(sash, p.Bag().Room(sash)); });
  Command(CLIENT_CUSTOMMSG_TRADE_UNSELL, {int64_t(1)});
  EXPECT_EQ(helmets(), 0);
  With([](sandbox::Player& p) { p.Bag().Take(p.Bag().Find(sash)->slot); });
  Command(CLIENT_CUSTOMMSG_TRADE_UNSELL, {int64_t(1)});
  ASSERT_EQ(helmets(), 1);
  With([&](sandbox::Player& p) { EXPECT_EQ(p.Bag().Find(helmet)->Get(prop::Grade), worked); });
}

TEST_F(MarketTest, WhoNeedsALotNoMoreHasHisGoldBack) {
  constexpr int plaque = 20290001, other = 20290003;
  for (int thing : {plaque, other}) Say(Format("lot {0} 1 100", {thing}));
  for (int lot : {1, 2}) Command(CLIENT_CUSTOMMSG_AUCTION_BIDDING, {lot, 100});
  EXPECT_EQ(Has(), "800 gold, 5 stones, 0 finds");
  With([](sandbox::Player& p) {
    sandbox::Give(p, {{plaque, 1}});
    EXPECT_EQ(p.Bag().Count(plaque), 1) << "a bid changes no prize";
  });
  Say("clock 86400");
  EXPECT_EQ(Has(), "900 gold, 5 stones, 0 finds");
  With([](sandbox::Player& p) { EXPECT_EQ(sandbox::StillToBuy(p, other).most, 0) << "it has come by letter"; });
}

TEST_F(MarketTest, NobodyBidsWhatHeHasNot) {
  Say("lot 20300014 1 100");
  Say("set GoldCoin 99");
  Command(CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 100});
  EXPECT_EQ(Has(), "99 gold, 5 stones, 0 finds");
}

TEST_F(MarketTest, WhoeverLeadsAndBuysTheLotGetsTheBidBack) {
  Say("lot 20290001 1 50");
  Command(CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 50});
  EXPECT_EQ(Has(), "950 gold, 5 stones, 0 finds");
  Command(CLIENT_CUSTOMMSG_AUCTION_BUY, {1});
  EXPECT_EQ(Has(), "750 gold, 5 stones, 0 finds");
}

TEST_F(MarketTest, EightListingsAreTheMost) {
  const int slot = Bag()->IndexOf(Bag()->GetViewObjectByID(stone));
  Say("item 20300012 5");
  for (int i = 0; i < 9; ++i) Command(CLIENT_CUSTOMMSG_TRADE_SELL, {6, slot, 1, 100, "", "Stone"});
  EXPECT_EQ(Has(), "1000 gold, 2 stones, 0 finds");
}

TEST_F(MarketTest, OffersForVipsAreOnlyForThem) {
  constexpr int forVip3 = 22005;
  for (auto [level, left] : {std::pair(0, 1000), {3, 960}}) {
    Say("set Level 60");
    Say("vip " + std::to_string(level));
    Command(CLIENT_CUSTOMMSG_STORE_BUY, {forVip3, 1});
    With([&](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::GoldCoin), left) << "VIP " << level; });
  }
}

TEST_F(MarketTest, AFreeFindComesOnceADay) {
  Say("dice 1");  // avoids a rare find, which would reset the luck that is counted here
  Command(CLIENT_CUSTOMMSG_RUNE_TREASURE_FREE, {1});
  Command(CLIENT_CUSTOMMSG_RUNE_TREASURE_FREE, {1});
  EXPECT_EQ(Has(), "1000 gold, 5 stones, 1 finds");
  Say("clock 86400");
  Command(CLIENT_CUSTOMMSG_RUNE_TREASURE_FREE, {1});
  With([](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::RuneLuckyValue), 2);
    p.Set(prop::RuneLuckyValue, FullLuck - 1);
  });
  Say("clock 86400");
  Command(CLIENT_CUSTOMMSG_RUNE_TREASURE_FREE, {1});
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::RuneLuckyValue), 0) << "a rare find takes all the luck"; });
}
