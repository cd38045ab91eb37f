// What happens in the server's world, as one client sees it.
#include <gtest/gtest.h>

#include "base/text.h"
#include "records/mounts.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/containers.h"
#include "sandbox/world/given_time.h"
#include "sandbox/world/look_again.h"
#include "sandbox/world/world.h"
#include "tests/sandbox/wire_client.h"
#include "tests/until.h"

namespace {
using namespace sandbox;

class WorldTest : public testing::Test {
 protected:
  void SetUp() override {
    li.Login("li", "1");
    li.Create("Li");
    li.Enter("Li");
    bool isShown = false;
    ASSERT_TRUE(Comes([&] { return With([&](Player& p) { isShown = p.IsShown(); }), isShown; }));
  }

  std::string Await(SERVER_CUSTOM_MESSAGE_ENUM number) { return li.Await(number); }
  void With(std::function<void(Player&)> step) {
    server.With([&](World& world) { step(*world.accounts.Role("Li")); });
  }

  SandboxServer server{{.games = 1}};  // the clock stands still, except for the server command "clock"
  WireClient li{server.Port()};
};

TEST_F(WorldTest, PeopleWalkTheirRounds) {
  int64_t guard = 0;
  With([&](Player& p) {
    for (auto& object : p.scene->Objects())
      if (object->configId == 5005) guard = object->id;
  });
  std::string before, now;
  for (std::string* move : {&before, &now}) {
    server.Say("clock 1");
    while (!move->starts_with(std::to_string(guard) + " ")) ASSERT_NE(*move = Await(SERVER_CUSTOMMSG_MOVE), "");
  }
  EXPECT_NE(before, now);
}

// The player's own client gets these, too, because only the server decides where they end.
TEST_F(WorldTest, SomeMovementsHappenToPlayers) {
  const std::string id = server.Say("id") + " ";
  auto own = [&](SERVER_CUSTOM_MESSAGE_ENUM message) {
    std::string values = Await(message);
    while (!values.empty() && !values.starts_with(id)) values = Await(message);
    return values.substr(std::min(values.size(), id.size()));
  };
  server.Say("put 60 40");
  EXPECT_TRUE(own(SERVER_CUSTOMMSG_RELOCATE).starts_with("3 60 "));
  EXPECT_EQ(server.Say("carry me Hitback 64 40 55"), "");
  const std::string pushed = own(SERVER_CUSTOMMSG_MOVE);
  EXPECT_TRUE(pushed.starts_with("4 1 x:64 ") && pushed.ends_with(" z:40 55 ")) << pushed;
  server.Say("carry me Fly_Move 60 40");
  EXPECT_TRUE(own(SERVER_CUSTOMMSG_MOVE).starts_with("4 8 x:60 "));
  li.Command(CLIENT_CUSTOMMSG_PICK_ACTION, {0});
  EXPECT_EQ(own(SERVER_CUSTOMMSG_MOVE), "6 ");
  li.Command(CLIENT_CUSTOMMSG_PICK_ACTION, {1});
  EXPECT_TRUE(own(SERVER_CUSTOMMSG_MOVE).starts_with("0 x:60 "));
  server.Say("open ridBtn");  // otherwise riding opens with a level
  for (int rides : {1, 0}) {
    li.Command(CLIENT_CUSTOMMSG_RIDE_MOUNT, {rides});
    ASSERT_TRUE(li.Await(StocObjectProperty));
    EXPECT_EQ(server.Say("get MountFacadeState"), std::to_string(rides));
  }
}

// Each pair is a start of the server: the day of the machine's clock, and the day in the world.
TEST_F(WorldTest, AClockThatIsWrongForOneVisitChangesNothing) {
  constexpr int never = -5000;
  struct Visit {
    int clock, day;
  } visits[] = {{30, 30}, {89, 89}, {90, 90},  // the player was on a journey
      {90 + 365, 91}, {91, 91}, {92, 92},                                     // a year ahead
      {92 - 60, 92}, {92, 92}, {93, 93},                                      // behind
      {never, 93}, {never, 93}, {94, 94},                                     // not set yet
      {94 + 200, 95}, {94 + 201, 94 + 201},                                   // the player was really away that long
      {100, 94 + 201}, {101, 101}, {102, 102}};                               // the clock was wrong until now
  int told = 0;
  int64_t first = 0;
  With([&](Player& p) { first = p.world.day; });
  EXPECT_EQ(server.Say("vip 4 400"), "");
  for (auto [clock, day] : visits) {
    server.Say("clock " + std::to_string((clock - std::exchange(told, clock)) * 86'400));
    With([&, day = day](Player& p) {
      EXPECT_EQ(p.world.day - first, day) << "on day " << told;
      EXPECT_EQ(p.day, p.world.day) << "on day " << told;
      EXPECT_EQ(p.world.DaysOpen(), 1 + day) << "on day " << told;
    });
  }
  EXPECT_GE(std::stoi(server.Say("get VIPLevel")), 4);
}

// Players who come back after months buy things for a few days. These must not end the next noon.
TEST_F(WorldTest, AClockSetByATimeServerIsBelievedAtOnce) {
  int64_t first = 0;
  With([&](Player& p) { first = p.world.day; });
  SetClockSure(true);
  server.Say("clock " + std::to_string(200 * 86'400));
  With([&](Player& p) { EXPECT_EQ(p.world.day - first, 200); });
  SetClockSure(false);
}

TEST_F(WorldTest, StepsKeepTheirTimeWhenADoubtedDayIsBelieved) {
  constexpr int day = 86'400;
  server.Say("clock " + std::to_string(200 * day));
  bool hasCome = false;
  With([&](Player& p) { p.world.After(30 * day, {&p, [&] { hasCome = true; }}); });
  for (bool comes : {false, true}) {
    server.Say("clock " + std::to_string(comes ? 30 * day : day));
    With([&](Player&) { EXPECT_EQ(hasCome, comes); });
  }
}

// A clock that is a month ahead could mean a journey. What ended by it must come back once the clock was right for a
// day.
TEST_F(WorldTest, WhatEndedByAWrongClockComesBack) {
  constexpr int day = 86'400, month = 32 * day;
  constexpr int crane = 20402003, fox = 20301005;  // the fox stays three days for each of its items
  for (const char* words : {"vip 4 30", "title 101 30", "give 20287059 10"}) EXPECT_EQ(server.Say(words), "") << words;
  With([](Player& p) { MountSkins::Of(p).Put({.skin = crane, .activated = p.world.Now()}); });
  auto has = [&] {
    std::string all;
    With([&](Player& p) {
      all = Format("{0} {1} {2} {3}",
          {p.Get(prop::VIPLevel), p.Bag(Pets).Find(fox)->Get(prop::Level), p.Record("title_rec").Count(),
              MountSkins::Of(p).Count()});
    });
    return all;
  };
  EXPECT_EQ(has(), "4 2 1 1");
  for (int seconds : {month, 0, -month, day}) {
    server.Say("clock " + std::to_string(seconds));
    With([](Player& p) { SceneEntered(p); });
  }
  server.Say("id");
  EXPECT_EQ(has(), "4 2 1 1");
  server.Say("clock " + std::to_string(month));
  server.Say("id");
  EXPECT_TRUE(has().ends_with(" 1 0 0")) << has();
}

TEST_F(WorldTest, NobodyArrivesInSomebodyElse) {
  WireClient mei{server.Port()};
  mei.Login("mei", "1");
  mei.Create("Mei");
  mei.Enter("Mei");
  With([](Player& p) { EXPECT_GT(glm::distance(p.at, p.world.accounts.Role("Mei")->at), 1); });
}

TEST_F(WorldTest, AWayLeadsToTheNextPlace) {
  With([](Player& p) {
    const Place::Way& way = p.scene->place.ways.front();
    p.Relocate(way.at + Vec3(way.radius + 1, 0, 0), 0);
  });
  auto walk = [&](float besideWay) {
    Vec3 at(0);
    With([&](Player& p) { at = p.scene->place.ways.front().at + Vec3(besideWay, 0, 0); });
    li.Command(CLIENT_CUSTOMMSG_REQUEST_MOVE, {0, at.x, at.y, at.z, 0.0, true});
  };
  walk(4);
  walk(1);
  Ref<NetReceiver> entered = li.Await(StocEnterScene);
  ASSERT_TRUE(entered);
  EXPECT_EQ(Read<EnterSceneMessage>(*entered).scene, 1002);
}

// At the gate of the Cloud Stair, a player of level 10 is warned, and only goes on after staying there.
TEST_F(WorldTest, WhoIsTooWeakForAPlaceIsToldBefore) {
  auto enter = [&] {
    Ref<NetReceiver> entered = li.Await(StocEnterScene);
    li.Send(Write(ReadyRequest()));
    return entered ? Read<EnterSceneMessage>(*entered).scene : 0;
  };
  auto stand = [&](float besideWay) {
    Vec3 at(0);
    With([&](Player& p) {
      for (const Place::Way& way : p.scene->place.ways)
        if (way.to == "cloud_stair") at = way.at + Vec3(0, 0, besideWay);
    });
    li.Command(CLIENT_CUSTOMMSG_REQUEST_MOVE, {0, at.x, at.y, at.z, 0.0, true});
  };
  server.Say("set Level 10");
  server.Say("scene 1002");
  ASSERT_EQ(enter(), 1002);
  const std::string told = "2 way_is_hard minmap_name_1007 14 ";
  stand(0);
  EXPECT_EQ(Await(SERVER_CUSTOMMSG_SYSINFO), told);
  stand(-9);
  server.Say("clock 10");
  With([](Player& p) { EXPECT_EQ(p.scene->row.id, 1002); });
  stand(0);
  EXPECT_EQ(Await(SERVER_CUSTOMMSG_SYSINFO), told);
  server.Say("clock 10");
  EXPECT_EQ(enter(), 1007);
}

TEST_F(WorldTest, EveryWayHasItsSceneAndEverybodyHisRow) {
  server.With([](World& world) {
    auto& tables = world.tables;
    for (auto& [name, place] : tables.places) {
      for (auto& way : place.ways)
        EXPECT_TRUE(std::ranges::any_of(tables.scenes,
            [&](auto& scene) {
          return scene.second.place == way.to && scene.second.kind == SceneRow::World;
        })) << name
            << " leads to " << way.to;
      for (auto& person : place.people) EXPECT_TRUE(tables.npcs.contains(person.name)) << name << ": " << person.name;
      for (auto& monsters : place.monsters)
        EXPECT_TRUE(tables.npcs.contains(monsters.name)) << name << ": " << monsters.name;
    }
  });
}

// Clients find the ground only within two metres of the height that the server sends.
TEST_F(WorldTest, APlaceOfTheStoryIsAsHighAsItself) {
  server.With([](World& world) {
    auto& places = world.tables.places;
    const Place &terraces = places.at("lost_terraces"), &inStory = places.at("story/lost_terraces");
    for (auto& spawn : terraces.spawns)
      EXPECT_NEAR(inStory.OnGround(spawn.at.x, spawn.at.z).y, spawn.at.y, 1.5f) << spawn.name;
  });
}

TEST_F(WorldTest, AnInstanceLastsAsLongAsItsPlayers) {
  With([](Player& p) {
    p.Enter(2001);
    sandbox::Scene& scene = *p.scene.Get();
    scene.Set(prop::EventID, 7);
    scene.After(600, [](sandbox::Scene& later) { later.Send(SERVER_CUSTOMMSG_CLONE_FINISH_TIME, {10}); });
  });
  ASSERT_TRUE(li.Await(StocSceneProperty));
  server.Say("clock 601");
  EXPECT_EQ(Await(SERVER_CUSTOMMSG_CLONE_FINISH_TIME), "10 ");

  Weak<sandbox::Scene> instance;
  With([&](Player& p) {
    instance = p.scene;
    p.Back();
    EXPECT_EQ(p.scene->row.id, 1001);
    EXPECT_EQ(p.world.Scenes().size(), 1u);
  });
  EXPECT_FALSE(instance);
}

static int64_t end = 0;
static int early = 0, inTime = 0;
// An exception ends one call of a repeated step. The next calls come all the same.
TEST_F(WorldTest, WhatComesAgainOutlivesAMistake) {
  static int ofWorld, ofScene;
  ofWorld = ofScene = 0;
  server.With([](World& world) {
    world.accounts.Role("Li")->scene->Every(1, [](sandbox::Scene&) {
      if (++ofScene == 2) throw std::runtime_error("a mistake in a scene");
      return ofScene < 4;  // returns false in the end
    });
    for (int twice = 0; twice < 2; ++twice)
      world.Every(1, [](World&) {
        if (++ofWorld == 2) throw std::runtime_error("a mistake in the world");
      });
  });
  for (int second = 0; second < 6; ++second) server.Say("clock 1");
  EXPECT_EQ(ofScene, 4);
  EXPECT_GE(ofWorld, 6);
}

TEST_F(WorldTest, WhatEndsIsLookedAtOnceAndNotBefore) {
  With([](Player& p) {
    end = p.world.Now() + 1001;
    for (int scene = 0; scene < 3; ++scene)
      LookAgain(p, end, [](Player& his) { ++(his.world.Now() < end ? early : inTime); });
  });
  for (int second = 0; second < 2; ++second) {
    server.Say("clock 1");
    With([](Player&) { EXPECT_EQ(early, 0); });
  }
  bool hasLooked = false;
  EXPECT_TRUE(Comes([&] { return With([&](Player&) { hasLooked = inTime == 1; }), hasLooked; }));
}

TEST_F(WorldTest, ATidyBagHoldsWhatItHeld) {
  With([](Player& p) {
    constexpr int potion = 20210001, map = 20210041, most = 99;
    for (auto& [place, thing] : std::map(p.Bag().Items())) p.Bag().Remove(place);
    for (auto [place, thing, amount] : {std::tuple(9, potion, 60), {3, map, 5}, {5, potion, 50}, {7, potion, 70}})
      p.Bag().PutAt(place, thing, amount);
    p.Bag().Sort();
    std::vector<std::pair<int, int>> held;
    for (auto& [place, thing] : p.Bag().Items()) held.emplace_back(thing->configId, thing->Amount());
    EXPECT_EQ(held, (std::vector<std::pair<int, int>>{{potion, most}, {potion, 180 - most}, {map, 5}}));
  });
}

TEST_F(WorldTest, LongRecordsTravelInParts) {
  std::vector<RecordRow> rows;
  for (int i = 0; i < 500; ++i) rows.push_back({i, "a lot with a rather long name " + std::to_string(i)});
  int received = 0, before = 0;
  With([&](Player& p) {
    p.SendVirtualRecord("vir_auction_rec", rows);
    before = int(p.Record("quick_language_rec").Count());
    p.Record("quick_language_rec").AddRows(rows);
  });
  // Skips messages about other records, which come at the beginning.
  auto next = [&](SERVER_CUSTOM_MESSAGE_ENUM message) {
    std::string values = Await(message);
    while (!values.empty() && !values.starts_with("vir_auction_rec ")) values = Await(message);
    return values;
  };
  EXPECT_EQ(next(SERVER_CUSTOMMSG_VIRTUAL_RECORD_CLEAR), "vir_auction_rec ");
  EXPECT_TRUE(next(SERVER_CUSTOMMSG_VIRTUAL_RECORD_ADD)
          .starts_with("vir_auction_rec 0 2 0 a lot with a rather long name 0 1 "));
  EXPECT_EQ(next(SERVER_CUSTOMMSG_VIRTUAL_RECORD_FINISH), "vir_auction_rec 500 2 ");
  while (received < 500) {
    Ref<NetReceiver> message = li.Await(StocCpRecordAddRow);
    ASSERT_TRUE(message);
    auto added = Read<RecordAddRowMessage>(*message);
    EXPECT_EQ(added.row, before + received);
    received += added.rowCount;
  }
}

TEST_F(WorldTest, MistakesOfAFeatureChangeNothing) {
  With([](Player& p) {
    EXPECT_THROW(p.Set({{"Level", 5}, {"Levle", 6}}), std::runtime_error);
    EXPECT_EQ(p.Get(prop::Level), 1);
    EXPECT_THROW(p.Record("frend_rec"), std::runtime_error);
    EXPECT_THROW(p.Set(prop::Name, std::string(20'000, 'x')), std::runtime_error);
    EXPECT_FALSE(p.Bag().PutAt(1000, 1));
    EXPECT_FALSE(p.Bag().Take(1));
  });
  EXPECT_EQ(server.Say("set Levle 3"),
      "failed: no properties.tsv of content/sandbox has \"Levle\"; the nearest is \"Level\"");
}
}  // namespace
