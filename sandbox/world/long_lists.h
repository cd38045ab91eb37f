#pragma once
#include <span>

#include "net/wire/net_sender.h"

namespace sandbox {

// Sends a list in as few messages as possible. make(from, part) writes the message for a part that begins at entry
// `from`.
template <class T, class Make, class Send>
void SendParts(std::span<const T> list, Make make, Send send, int from = 0) {
  if (list.empty()) return;
  const NetSender message = make(from, list);
  if (message.Bytes().size() <= MaxPackedBody || list.size() == 1) return send(message);
  const size_t half = list.size() / 2;
  SendParts(list.first(half), make, send, from);
  SendParts(list.subspan(half), make, send, from + int(half));
}

}  // namespace sandbox
