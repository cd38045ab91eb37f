/*
 * Plays pets, allies and mounts through a real client against a server in the same process.
 * Command sends a request, Say gives the server an order, and Until goes on until an effect shows.
 * SlotOf and MainPlayer read the client's copy, while With reaches the server's own player. A test
 * therefore waits until the client knows a thing before it names its place in a request, and
 * checks on the server whatever the client might not have heard of yet.
 */
#include "properties/role.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "tests/sandbox/played.h"

// Pets, allies and mounts on the server. Scripts in tests/play test their screens.

static int SlotOf(int view, int id) {
  // The result is -1 when the client doesn't know the container yet, and also when the thing isn't
  // in it. Tests wait for a place above 0 and so cover both.
  Ref<NetView> box = PlayedTest::Bag(view);
  return box ? box->IndexOf(box->GetViewObjectByID(id)) : -1;
}

TEST_F(PlayedTest, KeepsakesGoOntoAnAllyAndComeBack) {
  constexpr int allies = 17, mapmaker = 20302001, tiara = 20287082, dress = 20005101;
  Say("item " + std::to_string(tiara));
  Until([&] { return SlotOf(6, tiara) > 0 && SlotOf(allies, mapmaker) > 0; });
  Ref<NetObject> ally = Bag(allies)->GetViewObjectByID(mapmaker);
  auto attack = [&] {
    double now = 0;
    With([&](sandbox::Player& p) { now = sandbox::Total(p, "Atk"); });
    return now;
  };
  // Grow runs before the first measurement, so that nothing it changes can be taken for an effect
  // of the tiara.
  With(sandbox::Grow);
  const double before = attack();
  Command(CLIENT_CUSTOMMSG_PUT_ON_GROWTH_EQUIP, {allies, SlotOf(allies, mapmaker), SlotOf(6, tiara)});
  Until([&] { return ally->GetRecordRowNum("EquipRec") == 1; });
  EXPECT_EQ(ally->GetRecordValue("EquipRec", 0, 0).GetInt(), 2);
  EXPECT_EQ(SlotOf(6, tiara), -1);
  EXPECT_GT(attack(), before);
  // The tiara is named by its id here, while the dress below is named by its place.
  Command(CLIENT_CUSTOMMSG_TAKE_OFF_GROWTH_EQUIP, {allies, SlotOf(allies, mapmaker), tiara});
  Until([&] { return SlotOf(6, tiara) > 0; });
  EXPECT_EQ(ally->GetRecordRowNum("EquipRec"), 0);
  // The attack must return to exactly its old value. A rest would let the player gain strength by
  // putting the tiara on and off.
  EXPECT_EQ(attack(), before);

  // A dress lies in a container of its own. Small numbers in the request mean its places.
  Say("item " + std::to_string(dress));
  Until([&] { return SlotOf(6, dress) > 0; });
  Command(CLIENT_CUSTOMMSG_PUT_ON_GROWTH_EQUIP, {allies, SlotOf(allies, mapmaker), SlotOf(6, dress)});
  Until([&] { return SlotOf(25, dress) == 1; });
  Command(CLIENT_CUSTOMMSG_TAKE_OFF_GROWTH_EQUIP, {allies, SlotOf(allies, mapmaker), 1});
  Until([&] { return SlotOf(6, dress) > 0; });
}

