#include "properties/beasts.h"
#include "properties/forge.h"
#include "properties/honours.h"
#include "properties/marriage.h"
#include "properties/role.h"
#include "records/challenges.h"
#include "records/dragons.h"
#include "records/equipment.h"
#include "records/god_weapons.h"
#include "records/guild.h"
#include "records/honours.h"
#include "records/pictures.h"
#include "records/relics.h"
#include "records/shield.h"
#include "records/skills.h"
#include "records/vessels.h"
#include "records/wardrobe.h"
#include "sandbox/answers/bag/worn.h"
#include "sandbox/answers/events/courage.h"
#include "sandbox/answers/fight/cast.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/answers/table.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "tests/sandbox/played.h"

// Everything that makes a player stronger does as much as it says, and only while the player has it.

namespace {
using sandbox::Item;
using sandbox::Player;

struct Source {
  const char* name;
  std::map<std::string, double> gives;  // as its card or page says; gear has sums of its own, "Total..."
  std::function<void(Player&)> on, off;
};
auto Says(const char* words) {  // runs a server command
  return [words](Player& p) { EXPECT_EQ(sandbox::Say(p.world, &p, words), "") << words; };
}
auto Sets(const char* property, int value) {
  return [=](Player& p) { p.Set(property, value); };
}
auto Puts(int view, int thing) {
  return [=](Player& p) { sandbox::ThingMade(p, *p.Bag(view).PutAt(1, thing)); };
}
auto Empties(int view) {
  return [=](Player& p) { p.Bag(view).Remove(1); };
}
auto ForgesSuit(int level) {  // for the worn jewels
  return [=](Player& p) {
    for (int place : {8, 9, 10}) p.Bag(sandbox::Worn).At(place)->Set(prop::SuitLevel, level);
  };
}
constexpr int Hand = 1;
Item& Weapon(Player& p) { return *p.Bag(sandbox::Worn).At(Hand); }

const Source Sources[] = {
    {"luck of a piece", {{"CritRate", 0.028}}, [](Player& p) { Weapon(p).Record("legend_rec").Add({1, 107280}); },
        [](Player& p) { Weapon(p).Record("legend_rec").Clear(); }},
    {"a washed line", {{"CritRate", 0.05}}, [](Player& p) { Weapon(p).Record("wash_rec").Add({0, 107, 500}); },
        [](Player& p) { Weapon(p).Record("wash_rec").Clear(); }},
    {"refined wings", {{"TotalAtkAdd", 36}}, [](Player& p) { Weapon(p).Record("WingPropRec").Add({101, 36}); },
        [](Player& p) { Weapon(p).Record("WingPropRec").Clear(); }},
    {"a title in use", {{"AtkAdd", 10}, {"CritRate", 0.01}}, [](Player& p) { p.Set(prop::UsePropTitleID, 102); },
        [](Player& p) { p.Set(prop::UsePropTitleID, 0); }},
    {"a title", {{"MoveSpeedMul", 0.02}}, [](Player& p) { Titles::Of(p).Put({.title = 201}); },
        [](Player& p) { Titles::Of(p).Remove(0); }},
    {"a grade", {{"AtkAdd", 180}, {"MaxHPAdd", 1800}, {"DefAdd", 60}, {"CritRate", 0.02}},
        [](Player& p) { p.Set(prop::GradeID, 10003); }, [](Player& p) { p.Set(prop::GradeID, 0); }},
    {"a step of the fifth meridian", {{"HitAdd", 8}, {"AtkAdd", 15}},
        [](Player& p) { p.Record("pulse_rec").Set(p.Record("pulse_rec").Find(0, 5), 1, 2); },
        [](Player& p) { p.Record("pulse_rec").Set(p.Record("pulse_rec").Find(0, 5), 1, 1); }},
    {"a fourth style", {{"AtkAdd", 10}, {"MaxHPAdd", 200}}, [](Player& p) { KnownStyles::Of(p).Add({.style = 1004}); },
        [](Player& p) { KnownStyles::Of(p).Remove(KnownStyles::Of(p).Count() - 1); }},
    {"points in Skill", {{"AtkSpeedAdd", 800}, {"HitAdd", 100}}, [](Player& p) { p.Set(prop::AgiAdd, 100); },
        [](Player& p) { p.Set(prop::AgiAdd, 0); }},
    {"the first steps of a child",
        {{"MoveSpeedMul", 0.02}, {"AtkAdd", 30}, {"MaxHPAdd", 225}, {"CritRate", 0.005}, {"DefAdd", 15}},
        [](Player& p) { p.Set(prop::baby_step, 1), p.Set(prop::baby_level, 5); },
        [](Player& p) { p.Set(prop::baby_step, 0); }},
    {"a heart lock", {{"AtkAdd", 8}, {"MaxHPAdd", 60}, {"CritRate", 0.001}, {"DefAdd", 4}},
        [](Player& p) { p.Set(prop::love_lock, 1); }, [](Player& p) { p.Set(prop::love_lock, 0); }},
    {"a relic", {{"AtkAdd", 10}, {"DefAdd", 7}, {"MaxHPAdd", 110}},
        [](Player& p) { Relics::Of(p).Add({.active = 1, .level = 1}); }, [](Player& p) { Relics::Of(p).Remove(0); }},
    {"a piece of a picture", {{"AtkAdd", 2}, {"DefAdd", 2}, {"MaxHPAdd", 20}, {"MaxMPAdd", 8}},
        [](Player& p) { Pictures::Of(p).Add({.page = 1, .pieces = 1}); }, [](Player& p) { Pictures::Of(p).Remove(0); }},
    {"a piece in the wardrobe, twice", {{"DefAdd", 12}, {"MaxHPAdd", 120}},
        [](Player& p) { Fashions::Of(p).Add({.fashion = 20016001, .times = 2}); },
        [](Player& p) { Fashions::Of(p).Remove(0); }},
    {"an ally's skill", {{"AtkMul", 0.045}}, [](Player& p) { p.Bag(20).Put(133043); },
        [](Player& p) { p.Bag(20).Remove(p.Bag(20).Find(133043)->slot); }},
    {"a suit of jewels", {{"TotalAtkAdd", 38 + 58}, {"CritRate", 0.026}}, ForgesSuit(1), ForgesSuit(0)},
    {"a gem", {{"TotalAtkAdd", 16}}, [](Player& p) { p.Bag(sandbox::Weapons).Set(prop::Jewel0, 20300012); },
        [](Player& p) { p.Bag(sandbox::Weapons).Set(prop::Jewel0, 0); }},
    {"a refined sword", {{"TotalAtkAdd", 26}}, [](Player& p) { p.Bag(sandbox::Weapons).Set(prop::godw_lvl, 5); },
        [](Player& p) { p.Bag(sandbox::Weapons).Set(prop::godw_lvl, 0); }},
    {"a sword enchanted with battle essence", {{"TotalAtkAdd", 34 + 20}},
        [](Player& p) { p.Bag(sandbox::Weapons).Set(prop::insp_level, 11); },
        [](Player& p) { p.Bag(sandbox::Weapons).Set(prop::insp_level, 0); }},
    {"a rune", {{"AtkAdd", 22}}, Puts(sandbox::RuneBox, 20330013), Empties(sandbox::RuneBox)},
    {"a soul", {{"HitAdd", 12}}, Puts(sandbox::SoulBox, 20320003), Empties(sandbox::SoulBox)},
    {"the training of the spirit", {{"AtkAdd", 10}, {"DefAdd", 8}, {"MaxHPAdd", 120}}, Sets("spipro_lvl", 2),
        Sets("spipro_lvl", 0)},
    {"a vessel with some writing", {{"AtkAdd", 22}, {"DefAdd", 15}, {"MaxHPAdd", 253}, {"HitAdd", 10}},
        [](Player& p) { Vessels::Of(p).Put({.horcrux = 1, .level = 1, .value = {100, 500}}); },
        [](Player& p) { Vessels::Of(p).Put({.horcrux = 1}); }},
    {"a weapon with a name, and its first trick", {{"AtkAdd", 30}, {"DefAdd", 20}, {"MaxHPAdd", 300}, {"AtkMul", 0.01}},
        [](Player& p) {
  GodWeapons::Of(p).Put({.weapon = 1, .open = 1, .level = 5, .property = {10130, 10420, 105300}});
}, [](Player& p) { GodWeapons::Of(p).Put({.weapon = 1}); }},
    {"a rank of the shield", {{"AtkAdd", 15 - 8}, {"DefAdd", 11 - 6}, {"MaxHPAdd", 150 - 80}, {"DefMul", 0.0006}},
        Sets("ShieldRank", 1), Sets("ShieldRank", 0)},
    {"a skill of the shield", {{"DefMul", 0.02}},
        [](Player& p) { ShieldSkills::Of(p).Add({.position = 1, .level = 1}); },
        [](Player& p) { ShieldSkills::Of(p).Remove(0); }},
    {"a great beast and its gear",
        {{"AtkAdd", 40 + 14 + 10 + 18 + 4}, {"DefAdd", 20 + 6 + 16}, {"MaxHPAdd", 400 + 60 + 180 + 80},
            {"AtkMul", 0.03}, {"DefMul", 0.02}},
        Says("beastgear 1"), [](Player& p) { p.Bag(sandbox::GreatBeasts).At(1)->Set(prop::IsHelpFight, 0); }},
    {"another dragon", {{"AtkAdd", 20}, {"DefAdd", 16}, {"MaxHPAdd", 200}, {"DefMul", 0.01}},
        [](Player& p) { Dragons::Of(p).Put({.dragon = 20501002, .level = 1, .unlocked = 1}); },
        [](Player& p) { Dragons::Of(p).Put({.dragon = 20501002}); }},
    {"a ring of the season", {{"AtkAdd", 20}, {"MaxHPAdd", 200}},
        [](Player& p) { SeasonRings::Of(p).Put({.ring = 20431, .worn = 1, .state = SeasonRings::Won, .rank = "3"}); },
        [](Player& p) { SeasonRings::Of(p).Put({.ring = 20431}); }},
    {"the second mount", {{"AtkAdd", 45 + 4}, {"DefAdd", 30 + 2}, {"MaxHPAdd", 450 + 32}}, Says("mount 20401002 2"),
        Empties(15)},
    {"another look for a mount, ridden", {{"AtkAdd", 25}, {"DefAdd", 12}, {"MaxHPAdd", 300}, {"CritRate", 0.015}},
        [](Player& p) {
  p.Record("ActiveSkinRec").Add({20402001, p.world.Now()});
  p.Set(prop::MountFacadeCfgId, 20402001);
},
        [](Player& p) {
  p.Record("ActiveSkinRec").Clear();
  p.Set(prop::MountFacadeCfgId, 0);
}},
    {"food for companions", {{"AtkAdd", 3 * 2}}, [](Player& p) { p.Record("FosterRec").Add({102, 3}); },
        [](Player& p) { p.Record("FosterRec").Clear(); }},
    {"a pet that stays at home", {{"AtkAdd", 12 + 4}, {"DefAdd", 8 + 2}, {"MaxHPAdd", 125 + 42}},
        Says("raise 20301002 3"), Says("raise 20301002 1")},
    {"a pet that comes along", {{"AtkMul", 0.02}}, Says("pet 20301001"), Says("pet 0")},
    {"an ally", {{"AtkAdd", 18}, {"DefAdd", 12}, {"MaxHPAdd", 180}}, Says("raise 20302001 2"),
        Says("raise 20302001 1")},
    {"an ally who has learned half as much again", {{"AtkAdd", 27}, {"DefAdd", 18}, {"MaxHPAdd", 270}},
        [](Player& p) {
  Says("raise 20302001 2")(p);
  p.Bag(17).Find(20302001)->Record("SelfAddPropRec").Add({"", 0.5});
},
        [](Player& p) {
  Says("raise 20302001 1")(p);
  p.Bag(17).Find(20302001)->Record("SelfAddPropRec").Clear();
}},
    {"wings that grow", {{"AtkAdd", 6}, {"DefAdd", 12}, {"MaxHPAdd", 108}}, Says("raise 20303001 2"),
        Says("raise 20303001 1")},
    {"a talent", {{"AtkAdd", 10}}, [](Player& p) { p.Record("GiftRec").Add({1001}); },
        [](Player& p) { p.Record("GiftRec").Clear(); }},
    {"a stage of the calling", {{"AtkAdd", 40}, {"DefAdd", 20}, {"MaxHPAdd", 400}}, Sets("TransferProfessionLevel", 1),
        Sets("TransferProfessionLevel", 0)},
    {"a step of the soul", {{"AtkAdd", 20}, {"MaxHPAdd", 200}}, Sets("TransferSoul", 1), Sets("TransferSoul", 0)},
    {"taste", {{"AtkAdd", 8}, {"DefAdd", 6}, {"MaxHPAdd", 80}}, Sets("FashionLevel", 1), Sets("FashionLevel", 0)},
    {"a trained place of the skill bar", {{"AtkAdd", 6}}, [](Player& p) { p.Record("skill_slot_rec").Set(0, 1, 2); },
        [](Player& p) { p.Record("skill_slot_rec").Set(0, 1, 1); }},
};

const char* Sums[] = {"AtkAdd", "DefAdd", "MaxHPAdd", "MaxMPAdd", "TotalAtkAdd", "TotalDefAdd", "TotalMaxHPAdd",
    "TotalMaxMPAdd", "AtkMul", "DefMul", "MaxHPMul", "CritRate", "MoveSpeedMul", "HitAdd", "DodgeAdd", "AtkSpeedAdd"};
std::map<std::string, double> SumsOf(Player& p) {
  Grow(p);
  std::map<std::string, double> sums;
  for (const char* sum : Sums) sums[sum] = p.Real(sum);
  return sums;
}

struct StrengthTest : PlayedTest {
  double Ask(const std::function<double(Player&)>& what) {
    double answer = 0;
    With([&](Player& p) { answer = what(p); });
    return answer;
  }
  double Sum(const char* property) {
    return Ask([&](Player& p) { return p.Real(property); });
  }
};
}  // namespace

