#include "properties/cards.h"
#include "properties/forge.h"
#include "properties/beasts.h"
#include "properties/wardrobe.h"
#include "properties/wings.h"
#include "records/activities.h"
#include "records/buffs.h"
#include "records/companions.h"
#include "records/events.h"
#include "records/festivals.h"
#include "records/guild.h"
#include "records/role.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/containers.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/growth.h"
#include "tables/mounts.h"
#include "tables/wardrobe.h"
#include "tables/wing_making.h"
#include "tests/sandbox/played.h"

// The player gets something for everything that is taken: in the bag, at the smithy and for companions.
struct GivenForSomethingTest : PlayedTest {
  static constexpr int bag = 6, soulBox = 10, soulBag = 11, beside = 12, allies = 17, pets = 18;
  int CountAt(int view, int thing) {
    int count = 0;
    With([&](sandbox::Player& p) { count = p.Bag(view).Count(thing); });
    return count;
  }
  int PlaceOf(int view, int thing) {
    int place = 0;
    With([&](sandbox::Player& p) {
      if (auto found = p.Bag(view).Find(thing)) place = found->slot;
    });
    return place;
  }
  void Give(int thing, int count = 1) { Say("give " + std::to_string(thing) + " " + std::to_string(count)); }
};

// If the client believes that the store is full, it asks for a place after the last one.
TEST_F(GivenForSomethingTest, ARefinedPieceThatChangesPlacesIsTheSame) {
  constexpr int helmet = 20000501, store = 26, beyond = 1000;
  Give(helmet);
  With([](sandbox::Player& p) { p.Bag().Find(helmet)->Set(prop::Star, 7); });
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {bag, PlaceOf(bag, helmet), store, beyond});
  ASSERT_EQ(CountAt(store, helmet), 1);
  With([](sandbox::Player& p) { EXPECT_EQ(p.Bag(store).Find(helmet)->Get(prop::Star), 7); });
}

// However a piece of gear ends, its owner gets back what was put into it.
TEST_F(GivenForSomethingTest, AllThatWasWorkedIntoAPieceComesBackWhenItEnds) {
  constexpr int bracers = 20000181, gem = 20300013, whetstone = 20340011, thread = 20340001, opened = 100;
  Say("set Level 60");
  Say("set BindGoldCoin 0");
  Give(20210024, 4);
  Give(20210021, 15);
  struct Way {
    const char* name;
    bool takesWorked;  // also takes pieces with a gem, a suit or rerolled properties
    std::function<void(int place)> end;
  } const ways[] = {
      {"sold", true, [&](int place) { Command(CLIENT_CUSTOMMSG_AUTO_SELL, {place}); }},
      {"salvaged", true, [&](int place) { Command(CLIENT_CUSTOMMSG_REQ_RESOLVE_EQUIPMENT, {place}); }},
      {"made into a better one", false, [&](int) { Command(CLIENT_CUSTOMMSG_COMPOUND_EQUIPS, {1, 4, 2}); }},
      {"given away for lore", false,
          [&](int place) { Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, {allies, 1, 1, place}); }},
      {"given to the guild", false,
          [&](int place) { Command(CLIENT_CUSTOMMSG_GUILD, {int(SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP), place}); }},
  };
  Say("set Level 60");
  Say("guild Herons");
  for (auto& [name, takesWorked, end] : ways) {
    Say("empty 6");
    Give(20210024, 4);
    Give(20210021, 15);
    Give(bracers);
    int64_t gold = 0;
    With([&, all = takesWorked](sandbox::Player& p) {
      Ref<sandbox::Item> piece = p.Bag().Find(bracers);
      piece->Set(prop::godw_lvl, 3);
      if (all) {
        piece->Set({{"Jewel0", gem}, {"SuitLevel", 1}});
        for (int line = 0; line < 2; ++line) piece->Record("wash_rec").Add({0, 101, 39, 0});
      }
      gold = p.Get(prop::BindGoldCoin);
    });
    end(PlaceOf(bag, bracers));
    EXPECT_EQ(CountAt(bag, bracers), 0) << name;
    EXPECT_EQ(CountAt(bag, whetstone), 9) << name << ": three levels";
    if (!takesWorked) continue;
    EXPECT_EQ(CountAt(bag, gem), 1) << name;
    EXPECT_GT(CountAt(bag, thread), 0) << name;
    With([&, name = name](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::BindGoldCoin), gold + opened) << name; });
  }
}

