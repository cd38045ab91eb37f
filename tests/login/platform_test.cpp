#include "core/panels.h"
#include "core/start/state_controller_manager.h"
#include "core/update/client_config.h"
#include "login/attribution/adjust_manager.h"
#include "login/platform/channel_host.h"
#include "login/platform/platform_manager.h"
#include "login/platform/purchase_receipts.h"
#include "net/disconnected_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_talk.h"
#include "net/server_time_manager.h"
#include "net/subscriptions.h"
#include "platform/device/credential_store.h"
#include "platform/device/threads.h"
#include "platform/device/wall_clock.h"
#include "sandbox/server/sandbox_server.h"
#include "tables/recharge.h"
#include "tests/core/tables.h"
#include "tests/device/folder.h"
#include "tests/trace.h"
#include "tests/until.h"
#include "ui/buttons/kept_choice.h"

using Strings = std::vector<std::string>;

// A login panel that records the calls to it.
class NotedLoginPanel : public Object {
 public:
  using Family = Object;
  OPERATION(ShowSelectServer);
  OPERATION(vgplogin);
  void ShowSelectServer() { trace += "servers "; }
  void vgplogin() { trace += "login "; }
};
REGISTER(NotedLoginPanel);

struct NotedPanels : PanelHost {
  Ref<Object> login = New<NotedLoginPanel>();
  NotedPanels() { PanelHost::Set(this); }
  ~NotedPanels() { PanelHost::Set(nullptr); }
  Ref<Object> Open(std::string_view panel, UILAYER, Ref<QuickVarList> args) override {
    args->Dispose();
    trace += "open:" + std::string(panel) + " ";
    return nullptr;
  }
  void Close(std::string_view) override {}
  Ref<Object> Find(std::string_view panel) override { return panel == "LoginPanel" ? login : nullptr; }
};

// The rows of all channels, as the game has them, and a host that only records calls.
struct PlatformTest : FolderTest {
  Tables tables;
  NotedPanels panels;
  Ref<ScriptedHost> host = New<ScriptedHost>();

  PlatformTest() {
    for (const char* method : {"Init", "Login", "Logout", "Exit", "SelectServer", "Pay", "CreateRole", "EnterGame",
             "LevelUp", "IsNotchScreen", "AdjustEvent", "loadPurchase", "ConsumePurchase", "setScreenBrightness"})
      host->answers[method] = {};
    HostBridge::SetHost(host);
    for (const char* table : {"platform_cfg", "adjust_cfg"})
      tables.Add(table, Files::Read("content/tables/" + std::string(table) + ".tsv"));
    tables.Add("buy_gold_cfg", Files::Read("content/tables/shop/buy_gold_cfg.tsv"));
    ConfigManager::CreateInstance();
    Tables::Load();
    Trace();
  }
  ~PlatformTest() override { HostBridge::SetHost(nullptr); }

  Ref<PlatformManager> Start(const std::string& channel) {
    GameInfoManager::SetAttibute("sdk_id", channel);
    for (auto create : {&GameEventManager::CreateInstance, &NetworkManager::CreateInstance,
             &NetObjectManager::CreateInstance, &DisconnectedManager::CreateInstance})
      create();
    PlatformManager::Instance()->StartLauncher();
    host->calls.clear();
    return PlatformManager::Instance();
  }
  void AddMainPlayer(int64_t id) {
    Ref<NetObject> player = New<NetObject>(id);
    player->Set(prop::RGuid, id);
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(id);
  }
};

