#pragma once  // To sell something for real money: PaymentOrders::Buy
#include "core/game_event_manager.h"
#include "platform/scene/manager.h"
#include "net/subscriptions.h"
#include "tables/recharge.h"

struct ProductOrdered;

// Buying with real money. The server writes an order for the product, and the channel takes the payment:
//
//   PaymentOrders::Buy(product, node);  // a pack shows first what is in it
//
// The server's answer names no product: while one is asked for, another one is refused, until the answer, some seconds
// without any, or the next opening of a screen that sells some. It goes to the channel unless `asker` has been hidden meanwhile; none: whatever is
// on the screen.
class PaymentOrders : public ManagerTemplate<PaymentOrders> {
 public:
  static void Buy(Row<RechargePropCfg> product, const Ref<Node>& asker = nullptr);
  static Row<RechargePropCfg> Chosen() { return Instance()->chosen_; }  // last, on whichever screen; none: nothing yet
  static void Order(Row<RechargePropCfg> product, const Ref<Node>& asker) {
    Instance()->Ask(product, asker);
  }  // at once
  static void Open() { Instance()->awaitedUntil_ = 0; }  // for OnStart of such a screen
  static void Forget() {  // likewise, where an answer to what was asked for before is dropped
    Open();
    Instance()->product_ = nullptr;
  }
  static std::string PriceOf(const RechargePropCfg& product);  // "$6", "$12.50"
  static std::string NameOf(const RechargePropCfg& product);  // "60 gold", "Traveller's pack"

 private:
  OPERATION(WhatIsPaid);  // "60 gold, $1": for a channel that has no window of its own
  std::string WhatIsPaid() const { return paid_; }

  void InitManager() override;
  void Ask(Row<RechargePropCfg> product, const Weak<Node>& asker);
  static void Pay(const RechargePropCfg& product, const ProductOrdered& ordered);
  void OnBill(const ProductOrdered& ordered);

  Subscriptions messages_;
  Row<RechargePropCfg> chosen_;
  Row<RechargePropCfg> product_;  // none: nothing is asked for
  Weak<Node> asker_;
  double awaitedUntil_ = 0;  // seconds of the frame clock; 0: its answer has come
  std::string paid_;
};