TEST_F(GivenForSomethingTest, RefinedWingsAndFedGearOfBeastsGiveBackWhatTheyTook) {
  constexpr int ofBeasts = 22, horn = 20296113, marrow = 20296091;
  int wings = 0, feather = 0, each = 0;
  With([&](sandbox::Player&) {
    for (auto& [id, row] : ConfigManager::Get<EquipMainCfgLoader>()->GetData())
      if (auto refining = ConfigManager::Get<WingRefineCfgLoader>()->GetConfig(row.Refine); refining && wings == 0) {
        wings = id;
        feather = sandbox::AmountsOf(refining->NeedItem).front().thing;
        each = int(sandbox::AmountsOf(refining->NeedItem).front().count);
      }
  });
  Give(wings);
  Give(horn);
  With([&](sandbox::Player& p) {
    p.Bag().Find(wings)->Set(prop::WingTalent, 0.3);
    p.Bag(ofBeasts).Find(horn)->Set(prop::GodBeastEquipmentTotalExp, 85);
  });
  Command(CLIENT_CUSTOMMSG_AUTO_SELL, {PlaceOf(bag, wings)});
  EXPECT_EQ(CountAt(bag, feather), 3 * each);
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {ofBeasts, PlaceOf(ofBeasts, horn), bag, 20});
  Command(CLIENT_CUSTOMMSG_AUTO_SELL, {PlaceOf(bag, horn)});
  EXPECT_EQ(CountAt(ofBeasts, marrow), 2);
}

TEST_F(GivenForSomethingTest, WhatJoinsAStackUnseenStaysThere) {
  constexpr int notes = 20287091, buns = 20210001, price = 5;
  auto see = [&] {
    for (int frames = 0; frames < 20; ++frames) client.Frame();
  };
  Say("set SilverCoin 0");
  Say("delay 500");
  Give(notes, 2);
  Give(buns, 2);
  see();
  Give(notes);
  Give(buns);
  for (int left : {1, 0}) {
    Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, {allies, 1, 1, PlaceOf(bag, notes)});
    Command(CLIENT_CUSTOMMSG_AUTO_SELL, {PlaceOf(bag, buns)});
    EXPECT_EQ(CountAt(bag, notes), left);
    EXPECT_EQ(CountAt(bag, buns), left);
    see();
  }
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::SilverCoin), 3 * price); });
}

// Requests mean the item that lay there before, even if the bag was sorted meanwhile.
TEST_F(GivenForSomethingTest, WhatHasComeToAPlaceUnseenStaysThere) {
  constexpr int ofBeasts = 22, piece = 20000303, horn = 20296113, soul = 20320001, other = 20320002, mask = 20310007;
  auto see = [&] {
    for (int frames = 0; frames < 20; ++frames) client.Frame();
  };
  Say("set Level 60");
  Say("guild Herons");
  Say("beastgear 1");
  Say("set SilverCoin 100000");
  Say("item " + std::to_string(other) + " 1 " + std::to_string(soulBox));
  Say("empty " + std::to_string(soulBag));
  see();
  Say("delay 500");
  const std::tuple<int, int, std::function<void(int)>> ways[] = {
      {bag, piece, [&](int place) { Command(CLIENT_CUSTOMMSG_AUTO_SELL, {place}); }},
      {bag, piece,
          [&](int place) { Command(CLIENT_CUSTOMMSG_GUILD, {int(SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP), place}); }},
      {ofBeasts, horn, [&](int place) { Command(CLIENT_CUSTOMMSG_REQ_INTENSIFY_BEAST_EQUIPMENT, {1, 0, place}); }},
      {soulBag, soul, [&](int place) { Command(CLIENT_CUSTOMMSG_COMPOUND_SOULS, {1, 1, int64_t(soulBag), place}); }},
  };
  for (auto& [view, thing, give] : ways) {
    Say("empty " + std::to_string(view));
    Give(thing);
    for (int left : {1, 0}) {
      give(PlaceOf(view, thing));
      EXPECT_EQ(CountAt(view, thing), left) << thing;
      see();
    }
  }
  Give(mask);
  Give(piece);
  see();
  Command(CLIENT_CUSTOMMSG_ARANGEITEM, {bag});
  Command(CLIENT_CUSTOMMSG_AUTO_SELL, {PlaceOf(bag, piece)});
  EXPECT_EQ(CountAt(bag, piece), 1);
}

