#pragma once  // To send as much of a list as fits into one message, such as all couples: FirstOf, LastOf
#include <span>

#include "net/wire/said.h"
#include "net/wire/server_messages.h"

namespace sandbox {

// The list must be the last field of the message:
//
//   p.Send(FirstOf(p.world.write, GuildList{.guilds = all}));
template <IsMessage Told>
NetSender FirstOf(const ServerMessages& write, const Told& message);
template <IsMessage Told>
NetSender LastOf(const ServerMessages& write, const Told& message);

// Every entry has `width` values. Values before the first entry are always sent.
using Message = SERVER_CUSTOM_MESSAGE_ENUM;
NetSender FirstOf(const ServerMessages& write, Message message, std::span<const Variant> values, size_t width);
NetSender LastOf(const ServerMessages& write, Message message, std::span<const Variant> values, size_t width);

template <IsMessage Told>
size_t WidthOfEntries() {
  using Fields = decltype(std::declval<Told&>().WireFields());
  using List = std::remove_cvref_t<std::tuple_element_t<std::tuple_size_v<Fields> - 1, Fields>>;
  said::Writer writer;
  writer.Write(typename List::value_type());
  return writer.values.size();
}
template <IsMessage Told>
NetSender FirstOf(const ServerMessages& write, const Told& message) {
  return FirstOf(write, Told::Number, ValuesOf(message), WidthOfEntries<Told>());
}
template <IsMessage Told>
NetSender LastOf(const ServerMessages& write, const Told& message) {
  return LastOf(write, Told::Number, ValuesOf(message), WidthOfEntries<Told>());
}

}  // namespace sandbox
