#pragma once
#include <string>
#include <vector>

#include "net/wire/messages.h"

// Purchases at a store that the game server has to hear of. They lie in the CredentialStore until
// the server has heard them, and only the role that has paid sends them.
namespace PurchaseReceipts {
void Add(CLIENT_CUSTOM_MESSAGE_ENUM command, std::vector<std::string> args);  // sends it too, if it can
void Send();
}  // namespace PurchaseReceipts
