#include "login/login_state.h"
#include "login/platform/platform_manager.h"
#include "login/roles/style_introduction.h"
#include "login/servers/role_summary.h"
#include "login/stage/login_debut_controller.h"
#include "login/stage/login_stage.h"
#include "login/stage/rotation_component.h"
#include "net/login.h"
#include "net/network_manager.h"
#include "platform/device/preferences.h"
#include "tables/roles.h"
#include "tables/tricks.h"
#include "ui/panel.h"

// The roles of the account on the chosen server, in four places: to enter the world with one, to part
// with one, or to make a new one in a free place. The chosen one stands on the stage.

struct ChooseRolePanelManifest : StyleIntroduction {
  WIDGET(RotationComponent, rotation);
  WIDGET(TriggerListener, enterGame);
};

class ChooseRolePanel : public UIBase {
  static constexpr int roleCount = 4;
  static constexpr const char* lastRoleKey = "LastRole";
  static constexpr Vec3 chooseCameraPos{-0.05f, -1.451f, 11.47f}, lookCameraPos{0, -0.7f, 15.75f};

  // of RoleInfo::RoleParams
  enum Param { Level = 1, RoleKey = 3, Body = 4, Weapon = 5, Wing = 6, Style = 7, Head = 10 };

  ChooseRolePanelManifest ui;
  std::vector<Ref<Node>> m_role_trans;  // the four places
  std::vector<RoleInfo> m_roles;        // kept for an opening without a list
  int m_curFlag = Preferences::GetInt(lastRoleKey);
  int m_before = m_curFlag;  // chosen until a new one was to be made
  Ref<PlayerEntity> m_entity;

  void Init() override {
    ReadManifest(ui);
    for (int i = 0; i < roleCount; ++i) m_role_trans.push_back(node->FindBelow("role_" + std::to_string(i)));
  }

  void OnStart() override {
    ui.enterGame->disabled = false;
    if (const auto [roles] = Given<Ref<RoleList>>(); roles) m_roles = roles->value;
    else ChooseSlot(m_before);  // he has thought better of it
    if (!m_roles.empty()) SetRoles();
    if (Ref<Camera> camera = Camera::Main()) {
      camera->node->SetPosition(chooseCameraPos);
      camera->node->LookAt(lookCameraPos);
    }
  }
  void Register() override {
    Listen(GameEventTypes::EngineServerErrorCode,
        {this, [this](GameEventTypes, QuickVarList&) { ui.enterGame->disabled = false; }});
  }
  void OnClose() override { HideEntity(); }

  // ---- the places

  void SetRoles() {
    if (m_curFlag >= int(m_roles.size())) ChooseSlot(int(m_roles.size()) - 1);
    std::optional<RoleSummary> highest;
    for (int slot = 0; slot < roleCount; ++slot) {
      const bool isTaken = slot < int(m_roles.size());
      SetActive({m_role_trans[size_t(slot)], "have"}, isTaken);
      SetActive({m_role_trans[size_t(slot)], "without"}, !isTaken);
      if (!isTaken) continue;
      const RoleInfo& info = m_roles[size_t(slot)];
      Row<RoleKeyCfg> role = RowOf(info);
      if (!role) continue;
      DrawRole(m_role_trans[size_t(slot)]->Find("have"), info, role);
      const RoleSummary summary{info.RoleName, RoleParam(info, Level), role->ID};
      if (!highest || summary.level > highest->level) highest = summary;
    }
    if (highest) SaveServerMaxLevelRoleInfo(*highest);
    ShowRole();
  }

  static Row<RoleKeyCfg> RowOf(const RoleInfo& role) {
    return ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(RoleParam(role, RoleKey));
  }

  void DrawRole(const Ref<Node>& place, const RoleInfo& info, Row<RoleKeyCfg> role) {
    SetPhoto({place, "role_pic"}, role->ProfPhoto);  // pictures of styles all show a man
    SetText({place, "rolename"}, PlainText(info.RoleName));
    const ShownLevel level(RoleParam(info, Level), role);
    SetLanguageTextFormat({place, "rolelevel"}, "PanelTextTools_95", {level.level});
    SetActive({place, "rolelevel/Image"}, level.isBeyondTop);
    const int style = RoleParam(info, Style);  // the one that he fights in now
    SetText({place, "rolestyle"},
        GetLanguageText(
            ConfigManager::Get<TricksMainCfgLoader>()->GetLanguage(style > 0 ? style : int(role->TricksID))));
  }

