#include "core/update/client_config.h"
#include "login/announcements/bulletin_window.h"
#include "login/attribution/adjust_manager.h"
#include "login/platform/platform_manager.h"
#include "login/servers/server_tabs.h"
#include "net/network_manager.h"
#include "net/wire/server_messages.h"
#include "platform/device/credential_store.h"
#include "platform/device/preferences.h"
#include "platform/text/input_field.h"
#include "tables/roles.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"

// The first screen: the player signs in, chooses a server, and enters it.
//
// Three views take turns: "Account" to sign in, "Patientia" to enter, and over that "server", the list
// to choose from. The channel's own program, where there is one, asks for name and password instead.

struct ServerTabCellManifest {
  WIDGET(Text, label1);
  WIDGET(TriggerListener, selectBtn);
};
class ServerTabCell : public CellOf<ServerTabCellManifest> {};
REGISTER(ServerTabCell);

struct ServerItemCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, role_name);
  WIDGET(Text, role_level);
  WIDGET(SImage, role_icon);
  WIDGET(Image, topMark);  // a level beyond the top
  WIDGET(SImage, state);
  WIDGET(Text, stateText);
  WIDGET(Image, chosen);
  WIDGET(TriggerListener, choose);
};
class ServerItemCell : public CellOf<ServerItemCellManifest> {};
REGISTER(ServerItemCell);

struct LoginPanelManifest {
  WIDGET(LoopVerticalScrollView, m_serverView, ServerTabCell);
  WIDGET(LoopVerticalScrollView, m_detailedView, ServerItemCell);
  WIDGET(SImage, sign);
  WIDGET(Text, m_servername);
  WIDGET(TriggerListener, m_loginbtn);
  WIDGET(TriggerListener, m_enterGame);
  WIDGET(TriggerListener, m_chooseServer);
  WIDGET(TriggerListener, m_Esc);
  WIDGET(TriggerListener, m_AccountBtn);
  WIDGET(InputField, m_account);
  WIDGET(InputField, m_password);
  WIDGET(Text, refusal);  // why the server has not let him in
  WIDGET(Rect, m_loginEffect);
  WIDGET(Rect, m_enterEffect);
  WIDGET(Text, accountName);
  WIDGET(Text, AppVersion);
  WIDGET(Text, ResVersion);
  WIDGET(Text, DllVersion);
};

class LoginPanel : public UIBase {
  LoginPanelManifest ui;
  Ref<ServerListCfgLoader> servers = ConfigManager::Get<ServerListCfgLoader>();
  ServerTabs tabs;
  int m_selectList = ServerTabs::Mine;
  std::string m_selectServer;  // its idx; empty: none
  std::optional<double> m_triesUntil;  // to reach the server

  void Init() override {
    ReadManifest(ui);
    ui.m_serverView->SetHandler({this, &LoginPanel::OnServerShowHandler});
    ui.m_detailedView->SetHandler({this, &LoginPanel::OnLableShowHandler});
    for (auto& field : {ui.m_account, ui.m_password}) field->changed.Add({this, &LoginPanel::OnTyped});
    ui.m_account->submit.Add({this, [this](const std::string&) { ui.m_password->Focus(); }});
    ui.m_password->submit.Add({this, [this](const std::string&) { DoLogin(0, nullptr); }});
    SetBtnClick(ui.m_loginbtn, {this, &LoginPanel::DoLogin});
    SetBtnClick(ui.m_enterGame, {this, &LoginPanel::Connect});
    SetBtnClick(ui.m_chooseServer, {this, &LoginPanel::ShowServer});
    SetBtnClick(ui.m_Esc, {this, &LoginPanel::CloseServer});
    SetBtnClick(ui.m_AccountBtn, {this, &LoginPanel::DoSwtichAccount});
  }

