#include "login/login_state.h"

#include "core/managers.h"
#include "core/panels.h"
#include "effects/quality/graphics_quality_manager.h"
#include "login/platform/user.h"

#include "net/disconnected_manager.h"
#include "net/network_manager.h"
#include "net/server_talk.h"
#include "platform/device/preferences.h"
#include "ui/red_points/red_points.h"

REGISTER(LoginState);

static constexpr const char* CreatedRole = "RoleName";
void EnterWhenCreated(const std::string& name) { Preferences::SetString(CreatedRole, name); }

void LoginState::ChangeRole() {
  auto login = StateControllerManager::ChangeState(StateEnum::LOGIN).As<LoginState>();
  login->loginType = LoginEnum::ChangeRole;
}

void LoginState::Enter() {
  GameEventManager::RegisterEvent(GameEventTypes::EngineLoginSuccess, {this, &LoginState::OnLoginSuccess});
  GameEventManager::RegisterEvent(GameEventTypes::EngineServerErrorCode, {this, &LoginState::OnLoginFailed});
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &LoginState::OnEnterScene});
  CallManager("ChatModuleManager", "ClearAllChatDatas");  // what the player before has left behind
  CallManager("ClickedButtons", "ClearClickInfo");
  GameItemUtil::ClearAllRedPointClickStatu();
  CallManager("SceneDataManager", "ResetReceiveTip");
  CallManager("SceneManager", "ChangeLoginScene");
  GraphicsQualityManager::SetLoginSceneHighQuality();
}

void LoginState::Exit() {
  entered_.clear();  // the world has taken him
  GameEventManager::UnregisterEvent(GameEventTypes::EngineLoginSuccess, {this, &LoginState::OnLoginSuccess});
  GameEventManager::UnregisterEvent(GameEventTypes::EngineServerErrorCode, {this, &LoginState::OnLoginFailed});
  GameEventManager::UnregisterEvent(GameEventTypes::EnterScene, {this, &LoginState::OnEnterScene});
  GraphicsQualityManager::RestoreSettings();
  if (std::exchange(loginType, LoginEnum::NormalLogin) == LoginEnum::ChangeRole)
    GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &LoginState::OnLedElsewhere});
}
static Routine ChangeRoleSoon() {  // once all have heard that he is there
  co_await NextFrame();
  LoginState::ChangeRole();
}
// An event ended while he was on his way to the roles, and the server has led him home: he still wants to go there.
void LoginState::OnLedElsewhere(GameEventTypes, QuickVarList&) {
  GameEventManager::UnregisterEvent(GameEventTypes::EnterScene, {this, &LoginState::OnLedElsewhere});
  if (StateControllerManager::IsIn(StateEnum::WORLD)) DisconnectedManager::Instance()->StartRoutine(ChangeRoleSoon());
}

void LoginState::OnConnected() {
  NetworkManager::SendDefaultLoginRequest(User::Current().account, User::Current().password);
}

void LoginState::OnEnterScene(GameEventTypes, QuickVarList&) {
  denglu = Scene::FindByName("denglu");
  xz = Scene::FindByName("xz");
  loginCamera = Scene::FindByName("Login Camera");
  const bool changesRole =
      std::exchange(loginType, LoginEnum::NormalLogin) == LoginEnum::ChangeRole && NetworkManager::Connected();
  ShowRoleView(changesRole);
  if (!changesRole) {
    OpenPanel("LoginPanel");
    return;
  }
  OpenPanel("SystemMessagePanel", UILAYER::HIGH);
  Send(EndPlay{});
}

void LoginState::ShowRoleView(bool shown) {
  if (denglu) denglu->SetActive(!shown);
  if (loginCamera) loginCamera->SetActive(!shown);
  if (xz) xz->SetActive(shown);
}

void LoginState::OnLoginFailed(GameEventTypes, QuickVarList&) {
  LogInfo("登陆失败");
  EnterWhenCreated("");
  if (!entered_.empty()) ChooseFrom(std::exchange(entered_, {}));
}

void LoginState::OnLoginSuccess(GameEventTypes, QuickVarList& args) {
  if (DisconnectedManager::IsRunning()) return;  // the way into the world goes on, with the same role
  ShowRoleView(true);
  if (const auto [reply] = ArgumentsAs<Ref<NetReceiver>>(args); reply) ShowRoles(ReadRoles(*reply));
}

void LoginState::ShowRoles(const std::vector<RoleInfo>& roles) {
  ClosePanel("LoginPanel");
  if (roles.empty()) {
    OpenPanel("CreateRolePanel", UILAYER::NORMAL, {-1, 0});
    return;
  }
  entered_.clear();
  const std::string created = Preferences::GetString(CreatedRole);
  for (const RoleInfo& role : roles) {
    if (role.RoleName != created) continue;
    NetworkManager::Account()->LoginVoice(role);
    NetworkManager::ChooseRole(role);
    entered_ = roles;
    return EnterWhenCreated("");
  }
  ChooseFrom(roles);
}
void LoginState::ChooseFrom(const std::vector<RoleInfo>& roles) {
  OpenPanel("ChooseRolePanel", UILAYER::NORMAL, {New<RoleList>(roles)});
  ClosePanel("CreateRolePanel");
}
