/*
 * Turns requests for login, payment and character reports into calls of the host, with small
 * classes for each channel. Many methods only pass their argument to HostBridge::Call, whose first
 * argument names the host's function. PlatformManager creates the kits by class name, so a class
 * renamed here needs the same change in the table. The kits keep no state and return no answer;
 * the host answers through the handlers of PlatformManager. DefultAccount asks no host and calls
 * that manager directly, before its own method returns.
 */
#include "login/platform/kits.h"

#include "core/panels.h"
#include "login/platform/platform_manager.h"
#include "platform/device/credential_store.h"
#include "platform/device/host_bridge.h"

namespace {

// ---- accounts

class HostAccount : public IAccount {
 public:
  void Login() override { HostBridge::Call("Login"); }
  void Logout() override { HostBridge::Call("Logout"); }
  void Exit() override { HostBridge::Call("Exit"); }
  void SelectServer() override { HostBridge::Call("SelectServer"); }
};

class TarnAccount : public HostAccount {
  void Login() override {
    LogInfo("tarnAccount login");
    HostAccount::Login();
  }
};
class VekAccount : public HostAccount {
  void Init() override { HostBridge::Call("Init"); }
  void Login() override {
    LogInfo("Login");
    HostAccount::Login();
  }
};
class ZorbAccount : public HostAccount {
  void Init() override { HostBridge::Call("Init"); }
  void Login() override {
    LogInfo("ZORB Login");
    HostAccount::Login();
  }
};
class HurnAccount : public HostAccount {
  void Login() override {
    LogInfo("Hurn login");
    // The host gets the chosen service as a number, 1 for platform_QQ or 2 for platform_WeiXin, so
    // hurnPlatfrom must be set before Login. 0 means that none was chosen.
    HostBridge::Call("Login", {int(PlatformManager::Instance()->hurnPlatfrom)});
  }
};

// At a store, the player first chooses an account. The choice calls the host.
class StoreAccount : public IAccount {
 public:
  void Login() override { OpenPanel("SDKSelectUIPanel"); }
  // Exit and SelectServer stay the empty ones of IAccount, so at a store those requests do
  // nothing.
  void Logout() override { HostBridge::Call("Logout"); }
};
class GoogleAccount : public StoreAccount {};
class OnestoreAccount : public StoreAccount {};

// ---- payment

class TarnPay : public IPay {
  void Pay(const std::string& order) override { HostBridge::Call("Pay", {order}); }
};
class HostPay : public IPay {
 public:
  void Pay(const std::string& order) override {
    LogInfo("Pay : " + order);
    HostBridge::Call("Pay", {order});
  }
};
class VekPay : public HostPay {};
class ZorbPay : public HostPay {};
class GooglePay : public HostPay {};
class OnestorePay : public HostPay {};
class HurnPay : public IPay {};
class IOSPay : public IPay {};

// ---- characters

class HostRole : public IRole {
 public:
  using IRole::EnterGame, IRole::OnCreate, IRole::LevelUp;
  // Overriding the text overloads would hide those that take an SDKRoleInfo, hence the using line.
  // The latter still come from IRole and throw NotSupported.
  void EnterGame(const std::string& report) override { HostBridge::Call("EnterGame", {report}); }
  void OnCreate(const std::string& report) override { HostBridge::Call("CreateRole", {report}); }
  void LevelUp(const std::string& report) override { HostBridge::Call("LevelUp", {report}); }
};
class TarnRole : public HostRole {};
class ZorbRole : public HostRole {
 public:
  using HostRole::EnterGame, HostRole::OnCreate;
  void EnterGame(const std::string& report) override {
    LogInfo("enterGame : " + report);
    HostRole::EnterGame(report);
  }
  void OnCreate(const std::string& report) override {
    LogInfo("OnCreate : " + report);
    HostRole::OnCreate(report);
  }
};
class VekRole : public ZorbRole {  // has no function for entering the world
  using ZorbRole::EnterGame;
  void EnterGame(const std::string& report) override {
    LogInfo("enterGame : " + report);
    // The host hears of an entry as a LevelUp with the same JSON, even if the level has not
    // changed.
    LevelUp(report);
  }
};
class HurnRole : public IRole {};

// Accepts both forms of a report and drops them: the text overloads of IRole are empty already,
// and these replace the object overloads, which would throw.
class SilentRole : public IRole {
 public:
  using IRole::EnterGame, IRole::OnCreate, IRole::LevelUp;
  void EnterGame(const SDKRoleInfo&, bool) override {}
  void OnCreate(const SDKRoleInfo&, bool) override {}
  void LevelUp(const SDKRoleInfo&, bool) override {}
};
class GoogleRole : public SilentRole {};
class OnestoreRole : public SilentRole {};
// PlatformManager passes objects when platformName is "ios", so a text here means that kit and
// platform do not match. Objects end in the empty methods of SilentRole.
class IOSRole : public SilentRole {
  using SilentRole::EnterGame, SilentRole::OnCreate, SilentRole::LevelUp;
  void EnterGame(const std::string&) override { throw NotSupported(); }
  void OnCreate(const std::string&) override { throw NotSupported(); }
  void LevelUp(const std::string&) override { throw NotSupported(); }
};

// Registers the classes of the channels, which "platform_cfg" names.
REGISTER(DefultAccount);
REGISTER(VekAccount);
REGISTER(VekPay);
REGISTER(VekRole);
REGISTER(TarnAccount);
REGISTER(TarnPay);
REGISTER(TarnRole);
REGISTER(ZorbAccount);
REGISTER(ZorbPay);
REGISTER(ZorbRole);
REGISTER(HurnAccount);
REGISTER(HurnPay);
REGISTER(HurnRole);
REGISTER(GoogleAccount);
REGISTER(GooglePay);
REGISTER(GoogleRole);
REGISTER(OnestoreAccount);
REGISTER(OnestorePay);
REGISTER(OnestoreRole);
REGISTER(IOSAccount);
REGISTER(IOSPay);
REGISTER(IOSRole);
}  // namespace

void DefultAccount::Init() { PlatformManager::Instance()->SDKInitSuccess = true; }
// SignIn copies the saved pair into `user` and shows the servers. The pair must be stored under
// these two keys before Login is called.
void DefultAccount::Login() {
  PlatformManager::Instance()->SignIn(
      {.account = CredentialStore::Get("user"), .token = CredentialStore::Get("password")});
}
// An empty text is enough, because the handlers for logout and exit do not look at their payload.
void DefultAccount::Logout() { PlatformManager::Instance()->OnLogoutCallBack(""); }
void DefultAccount::Exit() { PlatformManager::Instance()->OnExitCallBack(""); }
