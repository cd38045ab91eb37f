#include "behaviour/links/hyperlink_manager.h"
#include "core/config/panel_tables.h"
#include "features/wardrobe/fitting_stage.h"
#include "features/wardrobe/looks.h"
#include "kits/wardrobe/fashion.h"
#include "net/network_manager.h"
#include "platform/widgets/pointer.h"
#include "properties/wardrobe.h"
#include "records/companions.h"
#include "records/mounts.h"
#include "tables/mounts.h"
#include "tables/property_texts.h"
#include "tables/wardrobe.h"
#include "ui/items/item_slot.h"
#include "ui/lists/center_on_child.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// The surface around the figure: a drag turns it.
class FacadeSlide : public Component, public PointerReceiver {
 public:
  Callback<void(float degrees)> onTurn;
  PointerKinds Receives() const override { return {PointerKind::Drag, PointerKind::EndDrag}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override {
    constexpr float each = 5, last = 10;
    const float way = kind == PointerKind::Drag ? event.delta.x : event.position.x - event.pressPosition.x;
    if (way != 0) onTurn((way < 0 ? 1 : -1) * (kind == PointerKind::Drag ? each : last));
  }
};
REGISTER(FacadeSlide);

struct FacadeItemsCellManifest {
  WIDGET(Rect, places);  // nine looks, each with a "slot", and signs: "select", "lock", "now"
};
class FacadeItemsCell : public CellOf<FacadeItemsCellManifest> {};
REGISTER(FacadeItemsCell);

struct FacadePanelManifest {
  WIDGET(FacadeSlide, m_slide);
  WIDGET(LoopHorizontalScrollView, horizontalScroolview, FacadeItemsCell);
  WIDGET(Rect, page);                  // a dot for each
  WIDGET(TriggerListener, mountListener);
  WIDGET(TriggerListener, suitListener);
  WIDGET(TriggerListener, wingListener);
  WIDGET(TriggerListener, beautyListener);
  WIDGET(TriggerListener, catListener);
  WIDGET(TriggerListener, weaponListener);
  WIDGET(Text, show_text);             // the title of the tab
  WIDGET(Rect, side);
  WIDGET(TriggerListener, showListener);
  WIDGET(TriggerListener, hideListener);
  WIDGET(TriggerListener, big);
  WIDGET(TriggerListener, small);
  WIDGET(TriggerListener, geton);
  WIDGET(TriggerListener, getoff);
  WIDGET(TriggerListener, resetButton);
  WIDGET(Text, information);           // the name of the chosen look
  WIDGET(Text, name);                  // what is to say about it
  WIDGET(Rect, show_unlock);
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

// The wardrobe: looks of every kind, tried on by a copy of the player where he stands. Only what he keeps reaches the
// server.
class FacadePanel : public UIBase {
  HANDLER(OpenTab);
  HANDLER(ItemClick);

  static constexpr int pageCount = 9;
  struct Tab {
    bool wasOpen = false;
    int chosen = 0;  // the look, or 0
  };
  FacadePanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  std::optional<FittingStage> stage;
  OutOfSight others;
  std::map<SeletcType, Tab> tabs;
  SeletcType current_type = SeletcType::suit;
  Looks looks;                       // of the open tab
  std::map<SeletcType, int> start;   // as he was when the wardrobe was opened
  int m_currentMountID = 0;          // tried on, or 0
  bool rides = false;                // the copy does, wherever it is seen
  int CurrentCat = 0, currentAlly = 0;

  Tab& Current() { return tabs[current_type]; }
  int Chosen() { return Current().chosen; }
  // What he wears of each tab, as the server has it: a tap while his line breaks changes nothing.
  static constexpr std::array wornAs{"MountFacadeCfgId", "FashionCloth", "FashionWing", "", "CutePet", "FashionWeapon"};
  int Worn() const { return player->GetPropInt(wornAs[size_t(current_type)]); }

