/*
 * Carries requests of the game to the kits of the current channel, and the host's answers back
 * into the state of the game. StartLauncher has to run first: it sets platformId, on which many
 * later steps branch, and the kits, without which requests do nothing. A login passes from the kit
 * to the host, returns through OnLoginCallBack, and SignIn fills `user` and opens the login panel.
 * Once the main UI is ready, stored receipts are sent and the character is reported, depending on
 * the userType set when it was chosen. A purchase first makes sure that such a report was made.
 */
#include "login/platform/platform_manager.h"

#include <cmath>

#include "core/managers.h"
#include "core/texts/language.h"
#include "core/update/client_config.h"
#include "login/attribution/adjust_manager.h"
#include "login/platform/purchase_receipts.h"
#include "login/platform/role_report.h"
#include "net/disconnected_manager.h"
#include "net/hearing.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "platform/device/credential_store.h"
#include "platform/device/wall_clock.h"
#include "platform/engine/engine.h"
#include "tables/activities.h"
#include "tables/login.h"

REGISTER(PlatformManager);

// Calls `read` for an answer of the channel. An invalid answer is logged and changes nothing.
template <class Read>
static void ReadAnswer(std::string_view about, Read read) {
  try {
    read();
  } catch (const std::exception& error) {
    LogError(Format("the channel's answer to the {0} cannot be used: {1}", {about, error.what()}));
  }
}

void PlatformManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, &PlatformManager::MainUIReady});
}

// Adding 500 rounds to the nearest second: 1499 ms gives 1, and 1500 ms gives 2.
std::string PlatformManager::GetTimeStamp() { return std::to_string((WallClock::UtcMilliseconds() + 500) / 1000); }

User& User::Current() { return PlatformManager::Instance()->user; }

void User::SetServer(ServerListCfg server) {
  const std::string label = std::string(Split(server.s_ip, '.')[0]);
  // With a named address, the first label without its first letter becomes the activity ID, so
  // "s12" gives "12". Otherwise the server's own sid is used. The check for an empty label matters
  // because substr(1) throws on an empty string.
  const bool isNamed = server.s_ip.find(".com") != std::string::npos && !label.empty();
  server.activitysid = isNamed ? label.substr(1) : server.sid;
  // The tables may not exist yet when a server is set. The exchange stores the new ID before
  // ReLoad runs, and choosing a server with the same ID loads nothing again.
  if (auto activities = ConfigManager::Existing() ? ConfigManager::Get<PloyMenuLoader>() : nullptr)
    if (std::exchange(activities->activityServer, server.activitysid) != server.activitysid) activities->ReLoad();
  // Moved last, because the steps above still read `server`.
  server_ = std::move(server);
}

// ---- the channel's kits

void PlatformManager::StartLauncher() {
  platformId = GameInfoManager::GetAttibute("sdk_id");
  LogInfo("SDKID is:" + platformId);
  for (Row<platform_config> row : ConfigManager::Get<PlatformCfgLoader>()->GetInfoByType(platformName)) {
    LogInfo("platformId:" + row->PlatformId);
    // A channel has one row for each kit, so the loop goes on after a match; id and productId come
    // from the last matching row. Guarded keeps a kit that fails from stopping the others.
    if (row->PlatformId != platformId) continue;
    id = row->ID;
    productId = row->ProductId;
    Guarded([&] { CreateKit(row->Interface, row->Object); });
  }
  IsNotchScreen = HostBridge::Call("IsNotchScreen");
  LogInfo(Format("IsNotchScreen:{0}", {IsNotchScreen}));
}

void PlatformManager::CreateKit(const std::string& interface, const std::string& object) {
  // The type of `place` decides which family MakeByName searches: "IPay" with "VekPay" puts a
  // VekPay into m_pay. An unknown class leaves the place as it was.
  auto make = [&]<class Kit>(Ref<Kit>& place) {
    if (Ref<Kit> kit = MakeByName<Kit>(object)) place = kit;
    else LogError("not found class " + object);
  };
  if (interface == "IAccount") make(m_account);
  else if (interface == "IPay") make(m_pay);
  else if (interface == "IRole") make(m_role);
  else LogError("not found interfacetype " + interface);
}

// ---- signing in and out

void PlatformManager::Login() {
  Ref<PlatformManager> self = Instance();
  // The next account may play another character, so Pay must report again before its first
  // purchase.
  self->isRoleReported = false;
  LogInfo(Format("m_account==null:{0},platformid = {1}", {!self->m_account, self->platformId}));
  if (!self->m_account) return;
  NetworkManager::Instance()->loginString = NetworkManager::Instance()->loginStringCross = "";
  self->m_account->Login();
}

void PlatformManager::LoginAtStore() {
  if (!Instance()->IsStore()) return;
  if (HostBridge::Call("ServiceIsConnected")) Login();
  else LogInfo("not connect google service");
}

