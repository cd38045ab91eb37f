#pragma once  // To tell the server about a payment at a store: ProvePayment, RechargeHeard
#include "net/wire/said.h"

// Receipts of the two stores, unchanged.
struct ProvePayment {
  std::string package, code, receipt, signature;
  COMMAND(CLIENT_CUSTOMMSG_GOOGLE_PAY, package, code, receipt, signature);
};
struct ProvePurchase {
  std::string package, purchase;
  COMMAND(CLIENT_CUSTOMMSG_ONESTORE_PAY, package, purchase);
};
struct RechargeHeard {  // the server knows of the payment, so the client can close it at the store
  std::string kind, receipt;
  MESSAGE(SERVER_CUSTOMMSG_SEND_RECHARGE_SUCCESS, kind, receipt);
};

struct RechargeNotice {
  MESSAGE(SERVER_CUSTOMSG_NOTICE_RECHARGE);
};
struct FirstRechargeReset {
  MESSAGE(SERVER_CUSTOMMSG_RESET_FIRST_RECHARGE);
};