  void Init() override {
    ReadManifest(ui);
    ui.m_slide->onTurn = {this, [this](float degrees) {
      if (stage) stage->Turn(degrees);
    }};
    ui.horizontalScroolview->SetHandler({this, &FacadePanel::ItemShow});
    Ref<UICenterOnChild> pages = ui.horizontalScroolview->node->GetOrAdd<UICenterOnChild>();
    pages->pages = true;
    pages->onChildCenterFinished = {this, [this](Ref<Node> page) {
      if (page) SetSelectPage(ui.horizontalScroolview->GetIndex(page));
    }};
    auto click = [this](const Ref<TriggerListener>& button, void (FacadePanel::*step)()) {
      SetBtnClick(button, {this, [this, step](int, Ref<Node>) {
        if (stage) (this->*step)();
      }});
    };
    click(ui.usebutton, &FacadePanel::Save);
    click(ui.disboard_button, &FacadePanel::Disboard);
    click(ui.resetButton, &FacadePanel::Reset);
    click(ui.geton, &FacadePanel::Geton);
    click(ui.getoff, &FacadePanel::GetOff);
    click(ui.get_button, &FacadePanel::FollowWay);
    SetBtnClick(ui.big, {this, [this](int, Ref<Node>) { Zoom(true); }});
    SetBtnClick(ui.small, {this, [this](int, Ref<Node>) { Zoom(false); }});
    SetBtnClick(ui.hideListener, {this, [this](int, Ref<Node>) { Unfold(false); }});
    SetBtnClick(ui.showListener, {this, [this](int, Ref<Node>) { Unfold(true); }});
  }
  void OnStart() override {
    OutOfSight::Panels seen{uiName};
    for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
      if (row.AllowHide == 0) seen.insert(name);  // messages are read here, too
    others.HideAllBut(std::move(seen));
    stage.emplace();
    tabs.clear();
    auto worn = [this](const char* property) { return player->GetPropInt(property); };
    start = {{SeletcType::suit, worn("FashionCloth")}, {SeletcType::wing, worn("FashionWing")},
        {SeletcType::weapon, worn("FashionWeapon")}, {SeletcType::cat, worn("CutePet")},
        {SeletcType::mount, worn("MountFacadeState") ? worn("MountFacadeCfgId") : 0}};
    m_currentMountID = start[SeletcType::mount];
    rides = m_currentMountID > 0;
    CurrentCat = start[SeletcType::cat];
    currentAlly = 0;
    stage->Hold(start[SeletcType::weapon]);
    Unfold(true);
    InitFashionInfo();
    current_type = SeletcType::mount;  // another one than the first
    Button(SeletcType::suit)->DoSelect();
    OpenTab(int(SeletcType::suit));
  }
  void Register() override {
    for (const char* value : {"FashionLevel", "FashionExp", "FashionUpgradeExp"})
      Listen(player, value, {this, &FacadePanel::InitFashionInfo});
    for (const char* property : wornAs) Listen(player, property, {this, &FacadePanel::ShowWorn});
    Listen(player, prop::Dead, {this, [this] {
      if (stage && player->Get(prop::Dead) == 1) Close();
    }});
    Listen<Fashions>(player, Callback<void()>{this, [this] {
      if (stage) looks = Looks::Of(current_type);
      ShowWorn();
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
      if (stage) ShowActiveMessage();
    }});  // what wakes a look lies there
    Listen(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { stage.reset(); }});
  }
  void ShowWorn() {
    if (!stage) return;
    ui.horizontalScroolview->Refresh();
    ShowActiveMessage();
  }
  void OnLateUpdate() override {
    if (stage) stage->Update();
  }
  void OnClose() override { stage.reset(); }
  void Destroy() override { stage.reset(); }

  // ---- tabs

  const Ref<TriggerListener>& Button(SeletcType tab) const {
    const Ref<TriggerListener>* buttons[] = {
        &ui.mountListener, &ui.suitListener, &ui.wingListener, &ui.beautyListener, &ui.catListener, &ui.weaponListener};
    return *buttons[int(tab)];
  }
  int Tried(SeletcType tab) const {  // what is on the stage
    switch (tab) {
      case SeletcType::mount: return m_currentMountID;
      case SeletcType::suit: return stage->Look()->Get(prop::FashionCloth);
      case SeletcType::wing: return stage->Look()->Get(prop::FashionWing);
      case SeletcType::weapon: return stage->Look()->Get(prop::FashionWeapon);
      case SeletcType::beauty: return currentAlly;
      case SeletcType::cat: return CurrentCat;
    }
    return 0;
  }
  void OpenTab(int type) {
    if (!stage || SeletcType(type) == current_type) return;
    current_type = SeletcType(type);
    constexpr std::array titles{
        "PanelTextTools_55", "PanelTextTools_56", "Wing", "function_companions", "uipanel_name_2", "facade_ui_1"};
    SetText(ui.show_text, GetLanguageText(titles[size_t(type)]));
    looks = Looks::Of(current_type);
    Tab& tab = Current();
    const int tried = Tried(current_type);
    if (!std::exchange(tab.wasOpen, true)) tab.chosen = looks.Owns(tried) && looks.IndexOf(tried) >= 0 ? tried : 0;
    else tab.chosen = looks.IndexOf(tried) >= 0 ? tried : 0;
    const bool isFirst = tab.chosen == 0 && !looks.all.empty() &&
        (current_type == SeletcType::cat || current_type == SeletcType::beauty);
    if (isFirst) tab.chosen = looks.all.front();  // an empty stage shows nothing

    const int pages = std::max(1, (int(looks.all.size()) + pageCount - 1) / pageCount),
              start = std::max(0, looks.IndexOf(tab.chosen)) / pageCount;
    ShowChildren(ui.page->node, pages > 1 ? pages : 0);
    SetSelectPage(start);
    ui.horizontalScroolview->Resume(pages, start);
    InitState();
    ShowModel(tab.chosen);
    Zoom(false);
    stage->Frame();
    ShowActiveMessage();
  }
  void SetSelectPage(int page) {
    for (int i = 0; i < ui.page->node->ChildCount(); ++i) SetActive({ui.page->node->Child(i), "select"}, i == page);
  }

