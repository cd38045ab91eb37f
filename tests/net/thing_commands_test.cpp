// What the player asks about things while the server tidies their places.
#include "net/thing_commands.h"

#include "net/server_answers.h"
#include "platform/device/wall_clock.h"
#include "tests/net/commands_of.h"
#include "tests/net/session.h"
#include "tests/until.h"

namespace {
class ThingCommandsTest : public Session {
 protected:
  static constexpr int bag = 6;
  TestServer peer;
  Ref<NetView> view;
  int64_t asked = 0;  // by the last question for the time, which tells how far the server is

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
    Ref<NetObject> thing = New<NetObject>(bag, 20210001);
    view->AddViewObject(place, thing);
    return thing;
  }
  std::string Said() {
    for (int frame = 0; frame < 3; ++frame) Frame();
    std::string said;
    CommandsOf(peer, [&](const std::string& command, QuickVarList& args) {
      if (command == "QUERY_SERVER_TIME") asked = args.GetLong(0);
      else said += command + " " + args.GetValueToString(0) + ";";
    });
    return said;
  }
  void Answer() { Receive({write.Custom(SERVER_CUSTOMMSG_SEND_SERVER_TIME, {asked, int64_t(1), 0})}); }
};

TEST_F(ThingCommandsTest, AThingIsMeantWhereverItLies) {
  Ref<NetObject> first = Put(1), second = Put(2);
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_ARANGEITEM, {bag});
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {second});
  EXPECT_EQ(Said(), "ARANGEITEM 6;") << "nothing is sold while the places change";
  view->MoveViewObject(1, 2);
  Answer();
  EXPECT_EQ(Said(), "AUTO_SELL 1;");

  // A second tap, before the server has said that it is gone: what lies there by then stays.
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {second});
  view->RemoveViewObject(1);
  Put(1);
  Answer();
  EXPECT_EQ(Said(), "");
  NetworkManager::SendCustom(CLIENT_CUSTOMMSG_AUTO_SELL, {first});
  EXPECT_EQ(Said(), "AUTO_SELL 2;");
}

TEST_F(ThingCommandsTest, AnAnswerFromBeforeARequestTellsNothingOfIt) {
  WallClock::SetSource([] { return 1'000'000; });  // all in the same millisecond
  ServerTimeManager::QueryServerTime();
  Said();
  const int64_t before = asked;
  const int request = ServerAnswers::Expect();
  Said();
  const int64_t behind = std::exchange(asked, before);
  Answer();
  EXPECT_FALSE(ServerAnswers::HaveCome(request));
  asked = behind;
  Answer();
  EXPECT_TRUE(ServerAnswers::HaveCome(request));
  WallClock::SetSource({});
}
}  // namespace
