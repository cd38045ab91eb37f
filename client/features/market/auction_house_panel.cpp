/*
 * Lists the lots of the auction with their bids, prices and time left, sends bids and purchases
 * after the player has confirmed them, and shows a log of past sales. Opening the panel draws the
 * rows already in the record, then asks the server for new ones. Changed records just set flags,
 * and OnUpdate redraws the lists. Cells read their row by index when drawn, but a click finds its
 * lot by the id in the cell's name.
 */
#include "core/texts/numbers.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "records/market.h"
#include "tables/equipment.h"
#include "things/worn_things.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct AuctionItemCellManifest {
  WIDGET(SImage, item_photo);
  WIDGET(SImage, item_frame);
  WIDGET(SImage, item_bg);
  WIDGET(Rect, item_star);
  WIDGET(Text, item_amount);
  WIDGET(Text, rankText);
  WIDGET(Text, item_name);
  WIDGET(Text, need_password);  // the time left
  WIDGET(Text, auction_name);   // the player with the highest bid
  WIDGET(Rect, fight_up);       // contains "icon", the currency
  WIDGET(Text, unit_price);     // the highest bid
  WIDGET(Rect, fight_dowm);
  WIDGET(Text, total_price);    // the price to buy the item at once
};
class AuctionItemCell : public CellOf<AuctionItemCellManifest> {};
REGISTER(AuctionItemCell);

struct AuctionRecordCellManifest {
  WIDGET(Text, item_name);  // the time of the sale
  WIDGET(Text, equipName);
  WIDGET(SImage, icon);
  WIDGET(Text, value);
  WIDGET(Text, type);
};
class AuctionRecordCell : public CellOf<AuctionRecordCellManifest> {};
REGISTER(AuctionRecordCell);

struct AuctionHousePanelManifest {
  WIDGET(LoopVerticalScrollView, scrollViewItem, AuctionItemCell);
  WIDGET(Rect, record);
  WIDGET(LoopVerticalScrollView, scrollViewRecord, AuctionRecordCell);
};

// The auction house. Players bid for items, or buy them at once for the full price.
class AuctionHousePanel : public UIBase {
  HANDLER(ItemClick);
  HANDLER(GetItem);
  HANDLER(GetItemImme);
  HANDLER(GetAuctionRecord);
  HANDLER(CloseRecord);

  AuctionHousePanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // Many changed rows in one frame lead to one redraw, as OnUpdate clears each flag when it reads
  // it.
  bool haveLotsChanged_ = false, hasLogChanged_ = false;

  void Init() override {
    ReadManifest(ui);
    ui.scrollViewItem->SetHandler({this, &AuctionHousePanel::ItemResume});
    ui.scrollViewRecord->SetHandler({this, &AuctionHousePanel::ResumeResume});
  }
  void OnStart() override {
    SetActive(ui.record, false);
    ShowLots();
    Send(AskForLots());
    Send(LookAtAuction());
  }
  // The server sends all rows again after each bid. The list updates when they are complete, and keeps its scroll
  // position.
  void Register() override {
    Listen<AuctionLots>(player_, {this, [this] { haveLotsChanged_ = true; }});
    Listen<AuctionLog>(player_, {this, [this] { hasLogChanged_ = true; }});
  }
  void OnUpdate() override {
    if (std::exchange(haveLotsChanged_, false)) ShowLots();
    if (std::exchange(hasLogChanged_, false)) ui.scrollViewRecord->ResumeInPlace(AuctionLog::Of(player_).Count());
  }
  void ShowLots() {
    // ItemResume uses its index directly on the record, so the count has to come from the same
    // rows.
    const int count = AuctionLots::Of(player_).Count();
    ui.scrollViewItem->ResumeInPlace(count);
  }

  // ---- items for sale

