// Accounts, characters and states of features survive a restart of the server.
#include <gtest/gtest.h>

#include <filesystem>
#include <nlohmann/json.hpp>
#include <optional>

#include "base/log.h"
#include "base/text.h"
#include "core/config/config_manager.h"
#include "platform/device/files.h"
#include "platform/device/http_client.h"
#include "properties/bosses.h"
#include "properties/daily.h"
#include "properties/fishing.h"
#include "properties/marriage.h"
#include "properties/rankings.h"
#include "properties/role.h"
#include "properties/season_pass.h"
#include "properties/trials.h"
#include "records/finds.h"
#include "records/friends.h"
#include "records/scenes.h"
#include "records/shop.h"
#include "records/weddings.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/regulars.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/marriage/weddings.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/answers/vip/vip.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/world.h"
#include "tables/finds.h"
#include "tables/named.h"
#include "tests/sandbox/wire_client.h"
#include "tests/until.h"

namespace sandbox {
namespace {

struct Star {
  FIELD(int, level);
  FIELD(std::string, name);
};
struct Stars {
  FIELD(int, count);
  FIELD(std::vector<std::string>, names);
  FIELD(ById<Star>, known);
};

bool IsLit(Player& p, int redPoint) {
  Records points = p.Record("red_point_rec");
  return points.Get(points.Find(0, redPoint), 1).GetInt() > 0;
}

struct SavesTest : testing::Test {
  const std::string folder = testing::TempDir() + "saves";
  std::unique_ptr<SandboxServer> server;
  std::unique_ptr<WireClient> li;

  SavesTest() {
    std::filesystem::remove_all(folder);
    Start();
  }
  void Start() {
    // in the order in which a real player leaves
    li = nullptr;
    server = nullptr;
    server = std::make_unique<SandboxServer>(Settings{.games = 1, .data = folder});
    li = std::make_unique<WireClient>(server->Port());
  }
  void Enter() { ASSERT_TRUE(li->Enter("Li")); }
  void With(const std::function<void(Player&)>& step) {
    server->With([&](World& world) { step(*world.accounts.Role("Li")); });
  }