TEST_F(StrengthTest, EachSourceGivesWhatItsCardSaysAsLongAsItIsThere) {
  Say("set Level 100");
  Say("wear 20000301");
  for (const char* jewel : {"20000606", "20000607", "20000608"}) Say(std::string("wear ") + jewel);
  Say("empty 15");  // removes the mount
  Say("pet 0");
  for (const char* companion : {"20301002", "20302001"}) Say(Format("raise {0} 1", {companion}));
  With([](Player& p) {
    Weapon(p).Record("legend_rec").Clear();  // removes its random properties
    const auto before = SumsOf(p);
    const Ref<sandbox::SceneObject> foe = p.scene->Add("trial_wolf", p.at + Vec3(3, 0, 0));
    const double blow = MeanBlow(p, *foe);
    for (const Source& source : Sources) {
      source.on(p);
      for (auto& [sum, now] : SumsOf(p)) {
        auto told = source.gives.find(sum);
        EXPECT_NEAR(now - before.at(sum), told == source.gives.end() ? 0 : told->second, 1e-5)
            << sum << " by " << source.name;
      }
      const bool isOfAttack =
          source.gives.contains("AtkAdd") || source.gives.contains("TotalAtkAdd") || source.gives.contains("AtkMul");
      EXPECT_EQ(MeanBlow(p, *foe) > blow, isOfAttack) << source.name;
      source.off(p);
      for (auto& [sum, now] : SumsOf(p)) EXPECT_NEAR(now, before.at(sum), 1e-5) << sum << " after " << source.name;
    }
    p.scene->Remove(foe);
  });
}

