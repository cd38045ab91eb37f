/*
 * One beast's five slots are shown beside the pieces in the bag, narrowed by a colour and a star
 * filter. The bag's pieces are filtered into beastEquipList_, and cells and taps find their piece
 * there by index. Dressing and undressing only send requests, and the listeners redraw the slots,
 * the marks or the list when the data changes. The beast is built anew from its position wherever
 * it is needed, so it isn't kept out of date.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "features/beasts/beasts.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/great_beasts.h"
#include "ui/items/tips_util.h"
#include "things/bag_requests.h"
#include "things/worn_things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/companions.h"
#include "ui/panel.h"

struct GodBeastEquipPanelManifest {
  WIDGET(SImage, m_go_beast_photo);
  WIDGET(Rect, m_god_beast_equip);  // the slots "1" to "5"
  WIDGET(Text, m_button_color_name);  // the selected filter, and the list to choose it from
  WIDGET(Rect, m_button_color_Content);
  WIDGET(Text, m_button_star_name);
  WIDGET(Rect, m_button_star_Content);
  WIDGET(LoopVerticalScrollView, m_beastEquipScrollView, BackItemCell);
  WIDGET(TriggerListener, m_obtain_button);
  WIDGET(TriggerListener, m_exit_button);
};

// The equipment of a beast, and pieces in the bag that it could wear. Opened with the beast's position.
class GodBeastEquipPanel : public UIBase {
  HANDLER(ClickBeastEquip);
  HANDLER(DoShowInfoPanel);
  HANDLER(OnClickEvent);
  struct Filter {
    int value;
    const char* text;
  };
  // Switches a filter off: it is tested before the row's value and not compared with it.
  static constexpr int any = 99;
  // The order has to match the buttons of the list, as the number in a button's name picks the
  // entry: "color_2" is index 1, which means colour 3.
  static constexpr Filter colors[] = {
      {any, "text_ui_beast_4"}, {3, "text_ui_beast_7"}, {4, "text_ui_beast_6"}, {5, "text_ui_beast_5"}};
  static constexpr Filter starCounts[] = {
      {any, "text_ui_beast_8"}, {1, "text_ui_beast_9"}, {2, "text_ui_beast_10"}, {3, "text_ui_beast_11"}};

  GodBeastEquipPanelManifest ui;
  int selectBeastPos_ = 1, searchColor_ = any, searchStar_ = any;
  // The result of the last filtering. The scroll view's indices refer to it, so a new list has to
  // be followed by a new count for the view.
  std::vector<Ref<NetObject>> beastEquipList_;

  void Init() override {
    ReadManifest(ui);
    ui.m_beastEquipScrollView->SetHandler({this, &GodBeastEquipPanel::ShowInBag});
    SetBtnClick(ui.m_obtain_button, {this, [] {
      constexpr int whereGearIs = 18000030;
      HyperlinkManager::BeginHyperlink(whereGearIs);
    }});
    SetBtnClick(ui.m_exit_button, {this, [this] { Close(); }});
  }
  void OnStart() override {
    // Without its one argument, or with a position that has no beast, the panel stays unfilled.
    if (Data().Count() != 1) return;
    selectBeastPos_ = Given<EquipGodBeast>().place;
    if (!GreatBeast(selectBeastPos_)) return;
    ShowBeastEquipBoxInfo();
    ShowFiltered();
  }
  void Register() override {
    // Another worn piece also changes which pieces in the bag are better, so the visible cells are
    // refreshed along with the slots.
    const Callback<void()> worn{this, [this] {
      ShowBeastEquipBoxInfo();
      ui.m_beastEquipScrollView->Refresh();
    }};
    Listen<BeastGear>(MainPlayer(), worn);
    Listen(VIEW_ID_GODBEAST_EQUIP_BOX, worn);
    Listen(VIEW_ID_GODBEAST_EQUIP_BAG, {this, &GodBeastEquipPanel::ShowBeastEquipBagInfo});
  }

  void ShowBeastEquipBoxInfo() {
    const GreatBeast beast(selectBeastPos_);
    if (!beast) return;
    SetPhoto(ui.m_go_beast_photo, beast.row->Photo);
    // The picture stays grey until all slots hold a piece.
    SetGrey(ui.m_go_beast_photo, !beast.IsFull());
    ShowGear(ui.m_god_beast_equip->node, beast);
  }
  void ShowFiltered() {  // scrolls to the top
    for (const Filter& filter : colors)
      if (filter.value == searchColor_) SetText(ui.m_button_color_name, GetLanguageText(filter.text));
    for (const Filter& filter : starCounts)
      if (filter.value == searchStar_) SetText(ui.m_button_star_name, GetLanguageText(filter.text));
    // ShowBeastEquipBagInfo alone keeps the scroll position, which is right when the bag changes.
    // For a new filter the cells are cleared first.
    ui.m_beastEquipScrollView->ClearCells();
    ShowBeastEquipBagInfo();
  }
  void OnClickEvent(int, Ref<Node> button) {  // "color_Button" opens and closes the list with "color_1" to "color_4"
    // A name without the prefix gives 0. For "star_3" color is 0 and star is 3, so index 2 is
    // chosen, which means two stars.
    const int color = KeyOf(button, "color_"), star = KeyOf(button, "star_");
    const bool isColor = color > 0 || button->name == "color_Button";
    const Ref<Rect>& choices = isColor ? ui.m_button_color_Content : ui.m_button_star_Content;
    // Neither number was found, so this is the button that opens and closes a list.
    if (color + star == 0) return SetActive(choices, !choices->node->IsActiveSelf());
    const size_t choice = size_t(std::clamp(color + star, 1, 4) - 1);
    if (isColor) searchColor_ = colors[choice].value;
    else searchStar_ = starCounts[choice].value;
    ShowFiltered();
    SetActive(choices, false);
  }
  void ShowBeastEquipBagInfo() {
    // A piece has to pass both filters. Pieces without a table row are left out, and ShowInBag
    // relies on that when it reads the colour.
    beastEquipList_ = ThingsIn(VIEW_ID_GODBEAST_EQUIP_BAG, [&](auto& thing) {
      auto row = FindPiece(thing->ConfigID());
      return row && (searchColor_ == any || row->Color == searchColor_) &&
          (searchStar_ == any || row->Star == searchStar_);
    });
    ui.m_beastEquipScrollView->ResumeInPlace(int(beastEquipList_.size()));
  }
  void ShowInBag(Ref<LoopViewPoolCell> shown, int index) {
    auto cell = shown.As<BackItemCell>();
    // The view can ask for a cell past the end of the filtered list, which is then shown empty.
    if (index >= int(beastEquipList_.size())) return cell->Reset();
    const Ref<NetObject>& piece = beastEquipList_[size_t(index)];
    ShowPiece(cell, piece);
    const GreatBeast beast(selectBeastPos_);
    const int place = GameItemUtil::GetBeastEquipPos(piece->ConfigID());
    // Something that fits no slot can't be compared with a worn piece. Places start at 1.
    if (!beast || place < 1) return;
    const Ref<NetObject>& worn = beast.gear[size_t(place - 1)];
    // A grade of 120 against a worn 100 gives 20, and 90 gives -10. For an empty slot any piece
    // counts as better.
    const int better = worn ? piece->Get(prop::Grade) - worn->Get(prop::Grade) : 1;
    // Equal grades show neither mark. The mark for better also needs the lowest colour that the
    // slot accepts: a stronger piece of colour 2 isn't recommended for a slot that asks for 3. A
    // colour below 1 counts as 1.
    SetActive(cell->cellmanifest().fall, better < 0);
    SetActive(cell->cellmanifest().rise,
        better > 0 && std::max(1, int(FindPiece(piece->ConfigID())->Color)) >= beast.row->LeastColor(place));
  }

  void ClickBeastEquip(int, Ref<Node> part) {
    OfferToTakeOff(this, GreatBeast(selectBeastPos_), part, [] {  // only if the bag has room for it
      const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_GODBEAST_EQUIP_BAG);
      return bag && int(ThingsIn(VIEW_ID_GODBEAST_EQUIP_BAG).size()) < bag->Capacity();
    });
  }
  void DoShowInfoPanel(int, Ref<Node> cell) {
    const int index = ui.m_beastEquipScrollView->GetIndex(cell);
    if (index < 0 || index >= int(beastEquipList_.size())) return;
    // A copy of the reference, because the list can be rebuilt while the tips are open, and the
    // actions still need this piece.
    const Ref<NetObject> piece = beastEquipList_[size_t(index)];
    // Without a slot on a beast there is nothing to put on, so the tips have no buttons.
    if (GameItemUtil::GetBeastEquipPos(piece->ConfigID()) < 1) return TipsUtil::OnlyShowTipsByNetObj(piece);
    TipsUtil::Buttons buttons;
    TipsUtil::Actions actions;
    // A button and its action are added together, so that both lists keep the same order with or
    // without Sell.
    if (piece->GetPropInt("CanSell") == 1 && !GameItemUtil::EquipJudge(piece)) {
      buttons.push_back(BUTTON_CONTENT::Sell);
      actions.push_back({this, [piece] { BagRequests::Sell(piece); }});
    }
    buttons.push_back(BUTTON_CONTENT::Equip);
    actions.push_back({this, [this, piece] { Send(DressBeast{selectBeastPos_, piece}); }});
    TipsUtil::ShowTipsByButtons(piece, buttons, actions);
  }
};
REGISTER(GodBeastEquipPanel);
