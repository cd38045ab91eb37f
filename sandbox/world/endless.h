#pragma once  // To tell a list that may grow without end, such as all couples, as far as one message holds it: FirstOf, LastOf
#include <span>

#include "net/wire/server_messages.h"

namespace sandbox {

// Every entry has `width` values. Those that stand before the first one stay.
//
//   p.Player::Send(FirstOf(p.world.write, SERVER_CUSTOMMSG_MARRY_LIST, couples, 6));
using Message = SERVER_CUSTOM_MESSAGE_ENUM;
NetSender FirstOf(const ServerMessages& write, Message message, std::span<const Variant> values, size_t width);
NetSender LastOf(const ServerMessages& write, Message message, std::span<const Variant> values, size_t width);

}  // namespace sandbox
