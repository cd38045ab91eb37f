#pragma once
#include <string>

namespace sandbox {
class World;

// The channel has taken the payment for an order: whoever it was written for gets what he has bought. False for an
// order that the server has not written, or that has been paid already.
bool CreditOrder(World& world, const std::string& order);

}  // namespace sandbox
