/*
 * Shows the account's characters in four places and puts the chosen one on the stage. Opening the
 * panel takes over the given list, corrects the remembered slot, draws the places and ends in
 * ShowRole, which fills selectRole_; entering the world and deleting both use that record. A press
 * on a place either shows its character or goes on to creating one. Slots count positions in
 * roles_, while RoleIndex is the character's own number, and the two can differ.
 */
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
#include "ui/openings/roles.h"
#include "ui/panel.h"

// The characters of the account on the chosen server, in four places. The player can enter the world with one, delete
// one, or create one in a free place. The chosen character is on the stage.

struct ChooseRolePanelManifest : StyleIntroduction {
  WIDGET(RotationComponent, rotation, "rotation");
};

class ChooseRolePanel : public UIBase {
  static constexpr int roleCount = 4;
  static constexpr const char* lastRoleKey = "LastRole";
  static constexpr Vec3 chooseCameraPos{-0.05f, -1.451f, 11.47f}, lookCameraPos{0, -0.7f, 15.75f};

  // Indices of RoleInfo::RoleParams.
  enum Param { Level = 1, RoleKey = 3, Body = 4, Weapon = 5, Wing = 6, Style = 7, Head = 10 };

  FIELD(Ref<Node>, crateRoleBtn);  // creates a new character
  ChooseRolePanelManifest ui;
  Refs<Node> role_trans_;  // the four places
  std::vector<RoleInfo> roles_;        // kept in case the panel opens again without a list
  // Comes from an earlier session, perhaps with another account, so it can lie beyond the list
  // until SetRoles corrects it.
  int curFlag_ = Preferences::GetInt(lastRoleKey);
  RoleInfo selectRole_;

  void Init() override {
    ReadManifest(ui);
    for (int i = 0; i < roleCount; ++i) role_trans_.push_back(node->FindBelow("role_" + std::to_string(i)));
  }

  void OnStart() override {
    if (const auto roles = Given<SeeRoles>().roles.As<RoleList>()) roles_ = roles->value;
    // SetRoles needs at least one character: with none, the last slot would be -1.
    if (!roles_.empty()) SetRoles();
    SetActive(crateRoleBtn, true);
    if (Ref<Camera> camera = Camera::Main()) {
      camera->node->SetPosition(chooseCameraPos);
      camera->node->LookAt(lookCameraPos);
    }
  }
  void OnClose() override { LoginStage::HideAll(); }

  // ---- the four places

  void SetRoles() {
    const int count = int(roles_.size());
    // A remembered slot 3 with two characters becomes slot 1, the last one. This must precede
    // ShowRole below, which uses curFlag_ as an index.
    if (curFlag_ >= count) ChooseSlot(count - 1);
    RoleSummary highest;
    for (int slot = 0; slot < roleCount; ++slot) {
      const Ref<Node> place = role_trans_[size_t(slot)];
      if (slot >= count) {
        SetActive({place, "have"}, false);
        SetActive({place, "without"}, true);
      } else if (Row<RoleKeyCfg> role = RowOf(roles_[size_t(slot)])) {
        const RoleInfo& info = roles_[size_t(slot)];
        DrawRole(place, info, role);
        // Of several characters with the same level, the first one stays. Characters whose role
        // key is not in the table are neither drawn nor counted.
        if (RoleParam(info, Level) > highest.level) highest = {info.RoleName, RoleParam(info, Level), role->ID};
      }
    }
    SaveServerMaxLevelRoleInfo(highest);
    ShowRole(roles_[size_t(curFlag_)], curFlag_);
  }

  static Row<RoleKeyCfg> RowOf(const RoleInfo& role) {
    return ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(RoleParam(role, RoleKey));
  }

  static void DrawRole(const Ref<Node>& place, const RoleInfo& info, Row<RoleKeyCfg> role) {
    const int style = RoleParam(info, Style);
    // Without a style, or with one that the table does not know, the picture stays as it is.
    if (auto its = style > 0 ? ConfigManager::Get<TricksMainCfgLoader>()->GetFramgment(style) : nullptr)
      SetPhoto({place, "have/role_pic"}, Format("prof_bright_{0}", {its->WeaponType}));
    SetActive({place, "without"}, false);
    SetActive({place, "have"}, true);
    SetText({place, "have/rolename"}, PlainText(info.RoleName));
    const ShownLevel level(RoleParam(info, Level), role);
    SetActive({place, "have/rolelevel/Image"}, level.isBeyondTop);
    SetLanguageTextFormat({place, "have/rolelevel"}, "PanelTextTools_95", {level.level});
  }

