#include "ui/pages/tab_host.h"
#include "ui/panel.h"

struct ExchangesSelectUIPanelManifest {
  WIDGET(TriggerListenerGroup, tabRightGroup);
  WIDGET(TriggerListener, select1);  // the market,
  WIDGET(Rect, selectTra);           // whose pages have tabs of their own
};

// The auction, and the market between players: opened with the name of a page, or at the auction.
//
//   OpenPanel("ExchangesSelectUIPanel", UILAYER::NORMAL, {"ExchangesMainUIPanel"});
class ExchangesSelectUIPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(select2, AuctionHousePanel);
  PAGE(market_main_tab, ExchangesMainUIPanel);
  PAGE(market_putaway_tab, ExchangesPutawayUIPanel);
  PAGE(market_record_tab, ExchangesRecordUIPanel);
  WAY_OUT(closeBtn);
  ExchangesSelectUIPanelManifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    ui.select1->AddListener(PointerKind::Select, {this, [this] { market_main_tab.tab->DoSelect(); }});
    ui.select1->AddListener(PointerKind::Deselect, {this, [this] {
      SetActive(ui.selectTra, false);
      FinishPages();
    }});
    for (const Page* page : {&market_main_tab, &market_putaway_tab, &market_record_tab})
      page->tab->AddListener(PointerKind::Select, {this, [this] { ShowMarket(); }});
  }
  void ShowMarket() {
    SetActive(ui.selectTra, true);
    ui.select1->DoSelectDontExcute();
    ui.tabRightGroup->SelectTrigger(ui.select1);
  }
};
REGISTER(ExchangesSelectUIPanel);
