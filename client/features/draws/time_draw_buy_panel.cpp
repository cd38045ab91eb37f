#include "features/draws/time_draw_buy_panel.h"

REGISTER(TimeDrawBuyPanel);

void TimeDrawBuyPanel::Ask(int activity, int price, int count, Callback<void(int)> buy) {
  if (auto dialog = OpenPanel("TimeDrawBuyPanel", UILAYER::NORMAL, {activity, price, count}).As<TimeDrawBuyPanel>())
    dialog->buy_ = std::move(buy);
}
void TimeDrawBuyPanel::OnStart() {
  const auto [activity, price, count] = Given<int, int, int>();
  price_ = price;
  count_ = std::max(1, count);
  buy_ = {};
  SetText(ui.OptionText, GetLanguageText("text_activity_11_01"));
  Show();
}
void TimeDrawBuyPanel::Show() {
  SetText(ui.buyPrice, Price());
  SetText(ui.buyCount, count_);
}
void TimeDrawBuyPanel::ClickSure(int, Ref<Node>) {
  if (MainPlayer()->GetPropLong("GoldCoin") < Price())
    return GameItemUtil::ShowSystemMessageByLanguage("system_91000049");
  Close();
  buy_(count_);
}