TEST_F(StrengthTest, ItEndsWithTheVipTimeAndTheGuild) {
  Say("set Level 50");
  const double alone = Sum("AtkAdd");
  Say("vip 5 1");
  EXPECT_GT(Sum("AtkAdd"), alone);
  Say("clock 90000");  // a bit more than a day
  client.Frame();
  EXPECT_EQ(Sum("AtkAdd"), alone);

  constexpr int strength = 1, each = 8;  // 1% of 800
  Say("guild Herons");
  Say("set FactionCoin 1000");
  Command(CLIENT_CUSTOMMSG_GUILD, {int(SUB_CUSTOMMSG_REQUEST_UPGRADE_PROP), strength});
  EXPECT_EQ(Sum("AtkAdd"), alone + each);
  Say("set Level 100");  // also raises the value that the percentage is of
  EXPECT_EQ(Ask([&](Player& p) { return GuildSkills::Find(p, strength)->valueNow; }), 14);
  const double taught = Sum("AtkAdd");
  Command(CLIENT_CUSTOMMSG_GUILD, {int(SUB_CUSTOMMSG_REQUEST_QUIT_GUILD)});
  EXPECT_EQ(Sum("AtkAdd"), taught - 14);
}

TEST_F(StrengthTest, TheBestWeaponCountsInEveryStyle) {
  constexpr int fan = 20000002, goodFan = 20000312, poorStaff = 20000016, sword = 1001, moonFan = 1002, staff = 1003;
  const auto inHand = [&] { return Ask([](Player& p) { return p.Bag(sandbox::Worn).At(1)->configId; }); };
  With([](Player& p) { p.Bag(sandbox::Weapons).PutAt(2, fan); });
  Say("style " + std::to_string(sword));
  const double bySword = Sum("TotalAtkAdd");
  Say("style " + std::to_string(moonFan));
  EXPECT_EQ(inHand(), fan) << "of equals that of his style";
  With([](Player& p) {
    p.Bag(sandbox::Weapons).PutAt(2, goodFan);
    p.Bag(sandbox::Weapons).PutAt(3, poorStaff);
  });
  Say("style " + std::to_string(sword));
  const double byGoodFan = Sum("TotalAtkAdd");
  EXPECT_GT(byGoodFan, bySword + 200) << "which he had kept";
  EXPECT_EQ(inHand(), goodFan) << "where all look for it";
  EXPECT_TRUE(Ask([](Player& p) { return bool(p.Bag(sandbox::Weapons).At(1)); })) << "his sword has a place of its own";
  Say("style " + std::to_string(staff));
  EXPECT_EQ(Sum("TotalAtkAdd"), byGoodFan) << "a poor staff makes nobody weaker";
}

