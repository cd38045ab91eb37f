/*
 * Runs the login screen from the stored credentials to the connection. OnStart fills the fields,
 * picks a server and lets WelcomePlayer decide between the terms, a store's login and the
 * announcement. Connect uses the server whose idx is in selectServer_. Only Select writes that
 * key, together with the name on the screen, so the two stay in step. Choosing another server goes
 * through two lists: a tab sets selectList_, ShowTab fills listed_ from it, and the cells of the
 * second list draw from listed_.
 */
#include "core/update/client_config.h"
#include "login/announcements/bulletin_window.h"
#include "login/attribution/adjust_manager.h"
#include "login/platform/platform_manager.h"
#include "login/servers/server_tabs.h"
#include "net/network_manager.h"
#include "platform/device/credential_store.h"
#include "platform/device/preferences.h"
#include "platform/device/threads.h"
#include "platform/text/input_field.h"
#include "tables/roles.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"

// The first screen. The player signs in, chooses a server, and connects to it.
//
// It switches between two views: "Account" to sign in, and "Patientia" to connect. The list of servers, "server", opens
// above them. If the channel has its own login, the fields for name and password are hidden.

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
  WIDGET(Rect, Image);  // marks a level above the normal maximum
};
class ServerItemCell : public CellOf<ServerItemCellManifest> {};
REGISTER(ServerItemCell);

struct LoginPanelManifest {
  WIDGET(LoopVerticalScrollView, m_serverView, ServerTabCell);
  WIDGET(LoopVerticalScrollView, m_detailedView, ServerItemCell);
  WIDGET(Text, m_servername);
  WIDGET(TriggerListener, m_loginbtn);
  WIDGET(TriggerListener, m_enterGame);
  WIDGET(TriggerListener, m_chooseServer);
  WIDGET(TriggerListener, m_Esc);
  WIDGET(TriggerListener, m_AccountBtn);
  WIDGET(Rect, m_inputTrans);  // contains the two fields
  WIDGET(InputField, m_account);
  WIDGET(InputField, m_password);
  WIDGET(Rect, m_loginEffect);
  WIDGET(Rect, m_enterEffect);
  WIDGET(Text, AppVersion, "AppVersion");
  WIDGET(Text, ResVersion, "ResVersion");
  WIDGET(Text, DllVersion, "DllVersion");
};

class LoginPanel : public UIBase {
  LoginPanelManifest ui;
  Ref<ServerListCfgLoader> servers_ = ConfigManager::Get<ServerListCfgLoader>();
  ServerTabs tabs_;
  int selectList_ = ServerTabs::Mine;
  std::vector<Row<ServerListCfg>> listed_;  // the servers of the chosen tab
  std::string selectServer_;  // its idx, or ""

  void Init() override {
    ReadManifest(ui);
    ui.m_serverView->SetHandler({this, &LoginPanel::OnServerShowHandler});
    ui.m_detailedView->SetHandler({this, &LoginPanel::FillServer});
    ui.m_account->submit.Add({this, [this](const std::string&) { ui.m_password->Focus(); }});
    ui.m_password->submit.Add({this, [this](const std::string&) { DoLogin(); }});
    SetBtnClick(ui.m_loginbtn, {this, &LoginPanel::DoLogin});
    SetBtnClick(ui.m_enterGame, {this, &LoginPanel::Connect});
    SetBtnClick(ui.m_chooseServer, {this, &LoginPanel::ShowServer});
    SetBtnClick(ui.m_Esc, {this, &LoginPanel::CloseServer});
    SetBtnClick(ui.m_AccountBtn, {this, &LoginPanel::SwitchAccount});
  }

