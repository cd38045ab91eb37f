/*
 * Tests the calls from the program to its host, the answers that come back, and what the device
 * reports about itself. A ScriptedHost records each call as text and replies from a table; its
 * answers wait until MainThread::Deliver hands them to a component in the scene. The device tests
 * cover an id that is kept in the settings folder, and the choice between carrier and local
 * network from running interfaces and a routing table.
 */
#include "platform/device/host_bridge.h"

#include "base/log.h"
#include "platform/device/device.h"
#include "platform/device/threads.h"
#include "platform/scene/scene.h"
#include "tests/device/folder.h"
#include "tests/trace.h"

class Receiver : public Component {
  HANDLER(OnLogin);
  HANDLER(OnExit);
  void OnLogin(const std::string& text) { trace += "login " + text; }
  void OnExit() { trace += "exit"; }
};
REGISTER(Receiver);

struct HostBridgeTest : testing::Test {
  Ref<ScriptedHost> host = New<ScriptedHost>();
  HostBridgeTest() {
    HostBridge::SetHost(host);
    ResetLogCounts();
    Trace();
  }
  ~HostBridgeTest() override {
    // The bridge is static and outlives the fixture, so it has to let go of this test's host.
    HostBridge::SetHost(nullptr);
    Scene::Stop();
  }
};

TEST_F(HostBridgeTest, CallsNeverFailAndAnswersComeWithTheNextFrame) {
  Scene::Add("_Manager")->Add<Receiver>();
  // An entry holds the result of Call, then the object, the method and the text of the answer.
  // "Exit" shows that an answer is delivered even if the call returned false, and "Lost" names a
  // method that Receiver doesn't have.
  host->answers = {{"Login", {true, "_Manager", "OnLogin", "token"}}, {"Exit", {false, "_Manager", "OnExit", ""}},
      {"Lost", {true, "_Manager", "OnNothing", ""}}};
  EXPECT_TRUE(HostBridge::Call("Login", {"name", 3, std::vector<std::string>{"a", "b"}}));
  EXPECT_FALSE(HostBridge::Call("Exit"));
  EXPECT_TRUE(HostBridge::Call("Lost"));
  EXPECT_FALSE(HostBridge::Call("Unknown", {"secret"}));
  EXPECT_EQ(host->calls,
      (std::vector<std::string>{"Login(\"name\", 3, [\"a\", \"b\"])", "Exit()", "Lost()", "Unknown(\"secret\")"}));
  // Arguments can be private, so a failed call must not put them into the log.
  EXPECT_EQ(CountedLogs().lastError.find("secret"), std::string::npos);
  EXPECT_EQ(Trace(), "");
  MainThread::Deliver();
  EXPECT_EQ(Trace(), "login tokenexit");
  EXPECT_EQ(CountedLogs().warnings, 1);
}

TEST_F(HostBridgeTest, OpensAddressesOfTheWebAlone) {
  for (std::string address : {"file:///etc/passwd", "javascript:alert(1)", "-help", "", "https//x"})
    HostBridge::OpenAddress(address);
  EXPECT_TRUE(host->calls.empty());
  // The scheme counts in capitals too. Characters such as $, the backtick, the space and the quote
  // are escaped, and 红 becomes its three UTF-8 bytes, while the &, = and # that structure the
  // address stay.
  HostBridge::OpenAddress("HTTPS://example.org/?a=1&b=$(x)`y` \"红\"#z");
  EXPECT_EQ(host->calls.at(0), "OpenAddress(\"HTTPS://example.org/?a=1&b=%24(x)%60y%60%20%22%E7%BA%A2%22#z\")");
}

using DeviceTest = FolderTest;

TEST_F(DeviceTest, KeepsItsIdWithTheSettings) {
  std::string id = Device::UniqueId();
  EXPECT_EQ(id.size(), 32u);
  Folders::SetData(folder + "/other");
  EXPECT_NE(Device::UniqueId(), id);
  Folders::SetData(folder);
  EXPECT_EQ(Device::UniqueId(), id);

  const std::string damaged = folder + "/damaged";  // such as by a full disk
  // The length is right and the characters are wrong, so a check of the size alone would accept
  // this id.
  Files::Write(damaged + "/settings/device.id", std::string(32, '\xFF'));
  Folders::SetData(damaged);
  EXPECT_EQ(Device::UniqueId().find('\xFF'), std::string::npos);
  // The call before has already replaced the file, so it doesn't matter which argument is
  // evaluated first.
  EXPECT_EQ(Files::Read(damaged + "/settings/device.id"), Device::UniqueId());
}

TEST(Device, KnowsWhetherItPaysForEachMegabyte) {
  const std::string head = "Iface\tDestination\tGateway\tFlags\tRefCnt\tUse\tMetric\tMask\n";
  // Destination and mask are zero, which makes the line a default route; just the name and the
  // metric vary.
  auto out = [](const char* name, int metric) {
    return std::string(name) + "\t00000000\t010200C0\t0003\t0\t0\t" + std::to_string(metric) + "\t00000000\t0\n";
  };
  const NetworkInterface modem{"wwan0", false}, cable{"eth0", false}, tunnel{"tun0", true}, bridge{"docker0", true};
  constexpr Reachability none = Reachability::NotReachable, carrier = Reachability::ReachableViaCarrierDataNetwork,
                         local = Reachability::ReachableViaLocalAreaNetwork;
  // Among default routes the lowest metric wins: eth0 with 100 beats wwan0 with 700. A tunnel
  // counts as what carries it, here the modem. Without a route, an interface that runs is enough.
  const struct {
    std::vector<NetworkInterface> running;
    std::string routes;
    Reachability by;
  } cases[] = {
      {{}, "", none}, {{cable}, "", local}, {{bridge}, "", local},  // a container has no more than this
      {{modem, bridge}, out("wwan0", 700), carrier}, {{modem, tunnel}, out("tun0", 50), carrier},
      {{modem, cable}, out("wwan0", 700) + out("eth0", 100), local},
      {{modem, cable}, out("wwan0", 100), carrier},  // the cable has no internet connection
  };
  for (auto& [running, routes, by] : cases) EXPECT_EQ(ReachableBy(running, head + routes), by) << routes;
}