// The player has tapped "Refine" for the piece that was worn before.
TEST_F(GivenForSomethingTest, NothingIsWorkedIntoAPieceThatIsWornUnseen) {
  constexpr int before = 20000305, now = 20000502, robes = 4, whetstone = 20340011;
  auto see = [&] {
    for (int frames = 0; frames < 20; ++frames) client.Frame();
  };
  Say("set Level 60");
  Say("set SprintCoin 100000");
  Say("set LaoJunSchedule 100");
  Say("wear " + std::to_string(before));
  Give(whetstone, 50);
  see();
  Say("delay 500");
  Say("wear " + std::to_string(now));
  for (int level : {0, 1}) {
    Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_REFINE, {robes, 1, 0});
    Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_INSP, {robes});
    With([&](sandbox::Player& p) {
      EXPECT_EQ(p.Bag(sandbox::Worn).At(robes)->Get(prop::godw_lvl), level);
      EXPECT_EQ(p.Bag(sandbox::Worn).At(robes)->Get(prop::insp_level), level);
    });
    see();
  }
}

// The client still shows other wings.
TEST_F(GivenForSomethingTest, NothingIsWorkedIntoWingsThatAreWornUnseen) {
  constexpr int before = 20000042, now = 20000043, back = 11, cloth = 20210065, crystal = 20210024;
  auto see = [&] {
    for (int frames = 0; frames < 20; ++frames) client.Frame();
  };
  Say("set Level 60");
  Say("wear " + std::to_string(before));
  Give(cloth, 50);
  Give(crystal, 10);
  see();
  Say("delay 500");
  Say("wear " + std::to_string(now));
  for (int left : {10, 9}) {
    Command(CLIENT_CUSTOMMSG_WING_REFINE);
    With([&](sandbox::Player& p) {
      EXPECT_EQ(p.Bag(sandbox::Worn).At(back)->configId, now);
      EXPECT_EQ(p.Bag().Count(crystal), left);
    });
    see();
  }
}

TEST_F(GivenForSomethingTest, HammersCostWhatWasRead) {
  constexpr int all = 1, price = 150, most = 12, silver = 5000;
  Say("set Level 60");
  Say("set SilverCoin " + std::to_string(silver));
  Say("cards");
  Command(CLIENT_CUSTOMMSG_DRAW_CARD, {0});
  int missing = 0;
  With([&](sandbox::Player& p) { missing = most - p.Get(prop::CardHammer); });
  EXPECT_GT(missing, 0);
  Say("delay 500");
  for (int frames = 0; frames < 20; ++frames) client.Frame();
  Command(CLIENT_CUSTOMMSG_DRAW_CARD, {1});  // the client doesn't know yet that more hammers are gone
  Command(CLIENT_CUSTOMMSG_BUY_HAMMER, {all});
  With([&](sandbox::Player& p) { EXPECT_EQ(p.Int(prop::SilverCoin), silver - price * missing); });
}

// The next level costs more. A second tap over a slow connection still means the price that the player has seen.
TEST_F(GivenForSomethingTest, NobodyPaysAPriceThatHeHasNotSeen) {
  constexpr int skill = 1, coins = 1000;
  const auto learn = [&] { Command(CLIENT_CUSTOMMSG_GUILD, {int(SUB_CUSTOMMSG_REQUEST_UPGRADE_PROP), skill}); };
  const auto level = [&] {
    int level = 0;
    With([&](sandbox::Player& p) { level = GuildSkills::Find(p, skill)->level; });
    return level;
  };
  Say("set Level 60");
  Say("guild Herons");
  Say("set FactionCoin " + std::to_string(coins));
  Say("delay 500");
  for (int taps = 0; taps < 2; ++taps) learn();
  EXPECT_EQ(level(), 1);
  for (int frames = 0; frames < 20; ++frames) client.Frame();
  learn();
  EXPECT_EQ(level(), 2);
}