  bool IsOwn(const AuctionLots& lot) const { return lot.bidder == player_->Get(prop::RGuid); }
  std::string BidderOf(const AuctionLots& lot) const {
    // A bidder below 1 means that nobody has bid; this is tested before IsOwn compares the ids.
    return GetLanguageText(lot.bidder < 1 ? "system_ui_auto_1109" : IsOwn(lot) ? "ui_auction_6" : "ui_auction_7");
  }
  void ItemResume(Ref<LoopViewPoolCell> cell, int index) {
    const AuctionLots lot = AuctionLots::Of(player_)[index];
    // LotAt gets the lot's id back from this name, so a click depends on it.
    cell->node->name = std::to_string(lot.id);
    auto& its = cell.As<AuctionItemCell>()->ui;
    const ItemLook look = FindLook(lot.thing);
    FillSlot(
        {its.item_photo, its.item_bg, its.item_frame, its.item_amount, its.rankText, its.item_star}, look, lot.count);
    // A look whose colour is 0 is written in colour 1.
    SetTextForColor(its.item_name, GetLanguageText(Format("name_{0}", {lot.thing})), std::max(1, look.color));
    SetText(its.auction_name, BidderOf(lot));
    // With bid 0 and lowest 100 this shows 100; a bid of 150 then takes its place.
    SetText(its.unit_price, std::max(lot.bid, lot.lowest));
    SetText(its.total_price, lot.whole);
    for (auto& price : {its.fight_up, its.fight_dowm})
      SetPhoto({price->node, "icon"}, GameItemUtil::GetCapitalPhoto(lot.currency));
    if (IsForEmptyPlace(lot.thing)) SetActive(its.fight_up, true);
    // A lot without an end time counts down to the server's midnight. The list is refreshed when
    // that is over, which sets up the countdown again.
    if (lot.end > 0) ShowTimeLeft(its.need_password, lot.end, {.form = TimeForm::Units, .goesOn = true});
    else
      ShowTimeLeft(its.need_password, ServerMidnight(),
          {.form = TimeForm::Units, .onOver = {this, [this] { ui.scrollViewItem->Refresh(); }}});
  }
  bool IsForEmptyPlace(int thing) const {  // the player could wear this piece, and that slot is empty
    const Row<EquipMainCfg> piece = FindPiece(thing);
    // The checks run from left to right, so piece is used only if it exists, and things that
    // aren't equipment give false.
    return piece && IsForProfession(piece->Prof, player_->Get(prop::Prof)) &&
        !NetObjectManager::GetNetObject(VIEW_ID_EQUIP, GameItemUtil::GetIDforEquipType(piece->EquipType));
  }
  auto LotAt(const Ref<Node>& button) const {  // finds the lot by the cell's name, because the rows may have changed
    // Finds nothing if the lot has gone in the meantime, which the callers test before using it.
    return AuctionLots::Find(player_, KeyOf(button->GetAbove<LoopViewPoolCell>()));
  }
  void ItemClick(int, Ref<Node> icon) {
    if (const auto lot = LotAt(icon)) TipsUtil::OnlyShowTipsByID(lot->thing);
  }

  void GetItem(int, Ref<Node> button) { Ask(button, false); }
  void GetItemImme(int, Ref<Node> button) { Ask(button, true); }
  std::string PriceOf(const AuctionLots& lot, bool whole) const {
    // The lot stores a currency type, while names belong to items, so the type is first turned
    // into its item.
    const Variant currency = GameItemUtil::GetItemName(ThingOf(CapitalType(lot.currency)));
    if (whole) return GameItemUtil::GetLanguageThenFormat("ui_auction_3", {lot.whole, currency});
    // Without a bid there is no bidder to name, so the text with BidderOf is left for later bids.
    if (lot.bid == 0) return GameItemUtil::GetLanguageThenFormat("ui_auction_1", {lot.NextBid(), currency});
    return GameItemUtil::GetLanguageThenFormat("ui_auction_2", {lot.NextBid(), currency, BidderOf(lot)});
  }
  void Ask(const Ref<Node>& button, bool whole) {
    const auto lot = LotAt(button);
    if (!lot) return;
    // The price is chosen as in PriceOf, so that the question and a bid name the same amount.
    const int id = lot->id, price = whole ? lot->whole : lot->NextBid();
    // The answer may come after the rows have changed. The values are captured by copy, so the
    // request still carries the id, and for a bid the price, that the player was asked about.
    GameItemUtil::CommonMessage({this,
                                    [id, whole, price] {
      if (whole) Send(TakeLotHome{id});
      else Send(BidForLot{.lot = id, .bid = price});
    }},
        PriceOf(*lot, whole));
  }

  // ---- past sales

  void GetAuctionRecord() {
    SetActive(ui.record, true);
    // The record view opens with the rows at hand; new ones reach it through the listener and
    // OnUpdate.
    Send(AskForGoneLots());
  }
  void CloseRecord() { SetActive(ui.record, false); }
  void ResumeResume(Ref<LoopViewPoolCell> cell, int index) {
    const AuctionLog entry = AuctionLog::Of(player_)[index];
    auto& its = cell.As<AuctionRecordCell>()->ui;
    const DateTime when = ServerTimeManager::ConvertLongToDateTime(entry.time);
    // The parts of the date are passed singly, so the language text can set their order.
    SetText(its.item_name,
        GameItemUtil::GetLanguageThenFormat("text_ui_alltime",
            {when.ToString("yyyy"), when.ToString("MM"), when.ToString("dd"), when.ToString("HH"),
                when.ToString("mm")}));
    SetTextForColor(
        its.equipName, GetLanguageText(Format("name_{0}", {entry.thing})), std::max(1, FindLook(entry.thing).color));
    SetPhoto(its.icon, GameItemUtil::GetCapitalPhoto(entry.currency));
    SetText(its.value, entry.price);
    // Kind 0 has its own label, and all other values share the second.
    SetText(its.type, GetLanguageText(entry.kind == 0 ? "ui_auction_4" : "ui_auction_5"));
  }
};
REGISTER(AuctionHousePanel);
