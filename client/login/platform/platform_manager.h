#pragma once
#include "core/game_event_manager.h"
#include "core/helpers/json_records.h"
#include "core/panels.h"
#include "login/platform/channel_login.h"
#include "login/platform/device_watch.h"
#include "login/platform/kits.h"
#include "login/platform/user.h"
#include "net/wire/messages.h"
#include "platform/device/host_bridge.h"
#include "records/payments.h"

ENUM(KoreaPlatform, None = 0, platform_Google, platform_Naver);
ENUM(HurnPlatform, None = 0, platform_QQ, platform_WeiXin);

// Connects the game with its channel: login, payment, and reports about the player's character. It uses the channel's
// kits. The host answers by calling the handlers below, on the node "_PlatformManager".
//
// Errors are logged, and the player can try again. Accounts and tokens are never logged, but orders are.
class PlatformManager : public ManagerTemplate<PlatformManager> {
 public:
  OPERATION(StartLauncher);
  void StartLauncher();  // creates the kits; call it when the tables are loaded

  static void Login();   // the answer makes the login panel show the servers
  static void LoginAtStore();  // for channels that are stores, if their service is available
  static void Logout();
  static void Exit();
  static void SelectServer();
  void SignIn(const ChannelLogin& login);  // called for the channel's answer

  static void Pay(const PayInfo& order);
  static void Pay(const TarnPayInfo& order) { PayAs(ToJson(order)); }
  static void Pay(const IOSPayInfo& order) { PayAs(ToJson(order)); }

  static void CreateRole(const SDKRoleInfo& role);
  static void EnterGame(const SDKRoleInfo& role);
  static void LevelUp(const SDKRoleInfo& role);

  static void StartMessageService() { HostBridge::Call("StartMessageService"); }  // push notifications
  static void StopMessageService() { HostBridge::Call("StopMessageService"); }
  static bool RequestPermissions(const std::vector<std::string>& names);  // returns false if all are already granted
  static bool IsEmulator() { return HostBridge::Call("isEmulator"); }  // lasting
  static bool FileExists(const std::string& path) { return HostBridge::Call("isFileExists", {path}); }  // lasting
  static bool DownloadApp() { return false; }  // lasting: no channel supports it, so the updater opens the store's page
  static std::string GetTimeStamp();  // in seconds since 1970

  bool IsStore() const { return platformId == "google" || platformId == "onestore"; }
  // True without a channel.
  static bool defaultAccount() { return Instance()->m_account.As<DefultAccount>() != nullptr; }
  static Reachability networkRechability() { return Instance()->watch_.networkRechability; }

  std::string platformName = "pc";  // or "android", "ios"
  std::string platformId;  // the channel, or ""
  std::string productId, regionId;
  int id = 0;
  Ref<IAccount> m_account;  // none if the table names none
  Ref<IPay> m_pay;
  Ref<IRole> m_role;
  User user;

  HurnPlatform hurnPlatfrom = HurnPlatform::None;
  KoreaPlatform koreaPlatform = KoreaPlatform::None;
  std::string LoginMethod;
  bool SDKInitSuccess = false, IsNotchScreen = false;
  bool CanOpenNaverCafe = false;  // from a login at a store until the player enters the world
  bool isRoleReported = false;  // since the last login or logout

  // ---- answers of the host

  HANDLER(OnInitCallBack);
  HANDLER(OnInitSDKSuccess);
  HANDLER(OnLoginCallBack);
  HANDLER(OnLogoutCallBack);
  HANDLER(OnExitCallBack);
  HANDLER(OnSwitchAccountCallBack);
  HANDLER(SDKLogin);
  HANDLER(OnPayCallBack);
  HANDLER(OpenLoginPanel);
  HANDLER(QuitGame);
  void OnInitCallBack(const std::string& result) { SDKInitSuccess |= result == "success"; }
  void OnInitSDKSuccess(const std::string&) {}
  void OnLoginCallBack(const std::string& payload);
  void OnLogoutCallBack(const std::string&);
  void OnExitCallBack(const std::string&);
  void OnSwitchAccountCallBack(const std::string& payload);
  void SDKLogin();
  void OnPayCallBack(const std::string& payload);
  void OpenLoginPanel(const std::string&) { OpenPanel("LoginTestPanel"); }
  void QuitGame();

 private:
  void InitManager() override;
  void OnUpdate() override { watch_.Step(); }
  void MainUIReady(GameEventTypes, QuickVarList& args);
  void PaySuccss(const RechargeHeard& heard);
  void CreateKit(const std::string& interface, const std::string& object);
  void ReportRole(SDKRoleInfo role);
  bool TakeSwitchedAccount();
  void ChangeAccount();
  static void CallLoginPanel(std::string_view operation);
  static void PayAs(const std::string& order);

  DeviceWatch watch_;
  std::optional<ChannelAccount> switched_;  // the last change of account
  bool followsRecharges_ = false;
};
