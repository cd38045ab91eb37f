// Clients can't get treasures twice, put them into closed places, or get them for nothing.
#include "properties/beasts.h"
#include "records/red_points.h"
#include "records/vessels.h"
#include "sandbox/answers/answers.h"
#include "tables/vessels.h"
#include "tests/sandbox/played.h"

namespace {
using sandbox::Player;
// Has reads the value from the server's player and not from the client's copy, so a test can poll
// it in Until and see what a request has done there.
struct TreasuresTest : PlayedTest {
  int Has(const char* property) {
    int has = 0;
    With([&](Player& p) { has = p.Int(property); });
    return has;
  }
};

TEST_F(TreasuresTest, NothingIsResolvedTwiceOrUnasked) {
  Say("item 20330012");
  Say("item 20330013");
  Command(CLIENT_CUSTOMMSG_RESOLVE_MS, {1, 3});  // one of the places is empty, so nothing is taken
  // Place 1 is named three times but pays once: 15 coins and not 45. The rune in place 2 isn't
  // named and has to stay.
  Command(CLIENT_CUSTOMMSG_RESOLVE_MS, {1, 1, 1});
  Until([&] { return Has("MSCoin") > 0; });
  EXPECT_EQ(Has("MSCoin"), 15);
  With([](Player& p) { EXPECT_EQ(p.Bag(14).Count(20330013), 1); });
}

TEST_F(TreasuresTest, ARuneForAFreePlaceIsToldOf) {
  constexpr int onPage = 17005, rune = 20330034;
  for (const char* words : {"set Level 30", "story over", "open all"}) Say(words);
  const auto isLit = [&] { return RedPointStates::Find(MainPlayer(), onPage)->lit > 0; };
  // The point must be dark before the rune comes, or the wait at the end would succeed without it.
  // One frame lets the client work out its points after the three commands.
  client.Frame();
  EXPECT_FALSE(isLit());
  Say("give " + std::to_string(rune));
  Until(isLit);
}

TEST_F(TreasuresTest, SoulsAndRunesBringBackWhatTheyHaveCost) {
  constexpr int souls = 11;
  // the soul was raised with essence, and is worth coins
  Say("item 20320021");
  // This sets 30 as the amount already spent on the soul in place 1 of container 11. Resolving
  // pays that back as SoulEssence, apart from the 400 SoulCoin that the soul itself is worth.
  Say("set item:11:1 UpgradeCoin 30");
  Command(CLIENT_CUSTOMMSG_RESOLVE_SOUL, {souls, 1});
  Until([&] { return Has("SoulCoin") == 400; });
  EXPECT_EQ(Has("SoulEssence"), 30);
  Say("item 20330012");
  Say("set item:14:1 UpgradeCoin 30");
  Command(CLIENT_CUSTOMMSG_RESOLVE_MS, {1, 1});
  // A rune's worth and its cost come back in the same coin, so they add up: 15 for the rune and 30
  // for what was spent on it.
  EXPECT_EQ(Has("MSCoin"), 15 + 30);
}

TEST_F(TreasuresTest, PlainSoulsPartAlsoBesideAFullBag) {
  constexpr int plain = 20320003, leftOver = 12;
  // The bag is filled before the switch goes on. In the other order the souls could be resolved as
  // they come, and the bag would not be full.
  Say("fill " + std::to_string(plain));
  Say("set AutoResolveSoul 1");
  Say("give " + std::to_string(plain));
  Until([&] { return Has("SoulCoin") > 0; });
  // Container 12 takes what found no place in the bag. A plain soul still lying there would mean
  // that only the bag itself is resolved.
  With([](Player& p) { EXPECT_EQ(p.Bag(leftOver).Count(plain), 0); });
}

TEST_F(TreasuresTest, PlainSoulsStayUntilTheirPlaceOpens) {
  constexpr int fox = 20320004, souls = 11, worn = 10;  // comes at level 21, for a place that opens at level 22
  Say("set AutoResolveSoul 1");
  With([](Player& p) {
    // Souls 20320001 to 20320003 are put into places 1 to 3, so the fox has no open place to go to
    // at level 21 and must wait in the bag.
    for (int place = 1; place <= 3; ++place) p.Bag(worn).PutAt(place, 20320000 + place);
  });
  Say("set Level 21");
  With([](Player& p) { EXPECT_EQ(p.Bag(souls).Count(fox), 1); });
}

TEST_F(TreasuresTest, PlainSoulsStayForARecipe) {
  constexpr int plain = 20320002, souls = 11, forAll = 3;
  Say("set AutoResolveSoul 1");
  // The loop includes its upper bound and gives four souls, one more than are kept. One turns into
  // coins and three stay.
  for (int i = 0; i <= forAll; ++i) Say("give " + std::to_string(plain));
  Until([&] { return Has("SoulCoin") > 0; });
  With([&](Player& p) { EXPECT_EQ(p.Bag(souls).Count(plain), forAll); });
}

TEST_F(TreasuresTest, EachWritingOnAVesselGivesSomething) {
  constexpr int horn = 1, writing = 20293002, all = 12;
  Say("item 20293001");
  Say("item " + std::to_string(writing) + " " + std::to_string(all));
  Command(CLIENT_CUSTOMMSG_REQ_ACTIVE_HORCRUX, {horn});
  // Sums the gains that follow from the vessel's present level and value. It is worked out anew at
  // each call, so a writing that is used up without any gain shows as an equal sum.
  auto gives = [&] {
    int64_t points = 0;
    With([&](Player& p) {
      auto own = *Vessels::Find(p, horn);
      for (const PropInfo& gain :
          HorcruxGains(*ConfigManager::Get<HorcruxCfgLoader>()->GetConfig(horn), own.level, own.value))
        points += int64_t(gain.propValue);
    });
    return points;
  };
  Until([&] { return gives() > 0; });
  // Uses the 12 writings one by one, with `left` going from 11 to 0. The sum has to grow at each
  // of them, also where the vessel reaches its next level.
  for (int left = all - 1; left >= 0; --left) {
    const int64_t before = gives();
    Command(CLIENT_CUSTOMMSG_REQ_HORCRUX_ENCHANTMENT, {horn});
    // The gains may be compared only when the server has taken the writing. The count in the bag
    // falling to `left` is the sign of that.
    Until([&] {
      int now = all;
      With([&](Player& p) { now = p.Bag().Count(writing); });
      return now == left;
    });
    EXPECT_GT(gives(), before) << left << " are left";
  }
}

TEST_F(TreasuresTest, RunesNeedAnOpenPlaceAndAKindOfTheirOwn) {
  Say("item 20330012");
  Say("item 20330013");
  Say("item 20330022");
  Say("item 20210001");
  // Sent before the story has opened the places, so it must be refused and place 1 stays empty to
  // the end.
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {14, 1, 13, 1});
  Command(CLIENT_CUSTOMMSG_CHANGE_AUTO_RESOLVE);
  Until([&] { return Has("AutoResolveSoul") == 1; });  // then the server has read the request before
  Say("story over");
  // The same rune may go into place 2 now. If the early move had been accepted, container 14 would
  // no longer hold it at place 1.
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {14, 1, 13, 2});
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {14, 2, 13, 3});  // of the same kind
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {6, 1, 14, 9});   // not a rune
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {14, 3, 13, 4});
  auto at = [&](int place) {
    int thing = 0;
    With([&](Player& p) {
      if (auto rune = p.Bag(13).At(place)) thing = rune->configId;
    });
    return thing;
  };
  // The last move is a valid one. Requests are answered in order, so once place 4 is filled, the
  // refusals before it are settled, too, and the empty places mean something.
  Until([&] { return at(4) != 0; });
  EXPECT_EQ((std::array{at(1), at(2), at(3), at(4)}), (std::array{0, 20330012, 0, 20330022}));
  With([](Player& p) { EXPECT_EQ(p.Bag(14).Count(20210001), 0); });
}