TEST_F(PlayedTest, NobodyTakesAlongWhatIsNotHis) {
  Until([&] { return SlotOf(18, 20301002) > 0 && SlotOf(17, 20302001) > 0; });
  // The player already has a pet and a mount with him. The requests below must leave these two as
  // they are, so they are noted first.
  const int pet = MainPlayer()->Get(prop::CutePet), mount = MainPlayer()->Get(prop::MountFacadeCfgId);
  Command(CLIENT_CUSTOMMSG_GROWTH_BATTLE, {SlotOf(18, 20301002)});
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {17, SlotOf(17, 20302001), 16, 1});
  // The next two name a place that can't exist and a container that holds no companions. Neither
  // may bring a companion or stop the server.
  Command(CLIENT_CUSTOMMSG_ACTIVE_COMMON_GROWTH, {17, -1});
  Command(CLIENT_CUSTOMMSG_ACTIVE_COMMON_GROWTH, {6, 1});
  Command(CLIENT_CUSTOMMSG_SWITCH_MOUNT, {15, 1, 20401004});
  Command(CLIENT_CUSTOMMSG_REQ_USE_MOUNT_SKIN, {20402001});
  Command(CLIENT_CUSTOMMSG_LEARN_MOUNT_SKILL, {140013});
  Say("item 20210001");  // the server has answered all requests before this arrives
  Until([&] { return SlotOf(6, 20210001) > 0; });
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::CutePet), pet);
    EXPECT_EQ(p.Get(prop::FightPet), 0);
    EXPECT_EQ(p.Get(prop::MountFacadeCfgId), mount);
    // Container 20 holds the skills that were learned, so it must be empty after the refused mount
    // skill.
    EXPECT_TRUE(p.Bag(20).Items().empty());
  });
}

// Over a slow connection the player goes on raising an ally, while another one has taken her place.
TEST_F(PlayedTest, APresentGoesToTheAllyWhomThePlayerSees) {
  constexpr int fighting = 16, atRest = 17, mapmaker = 20302001, other = 20302002;
  Until([&] { return SlotOf(atRest, mapmaker) > 0 && SlotOf(atRest, other) > 0; });
  for (int ally : {mapmaker, other}) Say("raise " + std::to_string(ally) + " 3");
  // The mapmaker must be fighting first, so that the other ally's move below is an exchange and
  // sends her back to rest.
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {atRest, SlotOf(atRest, mapmaker), fighting, 1});
  Until([&] { return SlotOf(fighting, mapmaker) > 0; });
  Say("item 20272022 50");  // the food of allies
  Say("delay 500");
  for (int frames = 0; frames < 20; ++frames) client.Frame();  // by then the client would know both allies' places
  // The place is read from the client's copy before the exchange, because that is what the player
  // has on the screen.
  const int place = SlotOf(atRest, other);
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {atRest, place, fighting, 1});
  // On the server the exchange has put the mapmaker into `place`, while the client still shows the
  // other ally there. The food is meant for the one whom the player saw, so the mapmaker's
  // experience must stay at 0.
  Command(CLIENT_CUSTOMMSG_ACTIVE_COMMON_GROWTH, {atRest, place});
  With([&](sandbox::Player& p) { EXPECT_EQ(p.Bag(atRest).Find(mapmaker)->Get(prop::Exp), 0); });
}