TEST_F(PlatformTest, EveryChannelAnswersALoginInItsOwnWay) {
  struct Case {
    std::string channel, answer, account, token, region, panel;
  };
  const std::string store = R"({"Success":"success","UserID":"li","Token":"t0p","LoginMethod":"Naver"})";
  for (auto& [channel, answer, account, token, region, panel] :
      std::vector<Case>{{"NPzorb", "success_li_t0p_east_", "li", "t0p", "east", "servers "},
          {"NPzorb", "success_li", "", "", "", ""}, {"NPzorb", "cancel", "", "", "", ""},
          {"tarn", "success_t0p", "tarn", "t0p", "", "servers "},
          {"hurn", "success_li_t0p_pay_1", "li", "t0p", "", "servers "}, {"hurn", "success_li_t0p_pay", "", "", "", ""},
          {"Vek", "success", "", "", "", "servers "}, {"google", store, "li", "t0p", "", "servers "},
          {"onestore", store, "li", "t0p", "", "servers "},
          {"google", R"({"Success":"cancel","UserID":"li"})", "", "", "", ""},
          {"google", R"({"Success":"success","Token":"t0p)", "", "", "", ""},
          {"iOS", R"({"code":1,"data":{"id":"li","token":"t0p"}})", "li", "t0p", "", "servers "},
          {"iOS", R"({"code":"2","data":{"id":"li","token":"t0p"}})", "", "", "", ""}}) {
    SCOPED_TRACE(channel + " " + answer);
    CredentialStore::Set("user", "");
    CredentialStore::Set("password", "");
    std::string logged;
    SetLogListener([&](LogLevel, std::string_view line) { logged += line; });
    Ref<PlatformManager> platform = Start(channel);
    platform->user = {};
    platform->regionId = "old";
    platform->OnLoginCallBack(answer);
    SetLogListener({});
    EXPECT_EQ(platform->user.account, account);
    EXPECT_EQ(platform->user.password, token);
    EXPECT_EQ(platform->regionId, region);
    EXPECT_EQ(CredentialStore::Get("password"), platform->IsStore() ? token : "");
    EXPECT_EQ(Trace(), panel);
    EXPECT_EQ(logged.find("t0p"), logged.npos) << logged;
    EXPECT_EQ(platform->koreaPlatform == KoreaPlatform::platform_Naver, platform->IsStore() && !account.empty());
    platform->koreaPlatform = KoreaPlatform::None;
  }
}

TEST_F(PlatformTest, TheDefaultAccountMayHoldAnyCharacter) {
  Ref<PlatformManager> platform = Start("zorb");
  CredentialStore::Set("user", "li_yue");
  CredentialStore::Set("password", "a_b_c");
  EXPECT_TRUE(PlatformManager::defaultAccount());
  PlatformManager::Login();
  EXPECT_EQ(platform->user.account, "li_yue");
  EXPECT_EQ(platform->user.password, "a_b_c");
  EXPECT_EQ(platform->regionId, "");
}

TEST_F(PlatformTest, KitsCarryOrdersAndReportsToTheirHost) {
  struct Case {
    std::string channel;
    Strings calls;
  };
  for (auto& [channel, calls] :
      std::vector<Case>{{"Vek", {"Login", "Pay", "CreateRole", "LevelUp", "LevelUp", "Logout"}},
          {"tarn", {"Login", "Pay", "CreateRole", "EnterGame", "LevelUp", "Logout"}},
          {"NPzorb", {"Login", "Pay", "CreateRole", "EnterGame", "LevelUp", "Logout"}},
          {"zorb", {"Pay", "CreateRole", "EnterGame", "LevelUp"}}, {"hurn", {"Login", "Logout"}},
          {"google", {"Pay", "Logout"}}, {"onestore", {"Pay", "Logout"}}, {"iOS", {}}, {"", {}}}) {
    SCOPED_TRACE(channel);
    Start(channel);
    PlatformManager::Login();
    PlatformManager::Pay(TarnPayInfo{});
    PlatformManager::CreateRole({.roleName = "Li"});
    Guarded([] { PlatformManager::EnterGame({}); });
    Guarded([] { PlatformManager::LevelUp({}); });
    PlatformManager::Logout();
    Strings called;
    for (const std::string& call : host->calls) called.push_back(call.substr(0, call.find('(')));
    EXPECT_EQ(called, calls);
  }
  EXPECT_NE(Trace().find("open:SDKSelectUIPanel"), std::string::npos);
}

struct ConnectedPlatformTest : PlatformTest {
  sandbox::SandboxServer server{{.traffic = folder + "/traffic.txt"}};

  void Connect() {
    NetworkManager::Connect("127.0.0.1", server.Port());
    ASSERT_TRUE(Comes(NetworkManager::Connected, Frame));
  }
  static void Frame() {
    MainThread::Deliver();
    Scene::Frame(0.01);
  }
};

