// Requests about items while the server moves them to other slots.
#include "net/thing_commands.h"

#include "net/server_talk.h"
#include "tests/net/commands_of.h"
#include "tests/net/session.h"
#include "tests/until.h"

namespace {
// The server here is a real socket on this machine, so what the client sends can be read back as
// commands from `peer`. Answers come in through Receive.
class ThingCommandsTest : public Session {
 protected:
  static constexpr int bag = 6;
  TestServer peer;
  Ref<NetView> view;

  void SetUp() override {
    Session::SetUp();
    NetworkManager::Connect("localhost", peer.port);
    ASSERT_TRUE(peer.Accept());
    ASSERT_TRUE(Comes(NetworkManager::Connected, [&] { Frame(0.001); }));
    Frame();  // a new connection begins without containers
    view = New<NetView>(bag, 10);
    NetObjectManager::AddView(view);
  }
  Ref<NetObject> Put(int place) {
    // Every thing gets the same config ID, so only the object itself tells two of them apart.
    Ref<NetObject> thing = New<NetObject>(bag, 20210001);
    view->AddViewObject(place, thing);
    return thing;
  }
  std::string Said() {
    // Gives requests three frames to go out before the connection is read.
    for (int frame = 0; frame < 3; ++frame) Frame();
    std::string said;
    CommandsOf(peer, [&](const std::string& command, QuickVarList& args) {
      // The question for the time is kept apart from the text, so expectations hold only what the
      // player asked for. The whole struct is replaced, which drops what an earlier answer had
      // set.
      if (command == "QUERY_SERVER_TIME") clock = {.asked = args.GetVariant(0).GetInt64()};
      else said += command + " " + args.GetValueToString(0) + ";";
    });
    return said;
  }
  ServerTime clock;  // the answer to the latest question for the server's time
};

TEST_F(ThingCommandsTest, AThingIsMeantWhereverItLies) {
  Ref<NetObject> first = Put(1), second = Put(2);
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ARANGEITEM, {bag});
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {second});
  EXPECT_EQ(Said(), "ARANGEITEM 6;") << "nothing is sold while the places change";
  Frame(5);
  EXPECT_EQ(Said(), "") << "the connection is slow: no place has changed here yet";
  // The two things change places: `second` now lies in 1 and `first` in 2. The sale that was held
  // back must therefore name slot 1, though it was asked for slot 2.
  view->MoveViewObject(1, 2);
  ++clock.asked;  // the server has skipped this question, and answers the next one
  Receive({write.Custom(clock)});
  Frame(1);
  EXPECT_EQ(Said(), "AUTO_SELL 1;");
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {first});
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {first});
  EXPECT_EQ(Said(), "AUTO_SELL 2;AUTO_SELL 2;") << "each tap counts";

  view->RemoveViewObject(1);
  // The new thing has the same config ID and the same slot as the one removed, yet a request for
  // `second` must not sell it.
  Put(1);
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {second});
  EXPECT_EQ(Said(), "") << "another thing lies there now";
}

}  // namespace
