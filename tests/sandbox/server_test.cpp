// The server's answers to a client, valid or not.
#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <filesystem>
#include <fstream>
#include <future>
#include <mutex>
#include <random>
#include <sstream>

#include "platform/device/files.h"
#include "platform/device/wall_clock.h"
#include "sandbox/server/beside.h"
#include "sandbox/server/only_one.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"
#include "tests/sandbox/wire_client.h"
#include "tests/until.h"

namespace {
using sandbox::SandboxServer;

TEST(ServerTest, AccountsKeepTheirPasswordAndRoles) {
  SandboxServer server;
  WireClient first(server.Port());
  EXPECT_EQ(first.Login("li", "secret"), "roles");
  EXPECT_EQ(first.Create("Li"), "roles Li");
  EXPECT_EQ(first.Create("Old Li", 3), "error 14");  // names can't have blanks
  EXPECT_EQ(first.Create("OldLi", 3), "roles Li OldLi");
  EXPECT_EQ(first.Create("Admin"), "error 10");
  EXPECT_EQ(first.Create("\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2", 1),
      "roles Li \xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2 OldLi");
  EXPECT_EQ(
      first.Create("Fourth"), "roles Li \xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2\xE7\xBA\xA2 Fourth OldLi");
  EXPECT_EQ(first.Create("Fifth"), "error 12");

  WireClient other(server.Port());
  EXPECT_EQ(other.Login("li", "Secret"), "error 1");
  EXPECT_EQ(other.Login("", ""), "error 1");
  // Clients ask for the time while their players type again.
  other.Command(CLIENT_CUSTOMMSG_QUERY_SERVER_TIME, {int64_t(1)});
  EXPECT_EQ(other.Login("mei", ""), "roles");
  EXPECT_EQ(other.Create("Li"), "error 11");
  EXPECT_EQ(other.Delete("Li"), "error 13");
  other.Send(Write(ChooseRoleRequest{"Li", ""}));
  EXPECT_EQ(other.Answer(), "error 13");

  EXPECT_TRUE(first.Enter("Li"));
  EXPECT_EQ(first.Delete("Li"), "error 20");
  first.Command(CLIENT_CUSTOMMSG_LOGOUT);
  EXPECT_EQ(first.Answer().substr(0, 8), "roles Li");
  EXPECT_EQ(first.Delete("Li").substr(0, 8), "roles \xE7\xBA");
}

// Passwords are checked on another thread while the server goes on.
TEST(ServerTest, ManySignInAtOnceAndSomeAreGoneBeforeTheyAreIn) {
  SandboxServer server;
  auto login = [](const char* password) { return Write(LoginRequest{.account = "li", .password = password}); };
  WireClient one(server.Port()), other(server.Port());
  one.Send(login("1"));
  // Sent before the password was checked.
  one.Send(Write(CreateRoleRequest{.slot = 0, .name = "Li", .configId = {2, 1}}));
  other.Send(login("2"));
  const bool isFirst = one.Answer() == "roles";
  EXPECT_EQ(other.Answer(), isFirst ? "error 1" : "roles") << "the name belongs to who came first";
  if (isFirst) { EXPECT_EQ(one.Answer(), "roles Li"); }
  for (int i = 0; i < 20; ++i) WireClient(server.Port()).Send(login("3"));
  EXPECT_EQ(other.Login("mei", "1"), "roles");
  for (int i = 0; i < 20; ++i) other.Send(login("3"));  // the server ends before it has handled all of them
}

// Passwords of clients that have disconnected aren't checked. Thousands of them would keep others from signing in.
TEST(ServerTest, NothingIsWorkedOutForWhoHasGone) {
  std::mutex lock;
  std::vector<std::function<void()>> posted;
  sandbox::Beside beside([&](std::function<void()> step) {
    std::lock_guard hold(lock);
    posted.push_back(std::move(step));
  });
  std::atomic<int> worked = 0;
  bool isDone = false;
  Ref<Object> stays = New<Object>(), goes = New<Object>();
  beside.Run([&] { ++worked; }, {stays.get(), [] {}});
  for (int i = 0; i < 5; ++i) beside.Run([&] { ++worked; }, {goes.get(), [] {}});
  beside.Run([&] { ++worked; }, {stays.get(), [&] { isDone = true; }});
  goes = nullptr;
  EXPECT_TRUE(Comes([&] {
    std::vector<std::function<void()>> steps;
    {
      std::lock_guard hold(lock);
      steps.swap(posted);
    }
    for (auto& step : steps) step();
    return isDone;
  }));
  EXPECT_EQ(worked, 2);
}

TEST(ServerTest, RefusesWhenItIsFullOrAskedTo) {
  SandboxServer server;
  WireClient li(server.Port()), mei(server.Port());
  li.Login("li", "1");
  li.Create("Li");
  mei.Login("mei", "1");
  mei.Create("Mei");
  EXPECT_EQ(server.Say("capacity 1"), "");
  EXPECT_TRUE(li.Enter("Li"));
  mei.Send(Write(ChooseRoleRequest{"Mei", ""}));
  EXPECT_EQ(mei.Answer(), "error 2");
  server.Say("refuse 20");
  EXPECT_EQ(mei.Login("mei", "1"), "error 20");
}

// A small installation asks for a place that it has. Such a request only leads to places that are open to all, and
// through their entrance.
TEST(ServerTest, ThePlaceThatAClientAsksForIsOpenToAll) {
  SandboxServer server;
  WireClient li(server.Port());
  li.Login("li", "1");
  li.Create("Li");
  struct Case {
    const char* asked;
    int scene;
  } cases[] = {
      {"1002,nan,1e30,0,0", 1002}, {"2001,61,1.3,39.5,0", 1002}, {"-7,0,0,0,0", 1002}, {"1001", 1001}, {"", 1001}};
  for (auto& [asked, scene] : cases) {
    li.Send(Write(ChooseRoleRequest{"Li", asked}));
    ASSERT_TRUE(li.Await(StocEnterScene)) << asked;
    server.With([&](sandbox::World& world) {
      const sandbox::Player& role = *world.accounts.Role("Li");
      EXPECT_EQ(role.scene->row.id, scene) << asked;
      EXPECT_LT(glm::length(role.at), 1000) << asked;
    });
    li.Command(CLIENT_CUSTOMMSG_LOGOUT);
    EXPECT_EQ(li.Answer(), "roles Li");
  }
}

TEST(ServerTest, TheSameAccountPlaysOnce) {
  SandboxServer server;
  WireClient before(server.Port()), after(server.Port());
  before.Login("li", "1");
  before.Create("Li");
  before.Enter("Li");
  server.Say("set Level 9");
  EXPECT_EQ(after.Login("li", "1"), "roles Li");
  EXPECT_EQ(before.Answer(), "error 3");
  EXPECT_EQ(before.Answer(), "closed");
  EXPECT_TRUE(after.Enter("Li"));
  EXPECT_EQ(server.Say("get Level"), "9");

  WireClient one(server.Port()), other(server.Port());  // both show the list of roles
  one.Login("li", "1");
  other.Login("li", "1");
  EXPECT_TRUE(one.Enter("Li"));
  EXPECT_TRUE(other.Enter("Li"));
  EXPECT_EQ(one.Answer(), "error 3");
  EXPECT_EQ(one.Answer(), "closed");
  other.Command(CLIENT_CUSTOMMSG_LOGOUT);
  EXPECT_EQ(other.Answer(), "roles Li");
}

TEST(ServerTest, SilentConnectionsMakeRoom) {
  rlimit files;
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = std::min<rlim_t>(files.rlim_max, 4096);
  setrlimit(RLIMIT_NOFILE, &files);
  SandboxServer server;
  WireClient li(server.Port());
  li.Login("li", "1");
  li.Create("Li");
  li.Enter("Li");
  std::vector<std::unique_ptr<WireClient>> silent;
  for (int i = 0; i < 600; ++i) silent.push_back(std::make_unique<WireClient>(server.Port()));
  EXPECT_EQ(WireClient(server.Port()).Login("mei", "1"), "roles");
  li.Command(CLIENT_CUSTOMMSG_LOGOUT);
  EXPECT_EQ(li.Answer(), "roles Li") << "who plays stays";
}

TEST(ServerTest, TheOtherServerTakesOnlyThoseWhoWereSent) {
  SandboxServer server;
  WireClient home(server.Port()), stranger(server.CrossPort()), sent(server.CrossPort());
  home.Login("li", "1");
  home.Create("Li");
  home.Enter("Li");
  EXPECT_EQ(stranger.Login("li", "1"), "error 1");
  EXPECT_EQ(stranger.Login("mei", "1"), "error 1");
  EXPECT_EQ(sent.Login("li", "", home.pass), "roles Li");
  EXPECT_TRUE(sent.Enter("Li"));
  EXPECT_NE(server.Say("state").find("scene 3001"), std::string::npos);
}

TEST(ServerTest, TheClockRunsAndSteps) {
  SandboxServer server;
  WireClient li(server.Port());
  li.Login("li", "1");
  li.Create("Li");
  li.Enter("Li");
  auto time = [&] {
    li.Command(CLIENT_CUSTOMMSG_QUERY_SERVER_TIME, {int64_t(77)});
    for (;;) {
      Ref<NetReceiver> message = li.Await(StocCustom);
      RuleReader reader(*message);
      QuickVarList list;
      if (reader.ReadVarlistInt() != int(SERVER_CUSTOMMSG_SEND_SERVER_TIME)) continue;
      reader.ReadVarlist(list);
      // At midnight the server sends the time to everybody by itself, perhaps within this hour.
      if (list.GetLong(0) != 77) continue;
      EXPECT_EQ(list.GetInt(2), 28800);
      return list.GetLong(1);
    }
  };
  server.Say("zone 28800");
  const int64_t before = time();
  server.Say("clock 3600");
  EXPECT_NEAR(double(time() - before), 3'600'000, 60'000);
}

TEST(ServerTest, BadClientsHarmNobody) {
  SandboxServer server;
  WireClient li(server.Port());
  li.Login("li", "1");
  li.Create("Li");
  li.Enter("Li");

  const std::vector<uint8_t> login = [] {
    std::vector<uint8_t> framed;
    AppendFramed(Write(LoginRequest{.account = "bad", .password = "1"}).Bytes(), framed);
    return framed;
  }();
  std::minstd_rand dice(3);
  for (int round = 0; round < 300; ++round) {
    WireClient bad(server.Port());
    if (round % 2) bad.SendBytes(login);
    std::vector<uint8_t> noise(dice() % 3000);
    for (uint8_t& byte : noise) byte = uint8_t(dice() >> 7);
    if (round % 3 && !noise.empty()) noise[0] = uint8_t(dice() % 8);  // begins like a valid message
    noise.insert(noise.end(), {0xEE, 0xEE});
    bad.SendBytes(noise);
  }
  WireClient endless(server.Port());
  endless.SendBytes(std::vector<uint8_t>(1 << 20, 7));
  endless.SendBytes(std::vector<uint8_t>{0xEE, 0xEE});
  EXPECT_EQ(endless.Answer(), "closed");
  WireClient page(server.WordPort());  // as a web page in a browser would
  constexpr std::string_view request = "POST / HTTP/1.1\r\nContent-Type: text/plain\r\n\r\nset Level 99\n";
  page.SendBytes({reinterpret_cast<const uint8_t*>(request.data()), request.size()});
  EXPECT_EQ(page.Answer(), "closed");
  EXPECT_EQ(server.Say("get Level"), "1");

  for (Variant strange :
      {Variant(-1), Variant(INT64_MAX), Variant(1e300), Variant("x"), Variant(std::string(2000, 'y'))})
    for (auto command : {CLIENT_CUSTOMMSG_REQUEST_MOVE, CLIENT_CUSTOMMSG_USEITEM, CLIENT_CUSTOMMSG_MOVEITEM,
             CLIENT_CUSTOMMSG_ARANGEITEM, CLIENT_CUSTOMMSG_SWITCH_SCENE, CLIENT_CUSTOMMSG_GM})
      li.Command(command, {strange, strange, strange, strange});
  li.Command(CLIENT_CUSTOMMSG_REQUEST_MOVE);  // without any values
  li.Command(CLIENT_CUSTOMMSG_LOGOUT);
  EXPECT_EQ(li.Answer(), "roles Li");
}

TEST(ServerTest, WhoReadsLateMissesNothing) {
  SandboxServer server;
  WireClient li(server.Port());
  li.Login("li", "1");
  li.Create("Li");
  li.Enter("Li");
  std::minstd_rand dice(3);
  std::string noise(4000, 0);  // noise, because it can't be compressed
  for (char& c : noise) c = char(1 + dice() % 255);
  auto say = [&](int many) {
    server.With([&](sandbox::World& world) {
      for (int i = 0; i < many; ++i) world.accounts.Role("Li")->Send(SERVER_CUSTOMMSG_CHAT, {i, noise});
    });
  };
  constexpr int fits = 3500, tooMany = 5000;  // 14 and 20 MB: more than the connection takes at once
  say(fits);
  for (int i = 0; i < fits; ++i) ASSERT_TRUE(li.Await(SERVER_CUSTOMMSG_CHAT).starts_with(std::to_string(i) + " "));
  say(tooMany);
  EXPECT_TRUE(Comes([&] {
    bool isGone = false;
    server.With([&](sandbox::World& world) { isGone = !world.accounts.Role("Li")->client; });
    return isGone;
  })) << "a client that takes nothing fills the memory";
}

TEST(ServerTest, ThePlayersOfAChannelThatNamesThemAlikeKeepTheirRoles) {
  SandboxServer server;
  auto login = [](const char* token) {
    return Write(LoginRequest{.account = "tarn", .password = token, .platformId = "tarn"});
  };
  WireClient before(server.Port()), now(server.Port()), other(server.Port());
  EXPECT_EQ(before.Login("tarn-" + std::to_string(std::hash<std::string>()("t0p")), "t0p"), "roles");
  EXPECT_EQ(before.Create("Li"), "roles Li");
  now.Send(login("t0p"));
  EXPECT_EQ(now.Answer(), "roles Li") << "as older servers have called the account";
  other.Send(login("t1p"));
  EXPECT_EQ(other.Answer(), "roles");
  EXPECT_EQ(other.Create("Mei"), "roles Mei");
  other.Send(login("t1p"));
  EXPECT_EQ(other.Answer(), "roles Mei");
}

TEST(ServerTest, OneServerAtATimeUsesAFolder) {
  const std::string folder = testing::TempDir() + "only_one";
  std::filesystem::remove_all(folder);
  auto first = std::make_unique<sandbox::OnlyOne>(folder, "1", [](int) { FAIL(); });
  EXPECT_EQ(first->UsualPort(), 0);
  std::promise<int> told;
  auto second = std::async(std::launch::async,
      [&] { return sandbox::OnlyOne(folder, "1", [&](int port) { told.set_value(port); }).UsualPort(); });
  first->SetPort(21'000);
  EXPECT_EQ(told.get_future().get(), 21'000);
  EXPECT_EQ(second.wait_for(std::chrono::milliseconds(50)), std::future_status::timeout);
  first = nullptr;
  EXPECT_EQ(second.get(), 21'000);
}

// Its file can't be written for a while, as on a full disk.
TEST(ServerTest, AServerThatCannotTellItsPortGoesOn) {
  const std::string folder = testing::TempDir() + "port_untold";
  std::filesystem::remove_all(folder);
  sandbox::OnlyOne server(folder, "1", [](int) { FAIL(); });
  std::filesystem::remove_all(folder);
  server.SetPort(21'000);
  std::filesystem::create_directories(folder);
  server.SetPort(21'000);
  EXPECT_TRUE(Files::Read(folder + "/port").starts_with("21000 "));
}

// The machine is put to sleep at 22:50 and woken at 07:10.
TEST(ServerTest, ANightAsleepIsANight) {
  static std::atomic<int64_t> clock;
  clock = sandbox::FirstMoment + 650 * 60'000;
  WallClock::SetSource([] { return clock.load(); });
  {
    SandboxServer server;
    int64_t day = 0;
    server.With([&](sandbox::World& world) { day = world.day; });
    clock += 500 * 60'000;
    server.Say("help");
    server.With([&](sandbox::World& world) {
      EXPECT_EQ(world.Now(), clock);
      EXPECT_EQ(world.day, day + 1);
    });
  }
  WallClock::SetSource({});
}

// After a new build, the new server takes over at once, unless others are playing on the old one.
TEST(ServerTest, AServerOfAnotherBuildIsAskedToEnd) {
  const std::string folder = testing::TempDir() + "other_build";
  std::filesystem::remove_all(folder);
  static std::atomic<int> asked;
  asked = 0;
  signal(sandbox::OnlyOne::OtherBuild, [](int) { ++asked; });
  for (bool ends : {true, false}) {
    auto first = std::make_unique<sandbox::OnlyOne>(folder, "1", [](int) { FAIL(); });
    first->SetPort(21'000);
    std::atomic<int> told = 0;
    auto second =
        std::async(std::launch::async, [&] { sandbox::OnlyOne(folder, "2", [&](int port) { told = port; }); });
    ASSERT_TRUE(Comes([&] { return asked > 0; }));
    if (!ends) {
      EXPECT_TRUE(Comes([&] { return told == 21'000; }));
    }
    first->Close();
    first = nullptr;
    second.get();
    EXPECT_EQ(told, ends ? 0 : 21'000);
    EXPECT_EQ(asked.exchange(0), 1);
  }
  signal(sandbox::OnlyOne::OtherBuild, SIG_DFL);
}

// Some network disks have no locks. On another machine, or after a crash, another program may have the server's number.
static std::atomic<bool> hasLocks = true;
extern "C" int flock(int file, int how) noexcept {
  if (hasLocks) return int(syscall(SYS_flock, file, how));
  errno = ENOLCK;
  return -1;
}
TEST(ServerTest, WithoutLocksAnotherProgramIsNotTakenForAServer) {
  const std::string folder = testing::TempDir() + "no_locks";
  std::filesystem::remove_all(folder);
  const pid_t other = fork();
  if (other == 0) {
    execlp("sleep", "sleep", "60", nullptr);
    _exit(1);
  }
  const std::string process = std::to_string(other);
  ASSERT_TRUE(Comes([&] { return Files::Read("/proc/" + process + "/comm") == "sleep\n"; }));
  Files::Write(folder + "/port", "21000 " + process + " 1\n");
  hasLocks = false;
  EXPECT_NO_THROW(sandbox::OnlyOne(folder, "2", [](int) { throw std::runtime_error("it isn't there"); }));
  hasLocks = true;
  EXPECT_EQ(waitpid(other, nullptr, WNOHANG), 0) << "it must go on";
  kill(other, SIGKILL);
  waitpid(other, nullptr, 0);
}

TEST(ServerTest, ManyPlayAtOnce) {
  SandboxServer server;
  std::vector<std::unique_ptr<WireClient>> players;
  for (int i = 0; i < 60; ++i) {
    const std::string name = "P" + std::to_string(i);
    players.push_back(std::make_unique<WireClient>(server.Port()));
    players.back()->Login(name, "1");
    players.back()->Create(name);
    ASSERT_TRUE(players.back()->Enter(name));
  }
  for (auto& player : players) player->Command(CLIENT_CUSTOMMSG_REQUEST_MOVE, {0, 60.0, 1.0, 40.0, 0.0, true});
  players[0]->Command(CLIENT_CUSTOMMSG_LOGOUT);
  EXPECT_EQ(players[0]->Answer(), "roles P0");
  players.clear();
  EXPECT_EQ(WireClient(server.Port()).Login("P7", "1"), "roles P7");
}

TEST(ServerTest, WritesDownWhatIsSaidWithoutSecrets) {
  const std::string file = testing::TempDir() + "traffic.txt";
  std::string pass;
  {
    SandboxServer server({.traffic = file});
    WireClient li(server.Port());
    li.Login("li", "my secret", "my pass");
    li.Create("Li");
    li.Enter("Li");
    pass = li.pass;
    server.Say("item 20220041 5");
    server.Say("row me friend_rec Mei 5000000009");
    server.Say("scene 3001");
    li.Command(CLIENT_CUSTOMMSG_USEITEM, {6, 1, 2});
    li.Command(CLIENT_CUSTOMMSG_LOGOUT);
    li.Answer();
  }
  const std::string text = (std::ostringstream() << std::ifstream(file).rdbuf()).str();
  for (const char* line :
      {"? -> CtosLogin \"li\"\n", "Li -> 7 UseThing 6 1 2\n", "Li <- StocViewAdd 6 1 20220041 Amount=5\n",
          "Li <- StocObjectProperty item:6:1 Amount=3\n", "Li <- 390 SERVER_CUSTOMMSG_CROSS_TRANSFER\n",
          "Li <- StocRecordAddRow object:1 friend_rec; 0: \"Mei\" 5000000009 0 "})
    EXPECT_NE(text.find(line), text.npos) << line;
  EXPECT_EQ(text.find("secret"), text.npos);
  EXPECT_EQ(text.find("my pass"), text.npos);
  EXPECT_EQ(text.find(pass), text.npos);
  EXPECT_EQ(text.find(" ... "), text.npos) << "a message that could not be read";
}
}  // namespace