// A price may rise with each purchase, and the first prayer is free. Between two taps on a meridian the player chooses
// another item for more luck.
TEST_F(GivenForSomethingTest, ASecondTapOnASlowLineCostsNothing) {
  static constexpr int fair = 11701, cakes = 11701011, prayers = 1004, forSilver = 1004001, trial = 20441;
  int luck = 0;
  Say("set Level 30");
  Say("set ReikiCoin 500");
  Say(Format("activity open {0}", {fair}));
  Say("set BindGoldCoin 0");
  Say("set GoldCoin 100");
  Say(Format("event {0}", {trial}));
  With([](sandbox::Player& p) { FestivalPoints::Of(p).Put({.activity = fair, .points = 100}); });
  const auto points = [](sandbox::Player& p) { return FestivalPoints::Find(p, fair)->points; };
  const auto gold = [](sandbox::Player& p) { return p.Get(prop::GoldCoin); };
  const struct {
    const char* goods;
    int prices[2];  // of the first purchase and of the next
    std::function<int(sandbox::Player&)> purse;
    std::function<void()> buy;
  } cases[] = {
      {"festival goods", {5, 5}, points, [&] { Command(ClaimActivity::Number, {fair, cakes}); }},
      {"courage", {10, 20}, gold, [&] { Command(BuyCourageForTrial::Number); }},
      {"a prayer", {0, 20}, gold, [&] { Command(ClaimActivity::Number, {prayers, forSilver}); }},
      {"a meridian", {50, 90}, [](sandbox::Player& p) { return p.Int("ReikiCoin"); },
          [&] {
    Say("fortune 1");
    Command(StrengthenMeridian::Number, {1, ++luck});
  }},
  };
  Say("delay 500");
  for (auto& [goods, prices, purse, buy] : cases)
    for (int price : prices) {
      int before = 0;
      With([&](sandbox::Player& p) { before = purse(p); });
      for (int taps = 0; taps < 2; ++taps) buy();
      With([&](sandbox::Player& p) { EXPECT_EQ(before - purse(p), price) << goods; });
      for (int frames = 0; frames < 20; ++frames) client.Frame();
    }
}

TEST_F(GivenForSomethingTest, OnlyFeathersThatRaiseTheChanceAreUsedUp) {
  constexpr int feather = 20000322, cloth = 20210065;  // two feathers make it certain
  Say("set Level 60");
  Give(cloth, 2);
  for (int place = 31; place <= 35; ++place) With([&](sandbox::Player& p) { p.Bag().PutAt(place, feather); });
  for (int frames = 0; frames < 20; ++frames) client.Frame();
  Command(CLIENT_CUSTOMMSG_COMPOUND_WING, {1, -1, 0, 31, 32, 33, 34, 35});
  EXPECT_EQ(CountAt(bag, cloth), 0);
  EXPECT_EQ(CountAt(bag, feather), 3);
}

// The second message is sent while the client still shows the trumpet that the first one has used.
TEST_F(GivenForSomethingTest, AMessageCostsGoldOnlyOnceThePlayerSeesThatNoTrumpetIsLeft) {
  constexpr int trumpet = 20310011, toAll = 11, price = 20;
  Say("set BindGoldCoin 0");
  Say("set GoldCoin 100");
  Give(trumpet);
  Say("delay 500");
  const auto goldAfter = [&](const char* words) {
    Command(CLIENT_CUSTOMMSG_CHAT, {toAll, 0, std::string(words)});
    return ParseInt(Say("get GoldCoin"));
  };
  EXPECT_EQ(goldAfter("one"), 100);
  EXPECT_EQ(goldAfter("two"), 100);
  for (int frames = 0; frames < 20; ++frames) client.Frame();
  EXPECT_EQ(goldAfter("three"), 100 - price);
}

// Tea and the strong potion don't work at the same time.
TEST_F(GivenForSomethingTest, CupsThatAnotherPotionReplacesComeBack) {
  constexpr int tea = 20220011, strong = 20220012;
  Say("set Level 20");
  Give(tea, 3);
  Give(strong);
  Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, tea), 3});
  EXPECT_EQ(CountAt(bag, tea), 0);
  Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, strong)});
  EXPECT_EQ(CountAt(bag, tea), 2) << "the third one is begun";
}

