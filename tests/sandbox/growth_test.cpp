#include "properties/forge.h"
#include "properties/honours.h"
#include "properties/role.h"
#include "records/equipment.h"
#include "records/forge.h"
#include "records/honours.h"
#include "records/skills.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/forge/forged.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/role/skills.h"
#include "tables/companion_gear.h"
#include "tables/equipment.h"
#include "tables/forge.h"
#include "tests/sandbox/played.h"

// What makes players stronger: skills, titles, jades of experience, gear.

// From level 40 to 80, each place of the gear gets something better every ten levels, and wings every twenty.
TEST_F(PlayedTest, GearGrowsWithWhoWearsIt) {
  static constexpr int lasts = 10, wingsLast = 20;
  With([](sandbox::Player&) {
    // by place and kind of weapon: the best score by level
    std::map<std::pair<std::string, int>, std::map<int, int>> best;
    const auto places = ConfigManager::Get<EquipBoxLoader>();
    for (auto& [id, piece] : ConfigManager::Get<EquipMainCfgLoader>()->GetData())
      if (places->GetConfigInfo(piece.EquipType) && !piece.IsAddTime) {
        int& score = best[{piece.EquipType, piece.WeaponType}][piece.NeedLevel];
        score = std::max(score, piece.EquipScore);
      }
    EXPECT_GE(best.size(), 15u);
    for (auto& [place, scores] : best)
      for (int level = 50; level <= 80; ++level) {
        const auto now = std::prev(scores.upper_bound(level));
        EXPECT_LT(level - now->first, place.first == "Wing" ? wingsLast : lasts)
            << place.first << place.second << " at level " << level;
        if (now == scores.begin()) continue;
        EXPECT_GT(now->second, std::prev(now)->second) << place.first << place.second << " at level " << level;
      }
  });
}

TEST_F(PlayedTest, GearOfCompanionsPromisesThePowerThatItGives) {
  With([](sandbox::Player&) {
    for (auto& [id, piece] : ConfigManager::Get<EquipMainCfgLoader>()->GetData()) {
      if (GetEquipPos<MountEquipType>(id) == 0 && GetEquipPos<BeautyEquipType>(id) == 0) continue;
      const std::vector gains{piece.AddProp0, piece.AddProp1, piece.AddProp2};
      EXPECT_EQ(piece.EquipScore, GameItemUtil::GetFightPowerByPropList(gains)) << id;
    }
  });
}

TEST_F(PlayedTest, ASkillThatIsAlwaysThereGivesMoreWithItsNextLevel) {
  double before = 0;
  With([&](sandbox::Player& p) {
    sandbox::TeachSkill(p, sandbox::StillWater);
    before = p.Real(prop::AtkMul);
  });
  EXPECT_GT(before, 0);
  Say("item 20285021 2");
  Command(CLIENT_CUSTOMMSG_FACTION_SKILL_UPGRADE, {int(sandbox::StillWater)});
  With([&](sandbox::Player& p) { EXPECT_GT(p.Real(prop::AtkMul), before); });
}

TEST_F(PlayedTest, PointsAreTheSameWhetherHeRisesInHisCallingAtOnceOrLater) {
  auto points = [&](std::initializer_list<const char*> steps) {
    Say("set TransferProfessionLevel 0");
    Say("set Level 1");
    Say("set PropPoint 0");
    for (const char* step : steps) Say(step);
    int points = 0;
    With([&](sandbox::Player& p) { points = p.Get(prop::PropPoint); });
    return points;
  };
  const int atOnce = points({"set Level 30", "set TransferProfessionLevel 1", "set Level 80"});
  EXPECT_EQ(points({"set Level 80", "set TransferProfessionLevel 1"}), atOnce);
}

