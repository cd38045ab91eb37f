/*
 * Keeps the player's choice as selectIndex_ and selectSex_, and looks up the matching table row
 * with RowOf whenever figures, texts, heads or the final request need it. A new profession runs
 * DoSelectRole, which puts the figures into stage_, and then DoSelectSex, which lets one figure
 * perform and sends the other back. That order matters, because the second step works on the
 * figures the first has made. A change of sex repeats just the second step. OnUpdate moves the
 * wheel and the camera, and DoCreateRole turns the choice into a request to the server.
 */
#include "core/helpers/convert.h"
#include "core/helpers/transform_util.h"
#include "login/attribution/adjust_manager.h"
#include "login/login_state.h"
#include "login/platform/platform_manager.h"
#include "login/roles/profession_wheel.h"
#include "login/roles/role_camera.h"
#include "login/roles/style_introduction.h"
#include "login/stage/login_stage.h"
#include "login/stage/rotation_component.h"
#include "net/network_manager.h"
#include "platform/device/preferences.h"
#include "platform/text/input_field.h"
#include "tables/login.h"
#include "tables/roles.h"
#include "ui/openings/roles.h"
#include "ui/panel.h"

// Creates a character: the player chooses profession, sex, head and name. A man and a woman of the profession are on
// the stage. The chosen one shows its skills.

enum class SexType { woman = 0, man = 1 };  // the values in the tables

struct CreateRoleHeadCellManifest {
  WIDGET(SImage, HeadIcon);
  WIDGET(Image, HeadOK);    // marks the chosen one
  WIDGET(Image, HeadLock);  // marks a head that isn't available yet
};
class CreateRoleHeadCell : public CellOf<CreateRoleHeadCellManifest> {};
REGISTER(CreateRoleHeadCell);

struct CreatRoleManifest : StyleIntroduction {
  WIDGET(TriggerListener, manBtn);
  WIDGET(TriggerListener, womanBtn);
  WIDGET(InputField, m_roleNameInput);
  WIDGET(Rect, m_introduceParentTrans);  // is next to the chosen profession
  WIDGET(Rect, headContent);
  WIDGET(LoopViewPool, headPool);
  WIDGET(TriggerListener, enterGame);
  WIDGET(Rect, fixationroleList);  // the first professions
  WIDGET(Rect, basicroleList);     // the others, on the wheel
  WIDGET(Rect, roleListRotateTrans);  // the wheel
  WIDGET(RotationComponent, rotateComp);
  WIDGET(Rect, choose_this_hint);
};

class CreateRolePanel : public UIBase {
  // Counts entries of ShowHead from 0, so entries 0 to 8 are free and entry 9 is the first locked
  // one.
  static constexpr int FreeHeads = 9;         // the others are locked
  static constexpr double SexPause = 4;       // minimum seconds between two changes of sex
  static constexpr float LeastDrag = 50;      // pixels of a drag that turn the wheel by a page

  // Either reference can be null when the stage has no such figure or controller, so the users of
  // this struct test them separately.
  struct Shown {  // a character on the stage
    Ref<PlayerEntity> figure;
    Ref<LoginDebutController> debut;
  };

  CreatRoleManifest ui;
  Ref<RoleKeyCfgLoader> roles_ = ConfigManager::Get<RoleKeyCfgLoader>();
  Ref<ChangeHeadCfgLoader> heads_ = ConfigManager::Get<ChangeHeadCfgLoader>();
  // The position in this list is the "place" that pictures, wheel and selectIndex_ share.
  // Reordering it after Init would make the pictures show the wrong professions.
  std::vector<int> basicList_;  // the IDs of professions
  std::optional<ProfessionWheel> wheel_;
  RoleCamera camera_;

  int newPlace_ = 0;    // the place for the new character
  int selectIndex_ = 0;  // an index of basicList
  SexType selectSex_ = SexType::man;
  // The key is the ID of the table row, so a head chosen for one character is still there when the
  // player looks at another and comes back. OnStart clears it.
  std::map<int, int> chosenHeads_;  // by role key
  // IDs in the order of the cells, rebuilt by ShowHeads. DoCreateRole sends an index into this
  // list instead of the ID.
  std::vector<int> shownHeads_;
  std::map<SexType, Shown> stage_;
  // Starts one pause before zero, so that the first change is allowed even when the clock is at 0:
  // 0 - (-4) = 4, which isn't less than 4.
  double sexChangedAt_ = -SexPause;

