// Additional bags: one for items that didn't fit into the bag, one for items gained on the cross server.
#include "net/network_manager.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "tables/item_kinds.h"
#include "things/worn_things.h"
#include "ui/bindings/view_binding.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

// Two side bags are shown as scrolling lists that share one kind of slot cell. Each panel binds
// its bag's view to its list, gives the list one cell for each slot, and turns taps into requests.
// The panels don't change a bag themselves: they send a request, and the list follows when the
// view reports a change. Leaving through the exit button also asks for the bag to be tidied.
struct TemporarilyBackItemCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, photobg);
  WIDGET(Text, itemval);  // the number of items
  WIDGET(Rect, star);
  WIDGET(Text, rankLevel);
  WIDGET(Rect, rankLevelBg);
};
class TemporarilyBackItemCell : public CellOf<TemporarilyBackItemCellManifest> {
 public:
  // A pooled cell still holds what it showed last, so it is emptied through Show with no item.
  void Reset() override {
    LoopViewPoolCell::Reset();
    Show(nullptr);
  }
  void Show(const Ref<NetObject>& thing) {
    FillSlot({ui.photo, {node, ""}, ui.photobg, ui.itemval, ui.rankLevel, ui.star}, thing);
    // The background of the rank appears only for a rank above 0, so it is hidden for an empty
    // slot as well.
    SetActive(ui.rankLevelBg, thing && thing->Get(prop::Rank) > 0);
    if (thing) node->name = std::to_string(thing->ID());
  }
  // Static, so that both panels can hand it to their ViewBinding. The index isn't needed, because
  // the binding passes the item itself.
  static void ShowPlace(Ref<LoopViewPoolCell> cell, int, Ref<NetObject> thing) {
    cell.As<TemporarilyBackItemCell>()->Show(thing);
  }
};
REGISTER(TemporarilyBackItemCell);

struct TemporarilyBackpackPanelManifest {
  WIDGET(TriggerListener, m_exit_button);
  WIDGET(TriggerListener, m_extract_button);
  WIDGET(LoopVerticalScrollView, ScrollView, TemporarilyBackItemCell, "ScrollView");
};

// Items that didn't fit into the bag. The player takes them all, or one by one. The panel closes when it is empty.
class TemporarilyBackpackPanel : public UIBase {
  HANDLER(DoExtractOne);  // for the button in each slot
  TemporarilyBackpackPanelManifest ui;
  Ref<NetView> surplus_ = NetObjectManager::GetView(VIEW_ID_SURPLUS_BAG);
  Ref<ViewBinding> places_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit_button, {this, [this] { Leave(); }});
    SetBtnClick(ui.m_extract_button, {this, &TemporarilyBackpackPanel::DoExtract});
    places_ = New<ViewBinding>(ui.ScrollView, surplus_, ViewBindingCallback{this, &TemporarilyBackItemCell::ShowPlace});
  }
  // The list is sized by capacity, not by the number of items, so that a cell's index keeps
  // matching its slot.
  void OnStart() override { ui.ScrollView->Resume(surplus_->Capacity()); }
  void Register() override { Listen(surplus_, {this, &TemporarilyBackpackPanel::OnChanged}); }

  // A full bag gets a message and nothing is sent. One free slot is enough for the request,
  // however many items wait here. Without a view of the bag the test is skipped and the request
  // goes out.
  void DoExtract() {
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    if (bag && bag->ChildCount() >= bag->Capacity())
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
    Send(TakeAllLeftOver{});
  }
  void DoExtractOne(int, Ref<Node> button) {
    // Cells count from 0 and slots from 1: the third cell has index 2 and shows slot 3. An empty
    // slot gives no item, and nothing is sent.
    if (Ref<NetObject> thing = surplus_->GetViewObject(ui.ScrollView->GetIndex(button) + 1))
      Send(TakeLeftOver{.thing = thing});
  }

  void OnChanged(Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject>) {
    if (change == NetViewChangeTypes::Add) ui.ScrollView->Resume(surplus_->Capacity());
    // This runs after each kind of change, so taking the last item closes the panel. The test for
    // an open panel keeps a change that comes later from sending the tidy request again.
    if (surplus_->ChildCount() == 0 && PanelManager::IsOpen(uiName)) Leave();
  }
  // The last slot to tidy is the capacity, so the request covers the whole bag.
  void Leave() {
    Close();
    Send(TidyBag{.bag = VIEW_ID_SURPLUS_BAG, .last = surplus_->Capacity()});
  }
};
REGISTER(TemporarilyBackpackPanel);