  void OnStart() override {
    User& user = User::Current();
    // What an earlier DoLogin stored goes both into the user and into the fields. An empty value
    // leaves them as they are.
    for (auto [name, typed, field] :
        {std::tuple("user", &user.account, ui.m_account), {"password", &user.password, ui.m_password}})
      if (std::string stored = CredentialStore::Get(name); !stored.empty()) {
        *typed = stored;
        field->SetText(stored);
      }
    SetTextFormat(ui.AppVersion, "App:{0}", {GameInfoManager::GetAttibute("app_version")});
    SetTextFormat(ui.ResVersion, "Res:{0}", {GameInfoManager::GetAttibute("patch_version")});
    SetTextFormat(ui.DllVersion, "Code:{0}", {GameInfoManager::GetAttibute("dll_version")});
    if (Ref<Node> montage = node->Find("montage"))
      for (auto& image : montage->GetAllBelow<Graphic>())
        if (Ref<Material> ribbon = image->material; ribbon && ribbon->shader == "Unlit/PiaoDaiShader")
          ribbon->SetFloat("_Amplitude", 0.08f);

    // Connect saved this key. If its server is gone, the last entry of the list is taken, which is
    // the newest. For an empty list the position is -1, GetServer returns none, and selectServer_
    // stays empty.
    Row<ServerListCfg> server = servers_->GetConfig(Preferences::GetString("server"));
    if (!server) server = servers_->GetServer(servers_->GetServerCount() - 1);
    if (server) {
      User::Current().SetServer(*server);
      Select(*server);
    }
    Greet(ui.m_loginEffect);
    SetActive(ui.m_inputTrans, PlatformManager::defaultAccount());
    WelcomePlayer();
  }

  static void Greet(const Ref<Rect>& place) { PlayUIEffect(8000042, place, SortTypeEnum::FRONT, true); }

  // Shows the terms before the first login. After that, stores sign in by themselves.
  void WelcomePlayer() {
    const bool hasReadTerms = Preferences::GetInt("IsReadTerms") != 0;
    if (!PlatformManager::defaultAccount()) {
      // TermsUIPanel::Agree does the store's login later, so this returns before LoginAtStore and
      // opens no announcement over the terms.
      if (!hasReadTerms) {
        OpenPanel("TermsUIPanel");
        return;
      }
      PlatformManager::LoginAtStore();
    }
    const BulletinWindow window;
    if (hasReadTerms && window.isWhole && window.IsOpen(LocalNow())) OpenPanel("AnnouncementUIPanel");
  }
  HANDLER(OnClickBulletInButton);
  void OnClickBulletInButton() { OpenPanel("AnnouncementUIPanel"); }

  // ---- signing in

  void DoLogin() {
    if (PlatformManager::defaultAccount()) {
      const std::string account = ui.m_account->text, password = ui.m_password->text;
      // An empty name or password ends the attempt here, before anything is stored. Otherwise both
      // are kept for the next OnStart.
      if (account.empty() || password.empty()) return;
      CredentialStore::Set("user", account);
      CredentialStore::Set("password", password);
      ShowSelectServer();
      Greet(ui.m_enterEffect);
    }
    LogInfo("____Login");
    LogInfo(Format("IsMainThread:{0}", {MainThread::IsCurrent()}));
    PlatformManager::Login();
  }
  void SwitchAccount() {
    ShowView("Account");
    PlatformManager::Instance()->isRoleReported = false;
    HostBridge::Call("ChangeAccount");
  }

  // Called by PlatformManager, and by the panel for a store's account.
  OPERATION(ShowSelectServer);
  OPERATION(vgplogin);
  OPERATION(SetLoginBtnActive);
  void ShowSelectServer() { ShowView("Patientia"); }
  void vgplogin() {
    ShowView("Account");
    SetActive(ui.m_inputTrans, false);
  }
  void SetLoginBtnActive(bool active) { SetActive(ui.m_loginbtn, active); }

  // Shows one view and hides the other. A name that is neither hides both. The list of servers is
  // not touched.
  void ShowView(std::string_view shown) {
    for (const char* view : {"Account", "Patientia"}) SetActive({node, view}, view == shown);
  }