  // Returns null when the table has no row for this profession and sex, so callers must test the
  // result. basicList_ must already be filled, because at() throws on a bad index.
  Row<RoleKeyCfg> RowOf(SexType sex) const {
    return roles_->GetConfigByProf(basicList_.at(size_t(selectIndex_)), int(sex));
  }
  // The lookup with [] adds an empty entry if there is none yet, so the result is null until
  // CreateEntity has found a controller.
  Ref<LoginDebutController> Debut() { return stage_[selectSex_].debut; }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.manBtn, {this, [this] { ChangeSex(SexType::man); }});
    SetBtnClick(ui.womanBtn, {this, [this] { ChangeSex(SexType::woman); }});
    // Two passes over the same table sort the base professions to the front. The search keeps a
    // profession from being added twice when it has several rows, such as one for each sex. Rows
    // with professions 3 (not base), 1 (base) and 1 (base) give the list 1, 3.
    for (int isBase : {1, 0})  // professions for new players come first
      for (auto& [key, role] : roles_->GetData())
        if (role.IsBaseSkill == isBase && std::ranges::find(basicList_, role.Prof) == basicList_.end())
          basicList_.push_back(role.Prof);
    // The number of fixed pictures is also the place of the first picture on the wheel. The
    // manifest must have been read before this.
    wheel_.emplace(ui.roleListRotateTrans->node, ui.basicroleList->node, ui.fixationroleList->node->ChildCount());
    EventTriggerListener::Get(ui.roleListRotateTrans->node)
        ->AddEventListener(PointerKind::EndDrag, {this, &CreateRolePanel::OnRoleListDrag});
    SetActive(ui.roleListRotateTrans, true);
    ShowRoleList();
  }

  void OnStart() override {
    ClosePanel("ChooseRolePanel");
    if (Data().Count() > 0) newPlace_ = std::max(0, Given<MakeRole>().place);
    chosenHeads_.clear();
    // The selection must be reset before DoSelectRole and DoSelectSex, since both read it through
    // RowOf.
    selectIndex_ = 0;
    selectSex_ = SexType::man;
    wheel_->Put(ui.fixationroleList->node->ChildCount());
    camera_.Begin();
    DoSelectRole();
    DoSelectSex();
    DoSetRandomName();
    SetActive(ui.choose_this_hint, false);
  }
  void OnSizeChanged() override {
    // The wheel doesn't exist before Init has run, and PlaceIntroduction uses it without a test.
    if (wheel_) PlaceIntroduction();
  }
  void OnUpdate() override {
    // Step returns true just in the frame in which a turn ends. The introduction was hidden during
    // the turn, and now appears beside the picture's new position.
    if (wheel_->Step()) PlaceIntroduction();
    Row<RoleKeyCfg> role = RowOf(selectSex_);
    Ref<PlayerEntity> figure = stage_[selectSex_].figure;
    // The head node is passed only if the row asks for it and the figure exists. With null, the
    // camera looks at its fixed point.
    camera_.Step(
        Debut(), role && role->CamearFollow == 1 && figure ? figure->AvatarRoot()->FindBelow("head_01") : nullptr);
  }

  // ---- professions

  Ref<Node> PictureOf(int place) const {
    // Places run through the fixed list first and then through the wheel. With 3 fixed pictures,
    // place 4 is child 1 of the wheel. The loops over places stop at the first null returned here.
    const int fixed = ui.fixationroleList->node->ChildCount();
    return place < fixed ? ui.fixationroleList->node->Child(place) : ui.basicroleList->node->Child(place - fixed);
  }

  // Goes through the pictures, not the professions, so pictures left over at the end get the
  // "none" photo. The woman's row supplies the photo.
  void ShowRoleList() {
    for (int place = 0; Ref<Node> picture = PictureOf(place); ++place) {
      Row<RoleKeyCfg> role =
          place < int(basicList_.size()) ? roles_->GetConfigByProf(basicList_[size_t(place)], 0) : nullptr;
      // A picture without a profession is normal. It's an error only if a profession is listed but
      // has no row for sex 0.
      if (!role && place < int(basicList_.size()))
        LogError(Format("No Prof:{0} Sex:{1}", {basicList_[size_t(place)], 0}));
      const std::string photo = role ? role->Photo : "prof_none_dark";
      SetPhoto({picture, "big_photo/Image"}, photo);
      // The small photo is shown while the profession isn't selected, so it takes the dark
      // variant. A name without "bright" stays as it is, and both photos are then the same.
      SetPhoto({picture, "small_photo/Image"}, ReplaceAll(photo, "bright", "dark"));
      SetActive({picture, "lock"}, false);
    }
  }

  HANDLER(OnClickEvent);
  void OnClickEvent(int, Ref<Node> pressed) {
    camera_.GoTo(RoleCamera::View::Full);
    if (pressed->name == "enterGame") DoCreateRole();
    else if (pressed->name == "random_name") DoSetRandomName();
    else if (pressed->name == "return") DoClosePanel();
    else ChooseProfession(KeyOf(pressed, "role_"));
  }
  void ChooseProfession(int place) {
    // Pressing the selected profession again changes nothing, so the show doesn't restart and a
    // typed name isn't replaced.
    if (place == selectIndex_) return;
    // Pictures without a profession can be pressed too. The player gets a message and the
    // selection stays.
    if (place >= int(basicList_.size())) return GameItemUtil::ShowSystemMessageByLanguage("system_92002149");
    selectIndex_ = place;
    // Fixed pictures aren't on the wheel, so it turns only for the places after them.
    if (place >= ui.fixationroleList->node->ChildCount()) wheel_->ShowPlace(place);
    DoSelectRole();
    DoSelectSex();
    DoSetRandomName();
  }

  HANDLER(MoreSkillClick);
  // The buttons pass exactly LeastDrag, which is just enough: TurnPage rejects distances below 50,
  // not 50 itself.
  void MoreSkillClick(int, Ref<Node> button) { TurnPage(button->name == "down" ? LeastDrag : -LeastDrag); }
  // The sign gives the direction: a drag that ends at a higher y than it began turns forward. From
  // y 200 to 260 is +60 and turns a page, while 200 to 170 is -30 and is too short.
  void OnRoleListDrag(PointerKind, PointerEvent& event) { TurnPage(event.position.y - event.pressPosition.y); }
  void TurnPage(float way) {
    // Input during a turn is dropped. The wheel already counts the target as its top place, so a
    // second turn would start from a position it hasn't reached yet.
    if (wheel_->IsTurning()) return;
    camera_.GoTo(RoleCamera::View::Full);
    if (std::abs(way) < LeastDrag) return;
    const bool forward = way > 0;
    const int place = wheel_->PageFrom(forward);
    // The wheel can hold more pictures than there are professions, so a page may exist on the
    // wheel but have nothing to select.
    if (place < 0 || place >= int(basicList_.size())) return;
    wheel_->TurnTo(place);
    // The first profession of the new page becomes the selected one. Unlike ChooseProfession, this
    // keeps the name in the input field.
    selectIndex_ = place;
    DoSelectRole();
    DoSelectSex();
  }

  void DoSelectRole() {
    for (int place = 0; Ref<Node> picture = PictureOf(place); ++place) {
      SetActive({picture, "big_photo"}, place == selectIndex_);
      SetActive({picture, "small_photo"}, place != selectIndex_);
    }
    // Both figures are made, because the one that isn't chosen stands on the stage as well and
    // ChangeSex makes no new ones.
    for (SexType sex : {SexType::woman, SexType::man})
      if (Row<RoleKeyCfg> role = RowOf(sex)) CreateEntity(sex, *role);
  }

  void CreateEntity(SexType sex, const RoleKeyCfg& role) {
    HideEntity(sex);
    Shown& shown = stage_[sex];
    // The old controller must be stopped before the next line overwrites the entry, because stage_
    // holds the reference used to reach it.
    if (shown.debut) shown.debut->Stop();
    shown = {LoginStage::GetPreLoadEntity(role.ID), LoginDebutController::FindDebutController(role.DebutCamera)};
    if (!shown.figure) return;
    LoginStage::Show(shown.figure);
    shown.figure->netObject->Set(prop::Weapon, GameConvert::IntConvert(role.ShowWeapon));
    // Uses the remembered head if there is one, so a figure that is set up again looks as the
    // player left it.
    shown.figure->netObject->Set(prop::Head, HeadOf(role));
    shown.figure->netObject->Set(prop::Body, GameConvert::IntConvert(role.ShowBody));
    shown.figure->netObject->Set(prop::Wing, GameConvert::IntConvert(role.ShowWing));
    // Tells the controller whether its figure is the chosen one, so selectSex_ must be right
    // before the figures are made.
    if (shown.debut) shown.debut->Init(shown.figure, sex == selectSex_);
  }
  void HideEntity(SexType sex) { LoginStage::Hide(stage_[sex].figure); }

  void ShowIntroduction(const RoleKeyCfg& role) {
    ui.Show(role);
    PlaceIntroduction();
    SetGrey(ui.enterGame, role.IsBaseSkill == 0);
    // DoCreateRole turns the hint on when the profession can't be created. Moving to a base
    // profession removes it.
    if (role.IsBaseSkill == 1) SetActive(ui.choose_this_hint, false);
  }
  void PlaceIntroduction() {
    // The picture moves with the wheel, so the text beside it is hidden until OnUpdate calls this
    // again at the end of the turn.
    SetActive(ui.m_introduceParentTrans, !wheel_->IsTurning());
    if (Ref<Node> picture = PictureOf(selectIndex_); picture && ui.m_introduceParentTrans)
      ui.m_introduceParentTrans->node->SetPosition(picture->Position());
  }

  // ---- the sex

  void ChangeSex(SexType sex) {
    if (sex == selectSex_) return;
    // After a change at second 10, a press at 13.9 only brings a message, and one at 14 is
    // accepted. A refused press doesn't prolong the pause.
    if (FrameClock::Now() - sexChangedAt_ < SexPause)
      return GameItemUtil::ShowSystemMessageByLanguage("system_92002151");
    sexChangedAt_ = FrameClock::Now();
    selectSex_ = sex;
    DoSelectSex();
    camera_.GoTo(RoleCamera::View::Full);
  }

  void DoSelectSex() {
    Row<RoleKeyCfg> role = RowOf(selectSex_);
    // Without a row the method leaves here, before it has touched the texts, the heads or the
    // figures.
    if (!role) return LogError(Format("No Prof:{0} Sex:{1}", {basicList_[size_t(selectIndex_)], int(selectSex_)}));
    for (const char* part : {"bg/Image (2)", "introduce", "hairStyle", "SkillStyle"}) SetActive({node, part}, true);
    ShowIntroduction(*role);
    ShowHeads(*role);
    for (auto& [sex, shown] : stage_) {
      if (shown.figure) shown.figure->SetOrient(LoginStage::ToCamera, true);
      if (shown.debut) {
        if (sex == selectSex_) {
          shown.debut->ShowFoward();
        } else {
          shown.debut->GetBack();
        }
      }
    }
    // Hands the chosen figure to the rotation component. It must be set again after each change,
    // since the figures in stage_ are replaced.
    ui.rotateComp->entity = stage_[selectSex_].figure;
    for (auto [button, name, sex] :
        {std::tuple(ui.manBtn, "man", SexType::man), {ui.womanBtn, "woman", SexType::woman}}) {
      // Each button has two child nodes, for example "man" and "man_sel", and exactly one of them
      // is switched on.
      SetActive({button->node, name}, sex != selectSex_);
      SetActive({button->node, name + std::string("_sel")}, sex == selectSex_);
    }
  }

  // ---- the head

  int HeadOf(const RoleKeyCfg& role) const {
    // Without a choice by the player, the first entry of ShowHead counts: "12,15,20" gives 12.
    auto chosen = chosenHeads_.find(role.ID);
    return chosen != chosenHeads_.end() ? chosen->second : ParseInt(Split(role.ShowHead, ',')[0]);
  }

  void ShowHeads(const RoleKeyCfg& role) {
    // Loops over a copy of the children, so that the loop stays valid if returning a cell to the
    // pool changes the list.
    for (auto& cell : std::vector(ui.headContent->node->Children())) ui.headPool->PutItem(cell);
    shownHeads_.clear();
    int number = 0;
    for (std::string_view entry : Split(role.ShowHead, ',')) {
      // Counts before the row is looked up, so an entry without a row still uses up one of the
      // nine free ones, though it gets no cell and no index in shownHeads_.
      const bool isLocked = number++ >= FreeHeads;
      Row<ChangeHeadCfg> head = heads_->GetChangeHeadCfgById(ParseInt(entry));
      if (!head) continue;
      shownHeads_.push_back(head->ID);
      auto cell = ui.headPool->FetchItem<CreateRoleHeadCell>();
      cell->node->SetParent(ui.headContent->node);
      cell->node->name = std::to_string(head->ID);
      cell->node->SetActive(true);
      SetPhoto(cell->ui.HeadIcon, head->Texture);
      SetGrey(cell->ui.HeadIcon, isLocked);
      SetActive(cell->ui.HeadLock, isLocked);
      SetActive(cell->ui.HeadOK, head->ID == HeadOf(role));
    }
  }

  HANDLER(SelectHeadID);
  void SelectHeadID(int, Ref<Node> pressed) {
    // The lock image is the only record of a locked head, so its active state is what decides
    // here.
    if (pressed->GetAbove<CreateRoleHeadCell>()->ui.HeadLock->node->IsActiveSelf()) return;
    camera_.GoTo(RoleCamera::View::Head);
    Row<RoleKeyCfg> role = RowOf(selectSex_);
    Row<ChangeHeadCfg> head = heads_->GetChangeHeadCfgById(KeyOf(pressed));
    if (!role || !head || head->ID == HeadOf(*role)) return;
    // Must be stored before ShowHeads, which finds the cell to mark through HeadOf.
    chosenHeads_[role->ID] = head->ID;
    ShowHeads(*role);
    // Changes the head on the existing figure. Going through CreateEntity would set up the figure
    // and its controller again.
    if (Ref<PlayerEntity> figure = stage_[selectSex_].figure) figure->ChangeHead(head->MeshRes);
  }

  // ---- name, replay and entering the world

  HANDLER(OnRePlayClick);
  void OnRePlayClick() {
    camera_.GoTo(RoleCamera::View::Skill);
    if (Debut()) Debut()->RePlay();
  }

  void DoSetRandomName() {
    ui.m_roleNameInput->SetText(ConfigManager::Get<RoleRandomNameCfgLoader>()->RandomRoleName());
  }

  void DoCreateRole() {
    const std::string name = ui.m_roleNameInput->text;
    if (name.empty()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000008");
    NetworkManager::Instance()->userType = NetworkUserType::CreateRole;
    Row<RoleKeyCfg> role = RowOf(selectSex_);
    // Professions that aren't for new players can be viewed but not created, so the request stops
    // here and the hint appears.
    if (!role || role->IsBaseSkill == 0) {
      SetActive(ui.choose_this_hint, true);
      return GameItemUtil::ShowSystemMessageByLanguage("system_92002148");
    }
    // The server gets the position in the list of shown heads. With heads 12, 15, 20 and 15
    // chosen, it is 1. A head that isn't in the list gives 0.
    auto head = std::ranges::find(shownHeads_, HeadOf(*role));
    const int position = head == shownHeads_.end() ? 0 : int(head - shownHeads_.begin());
    NetworkManager::CreateRole(newPlace_, name, role->ID, position, 1);
    EnterWhenCreated(name);
    // Marks that this character hasn't chosen a style yet. GetFactionPanel writes 1 under the same
    // key.
    Preferences::SetInt(name + "SelectFaction", 0);
    AdjustManager::AdjustTrackEvent(AdjustEventType::Create);
  }

  void DoClosePanel() {
    for (SexType sex : {SexType::woman, SexType::man}) HideEntity(sex);
    // For place 0 the way back is a logout and a disconnect. For other places it is the panel with
    // the existing characters.
    if (newPlace_ == 0) {
      PlatformManager::Logout();
      return NetworkManager::Disconnect();
    }
    Close();
    OpenPanel("ChooseRolePanel");
  }
};
REGISTER(CreateRolePanel);
