/*
 * Runs the wardrobe: a paged list of looks, a stage with the figure, and the buttons for the
 * selected look. Opening a tab loads its looks, restores the selection and fills the list. A click
 * changes the selection, dresses the figure and refreshes the list. SelectDic_ stores the
 * selection as an index, which Chosen() turns into the look that the description, the buttons and
 * saving use. Filling the list also finds the selected look's cell, whose lock decides which
 * buttons appear. stage_ exists from the opening until the panel closes or the scene is left, so
 * handlers check it first.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "core/config/panel_tables.h"
#include "features/wardrobe/fitting_stage.h"
#include "features/wardrobe/looks.h"
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "platform/anim/animator.h"
#include "platform/widgets/pointer.h"
#include "properties/wardrobe.h"
#include "records/companions.h"
#include "records/mounts.h"
#include "services/kept_weapon.h"
#include "tables/mounts.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "tables/tricks.h"
#include "tables/wardrobe.h"
#include "ui/buttons/locked_functions.h"
#include "ui/lists/center_on_child.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// The area around the figure. A drag turns the figure. The list has one, too, but turns its pages by itself.
class FacadeSlide : public Component, public PointerReceiver {
 public:
  FIELD(bool, IsPlayerRotate);
  Callback<void(float degrees)> onTurn;
  // With IsPlayerRotate off, the set of kinds is empty, so the area asks for no pointer events and
  // the figure can't be turned by dragging.
  PointerKinds Receives() const override {
    return IsPlayerRotate ? PointerKinds{PointerKind::Drag, PointerKind::EndDrag} : PointerKinds{};
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    constexpr float each = 5, last = 10;
    // The distance is measured from the point of the press, not from the last event. That is why
    // lastdis_ is needed to tell which way the pointer moves now.
    const float way = event.position.x - event.pressPosition.x;
    // Each drag event turns by a fixed step, however far the pointer went. If the distance grows
    // from 12 to 15, the turn is -5 degrees. If it shrinks or stays equal, the turn is +5.
    if (kind == PointerKind::Drag) onTurn(std::exchange(lastdis_, int(way)) < int(way) ? -each : each);
    else onTurn(way > 0 ? -last : last);
  }

 private:
  int lastdis_ = 0;
};
REGISTER(FacadeSlide);

// A look in the list.
class FacadePanelCell : public Component {
 public:
  bool IsLock() const { return isLock_; }
  // Puts the cell into a default state, locked and not selected, so the real lock and selection
  // must be set after this call, as ItemShow does.
  void SetCell(const std::string& sprite) {
    SetPhoto({node, "icon"}, sprite);
    ShowLock(true);
    ShowSelect(false);
  }
  // Colour 7 is shown with the background of colour 6. Other names pass unchanged.
  void SetBg(const std::string& sprite) { SetPhoto({node, "bg"}, sprite == "quality_bg_7" ? "quality_bg_6" : sprite); }
  void ShowSelect(bool shown) { SetActive({node, "select"}, shown); }
  void ShowNow(bool shown) { SetActive({node, "now"}, shown); }
  // Besides showing the mark, this remembers the state, because ShowActiveMessage later asks the
  // cell through IsLock() whether the look is locked.
  void ShowLock(bool shown) {
    isLock_ = shown;
    SetActive({node, "lock"}, shown);
  }
  // With num = 2 the slots 0 and 1 are on and the others off. The first child of a slot, if there
  // is one, is switched together with it.
  void ShowStar(int num) {  // each star is in its own slot
    if (const Ref<Node> slots = node->FindChild("star"))
      for (auto& slot : slots->Children()) {
        slot->SetActive(slot->SiblingIndex() < num);
        if (slot->ChildCount() > 0) slot->Child(0)->SetActive(slot->SiblingIndex() < num);
      }
  }

 private:
  bool isLock_ = true;
};
REGISTER(FacadePanelCell);

// A page with nine looks.
class FacadeItemsCell : public LoopViewPoolCell {
 public:
  // Cells are reused for other pages, so all places are hidden first. ItemShow then turns on just
  // the places that have a look, which leaves the rest of a short last page empty.
  void Reset() override {
    for (auto& look : node->Children()) look->SetActive(false);
  }
  // Gives null for a place beyond the children of the page, and ItemShow stops there. A negative
  // index isn't checked.
  Ref<FacadePanelCell> FindCell(int index) const {
    return index < node->ChildCount() ? node->Child(index)->Get<FacadePanelCell>() : nullptr;
  }
};
REGISTER(FacadeItemsCell);

struct FacadePanelManifest {
  WIDGET(FacadeSlide, m_slide);
  WIDGET(LoopHorizontalScrollView, horizontalScroolview, FacadeItemsCell);
  WIDGET(Rect, page);                  // a dot for each page, with a "select"
  WIDGET(Rect, select);                // the tabs, named after SeletcType, each with a mark "select"
  WIDGET(TriggerListener, mountListener);
  WIDGET(TriggerListener, suitListener);
  WIDGET(TriggerListener, wingListener);
  WIDGET(TriggerListener, beautyListener);
  WIDGET(TriggerListener, catListener);
  WIDGET(TriggerListener, weaponListener);
  WIDGET(Text, show_text);             // the tab's title
  WIDGET(Animator, anim);              // folds the side area while "ishide" is set
  WIDGET(Rect, side);
  WIDGET(TriggerListener, showListener);
  WIDGET(TriggerListener, hideListener);
  WIDGET(TriggerListener, big);
  WIDGET(TriggerListener, small);
  WIDGET(TriggerListener, geton);
  WIDGET(TriggerListener, getoff);
  WIDGET(Rect, information);           // contains "name", the name of the selected look
  WIDGET(Text, name);                  // the description of the look
  WIDGET(Rect, show_unlock);           // the first child of `show_unlock` and `show_resolve` is the number
  WIDGET(Rect, show_resolve);
  WIDGET(Text, get_text);
  WIDGET(TriggerListener, get_button);
  WIDGET(TriggerListener, usebutton);
  WIDGET(TriggerListener, disboard_button);
  WIDGET(Text, FashionText);
  WIDGET(Slider, FashionSlider);
  WIDGET(Text, SliderText);
  WIDGET(Text, power);
};

// The wardrobe. A copy of the player tries on looks of all kinds. Only saved looks are sent to the server. The mark for
// worn looks shows what the server has confirmed.
class FacadePanel : public UIBase {
  OPERATION(HideAllPanel);
  HANDLER(CloseClick);
  HANDLER(ItemClick);
  HANDLER(OnClick_Event);
  HANDLER(Save_Click);
  HANDLER(Disboard_Click);
  HANDLER(Reset_Click);
  HANDLER(Geton_Click);
  HANDLER(GetOff_Click);
  HANDLER(Fashion_Click);
  HANDLER(Open_FashionWatchPanel);

  FIELD(int, m_slideDis);  // some sheets set these two, but they aren't used
  FIELD(int, maxMovedis);
  static constexpr int pageCount = 9;
  FacadePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // Empty before OnStart and after closing or leaving the scene. Anything that can be called from
  // a click or a listener must test it before use.
  std::optional<FittingStage> stage_;
  OutOfSight others_{this}, mainScreen_{this};
  SeletcType current_type_ = SeletcType::suit;
  Looks looks_;  // looks of the open tab
  std::map<SeletcType, int> SelectDic_;  // the index of the selected look in each tab; -1: none
  std::set<SeletcType> opened_;  // tabs opened since the wardrobe was opened
  std::map<SeletcType, int> wornBefore_;  // what the player wore then
  std::map<int, bool> mountStateDic_;  // whether the copy rides that mount
  int currentMountID_ = 0, CurrentCat_ = 0;  // the mount and cat that are tried on
  int keptMount_ = 0;  // the mount marked as worn, even while the player walks
  // The list reuses its cells, so this must be dropped when its page is filled with other looks.
  // ItemShow does that before it searches for the selected look again.
  Ref<FacadePanelCell> currentcell_;  // the cell of the selected look, while its page is shown
  int currentPage_ = 0, allPage_ = 1;

  void Init() override {
    ReadManifest(ui);
    ui.m_slide->onTurn = {this, [this](float degrees) {
      if (stage_) stage_->Turn(degrees);
    }};
    ui.horizontalScroolview->SetHandler({this, &FacadePanel::ItemShow});
    Ref<UICenterOnChild> pages = ui.horizontalScroolview->node->GetOrAdd<UICenterOnChild>();
    pages->pages = true;
    // A positive way.x asks for the previous page, otherwise for the next one. With three pages
    // and currentPage_ = 2, a drag to the left is refused because 2 + 1 < 3 is false.
    pages->canDrag = [this](const Ref<Node>&, Vec2 way) {  // doesn't scroll beyond the first and the last page
      return way.x > 0 ? currentPage_ > 0 : currentPage_ + 1 < allPage_;
    };
    pages->onChildCenterFinished = {this, [this](Ref<Node> page) {
      if (page) SetSelectPage(ui.horizontalScroolview->GetIndex(page));
    }};
    // Wraps the step of a button in the test for stage_, so the steps below can use the stage
    // without testing it themselves.
    auto click = [this](const Ref<TriggerListener>& button, std::function<void()> step) {
      SetBtnClick(button, {this, [this, step] {
        if (stage_) step();
      }});
    };
    click(ui.mountListener, [this] { OpenTab(SeletcType::mount); });
    click(ui.suitListener, [this] { OpenTab(SeletcType::suit); });
    click(ui.wingListener, [this] { OpenTab(SeletcType::wing); });
    click(ui.beautyListener, [this] { OpenTab(SeletcType::beauty); });
    click(ui.catListener, [this] { OpenTab(SeletcType::cat); });
    click(ui.weaponListener, [this] { OpenTab(SeletcType::weapon); });
    click(ui.big, [this] { Zoom(true); });
    click(ui.small, [this] { Zoom(false); });
    click(ui.hideListener, [this] { Unfold(false); });
    click(ui.showListener, [this] { Unfold(true); });
    // Called directly and not through a button, which works before OnStart because Unfold doesn't
    // touch the stage.
    Unfold(true);
  }
  // The order matters: InitData fills wornBefore_, which the weapon and the first tab read, and
  // the stage must exist before ShowTab dresses the figure. The clearing drops selections left
  // from an earlier opening.
  void OnStart() override {
    ShowLocks(uiName);
    InitFashionInfo();
    SelectDic_.clear();
    opened_.clear();
    mountStateDic_.clear();
    keptMount_ = 0;
    InitData();
    stage_.emplace();
    stage_->Hold(wornBefore_[SeletcType::weapon]);
    ShowTab(SeletcType::suit);
    HideOthers();
  }
  void InitData() {
    // The mount counts as worn only while the player rides. For a walking player it is 0, even if
    // MountFacadeCfgId still names a mount. There is no entry for beauty, so reading it with []
    // gives 0.
    wornBefore_ = {{SeletcType::mount, Rides() ? player_->Get(prop::MountFacadeCfgId) : 0},
        {SeletcType::cat, player_->Get(prop::CutePet)}, {SeletcType::suit, player_->Get(prop::FashionCloth)},
        {SeletcType::weapon, player_->Get(prop::FashionWeapon)}, {SeletcType::wing, player_->Get(prop::FashionWing)}};
    currentMountID_ = wornBefore_[SeletcType::mount];
    CurrentCat_ = wornBefore_[SeletcType::cat];
    SetActive(ui.geton, !Rides());
    SetActive(ui.getoff, Rides());
  }
  bool Rides() const { return player_->Get(prop::MountFacadeState) != 0; }
  void Register() override {
    for (const char* value : {"FashionLevel", "FashionExp", "FashionUpgradeExp"})
      Listen(player_, value, {this, &FacadePanel::InitFashionInfo});
    for (const char* worn :
        {"MountFacadeCfgId", "MountFacadeState", "CutePet", "FashionCloth", "FashionWing", "FashionWeapon"})
      Listen(player_, worn, {this, &FacadePanel::ShowAgain});
    Listen(player_, prop::Dead, {this, [this] {
      if (stage_ && player_->Get(prop::Dead) == 1) Close();
    }});
    Listen<Fashions>(player_, Callback<void()>{this, &FacadePanel::ShowAgain});
    // Leaving the scene drops the stage but doesn't close the panel here. From then on the
    // handlers that test stage_ do nothing.
    Listen(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { stage_.reset(); }});
  }
  // Takes over only what is owned and leaves looks_.all as it is, because the indices in
  // SelectDic_ point into that list and would select other looks if its order changed.
  void ShowAgain() {
    if (!stage_) return;
    looks_.owned = Looks::Of(current_type_).owned;
    ui.horizontalScroolview->Refresh();
  }
  void CloseClick() { Close(); }
  void OnClose() override { stage_.reset(); }
  void Destroy() override { stage_.reset(); }

  // ---- tabs

  void OpenTab(SeletcType tab) {
    if (tab != current_type_) ShowTab(tab);
  }
  // Each step builds on earlier ones: looks_ is needed by Select(), the selection and the page
  // count by the list, and InitState() must prepare the stage before ShowModel() puts the look on
  // it.
  void ShowTab(SeletcType tab) {
    current_type_ = tab;
    for (auto& button : ui.select->node->Children()) SetActive({button, "select"}, button->name == NameOf(tab));
    // The value of the tab is the index here, so the order of the titles must follow the order of
    // SeletcType. An empty translation leaves the old title in place.
    constexpr std::array titles{
        "PanelTextTools_55", "PanelTextTools_56", "Wing", "function_companions", "uipanel_name_2", "facade_ui_1"};
    if (const std::string title = GetLanguageText(titles[size_t(tab)]); !title.empty()) SetText(ui.show_text, title);
    currentcell_ = nullptr;
    HideActiveMessage();
    looks_ = Looks::Of(tab);
    Select();
    // Rounds up: 19 looks give (19 + 8) / 9 = 3 pages and 18 give 2. An empty tab still has one
    // page, so there is a dot and a valid page 0.
    allPage_ = std::max(1, (int(looks_.all.size()) + pageCount - 1) / pageCount);
    ShowChildren(ui.page->node, allPage_);
    const int start = tab == SeletcType::mount ? currentMountID_ : wornBefore_[tab];
    // A look at index 20 opens page 2. If the look isn't in the list, the index is raised to 0 and
    // the first page opens.
    SetSelectPage(std::max(0, looks_.IndexOf(start)) / pageCount);
    ui.horizontalScroolview->Resume(allPage_, currentPage_);
    InitState();
    ShowModel(Chosen());
    // A player who came without a cat gets the first one of the list. The list was already resumed
    // with another selection, so currentcell_ may be null here, a case that ShowActiveMessage
    // allows for cats.
    if (tab == SeletcType::cat && wornBefore_[tab] < 1 && !looks_.all.empty()) {
      SelectDic_[tab] = 0;
      ShowModel(Chosen());
      ShowActiveMessage();
    }
    ShowDes();
    ShowRide();
    stage_->Frame();
    Zoom(false);
  }
  // Selects a look of the open tab: at first the one that the player wears, if it is owned. Later the one that the copy
  // tries on.
  void Select() {
    // insert() reports true only for the first visit of a tab since the opening. Later visits must
    // not return to the worn look, or they would lose what was tried on.
    const bool isFirst = opened_.insert(current_type_).second;
    if (current_type_ == SeletcType::mount) {
      // Marks the mount that the player rides as ridden by the copy, too. Without this, Riding()
      // would leave the copy on foot.
      if (isFirst && currentMountID_ > 0) mountStateDic_[currentMountID_] = true;
      SelectDic_[current_type_] = looks_.IndexOf(currentMountID_);
    } else if (isFirst) {
      const int start = wornBefore_[current_type_];
      // A worn look that isn't owned is not selected, so no look is chosen until the player clicks
      // one.
      SelectDic_[current_type_] = looks_.Owns(start) ? looks_.IndexOf(start) : -1;
    } else SelectDic_[current_type_] = looks_.IndexOf(Tried());
  }
  int Tried() const {  // the look that the copy tries on, for the open tab
    switch (current_type_) {
      case SeletcType::mount: return currentMountID_;
      case SeletcType::suit: return stage_->Look()->Get(prop::FashionCloth);
      case SeletcType::wing: return stage_->Look()->Get(prop::FashionWing);
      case SeletcType::weapon: return stage_->Look()->Get(prop::FashionWeapon);
      case SeletcType::cat: return CurrentCat_;
      case SeletcType::beauty: break;
    }
    return 0;
  }
  // Checks the stored index against the current list, so -1, a missing entry or an index past the
  // end all give 0. Callers treat 0 as no selection.
  int Chosen() const {  // the selected look; 0: none
    auto place = SelectDic_.find(current_type_);
    const bool is = place != SelectDic_.end() && place->second >= 0 && place->second < int(looks_.all.size());
    return is ? looks_.all[size_t(place->second)] : 0;
  }
  void SetSelectPage(int page) {
    currentPage_ = page;
    for (int i = 0; i < ui.page->node->ChildCount(); ++i) SetActive({ui.page->node->Child(i), "select"}, i == page);
  }

  // ---- the list of looks

  bool HasTimes() const { return current_type_ == SeletcType::suit || current_type_ == SeletcType::weapon; }
  bool IsWorn(int look) const {
    switch (current_type_) {
      // keptMount_ alone doesn't set the mark. The server's MountFacadeCfgId must name the same
      // mount, so after saving on foot the mark appears once that value has arrived.
      case SeletcType::mount: return (Rides() || look == keptMount_) && player_->Get(prop::MountFacadeCfgId) == look;
      case SeletcType::suit: return player_->Get(prop::FashionCloth) == look;
      case SeletcType::wing: return player_->Get(prop::FashionWing) == look;
      case SeletcType::weapon: return player_->Get(prop::FashionWeapon) == look;
      case SeletcType::cat: return player_->Get(prop::CutePet) == look;
      case SeletcType::beauty: break;
    }
    return false;
  }
  void ItemShow(Ref<LoopViewPoolCell> cell, int page) {
    const auto its = cell.As<FacadeItemsCell>();
    its->Reset();
    its->node->name = "page_" + std::to_string(page);
    // This cell is about to show a page anew, so a pointer into it is no longer valid. The loop
    // below sets it again if the selected look is on this page.
    if (currentcell_ && currentcell_->node->Parent() == its->node) currentcell_ = nullptr;
    for (int place = 0; place < pageCount; ++place) {
      // Place 4 on page 2 is index 2 * 9 + 4 = 22. The node is then named "item_22", and ItemClick
      // reads the index back from that name.
      const int index = page * pageCount + place;
      const Ref<FacadePanelCell> shown = its->FindCell(place);
      if (!shown || index >= int(looks_.all.size())) break;
      const int look = looks_.all[size_t(index)];
      shown->node->name = "item_" + std::to_string(index);
      shown->node->SetActive(true);
      if (const LookRow row = FindLookRow(current_type_, look); !row.photo.empty()) {
        shown->SetCell(row.photo);
        shown->SetBg("quality_bg_" + std::to_string(row.color));
      }
      // Tabs without stars pass 0 rather than skip the call, so that a reused cell loses the stars
      // of its former look.
      shown->ShowStar(HasTimes() ? Fashion::TimesOf(look) : 0);
      // Must come after SetCell, which locks and deselects the cell, and before ShowActiveMessage,
      // which reads the lock.
      shown->ShowLock(!looks_.Owns(look));
      shown->ShowSelect(look == Chosen());
      shown->ShowNow(IsWorn(look));
      if (look != Chosen()) continue;
      currentcell_ = shown;
      ShowActiveMessage();
    }
  }
  void ItemClick(int, Ref<Node> place) {
    const int index = KeyOf(place, "item_");
    // A click on the cell that is already selected is ignored, as is an index past the end of the
    // list.
    if (!stage_ || index >= int(looks_.all.size()) || (currentcell_ && place->IsBelow(currentcell_->node))) return;
    SelectDic_[current_type_] = index;
    if (current_type_ == SeletcType::mount) {
      // Choosing a mount also sets the copy on it, even if the copy had got off that mount before.
      // The entry must be true before ShowModel, because Riding() checks it.
      mountStateDic_[currentMountID_ = Chosen()] = true;
      ShowRide(true);
    }
    ShowDes();
    ShowModel(Chosen());
    // Filling the cells again moves the select mark, finds the new currentcell_ and shows the
    // buttons that fit it.
    ui.horizontalScroolview->Refresh();
  }
  void ShowDes() {
    const auto about = ConfigManager::Get<FacadeUICfgLoader>()->GetConfig(Chosen());
    SetText(ui.name, about ? GetLanguageText(about->Describe) : "");
  }

  void HideActiveMessage() {
    for (WidgetOf<Node> part : {WidgetOf<Node>(ui.show_unlock), WidgetOf<Node>(ui.show_resolve),
             WidgetOf<Node>(ui.get_text), WidgetOf<Node>(ui.get_button), WidgetOf<Node>(ui.usebutton),
             WidgetOf<Node>(ui.disboard_button), WidgetOf<Node>(ui.information)})
      SetActive(part, false);
  }
  // Hides everything first and then shows the parts that fit the look. Locked looks show how to
  // get them, owned mounts and cats the use button, and owned looks of the other tabs a choice
  // between putting on and taking off.
  void ShowActiveMessage() {
    HideActiveMessage();
    const int look = Chosen();
    if (look == 0) return;
    SetActive(ui.information, true);
    SetText({ui.information->node, "name"}, GetLanguageText("name_" + std::to_string(look)));
    // Without a cell the lock state is unknown, and the look is treated as locked. Only cats get
    // past the next check that way, and they then show the power but no button.
    const bool isPet = current_type_ == SeletcType::cat, isLocked = !currentcell_ || currentcell_->IsLock();
    if (current_type_ == SeletcType::beauty || (!currentcell_ && !isPet)) return;
    const bool isCompanion = isPet || current_type_ == SeletcType::mount;
    if (currentcell_) {
      if (isLocked) ShowWay(look);
      else if (isCompanion) SetActive(ui.usebutton, true);
      else ChangeButton(look);
    }
    const bool isComplete = HasTimes() && Fashion::TimesOf(look) >= Fashions::Most;
    // The power is shown for locked looks and for owned looks that aren't companions, until a suit
    // or weapon reaches Fashions::Most. Then it is hidden and the next line shows the piece's
    // FashionExp instead. An owned mount or cat shows neither.
    if (isLocked || !isCompanion) ShowValue(ui.show_unlock, !isComplete, FindLookRow(current_type_, look).power);
    if (!isLocked && isComplete) ShowValue(ui.show_resolve, true, FindPiece(look) ? FindPiece(look)->FashionExp : 0);
  }
  static void ShowValue(const Ref<Rect>& where, bool shown, int value) {
    SetActive(where, shown);
    SetText(where->node->Child(0), "+" + std::to_string(value));
  }
  // Path has two meanings: with Type 0 it is the key of a text, otherwise the number of a
  // hyperlink that OnClick_Event opens. A look without a row gets the button, too, but a click
  // then does nothing.
  void ShowWay(int look) {
    const auto about = ConfigManager::Get<FacadeUICfgLoader>()->GetConfig(look);
    const bool isText = about && about->Type == 0;
    SetActive(ui.get_text, isText);
    SetActive(ui.get_button, !isText);
    if (isText) SetText(ui.get_text, GetLanguageText(about->Path));
  }
  void ChangeButton(int look) {
    auto piece = FindPiece(look);
    // Both buttons were hidden by the caller, so returning here leaves them hidden. Save_Click
    // likewise sends a wing only if its EquipType is "FashionWing".
    if (!piece || piece->EquipType == "Wing") return;
    const bool isWorn =
        std::ranges::any_of(std::array{"Body", "Wing", "Weapon", "FashionCloth", "FashionWing", "FashionWeapon"},
            [&](auto place) { return player_->GetPropInt(place) == look; });
    SetActive(ui.usebutton, !isWorn);
    SetActive(ui.disboard_button, isWorn);
  }
  void OnClick_Event() {
    if (auto about = ConfigManager::Get<FacadeUICfgLoader>()->GetConfig(Chosen()))
      HyperlinkManager::BeginHyperlink(ParseInt(about->Path));
  }

  // ---- trying on

  // Pets and allies stand on the stage without the copy of the player.
  bool IsAlone() const { return current_type_ == SeletcType::cat || current_type_ == SeletcType::beauty; }
  void InitState() {  // prepares the stage for the open tab
    const bool isAlone = IsAlone();
    // Takes the cat off the copy in the other tabs. CurrentCat_ keeps its number, so the selection
    // comes back when the cat tab is opened again.
    if (current_type_ != SeletcType::cat) stage_->Look()->Set(prop::CutePet, 0);
    if (isAlone) stage_->Ride(0);
    stage_->Show(!isAlone);
    // Puts the copy back on its mount after a tab where it was hidden, unless it had got off
    // before.
    if (!isAlone) Riding(currentMountID_);
  }
  // Mounts only if the copy is marked as riding this mount. After GetOff_Click the entry is false,
  // so changing tabs doesn't put the copy back on.
  void Riding(int mount) {
    if (mount > 0 && mountStateDic_[mount]) stage_->Ride(mount);
  }
  void ShowModel(int look) {
    // Without a selection the figure keeps what it has on.
    if (look == 0) return;
    switch (current_type_) {
      case SeletcType::mount: Riding(look); break;
      case SeletcType::suit: stage_->Look()->Set(prop::FashionCloth, look); break;
      case SeletcType::wing: stage_->Look()->Set(prop::FashionWing, look); break;
      case SeletcType::weapon: stage_->Hold(look); break;
      case SeletcType::cat: stage_->Look()->Set(prop::CutePet, CurrentCat_ = look); break;
      case SeletcType::beauty: break;
    }
  }
  void ShowRide() { ShowRide(stage_->Look()->Get(prop::MountFacadeState) != 0); }
  void ShowRide(bool rides) {
    SetActive(ui.geton, !rides);
    SetActive(ui.getoff, rides);
  }
  void Geton_Click() { ChangeRide(true); }
  void GetOff_Click() { ChangeRide(false); }
  void ChangeRide(bool rides) {
    if (!stage_ || currentMountID_ == 0 || IsAlone()) return;
    ShowRide(rides);
    // The choice is stored for each mount, so that Riding() can follow it when the tab changes.
    mountStateDic_[currentMountID_] = rides;
    stage_->Ride(rides ? currentMountID_ : 0);
  }
  // Restores what the player wore when the wardrobe was opened.
  void Reset_Click() {
    if (!stage_) return;
    const bool isCat = current_type_ == SeletcType::cat;
    currentMountID_ = wornBefore_[SeletcType::mount];
    stage_->Ride(IsAlone() ? 0 : currentMountID_);
    stage_->Look()->Set(prop::FashionCloth, wornBefore_[SeletcType::suit]);
    stage_->Look()->Set(prop::FashionWing, wornBefore_[SeletcType::wing]);
    stage_->Hold(wornBefore_[SeletcType::weapon]);
    if (isCat) ShowModel(CurrentCat_ = wornBefore_[SeletcType::cat]);
    // Tried() reads the clothes from the copy, so this must come after the copy has been dressed
    // again. Before that it would select the look that is being discarded.
    if (current_type_ != SeletcType::beauty) SelectDic_[current_type_] = looks_.IndexOf(Tried());
    HideActiveMessage();
    ui.horizontalScroolview->Refresh();
    ShowDes();
    ShowRide();
  }

  // ---- saving

  void Save_Click() {
    // The open tab decides the message, and only its selected look is saved. Looks tried on in
    // other tabs must be saved there.
    const int look = Chosen();
    if (look == 0 || !stage_) return;
    auto piece = FindPiece(look);
    if (current_type_ == SeletcType::mount) {
      const bool isSkin = bool(ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(look));
      if (isSkin) Send(WearMountSkin{look});
      else Send(ShowMountAs{.mount = look});
      // Set before the refresh, so that IsWorn() can mark this mount even while the player walks.
      keptMount_ = look;
      ShowAgain();
    } else if (current_type_ == SeletcType::cat) {
      Ref<NetView> pets = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX);
      // The server is told the pet's index in the view, not its number. If the view or the pet
      // isn't found, nothing is sent.
      if (Ref<NetObject> pet = pets ? pets->GetViewObjectByID(look) : nullptr)
        Send(BringCompanion{NetObjectManager::GetViewObjectIndex(pet)});
    } else if (current_type_ == SeletcType::weapon) {
      // A weapon fashion belongs to a style. If that equals the player's Faction, it is sent now.
      // Otherwise KeptWeapon stores it under its style.
      const int style = piece ? ConfigManager::Get<TricksMainCfgLoader>()->GetCfgById(piece->WeaponType) : 0;
      if (style == player_->Get(prop::Faction)) Send(WearFashion{look});
      else KeptWeapon::Keep(style, look);
    } else if (current_type_ == SeletcType::suit || (piece && piece->EquipType == "FashionWing")) {
      Send(WearFashion{look});
      if (current_type_ == SeletcType::suit) stage_->Look()->Set(prop::FashionCloth, look);
    }
  }
  void Disboard_Click() {
    const int look = Chosen();
    if (look == 0 || !stage_) return;
    if (current_type_ == SeletcType::suit || current_type_ == SeletcType::wing || current_type_ == SeletcType::weapon)
      Send(TakeOffFashion{look});
    if (current_type_ == SeletcType::suit) {
      auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(player_->Get(prop::RoleKey));
      // The copy falls back to the body from the role's row instead of 0. If there is no row, it
      // keeps the suit on.
      if (role) stage_->Look()->Set(prop::FashionCloth, ParseInt(role->ShowBody));
    }
    if (current_type_ == SeletcType::wing) stage_->Look()->Set(prop::FashionWing, 0);
    if (current_type_ == SeletcType::weapon) stage_->Hold(0);
  }

  // ---- the view and the side area

  void Zoom(bool near) {
    stage_->Near(near);
    SetActive(ui.big, !near);
    SetActive(ui.small, near);
  }
  void Unfold(bool open) {
    if (ui.anim) ui.anim->SetBool("ishide", !open);
    SetActive(ui.side, open);
    SetActive(ui.hideListener, open);
    SetActive(ui.showListener, !open);
  }

  // Hides only panels that have a preload row with AllowHide other than 0, and never the wardrobe
  // itself.
  void HideAllPanel() {  // hides the panels again, because a shop may have shown them when it closed
    OutOfSight::Panels hidden;
    for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
      if (row.AllowHide != 0 && name != uiName) hidden.insert(name);
    mainScreen_.Hide(std::move(hidden));
  }
  // Works the other way round from HideAllPanel: it lists what stays visible, so a panel without a
  // preload row is hidden as well.
  void HideOthers() {
    OutOfSight::Panels seen{uiName, "GuidePanel"};
    for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
      if (row.AllowHide == 0) seen.insert(name);  // except panels with messages
    others_.HideAllBut(std::move(seen));
  }

  void Fashion_Click() { OpenPanel("FashionMainPanel"); }
  void Open_FashionWatchPanel() { OpenPanel("FashionLevelWatchPanel"); }
  void InitFashionInfo() {
    const int level = player_->Get(prop::FashionLevel), has = player_->Get(prop::FashionExp),
              needs = player_->Get(prop::FashionUpgradeExp);
    SetText(ui.FashionText, level);
    SetTextFormat(ui.SliderText, "{0} / {1}",
        {GameItemUtil::FormatMoneyToString(has, 0), GameItemUtil::FormatMoneyToString(needs, 0)});
    // The test avoids a division by zero when no experience is needed. The casts keep the
    // fraction: 30 of 120 gives 0.25, where whole numbers would give 0.
    SetSlider(ui.FashionSlider, needs > 0 ? float(has) / float(needs) : 0);
    if (auto row = ConfigManager::Get<FashionUpgradeExpCfgLoader>()->GetConfig(level))
      SetText(ui.power, GameItemUtil::GetFightPowerByPropList(row->Props()));
  }
};
REGISTER(FacadePanel);