// With several levels at once, the functions open without an announcement. Their companions come all the same.
TEST_F(PlayedTest, TheFirstCompanionsComeAlsoWithSeveralLevelsAtOnce) {
  constexpr int pets = 18, allies = 17, otter = 20301002, mapmaker = 20302001;
  // Level 0 stands for a missing container or companion, so waiting for level 1 also waits for
  // their arrival.
  auto level = [](int view, int id) {
    Ref<NetObject> who = Bag(view) ? Bag(view)->GetViewObjectByID(id) : nullptr;
    return who ? who->Get(prop::Level) : 0;
  };
  Until([&] { return level(pets, otter) == 1 && level(allies, mapmaker) == 1; });
  Say("set Level 20");
  Until([&] { return level(pets, otter) == 2 && level(allies, mapmaker) == 2; });
}
TEST_F(PlayedTest, ATimedPetStaysForThreeDaysMore) {
  constexpr int otter = 20301002, snowFox = 20301005, lantern = 20287059;
  constexpr int64_t day = 86'400'000;
  Until([&] { return SlotOf(18, snowFox) > 0; });
  Say("item " + std::to_string(lantern) + " 1");
  Say("item " + std::to_string(lantern) + " 1");
  With([&](sandbox::Player& p) {
    // Each lantern is worth three days, and the second adds to the end of the first: 6 days from
    // now and not 3. An hour of tolerance covers the time that passes in the test.
    EXPECT_NEAR(
        double(p.Bag(18).Find(snowFox)->Get(prop::EnableTime) - p.world.Now()), double(6 * day), double(day) / 24);
    EXPECT_EQ(p.Bag().Count(lantern), 0);
    EXPECT_GT(p.Bag(18).Find(snowFox)->Get(prop::FightPower), 0);
    // The fox goes along with the player when its time ends, so the server has to find another pet
    // for him.
    p.Set(prop::CutePet, snowFox);
  });
  Say("raise " + std::to_string(otter) + " 5");
  // The clock takes seconds: 518400 for the six days, and one more to be past the end.
  Say("clock " + std::to_string(6 * day / 1000 + 1));
  client.Frame();
  With([&](sandbox::Player& p) {
    // The pet isn't removed when its time is over. It keeps its place and level and only stops
    // adding strength.
    EXPECT_EQ(p.Bag(18).Find(snowFox)->Get(prop::Level), 1);
    EXPECT_EQ(p.Bag(18).Find(snowFox)->Get(prop::FightPower), 0);
    EXPECT_EQ(p.Get(prop::CutePet), otter) << "one of his own comes along again";
  });
}

TEST_F(PlayedTest, AnAllyHelpsHerMasterAndHerDeedsAreHis) {
  constexpr int mapmaker = 20302001;
  int64_t wolf = 0;
  Until([&] { return SlotOf(17, mapmaker) > 0; });
  Say("raise " + std::to_string(mapmaker) + " 3");
  Command(CLIENT_CUSTOMMSG_MOVEITEM, {17, SlotOf(17, mapmaker), 16, 1});
  Until([&] { return MainPlayer()->Get(prop::FightPet) == mapmaker; });
  With([&](sandbox::Player& p) {
    EXPECT_GT(p.Real(prop::AtkMul), 0);  // from her first skill
    // The wolf stands near the player, has little health and is angry with him. He never strikes,
    // so the experience below can only come from his ally's blow.
    Ref<sandbox::SceneObject> who = p.scene->Add("ridge_wolf", p.at + Vec3(4, 0, 0));
    wolf = who->id;
    who->Set(prop::HP, 60);
    sandbox::Anger(*who, p, 1);  // the player doesn't attack
  });
  Until([&] { return MainPlayer()->Get(prop::PlayerExp) > 0; });
  With([&](sandbox::Player& p) {
    for (auto& who : p.scene->Objects()) {
      // The ally must not be a target herself.
      EXPECT_FALSE(who->configId == mapmaker && sandbox::CanBeHurt(*who));
      // The wolf may already have been removed from the scene. Only if it is still there must it
      // be dead.
      EXPECT_TRUE(who->id != wolf || who->Get(prop::Dead));
    }
  });
}

