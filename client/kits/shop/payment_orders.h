#pragma once  // To sell something for real money: PaymentOrders::Buy
#include "core/game_event_manager.h"
#include "net/server_answers.h"
#include "net/subscriptions.h"
#include "tables/recharge.h"

struct ProductOrdered;

// Buying with real money. The server writes an order for the product, and the channel takes the payment:
//
//   PaymentOrders::Buy(product, node);  // a pack shows first what is in it
//
// The server's answer names no product, so one order is asked for at a time. It goes to the channel once, with the
// product that it was asked for, unless `asker` has been hidden meanwhile; none: whatever is on the screen. Taps
// before the answer do nothing, for 30 seconds at most. What is being paid isn't offered again before the server has
// dealt with it: its bonus is for the first time, and a deal for one a day.
class PaymentOrders : public ManagerTemplate<PaymentOrders> {
 public:
  static void Buy(Row<RechargePropCfg> product, const Ref<Node>& asker = nullptr);
  static int OnItsWay() { return Instance()->underWay_; }  // the product that is being paid; 0: none
  static std::string PriceOf(const RechargePropCfg& product);  // "$6", "$12.50"
  static std::string NameOf(const RechargePropCfg& product);   // "60 gold", "Traveller's pack"

 private:
  OPERATION(WhatIsPaid);  // "60 gold, $1": for a channel that has no window of its own
  std::string WhatIsPaid() const { return paid_; }

  OPERATION(OnPaid);      // or not: the channel has answered
  void OnPaid() { answer_ = ServerAnswers::Expect(); }

  void InitManager() override;
  void Ask(Row<RechargePropCfg> product, const Weak<Node>& asker);
  static void Pay(const RechargePropCfg& product, const ProductOrdered& ordered);
  void OnBill(const ProductOrdered& ordered);
  void OnDisconnected(GameEventTypes, QuickVarList&) { product_ = nullptr; }
  void OnUpdate() override;

  Subscriptions messages_;
  Row<RechargePropCfg> product_;  // none: nothing is asked for
  Weak<Node> asker_;
  double until_ = 0;
  int asked_ = 0;                 // the server may refuse it, and writes no order then
  std::string paid_;
  int underWay_ = 0;
  double givenUp_ = 0;         // when it no longer counts
  std::optional<int> answer_;  // of the server, behind that of the channel
};