  // ---- the looks

  void ItemShow(Ref<LoopViewPoolCell> cell, int page) {
    const Node& places = *cell.As<FacadeItemsCell>()->ui.places->node;
    for (int place = 0; place < places.ChildCount(); ++place) {
      const size_t index = size_t(page * pageCount + place);
      Ref<Node> its = places.Child(place);
      its->SetActive(index < looks.all.size());
      if (index >= looks.all.size()) continue;
      const int look = looks.all[index];
      ItemLook shown = FindLookRow(current_type, look).look;
      shown.star = HasTimes() ? Fashion::TimesOf(look) : 0;
      ShowItem({its, "slot"}, shown, "");
      SetActive({its, "select"}, look == Chosen());
      SetActive({its, "lock"}, !looks.Owns(look));
      SetActive({its, "now"}, look == Worn());
    }
  }
  bool HasTimes() const { return current_type == SeletcType::suit || current_type == SeletcType::weapon; }
  void ItemClick(int, Ref<Node> place) {
    const int page = ui.horizontalScroolview->GetIndex(place);
    const size_t index = size_t(page * pageCount + place->SiblingIndex());
    if (!stage || page < 0 || index >= looks.all.size() || looks.all[index] == Chosen()) return;
    Current().chosen = looks.all[index];
    if (current_type == SeletcType::mount) rides = true;
    ShowModel(Chosen());
    ui.horizontalScroolview->Refresh();
    ShowActiveMessage();
  }

  void HideWays() {
    for (WidgetOf<Node> part :
        {WidgetOf<Node>(ui.show_unlock), WidgetOf<Node>(ui.show_resolve), WidgetOf<Node>(ui.get_text),
            WidgetOf<Node>(ui.get_button), WidgetOf<Node>(ui.usebutton), WidgetOf<Node>(ui.disboard_button)})
      SetActive(part, false);
  }
  void ShowActiveMessage() {
    HideWays();
    const int look = Chosen();
    auto about = ConfigManager::Get<FacadeUICfgLoader>()->GetConfig(look);
    SetText(ui.information, look ? GetLanguageText("name_" + std::to_string(look)) : "");
    SetText(ui.name, about ? GetLanguageText(about->Describe) : "");
    if (look == 0) return;
    const bool owns = looks.Owns(look), isText = about && about->Type == 0;
    const int times = HasTimes() ? Fashion::TimesOf(look) : 0, power = FindLookRow(current_type, look).power;
    if (!owns) {
      const bool waits = IsInBag(look);
      SetActive(ui.get_text, isText && !waits);
      SetActive(ui.get_button, waits || (about && !isText));
      SetCaption(ui.get_button, GetLanguageText(waits ? "facade_give" : "facade_where"));
      SetText(ui.get_text, isText ? GetLanguageText(about->Path) : "");
    } else {
      ShowKeeping();
    }
    const bool isComplete = times >= Fashions::Most;
    auto piece = FindPiece(look);
    SetActive(ui.show_unlock,
        power > 0 && !isComplete && !(owns && (current_type == SeletcType::mount || current_type == SeletcType::cat)));
    SetText({ui.show_unlock->node, "num"}, "+" + std::to_string(power));
    SetActive(ui.show_resolve, isComplete);
    SetText({ui.show_resolve->node, "num"}, "+" + std::to_string(piece ? piece->FashionExp : 0));
  }
  void ShowKeeping() {  // one always rides something, and has a pet with him
    const bool isKept = Chosen() == Worn(),
               comesOff = current_type == SeletcType::suit || current_type == SeletcType::wing ||
        current_type == SeletcType::weapon;
    SetActive(ui.usebutton, !isKept && current_type != SeletcType::beauty);
    SetActive(ui.disboard_button, isKept && comesOff);
  }
  static bool IsInBag(int look) { return FindPiece(look) && CountOf(look, VIEW_ID_EQUIP_BAG) > 0; }
  void FollowWay() {
    if (!looks.Owns(Chosen()) && IsInBag(Chosen())) {
      OpenPanel(ActivateFashion{.piece = Chosen()});
      return;
    }
    if (auto about = ConfigManager::Get<FacadeUICfgLoader>()->GetConfig(Chosen()))
      HyperlinkManager::BeginHyperlink(ParseInt(about->Path));
  }