  // ---- servers

  void Select(const ServerListCfg& server) {
    selectServer_ = server.idx;
    SetText(ui.m_servername, server.sname);
  }

  // Needs a selection. The key is saved for the next OnStart, and the server is looked up again by
  // it, so a key without an entry ends here without a connection. The port is text in the list and
  // becomes a number here.
  void Connect() {
    if (selectServer_.empty()) return;
    Preferences::SetString("server", selectServer_);
    Row<ServerListCfg> server = servers_->GetConfig(selectServer_);
    if (!server) return;
    User::Current().SetServer(*server);
    NetworkManager::Connect(server->s_ip, ParseInt(server->s_port));
    AdjustManager::AdjustTrackEvent(AdjustEventType::EnterGame);
  }

  void ShowServer() {
    SetActive({node, "server"}, true);
    ui.m_serverView->Resume(tabs_.Count());
    ShowTab();
  }
  void CloseServer() { SetActive({node, "server"}, false); }

  void ShowTab() {
    // Filled before Resume, because FillServer reads listed_ by position, and `at` throws for a
    // position beyond its end.
    listed_ = tabs_.Servers(selectList_);
    ui.m_detailedView->Resume(int(listed_.size()));
  }
  HANDLER(ServerListChoose);  // for the tabs
  void ServerListChoose(int, Ref<Node> button) {
    // The new tab must be stored before Refresh, because OnServerShowHandler compares each cell
    // with selectList_ to mark the chosen one.
    selectList_ = ui.m_serverView->GetIndex(button);
    ui.m_serverView->Refresh();
    ShowTab();
  }
  HANDLER(OnclickEvent);  // for the servers
  void OnclickEvent(int, Ref<Node> button) {
    // FillServer put the idx into the name of the cell's node. A cell without a server has an
    // empty name, which finds nothing because OnLoad rejects an empty idx, so a click on it has no
    // effect.
    Row<ServerListCfg> server = servers_->GetConfig(button->GetAbove<ServerItemCell>()->node->name);
    if (!server) return;
    Select(*server);
    CloseServer();
  }

  void OnServerShowHandler(Ref<LoopViewPoolCell> cell, int tab) {
    auto& widgets = cell.As<ServerTabCell>()->ui;
    cell->node->name = tabs_.Label(tab);
    SetText(widgets.label1, tabs_.Label(tab));
    // This must only mark the tab: its handler, ServerListChoose, calls Refresh, which leads back
    // here.
    if (tab == selectList_) widgets.selectBtn->DoSelectDontExcute();
    else widgets.selectBtn->DoDeselect();
  }

  // Cells are reused, so each widget is set in every case, to empty text or hidden where there is
  // nothing to show. Otherwise it would keep what the previous server left.
  void FillServer(Ref<LoopViewPoolCell> cell, int index) {
    auto& widgets = cell.As<ServerItemCell>()->ui;
    Row<ServerListCfg> server = listed_.at(size_t(index));
    SetText(widgets.name, server ? server->sname : "");
    cell->node->name = server ? server->idx : "";

    // Without a saved character this is the default summary with key 0 and level 0. If the table
    // has no role for the key, the level text is empty and the icon's parent is hidden.
    const RoleSummary summary = ReadRoleSummary(cell->node->name).value_or(RoleSummary());
    Row<RoleKeyCfg> role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(summary.roleKey);
    const ShownLevel level(summary.level, role);
    SetText(widgets.role_name, PlainText(summary.name));
    SetText(widgets.role_level, role ? "Lv." + std::to_string(level.level) : "");
    SetActive(widgets.role_icon->node->Parent(), bool(role));
    SetPhoto(widgets.role_icon, role ? role->ProfPhoto : "");
    SetActive(widgets.Image, level.isBeyondTop);
  }
};
REGISTER(LoginPanel);
