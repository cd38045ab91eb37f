#pragma once
#include <string>
#include <vector>

#include "sandbox/world/moments.h"

namespace sandbox {

// Whoever gives more for a product than its row says adds a number of his own when an order for it is written, and is
// told it when that is paid, which may be long after: what was allowed then is given.
inline constinit Moment<Player&, int, std::vector<int>&> OrderWritten;
inline constinit Moment<Player&, const std::vector<int>&> ExtrasPaid;

// The channel has taken the payment for an order: whoever it was written for gets what he has bought. False for an
// order that the server has not written, or that has been paid already.
bool CreditOrder(World& world, const std::string& order);

}  // namespace sandbox