  // Saved at once, so the next opening of the panel starts with the same slot.
  void ChooseSlot(int slot) {
    curFlag_ = slot;
    Preferences::SetInt(lastRoleKey, slot);
  }
  void SetRoleInfo(int slot) {  // `slot` gets the frame
    for (int i = 0; i < roleCount; ++i) {
      SetActive({role_trans_[size_t(i)], "have/bg"}, i == slot);
      const Ref<TriggerListener> place = TriggerListener::Get(role_trans_[size_t(i)]);
      if (i == slot) place->DoSelectDontExcute();
      else place->DoDeselect();
    }
  }

  // ---- the stage

  void ShowRole(const RoleInfo& info, int slot) {
    LoginStage::HideAll();  // the screen before may have left a character there
    // Set before the figure is looked up, so entering and deleting use the right character even if
    // the stage has no figure for it.
    selectRole_ = info;
    const int key = RoleParam(info, RoleKey), style = RoleParam(info, Style);
    Ref<PlayerEntity> figure = LoginStage::GetPreLoadEntity(key);
    std::string controller;
    // The figure for the role key only tells the sex here; the styled one then replaces it. Style
    // 7 looks for "7_boy_login" if Sex is not 0, else for "7_girl_login".
    if (style >= 1 && figure) {
      controller = std::to_string(style) + (figure->netObject->Get(prop::Sex) != 0 ? "_boy_login" : "_girl_login");
      figure = LoginStage::GetPreLoadEntityByController(controller);
    }
    if (!figure) return LogError(Format("nobody on the stage has the role key {0}, or {1}", {key, controller}));

    LoginStage::Show(figure);
    // The figures are loaded in advance and shared, so the body, head, weapon and wings of this
    // character must be set each time.
    for (auto [property, param] : {std::pair("Body", Body), {"Head", Head}, {"Weapon", Weapon}, {"Wing", Wing}})
      figure->netObject->SetPropInt(property, RoleParam(info, param));
    SetRoleInfo(slot);
    ui.rotation->entity = figure;
    // Read from the figure and not from `info`, so the introduction and the debut camera fit what
    // is on the stage, also when a styled figure was taken.
    Row<RoleKeyCfg> shown = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(figure->netObject->Get(prop::RoleKey));
    if (auto debut = LoginDebutController::FindDebutController(shown->DebutCamera)) debut->Init(figure, true);
    ui.Show(*shown);
  }

  // ---- the player's choices

  HANDLER(OnclickEvent);
  void OnclickEvent(int, Ref<Node> pressed) {
    if (pressed->name == "enterGame") DoEnterGame();
    else if (pressed->name == "delectRole") OpenPanel(ConfirmDeletion{.name = selectRole_.RoleName});
    else if (pressed->name == "Esc") ClosePanel();
    else DoSelectOrCreateRole(KeyOf(pressed, "role_"));
  }

  void DoSelectOrCreateRole(int slot) {
    if (slot == curFlag_) return;
    LoginStage::HideAll();
    ChooseSlot(slot);
    if (slot < int(roles_.size())) {
      // ShowRole moves the frame too, but returns before that if it finds no figure. This call
      // moves it in any case.
      SetRoleInfo(slot);
      return ShowRole(roles_[size_t(slot)], slot);
    }
    // Takes the lowest free RoleIndex, not the pressed slot: with characters 0 and 2, a press on
    // the last place creates number 1.
    for (int index = 0; index < roleCount; ++index)
      if (std::ranges::find(roles_, index, &RoleInfo::RoleIndex) == roles_.end()) return CreateRole(index);
  }
  void CreateRole(int index) {
    Close();
    OpenPanel(MakeRole{.place = index});
  }

  void DoEnterGame() {
    NetworkManager::Account()->LoginVoice(selectRole_);
    // Must be set before the role is chosen: PlatformManager reads it when the main UI is ready,
    // to report an entry and not a new character.
    NetworkManager::Instance()->userType = NetworkUserType::EnterGame;
    NetworkManager::ChooseRole(selectRole_);
  }
  void ClosePanel() {  // goes back to the login
    // DefultAccount closes the connection already within this call, as a change of account. For
    // other channels, the next line closes it without waiting for the host's answer.
    PlatformManager::Logout();
    NetworkManager::Disconnect();
  }
};
REGISTER(ChooseRolePanel);
REGISTER(RotationComponent);