TEST_F(TreasuresTest, GreatBeastsWearAndEatOnlyWhatIsTheirs) {
  constexpr int gear = 22, worn = 24, bag = 6, tiger = 1, tusk = 3, lent = 90;
  Say("set Level 34");
  Until([&] { return Has("CanCallGodBeastNum") == 1; });
  auto count = [&](int view, int thing) {
    int found = 0;
    With([&](Player& p) { found = p.Bag(view).Count(thing); });
    return found;
  };
  // The pieces given below go to the places after these three: 20296091 to place 4 and 20296092 to
  // place 5. The requests count on that.
  Until([&] { return count(gear, 20296133) == 1; });  // the first horn, eye and fang
  Say("item 20296091");
  Say("item 20296092");
  Command(CLIENT_CUSTOMMSG_REQ_PUT_ON_BEAST_EQUIPMENT, {tusk, 1});   // too plain for this beast
  Command(CLIENT_CUSTOMMSG_REQ_PUT_ON_BEAST_EQUIPMENT, {tiger, 4});  // nothing that it can wear
  Command(CLIENT_CUSTOMMSG_REQ_HELP_FIGHT, {tiger});                 // it wears nothing yet
  Command(CLIENT_CUSTOMMSG_REQ_PUT_ON_BEAST_EQUIPMENT, {tiger, 1});
  Until([&] { return count(worn, 20296113) == 1; });
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {worn, 1, bag, lent});          // tries to take the piece from the beast's gear
  // Place 5 named three times must not count as three pieces, and in fact takes none: 20296092 is
  // still there below. The next request feeds place 4 alone, which gives the 40 points of
  // experience.
  Command(CLIENT_CUSTOMMSG_REQ_INTENSIFY_BEAST_EQUIPMENT, {1, 0, 5, 5, 5});
  Command(CLIENT_CUSTOMMSG_REQ_INTENSIFY_BEAST_EQUIPMENT, {1, 0, 4});
  Until([&] { return count(gear, 20296091) == 0; });
  EXPECT_EQ(count(gear, 20296092), 1);
  EXPECT_EQ(count(worn, 20296113), 1);
  With([](Player& p) {
    EXPECT_EQ(p.Bag(worn).At(1)->Get(prop::GodBeastEquipmentTotalExp), 40);
    // The request for help came while the beast wore nothing. Putting on a piece later doesn't
    // make up for it.
    EXPECT_EQ(p.Bag(23).At(tiger)->Get(prop::IsHelpFight), 0);
  });
  // The strength without a helping beast is the measure for both steps: it rises by more than 50
  // with the second beast, and must return to exactly this value when a piece is missing.
  const int alone = Has("AtkAdd");
  Say("beastgear 2");
  EXPECT_GT(Has("AtkAdd"), alone + 50);
  Command(CLIENT_CUSTOMMSG_REQ_TAKE_OFF_GOD_BEAST_EQUIPMENT, {2, 2});  // without one of its pieces it no longer helps
  Until([&] { return Has("AtkAdd") == alone; });
}