// A logout is only marked while there is a connection. Otherwise the next lost connection would count as a logout.
TEST_F(ConnectedPlatformTest, ALogoutMarksOnlyALivingConnection) {
  Ref<PlatformManager> platform = Start("Vek");
  const std::string change = R"({"Success":"success","UserID":"li","Token":"t0p"})";
  platform->OnSwitchAccountCallBack(change);
  platform->SDKLogin();
  EXPECT_EQ(platform->user.account, "li");
  EXPECT_EQ(Trace(), "servers ");
  EXPECT_EQ(DisconnectedManager::Instance()->DisconnectType, DisconnectedType::None);
  Connect();
  platform->OnSwitchAccountCallBack("{}}");
  EXPECT_TRUE(NetworkManager::Connected());
  platform->OnSwitchAccountCallBack(change);
  EXPECT_FALSE(NetworkManager::Connected());
  EXPECT_EQ(DisconnectedManager::Instance()->DisconnectType, DisconnectedType::ChangeAccount);
}

TEST_F(ConnectedPlatformTest, AReceiptWaitsForAConnectionOfTheRoleThatPaid) {
  Ref<PlatformManager> platform = Start("google");
  AddMainPlayer(7);
  platform->OnPayCallBack(
      R"({"Success":"success","packageName":"p","productId":"shop.980","originalJson":"{\"order\":\"s3cret\"}"})");
  EXPECT_EQ(host->calls, (Strings{"AdjustEvent(\"g017\")", "AdjustEvent(\"g008\")"}));
  EXPECT_NE(CredentialStore::Get("receipts"), "");
  struct Ear : Object {
    int answers = 0;
    Subscriptions messages;
    Ear() {
      messages.Listen<ServerTime>({this, [this] { ++answers; }});
    }
  };
  Ref<Ear> ear = New<Ear>();
  auto hears = [&](int answers) { EXPECT_TRUE(Comes([&] { return ear->answers == answers; }, Frame)); };
  auto pass = [] { std::this_thread::sleep_for(std::chrono::milliseconds(2)); };
  Connect();
  AddMainPlayer(8);
  PurchaseReceipts::Send();
  pass();
  ServerTimeManager::QueryServerTime();
  hears(1);
  EXPECT_NE(CredentialStore::Get("receipts"), "") << "another role hasn't paid";
  AddMainPlayer(7);
  ServerTimeManager::QueryServerTime();
  pass();
  PurchaseReceipts::Send();
  hears(2);
  EXPECT_NE(CredentialStore::Get("receipts"), "") << "the answer is to what was asked before";
  NetworkManager::Disconnect();  // the receipt may have been sent to a dead connection
  Frame();
  EXPECT_NE(CredentialStore::Get("receipts"), "");
  Connect();
  AddMainPlayer(7);
  const auto asksForTheTime = [] {
    ServerTimeManager::QueryServerTime();
    Frame();
  };
  platform->OnPayCallBack(R"({"Success":"success","packageName":"p","productId":"shop.980"})");
  EXPECT_TRUE(Comes([&] { return ear->answers > 9; }, asksForTheTime));
  EXPECT_NE(CredentialStore::Get("receipts"), "") << "the server has not let the role in again yet";
  PurchaseReceipts::Send();
  EXPECT_TRUE(Comes([] { return CredentialStore::Get("receipts").empty(); }, asksForTheTime))
      << "the server has heard it";
}

// The store may answer while a scene loads, and another character may enter the world next.
TEST_F(ConnectedPlatformTest, AReceiptBetweenTwoScenesIsOfTheRoleThatWasChosenLast) {
  Ref<PlatformManager> platform = Start("google");
  const std::string damaged = "{\n";  // doesn't hold back the receipts behind it
  CredentialStore::Set("receipts", damaged);
  NetworkManager::Instance()->SelectRoleInfo = RoleInfo{.RoleGuid = 7};
  platform->OnPayCallBack(R"({"Success":"success","packageName":"p","productId":"shop.980"})");
  Connect();
  int answers = 0;
  Subscriptions messages;
  messages.Listen<ServerTime>({platform.get(), [&] { ++answers; }});
  const auto asksForTheTime = [] {
    ServerTimeManager::QueryServerTime();
    Frame();
  };
  AddMainPlayer(8);
  PurchaseReceipts::Send();
  EXPECT_TRUE(Comes([&] { return answers > 9; }, asksForTheTime));
  EXPECT_NE(CredentialStore::Get("receipts"), damaged) << "another role hasn't paid";
  AddMainPlayer(7);
  PurchaseReceipts::Send();
  EXPECT_TRUE(Comes([&] { return CredentialStore::Get("receipts") == damaged; }, asksForTheTime));
}

