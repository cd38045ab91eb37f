#pragma once
#include <string>
#include <vector>

#include "net/wire/said.h"

// Purchases at a store that the game server has to hear of. They lie in the CredentialStore until
// the server has heard them, and only the role that has paid sends them.
namespace PurchaseReceipts {
void Add(CLIENT_CUSTOM_MESSAGE_ENUM command, const std::vector<Variant>& values);  // sends it too, if it can
template <IsCommand Command>
void Add(const Command& proof) {
  Add(Command::Number, ValuesOf(proof));
}
void Send();
}  // namespace PurchaseReceipts
