/*
 * Lets the player choose a number of tickets and pay for them in gold. OnStart takes the activity,
 * the price of one ticket and the first number from the opening request; the plus and minus
 * buttons change the number and the total is shown again. Buying sends the request, tells the draw
 * panel what to wait for, and closes.
 */
#include "net/network_manager.h"
#include "records/draws.h"
#include "ui/openings/draws.h"
#include "ui/panel.h"

struct TimeDrawBuyPanelManifest {
  WIDGET(TriggerListener, Yes1Btn);
  WIDGET(TriggerListener, NoBtn);
  WIDGET(Rect, PromitBuy);
  WIDGET(Text, OptionText);
};

// Sells tickets for a draw: asks how many, and shows the price in gold.
class TimeDrawBuyPanel : public UIBase {
  HANDLER(Click);

  void Init() override {
    ReadManifest(ui);
    const TriggerListener::Action close{this, [this] { Close(); }};
    SetBtnClick(ui.NoBtn, close);
    SetBtnClick({node, "Exit"}, close);
  }
  void OnStart() override {
    const auto given = Given<BuyDraws>();
    curActivityID_ = given.activity;
    Amount_ = given.price;
    // Starts with at least one ticket, the same lower bound that the minus button keeps.
    count_ = std::max(1, given.count);
    SetText(ui.OptionText, GetLanguageText("text_activity_11_01"));
    Show();
  }
  // Widened first, so that a product such as 100000 * 30000 = 3000000000 does not overflow int.
  int64_t Price() const { return int64_t(Amount_) * count_; }
  void Show() {
    SetText({ui.PromitBuy->node, "buy/buyPrice"}, Price());
    SetText({ui.PromitBuy->node, "buyCount"}, count_);
  }
  void Click(int, Ref<Node> button) {
    if (button->name == "sure") return Buy();
    if (button->name == "add_button") ++count_;
    if (button->name == "mineu_button" && count_ >= 2) --count_;
    Show();
  }
  void Buy() {
    if (MainPlayer()->GetPropLong(prop::GoldCoin) < Price())
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000049");
    Send(BuyTickets{.activity = curActivityID_, .count = count_});
    // The draw panel draws once the tickets arrive; it ignores the call if it shows another
    // activity.
    CallPanel("TimeLimitDrawPanel", "DrawWhenBought", {curActivityID_, count_});
    Close();
  }

  TimeDrawBuyPanelManifest ui;
  int curActivityID_ = 0, Amount_ = 0, count_ = 1;
};
REGISTER(TimeDrawBuyPanel);