TEST_F(GivenForSomethingTest, WhatCanNotWorkStaysInTheBag) {
  constexpr int potion = 20210001, forMounts = 20287021;
  Give(potion);
  Give(forMounts);
  With([](sandbox::Player& p) { p.Set({{"HP", int64_t(0)}, {"Dead", 1}}); });
  for (int thing : {potion, forMounts}) {
    Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, thing)});
    EXPECT_EQ(CountAt(bag, thing), 1) << thing;
  }
}

TEST_F(GivenForSomethingTest, MakingTakesThePlainestPieces) {
  constexpr int bracers = 20000121, leather = 20210022;
  Give(bracers, 3);
  Give(leather, 2);
  Say("set Level 10");
  With([](sandbox::Player& p) {
    Ref<sandbox::Item> first = p.Bag().Find(bracers);
    first->Set(prop::SuitLevel, 1);
    first->Record("wash_rec").Add({0, 101, 39, 0});
    for (auto& [slot, piece] : p.Bag().Items())
      if (piece != first)
        for (int luck = 0; luck < 3; ++luck) piece->Record("legend_rec").Add({2, int64_t(1014)});
  });
  Command(CLIENT_CUSTOMMSG_COMPOUND_EQUIPS, {1, 1, 2});
  EXPECT_EQ(CountAt(bag, bracers), 1);
  With([](sandbox::Player& p) { EXPECT_EQ(p.Bag().Find(bracers)->Get(prop::SuitLevel), 1); });

  Give(leather, 2);
  Give(bracers, 1);
  With([](sandbox::Player& p) { p.Bag().Find(bracers)->Set(prop::Jewel0, 20300023); });
  Command(CLIENT_CUSTOMMSG_COMPOUND_EQUIPS, {1, 1, 2});
  EXPECT_EQ(CountAt(bag, bracers), 2) << "a piece with a gem is no ingredient";
}

TEST_F(GivenForSomethingTest, WhatATaskWantsHimToWearIsKept) {
  constexpr int piece = 20000105;
  Say("task 92 accept");
  Give(piece);
  ASSERT_EQ(CountAt(bag, piece), 1);
  Command(CLIENT_CUSTOMMSG_AUTO_SELL, {PlaceOf(bag, piece)});
  Command(CLIENT_CUSTOMMSG_REQ_RESOLVE_EQUIPMENT, {PlaceOf(bag, piece)});
  EXPECT_EQ(CountAt(bag, piece), 1);
}

TEST_F(GivenForSomethingTest, WhatHeWearsIsNotSalvaged) {
  constexpr int worn = 1, wrists = 4, bracers = 20000141;
  With([](sandbox::Player& p) { p.Bag(worn).PutAt(wrists, bracers); });
  Command(CLIENT_CUSTOMMSG_RESOLVE_ITEM_TO_ITEMS, {worn, wrists});
  EXPECT_EQ(CountAt(worn, bracers), 1);
}

// Undoing the suit gives it all back, so no quest counts it as spent.
TEST_F(GivenForSomethingTest, TheSilverForASuitIsNotSpent) {
  constexpr int worn = 1, helmet = 20000501, thread = 20340001;
  static int64_t spent;
  spent = 0;
  sandbox::When(sandbox::MoneySpent, [](sandbox::Player&, CapitalType, int64_t amount) { spent += amount; });
  for (const char* words : {"set Level 60", "wear 20000501", "set SilverCoin 9000"}) Say(words);
  Give(thread, 20);
  Command(CLIENT_CUSTOMMSG_SUIT_EQUIP, {worn, PlaceOf(worn, helmet)});
  With([](sandbox::Player& p) {
    EXPECT_EQ(p.Bag(worn).Find(helmet)->Get(prop::SuitLevel), 1);
    EXPECT_LT(p.Get(prop::SilverCoin), 9000);
  });
  EXPECT_EQ(spent, 0);
}

