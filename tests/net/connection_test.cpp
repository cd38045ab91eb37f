// The client's connection to a server that the test controls.
#include <atomic>
#include <thread>

#include "base/log.h"
#include "base/text.h"
#include "core/update/client_config.h"
#include "platform/device/wall_clock.h"
#include "tests/net/session.h"
#include "tests/net/test_server.h"
#include "tests/until.h"

namespace {
struct Events : Object {
  std::string heard;
  Events() {
    for (auto event : {GameEventTypes::ConnectedToServer, GameEventTypes::DisconnectedFromServer,
             GameEventTypes::ConnectServerFailed})
      GameEventManager::RegisterEvent(event, {this, &Events::On});
  }
  void On(GameEventTypes event, QuickVarList& args) {
    heard += event == GameEventTypes::ConnectedToServer ? Format("connected {0} ", {args.GetString(0)})
        : event == GameEventTypes::ConnectServerFailed  ? "failed "
                                                        : "disconnected ";
  }
};

struct World : NetWorld {
  BirthPlace FindBirthPlace(int roleKey) override { return {"scene_map_" + std::to_string(roleKey), "3,4"}; }
};
REGISTER(World);

class ConnectionTest : public Session {
 protected:
  bool Until(const std::function<bool()>& isSo) {
    return Comes(isSo, [&] { Frame(0.001); });
  }
  void Connect() {
    NetworkManager::Connect("localhost", peer.port);
    ASSERT_TRUE(peer.Accept());
    ASSERT_TRUE(Until(NetworkManager::Connected));
    Frame();
  }
  TestServer peer;
  Ref<Events> events = New<Events>();
};

TEST_F(ConnectionTest, MessagesTravelBothWays) {
  Connect();
  EXPECT_EQ(events->heard, "connected localhost ");
  NetworkManager::SendDefaultLoginRequest("li", "secret");
  constexpr int many = 1000;  // more than the connection takes at once
  for (int i = 0; i < many; ++i) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CHAT, {i, std::string(9000, 'x')});
  ASSERT_EQ(peer.Read()->ID, int(CtosLogin));
  for (int i = 0; i < many; ++i) {
    Ref<NetReceiver> message = peer.Read();
    ASSERT_TRUE(message);
    QuickVarList args;
    EXPECT_EQ(ReadCommand(*message, args), CLIENT_CUSTOMMSG_CHAT);
    EXPECT_EQ(args.GetInt(0), i);
  }
  EXPECT_THROW(NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CHAT, {std::string(10'240, 'x')}), WireError);
  NetworkManager::SendReady();
  EXPECT_EQ(peer.Read()->ID, int(CtosReady)) << "nothing of the message that was too long";

  for (const NetSender& message :
      {write.PropertyTable(), write.EnterScene(7, 2, {}), write.AddSceneObject({.object = 7}, {{"Level", 5}})})
    peer.Send(message);
  ASSERT_TRUE(Until([] { return MainPlayer() != nullptr; }));
  EXPECT_EQ(MainPlayer()->GetPropInt("Level"), 5);
}

TEST_F(ConnectionTest, TheLoginSaysWhereItComesFrom) {
  Connect();
  NetworkManager::Instance()->loginString = "home";
  NetworkManager::SendDefaultLoginRequest("li", "secret");
  auto login = Read<LoginRequest>(*peer.Read());
  EXPECT_EQ(login.version, 768);
  EXPECT_EQ(login.account + login.password + login.loginString, "lisecrethome");
  CrossManager::BeginTransfer("127.0.0.1", peer.port, "cross");
  ASSERT_TRUE(peer.Accept());
  ASSERT_TRUE(Comes(NetworkManager::Connected));
  NetworkManager::SendDefaultLoginRequest("li", "secret");
  EXPECT_EQ(Read<LoginRequest>(*peer.Read()).loginString, "cross");
  struct Case {
    ChannelInfo channel;
    int type;
  } cases[] = {{{.platformId = "zorb"}, 1}, {{.platformId = "zorb", .iosAccount = true}, 3},
      {{.platformId = "hurn"}, 0}, {{.platformId = "hurn", .hurnLogin = 2}, 12},
      {{.platformId = "onestore", .koreanLogin = 1}, 109}, {{.platformId = "ZORB"}, 0}};
  for (auto& [channel, type] : cases) EXPECT_EQ(LoginTypeOf(channel), type) << channel.platformId;
}

TEST_F(ConnectionTest, OnlyASmallClientSaysWhereItsRoleStarts) {
  Connect();
  auto chosen = [&](const char* params) {
    NetworkManager::ChooseRole({.RoleName = "Li", .RoleParams = params});
    return Read<ChooseRoleRequest>(*peer.Read()).startLocation;
  };
  EXPECT_EQ(chosen("1:35,3:2"), "");
  GameInfoManager::Override("small_client", "1");
  EXPECT_EQ(chosen("1:35,3:2"), "2,3,4");
  EXPECT_EQ(chosen("1:35,,x"), "1,3,4") << "without a role key";
}

TEST_F(ConnectionTest, ALostConnectionIsToldOnce) {
  Connect();
  peer.Send(write.LoginString("last words"));
  peer.Close();
  ASSERT_TRUE(Until([] { return !NetworkManager::Connected(); }));
  NetworkManager::Disconnect();
  NetworkManager::SendReady();  // ignored without a connection
  Frame();
  EXPECT_EQ(events->heard, "connected localhost disconnected ");
  EXPECT_EQ(NetworkManager::Instance()->loginString, "last words");
}

TEST_F(ConnectionTest, AnotherConnectionTakesTheFirstOnesPlace) {
  Connect();
  peer.Send(write.CreateView(VIEW_ID_TOOL, 5));
  ASSERT_TRUE(Until([] { return NetObjectManager::GetView(VIEW_ID_TOOL) != nullptr; }));
  NetworkManager::Connect("127.0.0.1", peer.port);
  ASSERT_TRUE(peer.Accept());
  ASSERT_TRUE(Until(NetworkManager::Connected));
  Frame();
  EXPECT_EQ(events->heard, "connected localhost disconnected connected 127.0.0.1 ");
  EXPECT_EQ(NetObjectManager::GetView(VIEW_ID_TOOL), nullptr);
}

TEST_F(ConnectionTest, AnAttemptGoesOnUntilItIsGivenUp) {
  int port = TestServer().port;  // no server listens there any more
  ResetLogCounts();
  NetworkManager::Connect("127.0.0.1", port);
  ASSERT_TRUE(Until([] { return CountedLogs().errors > 1; })) << "a second pass";
  NetworkManager::Disconnect();
  Frame();
  EXPECT_EQ(events->heard, "");

  NetworkManager::Connect("no such host", port);
  ASSERT_TRUE(Until([&] { return !events->heard.empty(); }));
  EXPECT_EQ(events->heard, "failed ");
}

TEST_F(ConnectionTest, AServerThatSendsWithoutEndIsSlowedDown) {
  Connect();
  GameEventManager::EnableEventFiring = false;  // as while a scene loads
  std::vector<uint8_t> messages;
  for (int i = 0; i < 100; ++i) AppendFramed(std::vector<uint8_t>(10'000, 124), messages);
  std::thread flood([&] {
    for (int i = 0; i < 60; ++i) peer.SendBytes(messages);
  });
  int64_t most = 0;
  Until([&] {
    most = std::max(most, NetReceiver::BytesWaiting());
    return most > 8'000'000;
  });
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  EXPECT_LT(NetReceiver::BytesWaiting(), 10'000'000);
  NetworkManager::Disconnect();
  flood.join();
}
}  // namespace
