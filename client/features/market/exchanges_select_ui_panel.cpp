#include "ui/pages/tab_host.h"
#include "ui/panel.h"

struct ExchangesSelectUIPanelManifest {
  WIDGET(TriggerListenerGroup, tabRightGroup);
  WIDGET(TriggerListener, select1);  // the tab of the market
  WIDGET(Rect, selectTra);           // the tabs of the market's pages
};

// The window with the auction house and the market. It may be opened with the name of a page. Otherwise it shows the
// auction house.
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