TEST_F(PlayedTest, AStyleThatBeginsAnewGivesBackAllItsPages) {
  constexpr int page = 20285021, skill = 110111, style = 1001, other = 1002, levels = 2;
  auto pages = [&] {
    int count = 0;
    With([&](sandbox::Player& p) { count = p.Bag().Count(page); });
    return count;
  };
  Say("set GoldCoin 5000");
  Say("item 20285021 6");
  const int before = pages();
  for (int level = 0; level < levels; ++level) Command(CLIENT_CUSTOMMSG_FACTION_SKILL_UPGRADE, {skill});
  EXPECT_EQ(pages(), before - 2 - 4);
  With([&](sandbox::Player& p) {
    auto skills = StyleSkills::Of(p);
    skills.Set(skills.IndexOf(&StyleSkills::style, other), &StyleSkills::level, 3);
  });
  Command(CLIENT_CUSTOMMSG_FACTION_RECOVERY, {style});
  EXPECT_EQ(pages(), before);
  With([&](sandbox::Player& p) { EXPECT_EQ(StyleSkills::Find(p, &StyleSkills::style, other)->level, 3); });
}

TEST_F(PlayedTest, AScrollWaitsForItsFightingStyle) {
  constexpr int scroll = 20241004, ridgeBlade = 1004;
  Say("item " + std::to_string(scroll));
  With([](sandbox::Player& p) { EXPECT_EQ(sandbox::FromSkill(p, sandbox::RidgeWind).share, 0); });
  Say("learn " + std::to_string(ridgeBlade));
  With([](sandbox::Player& p) { EXPECT_GT(sandbox::FromSkill(p, sandbox::RidgeWind).share, 0); });
}

TEST_F(PlayedTest, APlaqueIsKeptByWhoHasItsTitle) {
  constexpr int river = 101, plaque = 20290001, bag = 6;
  auto take = [&] {
    int slot = 0;
    With([&](sandbox::Player& p) {
      for (auto& [at, thing] : p.Bag().Items())
        if (thing->configId == plaque) slot = at;
    });
    Command(CLIENT_CUSTOMMSG_REQUEST_ACTIVE_TITLE, {river, bag, slot});
  };
  Say("title 101 3");
  Say("item 20290001 2");
  take();  // the player had it for three days, and now for good
  With([&](sandbox::Player& p) { EXPECT_EQ(Titles::Find(p, river)->until, 0); });
  take();
  With([](sandbox::Player& p) { EXPECT_EQ(p.Bag().Count(plaque), 1); });
}

TEST_F(PlayedTest, ATitleEndsWithItsTime) {
  constexpr int river = 101, forGood = 102;
  Say("title 101 1");
  Say("title 102");
  Command(CLIENT_CUSTOMMSG_REQUEST_FIX_SHOW_TITLE, {river});
  Command(CLIENT_CUSTOMMSG_REQUEST_FIX_USE_PROP_TITLE, {forGood});
  With([&](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::ShowTitleID), river); });
  Say("clock 90000");  // a bit more than a day
  client.Frame();
  With([&](sandbox::Player& p) { EXPECT_FALSE(Titles::Has(p, river)); });
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::ShowTitleID), 0);
    EXPECT_EQ(p.Get(prop::UsePropTitleID), forGood);
  });
}

TEST_F(PlayedTest, APieceForADayGivesNothingAfterwards) {
  constexpr int sash = 20000205, waist = 10;
  auto power = [&] {
    int64_t has = 0;
    With([&](sandbox::Player& p) { has = p.Get(prop::FightPower); });
    return has;
  };
  With([](sandbox::Player& p) { sandbox::Grow(p); });
  const int64_t without = power();
  With([&](sandbox::Player& p) {
    sandbox::ThingMade(p, *p.Bag(sandbox::Worn).PutAt(waist, sash));
    sandbox::Grow(p);
  });
  EXPECT_GT(power(), without);
  Say("clock 90000");  // a bit more than a day
  client.Frame();
  EXPECT_EQ(power(), without);
}