// Does not close the connection itself; that happens in OnLogoutCallBack. DefultAccount calls it
// at once, while a host may answer later.
void PlatformManager::Logout() {
  Ref<PlatformManager> self = Instance();
  self->isRoleReported = false;
  if (self->m_account) self->m_account->Logout();
}
void PlatformManager::Exit() {
  if (auto& account = Instance()->m_account) account->Exit();
}
void PlatformManager::SelectServer() {
  if (auto& account = Instance()->m_account) account->SelectServer();
}

void PlatformManager::OnLoginCallBack(const std::string& payload) {
  // Cleared before the answer is read, so that an unusable answer does not leave the region of an
  // earlier login.
  regionId.clear();
  ReadAnswer("login", [&] {
    if (auto login = ReadChannelLogin(platformId, payload)) SignIn(*login);
  });
}

void PlatformManager::SignIn(const ChannelLogin& login) {
  // For a login marked isElsewhere, `user` and regionId stay as they are, but the panel still
  // shows the servers.
  if (!login.isElsewhere) {
    user.account = login.account;
    user.password = login.token;
    user.hurnPayToken = login.payToken;
    user.hurnFlag = login.flag;
    regionId = login.regionId;
  }
  if (IsStore()) {
    // DefultAccount::Login reads the same two keys.
    CredentialStore::Set("user", login.account);
    CredentialStore::Set("password", login.token);
    LoginMethod = login.method;
    if (LoginMethod == "google") koreaPlatform = KoreaPlatform::platform_Google;
    if (LoginMethod == "Naver") koreaPlatform = KoreaPlatform::platform_Naver;
    CanOpenNaverCafe = true;
  }
  CallLoginPanel("ShowSelectServer");
}

void PlatformManager::CallLoginPanel(std::string_view operation) {
  if (!GetPanel("LoginPanel")) OpenPanel("LoginPanel");
  CallPanel("LoginPanel", operation);
}

// Closes the connection of the old account. That also leaves the world.
void PlatformManager::ChangeAccount() {
  if (!NetworkManager::Connected()) return;  // without a connection, DisconnectType would affect the next one
  // Must be set before the connection closes, so that the loss is handled as a change of account.
  DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;
  NetworkManager::Disconnect();
}

void PlatformManager::OnLogoutCallBack(const std::string& payload) {
  NetworkManager::Instance()->loginString = NetworkManager::Instance()->loginStringCross = "";
  OnExitCallBack(payload);
}

void PlatformManager::OnExitCallBack(const std::string&) {
  // CallLoginPanel opens the panel if it is missing, so it must not run in other stages of the
  // game.
  if (DisconnectedManager::Instance()->stages->Current() == GameStage::Login) CallLoginPanel("vgplogin");
  ChangeAccount();
}

void PlatformManager::OnSwitchAccountCallBack(const std::string& payload) {
  ReadAnswer("change of the account", [&] {
    NetworkManager::Instance()->loginString.clear();
    // Kept after this call, because SDKLogin brings no payload and relies on the account told
    // here.
    switched_ = FromJson<ChannelAccount>(payload);
    TakeSwitchedAccount();
    ChangeAccount();
  });
}

// Returns whether the last change of account succeeded. Only for "Vek" does it also replace the
// account and token in `user`, and it drops the region, which belonged to the former login.
bool PlatformManager::TakeSwitchedAccount() {
  if (!switched_ || switched_->Success != "success") return false;
  if (platformId == "Vek") {
    user.account = switched_->UserID;
    user.password = switched_->Token;
    regionId.clear();
  }
  return true;
}

void PlatformManager::SDKLogin() {
  if (!switched_) LogError("the channel signs in, but has told no account before");
  if (TakeSwitchedAccount()) CallLoginPanel("ShowSelectServer");
}

// ---- payment

void PlatformManager::PayAs(const std::string& order) {
  if (auto& kit = Instance()->m_pay) kit->Pay(order);
}

void PlatformManager::Pay(const PayInfo& order) {
  Ref<PlatformManager> self = Instance();  // the channel must know the character before its first purchase
  // EnterGame sets isRoleReported, so further purchases skip this until the next login or logout.
  // The report reads the main player, so a character must be present.
  if (!self->isRoleReported && self->platformId != "google") EnterGame(MakeRoleReport());
  PayAs(ToJson(order));
}

void PlatformManager::OnPayCallBack(const std::string& payload) {
  if (m_account.As<IOSAccount>()) return;
  auto tell = [](const char* text) { GameItemUtil::ShowSystemMessageByLanguage(text); };
  // Outside the stores the payload is a single word. A store sends JSON with the proof of
  // purchase, which the game server must receive.
  if (!IsStore()) {
    if (payload == "success") tell("buy_god_ui_03");
    if (payload == "cancel") tell("buy_god_ui_05");
    if (payload == "fail") tell("buy_god_ui_04");
    return;
  }
  ReadAnswer("purchase", [&] {
    const StorePurchase bought = FromJson<StorePurchase>(payload);
    if (bought.Success != "success") return;
    // IsStore lets only two channels come this far, so the other branch is "onestore". The receipt
    // is stored before the player sees the message; if storing throws, neither the message nor the
    // tracking follows.
    if (platformId == "google")
      PurchaseReceipts::Add(ProvePayment{.package = bought.packageName,
          .code = bought.reponseCode,
          .receipt = bought.originalJson,
          .signature = bought.signature});
    else PurchaseReceipts::Add(ProvePurchase{.package = bought.packageName, .purchase = bought.purchaseId});
    tell("buy_god_ui_03");
    AdjustManager::AdjustTrackEvent(AdjustEventType::PurchaseSuccess);
    AdjustManager::AdjustTrackPurchaseEvent(bought.productId);
  });
}