TEST_F(GivenForSomethingTest, ThingsStayWhereNothingCanBeGiven) {
  constexpr int letter = 20287069, tea = 20272022, biscuit = 20287041, book = 20287091, silk = 20016401, fox = 20301001,
                lian = 20302005;
  for (int thing : {letter, tea, biscuit, book, silk})  // a second letter is of no use
    Say("item " + std::to_string(thing) + (thing == silk ? " 1" : " 2"));
  Say("set BeautyUpLevel 60");
  Say("set FashionLevel 1000");
  Say("raise " + std::to_string(fox) + " 10");
  Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, letter)});
  EXPECT_GT(PlaceOf(allies, lian), 0);
  With([](sandbox::Player& p) {
    EXPECT_GT(LoreGains::Of(p.Bag(allies).Find(lian))[0].share, 0) << "what all have learned";
  });
  Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, letter)});  // this ally is here already
  Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, tea)});     // tea is for allies; the player can't drink it
  // The fox has the highest level.
  Command(CLIENT_CUSTOMMSG_UPGRADE_COMMON_GROWTH, {pets, PlaceOf(pets, fox), biscuit});
  Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, {allies, PlaceOf(allies, lian), 1, PlaceOf(bag, book)});
  Command(CLIENT_CUSTOMMSG_REQ_RESOLVE_FASHION, {PlaceOf(bag, silk)});
  EXPECT_EQ(CountAt(bag, letter), 1);
  EXPECT_EQ(CountAt(bag, tea), 2);
  EXPECT_EQ(CountAt(bag, biscuit), 2);
  EXPECT_EQ(CountAt(bag, book), 2);
  EXPECT_EQ(CountAt(bag, silk), 1);
}

TEST_F(GivenForSomethingTest, TheLastLevelTakesNoMoreThanItNeeds) {
  constexpr int book = 20287091, silk = 20016401, lian = 20302005;
  Say("raise " + std::to_string(lian) + " 1");
  Give(book, 50);
  Give(silk, 3);
  int level = 1, taste = 0;  // the last level but one
  With([&](sandbox::Player& p) {
    auto lore = ConfigManager::Get<CommonGrowthLevelCfgLoader>();
    auto looks = ConfigManager::Get<FashionUpgradeExpCfgLoader>();
    while (lore->GetConfig(1, level + 2)) ++level;
    while (looks->GetConfig(taste + 2)) ++taste;
    const int needs = int(
        FormulaParserManager::CalcFormula({{"BeautyUpLevel", float(level)}}, lore->GetConfig(1, level)->UpgradeExp));
    p.Set({{"BeautyUpLevel", level}, {"BeautyUpExp", needs - 70}});
    p.Set({{"FashionLevel", taste}, {"FashionExp", int(looks->GetConfig(taste)->UpgradeExp) - 10}});
  });
  Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, {allies, PlaceOf(allies, lian), 1, PlaceOf(bag, book)});
  const int first = PlaceOf(bag, silk);
  Command(CLIENT_CUSTOMMSG_REQ_RESOLVE_FASHION, {first, first + 1, first + 2});
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::BeautyUpLevel), level + 1);
    EXPECT_EQ(p.Get(prop::FashionLevel), taste + 1);
  });
  EXPECT_EQ(CountAt(bag, book), 48) << "60 for each";
  EXPECT_EQ(CountAt(bag, silk), 2);
}