TEST_F(PlayedTest, TheSmithyTakesNothingForWhatIsLent) {
  Say("set SprintCoin 1000");
  const auto paidFor = [&](int belt) {  // enchanting and free rerolls
    Say("wear " + std::to_string(belt));
    int place = 0;
    std::pair<int, int> before, after;
    const auto purse = [](sandbox::Player& p) { return std::pair(p.Get(prop::SprintCoin), p.Get(prop::wash_count)); };
    With([&](sandbox::Player& p) {
      place = p.Bag(sandbox::Worn).Find(belt)->slot;
      before = purse(p);
    });
    Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_INSP, {place});
    Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_WASH, {place, 0, int(Wash::Free), 1, 0});
    With([&](sandbox::Player& p) { after = purse(p); });
    return std::pair(after.first < before.first, after.second < before.second);
  };
  constexpr int sash = 20000205, belt = 20000104;
  EXPECT_EQ(paidFor(sash), std::pair(false, false));
  EXPECT_EQ(paidFor(belt), std::pair(true, true));
}

// With gold, a failed attempt doesn't lower the level. Replacing a gem gives the old one back. Experience beyond a
// level counts for the next one.
TEST_F(PlayedTest, WhatWasPutIntoAPieceStaysHis) {
  constexpr int helmet = 20000501, sand = 20340011, level = 5, worked = 100'000;
  int place = 0;
  std::vector<int> gems;
  for (const char* words : {"set Level 60", "wear 20000501", "item 20340011 50", "set GoldCoin 100"}) Say(words);
  With([&](sandbox::Player& p) {
    place = p.Bag(sandbox::Worn).Find(helmet)->slot;
    sandbox::OwnerAt(p, place)->Set(prop::godw_lvl, level);
    for (auto& [id, thing] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
      if (thing.GemType == FindPiece(helmet)->GemType && gems.size() < 2) gems.push_back(id);
  });
  Say("fortune 2");  // the attempt fails
  Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_REFINE, {place, 1, 1});
  With([&](sandbox::Player& p) {
    EXPECT_LT(p.Bag().Count(sand), 50);
    EXPECT_EQ(sandbox::OwnerAt(p, place)->Get(prop::godw_lvl), level);
  });

  ASSERT_EQ(gems.size(), 2u);
  for (int gem : gems) {
    int slot = 0;
    With([&](sandbox::Player& p) { slot = p.Bag().Put(gem)->slot; });
    Command(CLIENT_CUSTOMMSG_ENCHASE_EQUIP, {1, place, 0, slot});
  }
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Bag().Count(gems[0]), 1);
    EXPECT_EQ(p.Bag().Count(gems[1]), 0);
  });

  Say("set SilverCoin 100000");
  With([&](sandbox::Player& p) { PartLevels::Of(p).Set(place - 1, &PartLevels::exp, float(worked)); });
  Command(CLIENT_CUSTOMMSG_UPGRADE_EQUIP, {1, place});
  With([&](sandbox::Player& p) {
    EXPECT_EQ(PartLevels::Of(p)[place - 1].level, 1);
    EXPECT_GT(PartLevels::Of(p)[place - 1].exp, worked / 2);
  });
}

TEST_F(PlayedTest, AWashSparesTheLinesThatHeKeeps) {
  constexpr int belt = 20000104, property = 101, hardlyAny = 1;
  int place = 0;
  Say("wear " + std::to_string(belt));
  Say("set wash_count 1");
  With([&](sandbox::Player& p) {
    const Ref<sandbox::Item> piece = p.Bag(sandbox::Worn).Find(belt);
    place = piece->slot;
    for (int line = 0; line < 2; ++line) piece->Record("wash_rec").Add({0, property, hardlyAny, 0});
  });
  Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_WASH, {place, 0, int(Wash::Free), 1, 1});
  With([&](sandbox::Player& p) {
    sandbox::Records lines = p.Bag(sandbox::Worn).At(place)->Record("wash_rec");
    EXPECT_EQ(lines.Get(0, 2).GetInt(), hardlyAny);
    EXPECT_NE(lines.Get(1, 2).GetInt(), hardlyAny);
  });
}

