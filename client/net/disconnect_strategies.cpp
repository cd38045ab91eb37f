#include "net/disconnect_strategies.h"

#include "core/panels.h"
#include "core/texts/language.h"
#include "net/cross_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/subscriptions.h"

namespace {
constexpr int First = 100;

GameStages& Stages() { return *DisconnectedManager::Instance()->stages; }

constexpr const char* Question = "CommonMessagePanel";
constexpr const char* Waiting = "ConnectionwWaitPanel";

// In the world, asks the player whether to reconnect. After that, the server has 20 seconds to let the player in. After
// 120 seconds in total, the game returns to the login.
class NormalWorldStateDisconnected : public IDisconnected {
 public:
  using IDisconnected::IDisconnected;
  bool Check() override { return Stages().Current() == GameStage::World; }

  void Entry() override {
    for (auto& [event, callback] : Callbacks()) GameEventManager::RegisterEvent(event, callback);
    DoEntry();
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
    const double now = FrameClock::RealNow();
    if (!(countDown_ && now - *countDown_ > MaxCountDownTime) &&
        now - DisconnectedManager::Instance()->DisconnectedTime <= MaxTime)
      return;
    // Disconnects first, because a late answer would log the player in. This strategy also handles the end of that
    // connection.
    if (NetworkManager::IsOpen()) NetworkManager::Disconnect();
    else ChangeToLogin();
  }

 protected:
  void ChangeToLogin() {
    NetworkManager::Account()->LogoutVoice();
    Stages().ReturnToLogin();
    DisconnectedManager::LeaveCurDisconnected();
  }

 private:
  std::vector<std::pair<GameEventTypes, GameEventCallback>> Callbacks() {
    return {{GameEventTypes::ConnectedToServer, {this, &NormalWorldStateDisconnected::OnConnected}},
        {GameEventTypes::ConnectServerFailed, {this, &NormalWorldStateDisconnected::OnConnectFailed}},
        {GameEventTypes::ExitScene, {this, &NormalWorldStateDisconnected::OnExitScene}},
        {GameEventTypes::EngineLoginSuccess, {this, &NormalWorldStateDisconnected::OnLoginSuccess}}};
  }
  void OnConnected(GameEventTypes, QuickVarList&) { countDown_ = FrameClock::RealNow(); }
  void OnConnectFailed(GameEventTypes, QuickVarList&) { DoEntry(); }
  void OnExitScene(GameEventTypes, QuickVarList&) { DisconnectedManager::LeaveCurDisconnected(); }
  void OnLoginSuccess(GameEventTypes, QuickVarList& args) {
    auto& chosen = NetworkManager::Instance()->SelectRoleInfo;
    if (const auto [reply] = ArgumentsAs<Ref<NetReceiver>>(args); reply && chosen)  // the name may have changed
      for (const RoleInfo& role : ReadRoles(*reply))
        if (role.RoleGuid == chosen->RoleGuid) chosen->RoleName = role.RoleName;
    if (!NetworkManager::AutoChooseRole()) return ChangeToLogin();
    choice_.Listen(GameEventTypes::EngineServerErrorCode, {this, &NormalWorldStateDisconnected::OnRefused});
    for (GameEventTypes end : {GameEventTypes::EngineEnterScene, GameEventTypes::DisconnectedFromServer})
      choice_.Listen(end, {this, [this](GameEventTypes, QuickVarList&) { choice_.EndAll(); }});
    DisconnectedManager::LeaveCurDisconnected();
  }
  // The server may be full by now. It would ignore everything that the player does in the old scene.
  void OnRefused(GameEventTypes, QuickVarList&) {
    choice_.EndAll();
    DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;  // this type asks no question
    NetworkManager::Disconnect();
  }

  void DoEntry() {
    ClosePanel(Waiting);
    if (CrossManager::Status() != CrossStatus::None) return;
    GameItemUtil::CommonMessage({this, &NormalWorldStateDisconnected::Confirm},
        {this, &NormalWorldStateDisconnected::Cancel}, GameItemUtil::GetLanguage("system_91000091"), UILAYER::HIGH);
  }
  void Confirm() {
    DisconnectedManager::ReConnect();
    OpenPanel(Waiting, UILAYER::HIGH);
  }
  void Cancel() {
    NetworkManager::Account()->Logout();
    ChangeToLogin();
  }

  std::optional<double> countDown_;  // when the new connection was ready
  Subscriptions choice_;  // until the server has answered the choice of the role
};

// While a scene loads, the question waits until loading has finished. It appears at once if loading would never finish:
// during a move to another server, or if the server has named the scene, but not sent the player's character.
class LoadingPanelDisconnected : public NormalWorldStateDisconnected {
 public:
  LoadingPanelDisconnected() : NormalWorldStateDisconnected(First) {}
  bool Check() override { return bool(GetPanel("LoadingPanel")); }
  void Entry() override {
    const bool isWithoutPlayer = NetObjectManager::Scene()->ConfigID() != 0 && !MainPlayer();
    if (isWithoutPlayer && Stages().Current() == GameStage::Login) return ChangeToLogin();
    if (CrossManager::IsMoving() || isWithoutPlayer) return NormalWorldStateDisconnected::Entry();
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
    const CrossStatus status = CrossManager::Status();
    const bool isAway = status == CrossStatus::BeginTransfer || status == CrossStatus::CrossConnectSuc;
    // The new connection's roles would arrive before the login screen that shows them.
    const bool isReplaced = NetworkManager::IsOpen();
    // Players who sign out on a cross-server are still in the world.
    if (!isReplaced && !(isAway && Stages().Current() == GameStage::Login)) Stages().ReturnToLogin();
    DisconnectedManager::LeaveCurDisconnected();
  }
};

// The player has logged out or switches accounts, so there is no question.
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
