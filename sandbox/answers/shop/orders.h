#pragma once
#include <string>
#include <vector>

#include "sandbox/world/moments.h"
#include "sandbox/world/state.h"

namespace sandbox {

// For features that give more than the product's row. OrderWritten: add a number for your extra when an order is
// written. ExtrasPaid: give it when the order is paid, even if that is much later.
inline constinit Moment<Player&, int, std::vector<int>&> OrderWritten;
inline constinit Moment<Player&, const std::vector<int>&> ExtrasPaid;

struct PaymentOrder {
  FIELD(std::string, name);
  FIELD(int64_t, role);
  FIELD(int, product);
  FIELD(float, price);
  FIELD(std::vector<int>, extras);
};
struct OrderedGoods {
  FIELD(int, gold);
  FIELD(int, firstGold);  // additional gold for the first purchase
  FIELD(std::string, things);
};
struct PaymentOrderBook {
  FIELD(ById<PaymentOrder>, open);
  FIELD(ById<OrderedGoods>, goods);  // for each open order, in case an update removes the product
  FIELD(int, last);
  FIELD(std::vector<std::string>, paid);  // names of the latest orders that were credited
};

// Gives the player what was ordered, because the channel has received the payment. Returns false if the server has no
// such order, or if it is paid already.
bool CreditOrder(World& world, const std::string& order);
// True for an order that was credited. The channel reports it again if it couldn't be saved, or if the answer was lost.
bool IsPaid(World& world, const std::string& order);

}  // namespace sandbox