TEST_F(PlayedTest, NobodyPaysForAWashWhileOneIsFree) {
  constexpr int belt = 20000104;
  int place = 0;
  Say("wear " + std::to_string(belt));
  With([&](sandbox::Player& p) { place = p.Bag(sandbox::Worn).Find(belt)->slot; });
  Say("set GoldCoin 100");
  Say("set wash_count 1");
  for (int gold : {100, 88}) {
    Command(CLIENT_CUSTOMMSG_REQ_EQUIQ_WASH, {place, 0, int(Wash::Gold), 1, 0});
    EXPECT_EQ(ParseInt(Say("get GoldCoin")), gold);
  }
}

TEST_F(PlayedTest, SoulsThatGoIntoAnotherOneGiveNothingAnyMore) {
  constexpr int heron = 20320001, river = 20320002, group = 1, recipe = 1;
  Say("set SilverCoin 1000");
  int64_t without = 0;
  With([&](sandbox::Player& p) {
    sandbox::Grow(p);
    without = p.Get(prop::FightPower);
    for (int soul : {heron, river}) sandbox::ThingMade(p, *p.Bag(sandbox::SoulBox).PutAt(soul == heron ? 1 : 2, soul));
    sandbox::Grow(p);
    EXPECT_GT(p.Get(prop::FightPower), without);
  });
  Command(CLIENT_CUSTOMMSG_COMPOUND_SOULS, {group, recipe, 0, 0, 0, 0});
  With([&](sandbox::Player& p) {
    EXPECT_TRUE(p.Bag(sandbox::SoulBox).Items().empty());
    EXPECT_EQ(p.Get(prop::FightPower), without);
  });
}

// On a slow connection, clients ask for the place after the last one if the bag was full until now.
TEST_F(PlayedTest, ASoulGivesNothingOnceItLiesInTheBag) {
  constexpr int heron = 20320001;
  int beyond = 0;
  int64_t without = 0;
  With([&](sandbox::Player& p) {
    sandbox::Grow(p);
    without = p.Get(prop::FightPower);
    sandbox::ThingMade(p, *p.Bag(sandbox::SoulBox).PutAt(1, heron));
    sandbox::Grow(p);
    EXPECT_GT(p.Get(prop::FightPower), without);
    beyond = p.Bag(sandbox::SoulBag).capacity + 1;
  });
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {int(sandbox::SoulBox), 1, int(sandbox::SoulBag), beyond});
  With([&](sandbox::Player& p) {
    EXPECT_TRUE(p.Bag(sandbox::SoulBox).Items().empty());
    EXPECT_EQ(p.Get(prop::FightPower), without);
  });
}

// All weapons share their gems. A plain one closes the places that a better one has opened.
TEST_F(PlayedTest, AGemGivesNothingWhileItsPlaceIsClosed) {
  constexpr int ember = 20300011;
  const auto powerOfGem = [&](const std::string& weapon) {
    int64_t power = 0;
    Say("set Level 45");
    Say("wear " + weapon);
    With([&](sandbox::Player& p) {
      for (int gem : {0, ember}) {
        p.Bag(sandbox::Weapons).Set("Jewel2", gem);
        sandbox::Grow(p);
        power = p.Get(prop::FightPower) - power;
      }
    });
    return power;
  };
  EXPECT_EQ(powerOfGem("20000001"), 0);
  EXPECT_GT(powerOfGem("20000301"), 0);
}

