#pragma once  // To sell something for real money: PaymentOrders::Buy
#include "core/game_event_manager.h"
#include "platform/scene/manager.h"
#include "net/patience.h"
#include "tables/recharge.h"

struct ProductOrdered;

// Sells products for real money. The server creates an order for the product, and the channel takes the payment:
//
//   PaymentOrders::Buy(product, node);  // for a pack, first shows its content
//
// The server's answer doesn't name the product, so only one can be ordered at a time. Further taps do nothing until the
// answer arrives. If none does, they do nothing for ten seconds after the server has received the request. The payment
// is cancelled if `asker` is hidden by then. Without `asker` it always continues.
class PaymentOrders : public ManagerTemplate<PaymentOrders> {
 public:
  static void Buy(Row<RechargePropCfg> product, const Ref<Node>& asker = nullptr);
  static void Order(Row<RechargePropCfg> product, const Ref<Node>& asker) {
    Instance()->Ask(product, asker);
  }  // skips the content of a pack
  static void Forget() { Instance()->product_ = nullptr; }  // ignores an answer that is still to come
  static std::string PriceOf(const RechargePropCfg& product);  // "$6", "$12.50"
  static std::string NameOf(const RechargePropCfg& product);  // "60 gold", "Traveller's pack"

 private:
  OPERATION(WhatIsPaid);  // "60 gold, $1", for channels without a window of their own
  std::string WhatIsPaid() const { return paid_; }

  void InitManager() override;
  void Ask(Row<RechargePropCfg> product, const Weak<Node>& asker);
  static void Pay(const RechargePropCfg& product, const ProductOrdered& ordered);
  void OnBill(const ProductOrdered& ordered);

  Subscriptions messages_;
  Row<RechargePropCfg> product_;  // none if nothing has been ordered
  Weak<Node> asker_;
  Patience patience_{10};  // the server may refuse with a message only
  std::string paid_;
};
