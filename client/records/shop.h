#pragma once  // To buy something in a shop: BuyFromStore
// To know what is left of limited products: StoreDayLimits
#include "net/wire/said.h"
#include "records/rows.h"

// How many limited products the player has bought since midnight, and since Monday.
struct StoreDayLimits : RecordOf<StoreDayLimits> {
  int32_t row = 0, bought = 0, unused = 0, most = 0;
  RECORD("store_buy_limit_rec", row, bought, unused, most);
};
struct StoreWeekLimits : RecordOf<StoreWeekLimits> {
  int32_t row = 0, bought = 0, unused = 0, most = 0;
  RECORD("store_week_buy_limit_rec", row, bought, unused, most);
};

struct BuyFromStore {
  int32_t offer = 0;  // a row of "store_cfg"
  HowMany count;
  COMMAND(CLIENT_CUSTOMMSG_STORE_BUY, offer, count);
};
struct BoughtFromStore {
  int32_t thing = 0, unused = 0, count = 0;
  MESSAGE(SERVER_CUSTOMMSG_STORE_BUY, thing, unused, count);
};
struct BuyFromPedlar {
  int32_t offer = 0;  // a row of "back_shop_cfg"
  HowMany count;
  COMMAND(CLIENT_CUSTOMMSG_SUISHEN_STORE_BUY, offer, count);
};
struct BoughtFromPedlar {
  int32_t thing = 0, count = 0;
  MESSAGE(SERVER_CUSTOMMSG_SUISHEN_STORE_BUY, thing, count);
};


struct BoughtProducts : RecordOf<BoughtProducts> {  // products bought at least once
  int32_t product = 0;
  RECORD("RechargeRec", product);
};
struct FirstPaymentGift : RecordOf<FirstPaymentGift> {  // one row, once the player has taken the gift
  int32_t taken = 0;
  RECORD("FirstRechargeRec", taken);
};

struct OrderProduct {
  int32_t type = 0, product = 0;  // as in the row of "buy_gold_cfg"
  COMMAND(CLIENT_CUSTOMMSG_GET_RECHARGE_BILL, type, product);
};
struct SignedBill {  // additional data for one of the channels
  Variant unused;
  std::string callback;
  int32_t amount = 0;
  std::string notifyUrl, account, signType, sign;
  WIRE(unused, callback, amount, notifyUrl, account, signType, sign);
};
struct ProductOrdered {
  std::string order;
  std::optional<SignedBill> bill;
  MESSAGE(SERVER_CUSTOMMSG_SEND_RECHARGE_BILL, order, bill);
};
struct TakeFirstPaymentGift {
  COMMAND(CLIENT_CUSTOMMSG_FIRST_RECHARGE_GET_AWARD);
};