  // ---- trying on

  void InitState() {  // the stage of a tab
    // the player is not what one looks at
    const bool isAlone = current_type == SeletcType::cat || current_type == SeletcType::beauty;
    stage->Look()->Set(prop::CutePet, 0);
    stage->ShowAlly(0);
    stage->Show(!isAlone);
    stage->Ride(!isAlone && rides ? m_currentMountID : 0);
    ShowRide();
  }
  void ShowRide() {
    const bool mayRide = current_type != SeletcType::cat && current_type != SeletcType::beauty && m_currentMountID > 0;
    SetActive(ui.geton, mayRide && !rides);
    SetActive(ui.getoff, mayRide && rides);
  }
  void ShowModel(int look) {
    if (look == 0) return;
    switch (current_type) {
      case SeletcType::mount:
        m_currentMountID = look;
        stage->Ride(rides ? look : 0);
        ShowRide();
        break;
      case SeletcType::suit: stage->Look()->Set(prop::FashionCloth, look); break;
      case SeletcType::wing: stage->Look()->Set(prop::FashionWing, look); break;
      case SeletcType::weapon: stage->Hold(look); break;
      case SeletcType::beauty: stage->ShowAlly(currentAlly = look); break;
      case SeletcType::cat: stage->Look()->Set(prop::CutePet, CurrentCat = look); break;
    }
  }
  void Geton() {
    rides = true;
    stage->Ride(m_currentMountID);
    ShowRide();
  }
  void GetOff() {
    rides = false;
    stage->Ride(0);
    ShowRide();
  }

  void PutOn(std::map<SeletcType, int>& clothes) {
    stage->Look()->Set(prop::FashionCloth, clothes[SeletcType::suit]);
    stage->Look()->Set(prop::FashionWing, clothes[SeletcType::wing]);
    stage->Hold(clothes[SeletcType::weapon]);
  }
  // As he was when he opened the wardrobe.
  void Reset() {
    PutOn(start);
    m_currentMountID = start[SeletcType::mount];
    rides = m_currentMountID > 0;
    CurrentCat = start[SeletcType::cat];
    InitState();
    const int tried = Tried(current_type);
    Current().chosen = looks.IndexOf(tried) >= 0 ? tried : 0;
    ShowModel(Chosen());
    ui.horizontalScroolview->Refresh();
    ShowActiveMessage();
  }

  // ---- keeping

  void Save() {
    const int look = Chosen();
    if (look == 0) return;
    if (current_type == SeletcType::mount) {
      const bool isSkin = bool(ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(look));
      if (isSkin) Send(WearMountSkin{look});
      else Send(ShowMountAs{.mount = look});
    } else if (current_type == SeletcType::cat) {
      Ref<NetView> pets = NetObjectManager::GetView(VIEW_ID_GROWTH_BOX);
      Ref<NetObject> pet = pets ? pets->GetViewObjectByID(look) : nullptr;
      if (pet) Send(BringCompanion{NetObjectManager::GetViewObjectIndex(pet)});
    } else if (current_type != SeletcType::beauty && FindPiece(look)) {
      Fashion::Wear(look);
    }
  }
  void Disboard() {
    const int look = Chosen();
    if (look == 0) return;
    Fashion::TakeOff(look);
    if (current_type == SeletcType::suit) stage->Look()->Set(prop::FashionCloth, 0);  // his own clothes
    if (current_type == SeletcType::wing) stage->Look()->Set(prop::FashionWing, 0);
    if (current_type == SeletcType::weapon) stage->Hold(0);
  }

  // ---- the view, and the player's taste

  void Zoom(bool near) {
    if (stage) stage->Near(near);
    SetActive(ui.big, !near);
    SetActive(ui.small, near);
  }
  void Unfold(bool open) {
    SetActive(ui.side, open);
    SetActive(ui.hideListener, open);
    SetActive(ui.showListener, !open);
  }

  void InitFashionInfo() {
    const int level = player->Get(prop::FashionLevel), has = player->Get(prop::FashionExp),
              needs = player->Get(prop::FashionUpgradeExp);
    SetText(ui.FashionText, level);
    const bool isHighest = IsHighestTaste(level);
    SetText(ui.SliderText,
        isHighest ? GetLanguageText("taste_full")
                  : Format("{0} / {1}",
                        {GameItemUtil::FormatMoneyToString(has, 0), GameItemUtil::FormatMoneyToString(needs, 0)}));
    SetSlider(ui.FashionSlider, isHighest ? 1 : needs > 0 ? float(has) / float(needs) : 0);
    if (auto row = ConfigManager::Get<FashionUpgradeExpCfgLoader>()->GetConfig(level))
      SetText(ui.power, GameItemUtil::GetFightPowerByPropList(row->Props()));
  }
};
REGISTER(FacadePanel);