TEST_F(PlayedTest, APlainPieceUsesOnlySomeLevelsOfItsPlace) {
  constexpr int arms = 2, roadBracers = 20000101;
  const auto powerAt = [&](int level) {
    int64_t power = 0;
    Say("wear 20000303");
    With([&](sandbox::Player& p) {
      const auto more = float(level);  // as the better piece has left it
      PartLevels::Of(p).Set(arms - 1, {.part = arms, .level = level, .prop = {more, more, more}});
    });
    Say("wear " + std::to_string(roadBracers));
    With([&](sandbox::Player& p) { power = p.Get(prop::FightPower); });
    return power;
  };
  int most = 0;
  With([&](sandbox::Player&) { most = FindPiece(roadBracers)->MaxPartValue; });
  const int64_t plain = powerAt(0), full = powerAt(most);
  EXPECT_GT(full, plain);
  EXPECT_EQ(powerAt(most * 3), full);
}

TEST_F(PlayedTest, OnlyAFullJadeIsOffered) {
  constexpr int jade = 20280020;
  Say("set Level 55");
  Say("item 20280020");
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::ExpJadeRed), 0); });
  int slot = 0;
  With([&](sandbox::Player& p) {
    for (auto& [at, thing] : p.Bag().Items())
      if (thing->configId == jade) {
        slot = at;
        thing->Set(prop::CurExp, thing->Get(prop::MaxExp) - 1);
      }
  });
  Say("spawn stray_wolf");
  Say("kill npc:6001");
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::ExpJadeRed), 1); });
  int64_t before = 0, full = 0;
  With([&](sandbox::Player& p) {
    p.Set(prop::GoldCoin, 20);
    before = p.Get(prop::PlayerExp);
    full = p.Bag().At(slot)->Get(prop::MaxExp);
  });
  Command(CLIENT_CUSTOMMSG_REQ_USE_EXPJADE, {slot, 1});
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::ExpJadeRed), 0);
    EXPECT_EQ(p.Get(prop::PlayerExp), before + 2 * full) << "twice, for 20 gold";
  });
}

// "Hero" in the menu is lit for points and for meridians, as long as there is one of them.
TEST_F(PlayedTest, APointThatSeveralLookAfterIsLitForAnyOfThem) {
  constexpr int onHero = 13, onPoints = 217, onMeridians = 220, root = 1;
  auto parts = [&](int point) {  // "" if the point isn't lit
    std::string lit;
    With([&](sandbox::Player& p) {
      const sandbox::Records points = p.Record("red_point_rec");
      const int row = points.Find(0, point);
      if (points.Get(row, 1).GetInt() > 0) lit = points.Get(row, 2).GetString();
    });
    return lit;
  };
  Say("set Level 5");
  Say("set PropPoint 1");
  Say("set ReikiCoin 50");
  Until([&] { return parts(onPoints) == "1" && parts(onMeridians).starts_with("1"); });
  Command(CLIENT_CUSTOMMSG_PROP_POINT, {"StrAdd", 1});
  Until([&] { return parts(onPoints).empty(); });
  EXPECT_NE(parts(onHero), "");
  Command(CLIENT_CUSTOMMSG_REQ_PULSE_STRONG, {root, 0});
  Until([&] { return parts(onMeridians).empty(); });
  EXPECT_EQ(parts(onHero), "");
}

TEST_F(PlayedTest, PointsGoOnlyWhereTheyHelpTheProfession) {
  static constexpr int ofFans = 2;
  With([](sandbox::Player& p) { p.Set({{"Prof", ofFans}, {"PropPoint", 10}, {"StrAdd", 5}, {"WitAdd", 0}}); });
  Command(CLIENT_CUSTOMMSG_PROP_POINT, {"WitAdd", 2, "StrAdd", 3});
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::PropPoint), 10); });
  Command(CLIENT_CUSTOMMSG_PROP_POINT, {"WitAdd", 2});
  Say("scene 1002");
  auto value = [&](const char* name) {
    int value = 0;
    With([&](sandbox::Player& p) { value = p.Int(name); });
    return value;
  };
  Until([&] { return value("StrAdd") == 0; });
  EXPECT_EQ(value("PropPoint"), 13) << "what he had put into strength is his again";
  EXPECT_EQ(value("WitAdd"), 2);
}