TEST_F(GivenForSomethingTest, OnlyWhatIsMissingIsEatenAndCupsAddUp) {
  constexpr int bun = 20210001, cups = 3;
  int tea = 0, buff = 0;
  With([&](sandbox::Player& p) {
    for (auto& [id, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
      if (row.BufferID > 0 && row.NeedLevel < 2 && tea == 0) {
        tea = id;
        buff = row.BufferID;
      }
    p.Set(prop::HP, int64_t(sandbox::Total(p, "MaxHP")) - 1);
  });
  Give(bun, 20);
  Give(tea, cups);
  Command(CLIENT_CUSTOMMSG_USEITEM_AMOUNT, {bag, PlaceOf(bag, bun), 20});
  EXPECT_EQ(CountAt(bag, bun), 19);
  int64_t one = 0;
  for (int cup = 1; cup <= cups; ++cup) {
    Command(CLIENT_CUSTOMMSG_USEITEM, {bag, PlaceOf(bag, tea)});
    With([&](sandbox::Player& p) {
      const auto works = Buffs::Find(p, &Buffs::buff, buff);
      ASSERT_TRUE(works);
      if (cup == 1) one = works->duration;
      EXPECT_NEAR(double(works->duration), double(one * cup), 2000);
    });
  }
}

// The bonus of a mount's look, and that of a pet with limited time.
TEST_F(GivenForSomethingTest, WhatIsGivenForATimeEndsWithIt) {
  constexpr int fox = 20301005, lantern = 20287059;
  auto gains = [&](int property) {
    float sum = 0;
    With([&](sandbox::Player& p) {
      sandbox::Gains all;
      sandbox::Growing(p, all);
      for (const PropInfo& gain : all.all) sum += gain.propName == property ? gain.propValue : 0;
    });
    return sum;
  };
  int look = 0, item = 0, property = 0, amount = 0;
  With([&](sandbox::Player&) {
    for (auto& [id, row] : ConfigManager::Get<MountSkinCfgLoader>()->GetData()) {
      look = id;
      item = row.ActiveID;
      property = GameItemUtil::GetPropertyType(row.AddProp3);
      amount = GameItemUtil::GetPropertyValue(row.AddProp3);
    }
  });
  Give(item);
  Command(CLIENT_CUSTOMMSG_ACTIVE_MOUNT_SKIN_ID, {look});
  const float owned = gains(property);
  Command(CLIENT_CUSTOMMSG_REQ_USE_MOUNT_SKIN, {look});
  EXPECT_EQ(gains(property), owned + float(amount));
  Command(CLIENT_CUSTOMMSG_REQ_CANCEL_USE_MOUNT_SKIN);
  EXPECT_EQ(gains(property), owned);

  constexpr int health = 105;
  const float alone = gains(health);
  Give(lantern);
  EXPECT_GT(gains(health), alone);
  With([](sandbox::Player& p) { p.Bag(pets).Find(fox)->Set(prop::EnableTime, p.world.Now() - 1); });
  EXPECT_EQ(gains(health), alone);
}

// The same soul in the bag is used before a worn one. What has raised the chosen one goes on into the new soul.
TEST_F(GivenForSomethingTest, SoulsHandOnWhatTheyHaveLearned) {
  constexpr int heron = 20320001, carp = 20320002, owl = 20320011, levels = 5;
  Say("set SoulCoin 5000");
  Say("set SilverCoin 5000");
  Say("item " + std::to_string(heron) + " 1 10");
  Say("item " + std::to_string(carp) + " 1 11");
  for (int level = 1; level < levels; ++level)
    Command(CLIENT_CUSTOMMSG_UPDATE_SOUL, {soulBox, PlaceOf(soulBox, heron)});
  int64_t learned = 0;
  With([&](sandbox::Player& p) { learned = p.Bag(soulBox).Find(heron)->Get(prop::Exp); });
  EXPECT_EQ(learned, 40 * (2 + 3 + 4 + 5));
  Command(CLIENT_CUSTOMMSG_COMPOUND_SOULS,
      {1, 1, int64_t(soulBox), PlaceOf(soulBox, heron), int64_t(soulBag), PlaceOf(soulBag, carp)});
  With([&](sandbox::Player& p) {
    auto made = p.Bag(soulBag).Find(owl);
    ASSERT_TRUE(made);
    EXPECT_EQ(made->Get(prop::Exp), learned);
    EXPECT_EQ(made->Get(prop::Level), 3);  // 180 and 270 of 560
    EXPECT_EQ(made->Get(prop::UpgradeCoin), 40 * (1 + 2 + 3 + 4));
  });

  // Without a choice, the server doesn't use the worn one.
  Say("item " + std::to_string(carp) + " 1 10");
  Say("item " + std::to_string(carp) + " 1 11");
  Say("item " + std::to_string(carp) + " 1 11");
  Command(CLIENT_CUSTOMMSG_COMPOUND_SOULS, {1, 2, int64_t(-1), -1, int64_t(-1), -1});
  EXPECT_EQ(CountAt(soulBox, carp), 1);
  EXPECT_EQ(CountAt(soulBag, carp), 0);

  // If the bag is full, a soul that comes at a level waits next to it.
  Say("fill 20320004");
  Say("set Level 11");
  With([](sandbox::Player& p) { sandbox::GainExperience(p, 1'000'000); });
  int waiting = 0;
  With([&](sandbox::Player& p) { waiting = int(p.Bag(beside).Items().size()); });
  EXPECT_GT(waiting, 0);
}