  void ChooseSlot(int slot) {
    m_curFlag = slot;
    Preferences::SetInt(lastRoleKey, slot);
  }

  // ---- the stage

  void HideEntity() {
    LoginStage::HideAll();  // the screen before may have left somebody
    m_entity = nullptr;
  }

  void ShowRole() {
    HideEntity();
    const RoleInfo& info = m_roles.at(size_t(m_curFlag));
    for (int slot = 0; slot < roleCount; ++slot) {
      Ref<TriggerListener> place = TriggerListener::Get(m_role_trans[size_t(slot)]);
      if (slot == m_curFlag) {
        place->DoSelectDontExcute();
      } else {
        place->DoDeselect();
      }
    }

    Ref<PlayerEntity> figure = LoginStage::GetPreLoadEntity(RoleParam(info, RoleKey));
    if (const int style = RoleParam(info, Style); style >= 1 && figure) {
      const bool isMale = figure->netObject->Get(prop::Sex) != 0;
      auto styled =
          LoginStage::GetPreLoadEntityByController(std::to_string(style) + (isMale ? "_boy_login" : "_girl_login"));
      if (styled) figure = styled;
    }
    if (!figure)
      return LogError(Format("no wanderer on the stage has the role key {0} and the style {1}",
          {RoleParam(info, RoleKey), RoleParam(info, Style)}));

    m_entity = figure;
    LoginStage::Show(figure);
    // A figure in another style comes from another role, and whoever wears no robe has the clothes of his own.
    for (auto [property, param] :
        {std::pair("BornAs", RoleKey), {"Body", Body}, {"Head", Head}, {"Weapon", Weapon}, {"Wing", Wing}})
      figure->netObject->SetPropInt(property, RoleParam(info, param));
    ui.rotation->entity = figure;
    Row<RoleKeyCfg> shown = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(figure->netObject->Get(prop::RoleKey));
    if (auto debut = LoginDebutController::FindDebutController(shown->DebutCamera)) debut->Init(figure, true);
    ui.Show(*shown);
  }

  // ---- the player's choices

  HANDLER(DoSelectOrCreateRole);
  void DoSelectOrCreateRole(int, Ref<Node> place) {
    const int slot = place->name.back() - '0';
    if (slot == m_curFlag || ui.enterGame->disabled) return;  // he is on his way already
    if (slot >= int(m_roles.size())) return CreateRole();
    ChooseSlot(slot);
    ShowRole();
  }

  // In the first place that no role of the server's has; it will be the chosen one.
  void CreateRole() {
    for (int index = 0; index < roleCount; ++index) {
      if (std::ranges::find(m_roles, index, &RoleInfo::RoleIndex) != m_roles.end()) continue;
      m_before = m_curFlag;
      // the list goes by places
      ChooseSlot(int(std::ranges::count_if(m_roles, [index](auto& role) { return role.RoleIndex < index; })));
      Close();
      OpenPanel("CreateRolePanel", UILAYER::NORMAL, {index});
      return;
    }
  }

  HANDLER(DoEnterGame);
  void DoEnterGame() {
    const RoleInfo& role = m_roles.at(size_t(m_curFlag));
    NetworkManager::Account()->LoginVoice(role);
    NetworkManager::Instance()->userType = NetworkUserType::EnterGame;
    NetworkManager::ChooseRole(role);
    ui.enterGame->disabled = true;  // the way into the world begins once, unless the server refuses
  }
  HANDLER(DoDelectRole);
  void DoDelectRole() { OpenPanel("DeleteRoleUIPanel", UILAYER::NORMAL, {m_roles.at(size_t(m_curFlag)).RoleName}); }

  HANDLER(ClosePanel);
  void ClosePanel() {  // back to the login
    PlatformManager::Logout();
    NetworkManager::Disconnect();
  }
};
REGISTER(ChooseRolePanel);
REGISTER(RotationComponent);
