// Lost connections, and changes between servers.
#include "core/panels.h"
#include "net/cross_controller.h"
#include "tests/core/tables.h"
#include "tests/net/session.h"

namespace {
std::string trace;

struct Stages : GameStages {
  GameStage stage = GameStage::World;
  GameStage Current() override { return stage; }
  void ReturnToLogin() override {
    trace += "login ";
    stage = GameStage::Login;
  }
  void Quit() override { trace += "quit "; }
};
struct CommonMessagePanel : Component {
  OPERATION(Ask);
  void Ask(QuickVarList& args) {
    trace += "ask ";
    yes = args.GetObject<Box<Callback<void()>>>(0)->value;
    no = args.GetObject<Box<Callback<void()>>>(1)->value;
  }
  static inline Callback<void()> yes, no;
};
REGISTER(CommonMessagePanel);

struct Panels : PanelHost {
  std::map<std::string, Ref<Object>, std::less<>> open;
  Ref<Object> Open(std::string_view panel, UILAYER, Ref<QuickVarList>) override {
    return open[std::string(panel)] =
               panel == "CommonMessagePanel" ? New<CommonMessagePanel>() : Ref<Object>(New<Object>());
  }
  void Close(std::string_view panel) override { open.erase(std::string(panel)); }
  Ref<Object> Find(std::string_view panel) override {
    return open.contains(panel) ? open.find(panel)->second : nullptr;
  }
};
struct Account : NetAccount {
  ChannelInfo Info() override { return {.serverHost = "home", .serverPort = "80"}; }
  void Logout() override { trace += "logout "; }
  void LoginVoice(const RoleInfo& role) override { trace += "voice of " + role.RoleName + " "; }
};
REGISTER(Stages);
REGISTER(Account);

class ReconnectTest : public Session {
 protected:
  void SetUp() override {
    Session::SetUp();
    stages = DisconnectedManager::Instance()->stages.As<Stages>();
    PanelHost::Set(&panels);
    trace.clear();
  }
  void TearDown() override {
    PanelHost::Set(nullptr);
    Session::TearDown();
  }
  void Raise(GameEventTypes event) { GameEventManager::RaiseEvent(event); }
  void Lose() { Raise(GameEventTypes::DisconnectedFromServer); }
  static void ConnectedTo(const char* host, int port) {
    PooledList args{host, port};
    GameEventManager::RaiseEvent(GameEventTypes::ConnectedToServer, args);
  }
  std::string Wait(double seconds) {
    for (; seconds > 0; seconds -= 1) Frame(1);
    return std::exchange(trace, "");
  }
  Ref<Stages> stages;
  Panels panels;
};

TEST_F(ReconnectTest, InTheWorldThePlayerIsAsked) {
  Lose();
  Lose();
  EXPECT_EQ(Wait(119), "ask ");
  EXPECT_EQ(Wait(2), "login ");

  stages->stage = GameStage::World;
  Lose();
  CommonMessagePanel::no();
  EXPECT_EQ(Wait(130), "ask logout login ");
}

TEST_F(ReconnectTest, AConnectionMustLeadToALoginWithin20Seconds) {
  DisconnectedManager::RecordServiceInfo("127.0.0.1", 1);  // no server listens there
  Lose();
  CommonMessagePanel::yes();
  Wait(10);
  EXPECT_TRUE(GetPanel("ConnectionwWaitPanel"));
  Raise(GameEventTypes::ConnectServerFailed);
  EXPECT_FALSE(GetPanel("ConnectionwWaitPanel"));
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
  Raise(GameEventTypes::EngineEnterScene);
  Raise(GameEventTypes::EngineServerErrorCode);  // the server refuses something else
  Lose();
  ConnectedTo("home", 80);
  Raise(GameEventTypes::EngineLoginSuccess);
  EXPECT_EQ(Wait(1), "ask voice of Li ");
  Raise(GameEventTypes::EngineServerErrorCode);
  Lose();
  EXPECT_EQ(Wait(1), "login ") << "the server is full";
}

TEST_F(ReconnectTest, WhileALevelLoadsTheQuestionWaits) {
  EnterWorld();
  OpenPanel("LoadingPanel");
  Lose();
  EXPECT_EQ(Wait(5), "");
  ClosePanel("LoadingPanel");
  Raise(GameEventTypes::EnterScene);
  EXPECT_EQ(Wait(1), "ask ");
  Raise(GameEventTypes::ExitScene);  // as if something else opened another scene
  EXPECT_EQ(Wait(150), "");
}

TEST_F(ReconnectTest, WithoutThePlayerTheLevelNeverFinishes) {
  Receive({write.PropertyTable(), write.RecordTable(), write.EnterScene(7, 2, {})});
  OpenPanel("LoadingPanel");
  Lose();
  EXPECT_EQ(Wait(1), "ask ");
  CommonMessagePanel::no();
  EXPECT_EQ(Wait(1), "logout login ");
  Lose();  // on the way from the login into the world
  EXPECT_EQ(Wait(1), "login ");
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
  struct Case {
    const char* host;
    int port;
    CrossStatus status;
  } cases[] = {{"home", 80, CrossStatus::None}, {"Home", 80, CrossStatus::CrossConnectSuc},
      {"home", 81, CrossStatus::CrossConnectSuc}};
  for (auto& [host, port, status] : cases) {
    ConnectedTo(host, port);
    EXPECT_EQ(CrossManager::Status(), status) << host << port;
  }
}

struct TriggerListener : Component {
  FIELD(bool, crossDisabled);
};
REGISTER(TriggerListener);

TEST_F(ReconnectTest, OnACrossServerTheListedButtonsAreOff) {
  Tables tables;
  tables.Add("cross_controller_cfg",
      "ID\tPanel\tButton\tType\n1\tBossPanel\tBtns/A\t1\n2\tBossPanel\tBtns/B\t2\n"
      "3\tOther\tBtns/C\t1\n4\tBossPanel\tnone\t1\n");
  tables.Load();
  auto disabled = [](const char* host) {
    ConnectedTo(host, 80);
    Ref<Node> panel = ::Scene::Add("BossPanel"), buttons = ::Scene::Add("Btns", panel);
    std::string names;
    for (const char* name : {"A", "B", "C"}) ::Scene::Add(name, buttons)->Add<TriggerListener>();
    CrossControllerManager::CheckCrossController(panel);
    for (auto& button : panel->GetAllBelow<TriggerListener>())
      if (button->crossDisabled) names += button->node->name;
    return names;
  };
  EXPECT_EQ(disabled("home"), "");
  EXPECT_FALSE(CrossControllerManager::CrossDisabled());
  EXPECT_EQ(disabled("other"), "A");
  EXPECT_TRUE(CrossControllerManager::CrossDisabled());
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
  Raise(GameEventTypes::ExitScene);

  Lose();
  EXPECT_EQ(Wait(119), "") << "nor on that server";
  EXPECT_EQ(Wait(3), "login ");
  Lose();
  EXPECT_EQ(Wait(1), "") << "its login is still there";
  stages->stage = GameStage::World;
  DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;
  Lose();
  EXPECT_EQ(Wait(1), "login ") << "the player has signed out there";
  stages->stage = GameStage::World;
  Raise(GameEventTypes::ExitScene);
  Receive({write.Custom(SERVER_CUSTOMMSG_CROSS_TRANSFER_BACK)});
  EXPECT_EQ(CrossManager::Status(), CrossStatus::TransferBack);
  ConnectedTo("home", 80);
  EXPECT_EQ(CrossManager::Status(), CrossStatus::None);
}
}  // namespace
