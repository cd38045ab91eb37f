// What the game does when the connection is lost, and the moves between servers.
#include "tests/net/session.h"

namespace {
std::string trace;

struct Stages : GameStages {
  GameStage stage = GameStage::World;
  bool loading = false;
  GameStage Current() override { return stage; }
  bool IsLoading() override { return loading; }
  void ReturnToLogin() override { trace += "login ", stage = GameStage::Login; }
  void Quit() override { trace += "quit "; }
};
struct Dialog : ReconnectDialog {
  Callback<void()> yes, no;
  void Ask(const std::string&, Callback<void()> confirm, Callback<void()> cancel) override {
    trace += "ask ", yes = confirm, no = cancel;
  }
  void ShowWaiting() override { trace += "waiting "; }
};
struct Account : NetAccount {
  ChannelInfo Info() override { return {.serverHost = "home", .serverPort = "80"}; }
  void Logout() override { trace += "logout "; }
  void LoginVoice(const RoleInfo& role) override { trace += "voice of " + role.RoleName + " "; }
};
REGISTER(Stages);
REGISTER(Dialog);
REGISTER(Account);

class ReconnectTest : public Session {
 protected:
  void SetUp() override {
    Session::SetUp();
    stages = DisconnectedManager::Instance()->stages.As<Stages>();
    dialog = DisconnectedManager::Instance()->dialog.As<Dialog>();
    trace.clear();
  }
  void Raise(GameEventTypes event) { GameEventManager::RaiseEvent(event); }
  void Lose() { Raise(GameEventTypes::DisconnectedFromServer); }
  void ConnectedTo(const char* host, int port) {
    PooledList args{host, port};
    GameEventManager::RaiseEvent(GameEventTypes::ConnectedToServer, args);
  }
  std::string Wait(double seconds) {
    for (; seconds > 0; seconds -= 1) Frame(1);
    return std::exchange(trace, "");
  }
  Ref<Stages> stages;
  Ref<Dialog> dialog;
};

TEST_F(ReconnectTest, InTheWorldThePlayerIsAsked) {
  Lose();
  Lose();
  EXPECT_EQ(Wait(119), "ask ");
  EXPECT_EQ(Wait(2), "login ");

  stages->stage = GameStage::World;
  Lose();
  dialog->no();
  EXPECT_EQ(Wait(130), "ask logout login ");
}

TEST_F(ReconnectTest, AConnectionMustLeadToALoginWithin20Seconds) {
  Lose();
  dialog->yes();
  Wait(10);
  Raise(GameEventTypes::ConnectServerFailed);
  EXPECT_EQ(Wait(1), "ask ");
  ConnectedTo("home", 80);
  EXPECT_EQ(Wait(20), "");
  EXPECT_EQ(Wait(2), "login ");

  NetworkManager::ChooseRole({.RoleName = "Li"});
  stages->stage = GameStage::World;
  Lose();
  ConnectedTo("home", 80);
  Raise(GameEventTypes::EngineLoginSuccess);
  EXPECT_EQ(Wait(150), "ask voice of Li ");
}

TEST_F(ReconnectTest, WhileALevelLoadsTheQuestionWaits) {
  stages->loading = true;
  Lose();
  EXPECT_EQ(Wait(5), "");
  Raise(GameEventTypes::EnterScene);
  EXPECT_EQ(Wait(1), "ask ");
  Raise(GameEventTypes::ExitScene);  // something else has taken over
  EXPECT_EQ(Wait(150), "");
}

TEST_F(ReconnectTest, ElsewhereNothingIsAsked) {
  DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;
  Lose();
  EXPECT_EQ(Wait(1), "login ");
  EXPECT_EQ(DisconnectedManager::Instance()->DisconnectType, DisconnectedType::None);
  Lose();
  EXPECT_EQ(Wait(1), "login ");
  stages->stage = GameStage::Version;
  Lose();
  EXPECT_EQ(Wait(1), "quit ");
  stages->stage = GameStage::Elsewhere;
  Lose();
  EXPECT_EQ(Wait(130), "");
}

TEST_F(ReconnectTest, ACrossServerIsKnownByItsAddress) {
  struct Case { const char* host; int port; CrossStatus status; } cases[] = {
      {"home", 80, CrossStatus::None}, {"Home", 80, CrossStatus::CrossConnectSuc}, {"home", 81, CrossStatus::CrossConnectSuc}};
  for (auto& [host, port, status] : cases) {
    ConnectedTo(host, port);
    EXPECT_EQ(CrossManager::Status(), status) << host << port;
  }
}

TEST_F(ReconnectTest, TheServerMovesThePlayerToACrossServerAndBack) {
  ConnectedTo("home", 80);
  Receive({write.Custom(SERVER_CUSTOMMSG_CROSS_TRANSFER, {"127.0.0.1", 1, "pass"})});
  EXPECT_EQ(CrossManager::Status(), CrossStatus::BeginTransfer);
  EXPECT_EQ(NetworkManager::Instance()->loginStringCross, "pass");
  Lose();
  EXPECT_EQ(Wait(1), "") << "no question during a move";
  ConnectedTo("127.0.0.1", 1);
  EXPECT_TRUE(CrossManager::isCross());
  Receive({write.Custom(SERVER_CUSTOMMSG_CROSS_TRANSFER_BACK)});
  EXPECT_EQ(CrossManager::Status(), CrossStatus::TransferBack);
  ConnectedTo("home", 80);
  EXPECT_EQ(CrossManager::Status(), CrossStatus::None);
}
}  // namespace
