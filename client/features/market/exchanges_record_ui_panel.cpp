/*
 * Lists the entries of the player's TradeLog, one cell for each. OnStart gives the scroll view the
 * number of entries, and OnShowRecord fills a cell from the entry at its index, using the item
 * tables for the name, look and rank.
 */
#include "net/server_time_manager.h"
#include "records/market.h"
#include "tables/equipment.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

struct ExchangesRecordCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, deal);         // tells whether the item was sold or bought
  WIDGET(Rect, tax_icon);
  WIDGET(Text, total_price);  // the tax
  WIDGET(Text, quality);      // the rank of a piece of equipment
  WIDGET(Text, unit_price);   // the price
  WIDGET(Text, item_value);   // the time
};
class ExchangesRecordCell : public CellOf<ExchangesRecordCellManifest> {};
REGISTER(ExchangesRecordCell);

struct ExchangesRecordUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_recordSrollView, ExchangesRecordCell);
};

// The player's sales and purchases on the market, the latest first.
class ExchangesRecordUIPanel : public UIBase {
  ExchangesRecordUIPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();

  void Init() override {
    ReadManifest(ui);
    ui.m_recordSrollView->SetHandler({this, &ExchangesRecordUIPanel::OnShowRecord});
  }
  // The number is taken on opening; nothing here listens for deals made while the panel is open.
  void OnStart() override { ui.m_recordSrollView->Resume(TradeLog::Of(player_).Count()); }

  void OnShowRecord(Ref<LoopViewPoolCell> cell, int index) {
    const TradeLog deal = TradeLog::Of(player_)[index];
    auto& its = cell.As<ExchangesRecordCell>()->ui;
    const bool isSale = deal.kind == TradeLog::Sold;
    const ItemLook look = FindLook(deal.item);
    ShowItem(cell, look, deal.count > 1 ? std::to_string(deal.count) : "");
    SetEquipRankNum(cell->node->FindBelow("JieNum"), look.rank);  // also for items that players can't wear
    // The color passed on is at least 1, so an item of color 0 gets the color of 1.
    SetTextForColor(its.name, GetLanguageText(Format("name_{0}", {deal.item})), std::max(1, look.color));
    const Row<EquipMainCfg> piece = FindPiece(deal.item);
    // Set for each record, since the cell may have shown a piece of equipment before.
    SetActive(its.quality, bool(piece));
    if (piece) SetText(its.quality, GameItemUtil::GetLanguageThenFormat("market_8", {piece->Rank}));
    SetText(its.deal,
        isSale                              ? GetLanguageText("market_6")
            : deal.kind == TradeLog::Bought ? GetLanguageText("market_7")
                                            : "");
    // The icon and the number appear from a tax of 1; below that the icon is hidden and a text
    // takes the number's place.
    SetActive(its.tax_icon, deal.tax >= 1);
    SetText(its.total_price, deal.tax < 1 ? GetLanguageText("market_9") : std::to_string(deal.tax));
    // A sale shows what is left after the tax: 1000 with a tax of 50 gives 950, and a negative tax
    // counts as 0. A purchase for 300 shows -300 in red, without regard to the tax.
    SetText(its.unit_price,
        isSale ? std::to_string(deal.price - std::max(0, deal.tax))
               : Format("<color=#FF0000>-{0}</color>", {deal.price}));
    SetText(its.item_value, ServerTimeManager::ConvertDoubleToDateTime(deal.time).ToString("yyyy-MM-dd HH:mm:ss"));
  }
};
REGISTER(ExchangesRecordUIPanel);