TEST_F(PlayedTest, AlliesLearnFromPiecesThatNobodyWillMiss) {
  constexpr int mapmaker = 20302001, robe = 20000054;
  Until([&] { return SlotOf(17, mapmaker) > 0; });
  Say("raise " + std::to_string(mapmaker) + " 3");
  Say("item " + std::to_string(robe));
  Say("item " + std::to_string(robe));
  // One of the two robes gets a jewel. Both are offered below, but only the plain one may be used
  // up, so one robe is left.
  With([](sandbox::Player& p) { p.Bag().Find(robe)->Set(prop::Jewel0, 20230001); });
  Until([&] { return SlotOf(6, robe) > 0; });
  const int first = SlotOf(6, robe);
  EXPECT_EQ(
      Hears(SERVER_CUSTOMMSG_GROWTH_OBJECT_UPGRADE_RESULT,
          [&] { Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_OBJECT, {17, SlotOf(17, mapmaker), 2, first, first + 1}); }),
      "1");
  EXPECT_GT(MainPlayer()->Get(prop::BeautyUpExp), 0);
  With([&](sandbox::Player& p) { EXPECT_EQ(p.Bag().Count(robe), 1); });

  // Allies' skills need an ally with a high enough level, and notes.
  constexpr int shortCuts = 133011, highWater = 133041;
  // Sent before the notes are given, so it must teach nothing. Once the notes have arrived, this
  // request has been answered.
  Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, {shortCuts});
  Say("item 20287061 2");
  Until([&] { return SlotOf(6, 20287061) > 0; });
  With([](sandbox::Player& p) { EXPECT_EQ(p.Bag(20).Count(shortCuts), 0); });
  // This skill must be refused although there are notes now. The single entry at the end shows
  // that only the valid request was carried out.
  Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, {highWater + 1});
  Command(CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, {shortCuts});
  Until([&] { return SlotOf(20, shortCuts) > 0; });
  With([](sandbox::Player& p) { EXPECT_EQ(p.Bag(20).Items().size(), 1u); });
}

TEST_F(PlayedTest, MountsAreFasterThanFeet) {
  With([](sandbox::Player& p) {
    const double onFoot = sandbox::SpeedOf(p);
    sandbox::Ride(p, true);
    EXPECT_GT(sandbox::SpeedOf(p), onFoot + 1);
    sandbox::Ride(p, false);
    // Getting off must restore the speed exactly, or repeated riding would change it bit by bit.
    EXPECT_EQ(sandbox::SpeedOf(p), onFoot);
  });
}

// Two quick taps send the same request twice.
TEST_F(PlayedTest, NobodyPaysForALevelThatHeHas) {
  constexpr int pets = 18, taught = 20, reedOtter = 20301002, book = 20287061, mountBook = 20287021;
  Until([&] { return SlotOf(17, 20302001) > 0 && SlotOf(pets, reedOtter) > 0; });
  // Hands the request straight to the server's Answer. Nothing can reach the client between two
  // calls, just as with two taps in quick succession.
  auto learn = [](sandbox::Player& p, CLIENT_CUSTOM_MESSAGE_ENUM command, std::vector<Variant> args) {
    sandbox::Answer(p, command, sandbox::Args(args));
  };
  With([&](sandbox::Player& p) {
    p.Bag().Put(book, 10);
    p.Bag().Put(mountBook, 10);
    // Each skill is asked for three times with books to spare, and still leaves a single entry:
    // two skills, two entries.
    for (int i = 0; i < 3; ++i) {
      learn(p, CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, {133011});
      learn(p, CLIENT_CUSTOMMSG_LEARN_MOUNT_SKILL, {140011});
    }
    EXPECT_EQ(p.Bag(taught).Items().size(), 2u) << "the second level of each, and the first of none";
    learn(p, CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, {pets, p.Bag(pets).Find(reedOtter)->slot, 130032});
    EXPECT_EQ(p.Bag(pets).Find(reedOtter)->Record("PassiveSkillRec").Count(), 0)
        << "nobody begins with the second level";
  });
  Say("raise " + std::to_string(reedOtter) + " 5");  // opens two skills
  With([&](sandbox::Player& p) {
    Ref<sandbox::Item> otter = p.Bag(pets).Find(reedOtter);
    const int books = p.Bag().Count(book);
    // The first request pays one book. The two that repeat it find the level already reached and
    // must cost nothing.
    for (int i = 0; i < 3; ++i) learn(p, CLIENT_CUSTOMMSG_UPGRADE_GROWTH_SKILL, {pets, otter->slot, 130021});
    EXPECT_EQ(otter->Record("PassiveSkillRec").Count(), 2);
    EXPECT_EQ(p.Bag().Count(book), books - 1);
  });
}