  void OnStart() override {
    User& user = User::Current();
    for (auto [name, typed, field] :
        {std::tuple("user", &user.account, ui.m_account), {"password", &user.password, ui.m_password}})
      if (std::string stored = CredentialStore::Get(name); !stored.empty()) {
        *typed = stored;
        field->SetText(stored);
      }
    OnTyped("");
    SetTextFormat(ui.AppVersion, "App:{0}", {GameInfoManager::GetAttibute("app_version")});
    SetTextFormat(ui.ResVersion, "Res:{0}", {GameInfoManager::GetAttibute("patch_version")});
    SetTextFormat(ui.DllVersion, "Code:{0}", {GameInfoManager::GetAttibute("dll_version")});

    Row<ServerListCfg> server = servers->GetConfig(Preferences::GetString("server"));
    Select(server ? server : servers->GetServer(servers->GetServerCount() - 1));
    Greet(ui.m_loginEffect);
    ShowInputs();
    WelcomePlayer();
  }

  void Register() override { Listen(GameEventTypes::EngineServerErrorCode, {this, &LoginPanel::OnRefused}); }

  void OnClose() override { EndWait(); }
  void Destroy() override {
    EndWait();
    UIBase::Destroy();
  }

  static void Greet(const Ref<Rect>& place) { PlayUIEffect(8000042, place, SortTypeEnum::FRONT, true); }

  // Where the player types name and password, both are needed.
  void OnTyped(const std::string&) {
    SetText(ui.refusal, "");
    ui.m_loginbtn->disabled =
        PlatformManager::defaultAccount() && (ui.m_account->text->empty() || ui.m_password->text->empty());
  }

  // The terms come first, and once. Stores then sign in by themselves.
  void WelcomePlayer() {
    const bool hasReadTerms = Preferences::GetInt("IsReadTerms") != 0;
    if (!PlatformManager::defaultAccount()) {
      if (!hasReadTerms) {
        OpenPanel("TermsUIPanel");
        return;
      }
      PlatformManager::LoginAtStore();
    }
    if (hasReadTerms && BulletinWindow().IsOpen(LocalNow())) OpenPanel("AnnouncementUIPanel");
  }

  // ---- signing in

  void DoLogin(int, Ref<Node>) {
    if (PlatformManager::defaultAccount()) {
      const std::string account = ui.m_account->text, password = ui.m_password->text;
      if (account.empty() || password.empty()) return;
      CredentialStore::Set("user", account);
      CredentialStore::Set("password", password);
    }
    PlatformManager::Login();
  }
  // The server has looked at name and password only now: what is wrong with them is mended where they are typed.
  void OnRefused(GameEventTypes, QuickVarList& args) {
    EndWait();
    constexpr int wrongPassword = 1;
    const auto [message] = ArgumentsAs<Ref<NetReceiver>>(args);
    if (!message || !PlatformManager::defaultAccount() || !message->Seek(0) ||
        Read<ErrorCodeMessage>(*message).code != wrongPassword)
      return;
    ShowView("Account");
    ui.m_password->SetText("");
    OnTyped("");
    SetText(ui.refusal, GetLanguageText("LoginRefused"));
    ui.m_password->Focus();
  }
  void DoSwtichAccount(int, Ref<Node>) {
    ShowView("Account");
    PlatformManager::Instance()->isRoleReported = false;
    HostBridge::Call("ChangeAccount");
  }

  // For the platform manager and the choice of the store's account.
  OPERATION(ShowSelectServer);
  OPERATION(vgplogin);
  OPERATION(SetLoginBtnActive);
  void ShowSelectServer() {
    SetText(ui.accountName, PlainText(User::Current().account));
    CloseServer(0, nullptr);
    ShowView("Patientia");
    Greet(ui.m_enterEffect);
  }
  void vgplogin() { ShowView("Account"); }
  void SetLoginBtnActive(bool active) { SetActive(ui.m_loginbtn, active); }

  void ShowView(std::string_view shown) {
    for (const char* view : {"Account", "Patientia"}) SetActive({node, view}, view == shown);
  }
  void ShowInputs() { SetActive({node, "Account/inputs"}, PlatformManager::defaultAccount()); }

  // ---- the server

  static std::string SignOf(const ServerListCfg& server) { return server.IsOpen() ? "state_good" : "state_closed"; }

