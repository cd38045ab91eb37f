#pragma once
#include <string>
#include <vector>

#include "net/wire/said.h"

// Purchases at a store that must be reported to the game server. They are kept in the CredentialStore until the server
// has received them. Only the character that has paid sends them.
namespace PurchaseReceipts {
void Add(CLIENT_CUSTOM_MESSAGE_ENUM command, const std::vector<Variant>& values);  // also sends it if possible
template <IsCommand Command>
void Add(const Command& proof) {
  Add(Command::Number, ValuesOf(proof));
}
void Send();
}  // namespace PurchaseReceipts
