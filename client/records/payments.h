#pragma once  // To say what has been paid at a store: ProvePayment, RechargeHeard
#include "net/wire/said.h"

// Receipts of the two stores, as they gave them.
struct ProvePayment {
  std::string package, code, receipt, signature;
  COMMAND(CLIENT_CUSTOMMSG_GOOGLE_PAY, package, code, receipt, signature);
};
struct ProvePurchase {
  std::string package, purchase;
  COMMAND(CLIENT_CUSTOMMSG_ONESTORE_PAY, package, purchase);
};
struct RechargeHeard {  // the server knows of it: the store may forget it
  std::string kind, receipt;
  MESSAGE(SERVER_CUSTOMMSG_SEND_RECHARGE_SUCCESS, kind, receipt);
};

struct RechargeNotice {
  MESSAGE(SERVER_CUSTOMSG_NOTICE_RECHARGE);
};
struct FirstRechargeReset {
  MESSAGE(SERVER_CUSTOMMSG_RESET_FIRST_RECHARGE);
};
