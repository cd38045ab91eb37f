#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The auction, and the market between players: opened with the name of a page, or at the auction.
//
//   OpenPanel("ExchangesSelectUIPanel", UILAYER::NORMAL, {"ExchangesMainUIPanel"});
class ExchangesSelectUIPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(select2, AuctionHousePanel);
  PAGE(market_main_tab, ExchangesMainUIPanel);
  PAGE(market_putaway_tab, ExchangesPutawayUIPanel);
  PAGE(market_record_tab, ExchangesRecordUIPanel);
};
REGISTER(ExchangesSelectUIPanel);
