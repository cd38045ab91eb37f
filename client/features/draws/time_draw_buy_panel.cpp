#include "features/draws/time_draw_buy_panel.h"

#include "net/network_manager.h"
#include "records/draws.h"

REGISTER(TimeDrawBuyPanel);

void TimeDrawBuyPanel::OnStart() {
  std::tie(activity_, price_, count_) = Given<int, int, int>();
  count_ = std::max(1, count_);
  SetText(ui.OptionText, GetLanguageText("text_activity_11_01"));
  Show();
}
void TimeDrawBuyPanel::Show() {
  SetText(ui.buyPrice, Price());
  SetText(ui.buyCount, count_);
}
void TimeDrawBuyPanel::ClickSure(int, Ref<Node>) {
  if (MainPlayer()->GetPropLong(prop::GoldCoin) < Price())
    return GameItemUtil::ShowSystemMessageByLanguage("system_91000049");
  Send(BuyTickets{.activity = activity_, .count = count_});
  Close();
}
