#include "login/login_state.h"

#include "core/managers.h"
#include "core/panels.h"
#include "effects/quality/graphics_quality_manager.h"
#include "login/platform/user.h"
#include "net/disconnected_manager.h"
#include "net/held_messages.h"
#include "net/network_manager.h"
#include "net/server_talk.h"
#include "platform/device/hash.h"
#include "platform/device/preferences.h"
#include "ui/openings/roles.h"
#include "ui/red_points/red_points.h"

REGISTER(LoginState);

static constexpr const char* CreatedRole = "RoleName";
void EnterWhenCreated(const std::string& name) { Preferences::SetString(CreatedRole, name); }

void LoginState::ChangeRole() {
  HeldMessages::Instance()->hasLeftRole = true;
  auto login = StateControllerManager::ChangeState(StateEnum::LOGIN).As<LoginState>();
  login->loginType = LoginEnum::ChangeRole;
}

void LoginState::Enter() {
  GameEventManager::RegisterEvent(GameEventTypes::EngineLoginSuccess, {this, &LoginState::OnLoginSuccess});
  GameEventManager::RegisterEvent(GameEventTypes::EngineServerErrorCode, {this, &LoginState::OnLoginFailed});
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &LoginState::OnEnterScene});
  CallManager("ChatModuleManager", "ClearAllChatDatas");  // removes the data of the player before
  CallManager("ClickedButtons", "ClearClickInfo");
  GameItemUtil::ClearAllRedPointClickStatu();
  CallManager("SceneDataManager", "ResetReceiveTip");
  CallManager("SceneManager", "ChangeLoginScene");
  GraphicsQualityManager::SetLoginSceneHighQuality();
}

void LoginState::Exit() {
  GameEventManager::UnregisterEvent(GameEventTypes::EngineLoginSuccess, {this, &LoginState::OnLoginSuccess});
  GameEventManager::UnregisterEvent(GameEventTypes::EngineServerErrorCode, {this, &LoginState::OnLoginFailed});
  GameEventManager::UnregisterEvent(GameEventTypes::EnterScene, {this, &LoginState::OnEnterScene});
  GraphicsQualityManager::RestoreSettings();
}

void LoginState::OnConnected() {
  NetworkManager::SendDefaultLoginRequest(User::Current().account, User::Current().password);
}

void LoginState::OnEnterScene(GameEventTypes, QuickVarList&) {
  HeldMessages::Forget();
  signIn_ = Scene::FindByName("denglu");
  xz_ = Scene::FindByName("xz");
  loginCamera_ = Scene::FindByName("Login Camera");
  const bool changesRole =
      std::exchange(loginType, LoginEnum::NormalLogin) == LoginEnum::ChangeRole && NetworkManager::Connected();
  ShowRoleView(changesRole);
  if (!changesRole) {
    OpenPanel("LoginPanel");
    return;
  }
  Send(EndPlay{});
}

void LoginState::ShowRoleView(bool shown) {
  if (signIn_) signIn_->SetActive(!shown);
  if (loginCamera_) loginCamera_->SetActive(!shown);
  if (xz_) xz_->SetActive(shown);
}

void LoginState::OnLoginFailed(GameEventTypes, QuickVarList&) { LogInfo("登陆失败"); }

void LoginState::OnLoginSuccess(GameEventTypes, QuickVarList& args) {
  if (DisconnectedManager::IsRunning()) return;  // when reconnecting, the same character enters the world again
  // Others must not spend without being asked. On some channels all accounts have one name, but not one token.
  CallManager("KeptChoices", "BeginFor", {HashOf(User::Current().account + " " + User::Current().password)});
  ShowRoleView(true);
  if (const auto [reply] = ArgumentsAs<Ref<NetReceiver>>(args); reply) ShowRoles(ReadRoles(*reply));
}

void LoginState::ShowRoles(const std::vector<RoleInfo>& roles) {
  ClosePanel("LoginPanel");
  if (roles.empty()) {
    OpenPanel(MakeRole{.place = -1});
    return;
  }
  const std::string created = Preferences::GetString(CreatedRole);
  for (const RoleInfo& role : roles) {
    if (role.RoleName != created) continue;
    NetworkManager::Account()->LoginVoice(role);
    NetworkManager::ChooseRole(role);
    return EnterWhenCreated("");
  }
  OpenPanel(SeeRoles{.roles = New<RoleList>(roles)});
  ClosePanel("CreateRolePanel");
}