void PlatformManager::PaySuccss(const RechargeHeard& heard) {
  // Google Play does not sell a consumable product again until it is consumed, so this waits for
  // the RechargeHeard message.
  if (platformId == "google") HostBridge::Call("ConsumePurchase", {ParseInt(heard.kind), heard.receipt});
}

// ---- the player's character

void PlatformManager::MainUIReady(GameEventTypes, QuickVarList& args) {
  if (platformId == "google") {
    HostBridge::Call("loadPurchase");
    // The event can come again with later scenes; the flag keeps PaySuccss from being subscribed
    // twice, which would consume each purchase twice.
    if (!std::exchange(followsRecharges_, true)) Listen<RechargeHeard>({this, &PlatformManager::PaySuccss});
  }
  if (const auto [scene] = ArgumentsAs<int>(args); scene == 0) return;
  // Goes before the report, and Guarded keeps a failure here from preventing it.
  Guarded([] { PurchaseReceipts::Send(); });
  ReportRole(MakeRoleReport());
  // the opening film for a new character
  if (MainPlayer()->Get(prop::StartClone) == 2) CallManager("CutsceneManager", "Play", {"movie08"});
  NetworkManager::Instance()->userType = NetworkUserType::None;  // so that later scenes report nothing
}

void PlatformManager::ReportRole(SDKRoleInfo role) {
  // For these channels createRoleTime is replaced by a time based on the server; the others keep
  // the device's time from MakeRoleReport.
  const bool tellsServerTime = platformId.empty() || platformId == "tarn" || platformId == "zorb";
  switch (NetworkManager::Instance()->userType) {
    case NetworkUserType::EnterGame:
      if (tellsServerTime) {
        const DateTime created = ServerTimeManager::ConvertDoubleToDateTime(MainPlayer()->Get(prop::CreateTime));
        // Dividing as double keeps parts of a second: 1500 ms are 1.5 seconds.
        role.createRoleTime = NumberText(double(created.Milliseconds()) / 1000);
      }
      return EnterGame(role);
    case NetworkUserType::CreateRole:
      if (tellsServerTime) role.createRoleTime = std::to_string(ServerTimeManager::GetServerTime() / 1000);
      return CreateRole(role);
    case NetworkUserType::None: return;
  }
}

// Reports the character to the channel: as text, or as an object on iPhones.
template <class Text, class Whole>
static void Report(const SDKRoleInfo& role, Text asText, Whole whole) {
  Ref<PlatformManager> platform = PlatformManager::Instance();
  // Set even without a kit, or Pay would build a report before each purchase.
  platform->isRoleReported = true;
  if (!platform->m_role) return;
  if (platform->platformName == "ios") whole(*platform->m_role);
  else asText(*platform->m_role, ToJson(role));
}
void PlatformManager::CreateRole(const SDKRoleInfo& role) {
  Report(role, [](IRole& kit, auto text) { kit.OnCreate(text); }, [&](IRole& kit) { kit.OnCreate(role, true); });
}
void PlatformManager::EnterGame(const SDKRoleInfo& role) {
  Report(role, [](IRole& kit, auto text) { kit.EnterGame(text); }, [&](IRole& kit) { kit.EnterGame(role, false); });
}
void PlatformManager::LevelUp(const SDKRoleInfo& role) {
  Report(role, [](IRole& kit, auto text) { kit.LevelUp(text); }, [&](IRole& kit) { kit.LevelUp(role, false); });
}

// ---- the device

bool PlatformManager::RequestPermissions(const std::vector<std::string>& names) {
  auto isGranted = [](const std::string& name) { return HostBridge::Call("CheckSelfPermission", {name}); };
  // An empty list counts as granted and returns false. If one name is missing, the host is asked
  // for all of them; true means only that it was asked, not that the player agreed.
  if (std::ranges::all_of(names, isGranted)) return false;
  HostBridge::Call("RequestPermissions", {names});
  return true;
}

void PlatformManager::QuitGame() {
  // The question needs its text "GameExit", so nothing happens until the configuration is loaded.
  if (!ConfigManager::Existing() || !ConfigManager::isDone()) return;
  auto quit = [] {
    AdjustManager::AdjustTrackEvent(AdjustEventType::ExitGame);
    Engine::Quit();
  };
  GameItemUtil::CommonMessage({this, quit}, {}, GameItemUtil::GetLanguage("GameExit"));
}
