#include "net/disconnect_strategies.h"

#include "core/panels.h"
#include "core/texts/language.h"
#include "net/cross_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"

namespace {
constexpr int First = 100;

GameStages& Stages() { return *DisconnectedManager::Instance()->stages; }

constexpr const char* Question = "CommonMessagePanel";
constexpr const char* Waiting = "ConnectionwWaitPanel";

// In the world the player is asked whether to reconnect. Then the server has 20 seconds to let the
// player in again; after 120 seconds in all the game returns to the login.
class NormalWorldStateDisconnected : public IDisconnected {
 public:
  using IDisconnected::IDisconnected;
  bool Check() override { return Stages().Current() == GameStage::World; }

  void Entry() override {
    for (auto& [event, callback] : Callbacks()) GameEventManager::RegisterEvent(event, callback);
    if (CrossManager::IsMoving()) OpenPanel(Waiting, UILAYER::HIGH);  // to another server: nothing to ask
    else Ask();
    countDown_.reset();
  }

  void LostAgain() override {
    if (!GetPanel(Waiting) || NetworkManager::IsOpen()) return;
    Ask();
    countDown_.reset();
  }

  void Leave() override {
    ClosePanel(Question);
    ClosePanel(Waiting);
    for (auto& [event, callback] : Callbacks()) GameEventManager::UnregisterEvent(event, callback);
    countDown_.reset();
  }

  void Update() override {
    constexpr double MaxCountDownTime = 20, MaxTime = 120;
    double now = FrameClock::RealNow();
    bool refused = countDown_ && now - *countDown_ > MaxCountDownTime;
    if (refused || now - DisconnectedManager::Instance()->DisconnectedTime > MaxTime) {
      NetworkManager::Disconnect();  // an answer might still come
      DisconnectedManager::Instance()->HasGivenUp = true;
      ChangeToLogin();
    }
  }

 private:
  std::vector<std::pair<GameEventTypes, GameEventCallback>> Callbacks() {
    return {{GameEventTypes::ConnectedToServer, {this, &NormalWorldStateDisconnected::OnConnected}},
            {GameEventTypes::ConnectServerFailed, {this, &NormalWorldStateDisconnected::OnConnectFailed}},
            {GameEventTypes::ExitScene, {this, &NormalWorldStateDisconnected::OnExitScene}},
            {GameEventTypes::EngineLoginSuccess, {this, &NormalWorldStateDisconnected::OnLoginSuccess}},
            {GameEventTypes::EngineServerErrorCode, {this, &NormalWorldStateDisconnected::OnRefused}}};
  }
  void OnConnected(GameEventTypes, QuickVarList&) { countDown_ = FrameClock::RealNow(); }
  void OnConnectFailed(GameEventTypes, QuickVarList&) { Ask(); }  // nor does a move go on by itself then
  void OnExitScene(GameEventTypes, QuickVarList&) { DisconnectedManager::LeaveCurDisconnected(); }
  void OnLoginSuccess(GameEventTypes, QuickVarList& args) {  // the scene that follows ends it
    auto& chosen = NetworkManager::Instance()->SelectRoleInfo;
    if (const auto [reply] = ArgumentsAs<Ref<NetReceiver>>(args);
        reply && chosen)  // his name may be another one by now
      for (const RoleInfo& role : ReadRoles(*reply))
        if (role.RoleGuid == chosen->RoleGuid) chosen->RoleName = role.RoleName;
    if (!NetworkManager::AutoChooseRole()) ChangeToLogin();
  }
  void OnRefused(GameEventTypes, QuickVarList&) { ChangeToLogin(); }

  void Ask() {
    ClosePanel(Waiting);
    const std::string reason = DisconnectedManager::TakeReason(),
                      question = GameItemUtil::GetLanguage("system_91000091");
    GameItemUtil::CommonMessage({this, &NormalWorldStateDisconnected::Confirm},
                                {this, &NormalWorldStateDisconnected::Cancel},
                                GameItemUtil::NothingToPay(reason.empty() ? question : reason + "\n" + question),
                                UILAYER::HIGH);
  }
  void Confirm() {
    DisconnectedManager::ReConnect();
    OpenPanel(Waiting, UILAYER::HIGH);
  }
  void Cancel() {
    NetworkManager::Account()->Logout();
    ChangeToLogin();
  }
  void ChangeToLogin() {
    NetworkManager::Account()->LogoutVoice();
    Stages().ReturnToLogin();
    DisconnectedManager::LeaveCurDisconnected();
  }

  std::optional<double> countDown_;  // when the connection stood again
};

// On the way into a scene the question waits until it stands; without the main player it never will.
class LoadingPanelDisconnected : public NormalWorldStateDisconnected {
 public:
  LoadingPanelDisconnected() : NormalWorldStateDisconnected(First) {}
  bool Check() override { return GetPanel("LoadingPanel") && NetObjectManager::MainPlayerID() != 0; }
  void Entry() override {
    if (CrossManager::IsMoving() || !NetObjectManager::MainPlayer()) return NormalWorldStateDisconnected::Entry();
    GameEventManager::RegisterEvent(GameEventTypes::EnterScene, Entered());
  }
  void Leave() override {
    GameEventManager::UnregisterEvent(GameEventTypes::EnterScene, Entered());
    NormalWorldStateDisconnected::Leave();
  }

 private:
  GameEventCallback Entered() { return {this, &LoadingPanelDisconnected::OnEnterScene}; }
  void OnEnterScene(GameEventTypes, QuickVarList&) { NormalWorldStateDisconnected::Entry(); }
};

class LoginDisconnected : public IDisconnected {
 public:
  using IDisconnected::IDisconnected;
  bool Check() override { return Stages().Current() == GameStage::Login; }
  void Entry() override {
    NetworkManager::Account()->LogoutVoice();
    // the player has pressed the button once more, or moves to another server
    const bool isReplaced = NetworkManager::IsOpen();
    if (!isReplaced) Stages().ReturnToLogin();
    DisconnectedManager::LeaveCurDisconnected();
  }
};

// The player has logged out or changes the account: nothing to ask.
class ChangeAccountDisconnected : public LoginDisconnected {
 public:
  ChangeAccountDisconnected() : LoginDisconnected(First) {}
  bool Check() override { return DisconnectedManager::Instance()->DisconnectType == DisconnectedType::ChangeAccount; }
  void Entry() override {
    LoginDisconnected::Entry();
    DisconnectedManager::Instance()->DisconnectType = DisconnectedType::None;
  }
};

class VersionDisconnected : public IDisconnected {
 public:
  bool Check() override { return Stages().Current() == GameStage::Version; }
  void Entry() override {
    DisconnectedManager::LeaveCurDisconnected();
    DisconnectedManager::Quit();
  }
};
}  // namespace

std::vector<Ref<IDisconnected>> MakeDisconnectStrategies() {
  return {New<LoadingPanelDisconnected>(), New<LoginDisconnected>(), New<NormalWorldStateDisconnected>(),
          New<VersionDisconnected>(), New<ChangeAccountDisconnected>()};
}