  // Everything that a client knows of its player, without the object ID.
  std::string Character() {
    std::string lines;
    const std::string object = "object " + server->Say("as Li id") + " ", state = server->Say("as Li state");
    for (std::string_view line : Split(state, '\n'))
      if (line.starts_with(object)) lines += std::string(line.substr(object.size())) + "\n";
      else if (line.starts_with("view")) lines += std::string(line) + "\n";
    return lines;
  }
  std::string RoleFile(int which = 1) { return folder + "/roles/" + std::to_string(FirstGuid + which) + ".json"; }
  void Change(const char* what, const char* with) {
    const std::string text = Files::Read(RoleFile()), changed = ReplaceAll(text, what, with);
    ASSERT_NE(text, changed) << what;
    Files::Write(RoleFile(), changed);
  }
  void Stop() {
    li = nullptr;
    server = nullptr;
  }
  // Changes the player's file while the server is off.
  void Edit(const std::function<void(nlohmann::json&)>& change, int which = 1) {
    Stop();
    auto role = nlohmann::json::parse(Files::Read(RoleFile(which)));
    change(role);
    Files::Write(RoleFile(which), role.dump());
  }
  void Restart() {
    Start();
    li->Login("li", "my secret");
    Enter();
  }
  void Kill(const std::string& saved) {  // as soon as the player's file has these words
    std::string text;
    ASSERT_TRUE(Comes([&] {
      server->Say("clock 6");
      text = Files::Exists(RoleFile()) ? Files::Read(RoleFile()) : "";
      return text.find("plays at") != text.npos && text.find(saved) != text.npos;
    }));
    li = nullptr;
    server = nullptr;
    Files::Write(RoleFile(), text);
    Restart();
  }
  void Live() {
    li->Login("li", "my secret");
    li->Create("Li");
    Enter();
    for (const char* words : {"row me friend_rec Mei 5000000007 3", "row me friend_rec Wen 5000000008 4",
             "set Level 30", "set MoveSpeed 5.25", "set SilentTm 5000000001", "set GuildName \"Her\xC3\xB6ns 5\"",
             "item 20210065 3", "item 20210065 1 17", "item 20210066 700", "take 1 3", "set item:6:2 Color 4",
             "row item:6:2 wash_rec 1 2 3 4", "set view:6 Color 2", "put 62 41"})
      EXPECT_EQ(server->Say(words), "") << words;
  }
};

TEST_F(SavesTest, ACharacterComesBackAsItWas) {
  Live();
  With([](Player& p) {
    p.State<Stars>() = {3, {"a", "b"}, {{7, {2, "c"}}, {-1, {3, "d"}}}};
    p.world.State<Stars>().count = 9;
  });
  const std::string before = Character();
  EXPECT_NE(before.find("SilentTm=5000000001"), before.npos);

  Start();
  EXPECT_EQ(li->Login("li", "his secret"), "error 1");
  EXPECT_EQ(li->Login("li", "my secret"), "roles Li");
  Enter();
  EXPECT_EQ(Character(), before);
  With([](Player& p) {
    EXPECT_EQ(p.at.x, 62);
    EXPECT_EQ(p.at.z, 41);
    EXPECT_EQ(p.scene->row.id, 1001);
    const Stars& stars = p.State<Stars>();
    EXPECT_EQ(stars.count, 3);
    EXPECT_EQ(stars.names.at(1), "b");
    EXPECT_EQ(stars.known.at(-1).name, "d");
    EXPECT_EQ(p.world.State<Stars>().count, 9);
  });
  EXPECT_EQ(li->Create("Mei"), "roles Li Mei");
  With([](Player& p) { EXPECT_EQ(p.world.accounts.Role("Mei")->guid, p.guid + 1); });
  Start();
  EXPECT_EQ(li->Login("li", "my secret"), "roles Li Mei");
  EXPECT_EQ(li->Delete("Mei"), "roles Li");
  Start();
  EXPECT_EQ(li->Login("li", "my secret"), "roles Li");
  for (auto& file : std::filesystem::recursive_directory_iterator(folder))
    EXPECT_TRUE(file.is_directory() || Files::Read(file.path()).find("secret") == std::string::npos) << file;
}

// Buffs of the player continue or end at the next start. Effects of a scene are gone with the scene.
TEST_F(SavesTest, WhatLastsForATimeEndsInTime) {
  constexpr int stunned = 8330002, tea = 210001, freeTry = 22002;
  Live();
  With([](Player& p) {
    AddBuff(p, stunned, 2);
    AddBuff(p, tea, 1800);
    const int64_t soon = p.world.Now() + 1'200'000;
    LengthenVip(p, 1, 1200 / 86'400.0);
    p.State<VipTrial>() = {true, 0};
    p.Set(prop::VIPProbationTime, soon);
    p.Set(NamesOf(Hunt::Skills).lastFree,
        soon - ConfigManager::Get<TreasureCfgLoader>()->IntervalTime(Hunt::Skills) * int64_t(1000));
    for (const char* property : {"PKArea", "Anonymous", "TransmitState"}) p.Set(property, 1);
  });
  Start();
  li->Login("li", "my secret");
  Enter();
  server->Say("clock 3");
  With([](Player& p) {
    for (const char* property : {"CantMove", "PKArea", "Anonymous", "TransmitState"}) EXPECT_EQ(p.Int(property), 0);
    EXPECT_TRUE(Has(p, tea));
    EXPECT_FALSE(Has(p, stunned));
    EXPECT_EQ(p.Get(prop::VIPLevel), 1);
    EXPECT_FALSE(IsLit(p, freeTry));
  });
  server->Say("clock 1800");
  With([](Player& p) {
    EXPECT_FALSE(Has(p, tea));
    EXPECT_EQ(p.Real(prop::MonsterExpRateAdd), 0);
    EXPECT_EQ(p.Get(prop::VIPLevel), 0);
    EXPECT_TRUE(IsLit(p, freeTry));
  });
}

// The files are from a version with other properties, columns and states.
TEST_F(SavesTest, WhatHasChangedCostsItselfAlone) {
  Live();
  With([](Player& p) { p.State<Stars>() = {3, {"a"}, {{7, {2, "c"}}}}; });
  const std::string before = Character();
  li = nullptr;
  server = nullptr;
  Change("\"GuildName\"", "\"GuildsName\"");                   // a property that no longer exists
  Change("\"MoveSpeed\": 5.25", "\"MoveSpeed\": \"quick\"");   // another type
  Change("\"string name\",\n    \"long role\"", "\"long role\",\n    \"string name\"");  // columns in another order
  Change("\"Mei\",\n     5000000007", "5000000007,\n     \"Mei\"");
  Change("\"Wen\",\n     5000000008", "5000000008,\n     \"Wen\"");
  Change("\"wash_rec\"", "\"washed_rec\"");
  Change("\"17\": {", "\"99\": {");                            // a container
  Change("\"count\": 3", "\"amount\": 3");                     // a field of a state
  Change("     2,\n     \"c\"", "     2,\n     5,\n     \"c\"");  // a state with another structure

  ResetLogCounts();
  Start();
  With([](Player& p) { EXPECT_EQ(Friends::Find(p, "Wen")->role, 5000000008); });
  li->Login("li", "my secret");
  Enter();
  const std::string after = Character();
  for (const char* kept : {"Level=30\n", "MoveSpeed=5\n", "view 6/2 Color=4\n", "view 6/2 Amount=700\n"})
    EXPECT_NE(after.find(kept), after.npos) << kept;
  EXPECT_EQ(after.find("GuildName="), after.npos);
  With([](Player& p) {
    const Stars& stars = p.State<Stars>();
    EXPECT_EQ(stars.count, 0);
    EXPECT_EQ(stars.names.at(0), "a");
    EXPECT_TRUE(stars.known.empty());
  });
  EXPECT_EQ(CountedLogs().warnings, 3) << CountedLogs().lastWarning;
}

// The role is saved in between, while no table has these names.
TEST_F(SavesTest, WhatATableLacksForATimeIsThereAfterwards) {
  Live();
  const std::pair<const char*, const char*> names[] = {{"\"GuildName\"", "\"GuildsName\""},
      {"\"friend_rec\"", "\"friends_rec\""}, {"\"wash_rec\"", "\"washed_rec\""}, {"\"6\": {", "\"99\": {"}};
  const auto known = [&] {
    std::string all;
    With([&](Player& p) {
      const Ref<Item> washed = p.Bag().At(2);
      all = Format("{0} {1} {2} {3}",
          {p.Get(prop::GuildName), Friends::Of(p).Count(), p.Bag().Count(20210066),
              washed ? washed->Record("wash_rec").Count() : 0});
    });
    return all;
  };
  const std::string before = known();
  Stop();
  for (auto& [name, other] : names) Change(name, other);
  Restart();
  EXPECT_EQ(known(), " 0 0 0");
  server->Say("set Level 31");
  Stop();
  for (auto& [name, other] : names) Change(other, name);
  Restart();
  EXPECT_EQ(known(), before);
  EXPECT_EQ(server->Say("get Level"), "31");
}

// The file is from a version in which the role was an int, and friends had no names and no guild.
TEST_F(SavesTest, ARecordKeepsItsValuesWhenItsColumnsGrow) {
  Live();
  Edit([](nlohmann::json& role) {
    nlohmann::json& friends = role["records"]["friend_rec"];
    ASSERT_EQ(friends["columns"][1], "long role");
    friends["columns"][1] = "int role";
    friends["columns"].erase(0);
    for (nlohmann::json& row : friends["rows"]) row.erase(0);
  });
  Start();
  With([](Player& p) {
    const auto friends = Friends::Of(p);
    ASSERT_EQ(friends.Count(), 2);
    EXPECT_EQ(friends[0].role, 5000000007);
    EXPECT_EQ(friends[0].name, "");
  });
}

// An update has made the bag smaller by one place.
TEST_F(SavesTest, AFullContainerThatBecomesSmallerKeepsItsItems) {
  constexpr int herb = 20210001;
  Live();
  int places = 0;
  With([&](Player& p) {
    places = p.Bag().capacity;
    for (int slot = 1; slot <= places; ++slot)
      if (!p.Bag().At(slot)) p.Bag().PutAt(slot, herb);
  });
  Edit([&](nlohmann::json& role) {
    nlohmann::json& things = role["views"]["6"]["things"];
    nlohmann::json last = things.back();
    last["slot"] = places + 1;
    last["properties"]["Color"] = 4;
    things.push_back(last);
  });
  for (int start = 0; start < 2; ++start) {
    Restart();
    EXPECT_NE(Character().find(Format("view 6/{0} Color=4", {places + 1})), std::string::npos);
    With([&](Player& p) { EXPECT_EQ(int(p.Bag().Items().size()), places + 1); });
  }
}

// The server is killed at midnight, before it has come to this player.
TEST_F(SavesTest, ADayThatHadNotBegunForAPlayerBeginsAtTheNextStart) {
  Live();
  With([](Player& p) {
    --p.day;
    p.Set(prop::ActiveValue, 20);
  });
  Restart();
  With([](Player& p) { EXPECT_EQ(p.Get(prop::ActiveValue), 0); });
}

// The world is in its 33rd day. It has a red packet of 300 gold, of which 84 are taken, a premium pass that was bought
// for 300 gold, and a player who was stunned for 2 s when the server ended.
TEST_F(SavesTest, AnOlderWorldOpensWithoutLoss) {
  li = nullptr;
  server = nullptr;
  std::filesystem::remove_all(folder);
  std::filesystem::copy("tests/sandbox/older_world", folder, std::filesystem::copy_options::recursive);
  Start();
  server->Say("clock 2764800");
  li->Login("Li", "1");
  Enter();
  server->Say("clock 3");
  With([](Player& p) {
    EXPECT_EQ(p.world.DaysOpen(), 33);
    EXPECT_EQ(p.Get(prop::CantMove), 0);
    EXPECT_EQ(p.Real(prop::MoveSpeedMul), 0);
    EXPECT_EQ(p.Get(prop::VIPLevel), 6);
    EXPECT_EQ(p.Get(prop::SeasonCardBuyState), 0) << "seasons begin on Mondays now: this isn't the one he has paid for";
    EXPECT_EQ(p.Record("title_rec").Count(), 1);
    p.Set(prop::GuideID, 99999);  // a guide that no longer exists
    SceneEntered(p);
    EXPECT_NE(p.Get(prop::GuideID), 99999) << "he would read no further one";
  });
  std::string sent;
  for (int day = 1; day <= 3; ++day) {  // packets of older versions count their days from the first midnight on
    EXPECT_EQ(sent, "");
    server->Say("clock 86400");
    With([&](Player& p) {
      Records letters = p.Record("RecvLetterRec");
      if (const int row = letters.Find(5, "letter_redpacket"); row >= 0) sent = letters.Get(row, 8).GetString();
    });
  }
  EXPECT_NE(sent.find("amount=\"216\""), sent.npos) << "its giver has the rest back";
  EXPECT_EQ(server->Say("as Li get SeasonCardBuyState"), "1");
}

// Only changed roles are written, also when others change a role that is offline.
TEST_F(SavesTest, WhateverChangesSomebodyWhoIsAwayLasts) {
  Live();
  With([](Player& p) { p.Bag().PutAt(90, 20010002); });
  const std::function<void(Player&)> changes[] = {[](Player& p) { p.Set(prop::Level, 31); },
      [](Player& p) { p.Record("friend_rec").Remove(0); }, [](Player& p) { p.Bag().Put(20210001); },
      [](Player& p) { p.Bag().At(90)->Set(prop::Color, 1); }, [](Player& p) { p.Bag().Swap(90, 91); },
      [](Player& p) { p.Bag().Remove(91); }, [](Player& p) { p.State<Stars>().count = 1; }};
  Start();
  for (auto& change : changes) {
    server->Say("clock 6");
    With(change);
    const std::string before = Files::Read(RoleFile());
    Start();
    EXPECT_NE(Files::Read(RoleFile()), before) << &change - changes;
  }
}

// A write of several files counts for all of them, or for none.
TEST_F(SavesTest, AnInterruptedWriteIsFinished) {
  Live();
  li = nullptr;
  server = nullptr;
  const std::string role = RoleFile().substr(folder.size() + 1), text = ReplaceAll(Files::Read(RoleFile()), "30", "31");
  Files::Write(folder + "/unfinished.json", nlohmann::json{{role, text}, {"accounts.json", "{}"}}.dump());
  Start();
  With([](Player& p) { EXPECT_EQ(p.Get(prop::Level), 31); });
  EXPECT_EQ(li->Login("li", "another secret"), "roles Li") << "nobody has signed up";
  EXPECT_FALSE(Files::Exists(folder + "/unfinished.json"));
}

// There is no room on the disk yet for the new file of the second role.
TEST_F(SavesTest, AnInterruptedWriteCountsAlsoWhileTheDiskIsFull) {
  Live();
  server->With([](World& world) {
    world.accounts.Create("mei", 0, "Mei", 1, 0);
    world.accounts.Role("Mei")->Set(prop::Level, 30);
  });
  li = nullptr;
  server = nullptr;
  nlohmann::json texts;
  for (int role : {1, 2}) {
    const std::string file = RoleFile(role);
    texts[file.substr(folder.size() + 1)] = ReplaceAll(Files::Read(file), "\"Level\": 30", "\"Level\": 40");
  }
  Files::Write(folder + "/unfinished.json", texts.dump());
  const std::string obstacle = RoleFile(2) + ".new";
  std::filesystem::create_directory(obstacle);
  const auto levels = [&] {
    std::string all;
    server->With([&](World& world) {
      for (const char* name : {"Li", "Mei"}) all += std::to_string(world.accounts.Role(name)->Get(prop::Level)) + " ";
    });
    return all;
  };
  Start();
  EXPECT_EQ(levels(), "40 40 ");
  std::filesystem::remove(obstacle);
  Start();
  EXPECT_EQ(levels(), "40 40 ");
}

// A save takes several steps, and requests are answered in between. Then the server is killed.
TEST_F(SavesTest, WhatIsGivenDuringASaveIsThereOnce) {
  constexpr int coins = 7;
  auto give = [&](const char* from, const char* to) {
    server->With([&](World& world) {
      if (*from) world.accounts.Role(from)->Add(prop::SprintCoin, -coins);
      world.accounts.Role(to)->Add(prop::SprintCoin, coins);
    });
  };
  server->With([](World& world) {
    for (char letter = 'a'; letter < 'u'; ++letter)
      world.accounts.Create(std::string("friend ") + letter, 0, std::string("Li") + letter, 1, 0);
  });
  give("", "Lit");
  server->Say("clock 6");  // this role is saved now, and Lia in one of the next steps
  give("Lit", "Lia");
  ASSERT_TRUE(Comes([&] {
    server->Say("help");
    return Files::Exists(folder + "/world.json") && !Files::Exists(folder + "/unfinished.json");
  }));
  int64_t all = 0;
  for (const std::string& file : Files::List(folder + "/roles")) {
    const auto role = nlohmann::json::parse(Files::Read(folder + "/roles/" + file));
    all += role["properties"].value("SprintCoin", 0);
  }
  EXPECT_EQ(all, coins);
}

TEST_F(SavesTest, WhoeverPlaysHearsThatNothingCanBeSaved) {
  Live();
  server->With([](World& world) { world.accounts.Create("mei", 0, "Mei", 1, 0); });
  const std::string obstacle = folder + "/unfinished.json.new";
  auto hears = [&](const std::string& expected) {
    for (int i = 0; i < 20; ++i) {
      server->Say("clock 6");
      std::this_thread::sleep_for(std::chrono::milliseconds(5));  // another thread writes the file
    }
    for (std::string text; !(text = li->Await(SERVER_CUSTOMMSG_SYSINFO)).empty();)
      if (text == expected) return true;
    return false;
  };
  ASSERT_TRUE(Comes([&] {  // creates it between two writes
    std::error_code taken;
    return std::filesystem::create_directory(obstacle, taken);
  }));
  server->With([](World& world) { world.accounts.Role("Mei")->Set(prop::Level, 9); });  // offline
  EXPECT_TRUE(hears("2 not_saved "));
  std::filesystem::remove(obstacle);
  server->Say("set Level 31");
  EXPECT_TRUE(hears("2 saved_again "));
  EXPECT_NE(Files::Read(RoleFile()).find("\"Level\": 31"), std::string::npos);
  EXPECT_NE(Files::Read(RoleFile(2)).find("\"Level\": 9"), std::string::npos);
}

TEST_F(SavesTest, NothingCountsAsSavedWithoutAThreadToWriteIt) {
  Live();
  With([&](Player& p) {
    p.Set(prop::Level, 31);
    pthread_attr_t usual, tooMuch;
    pthread_getattr_default_np(&usual);
    pthread_attr_init(&tooMuch);
    pthread_attr_setstacksize(&tooMuch, size_t(1) << 60);
    pthread_setattr_default_np(&tooMuch);  // no thread can begin
    EXPECT_FALSE(p.world.saveNow());
    pthread_setattr_default_np(&usual);
    EXPECT_TRUE(p.world.saveNow());
    EXPECT_NE(Files::Read(RoleFile()).find("\"Level\": 31"), std::string::npos);
  });
}

TEST_F(SavesTest, NothingIsOrderedThatCannotBeSaved) {
  Live();
  ASSERT_TRUE(Comes([&] {  // creates it between two writes
    std::error_code taken;
    return std::filesystem::create_directory(folder + "/unfinished.json.new", taken);
  }));
  With([&](Player& p) { Answer(p, OrderProduct::Number, Args(std::vector<Variant>{0, 5})); });
  EXPECT_EQ(li->Await(SERVER_CUSTOMMSG_SEND_RECHARGE_BILL), "");
}

// The channel reports the payment until the server has answered that it is saved.
TEST_F(SavesTest, APaymentIsAnsweredOnceItIsSavedAndCreditedOnce) {
  constexpr int product = 5;
  Live();
  With([&](Player& p) { Answer(p, OrderProduct::Number, Args(std::vector<Variant>{0, product})); });
  const std::string order(Trim(li->Await(SERVER_CUSTOMMSG_SEND_RECHARGE_BILL)));
  const auto pay = [&] {
    Ref<WebRequest> sent = WebRequest::Post(
        Format("http://127.0.0.1:{0}/orders", {server->VoicePort()}), order, {"Content-Type: application/json"});
    EXPECT_TRUE(Comes([&] { return sent->IsDone(); }));
    return sent->Error();
  };
  const auto paid = [&] { return server->Say("as Li get HasRecharge"); };
  const std::string obstacle = folder + "/unfinished.json.new";
  ASSERT_TRUE(Comes([&] {  // creates it between two writes
    std::error_code taken;
    return std::filesystem::create_directory(obstacle, taken);
  }));
  EXPECT_NE(pay().find("503"), std::string::npos);
  const std::string once = paid();
  EXPECT_NE(once, "0");
  EXPECT_NE(pay().find("503"), std::string::npos);
  std::filesystem::remove(obstacle);
  EXPECT_EQ(pay(), "");
  EXPECT_EQ(paid(), once);
  Restart();
  EXPECT_EQ(pay(), "") << "the answer was lost on its way";
  EXPECT_EQ(paid(), once);
}

// A damaged file names another player, or somebody has copied a file and changed only a part of it.
TEST_F(SavesTest, OfTwoRolesWithOneNameOrNumberNoneIsDeleted) {
  for (const char* same : {"name", "guid"}) {
    SCOPED_TRACE(same);
    Stop();
    std::filesystem::remove_all(folder);
    Start();
    Live();
    server->With([](World& world) { world.accounts.Create("mei", 0, "Mei", 1, 0); });
    Edit([&](nlohmann::json& role) {
      role[same] = nlohmann::json::parse(Files::Read(RoleFile()))[same];
      role["properties"]["Level"] = 77;
    }, 2);
    ResetLogCounts();
    Start();
    EXPECT_GT(CountedLogs().errors, 0);
    With([](Player& p) { EXPECT_EQ(p.Get(prop::Level), 30); });
    Stop();
    EXPECT_NE(Files::Read(RoleFile()).find("\"Level\": 30"), std::string::npos);
    EXPECT_TRUE(Files::Exists(RoleFile(2) + ".unread"));
  }
}

TEST_F(SavesTest, AFileWithTheNumberOfALaterRoleTakesNoPlace) {
  Live();
  server->With([](World& world) { world.accounts.Create("mei", 0, "Mei", 1, 0); });
  Edit([&](nlohmann::json& role) { role["guid"] = nlohmann::json::parse(Files::Read(RoleFile(2)))["guid"]; });
  Start();
  server->With([](World& world) { EXPECT_TRUE(world.accounts.Role("Mei")); });
  EXPECT_TRUE(Files::Exists(RoleFile() + ".unread"));
}

// Somebody has copied it back as another user, or the disk has a fault.
TEST_F(SavesTest, AFileThatCannotBeReadNowStaysInItsPlace) {
  Live();
  Stop();
  const std::string file = RoleFile(2);
  std::filesystem::create_symlink("/proc/self/mem", file);  // reading it fails, also for root
  EXPECT_ANY_THROW(Start());
  EXPECT_TRUE(std::filesystem::is_symlink(file));
}

TEST_F(SavesTest, ADeletedWorldStaysDeleted) {
  Live();
  std::filesystem::remove_all(folder);
  Stop();
  EXPECT_FALSE(Files::Exists(RoleFile()));
}

TEST_F(SavesTest, AnEarlierHourAtTheNextStartDelaysNothing) {
  Live();
  server->Say("clock 10800");
  With([](Player& p) { CoolDowns::Of(p).Put({.category = 1, .start = p.world.Now(), .end = p.world.Now() + 6000}); });
  Restart();
  server->Say("id");
  With([](Player& p) { EXPECT_EQ(CoolDowns::Of(p).Count(), 0); });
}

// The server starts at an earlier hour, and runs for two hours before the player comes.
TEST_F(SavesTest, AnEarlierHourEndsNoBuffOfWhoeverIsAway) {
  constexpr int tea = 210001;
  Live();
  server->Say("clock 10800");
  EXPECT_EQ(server->Say(Format("buff {0} 1800", {tea})), "");
  Start();
  server->Say("clock 7200");
  li->Login("li", "my secret");
  Enter();
  With([](Player& p) { EXPECT_TRUE(Has(p, tea)); });
}

TEST_F(SavesTest, ACopyAmongTheRolesIsNobody) {
  Live();
  li = nullptr;
  server = nullptr;
  const std::string copy = ReplaceAll(RoleFile(), ".json", "_old.json");
  Files::Write(copy, ReplaceAll(Files::Read(RoleFile()), "\"Level\": 30", "\"Level\": 29"));
  Start();
  With([](Player& p) { EXPECT_EQ(p.Get(prop::Level), 30); });
  Start();
  EXPECT_TRUE(Files::Exists(copy));
}

TEST_F(SavesTest, RegularsKeepWhatADuelHasCostThem) {
  Live();
  With([](Player& p) {
    Player& regular = *Regulars(p.world).at(3);
    regular.Set(prop::LadderScore, 7);
    KeepStanding(regular);
  });
  Start();
  server->With([](World& world) {
    EXPECT_EQ(Regulars(world).at(3)->Get(prop::LadderScore), 7);
    EXPECT_GT(Regulars(world).at(2)->Get(prop::LadderScore), 7);
  });
}

// The power fails in the evening while the player is online.
TEST_F(SavesTest, HeHuntsThroughTheNightAlsoAfterAKill) {
  constexpr int forPlaying = 20050;
  Live();
  server->Say("activity open " + std::to_string(forPlaying));
  server->Say("clock 6");
  ASSERT_TRUE(Comes([&] { return Files::Exists(RoleFile()); }));
  const std::string text = Files::Read(RoleFile());
  li = nullptr;
  server = nullptr;
  Files::Write(RoleFile(), text);
  Start();
  server->Say("clock 28800");
  li->Login("li", "my secret");
  Enter();
  With([](Player& p) {
    Answer(p, CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP, Args(std::vector<Variant>()));
    EXPECT_GT(p.Get(prop::OffLineExp), 0);
    EXPECT_LT(PartsOfActivity(p, forPlaying)[0].Steps(), 60'000) << "he has not played all night";
  });
}

// The player fishes for an hour, and the power fails.
TEST_F(SavesTest, WhatFishingHasTaughtIsThereAfterAKill) {
  Live();
  server->Say("set Level 60");
  server->Say("fishing");
  server->Say("clock 3600");
  Kill("StartGoFishingTime");
  With([](Player& p) {
    EXPECT_GT(std::pair(p.Get(prop::Level), p.Get(prop::PlayerExp)), std::pair(60, int64_t(50'000)));
  });
}

TEST_F(SavesTest, APaidFloorStaysOpenWhenTheServerEnds) {
  static constexpr int boss = 20203, floor = 501;
  for (const bool isKilled : {false, true}) {
    li = nullptr;
    server = nullptr;
    std::filesystem::remove_all(folder);
    Start();
    Live();
    for (const char* words : {"set VIPLevel 4", "set BindGoldCoin 0", "set GoldCoin 100"}) server->Say(words);
    const auto enter = [&] {
      With([&](Player& p) {
        EnterEvent(p, boss);
        p.Ready();
        EXPECT_EQ(p.scene->row.id, floor);
        EXPECT_EQ(p.Get(prop::GoldCoin), 70) << (isKilled ? "killed" : "ended");
      });
    };
    enter();
    if (isKilled) Kill("\"PaidFloor\": 501");
    else Restart();
    enter();
  }
}

// The entry is taken before the player's game has loaded the place.
TEST_F(SavesTest, ACrashOnTheWayToBossesCostsNoEntry) {
  constexpr int boss = 20401, lantern = 20291983;
  for (const bool isServer : {false, true}) {
    li = nullptr;
    server = nullptr;
    std::filesystem::remove_all(folder);
    Start();
    Live();
    server->Say(Format("item {0} 1", {lantern}));
    With([](Player& p) {
      EnterEvent(p, boss);
      ASSERT_EQ(p.Get(prop::ForbiddenAreaCount), 1);
    });
    if (isServer) {
      Kill("\"ForbiddenAreaCount\": 1");
    } else {
      li = nullptr;
      for (const char* passes : {"clock 121", "clock 3601"}) server->Say(passes);
      li = std::make_unique<WireClient>(server->Port());
      li->Login("li", "my secret");
      Enter();
    }
    With([&](Player& p) {
      EXPECT_EQ(p.Get(prop::ForbiddenAreaCount), 0) << (isServer ? "the server" : "the game") << " has crashed";
    });
  }
}

// The server was ended during the trial for two.
TEST_F(SavesTest, AnEntryThatWasPaidForComesBack) {
  Live();
  for (const char* words : {"set Level 80", "set GoldCoin 900", "partner 1", "set clone_total 0"}) server->Say(words);
  With([](Player& p) { Answer(p, BuyTrialEntry::Number, Args(std::vector<Variant>{0})); });
  server->Say(Format("event {0}", {Named::BridgeForTwo}));
  With([](Player& p) { ASSERT_EQ(p.Get(prop::clone_total), 0); });
  Restart();
  With([](Player& p) {
    EXPECT_EQ(p.Get(prop::clone_total), 1);
    NewDay(p);
    EXPECT_EQ(p.Get(prop::clone_total), 2) << "with the free one of that day";
  });
}

// The server has waited for the player in vain.
TEST_F(SavesTest, AnEntryForTheCouplesTrialComesBackAfterALongAbsence) {
  Live();
  for (const char* words : {"set Level 80", "partner 1", "set clone_total 1"}) server->Say(words);
  server->Say(Format("event {0}", {Named::BridgeForTwo}));
  With([](Player& p) { ASSERT_EQ(p.Get(prop::clone_total), 0); });
  li = nullptr;
  bool isAway = false;
  ASSERT_TRUE(Comes([&] {
    With([&](Player& p) { isAway = p.IsAway(); });
    return isAway;
  }));
  server->Say("clock 3601");
  li = std::make_unique<WireClient>(server->Port());
  li->Login("li", "my secret");
  Enter();
  With([](Player& p) { EXPECT_EQ(p.Get(prop::clone_total), 1); });
}

// The server ends during the trial, and a computer player is the partner.
TEST_F(SavesTest, AnEntryForTheCouplesTrialComesBackOnlyOnce) {
  Live();
  server->Say("set Level 80");
  server->Say(Format("team {0}", {Named::BridgeForTwo}));
  With([](Player& p) {
    constexpr int man = 2, woman = 6;
    std::vector<Mate>& mates = FindTeam(p)->mates;
    mates.resize(2);
    mates.back().roleKey = p.Get(prop::Sex) == 1 ? woman : man;
    ASSERT_TRUE(EnterTogether({&p}, Named::BridgeForTwo, mates));
    ASSERT_EQ(p.Get(prop::clone_total), 0);
  });
  Restart();
  With([](Player& p) {
    EXPECT_EQ(p.Get(prop::clone_total), 1);
    EXPECT_EQ(p.Get(prop::KeptEvents), "") << "the entry is there for that";
  });
}

// Two friends fight together.
TEST_F(SavesTest, ATrialWithFriendsCanBeginAgain) {
  static constexpr int heroes = 19061;
  Live();
  WireClient mei(server->Port());
  mei.Login("mei", "1");
  mei.Create("Mei");
  ASSERT_TRUE(mei.Enter("Mei"));
  With([](Player& p) {
    Ref<Player> mei = p.world.accounts.Role("Mei");
    mei->Set(prop::Level, 30);
    ASSERT_TRUE(EnterTogether({&p, mei}, heroes, {}));
  });
  Restart();
  With([](Player& p) {
    for (const char* name : {"Li", "Mei"}) {
      Ref<Player> one = p.world.accounts.Role(name);
      TellKept(*one);
      EXPECT_EQ(one->Get(prop::KeptEvents), std::to_string(heroes)) << name;
    }
  });
}

// The player has no entries left, and helps others.
TEST_F(SavesTest, AHelperGetsNoPrizeWhenTheServerHasEnded) {
  static constexpr int boss = 20441;
  Live();
  server->Say("set TestBossCount 0");
  for (const bool isRestarted : {false, true}) {
    if (isRestarted) Restart();
    With([](Player& p) {
      EnterEvent(p, boss);
      ASSERT_EQ(p.scene->row.id, boss);
      p.Ready();
    });
  }
  server->Say("event won");
  With([](Player& p) { EXPECT_EQ(p.scene->State<Course>().guests.front().prizes, "20280012,20"); });
}

// The server was ended while a cart was on its way.
TEST_F(SavesTest, ABetterCartIsPaidForOnce) {
  Live();
  for (const char* words : {"set EscortLevel 2", "set EscortState 1", "set SilverCoin 0"}) server->Say(words);
  Restart();
  With([](Player& p) {
    EXPECT_EQ(p.Get(prop::EscortState), 0);
    EXPECT_EQ(p.Get(prop::EscortLevel), 2);
    EXPECT_EQ(p.Get(prop::SilverCoin), 1000) << "the deposit";
  });
}

TEST_F(SavesTest, APaidTrialBeginsAgainWhenTheServerHasEnded) {
  static constexpr int pages = 19011;
  Live();
  server->Say("set SilverCoin 150");
  const auto enter = [&] {
    With([](Player& p) {
      EnterEvent(p, pages);
      if (p.scene->row.id == pages) p.Ready();
    });
  };
  const auto state = [&] {
    std::string state;
    With([&](Player& p) {
      state = Format("{0} {1} {2} {3}",
          {p.scene->row.id, p.Get(prop::SilverCoin), EventsLeft(p, *FindRule(pages)), p.Get(prop::KeptEvents)});
    });
    return state;
  };
  enter();
  EXPECT_EQ(state(), "19011 50 1 ");
  Restart();
  EXPECT_EQ(state(), "1001 50 1 19011");
  enter();
  EXPECT_EQ(state(), "19011 50 1 ");
  Kill("PaidTrials");
  EXPECT_EQ(state(), "1001 50 1 19011");
  enter();
  With([](Player& p) { p.Back(); });  // the player gives up
  With([](Player& p) { p.Ready(); });
  EXPECT_EQ(state(), "1001 50 1 ");
  enter();
  EXPECT_EQ(state(), "1001 50 1 ") << "that costs 100 again";
}

// Such as guardians.
TEST_F(SavesTest, HelpThatWasBoughtInATrialIsGivenBackWhenItBeginsAgain) {
  static constexpr int pages = 19011;
  Live();
  for (const char* words : {"set SilverCoin 150", "set GoldCoin 15"}) server->Say(words);
  const auto enter = [&] {
    With([](Player& p) {
      EnterEvent(p, pages);
      ASSERT_EQ(p.scene->row.id, pages);
      p.Ready();
      EXPECT_EQ(p.Get(prop::GoldCoin), 15);
    });
  };
  enter();
  With([](Player& p) { EXPECT_TRUE(SellForFight(p, {{CapitalType::Gold, 10}}, "help")); });
  Restart();
  With([](Player& p) { EXPECT_EQ(p.Get(prop::GoldCoin), 5); });
  enter();
  Restart();
  enter();
}

// The server ends with the game that has started it, and starts with the next game.
TEST_F(SavesTest, AWeddingGoesOnAndNobodyFishesMeanwhile) {
  Live();
  server->Say("set Level 80");
  server->Say("set GoldCoin 900");
  server->Say("partner 1");
  server->Say("wedding");
  server->Say("fishing");
  double exp = 0;
  With([&](Player& p) {
    Answer(p, CLIENT_CUSTOMMSG_REQ_MAR_INVIT, Args(std::vector<Variant>{3, 100}));
    EXPECT_EQ(CurrentWedding(p.world).cards, 110);
    EXPECT_GT(p.Get(prop::GoFishingLeaderGuid), 0);
    exp = p.Real(prop::PlayerExp);
  });
  Start();
  server->Say("clock 600");
  li->Login("li", "my secret");
  Enter();
  With([&](Player& p) {
    EXPECT_EQ(CurrentWedding(p.world).cards, 110);
    EXPECT_EQ(p.Get(prop::marri_state), 2) << "their hour has not gone by";
    EXPECT_EQ(p.Get(prop::GoFishingLeaderGuid), 0);
    EXPECT_LT(p.Real(prop::PlayerExp) - exp, 1000);
  });
}

// Players drive off strays together. Somebody has done most of it and closes the game.
TEST_F(SavesTest, WorkForAllGoesOnWhereItWas) {
  constexpr int strays = 502101, all = 6, most = 4;
  Live();
  const auto drive = [&](int times) {
    for (; times > 0; --times) {
      EXPECT_EQ(server->Say("as Li kill npc:6001"), "");
      server->Say("clock 30");  // another one comes
    }
  };
  const auto driven = [&] {
    int count = 0;
    With([&](Player& p) { count = SceneEvents::Find(*p.scene.Get(), strays)->schedule; });
    return count;
  };
  drive(most);
  Restart();
  EXPECT_EQ(driven(), most);
  drive(all - most);
  With([&](Player& p) { EXPECT_FALSE(SceneEvents::Has(*p.scene.Get(), strays)); });
  server->Say("clock 300");
  EXPECT_EQ(driven(), 0) << "it begins anew";
}

// The player who shall hear it comes later, when another server runs.
TEST_F(SavesTest, WhatWasSaidCanBeHeardLater) {
  const auto ask = [&](const std::string& path, const std::optional<std::string>& said = {}) {
    const std::string address = Format("http://127.0.0.1:{0}", {server->VoicePort()}) + path;
    Ref<WebRequest> sent =
        said ? WebRequest::Post(address, *said, {"Content-Type: audio/ogg"}) : WebRequest::Get(address);
    EXPECT_TRUE(Comes([&] { return sent->IsDone(); }));
    return sent->Failed() ? sent->Error() : sent->Text();
  };
  constexpr size_t most = 200;
  std::vector<std::string> paths;
  for (size_t i = 0; i <= most; ++i) {
    const std::string address = ask("/voices", "hello " + std::to_string(i));
    paths.push_back(address.substr(address.find("/voices")));
  }
  Start();
  EXPECT_EQ(ask(paths[1]), "hello 1");
  EXPECT_EQ(ask(paths[most]), "hello 200");
  EXPECT_NE(ask(paths[0]).find("404"), std::string::npos) << "the oldest one made room";
  ask("/voices", "bye");
  EXPECT_NE(ask(paths[1]).find("404"), std::string::npos);
  EXPECT_EQ(Files::List(folder + "/voices").size(), most);
}

TEST_F(SavesTest, AKilledServerLosesAFewSeconds) {
  Live();
  server->Say("clock 6");
  ASSERT_TRUE(Comes([&] { return Files::Exists(RoleFile()); }));
  const std::string text = Files::Read(RoleFile());  // the file that is left after a kill
  EXPECT_NE(text.find("\"Level\": 30"), text.npos);

  li = nullptr;
  server = nullptr;
  Files::Write(RoleFile(), text.substr(0, text.size() / 2));  // as on a damaged disk
  Start();
  EXPECT_EQ(li->Login("li", "my secret"), "roles Li") << "as he was when he was kept before that";
  EXPECT_TRUE(Files::Exists(RoleFile() + ".unread"));
  EXPECT_EQ(Files::Read(RoleFile()), Files::Read(RoleFile() + ".before"))
      << "it is there if the server is killed at once";
  With([](Player& p) {
    EXPECT_EQ(p.Get(prop::Level), 30);
    EXPECT_GE(p.Record("RecvLetterRec").Find(5, "letter_set_back"), 0);
  });

  li = nullptr;
  server = nullptr;
  for (const char* copy : {"", ".before"}) Files::Write(RoleFile() + copy, text.substr(0, text.size() / 2));
  Start();
  EXPECT_EQ(li->Login("li", "my secret"), "roles");
  li->Create("Li");
  With([](Player& p) { EXPECT_GE(p.Record("RecvLetterRec").Find(5, "letter_role_lost"), 0); });
}
}  // namespace
}  // namespace sandbox
