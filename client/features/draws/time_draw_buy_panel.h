/*
 * Declares a panel that keeps a number of tickets, changes it by one per click and derives the
 * price from it, so Show has to run after a change.
 */
#pragma once
#include "ui/panel.h"

// Tickets for a draw: how many, for how much gold.

struct TimeDrawBuyPanelManifest {
  WIDGET(Text, buyPrice);
  WIDGET(Text, buyCount);
  WIDGET(Text, OptionText);
};

class TimeDrawBuyPanel : public UIBase {
  HANDLER(ClickSure);
  HANDLER(ClickMore);
  HANDLER(ClickLess);


  void Init() override { ReadManifest(ui); }
  void OnStart() override;
  void Show();
  int64_t Price() const { return int64_t(price_) * count_; }
  void ClickSure(int, Ref<Node>);
  void ClickMore(int, Ref<Node>) {
    ++count_;
    Show();
  }
  void ClickLess(int, Ref<Node>) {
    // Stops at one ticket: a click at 1 gives max(1, 0) = 1.
    count_ = std::max(1, count_ - 1);
    Show();
  }

  TimeDrawBuyPanelManifest ui;
  int activity_ = 0, price_ = 0, count_ = 1;
};