// The desktop stands in for the host of each channel, and the players sign in at the game server. Their tokens, and the
// password of a player without a channel, must not be in any file, log or dump.
TEST_F(ConnectedPlatformTest, NothingThatWasWrittenTellsAPassword) {
  std::string written;
  SetLogListener([&](LogLevel, std::string_view line) { written += line; });
  Strings secrets;
  for (std::string channel : {"", "zorb", "NPzorb", "Vek", "tarn", "hurn", "google", "onestore", "iOS"}) {
    SCOPED_TRACE(channel);
    const std::string typed = "a lantern for " + channel;
    CredentialStore::Set("user", "li" + channel);
    CredentialStore::Set("password", typed);
    Ref<PlatformManager> platform = Start(channel);
    platform->user = {};
    HostBridge::SetHost(New<ChannelHost>());
    HostBridge::Call("IsNotchScreen");
    PooledList atLogin{0};
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene, atLogin);
    PlatformManager::Login();
    if (platform->IsStore()) HostBridge::Call("LoginWithGoogle");
    Frame();
    secrets.push_back(platform->user.password);
    ASSERT_GE(secrets.back().size(), typed.size());
    EXPECT_EQ(secrets.back() == typed, PlatformManager::defaultAccount());

    Connect();
    NetworkManager::SendDefaultLoginRequest(platform->user.account, platform->user.password);
    EXPECT_TRUE(Comes([] { return !NetworkManager::Instance()->loginString.empty(); }, Frame))
        << "the server has not let the player in";
    NetworkManager::Disconnect();
    HostBridge::SetHost(host);
  }
  SetLogListener({});
  int files = 0;
  for (auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) {
      written += Files::Read(entry.path());
      ++files;
    }
  EXPECT_GE(files, 3);  // the store, its key and the ID of the device
  for (const std::string& secret : secrets) EXPECT_EQ(written.find(secret), written.npos) << secret;
}

// On this channel all accounts have the same name. Otherwise the next player would spend gold without being asked.
TEST_F(PlatformTest, WhatIsNoLongerAskedIsAskedAgainWithTheNextToken) {
  Ref<PlatformManager> platform = Start("tarn");
  Ref<IState> login = MakeByName<IState>("LoginState");
  login->Enter();
  const auto signIn = [&](const std::string& token) {
    platform->user.account = "tarn";
    platform->user.password = token;
    PooledList reply{Ref<NetReceiver>()};
    GameEventManager::RaiseEvent(GameEventTypes::EngineLoginSuccess, reply);
  };
  KeptChoice("draws/keys") = false;
  signIn("first");
  KeptChoice("draws/keys") = true;
  signIn("first");
  EXPECT_TRUE(KeptChoice("draws/keys"));
  signIn("second");
  EXPECT_FALSE(KeptChoice("draws/keys"));
  login->Exit();
}

TEST_F(PlatformTest, MilestonesAreFoundByTheirNames) {
  Start("tarn");
  for (const char* product : {"shop.gold.980", "980", "shop.999"}) AdjustManager::AdjustTrackPurchaseEvent(product);
  for (int level : {-10, 0, 9, 10, 100, 105, 110}) AdjustManager::AdjustTrackLevelEvent(level);
  AdjustManager::AdjustTrackEvent(AdjustEventType::PurchaseFail);
  EXPECT_EQ(host->calls,
      (Strings{"AdjustEvent(\"o008\")", "AdjustEvent(\"o008\")", "AdjustEvent(\"o020\")", "AdjustEvent(\"o029\")"}));
}

TEST_F(PlatformTest, AllThatIsSoldIsAMilestone) {
  Start("google");
  for (auto& [id, product] : ConfigManager::Get<RechargePayCfgLoader>()->GetData())
    for (const std::string& name : {product.Productid, product.OnestoreProductid}) {
      host->calls.clear();
      AdjustManager::AdjustTrackPurchaseEvent(name);
      EXPECT_EQ(host->calls.size(), 1u) << name;
    }
}

TEST_F(PlatformTest, TheScreenRestsAfterTwoMinutes) {
  Start("");
  auto pass = [](int frames) {
    while (frames-- > 0) Scene::Frame(1);
  };
  pass(120);
  EXPECT_TRUE(host->calls.empty());
  host->answers["setScreenBrightness"].result = true;
  pass(200);
  EXPECT_EQ(host->calls, (Strings{"setScreenBrightness(20)"}));
}