  void Select(Row<ServerListCfg> server) {
    SetActive(ui.m_enterGame, bool(server));
    if (!server) return;
    m_selectServer = server->idx;
    User::Current().SetServer(*server);
    SetText(ui.m_servername, server->sname);
    SetPhoto(ui.sign, SignOf(*server));
    SetCaption(ui.m_enterGame, Format(GetLanguageText("LoginEnter"), {server->sname}));
  }

  void Connect(int, Ref<Node>) {
    Row<ServerListCfg> server = servers->GetConfig(m_selectServer);
    if (!server) return;
    Preferences::SetString("server", m_selectServer);
    User::Current().SetServer(*server);
    NetworkManager::Connect(server->s_ip, ParseInt(server->s_port));
    AdjustManager::AdjustTrackEvent(AdjustEventType::EnterGame);
    OpenPanel("ConnectionwWaitPanel", UILAYER::HIGH);
    m_triesUntil = FrameClock::RealNow() + 20;
  }
  // The connection itself would try for ever.
  void OnUpdate() override {
    if (!m_triesUntil) return;
    const bool isLate = FrameClock::RealNow() > *m_triesUntil;
    if (NetworkManager::IsOpen() && !isLate) return;
    EndWait();
    if (!isLate) return;  // whoever closed it has said why
    NetworkManager::Disconnect();
    GameItemUtil::ShowSystemMessageByLanguage("system_91000021");
  }
  void EndWait() {
    if (std::exchange(m_triesUntil, std::nullopt)) ClosePanel("ConnectionwWaitPanel");
  }

  void ShowServer(int, Ref<Node>) {
    SetActive({node, "Patientia/server"}, true);
    if (tabs.Servers(m_selectList).empty()) m_selectList = ServerTabs::Recommended;  // nobody of his lives anywhere yet
    ui.m_serverView->Resume(tabs.Count());
    ShowTab();
  }
  void CloseServer(int, Ref<Node>) { SetActive({node, "Patientia/server"}, false); }

  void ShowTab() { ui.m_detailedView->Resume(int(tabs.Servers(m_selectList).size())); }
  void ServerListChoose(int, Ref<Node> button) {
    m_selectList = button->Get<TriggerListener>()->custom;
    ui.m_serverView->Refresh();
    ShowTab();
  }
  void OnclickEvent(int, Ref<Node> button) {
    Select(servers->GetConfig(button->Parent()->name));
    CloseServer(0, nullptr);
  }

  void OnServerShowHandler(Ref<LoopViewPoolCell> cell, int tab) {
    auto& widgets = cell.As<ServerTabCell>()->ui;
    cell->node->name = tabs.Label(tab);
    SetText(widgets.label1, tabs.Label(tab));
    widgets.selectBtn->custom = tab;
    widgets.selectBtn->AddEventListener(PointerKind::Click, {this, &LoginPanel::ServerListChoose});
    if (tab == m_selectList) widgets.selectBtn->DoSelectDontExcute();
    else widgets.selectBtn->DoDeselect();
  }

  void OnLableShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<ServerItemCell>()->ui;
    Row<ServerListCfg> server = tabs.Servers(m_selectList).at(size_t(index));
    SetText(widgets.name, server->sname);
    SetPhoto(widgets.state, SignOf(*server));
    SetText(widgets.stateText, GetLanguageText(server->IsOpen() ? "ServerOpen" : "ServerResting"));
    SetActive(widgets.chosen, server->idx == m_selectServer);
    cell->node->name = server->idx;
    widgets.choose->AddEventListener(PointerKind::Click, {this, &LoginPanel::OnclickEvent});

    auto summary = ReadRoleSummary(server->idx);
    Row<RoleKeyCfg> role = summary ? ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(summary->roleKey) : nullptr;
    const ShownLevel level(summary ? summary->level : 0, role);
    SetText(widgets.role_name, summary ? PlainText(summary->name) : GetLanguageText("ServerNoRole"));
    SetText(widgets.role_level, role ? "Lv." + std::to_string(level.level) : "");
    SetPhoto(widgets.role_icon, role ? role->ProfPhoto : "");
    SetActive(widgets.topMark, level.isBeyondTop);
  }
};
REGISTER(LoginPanel);
