#include "login/platform/channel_host.h"

#include "core/ask.h"
#include "core/texts/language.h"
#include "login/platform/platform_manager.h"
#include "net/network_manager.h"
#include "platform/device/credential_store.h"
#include "platform/device/http_client.h"
#include "platform/device/secret.h"

namespace {
constexpr int Players = 3;

void Answer(const std::string& callback, const std::string& payload = "") {
  HostBridge::Send("_PlatformManager", callback, payload);
}

// Returns the token that identifies this player to the game server: random, but the same at each login.
std::string TokenOf(const std::string& account) {
  const std::string name = "token of " + account;
  if (CredentialStore::Get(name).empty()) CredentialStore::Set(name, NewSecret());
  return CredentialStore::Get(name);
}
}  // namespace

std::string ChannelHost::Account() const {
  return Format("{0}-{1}-{2}", {PlatformManager::Instance()->platformId, Device::UniqueId().substr(0, 8), player_});
}

bool ChannelHost::Call(const std::string& method, const HostArguments& arguments) {
  const std::string& channel = PlatformManager::Instance()->platformId;
  if (method == "Init") Answer("OnInitCallBack", "success");
  else if (method == "Login") SignIn("");
  else if (method == "LoginWithGoogle") SignIn("google");
  else if (method == "LoginWithNaver") SignIn("Naver");
  else if (method == "Logout") Answer("OnLogoutCallBack");
  else if (method == "Exit") Answer("OnExitCallBack");
  else if (method == "Pay") AnswerPurchase(arguments);
  else if (method == "ChangeAccount") {
    player_ = player_ % Players + 1;
    if (channel == "Vek" || channel == "iOS") SignIn("");  // the others wait for the next login
  } else if (method == "IsNotchScreen" && channel == "iOS") {
    GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &ChannelHost::OnEnterScene});
  }
  return DesktopHost::Call(method, arguments);
}

// iPhones sign in by themselves when the login screen appears.
void ChannelHost::OnEnterScene(GameEventTypes, QuickVarList& args) {
  if (const auto [scene] = ArgumentsAs<int>(args); scene == 0) SignIn("");
}

void ChannelHost::SignIn(const std::string& method) {
  const std::string& channel = PlatformManager::Instance()->platformId;
  const std::string account = Account(), token = TokenOf(account);
  if (channel == "Vek") {
    Answer("OnSwitchAccountCallBack", ToJson(ChannelAccount{.Success = "success", .UserID = account, .Token = token}));
    Answer("SDKLogin");
  } else if (channel == "google" || channel == "onestore") {
    Answer("OnLoginCallBack",
        ToJson(ChannelAccount{.Success = "success", .UserID = account, .Token = token, .LoginMethod = method}));
  } else if (channel == "iOS") {
    Answer("OnLoginCallBack", R"({"code": 1, "data": {"id": ")" + account + R"(", "token": ")" + token + R"("}})");
  } else if (channel == "tarn") {
    Answer("OnLoginCallBack", "success_" + token);
  } else if (channel == "hurn") {
    Answer("OnLoginCallBack", "success_" + account + "_" + token + "_pay_1");
  } else {
    Answer("OnLoginCallBack", "success_" + account + "_" + token + "_");
  }
}

// Returns the order. Each channel's kit has it in another place.
static std::string OrderIn(const HostArguments& arguments) {
  const std::string& last = std::get<std::string>(arguments.back());
  if (!last.starts_with('{')) return last;
  const PayInfo order = FromJson<PayInfo>(last);
  return order.Extn.empty() ? order.cpOrderId : order.Extn;
}

// Reports a payment to the game server's web service, whose port is three above the one for players.
static Routine TellServer(std::string order, std::string success) {
  const ChannelInfo server = NetworkManager::Account()->Info();
  Ref<WebRequest> sent =
      WebRequest::Post(Format("http://{0}:{1}/orders", {server.serverHost, ParseInt(server.serverPort) + 3}), order,
          {"Content-Type: application/json"});
  co_await sent;
  if (sent->Failed()) LogWarning("the payment can't be told to the game server: " + sent->Error());
  Answer("OnPayCallBack", sent->Failed() ? "fail" : success);
}

// Asks the player to confirm a payment, like the window of a real channel.
void ChannelHost::AnswerPurchase(const HostArguments& arguments) {
  if (arguments.empty()) return;
  const auto answer = [arguments](const char* word) -> std::string {
    if (!PlatformManager::Instance()->IsStore()) return word;
    auto text = [&](size_t index) { return index < arguments.size() ? std::get<std::string>(arguments[index]) : ""; };
    return ToJson(StorePurchase{.Success = word,
        .packageName = "desktop",
        .productId = text(0),
        .reponseCode = "0",
        .originalJson = text(1),
        .signature = "desktop",
        .purchaseId = text(3)});
  };
  Ref<PlatformManager> self = PlatformManager::Instance();
  GameItemUtil::CommonMessage({self.get(),
                                  [arguments, answer] {
    PlatformManager::Instance()->StartRoutine(TellServer(OrderIn(arguments), answer("success")));
  }},
      {self.get(), [answer] { Answer("OnPayCallBack", answer("cancel")); }},
      GameItemUtil::GetLanguageThenFormat("channel_asks", {AskManager<std::string>("PaymentOrders", "WhatIsPaid")}));
}
