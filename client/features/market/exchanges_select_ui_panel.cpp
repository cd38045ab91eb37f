#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The auction, and the market between players, whose tabs are there for who comes for it: opened with the name of a page.
//
//   OpenPanel("ExchangesSelectUIPanel", UILAYER::NORMAL, {"ExchangesMainUIPanel"});
class ExchangesSelectUIPanel : public TabHost {
  PAGE(select2, AuctionHousePanel);
  PAGE(market_main_tab, ExchangesMainUIPanel);
  PAGE(market_putaway_tab, ExchangesPutawayUIPanel);
  PAGE(market_record_tab, ExchangesRecordUIPanel);

  void OnStart() override {
    TabHost::OnStart();
    const bool isForMarket = !Data().GetString(0).empty();
    for (Page* page : {&market_main_tab, &market_putaway_tab, &market_record_tab}) SetActive(page->tab, isForMarket);
  }
};
REGISTER(ExchangesSelectUIPanel);