TEST_F(StrengthTest, ARaisedSkillStrikesAndHealsHarder) {
  constexpr int ring = 110112, casts = 6;
  Say("fight off");
  auto strike = [&](int level) {  // returns the damage of all casts together
    double taken = 0;
    With([&](Player& p) { p.Record("faction_skill_rec").Set(p.Record("faction_skill_rec").Find(1, ring), 2, level); });
    for (int i = 0; i < casts; ++i) {
      int64_t foe = 0;
      constexpr int64_t health = 1'000'000'000;
      With([&](Player& p) {
        Ref<sandbox::SceneObject> wolf = p.scene->Add("trial_wolf", p.at + Vec3(1.5f, 0, 0));
        wolf->Set({{"MaxHP", health}, {"HP", health}});
        foe = wolf->id;
        sandbox::Cast::Begin(p, ring, {wolf});
      });
      Until([&] { return Ask([](Player& p) { return sandbox::CastOf(p) == nullptr; }) != 0; });
      With([&](Player& p) {
        Ref<sandbox::SceneObject> wolf = p.scene->Find(foe);
        taken += double(health - wolf->Get(prop::HP));
        p.scene->Remove(wolf);
      });
    }
    return taken;
  };
  const double first = strike(1), highest = strike(20);
  EXPECT_GT(highest, 2 * first);
}

