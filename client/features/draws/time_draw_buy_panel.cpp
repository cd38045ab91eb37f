#include "features/draws/time_draw_buy_panel.h"

#include "net/network_manager.h"
#include "records/draws.h"
#include "ui/openings/draws.h"

REGISTER(TimeDrawBuyPanel);

void TimeDrawBuyPanel::OnStart() {
  const auto given = Given<BuyDraws>();
  activity_ = given.activity;
  price_ = given.price;
  count_ = std::max(1, given.count);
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