struct CrossServerBackpackPanelManifest {
  WIDGET(TriggerListener, m_exit_button);
  WIDGET(LoopVerticalScrollView, ScrollView, TemporarilyBackItemCell, "ScrollView");
};

// Items gained on the cross server. There the player can use potions and destroy items. The rest comes home with the
// player.
class CrossServerBackpackPanel : public UIBase {
  HANDLER(DoShowInfoPanel);
  CrossServerBackpackPanelManifest ui;
  Ref<NetView> netView_ = NetObjectManager::GetView(VIEW_ID_CROSS_BAG);
  Ref<ViewBinding> places_;
  Ref<NetObject> curEquip_;  // the item whose tips are shown

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit_button, {this, [this] { Leave(); }});
    places_ = New<ViewBinding>(ui.ScrollView, netView_, ViewBindingCallback{this, &TemporarilyBackItemCell::ShowPlace});
  }
  void OnStart() override { ui.ScrollView->Resume(netView_->Capacity()); }
  void Register() override {
    Listen(netView_, {this, [this](Ref<NetView>, NetViewChangeTypes change, int, int, Ref<NetObject>) {
      if (change == NetViewChangeTypes::Add) ui.ScrollView->Resume(netView_->Capacity());
    }});
  }
  void Leave() {
    Close();
    Send(TidyBag{.bag = VIEW_ID_CROSS_BAG, .last = netView_->Capacity()});
  }

  void DoShowInfoPanel(int, Ref<Node> cell) {
    // The item is kept in a member because the buttons of its tips act on it later, when this
    // method has long returned.
    curEquip_ = netView_->GetViewObject(ui.ScrollView->GetIndex(cell) + 1);
    if (!curEquip_) return;
    const int id = curEquip_->ConfigID();
    auto item = GameItemUtil::GetItemMainCfg(id);
    // Equipment has a row as a piece, other things have one as an item. Something with neither has
    // nothing to show.
    if (!FindPiece(id) && !item) return;
    if (GameItemUtil::IsFashion(id)) {
      OpenPanel(TellAboutFashion{.piece = id, .buttons = FASHION_BUTTON_TYPE::Normal});
      return;
    }
    if (GameItemUtil::IsLooseMaterial(id)) return TipsUtil::OnlyShowTipsByNetObj(curEquip_);
    TipsUtil::Buttons buttons{BUTTON_CONTENT::Destroy};
    TipsUtil::Actions actions{{this, &CrossServerBackpackPanel::Destroy_}};
    // Equipment may have no item row, so that is tested first. Without it the tips offer only to
    // destroy the piece.
    if (item && curEquip_->GetPropInt("IsUse") == 1 && ItemKinds::IsPotion(item->Type)) {
      // Both lists get the new entry at the front, so that each button keeps the same position as
      // its action: Use with Use, Destroy with Destroy_.
      buttons.insert(buttons.begin(), BUTTON_CONTENT::Use);
      actions.insert(actions.begin(), TipsCallBack{this, &CrossServerBackpackPanel::Use});
    }
    TipsUtil::ShowTipsByButtons(curEquip_, buttons, actions);
  }
  // IndexOf counts from 1, so anything above 0 is a slot of this bag. The item can leave the bag
  // while its tips are open, which is why both actions ask again.
  bool IsThere() const { return curEquip_ && netView_->IndexOf(curEquip_) > 0; }  // false if the item is gone
  void Use() {
    auto item = GameItemUtil::GetItemMainCfg(curEquip_->ConfigID());
    if (!item || !IsThere()) return;
    // The level itself is enough: with a NeedLevel of 50, level 49 gets the message and level 50
    // may use the item.
    if (MainPlayer()->Get(prop::Level) < item->NeedLevel)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000183", {item->NeedLevel});
    Send(UseThing{.bag = VIEW_ID_CROSS_BAG, .thing = curEquip_, .count = 1});
  }
  void Destroy_() {
    if (IsThere()) Send(DestroyGain{.thing = curEquip_});
  }
};
REGISTER(CrossServerBackpackPanel);