TEST_F(StrengthTest, CourageIsOnTheBlowAndTeaOnBeasts) {
  With([](Player& p) {
    const Ref<sandbox::SceneObject> foe = p.scene->Add("trial_wolf", p.at + Vec3(3, 0, 0));
    sandbox::TakeCourage(p, 0.5f);
    EXPECT_DOUBLE_EQ(sandbox::FightsIn(*p.scene.Get()).edge(p, *foe), 1.5);
    EXPECT_EQ(sandbox::FightsIn(*p.scene.Get()).edge(*foe, p), 1) << "it has taken none";
    p.scene->Remove(foe);

    p.Set(prop::MonsterExpRateAdd, 1);
    const int64_t before = p.Get(prop::PlayerExp);
    sandbox::GainExperience(p, 10);
    EXPECT_EQ(p.Get(prop::PlayerExp), before + 10);
  });
}

// Players dismantle gear whose grade isn't better than that of the worn piece, so the grade must be right.
TEST_F(StrengthTest, APieceIsAsGoodAsWhatGoesWithIt) {
  constexpr int robe = 20000305, place = 4;
  Say("wear " + std::to_string(robe));
  With([](Player& p) {
    Item& worn = *p.Bag(sandbox::Worn).At(place);
    const std::tuple<const char*, bool, std::function<void()>> works[] = {
        {"battle essence", true, [&] { worn.Set(prop::insp_level, 11); }},
        {"refining", true, [&] { worn.Set(prop::godw_lvl, 5); }},
        {"a washed line", true, [&] { worn.Record("wash_rec").Add({0, 107, 500}); }},
        {"luck", true, [&] { worn.Record("legend_rec").Add({1, 107280}); }},
        {"a gem, which stays in it", true, [&] { worn.Set(prop::Jewel0, 20300012); }},
        {"the level of its place", false, [&] { Says("cell me part_level_rec 3 4 50")(p); }},
    };
    for (auto& [name, counts, work] : works) {
      const int before = worn.Get(prop::Grade);
      work();
      Grow(p);
      EXPECT_EQ(worn.Get(prop::Grade) > before, counts) << name;
    }
  });
}