TEST_F(TreasuresTest, DragonsWakeInTheirOrder) {
  constexpr int egg = 20298001, carpling = 20501002;
  Say("set Level 54");
  Say("item 20298001 3");
  Command(CLIENT_CUSTOMMSG_REQ_DRAGON_DEBLOCKING, {carpling});  // the dragon before has too low a level
  Command(CLIENT_CUSTOMMSG_REQ_DECOMPOSE_LONGJING, {egg, 3});  // not a crystal
  Command(CLIENT_CUSTOMMSG_REQ_DECOMPOSE_LONGJING, {20298011, 5});  // the player has none
  Say("set DragonCoin 999");
  Command(CLIENT_CUSTOMMSG_REQ_DRAGON_BREED, {carpling});  // the dragon isn't awake
  // Three steps lead from level 1 to level 4 and cost 30, 45 and 60, which leaves 864 of the 999
  // coins. A charge for the sleeping dragon would spoil this sum.
  for (int level = 1; level < 4; ++level) Command(CLIENT_CUSTOMMSG_REQ_DRAGON_BREED, {20501001});
  Until([&] { return Has("DragonCoin") == 999 - 30 - 45 - 60; });
  // All three eggs are still there, so neither the early awakening nor the request to break them
  // up has used one.
  With([](Player& p) { EXPECT_EQ(p.Bag().Count(egg), 3); });
  // The same request as at the start now succeeds, because the dragon before has reached its
  // level. It takes all three eggs.
  Command(CLIENT_CUSTOMMSG_REQ_DRAGON_DEBLOCKING, {carpling});
  Until([&] {
    int left = 3;
    With([&](Player& p) { left = p.Bag().Count(egg); });
    return left == 0;
  });
}

TEST_F(TreasuresTest, WingsHaveFatalBlowsByLuck) {
  constexpr int wings = 20000043;
  auto rate = [&] {
    double now = 0;
    With([&](Player& p) { now = p.Real(prop::CritRate); });
    return now;
  };
  Say("set Level 30");
  Say("item " + std::to_string(wings));
  int place = 0;
  // The place of the wings in the bag isn't known beforehand, since the player may own other
  // things. The requests below need it both as source and as target.
  With([&](Player& p) {
    for (auto& [slot, thing] : p.Bag().Items())
      if (thing->configId == wings) place = slot;
  });
  const double bare = rate();
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {6, place, 1, 11});
  Until([&] { return rate() > bare; });
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {1, 11, 6, place});
  // The rate is a real number, so the way back is compared with a small tolerance and not for
  // equality.
  Until([&] { return std::abs(rate() - bare) < 0.00001; });
}
}  // namespace
