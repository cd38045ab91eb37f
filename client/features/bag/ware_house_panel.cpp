/*
 * The player's bag and the warehouse are drawn as two lists, and items move between them by
 * request. A Side joins a view's id, its list and the item tapped last, so the same code can draw,
 * choose, move and arrange for both. A tap stores the item in its Side, and the button in the tips
 * reads it from there when Move runs. Changes come back through the listeners, which redraw both
 * lists.
 */
#include "net/network_manager.h"
#include "records/things.h"
#include "ui/items/back_item_cell.h"
#include "things/bag_requests.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

struct WareHousePanelManifest {
  WIDGET(LoopVerticalScrollView, backPackLVSV, BackItemCell);
  WIDGET(LoopVerticalScrollView, wareHouseLVSV, BackItemCell);
  WIDGET(TriggerListener, backPackSeiri);
  WIDGET(TriggerListener, wareStoreSeiri);
};

// The bag and the warehouse side by side. A tap on an item offers to move it to the other side.
class WareHousePanel : public UIBase {
  HANDLER(OnBackPackItemClick);
  HANDLER(OnWareHouseItemClick);
  HANDLER(DoExit);

  struct Side {
    E_VIEW_ID_DEF id;
    Ref<LoopScrollView> list;
    Ref<NetObject> chosen;  // the item whose tips were opened last
    // Looked up at each call instead of being kept. The view may be missing, and ShowBoth then
    // gives the list 0 places.
    Ref<NetView> View() const { return NetObjectManager::GetView(id); }
  };
  WareHousePanelManifest ui;
  Side bag_{VIEW_ID_EQUIP_BAG}, store_{VIEW_ID_STORE};

  void Init() override {
    ReadManifest(ui);
    // The lists can be copied into the sides only after ReadManifest has filled ui, and the
    // handlers are set through these copies.
    bag_.list = ui.backPackLVSV;
    store_.list = ui.wareHouseLVSV;
    bag_.list->SetHandler({this, &WareHousePanel::ShowBagPlace});
    store_.list->SetHandler({this, &WareHousePanel::ShowStorePlace});
    SetBtnClick(ui.backPackSeiri, {this, [this] { Arrange(bag_); }});
    SetBtnClick(ui.wareStoreSeiri, {this, [this] { Arrange(store_); }});
  }
  void OnStart() override { ShowBoth(); }
  void Register() override {
    // The worn equipment has no list here, but a change to it redraws both sides too.
    for (E_VIEW_ID_DEF things : {VIEW_ID_EQUIP_BAG, VIEW_ID_STORE, VIEW_ID_EQUIP})
      Listen(things, {this, &WareHousePanel::ShowBoth});
  }

  void ShowBoth() {
    for (const Side* side : {&bag_, &store_}) side->list->ResumeInPlace(side->View() ? side->View()->Capacity() : 0);
  }

  static Ref<NetObject> ShowPlace(const Side& side, const Ref<LoopViewPoolCell>& cell, int index) {
    // The list counts from 0 and the view from 1, so the cell with index 0 shows slot 1.
    Ref<NetObject> thing = NetObjectManager::GetNetObject(side.id, index + 1);
    auto place = cell.As<BackItemCell>();
    place->Show(thing);
    // Worth and rank are only for the player's equipment. Empty slots and other items are finished
    // after Show. The item is returned so that ShowBagPlace can go on with it.
    if (!thing || !GameItemUtil::IsPlayerEquip(thing->ConfigID())) return thing;
    place->ShowWorth(thing, &GradeOf);
    SetEquipRankNum(place->cellmanifest().equipJieNum, thing->Get(prop::Rank));
    return thing;
  }
  void ShowStorePlace(Ref<LoopViewPoolCell> cell, int index) { ShowPlace(store_, cell, index); }
  void ShowBagPlace(Ref<LoopViewPoolCell> cell, int index) {
    Ref<NetObject> thing = ShowPlace(bag_, cell, index);
    const auto& its = cell.As<BackItemCell>()->cellmanifest();
    const bool isFashion = thing && GameItemUtil::IsFashion(thing->ConfigID());  // clothes can't go into the warehouse
    // Both marks are set on each drawing, also to false, because a cell is reused for other slots
    // and would keep the grey of an earlier item. Loose materials grey only the photo, clothes
    // grey both parts.
    SetGrey(its.photo, isFashion || (thing && GameItemUtil::IsLooseMaterial(thing->ConfigID())));
    SetGrey(its.photobj, isFashion);
  }
  void DoExit() { Close(); }

  // ---- moving items

  void OnBackPackItemClick(int, Ref<Node> button) {
    Ref<NetObject> thing = Choose(bag_, button);
    if (!thing) return;
    // Clothes and loose materials get tips without a button to move them, which keeps them out of
    // the warehouse.
    if (GameItemUtil::IsFashion(thing->ConfigID())) OpenPanel(TellAboutFashion{.piece = thing->ConfigID()});
    else if (GameItemUtil::IsLooseMaterial(thing->ConfigID())) TipsUtil::OnlyShowTipsByNetObj(thing);
    else TipsUtil::ShowTipsByOneCallback(thing, BUTTON_CONTENT::PutInto, {this, [this] { Move(bag_, store_); }});
  }
  void OnWareHouseItemClick(int, Ref<Node> button) {
    if (Ref<NetObject> thing = Choose(store_, button))
      TipsUtil::ShowTipsByOneCallback(thing, BUTTON_CONTENT::TakeOut, {this, [this] { Move(store_, bag_); }});
  }
  // An empty slot stores null, and the callers then open no tips. The callbacks of the tips don't
  // hold the item: they move what is in chosen when the button is pressed.
  static Ref<NetObject> Choose(Side& side, const Ref<Node>& button) {
    return side.chosen = NetObjectManager::GetNetObject(side.id, side.list->GetIndex(button) + 1);
  }
  static void Move(const Side& from, const Side& to) {
    // Slots count from 1, so a result below 1 means that the item left this side while its tips
    // were open.
    if (from.View()->IndexOf(from.chosen) < 1) return;  // the item is gone
    // the server reports if there is no free slot
    Send(MoveThing{.from = from.id, .thing = from.chosen, .to = to.id, .place = BagRequests::FreePlace(to.id)});
  }

  void LetArrange(bool may) {
    for (auto& button : {ui.backPackSeiri, ui.wareStoreSeiri}) SetGrey(button, !may);
  }
  // The grey look is itself the lock. LetArrange sets both buttons together, so testing one is
  // enough, and arranging one side also blocks the other until the delayed call frees them.
  void Arrange(const Side& side) {
    if (IsGrey(ui.backPackSeiri)) return;
    LetArrange(false);
    CallLater(5, {this, [this] { LetArrange(true); }});
    Send(TidyBag{.bag = side.id, .last = side.View()->Capacity()});
  }
};
REGISTER(WareHousePanel);
