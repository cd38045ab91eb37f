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

// The door to the channel that the game was made for: signing in and out, payment, and reports of the
// player's role. It has the channel's kits do it, and takes the answers of the host, which calls the
// handlers below on the node "_PlatformManager".
//
// What fails is logged, and the player can try again. Accounts, tokens and purchases never are.
class PlatformManager : public ManagerTemplate<PlatformManager> {
 public:
  OPERATION(StartLauncher);
  void StartLauncher();  // once the tables are loaded: makes the kits

  static void Login();   // the answer leads the login panel on to the choice of the server
  static void LoginAtStore();  // on a channel that is a store, if its service runs
  static void Logout();
  static void Exit();
  static void SelectServer();
  void SignIn(const ChannelLogin& login);  // as the channel's answer does

  static void Pay(const PayInfo& order);
  static void Pay(const TarnPayInfo& order) { PayAs(ToJson(order)); }
  static void Pay(const IOSPayInfo& order) { PayAs(ToJson(order)); }

  static void CreateRole(const SDKRoleInfo& role);
  static void EnterGame(const SDKRoleInfo& role);
  static void LevelUp(const SDKRoleInfo& role);

  static void StartMessageService() { HostBridge::Call("StartMessageService"); }  // pushed notes
  static void StopMessageService() { HostBridge::Call("StopMessageService"); }
  static bool RequestPermissions(const std::vector<std::string>& names);  // false: all are given already
  static bool IsEmulator() { return HostBridge::Call("isEmulator"); }  // lasting
  static bool FileExists(const std::string& path) { return HostBridge::Call("isFileExists", {path}); }  // lasting
  static bool DownloadApp() { return false; }  // lasting: no channel does: the updater opens the store's page
  static std::string GetTimeStamp();           // seconds since 1970

  bool IsStore() const { return platformId == "google" || platformId == "onestore"; }
  static bool defaultAccount() { return Instance()->m_account.As<DefultAccount>() != nullptr; }  // no channel's own
  static Reachability networkRechability() { return Instance()->watch_.networkRechability; }

  std::string platformName = "pc";  // or "android", "ios"
  std::string platformId;           // the channel; empty without one
  std::string productId, regionId;
  int id = 0;
  Ref<IAccount> m_account;  // none when the table names none
  Ref<IPay> m_pay;
  Ref<IRole> m_role;
  User user;

  HurnPlatform hurnPlatfrom = HurnPlatform::None;
  KoreaPlatform koreaPlatform = KoreaPlatform::None;
  std::string LoginMethod;
  bool SDKInitSuccess = false, IsNotchScreen = false;
  bool CanOpenNaverCafe = false;  // after a sign-in at a store, until the world is entered
  bool isRoleReported = false;    // since the last login or logout

  // ---- the answers of the host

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
  std::optional<ChannelAccount> switched_;  // the latest change of the account
  bool followsRecharges_ = false;
};
