/*
 * Shows the treasure bag and the list of finds, and sends the requests to sort or empty the bag.
 * Both lists get only a number of rows and call OnItemShow or OnRecShow to fill a cell from the
 * current data. Changes to the bag or the records run ShowThings or ShowRecords again, so the
 * buttons need not update the lists themselves.
 */
#include "net/network_manager.h"
#include "platform/device/local_format.h"
#include "records/finds.h"
#include "records/things.h"
#include "tables/equipment.h"
#include "ui/dialogs/text_panels.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct TreasureRepositorItemCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, photoframe);
  WIDGET(SImage, photobg);
  WIDGET(Text, itemval);
  WIDGET(Rect, star);
  WIDGET(Text, rankText);
  // These marks exist as in the bag, but stay hidden, because the player can't wear items from here.
  WIDGET(Rect, discrepancy);
  WIDGET(Rect, rise);
  WIDGET(Rect, fall);
};
// The cell's node is named after the ID of its item.
class TreasureRepositorItemCell : public CellOf<TreasureRepositorItemCellManifest> {
 public:
  void Reset() override {
    LoopViewPoolCell::Reset();
    // Replaces the ID of the previous item, because cells are reused and ClickItem reads the ID
    // from this name.
    node->name = "bag";
    FillSlot(Slot(), {.photo = "General_002"}, "");
    for (const Ref<Rect>& mark : {ui.discrepancy, ui.rise, ui.fall}) SetActive(mark, false);
  }
  void Show(const Ref<NetObject>& thing) {
    node->name = std::to_string(thing->ConfigID());
    FillSlot(Slot(), thing);
  }

 private:
  SlotParts Slot() const { return {ui.photo, ui.photobg, ui.photoframe, ui.itemval, ui.rankText, ui.star}; }
};
REGISTER(TreasureRepositorItemCell);

struct TreasureRecordManifest {
  WIDGET(Text, time);
  WIDGET(Text, record);
};
class TreasureRecordCell : public CellOf<TreasureRecordManifest> {};
REGISTER(TreasureRecordCell);

struct TreasureRepositorPanelManifest {
  WIDGET(LoopVerticalScrollView, ItemsScroll, TreasureRepositorItemCell);
  WIDGET(LoopVerticalScrollView, RecordsScroll, TreasureRecordCell);
  WIDGET(Text, SortText);
};

// The treasure bag, which keeps prizes until the player takes them, and the latest finds of all players.
class TreasureRepositorPanel : public UIBase {
  HANDLER(ClickItem);
  HANDLER(ClickRecord);
  HANDLER(SeekForHelpBtnClick);
  HANDLER(Sort);
  HANDLER(GetItem);

  TreasureRepositorPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  bool isJustSorted_ = false;  // the bag has just been sorted

  void Init() override {
    ReadManifest(ui);
    ui.ItemsScroll->SetHandler({this, &TreasureRepositorPanel::OnItemShow});
    ui.RecordsScroll->SetHandler({this, &TreasureRepositorPanel::OnRecShow});
  }
  void OnStart() override {
    ShowThings();
    ShowRecords();
  }
  void Register() override {
    Listen<Finds>(player_, {this, &TreasureRepositorPanel::ShowRecords});
    Listen(VIEW_ID_TREASURE_BAG, {this, &TreasureRepositorPanel::ShowThings});
  }

  void Sort() {
    // An empty or missing bag returns before the flag is set. Otherwise the exchange sets it and
    // lets only the first click through; further clicks do nothing until the countdown's onOver
    // clears it.
    if (Capacity() == 0 || std::exchange(isJustSorted_, true)) return;
    ShowTimeLeft(ui.SortText, ServerTimeIn(5),
        {.form = TimeForm::Seconds,
            .text = "BackpackPanel_text_1",
            .over = "BackpackPanel_text_2",
            .ticks = true,
            .onOver = {this, [this] { isJustSorted_ = false; }}});
    // Slots count from 1, so the capacity is also the number of the last slot.
    Send(TidyBag{.bag = VIEW_ID_TREASURE_BAG, .last = Capacity()});
  }
  // Only asks the server; the cells change when the bag's view reports it.
  void GetItem() { Send(TakeFindsHome()); }

  static int Capacity() {
    const Ref<NetView> things = NetObjectManager::GetView(VIEW_ID_TREASURE_BAG);
    return things ? things->Capacity() : 0;
  }
  // One cell for each slot rather than for each item, so free slots appear as empty cells.
  void ShowThings() { ui.ItemsScroll->ResumeInPlace(Capacity()); }
  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    auto place = cell.As<TreasureRepositorItemCell>();
    // Row 0 of the list is slot 1 of the bag.
    const Ref<NetObject> thing = NetObjectManager::GetNetObject(VIEW_ID_TREASURE_BAG, index + 1);
    // Comes first, so that a reused cell with no item in its slot doesn't keep the old picture.
    place->Reset();
    if (thing) place->Show(thing);
  }
  void ClickItem(int, Ref<Node> button) { TipsUtil::OnlyShowTipsByID(KeyOf(button->GetAbove<LoopViewPoolCell>())); }

  // ---- finds of all players, the latest first

  Finds FindAt(int index) const { return Finds::Of(player_)[index]; }
  void ShowRecords() { ui.RecordsScroll->ResumeInPlace(Finds::Of(player_).Count()); }
  void OnRecShow(Ref<LoopViewPoolCell> cell, int index) {
    const Finds find = FindAt(index);
    // The first match decides: a thing that FindPiece knows gets "treasure_05" even if the item
    // table has it too. The look is tried last, for things that neither of them knows.
    const char* text = FindPiece(find.thing)       ? "treasure_05"
        : GameItemUtil::GetItemMainCfg(find.thing) ? "treasure_06"
        : FindLook(find.thing).photo.empty()       ? nullptr  // the item is in no table
                                                   : "treasure_04";
    auto& its = cell.As<TreasureRecordCell>()->ui;
    SetText(its.time,
        Format("<color={0}>{1}</color> {2}",
            {GetLanguageText("color_2"), PlainText(find.player),
                DateAndTime(ServerTimeManager::ConvertDoubleToDateTime(find.time))}));
    // An unknown thing gets an empty text instead of being skipped, because the reused cell would
    // still show another find. The player's name is in `time`; here its first argument stays
    // empty.
    SetText(
        its.record, text ? GameItemUtil::GetLanguageThenFormat(text, {"", GameItemUtil::GetItemName(find.thing)}) : "");
  }
  void ClickRecord(int, Ref<Node> button) {
    // Record cells carry no item ID, so the find is looked up by its row at the time of the click.
    TipsUtil::OnlyShowTipsByID(FindAt(ui.RecordsScroll->GetIndex(button)).thing);
  }
  void SeekForHelpBtnClick() { Explain(GetLanguageText("test_ui_activity_8")); }
};
REGISTER(TreasureRepositorPanel);
